#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/effects/timed.hpp"

#include "battle/unit/unit.hpp"

BuffInfo::BuffInfo(EBUFF_TYPE type, std::int32_t subKey, float value, float time, UnitLogic* owner, EUNIT_STATE state, EBUFF_CONDITION condition)
    : buffType(type), buffType2(subKey), buffValue(value), buffTime(time), buffOwner(owner), buffState(state), condition(condition) {}
void BuffInfo::Init(UnitLogic& unit) { NotBuiltYet(); }
void BuffInfo::FrameMove(float delta) { NotBuiltYet(); }
bool BuffInfo::IsEnd() const { NotBuiltYet(); }
void BuffInfo::Remove(UnitLogic& unit) { NotBuiltYet(); }
void BuffInfo::End() { NotBuiltYet(); }
void BuffInfo::ForcedEnd() { NotBuiltYet(); }
void BuffInfo::Reset(UnitLogic& unit, float value, float duration) { NotBuiltYet(); }
void BuffInfo::AddStackBuff(UnitLogic& unit, float value, float duration) { NotBuiltYet(); }
float BuffInfo::Progress() const { NotBuiltYet(); }
float BuffInfo::RemainTime() const { NotBuiltYet(); }
void DeBuffInfo::Init(UnitLogic& unit) { NotBuiltYet(); }
void DeBuffInfo::FrameMove(float delta) { NotBuiltYet(); }
bool DeBuffInfo::IsEnd() const { NotBuiltYet(); }
void DeBuffInfo::Remove(UnitLogic& unit) { NotBuiltYet(); }
void DeBuffInfo::End() { NotBuiltYet(); }
float DeBuffInfo::Progress() const { NotBuiltYet(); }
float DeBuffInfo::RemainTime() const { NotBuiltYet(); }
void ShieldInfo::Init(UnitLogic& unit) { NotBuiltYet(); }
void ShieldInfo::FrameMove(float delta) { NotBuiltYet(); }
bool ShieldInfo::IsEnd() const { NotBuiltYet(); }
std::int64_t ShieldInfo::TakeDamage(std::int64_t damage, UnitLogic& unit) { NotBuiltYet(); }
DotDamage::DotDamage(UnitLogic* attacker, EDOT_DAMAGE_TYPE type, float damage, float duration, float step)
    : attacker(attacker), type(type), damage(damage), step(step), duration(duration) {}
void DotDamage::Init(UnitLogic& unit) { NotBuiltYet(); }
void DotDamage::FrameMove(float delta) { NotBuiltYet(); }
DotHeal::DotHeal(UnitLogic* healer, HealEffectType type, float damage, float duration, float step)
    : attacker(healer), type(type), damage(damage), step(step), duration(duration) {}
void DotHeal::Init(UnitLogic& unit) { NotBuiltYet(); }
void DotHeal::FrameMove(float delta) { NotBuiltYet(); }
