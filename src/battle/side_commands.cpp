#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/side.hpp"

void DungeonPlayerInfo::UseActiveSkill(UnitLogic& unit) { NotBuiltYet(); }
void DungeonPlayerInfo::UseActiveSkill2(UnitLogic& unit) { NotBuiltYet(); }
void DungeonPlayerInfo::UseUltimateSkill(UnitLogic& unit) { NotBuiltYet(); }
void DungeonPlayerInfo::UseMetamorphosisSkill(UnitLogic& unit) { NotBuiltYet(); }
void DungeonPlayerInfo::UseFriendShipActiveSkill(UnitLogic& unit, ESKILL_RESERVE_TYPE skill) { NotBuiltYet(); }
void DungeonPlayerInfo::SetMetamorphosisOff(Defines::PartyType party) { NotBuiltYet(); }
void DungeonPlayerInfo::SetMetamorphosisOff(std::int32_t slot, bool off) { NotBuiltYet(); }
void DungeonPlayerInfo::SetPetSetBoost() { NotBuiltYet(); }
