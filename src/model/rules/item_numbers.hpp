#pragma once
// Everything that a player can own or receive is named by one number: category x 1,000,000 + kind x
// 1,000 + id. Material 34 of grade 2 is 6,034,002. What the kind is depends on the category: of
// equipment its slot, of a unit the unit's id, else a value of the category's own enumeration.
#include "client.hpp"

// An item number, taken from wherever one stands.
struct ItemNumber {
  std::int64_t value;
  constexpr ItemNumber(std::int64_t number) : value(number) {}
  template <class Holder>
  requires requires(const Holder& h) {
    { h.ItemType } -> std::convertible_to<std::int64_t>;
  }
  ItemNumber(const Holder& holder) : value(holder.ItemType) {}  // ItemData, ItemInfoScript...
  template <class Holder>
  ItemNumber(const Ref<Holder>& holder) : ItemNumber(*holder) {}
};

namespace ExtendedHelper {

// Taking a number apart
constexpr std::int64_t GetItemTypeToLong(ItemNumber item) { return item.value / 1'000'000; }
constexpr Defines::ItemType GetItemType(ItemNumber item) {
  return Defines::ItemType(std::int32_t(item.value / 1'000'000));
}
constexpr std::int32_t GetItemType2ID(ItemNumber item) { return std::int32_t(item.value % 1'000'000) / 1000; }
constexpr std::int32_t GetItemType3ID(ItemNumber item) { return std::int32_t(item.value % 1000); }

// Putting one together
constexpr std::int64_t GetItemTypeNum(Defines::ItemType category, std::int32_t kind, std::int32_t id = 0) {
  return std::int32_t(category) * 1'000'000 + kind * 1000 + id;
}

}  // namespace ExtendedHelper

namespace Extension {

constexpr Defines::ItemType CategoryOf(Defines::ItemCoinType) { return Defines::ItemType::Coin; }
constexpr Defines::ItemType CategoryOf(Defines::ItemTicketType) { return Defines::ItemType::Ticket; }
constexpr Defines::ItemType CategoryOf(Defines::ItemNameHunt) { return Defines::ItemType::MonsterRespawnPoint; }
constexpr Defines::ItemType CategoryOf(Defines::ItemCashType) { return Defines::ItemType::Cash; }
constexpr Defines::ItemType CategoryOf(Defines::ItemExperienceType) { return Defines::ItemType::Experience; }
constexpr Defines::ItemType CategoryOf(Defines::ItemEquipType) { return Defines::ItemType::Equipment; }
constexpr Defines::ItemType CategoryOf(Defines::ItemPieceType) { return Defines::ItemType::Piece; }
constexpr Defines::ItemType CategoryOf(Defines::ItemMaterialType) { return Defines::ItemType::Material; }
constexpr Defines::ItemType CategoryOf(Defines::GachaMileageType) { return Defines::ItemType::GachaMileage; }
constexpr Defines::ItemType CategoryOf(Defines::ProfileType) { return Defines::ItemType::Profile; }
constexpr Defines::ItemType CategoryOf(Defines::UserPostType) { return Defines::ItemType::PostRewardBox; }
constexpr Defines::ItemType CategoryOf(Defines::ItemPostRewardBoxType) { return Defines::ItemType::PostRewardBox; }
constexpr Defines::ItemType CategoryOf(Defines::AgitDecoType) { return Defines::ItemType::AgitDeco; }
constexpr Defines::ItemType CategoryOf(Defines::GachaResultItemType) { return Defines::ItemType::MultiSelectGacha; }

// ToID(ItemCoinType::Gold) is the number of gold.
template <class Kind>
requires std::is_enum_v<Kind>
constexpr std::int64_t ToID(Kind kind, std::int32_t id = 0) {
  return ExtendedHelper::GetItemTypeNum(CategoryOf(kind), std::int32_t(kind), id);
}

}  // namespace Extension

namespace ExtendedHelper {

constexpr std::int64_t GetItemCoinTypeNum(Defines::ItemCoinType type) { return Extension::ToID(type); }
constexpr std::int64_t GetGachaMileageTypeNum(Defines::GachaMileageType type, std::int32_t gachaType) {
  return Extension::ToID(type, gachaType);
}
constexpr std::int64_t GetMultiSelectItemType(Defines::GachaResultItemType type) { return Extension::ToID(type); }
inline std::int64_t GetUnitItemTypeNum(const UnitData& unit) {
  return GetItemTypeNum(Defines::ItemType::Unit, unit.UnitID);
}
inline std::int64_t GetUnitItemTypeNum(const UnitInfoScript& unit) {
  return GetItemTypeNum(Defines::ItemType::Unit, unit.unitID);
}
constexpr std::int64_t GetPetJewelResourceItemTypeNum(ItemNumber jewel, Defines::ItemRarity rarity) {
  return GetItemTypeNum(Defines::ItemType::PetJewel, GetItemType2ID(jewel), std::int32_t(rarity));
}

// The kind of an item, whatever its category
constexpr Defines::ItemEquipType GetItemEquipSlotType(ItemNumber item) {
  return Defines::ItemEquipType(GetItemType2ID(item));
}
constexpr std::int32_t GetAgitSlotIndex(ItemNumber relic) { return GetItemType2ID(relic); }

// The kind of an item of one category; another category gives a value that callers know
template <class Kind>
constexpr Kind KindOf(ItemNumber item, Kind otherwise) {
  return GetItemType(item) == Extension::CategoryOf(otherwise) ? Kind(GetItemType2ID(item)) : otherwise;
}
constexpr auto GetItemCoinType(ItemNumber item) { return KindOf(item, Defines::ItemCoinType::Max); }
constexpr auto GetItemCashType(ItemNumber item) { return KindOf(item, Defines::ItemCashType::Max); }
constexpr auto GetItemTicketType(ItemNumber item) { return KindOf(item, Defines::ItemTicketType::RicePot); }
constexpr auto GetItemExperienceType(ItemNumber item) { return KindOf(item, Defines::ItemExperienceType::Max); }
constexpr auto GetItemMaterialType(ItemNumber item) { return KindOf(item, Defines::ItemMaterialType::None); }
constexpr auto GetItemEquipType(ItemNumber item) { return KindOf(item, Defines::ItemEquipType::Max); }
constexpr auto GetItemProfileType(ItemNumber item) { return KindOf(item, Defines::ProfileType::Max); }
constexpr auto GetItemDecoType(ItemNumber item) { return KindOf(item, Defines::AgitDecoType::AgitDecoAmbience); }

// How a reward widget writes the count of an item
Define::Notation SetCountAdvance(ItemNumber item);

}  // namespace ExtendedHelper
