#pragma once
// The protagonist of a party: where he stands in it, and the friendship skills that he brings.
#include "client.hpp"

namespace ZKUserInfo {

using SkillSlot = Defines::ZubEquipSkillSlot;

Ref<ZubEquipSkill> GetZubEquipSkill(int unitID, Defines::PartyType party);
int GetZubEquipSkill(int unitID, SkillSlot slot, Defines::PartyType party);  // 0: nothing
// Adds the skills that are set; false when the protagonist has no record for that party.
bool TryGetZubEquipSkill(int unitID, std::vector<int>& skillIDs, Defines::PartyType party);
bool CheckZubEquipedSkillParty(int unitID, Defines::PartyType party);  // any skill is set
bool CheckZubEquipedSkill(int unitID, int skillID, Defines::PartyType party);
List<Ref<ZubEquipSkill>> GetZubEquipSkillsPartyType(Defines::PartyType party);
bool CheckFrienshipSkillOpen(SkillSlot slot);

int GetPartyZubUnitID(Defines::PartyType party);         // -1 when it has none
int GetPartyZubUnitSlotIndex(Defines::PartyType party);  // the same

}  // namespace ZKUserInfo
