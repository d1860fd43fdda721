#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/unit.hpp"

void UnitLogic::SetState(EUNIT_STATE next) { NotBuiltYet(); }
void UnitLogic::FrameMove(float delta, Vec2 moveDirection, bool leader) { NotBuiltYet(); }
void UnitLogic::FrameMoveWait(float delta) { NotBuiltYet(); }
void UnitLogic::CheckUnitDeathBuff() { NotBuiltYet(); }
bool UnitLogic::IsAttackState() const { NotBuiltYet(); }
bool UnitLogic::IsBasicSkillState() const { NotBuiltYet(); }
