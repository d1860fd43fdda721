/*
 * Fills one line of a stat comparison: what the unit has now, and what it would have after a step
 * of growth. Both entry points fetch table rows by the unit's rarity, turn them into numbers with
 * ValueOf and leave the display to Show, which hides the second number and the arrow when nothing
 * is gained.
 */
#include "screens/units/stat_gain.hpp"

#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "ui/text/game_texts.hpp"

using Defines::EStatType;

template <class Row>
static std::int64_t ValueOf(const Ref<Row>& row, EStatType stat) {
  // A missing row counts as 0, so a step without an entry can still be compared.
  if (!row) return 0;
  if constexpr (requires { row->Reduce_Damage_Awake; })
    if (stat == EStatType::REDUCE_DAMAGE_AWAKE) return row->Reduce_Damage_Awake;
  return stat == EStatType::ATK ? row->Atk : stat == EStatType::LIFE ? row->Life : row->Def;
}

void StatUpDescUI::Show(EStatType stat, std::int64_t value, std::int64_t next) {
  stat1TitleText->SetPlain(GameTexts::GetStatTypeString(stat));
  stat1ValueText->SetPlain(GameTexts::GetStatValueToString(stat, value));
  stat1OffsetText->SetPlain(GameTexts::GetStatValueToString(stat, next));
  stat1OffsetText->node().SetActive(value < next);
  stat1OffsetObj->SetActive(value < next);
}
void StatUpDescUI::InitUnitAwake(const UnitData& unit, int awake, EStatType stat) {
  auto rarity = DataManager::GetUnitRarity(unit.UnitID);
  Show(stat, ValueOf(DataManager::GetAwakeStat(rarity, unit.awake), stat),
       ValueOf(DataManager::GetAwakeStat(rarity, awake), stat));
}
// Passes the same value twice, so Show never finds a gain and the arrow stays hidden.
void StatUpDescUI::InitUnitRevolution(const UnitData& unit, EStatType stat) {
  auto value = ValueOf(DataManager::GetRevolutionStat(DataManager::GetUnitRarity(unit.UnitID), 1), stat);
  Show(stat, value, value);
}

static const Registered<StatUpDescUI> registered("StatUpDescUI");
