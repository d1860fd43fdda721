/*
 * Filters the player's items by what they can do for one another. Fixed-step materials are matched
 * to a piece through their table row, which names a group, a rarity and the step they lead to; the
 * same match also runs backwards, from material to pieces. Crafting searches work on the item's
 * own properties instead and accept only spare ones.
 */
#include "state/equipment/materials.hpp"

#include "model/lists.hpp"
#include "model/rules/items.hpp"
#include "model/rules/records.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using ExtendedHelper::GetItemEquipGroupType;

namespace ZKUserInfo {

// Fixed steps -----------------------------------------------------------------------------------

static bool Fits(const ItemData& piece, const auto& row) {
  return GetItemEquipGroupType(piece) == row.equipGroup && DataManager::GetItemRarityEnum(piece.ItemType) == row.rarity;
}
// The returned test holds a reference to the piece, so it must be used while the piece is alive,
// as the callers below do by running it at once. The step must be higher than the present one: a
// material for level 5 suits a piece at 4 but not one at 5.
static auto RaisesEnhance(const ItemData& piece) {
  return [&](const ItemData& material) {
    auto row = DataManager::TryGetFixEnhanceInfo(material);
    return row && ExtendedHelper::GetAvailableCount(material) > 0 && piece.enhance < row->fixLevel && Fits(piece, *row);
  };
}
static auto RaisesAwakening(const ItemData& piece) {
  return [&](const ItemData& material) {
    auto row = DataManager::TryGetFixAwakenInfo(material);
    return row && ExtendedHelper::GetAvailableCount(material) > 0 && piece.awake < row->fixAwakeLevel &&
           Fits(piece, *row);
  };
}

Items GetItemListForFixedEnhance(const ItemData& selected) { return FindAll(my.Items, RaisesEnhance(selected)); }
Items GetItemListForFixedAwaken(const ItemData& selected) { return FindAll(my.Items, RaisesAwakening(selected)); }
bool CheckOwnFixEnhanceItem(const ItemData& selected) { return Has(my.Items, RaisesEnhance(selected)); }
bool CheckOwnFixAwakenItem(const ItemData& selected) { return Has(my.Items, RaisesAwakening(selected)); }
// Accessories are promoted with the same materials that raise their enhancement, so the search is
// shared.
Items GetItemListForPromote(const ItemData& selected) {
  return GetItemEquipGroupType(selected) == ItemEquipGroupType::Accessory ? GetItemListForFixedEnhance(selected)
                                                                          : Items();
}
// The reverse of RaisesEnhance, with the same group, rarity and level conditions. It doesn't ask
// how many of the material are available, nor whether a piece is locked or worn.
Items GetFindFixEnhanceTargetItemList(const ItemData& material) {
  auto row = DataManager::TryGetFixEnhanceInfo(material);
  if (!row) return {};
  return FindAll(my.Items, [&](auto& piece) { return piece.enhance < row->fixLevel && Fits(piece, *row); });
}

// Crafting --------------------------------------------------------------------------------------

static bool Spare(const ItemData& item) { return !item.lockItem && !IsEquipmentWearingItem(item.ItemUID); }

// Enhancement and awakening play no part here. The checks that need no table row come first, so
// the row is fetched only for spare items in the right slot.
Items GetCraftTransmissionFindItemList(ItemEquipType slot, ItemRarity rarity, ItemTier tier) {
  return FindAll(my.Items, [=](auto& item) {
    if (ExtendedHelper::GetItemEquipType(item) != slot || !Spare(item)) return false;
    auto row = DataManager::GetItemInfoScriptData(item.ItemType);
    return row && row->rarity == rarity && row->itemTier == tier;
  });
}
// For enhance 5 and awake 2, a piece at 7 and 2 is accepted, but one at 7 and 3 is not.
Items GetCraftMaterialFindItemList(std::int64_t itemType, int enhance, int awake) {
  return FindAll(my.Items, &ItemData::ItemType, itemType, &ItemData::awake, awake,
                 [=](auto& item) { return item.enhance >= enhance && Spare(item); });
}
// Rarity arrives as a plain number and is compared with the enum's value. Tier None accepts any
// tier, whereas rarity has no such wildcard.
Items GetCraftMaterialFindItemList(ItemEquipType slot, int rarity, int enhance, int awake, ItemTier tier) {
  return FindAll(my.Items, &ItemData::awake, awake, [=](auto& item) {
    if (ExtendedHelper::GetItemEquipType(item) != slot || item.enhance < enhance || !Spare(item)) return false;
    auto row = DataManager::GetItemInfoScriptData(item.ItemType);
    return row && int(row->rarity) == rarity && (tier == ItemTier::None || row->itemTier == tier);
  });
}

}  // namespace ZKUserInfo
