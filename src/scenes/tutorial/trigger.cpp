// Where a tutorial begins when the leader of the player's party comes, as soon as its time has come.
#include "battle/map/trigger.hpp"
#include "battle/presentation/camera.hpp"
#include "battle/presentation/zoom_blur.hpp"
#include "battle/rules.hpp"
#include "scenes/tutorial/steps.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/content_open.hpp"

class TutorialTrigger final : public BaseTrigger {
 public:
  Link<PopupTutorial> tutorialAsset{this, "tutorialAsset"};

  void Enter(UnitLogic& unit) override { if (!IsDone() && IsLocalLeader(unit)) Run(PlayTutorial()); }

 private:
  Task<> PlayTutorial() {
    constexpr int FirstOfServer = 1000;      // those before are counted by the client
    int id = tutorialAsset->tutorialID;
    // A yes has already claimed the tutorial as the one playing, so Init must follow on that path.
    if (!Managers::Tutorial().CheckOpenTriggerTutorial(id)) {
      if (ZKUserInfo::CheckClearTutorial(id)) Done();
      co_return;                             // else the next visit tries again
    }
    if (!tutorialAsset->bSimpleFunctionTutorial) {
      HoldStill();
      co_await Seconds(0.3);
    }
    // An id below 1000 is awaited in steps of 0.1 s, so 12 is done only when it counts as cleared;
    // 1000 and above are done right after Init.
    Managers::Tutorial().Init();
    while (id < FirstOfServer && !ZKUserInfo::CheckClearTutorial(id)) co_await Seconds(0.1);
    Done();
  }
  // Releases the camera's target and puts the local player's party at rest; without a local player
  // only the camera part happens.
  void HoldStill() {
    using Blur = ZelvPostProcessingZoomBlurController;
    auto* camera = Camera::Main();
    if (auto* blur = camera ? camera->node().Get<Blur>() : nullptr) blur->SetData(1, 1, Blur::KeepCenter);
    if (gameData->CameraExntension) gameData->CameraExntension->ClearTarget();
    auto* side = gameData->BattleInfo->GetLocalPlayer();
    if (!side) return;
    for (auto& unit : side->listUnit) {
      if (!unit) continue;
      unit->looks.SetAnimation(Define::SPINE_ANIMATION::IDLE, true);
      // Battles stand still while a tutorial plays, so the idle animation is moved on by one frame
      // here; else the last pose could stay in view.
      unit->looks.FrameMove(float(Clock::Delta()));
      unit->SetState(EUNIT_STATE::IDLE);
    }
  }
};

static const Registered<TutorialTrigger> registered("TutorialTrigger");
