/*
 * Lets the player leave a running fight by button or back key, or start a story stage again. Both
 * buttons hide themselves where the scene's mode doesn't offer their action. Asking the player
 * takes time in which the fight may end, so the state is looked up again after the answer before
 * anything is left or loaded.
 */
#include "battle/hud/exit_button.hpp"

#include "battle/fight_end.hpp"
#include "battle/mode.hpp"
#include "battle/scene.hpp"
#include "core/notices.hpp"
#include "engine/ui/input.hpp"
#include "state/story/story.hpp"
#include "ui/popup/popup_stack.hpp"

// A scene without IFightEnd has no end to wait for and counts as still going on.
static bool GoesOn() {
  auto fight = CurrentScene<IFightEnd>();
  return !fight || fight->GoesOn();
}

void IngameExitBtn::Start() {
  auto scene = CurrentScene<IGameData>();
  if (!scene || !scene->Mode().leave) return node().SetActive(false);
  node().Get<Button>()->clicked.SubscribeFirst(1, this, [this] { Run(Ask()); });
  if (scene->Mode().leavesByKey) BackKey::Subscribe(this, [this] { return GoBack(); });
}

// Popups, cutscenes, the chat and the menus take the key for themselves.
bool IngameExitBtn::GoBack() {
  // Followed without a test, since the key is subscribed only after Start has found a scene.
  auto scene = CurrentScene<IGameData>();
  auto& popups = Managers::Get<PopupStack>();
  auto& state = scene->DungeonState();
  auto* director = scene->GetDirector();
  if (!GoesOn() || popups.HoldsPlayer() || popups.IsWaitPopup() || popups.systemMenuVisible ||
      state.MenuVisibleObservable() || state.ChatVisibleObservable() || (director && director->IsPlaying()))
    return false;
  Run(Ask());
  return true;
}

Task<> IngameExitBtn::Ask() {
  auto scene = CurrentScene<IGameData>();
  // The order matters: a finished fight isn't asked about at all, and the scene is tested after
  // the wait because it may be gone by then.
  if (!GoesOn() || !co_await scene->MayLeave() || !scene) co_return;
  auto end = CurrentScene<IFightEnd>();      // which may have come while he was asked
  // If the fight has ended meanwhile, LeaveEnded gets the first chance. Leave runs only when it
  // returns false or there is no end to ask.
  if (!end || !end->LeaveEnded()) scene->Leave();
}

namespace {

// A stage of the story, from its last save point or from the beginning
class IngameScenarioRetryBtn final : public Component {
  void Start() override {
    auto scene = CurrentScene<IGameData>();
    if (!scene || !scene->Mode().chapter || !ZKUserInfo::IsPrologueCleared()) return node().SetActive(false);
    node().Get<Button>()->clicked.SubscribeFirst(1, this, [this] { Run(Retry()); });
  }
  // Static, so it uses nothing of the button while it waits for the answer.
  static Task<> Retry() {
    constexpr int Again = 21164;
    // GoesOn is tested on both sides of the question, as the fight may be decided while the popup
    // is open.
    if (!GoesOn() || co_await Ask(Again) != Answer::Yes || !GoesOn()) co_return;
    auto scene = CurrentScene<IGameData>();
    // A mode that saves missions restarts through the stage's progress; the others load their
    // scene anew.
    if (scene && scene->Mode().savesMissions) ZKUserInfo::RestartStage();
    else if (scene) Managers::Scene().LoadScene(scene->Mode().scene);
  }
};

}  // namespace

static const Registered<IngameExitBtn> registered("IngameExitBtn");
static const Registered<IngameScenarioRetryBtn> retry("IngameScenarioRetryBtn");
