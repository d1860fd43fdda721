/*
 * Finds the skills that friendship teaches a protagonist, their skill books, and the grade and
 * level that go with them. FriendshipUnit links each protagonist to partners and skills, and most
 * lookups start there. Whether a skill counts as learned depends on the player's items and skill
 * records, so those answers change during play.
 */
#include "state/units/friendship_skills.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/items/items.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/skills.hpp"
#include "state/units/units.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace DataManager {

static std::int64_t SkillBook(std::int32_t skillID) {
  return ExtendedHelper::GetItemTypeNum(ItemType::SkillBook, 0, skillID);
}

// Rows whose skill isn't in the Skillinfo table are left out, so the list may be shorter than the
// unit's rows.
static List<Ref<SkillinfoScript>> SkillsOfFriendship(std::int32_t unitID) {
  auto skills = List<Ref<SkillinfoScript>>::Empty();
  for (auto& row : Tables().FriendshipUnit.All(&FriendshipUnitScript::unitID, unitID))
    if (auto skill = Tables().Skillinfo.Find(&SkillinfoScript::skillID, row->friendShipSkillID))
      skills.push_back(skill);
  return skills;
}

std::vector<std::int32_t> GetSeasonalFriendShipZubIDs(bool abs) {  // seasonal entries have negative ids
  std::vector<std::int32_t> units;
  for (auto& row : Tables().FriendshipUnit)
    if (auto id = abs ? -row->unitID : row->unitID;
        row->unitID < 0 && std::find(units.begin(), units.end(), id) == units.end())
      units.push_back(id);
  return units;
}
bool CheckFriendShipSkill(std::int32_t unitID) {
  return bool(Tables().FriendshipUnit.Find(&FriendshipUnitScript::unitID, unitID));
}

List<Ref<SkillinfoScript>> GetFriendShipSkillInfo(std::int32_t unitID, SkillType type) {
  auto skills = SkillsOfFriendship(unitID);
  std::erase_if(skills.Make(), [&](auto& skill) { return skill->skillType != type; });
  // Locked skills are dropped here only; GetFriendShipSkillArg lists its skills without this step.
  DropLocked(skills);
  return skills;
}
bool CheckLearnedFriendshipSkillBook(std::int32_t skillID) {
  // Holding the book is enough, even before the skill has a level. A skill record at level 0 alone
  // doesn't count.
  if (ZKUserInfo::GetResourceValue(SkillBook(skillID)) > 0) return true;
  auto skill = ZKUserInfo::GetSkillDataInfo(skillID);
  return skill && skill->skillLevel != 0;
}
std::vector<std::int64_t> GetLearnedFirendshipSkillBooks() {
  std::vector<std::int64_t> books;
  // Needs zubList to be filled. The books come grouped by protagonist, active skills before
  // passive ones.
  for (auto unitID : indexes.zubList)
    for (auto type : {SkillType::FriendShip, SkillType::FriendShipPassive})
      for (auto& skill : GetFriendShipSkillInfo(unitID, type))
        if (CheckLearnedFriendshipSkillBook(skill->skillID)) books.push_back(SkillBook(skill->skillID));
  return books;
}
// One entry for each skill, not for each type: two skills of the same type give two pairs.
std::vector<std::pair<SkillType, List<Ref<UnitSkillArgScript>>>> GetFriendShipSkillArg(std::int32_t unitID) {
  std::vector<std::pair<SkillType, List<Ref<UnitSkillArgScript>>>> all;
  for (auto& skill : SkillsOfFriendship(unitID))
    all.emplace_back(skill->skillType, Tables().UnitSkillArg.All(&UnitSkillArgScript::skillID, skill->skillID));
  return all;
}

std::int32_t GetFriendShipSkillMaxLevel(ItemRarity rarity, std::int32_t grade, SkillType skill) {
  if (skill != SkillType::FriendShip && skill != SkillType::FriendShipPassive) return 0;
  // The pointer to member picks the column to compare, so one query serves both skill types.
  auto neededGrade = skill == SkillType::FriendShip ? &UnitLearnSkillScript::friendShipActiveSkill
                                                    : &UnitLearnSkillScript::friendShipPassiveSkill;
  auto highest = Highest(&UnitLearnSkillScript::skillLevel, Tables().UnitLearnSkill.All([&](auto& row) {
    return row.unitRarity == rarity && row.*neededGrade == grade;
  }));
  // No row at grade 3 gives -1, but at grade 0 it gives 0.
  return highest ? highest->skillLevel : grade > 0 ? -1 : 0;
}
std::int32_t GetFriendShipUnitGradeBySkillID(std::int32_t skillID) {
  // The skill must belong to one partner for this to be clear, since a single row decides whose
  // grade is returned.
  auto row = Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendShipSkillID, skillID);
  auto unit = row ? ZKUserInfo::GetUnitInfo(row->friendshipUnit) : nullptr;
  return unit ? unit->friendshipGrade : 0;
}

}  // namespace DataManager
