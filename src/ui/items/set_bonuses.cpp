/*
 * Lists the bonuses of an equipment set, one line per distinct bonus, in the order of the pieces
 * they need. Show rebuilds the lines on each call and returns the piece count of the last bonus;
 * Worn gives the count that callers pass in as Look::worn.
 */
#include "ui/items/set_bonuses.hpp"

#include "state/units/unit_power.hpp"
#include "tables/sorted.hpp"
#include "ui/text/game_texts.hpp"

static List<Ref<EquipSetStatScript>> BonusesOf(int setID) {
  if (setID < 1) return List<Ref<EquipSetStatScript>>::Empty();
  return DataManager::SortedBy(&EquipSetStatScript::count,
                               Tables().EquipSetStat.All(&EquipSetStatScript::setID, setID));
}

static bool IsSame(const EquipSetStatScript& one, const EquipSetStatScript& other) {
  return one.statType == other.statType && one.Value == other.Value;
}

int SetBonuses::Worn(const UnitData& unit, int setID) {
  for (auto& [set, pieces] : DataManagerExtension::GetUnitSetItemList(unit)) if (set == setID) return pieces;
  return 0;
}
int SetBonuses::Show(int setID, Look look) {
  constexpr int NextRarity = 100;                            // its sets have numbers that are higher by so much
  lines_.Clear();
  // Without increase, next is the same list, so each difference below is 0 and ShowIncrease hides
  // its text.
  auto bonuses = BonusesOf(setID), next = look.increase ? BonusesOf(setID + NextRarity) : bonuses;
  if (bonuses.empty()) return 0;
  name_->SetStringID(bonuses[0]->setName, GameTexts::GetRelicSetColor(setID));
  int reached = 0;
  for (auto& bonus : bonuses) if (bonus->count <= look.worn) reached = bonus->count;
  for (std::size_t i = 0; i < bonuses.size(); ++i) {
    // Equal bonuses share the line of the first. If 2 and 4 pieces give the same stat and value,
    // only the 2-piece line exists; with 4 worn, reached is 4, and that line still lights up
    // because the 4-piece bonus equals it.
    auto known = Find(bonuses, [&](auto& bonus) { return IsSame(bonus, *bonuses[i]); });
    if (known != bonuses[i]) continue;                       // more pieces keep it
    auto& line = lines_.Add();
    line.Init(*bonuses[i], look.stripe < 0 ? -1 : look.stripe + int(lines_.size()) - 1);
    if (look.worn >= 0)
      line.ShowReached(Has(bonuses, [&](auto& bonus) { return bonus.count == reached && IsSame(bonus, *bonuses[i]); }));
    if (i < next.size()) line.ShowIncrease(next[i]->Value - bonuses[i]->Value);
  }
  return bonuses.back()->count;
}
