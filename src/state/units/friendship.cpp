/*
 * Answers questions about the player's own friendships by joining owned units with the friendship
 * tables. Levels and rarities come from DataManager, while grade and points are read from the
 * unit's record. A grade's span runs from the end of the grade before to its own end, and both the
 * full check and the percentage are built on that. Apart from storing reward records, nothing here
 * changes state.
 */
#include "state/units/friendship.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/house/agit.hpp"
#include "state/units/friendship_grades.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

namespace ZKUserInfo {

int GetFriendShipLevel(int unitID) {
  auto unit = GetUnitInfo(unitID);
  return unit ? DataManager::GetFriendShipLevel(*unit) : 0;
}
int GetFriendShipGrade(int unitID) {
  auto unit = GetUnitInfo(unitID);
  return unit ? unit->friendshipGrade : 0;
}
// Seasonal rows don't count, because the last argument is false: a partner listed only under -7
// adds nothing to the total of 7.
std::int64_t GetFriendShipTotalPoint(int zubUnitID) {
  return SumOf(&UnitData::friendshipPoint, my.Units,
               [&](auto& unit) { return DataManager::CheckFriendShipUnit(zubUnitID, unit.UnitID, false); });
}
bool IsFriendShipUnitOwnZub(int friendUnitID) {
  auto story = Tables().FriendShipStoryInfo.Find(&FriendShipStoryInfoScript::unitID, friendUnitID);
  // A zubID2 of -1 means that the story has no second protagonist, so owning the first is enough.
  return story && CheckOwnUnit(story->zubID) && (story->zubID2 == -1 || CheckOwnUnit(story->zubID2));
}

// The points at which a grade ends; 0 without such a grade.
static std::int64_t EndOfGrade(const UnitData& unit, int grade) {
  auto row = DataManager::GetFriendshipGradeScript(grade);
  if (!row) return 0;
  auto level = DataManager::GetUnitFriendshipLevelInfo(DataManager::GetUnitRarity(unit.UnitID), row->friendshipLevel);
  return level ? level->friendshipPoint : 0;
}
// A unit still at grade 0 is measured against grade 1.
static int GradeOf(const UnitData& unit) { return std::max(1, unit.friendshipGrade); }

bool IsFriendshipPointMax(int unitID) {
  auto unit = DataManager::IsZub(unitID) ? nullptr : GetUnitInfo(unitID);
  auto end = unit ? EndOfGrade(*unit, GradeOf(*unit)) : 0;
  // An end of 0 covers protagonists, unowned units and missing rows, and it stops the test before
  // unit is dereferenced.
  return end && unit->friendshipPoint >= end;
}
float GetUnitFriendshipPercent(int unitID) {
  if (DataManager::IsZub(unitID)) return -1;
  auto unit = GetUnitInfo(unitID);
  if (!unit) return 0;
  auto from = float(EndOfGrade(*unit, GradeOf(*unit) - 1)), to = float(EndOfGrade(*unit, GradeOf(*unit)));
  // With ends at 100 and 300, 150 points give 25. The result isn't clamped to 0..100.
  return to == from ? 0 : (float(unit->friendshipPoint) - from) / (to - from) * 100;
}
List<int> GetFriendshipPointMaxUnit() {
  auto units = List<int>::Empty();
  for (auto& placed : House().Placed(Defines::AgitObjectType::Unit))
    if (int unit = ExtendedHelper::GetItemType2ID(placed->objectUID); IsFriendshipPointMax(unit)) units.push_back(unit);
  return units;
}

// Matches masterUnitID alone, whereas storing a reward also passes accountID as a key.
Ref<FriendshipTotalPointReward> GetFriendShipInfo(int zubUnitID) {
  return Find(my.friendshipTotalPointRewards, &FriendshipTotalPointReward::masterUnitID, zubUnitID);
}
void SetFriendshipTotalPointReward(const Ref<FriendshipTotalPointReward>& reward) {
  MoveToEnd(my.friendshipTotalPointRewards, reward, &FriendshipTotalPointReward::accountID,
            &FriendshipTotalPointReward::masterUnitID);
}

}  // namespace ZKUserInfo
