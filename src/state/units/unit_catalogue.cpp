/*
 * Looks up rows of the unit tables and turns them into values that other code can use: awakening
 * bonuses, level stats, friendship stats and the stat of a slot. A lookup that finds no row
 * answers with a null reference, 0 or NONE, or leaves the caller's list as it was. The functions
 * that take a stats list add to it and don't clear it first.
 */
#include "state/units/unit_catalogue.hpp"

#include "model/rules/stats.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/unit_stats.hpp"

using namespace Defines;

namespace DataManager {

Ref<UnitInfoScript> GetUnitInfo(std::int32_t unitID) { return Tables().UnitInfo.Find(&UnitInfoScript::unitID, unitID); }

List<Ref<UnitInfoScript>> GetLegendUnitPieceInfoList() {
  // The flag alone isn't enough here, the rarity must also be above Hero. CheckLegendPieceUseUnit
  // tests the flag only, so GetAwakeStep checks the rarity itself.
  return Tables().UnitInfo.All(
      [](auto& unit) { return unit.useLegendUnitPiece == 1 && GetUnitRarity(unit.unitID) > ItemRarity::Hero; });
}
bool CheckLegendPieceUseUnit(std::int32_t unitID) {
  auto unit = GetUnitInfo(unitID);
  return unit && unit->useLegendUnitPiece == 1;
}
Ref<UnitData> GetDummyUnitData(std::int32_t unitID) {
  auto unit = New<UnitData>();
  unit->AccountID = -1;
  unit->UnitID = unitID;
  return unit;
}

Ref<AwakeStatScript> GetAwakeStat(ItemRarity rarity, std::int32_t awake) {
  return Tables().AwakeStat.Find([&](auto& row) { return row.rarity == rarity && row.awake == awake; });
}
std::int32_t GetAwakeStatSkillUp(SkillType skill, std::int32_t awake, ItemRarity rarity) {
  auto row = GetAwakeStat(rarity, awake);
  if (!row) return 0;
  // Each of these skill types has a column of its own; other types gain no levels from awakening.
  switch (skill) {
    case SkillType::GodsWarter1: return row->lvUp_1Skill;
    case SkillType::GodsWarter2: return row->lvUp_2Skill;
    case SkillType::Passive: return row->lvUp_PSkill;
    case SkillType::UltimateSkill: return row->lvUp_EXSkill;
    case SkillType::Metamorphosis: return row->lvUp_TRSkill;
    default: return 0;
  }
}

void GetLevelStat(std::int32_t level, std::int32_t isUser, List<Ref<StatData>>& stats) {
  // The auto parameter lets one body serve the rows of both tables. A level without a row adds
  // nothing.
  auto add = [&](auto row) {
    if (!row) return;
    ExtendedHelper::AddStatData(stats, EStatType::ATK, row->Atk);
    ExtendedHelper::AddStatData(stats, EStatType::HIT_RATE, row->Hit_Rate);
    ExtendedHelper::AddStatData(stats, EStatType::LIFE, row->Life);
    ExtendedHelper::AddStatData(stats, EStatType::DEF, row->Def);
    ExtendedHelper::AddStatData(stats, EStatType::AVOID, row->Avoid);
    ExtendedHelper::AddStatData(stats, EStatType::CRITICAL, row->Critical);
    ExtendedHelper::AddStatData(stats, EStatType::CRITICAL_REGIST, row->Critical_Regist);
  };
  if (isUser == 1) add(Tables().UserLevelStat.Find(level));
  else add(Tables().LevelStat.Find(level));
}

void GetFriendShipAllLevelStat(const UnitInfoScript& unit, std::vector<StatValue>& stats) {
  // Gives one entry per row without merging, so a stat that has several rows appears several
  // times.
  for (auto& row : Tables().FriendshipStat.All(&FriendshipStatScript::unitID, unit.unitID))
    stats.emplace_back(std::int32_t(row->statType), row->statVal);
}
std::vector<std::int32_t> GetFriendShipStatWithUnitID(std::int32_t unitID) {
  std::vector<std::int32_t> units;
  // Negative IDs are skipped and repeats kept out, in the order of first appearance: rows with 5,
  // 7, -1 and 7, 9, -1 give 5, 7, 9.
  for (auto& row : Tables().FriendshipStat.All(&FriendshipStatScript::unitID, unitID))
    for (auto other : {row->AffectUnitID2, row->AffectUnitID3, row->AffectUnitID4})
      if (other >= 0 && std::find(units.begin(), units.end(), other) == units.end()) units.push_back(other);
  return units;
}
EStatType GetGodWaterStatType(GodWarterEnhanceType enhanceType, std::int32_t slot) {
  auto row = Tables().GodWaterSlotStat.Find(
      [&](auto& row) { return row.enhanceType == enhanceType && row.slot == slot; });
  return row ? row->statType : EStatType::NONE;
}

bool IsZub(std::int32_t unitID) {
  return std::find(indexes.zubList.begin(), indexes.zubList.end(), unitID) != indexes.zubList.end();
}
const std::vector<std::int32_t>& GetZubList() { return indexes.zubList; }

}  // namespace DataManager
