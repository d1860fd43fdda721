#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/effects/crowd_control.hpp"

#include "battle/unit/unit.hpp"

CrowdControl::CrowdControl(CcType type, UnitLogic* owner, float duration) : ccType(type), ccOwner(owner), duration(duration) {}
void CrowdControl::Init(UnitLogic& unit) { NotBuiltYet(); }
void CrowdControl::FrameMove(float delta) { NotBuiltYet(); }
void CrowdControl::Remove(UnitLogic& unit) { NotBuiltYet(); }
Ref<CrowdControl> MakeCrowdControl(CcType type, UnitLogic* owner, float duration, const CrowdControlAim& aim) { NotBuiltYet(); }
