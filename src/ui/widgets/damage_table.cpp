/*
 * Keeps one row for each unit of a damage log and, at each call of Show, glides the rows into
 * order with the strongest on top. DamageTable sorts the log, works out the best value and the
 * total, and hands both to the rows for their bars and percentages. Rows are kept by unit, so a
 * later call moves a row and lets its number count up instead of building it anew.
 */
#include "ui/widgets/damage_table.hpp"

#include "engine/ui/layout.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/units/unit_catalogue.hpp"

void DamageUnitInfoUI::Init(int unitID, std::int64_t damage) {
  profileIcon->Init(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unitID));
  if (auto unit = DataManager::GetUnitInfo(unitID)) nameText->SetStringID(unit->nameID);
  damageText->SetTargetScore(damage);
  damageText->SetCurrentScore(damage);
}
void DamageUnitInfoUI::Show(std::int64_t damage, std::int64_t best, std::int64_t sum) {
  damageText->SetTargetScore(damage);
  damagePerText->SetText(Format("{0:N2}", sum < 1 ? 0 : std::min(100., double(damage) * 100 / double(sum))));
  Tween::Kill(attackPerGague->node());
  constexpr float Least = 0.01f;             // something is always seen of the bar
  float share = best < 1 ? 0 : float(damage) / float(best);
  Tweens::Fill(*attackPerGague, std::max(Least, share), 0.1f).SetEase(Ease::OutQuart);
}

static constexpr float Gap = 8;            // between two rows

void DamageTable::Show(std::vector<DamageLog> units) {
  std::ranges::stable_sort(units, {}, &DamageLog::damage);   // the log counts what hit points have lost
  // Damage is logged as a negative change, so the ascending sort puts the strongest first: -300
  // and -120 give a best of 300 and a sum of 420.
  std::int64_t best = units.empty() ? 0 : -units[0].damage, sum = 0;
  for (auto& unit : units) sum -= unit.damage;
  if (rows_.empty()) copies_.Clear();
  float height = origin->node().rect()->Height() + Gap;
  for (int place = 0; auto& unit : units) {
    auto& row = rows_[unit.unitID];
    float at = -height * float(place);
    if (!row) {
      row = &copies_.Add();
      row->Init(unit.unitID, -unit.damage);
      row->node().rect()->SetAnchoredPosition({0, at});
    }
    row->back->SetActive(place++ % 2 == 1);
    row->Show(-unit.damage, best, sum);
    // Units that tie for the best all get the colour; while nobody has dealt damage, none does.
    row->nameText->SetColor(best > 0 && -unit.damage == best ? topColor.value : Color{1, 1, 1, 1});
    Tween::Kill(row->node());
    Tweens::AnchoredY(*row->node().rect(), at, 0.3f);
  }
  // Each row takes its height and a gap, less the gap after the last: three rows of 50 need 58 * 3
  // - 8 = 166.
  node().GetOrAdd<LayoutElement>().preferredHeight = height * float(rows_.size()) - Gap;
}

static const Registered<DamageUnitInfoUI> row("DamageUnitInfoUI");
static const Registered<DamageTable> table("DamageTable");
