/*
 * Reads the friendship tables to turn points and grades into levels, stats and skill limits, and
 * to tell which units are partners of which protagonist. Most answers depend on the tables alone;
 * the grade behind a skill also needs the player's own unit. A missing row leads to a neutral
 * result such as null, 0 or NONE, so callers needn't check for it first.
 */
#include "state/units/friendship_grades.hpp"

#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace DataManager {

// Scans every row instead of stopping early, so the order of the table doesn't matter. If the
// points reach level 7 and the grade allows 5, the result is 5; without a row for the grade there
// is no limit.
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
  return row ? std::pair(EStatType(row->statType), row->statVal) : std::pair(EStatType::NONE, std::int64_t(0));
}

std::int32_t GetFriendShipSkillMaxLevel(ItemRarity rarity, std::int32_t grade, SkillType skill) {
  // Other skill types aren't taught by friendship and have no level here.
  if (skill != SkillType::FriendShip && skill != SkillType::FriendShipPassive) return 0;
  auto neededGrade = skill == SkillType::FriendShip ? &UnitLearnSkillScript::friendShipActiveSkill
                                                    : &UnitLearnSkillScript::friendShipPassiveSkill;
  auto highest = Highest(&UnitLearnSkillScript::skillLevel, Tables().UnitLearnSkill.All([&](auto& row) {
    // The grade must be equal, not merely high enough: a row that needs grade 2 doesn't count at
    // grade 3.
    return row.unitRarity == rarity && row.*neededGrade == grade;
  }));
  // Without a matching row, -1 marks a real grade that teaches nothing, and 0 a unit that has no
  // grade yet.
  return highest ? highest->skillLevel : grade > 0 ? -1 : 0;
}
std::int32_t GetFriendShipUnitGradeBySkillID(std::int32_t skillID) {
  auto row = Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendShipSkillID, skillID);
  // The row leads from the skill to the partner, whose grade counts, not the protagonist's.
  auto unit = row ? ZKUserInfo::GetUnitInfo(row->friendshipUnit) : nullptr;
  return unit ? unit->friendshipGrade : 0;
}

bool CheckFriendShipUnit(std::int32_t zubUnitID, std::int32_t partnerID, bool includeSeasonal) {
  return bool(Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendshipUnit, partnerID, [=](auto& row) {
    // With seasonal variants included, a row with unitID -7 also matches protagonist 7.
    return (includeSeasonal ? std::abs(row.unitID) : row.unitID) == zubUnitID;
  }));
}
bool CheckFriendShipUnit(std::int32_t partnerID) {
  auto& zubs = GetZubList();
  return std::any_of(zubs.begin(), zubs.end(), [=](auto zub) { return CheckFriendShipUnit(zub, partnerID, true); });
}
bool GainsFriendship(std::int32_t unitID) { return !IsZub(unitID) && CheckFriendShipUnit(unitID); }
// Reads the unit's table entry, so it doesn't matter whether the player owns the unit.
bool CheckUnitMaster(std::int32_t unitID) {
  auto unit = GetUnitInfo(unitID);
  return unit && unit->isMaster;
}

List<Ref<FriendShipStoryInfoScript>> GetFriendShipStoryInfoList(std::int32_t unitID) {
  return SortedBy(&FriendShipStoryInfoScript::stage,
                  Tables().FriendShipStoryInfo.All(&FriendShipStoryInfoScript::unitID, unitID));
}
std::int64_t GetFriendShipGiftItemPointMinValue() {
  auto row = Tables().FriendshipGiftItemPoint.Find(&FriendshipGiftItemPointScript::rarity, ItemRarity::Rare);
  return row ? row->giftPoint : 0;
}

}  // namespace DataManager
