#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/boss.hpp"

bool BossUnitLogic::IsSpecialAttack() const { NotBuiltYet(); }
EUNIT_STATE BossUnitLogic::GetUseableSkill() const { NotBuiltYet(); }
void BossUnitLogic::ChangeCooldown(EUNIT_STATE skillState, float time) { NotBuiltYet(); }
void BossUnitLogic::SetLevelByPhase(std::int32_t ofPhase) { NotBuiltYet(); }
std::optional<Vec3> BossUnitLogic::BonePosition(const std::string& name) const { NotBuiltYet(); }
void BossUnitLogic::Init(const UnitBaseData& data, std::int32_t formationSlot, DungeonPlayerInfo& side, UnitPlayType playType, std::int32_t lifeSeconds) { NotBuiltYet(); }
std::int64_t BossUnitLogic::AddHp(UnitLogic* effector, std::int64_t change) { NotBuiltYet(); }
void BossUnitLogic::SetCcType(UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim) { NotBuiltYet(); }
void BossUnitLogic::SetState(EUNIT_STATE next) { NotBuiltYet(); }
void BossUnitLogic::FrameMove(float delta, Vec2 moveDirection, bool leader) { NotBuiltYet(); }
void BossUnitLogic::Reset() { NotBuiltYet(); }
void BossUnitLogic::Awake() { NotBuiltYet(); }
