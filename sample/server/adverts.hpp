#pragma once
// Adverts that pay, so many of a kind a day.
#include "answer.hpp"

namespace sample {

// Counts one more that the player has watched.
inline void CountAdvert(Visit& my, AdvertisingType type, Errors tooMany) {
  auto row = Tables().AdData.Find(&AdDataScript::advertisingType, type);
  auto seen = my.Record(&AdvertisingData::advertisingType, type);
  seen->dailySeasonCount = my.Today();
  if (!row || seen->viewCount >= row->max) Refuse(tooMany);
  ++seen->viewCount;
  my.Tell(seen);
}

}  // namespace sample
