/*
 * Reads a unit's skills from the shared indexes, filters them by the server's lock list, finds the
 * unit behind a skill, and turns ancient skill rows into ordinary ones.
 */
#include "state/units/skills.hpp"

#include "state/server_events.hpp"

using namespace Defines;

namespace DataManager {

void DropLocked(List<Ref<SkillinfoScript>>& skills) {
  auto locked = ZKUserInfo::GetFriendShipSkillLockList();
  std::erase_if(skills.Make(),
                [&](auto& skill) { return std::find(locked.begin(), locked.end(), skill->skillID) != locked.end(); });
}
List<Ref<SkillinfoScript>> GetSkillList(std::int32_t unitID) {
  auto* skills = indexes.dicUnitSkillInfo.Find(unitID);
  if (!skills) return {};
  // DropLocked erases from the list it is given, so it gets this local one and not the index
  // entry.
  List<Ref<SkillinfoScript>> open = *skills;
  DropLocked(open);
  return open;
}
// Locked skills stay in here, so positions need not match those in GetSkillList.
List<UnitSkillInfo> GetSkillArg(std::int32_t unitID) {
  auto* skills = indexes.dicUnitSkillArgInfo.Find(unitID);
  return skills ? List(*skills) : List<UnitSkillInfo>();
}

std::int32_t GetSkillOwner(const SkillinfoScript& skill) {
  if (skill.skillType == SkillType::FriendShip || skill.skillType == SkillType::FriendShipPassive) {
    auto friendship = Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendShipSkillID, skill.skillID);
    return friendship ? friendship->friendshipUnit : 0;
  }
  auto unit = Tables().UnitSkill.Find(&UnitSkillScript::skillID, skill.skillID);
  return unit ? unit->unitID : 0;
}

}  // namespace DataManager

namespace DataManagerExtension {

Ref<SkillinfoScript> AncientSkillinfoConvert(const AncientSkillinfoScript& skill, bool skillIDNegative) {
  auto row = New<SkillinfoScript>();
  // With the flag set, skill 120 becomes -120. Fields that aren't set below keep the defaults of a
  // new row.
  row->skillID = skillIDNegative ? -skill.skillID : skill.skillID;
  row->skillType = skill.skillType;
  row->nameID = skill.nameID;
  row->descID = skill.descID;
  row->addDescID = skill.addDescID;
  row->addDescID2 = skill.addDescID2;
  row->addDescID3 = skill.addDescID3;
  return row;
}

}  // namespace DataManagerExtension
