/*
 * Shows the set bonuses for one piece and hides its own node when SetBonuses reports no line to
 * show.
 */
#include "ui/items/equip_set_option_ui.hpp"

#include "state/items/item_catalogue.hpp"

void EquipSetOptionUI::UpdateUI(const ItemData& item, const Ref<UnitData>& wearer) {
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  // An unknown item counts as set 0, and without a wearer no piece counts as worn.
  int set = row ? row->setID : 0, worn = wearer ? SetBonuses::Worn(*wearer, set) : 0;
  node().SetActive(bonuses_.Show(set, {.worn = worn, .increase = useIncreaseText}) > 0);
}

static const Registered<EquipSetOptionUI> registered("EquipSetOptionUI");
