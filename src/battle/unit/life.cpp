#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/side.hpp"

void UnitLogic::Reset() { NotBuiltYet(); }
void UnitLogic::LevelUp(std::int32_t level) { NotBuiltYet(); }
void UnitLogic::SetLevelByContent(float attack, float defence) { NotBuiltYet(); }
void UnitLogic::SetUnitDataMonsterStat(const UnitBaseData& data) { NotBuiltYet(); }
void UnitLogic::ClearLog() { NotBuiltYet(); }
void UnitLogic::UpdateNavPath() { NotBuiltYet(); }
void UnitLogic::SetTargetPosition(Vec3 position) { NotBuiltYet(); }
void UnitLogic::SetFollowLeader(bool on) { NotBuiltYet(); }
bool UnitLogic::CheckPlayEntryAnimation() const { NotBuiltYet(); }
void UnitLogic::Awake() {
  if (node().GetInChildren<Figure>(Hidden::Include)) unitRenderer = &node().Add<UnitRenderSpine>();
  auto& body = node().GetOrAdd<Collider>();
  body.SetEnabled(false);  // until it first stands
  body.SetCapsule(0.25f, 1.5f, {0, 0.5f, -0.1f});
  body.body = true;
  sphere = &body;
  HearBody();
  aiTick.emplace(0.1f, [this] { UpdateNavPath(); });
  aiTick->isRepeat = true;
  aggroTick.emplace(0.3f, [this] {  // once in its life, also when it comes from the pool again
    if (aggroTarget) return;
    aggroTarget = owner->GetEnemy();
    aggroAttackTimer = 0;
  });
}
void UnitLogic::OnDestroy() {}
