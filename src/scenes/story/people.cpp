// The people of a map: some are met, others have something to say, and a few come home with the player.
#include "scenes/story/people.hpp"

#include "battle/map/mission.hpp"
#include "battle/map/speeches.hpp"
#include "battle/side.hpp"
#include "core/game_connection.hpp"
#include "core/resource_manager.hpp"
#include "state/events/time_events.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/story/story.hpp"
#include "state/story/story_places.hpp"
#include "state/story/story_run.hpp"
#include "state/user_info.hpp"

// Makes the puppet under the trigger's node and puts it at the local origin, so it stands where
// the trigger stands. The settings for skin, flip and animation are read once, during this call.
// Whoever wants other values, as EventNpcInteractionTrigger and PortalTrigger do with
// isChangeSkin, must set them beforehand.
Task<> MapPerson::Appear(Cutscenes during) {
  auto made = co_await Managers::Resource().Instantiate("player/unit/common", "bolt_scenario", &trigger_->node());
  if (!made) throw std::runtime_error("the puppet for the people of maps is missing");
  made->position = {};
  unitScenario_ = made->Get<UnitScenario>();
  unitScenario_->ChangeSkeleton(spineAsset, isChangeSkin ? skinName.value : "");
  unitScenario_->SetFlip(flipAni);
  unitScenario_->SetAnimation(animation, isLoopAnimation);
  made->SetActive(true);
  if (during == Cutscenes::Show) co_return;
  // Reached only with Cutscenes::Hide: the puppet is switched off while the state is EVENT and on
  // in every other state. Capturing this holds because a MapPerson is a field of the trigger that
  // the watch is bound to. The handle is tested because the puppet may be gone before the trigger
  // is.
  trigger_->gameData->DungeonState().OnStateObservable().Watch(trigger_, [this](EDUNGEON_STATE state) {
    if (unitScenario_) unitScenario_->node().SetActive(state != EDUNGEON_STATE::EVENT);
  });
}

namespace {

// Somebody to look for: walking up to him is enough.
class NpcContactTrigger final : public BaseTrigger {
 public:
  MapPerson person{this};
  Task<> Load() override { return person.Appear(); }
  void Enter(UnitLogic& unit) override { if (IsLocalLeader(unit) && !isDone) Done(); }
};

// Stands there to be spoken to, without an answer of his own.
class Bystander final : public InteractionTrigger {
 public:
  MapPerson person{this};
  Task<> Load() override { return person.Appear(); }
};

// Comes on a certain day of an event.
class EventNpcInteractionTrigger final : public InteractionTrigger {
 public:
  MapPerson person{this};
  Setting<int> subUID{this, "subUID"}, day{this, "day"};
  Setting<std::vector<SpeechTriggerInfo>> listSpeech{this, "listSpeech", {{}}};

  Task<> Load() override {
    // The comma runs Done() first and then returns the base task, so Appear() is not called and no
    // puppet is made for somebody who isn't here.
    if (!IsHere()) return Done(), BaseTrigger::Load();
    person.isChangeSkin = false;
    return person.Appear();
  }
  void Interaction(UnitLogic&) override { if (!std::exchange(isDone, true)) Run(speech.Say(listSpeech)); }

 private:
  bool IsHere() const {
    auto event = ZKUserInfo::GetUserTimeEvent(Defines::TimeEventType::PuzzleEvent, subUID);
    auto today = ZKUserInfo::GetSeasonData(Defines::SeasonType::Day);
    // In whole numbers this means seasonCount >= eventSubID2 + day. With eventSubID2 at 10 and
    // seasonCount at 12 the right side is 3, so people of day 1 and 2 stand here, and one of day 3
    // comes when the count reaches 13.
    return event && today && day < today->seasonCount - event->eventSubID2 + 1;
  }
  void OnDisable() override { speech.Remove(); }
  MapSpeech speech;
};

// Lives in the player's house from then on.
class Citizen final : public AgitCitizenNpcInteractionTrigger {
 public:
  MapPerson person{this};
  Setting<std::vector<SpeechTriggerInfo>> listSpeech{this, "listSpeech", {{}}};

  Task<> Load() override { return IsHere() ? person.Appear() : (Done(), BaseTrigger::Load()); }
  void Interaction(UnitLogic&) override { if (!std::exchange(isDone, true)) Run(Speak()); }
  void Capture(std::function<void()> onEnd) override {
    // Interaction() and Capture() share isDone, so he speaks once, whichever of them comes first.
    if (std::exchange(isDone, true)) return;
    isCaptureing = true;
    // Has to be stored before Speak() is called, because Speak() takes it out again at once for
    // the callback that follows the speech.
    whenHome = std::move(onEnd);
    Run(Speak());
  }

 private:
  bool IsHere() const {
    auto completed = ZKUserInfo::my.gameProgressInfo->completeStoryUID;
    auto house = Tables().LockContents.Find(&LockContentsScript::lockContentsType, Defines::ContentsStoryLimit::Agit);
    if (house && completed < house->openStoryType) return false;
    auto next = DataManager::GetNextSubStoryEvent(completed);
    auto& run = Chosen<StoryRun>;
    // Tuples compare the chapter first, then the stage. If 3-1 is next, a run of 2-9 passes this
    // test, while a run of 3-1 or later leaves him out: he is met only in stages before the next
    // one.
    if (next && run && std::tuple(next->Chapter, next->Stage) <= std::tuple(run->chapter, run->stage)) return false;
    return Tables().StoryCaptureReward.Find(&StoryCaptureRewardScript::captureID, captureId.value) &&
           !ZKUserInfo::GetCaptureReward(captureId) && !ZKUserInfo::IsCitizenLock(int(captureId));
  }
  // He comes with his last word, also when he is cut short.
  Task<> Speak() {
    // The id is copied and the callback moved into the lambda, and ComeHome() is static, so the
    // request and what follows it use no field of this trigger. After a plain Interaction() the
    // callback is empty, which is why ComeHome() tests it.
    return speech.Say(listSpeech, [captureId = captureId.value, then = std::exchange(whenHome, {})] {
      ::Start(ComeHome(captureId, then));
    });
  }
  static Task<> ComeHome(std::int64_t captureId, std::function<void()> then) {
    co_await SendUntilAnswered(StoryCaptureRewardReq(captureId));
    if (then) then();                        // the mission goes on, whatever came of it
  }
  void OnDisable() override { speech.Remove(); }

  std::function<void()> whenHome;
  MapSpeech speech;
};

const Registered<NpcContactTrigger> contact("NpcContactTrigger");
const Registered<Bystander> bystander("InteractionTrigger");
const Registered<EventNpcInteractionTrigger> eventNpc("EventNpcInteractionTrigger");
const Registered<Citizen> citizen("AgitCitizenNpcInteractionTrigger");

}  // namespace
