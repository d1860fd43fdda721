#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/side.hpp"

bool DungeonPlayerInfo::IsAllDie() const { NotBuiltYet(); }
bool DungeonPlayerInfo::IsAllPreDie() const { NotBuiltYet(); }
UnitLogic* DungeonPlayerInfo::GetLeader() const { NotBuiltYet(); }
UnitLogic* DungeonPlayerInfo::GetUnitFromID(std::int32_t unitID) const { NotBuiltYet(); }
UnitLogic* DungeonPlayerInfo::GetUnitFromIndex(std::size_t index) const { NotBuiltYet(); }
UnitLogic* DungeonPlayerInfo::GetUnitBossMonsterGrade() const { NotBuiltYet(); }
UnitLogic* DungeonPlayerInfo::GetRightPositionUnit() const { NotBuiltYet(); }
UnitLogic* DungeonPlayerInfo::GetEnemy() const { NotBuiltYet(); }
std::int32_t DungeonPlayerInfo::GetPartyDataUnitID(std::size_t index) const { NotBuiltYet(); }
std::vector<PartySlotData> DungeonPlayerInfo::GetIngamePartyData() const { NotBuiltYet(); }
std::vector<DamageLog> DungeonPlayerInfo::GetLog() const { NotBuiltYet(); }
std::vector<std::pair<EBUFF_TYPE, float>> DungeonPlayerInfo::GetFormationBuff(const UnitLogic& unit) const { NotBuiltYet(); }
std::int32_t DungeonPlayerInfo::GetSkillLevel(std::int32_t skillID, std::int32_t level) const { NotBuiltYet(); }
bool DungeonPlayerInfo::CheckOffMetamorphosisSkill(std::int32_t slot) const { NotBuiltYet(); }
