/*
 * Moves the player's side across the map on request, and sets off one-time effects when somebody
 * enters a place. PortalTrigger sets the new position itself, while ReadyPortalTrigger moves
 * nobody: it records in overlap that a side without monsters is there and leaves the journey to
 * whoever reads its exit. The triggers for animations and sounds test isDone on entry and finish
 * with Done(), so later visitors set nothing off.
 */
#include "scenes/story/portals.hpp"

#include "battle/rules.hpp"
#include "core/sound_manager.hpp"

Task<> PortalTrigger::Load() {
  person.isChangeSkin = false;
  person.isLoopAnimation = true;
  return person.Appear(MapPerson::Cutscenes::Show);
}
void PortalTrigger::Interaction(UnitLogic& unit) {
  if (isDone) return;
  unit.owner->SetPosition(exitPosition);
  unit.owner->Entry();
  if (gameData->Agent) gameData->Agent->ForcedPositionUpdate();
  Done();
}

void ReadyPortalTrigger::Enter(UnitLogic& unit) {
  auto& sides = unit.owner->GameData->BattleInfo->listPlayer;
  overlap = std::ranges::any_of(sides, [](auto& side) { return !side->IsMonster; });
  if (auto* director = clearSequence.value ? gameData->GetDirector() : nullptr) director->PlayScenario(clearSequence);
  Done();
}

namespace {

// Plays an animation of something that wasn't there before, for whoever comes first.
class AnimationTrigger final : public BaseTrigger {
 public:
  Setting<std::string> animationName{this, "animationName"};
  Link<Node> animationObj{this, "animationObj"};   // it appears there,
  Link<Figure> modelOrigin{this, "modelOrigin"};   // as a copy of this

  void Enter(UnitLogic&) override {
    if (isDone) return;
    model_ = modelOrigin->node().Copy(animationObj.get()).Get<Figure>();
    model_->Play(animationName.value);
    Done();
  }

 private:
  static constexpr float Look = 0.1f;              // seconds between looks at it
  void Start() override {
    animationObj->SetActive(false);
    Every(Look, this, [this] { Follow(); });
  }
  void Follow() {                                  // it goes shortly before its end
    // The order of the tests matters: played_ grows only while the copy exists and is active, so
    // the time before anybody came isn't counted. For an animation of 2 seconds the limit is 1.8,
    // and the copy is destroyed at the first look that finds played_ above it. Without a model the
    // later looks end at the first test.
    if (!model_ || !model_->ActiveAndEnabled() || (played_ += Look) <= 0.9f * model_->Duration(animationName.value))
      return;
    model_->node().Destroy();
  }
  Handle<Figure> model_;
  float played_ = 0;
};

class SoundFxTrigger final : public BaseTrigger {  // heard once
 public:
  Setting<Ref<AudioClip>> soundClip{this, "soundClip"};
  void Enter(UnitLogic&) override {
    if (isDone) return;
    Managers::Sound().Play(soundClip, Define::Sound::Effect);
    Done();
  }
};

const Registered<PortalTrigger> portal("PortalTrigger");
const Registered<ReadyPortalTrigger> readyPortal("ReadyPortalTrigger");
const Registered<MultiReadyPortalTrigger> multiReadyPortal("MultiReadyPortalTrigger");
const Registered<AnimationTrigger> animation("AnimationTrigger");
const Registered<SoundFxTrigger> sound("SoundFxTrigger");

}  // namespace
