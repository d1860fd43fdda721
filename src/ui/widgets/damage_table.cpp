#include "ui/widgets/damage_table.hpp"

#include "engine/ui/widget_tweens.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "state/units/unit_catalogue.hpp"

void DamageUnitInfoUI::Show(int unitID, std::int64_t damage, std::int64_t best, std::int64_t sum) {
  if (std::exchange(unitID_, unitID) != unitID) {
    profileIcon->Init(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unitID));
    if (auto unit = DataManager::GetUnitInfo(unitID)) nameText->SetStringID(unit->nameID);
  }
  damageText->SetText(Extension::ValueToString(damage));
  damagePerText->SetText(Format("{0:N2}", sum < 1 ? 0 : std::min(100., double(damage) * 100 / double(sum))));
  Tween::Kill(attackPerGague->node());
  Tweens::Fill(*attackPerGague, best < 1 ? 0 : float(damage) / float(best), 0.1f).SetEase(Ease::OutQuart);
}

void DamageTable::Show(std::vector<DamageLog> units) {
  std::ranges::stable_sort(units, {}, &DamageLog::damage);   // the log counts what hit points have lost
  std::int64_t best = units.empty() ? 0 : -units[0].damage, sum = 0;
  for (auto& unit : units) sum -= unit.damage;
  if (rows_.size() > units.size() || rows_.empty()) copies_.Clear(), rows_.clear();
  while (rows_.size() < units.size()) rows_.push_back(&copies_.Add());
  for (std::size_t i = 0; i < units.size(); ++i) rows_[i]->Show(units[i].unitID, -units[i].damage, best, sum);
}

static const Registered<DamageUnitInfoUI> row("DamageUnitInfoUI");
static const Registered<DamageTable> table("DamageTable");
