/*
 * Reads forged stats and the tables that rule them. A line is a pair of numbered fields, type and
 * value, and the type NONE marks it as empty. CheckForgeOptionRarity ties the parts together: it
 * finds the forge record by item UID, turns each line into a grade by its value band and compares
 * that with the grade asked for.
 */
#include "state/equipment/forge.hpp"

#include "model/lists.hpp"
#include "model/rules/items.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/tables/indexes.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;

namespace DataManager {

static constexpr auto forgeTypes = NUMBERED(EquipmentForgeData, statType, 3);
static constexpr auto forgeValues = NUMBERED(EquipmentForgeData, statValue, 3);

EStatType GetEquipmentForgeStat(const EquipmentForgeData& forge, std::int32_t line) {
  return forgeTypes.Get(forge, line);
}
ForgeStat GetEquipmentForgeStatValue(const EquipmentForgeData& forge, std::int32_t line) {
  return {forgeTypes.Get(forge, line), forgeValues.Get(forge, line)};
}
// Takes the first line with that stat; a second one with the same stat isn't added to it.
ForgeStat GetEquipmentForgeStatValue(const EquipmentForgeData& forge, EStatType stat) {
  for (std::int32_t line = 1; line <= forgeTypes.size(); ++line)
    if (forgeTypes.Get(forge, line) == stat) return GetEquipmentForgeStatValue(forge, line);
  return {};
}
bool IsUnidentifiedForgeStat(const EquipmentForgeData& forge) {
  auto item = ZKUserInfo::GetItemInfo(forge.equipItemUID);
  auto row = item ? GetItemInfoScriptData(item->ItemType) : nullptr;
  if (!row) return false;
  // Only lines that the item has room for are checked, so an empty third line doesn't count on an
  // item with two.
  auto lines = GetEquipForgeSlotCount(ExtendedHelper::GetItemEquipGroupType(item), row->rarity, row->itemTier);
  for (std::int32_t line = 1; line <= lines; ++line)
    if (GetEquipmentForgeStat(forge, line) == EStatType::NONE) return true;
  return false;
}
List<Ref<EquipForgeCostScript>> GetUseableForgeStone(ItemEquipGroupType group, ItemRarity rarity) {
  return Tables().EquipForgeCost.All([=](auto& row) { return row.equipGroup == group && row.rarity == rarity; });
}

bool CheckPossibleForgeItem(std::int64_t itemType) {
  auto row = GetItemInfoScriptData(itemType);
  if (!row) return false;
  switch (ExtendedHelper::GetItemEquipGroupType(row)) {
    case ItemEquipGroupType::None:
    case ItemEquipGroupType::IngnitionWeapon:
    case ItemEquipGroupType::Artifact: return false;
    case ItemEquipGroupType::Accessory: return int(row->rarity) >= GetConstValue(ConstDefType::MinimumRarityForgeAcc);
    default: return int(row->rarity) >= GetConstValue(ConstDefType::MinimumRarityForgeEquipment);
  }
}
std::int32_t GetEquipForgeSlotCount(ItemEquipGroupType group, ItemRarity rarity, ItemTier tier) {
  // Where several rows fit, the largest count wins; where none does, the item has 0 lines.
  std::int32_t most = 0;
  for (auto& row : Tables().EquipForgeFixAddStatCount)
    if (row->equipGroup == group && row->rarity == rarity && row->itemTier == tier)
      most = std::max(most, row->addStatCount);
  return most;
}
std::int32_t GetEquipForgeStatGrade(ItemEquipGroupType group, EStatType stat, std::int64_t value) {
  auto band = Tables().EquipForgeRandStat.Find(&EquipForgeRandStatScript::equipGroup, group, [&](auto& row) {
    // The upper end is left out so that bands that touch don't share a value: a multiplier of 10
    // with 1 to 5 holds 10 to 49, and 50 belongs to a band starting there. A band with equal ends
    // would be empty by that rule, so it is matched by its exact value.
    auto low = row.multiflyStatValue * row.statValueMin, high = row.multiflyStatValue * row.statValueMax;
    return row.statType == stat && ((low <= value && value < high) || (low == value && high == value));
  });
  return band ? band->statValueGrade : -1;
}
List<Ref<EquipForgeRandStatScript>> GetEquipForgeRandStatListByGroup(ItemEquipGroupType group) {
  return Tables().EquipForgeRandStat.All(&EquipForgeRandStatScript::equipGroup, group);
}
List<Ref<EquipForgeRandStatScript>> GetForgeRandStatOrderListByGroup(ItemEquipGroupType group) {
  auto found = List<Ref<EquipForgeRandStatScript>>::Empty();
  for (auto& entry : indexes.forgeRandStatOrderList)
    if (entry->equipGroup == group) found.push_back(entry);
  return found;
}

}  // namespace DataManager

namespace ZKUserInfo {

Ref<EquipmentForgeData> GetForgeDataByItemUID(std::int64_t itemUID) {
  return Find(my.forgeData, &EquipmentForgeData::equipItemUID, itemUID);
}

bool CheckForgeOptionRarity(const ItemData& item, int checkRarity, std::span<const int> protectedLines) {
  auto own = GetItemInfo(item.ItemUID);
  auto forge = GetForgeDataByItemUID(item.ItemUID);
  if (!own || !forge) return false;
  // The grade needed is two below the number passed in: 5 asks for grade 3 or better. The floor of
  // 0 keeps out the -1 of a value that fits no band.
  int threshold = std::max(0, checkRarity - 2);
  auto group = ExtendedHelper::GetItemEquipGroupType(*own);
  for (int line = 1; line <= 3; ++line) {
    auto [stat, value] = DataManager::GetEquipmentForgeStatValue(*forge, line);
    // A protected line stays as it is, so a high grade on it would otherwise end automatic forging
    // at once.
    if (stat == EStatType::NONE || std::ranges::find(protectedLines, line) != protectedLines.end()) continue;
    if (DataManager::GetEquipForgeStatGrade(group, stat, value) >= threshold) return true;
  }
  return false;
}

}  // namespace ZKUserInfo
