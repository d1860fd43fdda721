#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/unit.hpp"

void UnitLogic::SetCcType(UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim) { NotBuiltYet(); }
void UnitLogic::SetDirectCCType(UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim) { NotBuiltYet(); }
