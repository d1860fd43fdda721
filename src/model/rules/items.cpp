/*
 * Sorts items by category, slot and group, and reads or writes what a unit wears. An item number
 * is split into category and kind; for equipment the kind is a slot, which leads through the
 * equipGroups table to a group and from there to its stones. The same slot value picks the unit's
 * field through equipFields.
 */
#include "model/rules/items.hpp"

using namespace Defines;

namespace ExtendedHelper {

// Compares whole item numbers, so other experience kinds, and the exchange material with ids other
// than 23 and 64, still get Amount.
Define::Notation SetCountAdvance(ItemNumber item) {
  constexpr auto unitExp = Extension::ToID(ItemExperienceType::UnitExp);
  constexpr auto exchange = ItemMaterialType::GoldExchangeMaterial;
  if (item.value == unitExp) return Define::Notation::Percent;
  if (item.value == Extension::ToID(exchange, 23) || item.value == Extension::ToID(exchange, 64))
    return Define::Notation::None;
  return Define::Notation::Amount;
}

// Adds ImmediateClearReward to the boxes of IsInfoBoxItem. IsEtcTypeItem builds on this wider set,
// CheckCountItem on the narrower one.
bool IsBoxTypeItem(ItemType category) { return IsInfoBoxItem(category) || category == ItemType::ImmediateClearReward; }
bool IsInfoBoxItem(ItemType category) { return IsImmediatelyOpenBoxItem(category) || IsSelectOpenBoxItem(category); }
bool IsImmediatelyOpenBoxItem(ItemType category) {
  return IsOneOf(category, ItemType::RandomBox, ItemType::PackageBox, ItemType::GachaBox);
}
bool IsSelectOpenBoxItem(ItemType category) { return category == ItemType::SelectBox; }
bool IsUpgradeItem(ItemType category) { return category == ItemType::Equipment; }
bool IsEtcTypeItem(ItemType category) {
  return IsBoxTypeItem(category) ||
         IsOneOf(category, ItemType::Material, ItemType::SkillBook, ItemType::Ticket, ItemType::InventoryPackageBox,
                 ItemType::CraftItem, ItemType::TarnvelPiece, ItemType::GodsInventoryEnhance);
}
bool CheckCountItem(ItemType category) {
  return IsInfoBoxItem(category) ||
         IsOneOf(category, ItemType::Coin, ItemType::Piece, ItemType::Material, ItemType::GachaMileage,
                 ItemType::Profile, ItemType::PostRewardBox, ItemType::Cash, ItemType::AgitDeco, ItemType::SkillBook,
                 ItemType::Ticket, ItemType::InventoryPackageBox, ItemType::CraftItem, ItemType::FriendshipGift,
                 ItemType::CitizenPiece, ItemType::Pet, ItemType::GodsInventoryEnhance);
}

bool IsEquipType(ItemNumber item) {
  auto group = GetItemEquipGroupType(item);
  return group != ItemEquipGroupType::None && group != ItemEquipGroupType::IngnitionWeapon;
}
// Looks at the slot without the group table: equipment with a slot that no group covers counts
// here but fails IsEquipType.
bool GetEquipCountItemType(ItemNumber item) {
  return IsEquipItem(item) && GetItemEquipSlotType(item) != ItemEquipType::IgnitionWeapon;
}

namespace {

struct EquipGroup {
  ItemEquipType first, last;  // slots
  ItemEquipGroupType group;
  ItemMaterialType enhanceStone, awakeStone;
};
// Both ends of a range are included, so Helmet to Boots relies on the order of ItemEquipType. A
// slot that no range covers belongs to group None.
constexpr EquipGroup equipGroups[] = {
    {ItemEquipType::Weapon, ItemEquipType::Weapon, ItemEquipGroupType::EquipWeapon,
     ItemMaterialType::WeaponEnhanceStone, ItemMaterialType::WeaponAwakeStone},
    {ItemEquipType::Helmet, ItemEquipType::Boots, ItemEquipGroupType::EquipArmor,
     ItemMaterialType::ArmorEnhanceStone, ItemMaterialType::ArmorAwakeStone},
    {ItemEquipType::Necklace, ItemEquipType::Earring, ItemEquipGroupType::Accessory,
     ItemMaterialType::AccessoryEnhanceStone, ItemMaterialType::AccessoryAwakeStone},
    {ItemEquipType::IgnitionWeapon, ItemEquipType::IgnitionWeapon, ItemEquipGroupType::IngnitionWeapon,
     ItemMaterialType::IgnitionWeaponEnhanceStone, ItemMaterialType::None},
    {ItemEquipType::Artifact, ItemEquipType::Artifact, ItemEquipGroupType::Artifact,
     ItemMaterialType::ArtifactEnhanceStone, ItemMaterialType::None}};

// `stone` picks the column to read. A group without an entry, or with None in that column, still
// gives a number built from the material category, None and the grade, so callers can't test for
// 0.
std::int64_t Stone(ItemEquipGroupType group, ItemMaterialType EquipGroup::*stone, std::int32_t grade) {
  for (auto& entry : equipGroups)
    if (entry.group == group) return Extension::ToID(entry.*stone, grade);
  return Extension::ToID(ItemMaterialType::None, grade);
}

}  // namespace

ItemEquipGroupType GetItemEquipGroupType(ItemEquipType slot) {
  for (auto& entry : equipGroups)
    if (slot >= entry.first && slot <= entry.last) return entry.group;
  return ItemEquipGroupType::None;
}
ItemEquipGroupType GetItemEquipGroupType(ItemNumber item) {
  return IsEquipItem(item) ? GetItemEquipGroupType(GetItemEquipSlotType(item)) : ItemEquipGroupType::None;
}
std::int64_t GetItemEnhanceMaterialType(ItemEquipGroupType group, std::int32_t grade) {
  return Stone(group, &EquipGroup::enhanceStone, grade);
}
std::int64_t GetItemAwakeMaterialType(ItemEquipGroupType group, std::int32_t grade) {
  return Stone(group, &EquipGroup::awakeStone, grade);
}

// The slot's value is the field number counted from 1: 1 reads weapon, 10 reads artifact, and a
// slot outside these gives 0.
std::int64_t GetEquipItemUID(const UnitData& unit, ItemEquipType slot) {
  return equipFields<UnitData>.Get(unit, int(slot));
}
// Writes this one field: the same item in another slot stays there, and a slot outside the family
// changes nothing.
void SetUnitEquipItem(UnitData& unit, ItemEquipType slot, std::int64_t itemUID) {
  if (auto* worn = equipFields<UnitData>.Find(unit, int(slot))) *worn = itemUID;
}
// The group check is needed because an unknown slot reads as 0 and would match an itemUID of 0. An
// empty known slot does match 0.
bool CheckUnitEquipItem(const UnitData& unit, ItemEquipType slot, std::int64_t itemUID) {
  return GetItemEquipGroupType(slot) != ItemEquipGroupType::None && GetEquipItemUID(unit, slot) == itemUID;
}
// Without the category check, material 6,001,002 would be taken for equipment of slot 1, since its
// kind is 1 too.
bool CheckUnitEquipItem(const UnitData& unit, const ItemData& item) {
  return IsEquipItem(item) && CheckUnitEquipItem(unit, GetItemEquipSlotType(item), item.ItemUID);
}

}  // namespace ExtendedHelper
