#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/unit.hpp"

void UnitLogic::InvisibleHpBar() { NotBuiltYet(); }
void UnitLogic::InvisibleOnlyHpBar() { NotBuiltYet(); }
void UnitLogic::PlayEffectSound(const std::string& assetName) { NotBuiltYet(); }
void UnitLogic::AddInteraction(InteractionTrigger& trigger) { NotBuiltYet(); }
void UnitLogic::RemoveInteraction(InteractionTrigger& trigger) { NotBuiltYet(); }
bool UnitLogic::IsAnyInteraction(const InteractionTrigger& trigger) const { NotBuiltYet(); }
void UnitLogic::PlayInteraction() { NotBuiltYet(); }
void UnitLogic::PlayInteraction(InteractionTrigger& trigger) { NotBuiltYet(); }
void UnitLogic::UpdateTrigger() { NotBuiltYet(); }
Task<> UnitLogic::InitHpBar(int monsterGrade) { NotBuiltYet(); }
Task<> UnitLogic::InitSelectIcon() { NotBuiltYet(); }
void UnitLogic::HearBody() {
  auto meet = [this](auto&& trigger, auto&& wall) {
    return [=, this](Collider& other) {
      if (auto* found = other.node().Get<BaseTrigger>()) (found->*trigger)(*this);
      else if (auto* hit = other.node().Get<WallCollider>()) (hit->*wall)(*this);
    };
  };
  sphere->entered.Subscribe(this, meet(&BaseTrigger::Enter, &WallCollider::Enter));
  sphere->left.Subscribe(this, meet(&BaseTrigger::Exit, &WallCollider::Exit));
}
