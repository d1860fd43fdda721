#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/unit.hpp"

void UnitLogic::SetAggroTarget(UnitLogic* candidate) { NotBuiltYet(); }
void UnitLogic::SearchAggroTarget() { NotBuiltYet(); }
void UnitLogic::SetBroadcastMoveTarget(UnitLogic& target) { NotBuiltYet(); }
bool UnitLogic::IsLeader() const { NotBuiltYet(); }
