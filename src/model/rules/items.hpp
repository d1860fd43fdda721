#pragma once
// What may be done with an item, which equipment group and stones it belongs to, and the equipment
// slots of a unit.
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/one_of.hpp"

namespace ExtendedHelper {

// Boxes and other categories
bool IsBoxTypeItem(Defines::ItemType category);
bool IsInfoBoxItem(Defines::ItemType category);
bool IsImmediatelyOpenBoxItem(Defines::ItemType category);
bool IsSelectOpenBoxItem(Defines::ItemType category);
bool IsUpgradeItem(Defines::ItemType category);
bool IsEtcTypeItem(Defines::ItemType category);
bool CheckCountItem(Defines::ItemType category);  // items of one number share one count
inline bool CheckCountItem(const ItemData& item) { return CheckCountItem(GetItemType(item)); }

constexpr bool IsEquipItem(ItemNumber item) { return GetItemType(item) == Defines::ItemType::Equipment; }
constexpr bool IsUnit(ItemNumber item) { return GetItemType(item) == Defines::ItemType::Unit; }
constexpr bool IsRelicItem(ItemNumber item) { return GetItemType(item) == Defines::ItemType::AgitRelic; }
constexpr bool IsImmediateClearRewardItem(ItemNumber item) {
  return GetItemType(item) == Defines::ItemType::ImmediateClearReward;
}
constexpr bool IsFixEnhanceItem(ItemNumber item) {
  return GetItemMaterialType(item) == Defines::ItemMaterialType::EquipFixEnhance;
}
constexpr bool IsFixAwakenItem(ItemNumber item) {
  return GetItemMaterialType(item) == Defines::ItemMaterialType::EquipFixAwake;
}
bool IsEquipType(ItemNumber item);            // equipment in a mail; ignition weapons are not
bool GetEquipCountItemType(ItemNumber item);  // takes room in the equipment inventory

// Equipment groups and their stones
Defines::ItemEquipGroupType GetItemEquipGroupType(Defines::ItemEquipType slot);
Defines::ItemEquipGroupType GetItemEquipGroupType(ItemNumber item);
std::int64_t GetItemEnhanceMaterialType(Defines::ItemEquipGroupType group, std::int32_t grade);
std::int64_t GetItemAwakeMaterialType(Defines::ItemEquipGroupType group, std::int32_t grade);

// The items that a unit wears, in the order of ItemEquipType. PartyUnitData has the same fields.
template <class Unit>
inline constexpr Numbered equipFields{&Unit::weapon,         &Unit::helmet,   &Unit::armor, &Unit::gloves,
                                      &Unit::boots,          &Unit::necklace, &Unit::ring,  &Unit::earring,
                                      &Unit::ignitionWeapon, &Unit::artifact};

std::int64_t GetEquipItemUID(const UnitData& unit, Defines::ItemEquipType slot);  // 0: nothing
void SetUnitEquipItem(UnitData& unit, Defines::ItemEquipType slot, std::int64_t itemUID);
bool CheckUnitEquipItem(const UnitData& unit, Defines::ItemEquipType slot, std::int64_t itemUID);
bool CheckUnitEquipItem(const UnitData& unit, const ItemData& item);

}  // namespace ExtendedHelper
