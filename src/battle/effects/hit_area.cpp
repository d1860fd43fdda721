#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/effects/hit_area.hpp"

void ProjectileLogic::Init(UnitLogic& unit, std::int32_t skill, EUNIT_STATE state, float tickTime, float delay, float activeTime, NodeRef<GetDamageInfoNode> damageInfo, NodeRef<GetHealInfoNode> healInfo, NodeRef<GetUtilityInfoNode> utilityInfo) { NotBuiltYet(); }
void ProjectileLogic::FrameMove(float delta) { NotBuiltYet(); }
void ProjectileLogic::Awake() { NotBuiltYet(); }
