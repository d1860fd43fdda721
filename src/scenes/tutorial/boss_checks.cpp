// Steps of the tutorial on the bosses of idle training, which go on with the fight.
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "scenes/tutorial/steps.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "ui/popup/popup_stack.hpp"

using Define::EPOPUP_TYPE;

namespace {

Face<IFloorBoss> TrainingFloor(const Face<IGameData>& scene) { return scene->BattleInfo.get(); }

// Waits for the last stage of the floor. A player who doesn't get there in time is let go: both tutorials
// count as read, and what the step would have led to is left out.
class TutorialAFKBossCheck final : public Component {
 public:
  Link<PopupTutorial> tutorial{this, "tutorial"};
  Link<TutorialItem> tutorialItem{this, "tutorialItem"};     // the step
  Setting<float> escapeTime{this, "escapeTime", 10};
  Setting<int> tutorialID{this, "tutorialID", -1};           // the second one
  Setting<bool> nextTutorial{this, "nextTutorial"};
  Setting<TutorialEvent> nextTutorialEvent{this, "nextTutorialEvent"};

 private:
  void Start() override {
    auto scene = CurrentScene<IGameData>();
    if (scene) Run(Watch(TrainingFloor(scene)));
  }
  Task<> Watch(Face<IFloorBoss> floor) {
    auto lastStage = [&] { return floor && floor->IsLastStage(); };
    auto due = Clock::Game() + escapeTime;
    double look = 0;                                         // the stage is looked at once a second
    while (Clock::Game() < due) {
      if (Clock::Game() >= look) {
        if (lastStage()) co_return Managers::Tutorial().SendEvent(TutorialEventType::NextStep);
        look = Clock::Game() + 1;
      }
      co_await NextFrame();
    }
    GiveUp();
  }
  void GiveUp() {
    auto& tutorials = Managers::Tutorial();
    tutorialItem->completeEvent.value.clear();
    tutorials.SaveTutorialServer(tutorial->tutorialID);
    tutorials.SaveTutorialServer(tutorialID);
    tutorials.SendEvent(TutorialEventType::NextStep);
    if (nextTutorial) tutorials.SendEvent(nextTutorialEvent.value);
  }
};

// Waits until the rewards of a beaten boss were shown.
class TutorialAFKBossClearCheck final : public Component {
 public:
  Link<Node> background{this, "background"};                 // may be absent
  Setting<float> escapeTime{this, "escapeTime", 60};

 private:
  void Start() override {
    Managers::Server().Events().OnStartAFKTraningAck.Once(this, [this] { Run(NextStep()); });
    auto scene = CurrentScene<IGameData>();
    if (!scene) return;
    auto floor = TrainingFloor(scene);
    noReward = floor && !floor->IsBossStage();
  }
  Task<> NextStep() {
    if (!noReward) co_await RewardsShown();
    co_await Frames(60);
    Managers::Get<PopupStack>().CloseAllPopupBox();
    Managers::Tutorial().SendEvent(TutorialEventType::NextStep);
  }
  // The rewards, then the notice of the cleared floor; but not for ever.
  Task<> RewardsShown() {
    auto end = Clock::Game() + escapeTime;
    auto opens = [end](EPOPUP_TYPE popup) {
      return Until([=] { return Managers::Popup().IsPopupActive(popup) || Clock::Game() > end; });
    };
    co_await opens(EPOPUP_TYPE::PopupPushGetReward);
    Dim(false);
    co_await opens(EPOPUP_TYPE::PopupAFKFloorClearInfo);
    Dim(true);
    if (Clock::Game() <= end) co_await Seconds(1);
  }
  void Dim(bool dim) { if (background) background->SetActive(dim); }
  bool noReward = false;
};

const Registered<TutorialAFKBossCheck> bossCheck("TutorialAFKBossCheck");
const Registered<TutorialAFKBossClearCheck> clearCheck("TutorialAFKBossClearCheck");

}  // namespace
