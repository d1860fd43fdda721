#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/passive.hpp"

void UnitPassiveLogic::Init(EUNIT_STATE state, Ref<StateGraph> graph, UnitLogic& unit) { NotBuiltYet(); }
void UnitPassiveLogic::FrameMove(float delta) { NotBuiltYet(); }
void UnitPassiveLogic::UseSkill(EPASSIVE_START_CONDITION action) { NotBuiltYet(); }
