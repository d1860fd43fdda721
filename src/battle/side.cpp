#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/side.hpp"

Event<DungeonPlayerInfo&>& DungeonPlayerInfo::OnInitPlayer() {
  static Event<DungeonPlayerInfo&> event;
  return event;
}
void DungeonPlayerInfo::Reset(const Records<ZubEquipSkill>& equipSkills, const Records<SkillData>& skills) { NotBuiltYet(); }
void DungeonPlayerInfo::InitSpeedorigin() { NotBuiltYet(); }
void DungeonPlayerInfo::Entry() { NotBuiltYet(); }
void DungeonPlayerInfo::FrameMove(float delta, bool orderUnit) { NotBuiltYet(); }
void DungeonPlayerInfo::AddObject(ProjectileLogic& area) { NotBuiltYet(); }
void DungeonPlayerInfo::RemoveObject(ProjectileLogic& area) { NotBuiltYet(); }
void DungeonPlayerInfo::AddWaitParty(UnitLogic& unit) { NotBuiltYet(); }
void DungeonPlayerInfo::JoinWaitUnit(UnitLogic& unit) { NotBuiltYet(); }
void DungeonPlayerInfo::JoinWaitUnit() { NotBuiltYet(); }
void DungeonPlayerInfo::UnitDie(UnitLogic& unit) { NotBuiltYet(); }
void DungeonPlayerInfo::SetDie() { NotBuiltYet(); }
void DungeonPlayerInfo::RemoveAll() { NotBuiltYet(); }
void DungeonPlayerInfo::DieListNotContain(const UnitList& units) { NotBuiltYet(); }
void DungeonPlayerInfo::ClearProjectilePool() { NotBuiltYet(); }
void DungeonPlayerInfo::SearchTargetNotify(UnitLogic& unit) { NotBuiltYet(); }
void DungeonPlayerInfo::SetSpeed(float speed, float duration) { NotBuiltYet(); }
float DungeonPlayerInfo::GetSpeed() const { NotBuiltYet(); }
void DungeonPlayerInfo::LevelUp(std::int64_t experience) { NotBuiltYet(); }
void DungeonPlayerInfo::AddSP(std::int32_t amount) { NotBuiltYet(); }
void DungeonPlayerInfo::SetIdle() { NotBuiltYet(); }
