#pragma once
// What the game server's own answers share.
#include "game_hub.hpp"
#include "model/lists.hpp"
#include "model/rules/records.hpp"

namespace sample {

using Visit = GameHub::Visit;
using Items = List<Ref<ItemData>>;
using ExtendedHelper::ItemOf;

inline Items Give(Visit& visit, Items rewards) {
  for (auto& item : rewards) visit.player->Gain(*visit.changes, item->ItemType, item->ItemCount);
  return rewards;
}

}  // namespace sample
