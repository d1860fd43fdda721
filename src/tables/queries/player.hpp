#pragma once
// What the queries ask of the player state.
#include "model/rules/flags.hpp"
#include "model/rules/numbered.hpp"
#include "state/god_inventory.hpp"
#include "state/items.hpp"
#include "state/server_events.hpp"
#include "state/time_events.hpp"
#include "state/units.hpp"
#include "state/user_info.hpp"

namespace ZKUserInfo {

inline Ref<SeasonData> GetSeasonData(Defines::SeasonType type) {
  for (auto& season : my.seasonData) if (season->seasonType == type) return season;
  return {};
}
inline bool CheckClearedCollectionItem(Defines::GodInventoryType type, std::int32_t group, std::int32_t index) {
  std::int64_t cleared = 0;
  if (type == Defines::GodInventoryType::Event) {
    for (auto& event : my.godInventoryInfo->GodInventoryEventList) if (event->godInventoryEventID == group) { cleared = event->collectionVal; break; }
  } else {
    for (auto& groups : my.godInventoryInfo->GodInventoryList)  // one record for ten groups
      if (groups->index == group / 10) { cleared = NUMBERED(GodInventoryData, collectionVal, 10).Get(*groups, group % 10 + 1); break; }
  }
  return ExtendedHelper::CheckBitFlag(cleared, index);
}

}  // namespace ZKUserInfo
