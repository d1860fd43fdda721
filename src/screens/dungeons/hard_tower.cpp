/*
 * Builds the reward lists of a hard dungeon from its drop tables and starts a run. The main list
 * shows item types without amounts, the full one has amounts and is sorted by rarity. Enter() does
 * nothing while the connecting popup is waiting or open; otherwise it starts Begin(), which
 * changes the scene only if the server's answer is S_OK.
 */
#include "screens/dungeons/hard_tower.hpp"

#include <set>

#include "model/rules/records.hpp"
#include "net/game/replies/reply.hpp"
#include "state/dungeons/hard_tower.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/item_drops.hpp"

using ExtendedHelper::ItemOf;

namespace HardTower {

void ShowMainRewards(ResourceRewardScrollView& list, const RicepotHardDungeonScript& dungeon) {
  List<Ref<ItemData>> items;
  if (auto drops = DataManager::GetRicePotHardItemDropInfo(dungeon.DungeonID); drops.Present())
    for (auto& drop : drops) items.push_back(ItemOf(drop->itemType, -1));
  list.SetItemList(items);
}

void SortByRarity(std::vector<Ref<ItemData>>& items) {
  // Stable, so items of equal rarity keep the order they came in.
  std::ranges::stable_sort(items, std::greater(),
                           [](auto& item) { return DataManager::GetItemRarityEnum(item->ItemType); });
}

List<Ref<ItemData>> GetAllRewards(int dungeonID) {
  // Monsters can share a drop group. For groups 4, 4 and 9 the rows of 4 are added once, not
  // twice.
  std::set<int> seen;
  std::vector<Ref<ItemData>> items;
  for (auto& monster : DataManager::GetRicepotHardDungeonMonsterList(dungeonID))
    if (seen.insert(monster->dropGroup).second)
      for (auto& drop : Tables().RicepotHardDropReward.All(&RicepotHardDropRewardScript::dropGroup, monster->dropGroup))
        items.push_back(ItemOf(drop->itemType, drop->itemCount));
  SortByRarity(items);
  return List(items);
}

static Task<> Begin(int dungeonID) {
  if (co_await ZKUserInfo::StartHardTower(dungeonID) == Errors::S_OK) HandOver(Define::Scene::RicePotHardScene);
}
void Enter(int dungeonID) {
  constexpr auto OnTheWay = Define::EPOPUP_TYPE::PopupConnectDummyDedicated;
  auto& popups = Managers::Popup();
  if (!popups.IsWaitPopup(OnTheWay) && !popups.IsPopupActive(OnTheWay)) Start(Begin(dungeonID));
}

}  // namespace HardTower
