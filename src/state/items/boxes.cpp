/*
 * Looks up what a box item can give and how much experience opening it needs. An item number is
 * split into its kind and a box id, and the kind picks the tables. Package and select boxes list
 * their rewards directly; random and gacha boxes name reward groups, which a second table
 * resolves. Reward lists are built anew on each call.
 */
#include "state/items/boxes.hpp"

#include "model/rules/flags.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/tables/indexes.hpp"

using namespace Defines;

namespace DataManager {
namespace {

// Works for each table whose rows carry these five reward columns, both direct contents and group
// results.
template <class Row>
void Add(List<Ref<ItemData>>& rewards, const List<Ref<Row>>& rows) {
  for (auto& row : rows) {
    // A new object per row, so a caller that changes a reward does not touch the table.
    auto item = New<ItemData>();
    item->ItemType = row->itemType;
    item->ItemCount = row->count;
    item->bindType = row->bindType;
    item->awake = row->awake;
    item->enhance = row->enhance;
    rewards.push_back(item);
  }
}

// A box with fixed contents or choices: one row for each.
template <class Row>
List<Ref<ItemData>> Contents(const Table<Row>& table, std::int32_t Row::* id, std::int32_t boxID) {
  auto rewards = List<Ref<ItemData>>::Empty();
  Add(rewards, table.All(id, boxID));
  return rewards;
}
// A box that names groups of rewards. A group named twice stands in the list twice.
template <class Box, class Result>
List<Ref<ItemData>> GroupContents(const Table<Box>& boxes, std::int32_t Box::* id, std::int32_t boxID,
                                  const Table<Result>& results) {
  auto rewards = List<Ref<ItemData>>::Empty();
  // Rewards follow the order of the box rows: groups 5, 7, 5 give the rows of 5, then of 7, then
  // of 5 again.
  for (auto& box : boxes.All(id, boxID)) Add(rewards, results.All(&Result::rewardGroupID, box->rewardGroupID));
  return rewards;
}
// A box may have many rows but a single one is read, so the rows of a box must agree on
// openExpValue. A box without rows yields 0.
template <class Row>
std::int64_t OpenExp(const Table<Row>& table, std::int32_t Row::* id, std::int32_t boxID) {
  auto row = table.Find(id, boxID);
  return row ? row->openExpValue : 0;
}

}  // namespace

// Random boxes take their groups from RandBoxResult, gacha boxes from RandGachaBoxResult; the
// group ids of one must not be looked up in the other.
List<Ref<ItemData>> GetRandomPackageBoxItem(std::int32_t boxID) {
  return GroupContents(Tables().RandPackageBoxList, &RandPackageBoxListScript::randPackageBoxID, boxID,
                       Tables().RandBoxResult);
}
List<Ref<ItemData>> GetRandomGachaBoxItem(std::int32_t boxID) {
  return GroupContents(Tables().RandGachaBoxList, &RandGachaBoxListScript::randGachaBoxID, boxID,
                       Tables().RandGachaBoxResult);
}
List<Ref<ItemData>> GetPackageBoxItemReward(std::int32_t boxID) {
  return Contents(Tables().PackageBoxItemList, &PackageBoxItemListScript::packageBoxID, boxID);
}
List<Ref<ItemData>> GetSelectBoxItemReward(std::int32_t boxID) {
  return Contents(Tables().SelectBoxItemList, &SelectBoxItemListScript::selectBoxID, boxID);
}
std::int64_t GetRandomPackageBoxItemOpenExpValue(std::int32_t boxID) {
  return OpenExp(Tables().RandPackageBoxList, &RandPackageBoxListScript::randPackageBoxID, boxID);
}
std::int64_t GetPackageBoxItemRewardOpenExpValue(std::int32_t boxID) {
  return OpenExp(Tables().PackageBoxItemList, &PackageBoxItemListScript::packageBoxID, boxID);
}
std::int64_t GetSelectBoxItemRewardOpenExpValue(std::int32_t boxID) {
  return OpenExp(Tables().SelectBoxItemList, &SelectBoxItemListScript::selectBoxID, boxID);
}
std::int64_t GetRandomGachaBoxItemOpenExpValue(std::int32_t boxID) {
  return OpenExp(Tables().RandGachaBoxList, &RandGachaBoxListScript::randGachaBoxID, boxID);
}

List<Ref<ItemData>> GetBoxItemRewardList(std::int64_t itemType) {
  // The id is unique only within a kind of box, which is why the kind has to choose the table.
  auto boxID = ExtendedHelper::GetItemType3ID(itemType);
  switch (ExtendedHelper::GetItemType(itemType)) {
    case ItemType::RandomBox: return GetRandomPackageBoxItem(boxID);
    case ItemType::PackageBox: return GetPackageBoxItemReward(boxID);
    case ItemType::SelectBox: return GetSelectBoxItemReward(boxID);
    case ItemType::GachaBox: return GetRandomGachaBoxItem(boxID);
    default: return List<Ref<ItemData>>::Empty();
  }
}
std::int64_t GetBoxItemOpenExpValue(std::int64_t itemType) {
  auto boxID = ExtendedHelper::GetItemType3ID(itemType);
  // Handles the same kinds as GetBoxItemRewardList; a new kind of box must be added to both, or it
  // opens without rewards or without a required experience.
  switch (ExtendedHelper::GetItemType(itemType)) {
    case ItemType::RandomBox: return GetRandomPackageBoxItemOpenExpValue(boxID);
    case ItemType::PackageBox: return GetPackageBoxItemRewardOpenExpValue(boxID);
    case ItemType::SelectBox: return GetSelectBoxItemRewardOpenExpValue(boxID);
    case ItemType::GachaBox: return GetRandomGachaBoxItemOpenExpValue(boxID);
    default: return 0;
  }
}
std::optional<std::int32_t> TryGetBoxItemAffectedInventoryType(std::int64_t itemType) {
  auto* inventories = indexes.dicBoxItemAffectedInventory.Find(itemType);
  // Copies the mask out of the index, so that callers hold no pointer into it.
  return inventories ? std::optional(*inventories) : std::nullopt;
}

}  // namespace DataManager

bool DataManagerExtension::CheckAffectedInventoryTypeBoxItem(std::int64_t itemType, Define::InventoryType inventory) {
  // An item without an entry counts as a mask of 0, which has no inventory's bit set. A mask of 6
  // holds the flags 2 and 4.
  return ExtendedHelper::CheckBitFlag(DataManager::TryGetBoxItemAffectedInventoryType(itemType).value_or(0),
                                      std::int32_t(inventory));
}
