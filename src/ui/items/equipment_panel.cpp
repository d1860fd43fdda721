/*
 * Adds the equipment parts to the general item panel. ItemPanel::Show runs first and yields the
 * table row; without a row the equipment parts are left as they were and the caller gets null.
 * Otherwise each part is filled in turn from the item, its row or a table looked up by item
 * number.
 */
#include "ui/items/equipment_panel.hpp"

#include "model/rules/items.hpp"
#include "tables/constants.hpp"
#include "ui/text/game_texts.hpp"

Ref<ItemInfoScript> EquipmentPanel::Show(const Ref<ItemData>& item, bool owned, const Ref<UnitData>& wearer) {
  auto row = ItemPanel::Show(item);
  if (!row) return row;
  ShowGrowth(*item);
  ShowTitle(*item, *row);
  ShowOwner(item->ItemType);
  if (statUI) statUI->Init(*item, 0, wearer);
  ShowCollection();
  ShowCraft();
  ShowTrade();
  // The heading for sources depends on whether there are any, so they are laid out first.
  bool found = ShowSources();
  if (farmingTitle) farmingTitle->SetActive(found);
  ShowTradeCount(*item, owned);
  return row;
}

void EquipmentPanel::ShowGrowth(const ItemData& item) {
  // The text is set even at 0, when its node is hidden.
  enhanceText->node().SetActive(item.enhance > 0);
  enhanceText->SetText(item.enhance);
  transcendList_.ShowItem(item);
}

void EquipmentPanel::ShowTitle(const ItemData& item, const ItemInfoScript& row) {
  textTitle->text = GameTexts::GetItemName(item);
  textTitle->color = GameTexts::GetEquipItemRarityToStringColor(int(row.rarity));
  rarityText->SetText(GameTexts::GetEquipItemRarityToString(int(row.rarity), int(row.itemTier)));
}

// An ignition weapon serves one unit or the units of one region.
void EquipmentPanel::ShowOwner(std::int64_t itemType) {
  constexpr int OfUnit = 74761, OfRegion = 74760;
  // Being listed in this table is what makes an item an ignition weapon here; others hide the
  // owner's node and clear the name.
  auto weapon = Tables().IgnitionWeaponInfo.Find(&IgnitionWeaponInfoScript::itemType, itemType);
  unitObj->SetActive(bool(weapon));
  if (!weapon) return unitNameText->SetStringID(0);
  if (weapon->targetType == Defines::EquipLimitTargetType::UnitID) {
    owner_->Run(Icons::GetBattleSkillIconImage(unitIcon, weapon->targetID, Defines::SkillType::FriendShip, "_b"));
    unitNameText->SetStringID(OfUnit);
    // A unit that isn't in the table leaves the text as the string number above has set it.
    if (auto unit = Tables().UnitInfo.Find(&UnitInfoScript::unitID, weapon->targetID))
      unitNameText->SetText(Managers::String().GetString(unit->nameID));
  } else {
    owner_->Run(Icons::LoadRegionTypeAsync(unitIcon, weapon->targetID, "d"));
    unitNameText->SetStringID(OfRegion);
    unitNameText->SetText(GameTexts::GetRegionTypeString(Defines::UnitRegionType(weapon->targetID)));
  }
}

void EquipmentPanel::ShowTradeCount(const ItemData& item, bool owned) {
  if (!tradeCountObj) return;
  // A negative tradeCount hides the number, as does an item that is bound.
  tradeCountObj->SetActive(owned && ExtendedHelper::IsEquipItem(item) && item.tradeCount >= 0 &&
                           item.bindType != Defines::ItemBindType::Bind);
  // tradeCount holds trades already made: with a maximum of 5 and a count of 2, 3 are left.
  tradeCountText->SetText(DataManager::GetConstValue(Defines::ConstDefType::MaxTradeCount) - item.tradeCount);
}
