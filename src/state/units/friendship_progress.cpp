/*
 * Takes a snapshot of a unit's friendship for a gauge: the constructor fixes the levels and points
 * that bound the grade, and the methods then measure points against them. Later changes to the
 * unit don't show until a new one is built.
 */
#include "state/units/friendship_progress.hpp"

#include "state/units/friendship_gifts.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/unit_stats.hpp"
#include "tables/constants.hpp"

using namespace Defines;

FriendshipProgress::FriendshipProgress(const UnitData& unit)
    : points(unit.friendshipPoint), grade_(unit.friendshipGrade), rarity_(DataManager::GetUnitRarity(unit.UnitID)) {
  auto lastOf = [](int grade) {
    auto row = DataManager::GetFriendshipGradeScript(grade);
    return row ? row->friendshipLevel : 0;
  };
  int shown = std::max(grade_, 1);
  grade = DataManager::GetFriendshipGradeScript(shown);
  // The first grade has none before it, so its gauge starts from level 0.
  before = shown > 1 ? lastOf(shown - 1) : 0;
  last = lastOf(shown);
  top = lastOf(int(DataManager::GetConstValue(ConstDefType::FriendshipMaxGrade)));
  begin = PointsOf(before);
  end = PointsOf(last);
}
bool FriendshipProgress::Refundable() const {
  // The floor of 1 keeps zero progress from being refundable when the gift table has no Rare row.
  return points - begin >= std::max<std::int64_t>(1, DataManager::GetFriendShipGiftItemPointMinValue());
}
std::int64_t FriendshipProgress::PointsOf(int level) const {
  auto row = DataManager::GetUnitFriendshipLevelInfo(rarity_, level);
  return row ? row->friendshipPoint : 0;
}
int FriendshipProgress::Level(std::int64_t points) const {
  return DataManager::GetFriendShipLevel(grade_, rarity_, points);
}
float FriendshipProgress::Share(std::int64_t points) const {
  constexpr float Fifth = 0.2f;
  int level = Level(points);
  if (level < 1) return 0;
  float share = float(level - before) * Fifth;
  auto from = PointsOf(level), step = level < last ? PointsOf(level + 1) - from : 0;
  // With before 5, level 7 and half the way to level 8, this is 0.4 + 0.1 = 0.5.
  return step > 0 ? share + float(std::max<std::int64_t>(0, points - from)) * Fifth / float(step) : share;
}
std::int64_t FriendshipProgress::Fitting(std::int64_t count, std::int64_t each, std::int64_t chosen) const {
  if (Full()) return 0;
  auto room = end - points - chosen;
  if (room <= 0 || each < 1) return room > 0 ? count + 1 : count;
  // Rounds up, so the last gift may overshoot: room for 200 at 60 each adds 4.
  return count + (room + each - 1) / each;
}
