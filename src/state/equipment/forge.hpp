#pragma once
// Forging gives a piece of equipment random stats: up to three lines, counted from 1.
#include <span>

#include "client.hpp"

namespace DataManager {

// What forging can give
bool CheckPossibleForgeItem(std::int64_t itemType);
std::int32_t GetEquipForgeSlotCount(Defines::ItemEquipGroupType group, Defines::ItemRarity rarity,
                                    Defines::ItemTier tier);
std::int32_t GetEquipForgeStatGrade(Defines::ItemEquipGroupType group, Defines::EStatType stat,
                                    std::int64_t value);  // -1: no such value
List<Ref<EquipForgeRandStatScript>> GetEquipForgeRandStatListByGroup(Defines::ItemEquipGroupType group);
// The same as screens show it: one row for each line and stat, with the range of all its values.
List<Ref<EquipForgeRandStatScript>> GetForgeRandStatOrderListByGroup(Defines::ItemEquipGroupType group);
List<Ref<EquipForgeCostScript>> GetUseableForgeStone(Defines::ItemEquipGroupType group, Defines::ItemRarity rarity);

// What it has given
Defines::EStatType GetEquipmentForgeStat(const EquipmentForgeData& forge, std::int32_t line);
using ForgeStat = std::pair<Defines::EStatType, std::int64_t>;
ForgeStat GetEquipmentForgeStatValue(const EquipmentForgeData& forge, std::int32_t line);
ForgeStat GetEquipmentForgeStatValue(const EquipmentForgeData& forge, Defines::EStatType stat);
bool IsUnidentifiedForgeStat(const EquipmentForgeData& forge);  // a line that the item has room for is empty

}  // namespace DataManager

namespace ZKUserInfo {

Ref<EquipmentForgeData> GetForgeDataByItemUID(std::int64_t itemUID);
// Whether a forged stat of that grade came up, so that automatic forging stops. Protected lines don't count.
bool CheckForgeOptionRarity(const ItemData& item, int checkRarity, std::span<const int> protectedLines);
inline bool CheckForgeOptionRarity(const ItemData& item, int checkRarity, int protectedLine) {
  return CheckForgeOptionRarity(item, checkRarity, std::span(&protectedLine, 1));
}

}  // namespace ZKUserInfo
