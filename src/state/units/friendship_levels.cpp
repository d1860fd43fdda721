/*
 * Derives friendship levels from points and limits them by grade, first for given values and then
 * for the player's own units. A level is found among the rows of the unit's rarity, and the
 * grade's row gives the highest level allowed. The ends of the grades come from the same two
 * tables, so the gauge and the level rest on the same thresholds. The checks over many units call
 * the single-unit functions for each one.
 */
#include "state/units/friendship_levels.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/house/agit.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;

namespace DataManager {

// Relies on the rows of a rarity standing in ascending order of points, since it takes the last
// one before the first that is out of reach.
Ref<FriendshipLevelScript> GetFriendShipLevelScriptInfo(std::int64_t points, ItemRarity rarity) {
  auto rows = Tables().FriendshipLevel.All(&FriendshipLevelScript::unitRarity, rarity);
  auto reached = LastBefore(rows, [&](auto& row) { return row.friendshipPoint > points; });
  // If no row is reached, one is taken from the whole table, whatever its rarity, so null is left
  // for an empty table.
  return reached ? reached : Tables().FriendshipLevel.Find([](auto&) { return true; });
}
std::int32_t GetFriendShipLevel(std::int32_t grade, ItemRarity rarity, std::int64_t points) {
  auto limit = Tables().FriendshipGrade.Find(&FriendshipGradeScript::friendshipGrade, grade);
  auto reached = GetFriendShipLevelScriptInfo(points, rarity);
  // Points that reach level 12 under a grade limit of 10 give 10. An unknown grade gives 0.
  return limit && reached ? std::min(limit->friendshipLevel, reached->friendshipLevel) : 0;
}
std::int32_t GetFriendShipLevel(const UnitData& unit) {
  return GetFriendShipLevel(unit.friendshipGrade, GetUnitRarity(unit.UnitID), unit.friendshipPoint);
}
// Goes by the unit's total points for rewards and ignores its grade.
std::int32_t GetFriendshipAllGrade(std::int64_t points, std::int32_t unitID) {
  auto reached = LastBefore(Tables().FriendshipReward.All(&FriendshipRewardScript::unitID, unitID),
                            [&](auto& row) { return row.totalFriendshipPoint > points; });
  return reached ? reached->rewardIndex : 0;
}
std::int32_t GetFriendshipMaxLevel() {
  std::int32_t highest = 0;
  for (auto& row : Tables().FriendshipStat) highest = std::max(highest, row->friendshipLevel);
  return highest;
}
// Goes through the stat rows, so a unit with several rows is checked once for each. An unowned
// unit fails at once, and an empty table counts as clear.
bool GetFriendshipAllClearLevel() {
  auto highest = GetFriendshipMaxLevel();
  for (auto& row : Tables().FriendshipStat) {
    auto unit = ZKUserInfo::GetUnitInfo(row->unitID);
    if (!unit || GetFriendShipLevel(*unit) < highest) return false;
  }
  return true;
}

// Differs from GetFriendShipLevel in its edge cases: the result starts from 1, and an unknown
// grade leaves the level unlimited instead of giving 0.
std::int32_t GetUnitFriendshipLevel(ItemRarity rarity, std::int32_t grade, std::int64_t points) {
  std::int32_t level = 1;
  for (auto& row : Tables().FriendshipLevel)
    if (row->unitRarity == rarity && row->friendshipPoint <= points) level = std::max(level, row->friendshipLevel);
  auto limit = GetFriendshipGradeScript(grade);
  return limit ? std::min(level, limit->friendshipLevel) : level;
}
Ref<FriendshipLevelScript> GetUnitFriendshipLevelInfo(ItemRarity rarity, std::int32_t level) {
  return Tables().FriendshipLevel.Find(
      [=](auto& row) { return row.unitRarity == rarity && row.friendshipLevel == level; });
}
std::pair<EStatType, std::int64_t> GetUnitFriendshipStat(std::int32_t unitID, std::int32_t level) {
  auto row = Tables().FriendshipStat.Find(&FriendshipStatScript::unitID, unitID,
                                          [=](auto& row) { return row.friendshipLevel == level; });
  // The pair of NONE and 0 stands for a level without a stat.
  return row ? std::pair(EStatType(row->statType), row->statVal) : std::pair(EStatType::NONE, std::int64_t(0));
}

}  // namespace DataManager

namespace ZKUserInfo {

int GetFriendShipLevel(int unitID) {
  auto unit = GetUnitInfo(unitID);
  return unit ? DataManager::GetFriendShipLevel(*unit) : 0;
}
int GetFriendShipGrade(int unitID) {
  auto unit = GetUnitInfo(unitID);
  return unit ? unit->friendshipGrade : 0;
}

// The points at which a grade ends; 0 without such a grade.
static std::int64_t EndOfGrade(const UnitData& unit, int grade) {
  auto row = DataManager::GetFriendshipGradeScript(grade);
  if (!row) return 0;
  auto level = DataManager::GetUnitFriendshipLevelInfo(DataManager::GetUnitRarity(unit.UnitID), row->friendshipLevel);
  return level ? level->friendshipPoint : 0;
}
// Grade 0 is treated as grade 1, so a new friendship has a span to fill.
static int GradeOf(const UnitData& unit) { return std::max(1, unit.friendshipGrade); }

bool IsFriendshipPointMax(int unitID) {
  auto unit = DataManager::IsZub(unitID) ? nullptr : GetUnitInfo(unitID);
  auto end = unit ? EndOfGrade(*unit, GradeOf(*unit)) : 0;
  // Without an end the unit never counts as full, and the null unit isn't touched.
  return end && unit->friendshipPoint >= end;
}
float GetUnitFriendshipPercent(int unitID) {
  if (DataManager::IsZub(unitID)) return -1;
  auto unit = GetUnitInfo(unitID);
  if (!unit) return 0;
  // The grade before supplies the start; if it has no row, the span starts at 0.
  auto from = float(EndOfGrade(*unit, GradeOf(*unit) - 1)), to = float(EndOfGrade(*unit, GradeOf(*unit)));
  // Equal ends would divide by zero. Otherwise, 250 points between 200 and 400 give 25.
  return to == from ? 0 : (float(unit->friendshipPoint) - from) / (to - from) * 100;
}
List<int> GetFriendshipPointMaxUnit() {
  auto units = List<int>::Empty();
  for (auto& placed : House().Placed(Defines::AgitObjectType::Unit))
    if (int unit = ExtendedHelper::GetItemType2ID(placed->objectUID); IsFriendshipPointMax(unit)) units.push_back(unit);
  return units;
}

}  // namespace ZKUserInfo
