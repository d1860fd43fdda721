#include "ui/items/equip_set_option_ui.hpp"

#include "state/items/item_catalogue.hpp"
#include "state/units/unit_power.hpp"

void EquipSetOptionUI::UpdateUI(const ItemData& item, const Ref<UnitData>& wearer) {
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  int set = row ? row->setID : 0, worn = 0;
  if (wearer) for (auto& [of, pieces] : DataManagerExtension::GetUnitSetItemList(*wearer)) if (of == set) worn = pieces;
  node().SetActive(bonuses_.Show(set, {.worn = worn, .increase = useIncreaseText}) > 0);
}

static const Registered<EquipSetOptionUI> registered("EquipSetOptionUI");
