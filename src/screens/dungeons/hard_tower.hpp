#pragma once
// What the screens of the hard tower share.
#include "ui/widgets/reward_list.hpp"

namespace HardTower {

void ShowMainRewards(ResourceRewardScrollView& list, const RicepotHardDungeonScript& dungeon);
List<Ref<ItemData>> GetAllRewards(int dungeonID);  // that its monsters can drop, the rarest first
void SortByRarity(std::vector<Ref<ItemData>>& items);
Task<> Enter(Selectable& button, int dungeonID);  // which can't be pressed again meanwhile

}  // namespace HardTower
