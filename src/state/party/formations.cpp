/*
 * Answers what a party formation does and costs: the row of each slot, the buffs for a unit in
 * that row, the highest level and the price of a level. The row found by TryGetPartyFormationType
 * is what TryGetPartyFormationBuff takes as input. All but the player's own formation level is
 * read from the tables.
 */
#include "state/party/formations.hpp"

#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "model/rules/records.hpp"
#include "model/rules/stats.hpp"
#include "state/units/regions.hpp"
#include "state/user_info.hpp"

namespace DataManager {

// Slots count from 0. An unknown formation or a slot beyond its list gives an empty result, which
// callers must check.
std::optional<Define::EPARTY_FORMATION> TryGetPartyFormationType(std::int32_t formationID, std::int32_t slot) {
  auto formation = Tables().PartyFormation.Find(&PartyFormation::FormationID, formationID);
  if (!formation || slot < 0 || std::size_t(slot) >= formation->listIndex.size()) return {};
  return formation->listIndex[std::size_t(slot)]->Position;
}

void TryGetPartyFormationBuff(std::int32_t formationID, std::int32_t level, Define::EPARTY_FORMATION row,
                              const UnitInfoScript& unit, std::vector<FormationBuff>& buffs) {
  // One table says which stats a row strengthens and for whom, the other how much at this level.
  // Both rows are needed; if either is missing, buffs stays untouched. New buffs are appended to
  // what the caller already has there.
  auto type = Tables().FormationStatType.Find(&FormationStatTypeScript::FormationID, formationID,
                                              [&](auto& of) { return of.FormationType == std::int32_t(row); });
  auto value = Tables().FormationLevelStat.Find(&FormationLevelStatScript::FormationID, formationID, [&](auto& of) {
    return of.Level == level && of.FormationType == std::int32_t(row);
  });
  if (!type || !value) return;
  auto region = DataManagerExtension::GetUnitRegion(unit);
  auto add = [&](Defines::UnitRegionType onlyRegion, Defines::EUNIT_CLASS_TYPE onlyClass, std::int32_t kind,
                 std::int64_t amount) {
    // Region None and a class of 0 or less mean no restriction. If both are set, the unit has to
    // fit both.
    if (onlyRegion != Defines::UnitRegionType::None && onlyRegion != region) return;
    if (int(onlyClass) > 0 && onlyClass != unit.classType) return;
    auto buff = Define::EBUFF_TYPE(kind);
    // Percentage kinds are stored in parts per million, so 50000 becomes 0.05; other kinds keep
    // their number.
    buffs.emplace_back(buff, ExtendedHelper::IsPercentageArg(buff) ? Extension::PPMToFloat(amount) : float(amount));
  };
  add(type->Stat1Region, type->Stat1Class, type->Stat1Type, value->BaseStat1PPM);
  add(type->Stat2Region, type->Stat2Class, type->Stat2Type, value->BaseStat2PPM);
}

const Table<PartyFormation>& GetPartyFormationScriptList() { return Tables().PartyFormation; }

// Stays 0 when the formation has no level rows.
std::int32_t GetFormationMaxLevel(Defines::PartyFormation formation) {
  std::int32_t highest = 0;
  for (auto& row : Tables().FormationLevelStat.All(&FormationLevelStatScript::FormationID, formation))
    highest = std::max(highest, row->Level);
  return highest;
}

List<Ref<ItemData>> GetBattleFormationEnhanceCost(Defines::PartyFormation formation, std::int32_t level) {
  auto costs = List<Ref<ItemData>>::Empty();
  auto row = Tables().FormationLvCost.Find(&FormationLvCostScript::formationType, formation,
                                           [&](auto& of) { return of.Level == level; });
  if (!row) return costs;
  // The casts give the three pairs one type, as a braced list in a loop needs. Counts below 1 are
  // left out: 5 items, 0 gold and 2 Tarnvel give two entries. A level without a row costs nothing,
  // as an empty list.
  for (auto [itemType, count] : {std::pair{row->ItemType, std::int64_t(row->Count)},
                                 std::pair{Extension::ToID(Defines::ItemCoinType::Gold), std::int64_t(row->Gold)},
                                 std::pair{Extension::ToID(Defines::ItemMaterialType::Tarnvel), row->tarnvelCount}}) {
    if (count >= 1) costs.push_back(ExtendedHelper::ItemOf(itemType, count));
  }
  return costs;
}

}  // namespace DataManager

std::int32_t ZKUserInfo::GetFormationLevel(Defines::PartyFormation formation) {
  return my.FormationInfo ? ExtendedHelper::GetPartyFormationLevel(*my.FormationInfo, formation) : 0;
}
