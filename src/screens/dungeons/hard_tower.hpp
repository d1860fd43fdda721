#pragma once
// What the screens of the hard tower share.
#include "ui/widgets/reward_list.hpp"

namespace HardTower {

void ShowMainRewards(ResourceRewardScrollView& list, const RicepotHardDungeonScript& dungeon);
List<Ref<ItemData>> GetAllRewards(int dungeonID);  // that its monsters can drop, the rarest first
void SortByRarity(std::vector<Ref<ItemData>>& items);
void Enter(int dungeonID);                         // what is paid begins, also without its screen

}  // namespace HardTower
