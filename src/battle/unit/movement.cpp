#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/movement.hpp"

void UnitLogicMovement::Init(UnitLogic& unit) { NotBuiltYet(); }
void UnitLogicMovement::FrameMove(float delta, Vec2 moveDirection, bool leader) { NotBuiltYet(); }
void UnitLogicMovement::SetFollowLeader(bool on) { NotBuiltYet(); }
void UnitLogicMovement::AdvanceSlots(float delta) { NotBuiltYet(); }
void UnitLogicMovement::ChargeSkills(float delta) { NotBuiltYet(); }
bool UnitLogicMovement::IsDisabled() const { NotBuiltYet(); }
bool UnitLogicMovement::LeaderMovement(float delta, Vec2 direction) { NotBuiltYet(); }
bool UnitLogicMovement::DailyDungeonMove() { NotBuiltYet(); }
void UnitLogicMovement::MoveBasic() { NotBuiltYet(); }
void UnitLogicMovement::Move(float delta) { NotBuiltYet(); }
void UnitLogicMovement::MoveAway() { NotBuiltYet(); }
