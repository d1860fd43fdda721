#include "ui/items/equip_set_option_ui.hpp"

#include "state/items/item_catalogue.hpp"
#include "state/units/unit_power.hpp"
#include "tables/sorted.hpp"
#include "ui/text/game_texts.hpp"

static List<Ref<EquipSetStatScript>> BonusesOf(int setID) {
  return DataManager::SortedBy(&EquipSetStatScript::count, Tables().EquipSetStat.All(&EquipSetStatScript::setID, setID));
}

void EquipSetOptionUI::UpdateUI(const ItemData& item, const Ref<UnitData>& wearer) {
  constexpr int NextRarity = 100;                            // its sets have numbers that are higher by so much
  lines_.Clear();
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  auto bonuses = row && row->setID > 0 ? BonusesOf(row->setID) : List<Ref<EquipSetStatScript>>::Empty();
  node().SetActive(!bonuses.empty());
  if (bonuses.empty()) return;
  setOptionText->SetStringID(bonuses[0]->setName, GameTexts::GetRelicSetColor(row->setID));

  int worn = 0, reached = 0;
  if (wearer) for (auto& [set, pieces] : DataManagerExtension::GetUnitSetItemList(*wearer)) if (set == row->setID) worn = pieces;
  for (auto& bonus : bonuses) if (bonus->count <= worn) reached = bonus->count;
  auto next = BonusesOf(row->setID + NextRarity);
  for (std::size_t i = 0; i < bonuses.size(); ++i) {
    auto& line = lines_.Add();
    line.Init(*bonuses[i], -1);
    line.ShowReached(bonuses[i]->count == reached);
    line.ShowIncrease(useIncreaseText && i < next.size() ? next[i]->Value - bonuses[i]->Value : 0);
  }
}

static const Registered<EquipSetOptionUI> registered("EquipSetOptionUI");
