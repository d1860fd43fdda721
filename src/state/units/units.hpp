#pragma once
// The player's units and their skills.
#include "client.hpp"

namespace ZKUserInfo {

Ref<UnitData> GetUnitInfo(int unitID);  // none when the player doesn't own it
bool CheckOwnUnit(int unitID);
bool HasSecondPicture(int unitID);      // an own one, legendary, that wears a legendary ignition weapon
Ref<SkillData> GetSkillDataInfo(int skillID);

}  // namespace ZKUserInfo
