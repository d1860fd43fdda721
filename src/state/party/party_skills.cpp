/*
 * Reads the skill records, one for each pair of protagonist and party type, and finds the
 * protagonist of a party. The list of members called skills puts the seven fields of a record in a
 * fixed order, and Place turns a slot into a position in it; the two must be changed together.
 * Nothing here alters a record.
 */
#include "state/party/party_skills.hpp"

#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/parties.hpp"
#include "state/party/parties.hpp"
#include "state/units/levels.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

// Five active skills, then two passive ones; their slots count from 1 and from 11.
static constexpr Numbered skills{
    &ZubEquipSkill::skillID1, &ZubEquipSkill::skillID2,   &ZubEquipSkill::skillID3,  &ZubEquipSkill::skillID4,
    &ZubEquipSkill::skillID5, &ZubEquipSkill::passiveID1, &ZubEquipSkill::passiveID2};
// Positions count from 1. The active slots 1 to 5 keep their number, the passive 11 and 12 become
// 6 and 7, and any other slot gives 0.
static int Place(SkillSlot slot) {
  if (slot >= SkillSlot::activeSkill1 && slot <= SkillSlot::activeSkill5) return int(slot);
  if (slot == SkillSlot::passiveSkill1 || slot == SkillSlot::passiveSkill2) return int(slot) - 5;
  return 0;
}

Ref<ZubEquipSkill> GetZubEquipSkill(int unitID, PartyType party) {
  return Find(my.ZubEquipSkills, &ZubEquipSkill::unitID, unitID, &ZubEquipSkill::partyType, party);
}
int GetZubEquipSkill(int unitID, SkillSlot slot, PartyType party) {
  auto own = GetZubEquipSkill(unitID, party);
  return own ? skills.Get(*own, Place(slot)) : 0;
}
bool TryGetZubEquipSkill(int unitID, std::vector<int>& skillIDs, PartyType party) {
  auto own = GetZubEquipSkill(unitID, party);
  if (!own) return false;
  // Adds to what the list already holds, active skills first, and leaves out unset ones.
  for (auto skill : skills)
    if ((*own).*skill > 0) skillIDs.push_back((*own).*skill);
  return true;
}
bool CheckZubEquipedSkillParty(int unitID, PartyType party) {
  std::vector<int> skillIDs;
  // A record may exist with no skill set, so its presence alone isn't enough.
  return TryGetZubEquipSkill(unitID, skillIDs, party) && !skillIDs.empty();
}
bool CheckZubEquipedSkill(int unitID, int skillID, PartyType party) {
  auto own = GetZubEquipSkill(unitID, party);
  return own && std::ranges::any_of(skills, [&](auto skill) { return (*own).*skill == skillID; });
}
List<Ref<ZubEquipSkill>> GetZubEquipSkillsPartyType(PartyType party) {
  return FindAll(my.ZubEquipSkills, &ZubEquipSkill::partyType, party);
}
bool CheckFrienshipSkillOpen(SkillSlot slot) {
  auto row = Tables().FriendshipSkillSlotOpen.Find([=](auto& row) { return row.zubequipSlot == slot; });
  // A slot without a row stays closed at any level.
  return row && GetUserLevel() >= row->openLevel;
}

// The first protagonist in the party's order. Id and slot are both -1 without a party or a
// protagonist, so callers test for a negative value.
static ExtendedHelper::PartySlot ZubOf(PartyType party) {
  if (auto found = GetPartyInfo(party))
    for (auto& slot : ExtendedHelper::GetPartyUnitList(*found))
      if (DataManager::IsZub(slot.unitID)) return slot;
  return {-1, -1};
}
int GetPartyZubUnitID(PartyType party) { return ZubOf(party).unitID; }
int GetPartyZubUnitSlotIndex(PartyType party) { return ZubOf(party).slot; }

}  // namespace ZKUserInfo
