// Story, tutorial and seasons.
#include "core/option.hpp"
#include "net/game/replies/reply.hpp"
#include "state/attribution.hpp"
#include "state/events/attendance.hpp"
#include "state/story/chapters.hpp"
#include "state/story/story.hpp"
#include "state/story/story_places.hpp"
#include "state/story/tutorials.hpp"
#include "ui/popup/warnings.hpp"

using Define::AdjustEventType, Define::EPOPUP_TYPE;

// Moves the player through the story and keeps tutorial, season and red dot data current.
// CompleteStoryAck is the centre: it treats the prologue apart, reports milestones, and then
// either plays the end of a chapter or shows the rewards of an ordinary stage. At a chapter's end
// the steps are chained by callbacks: the effect opens the clear popup, and closing that calls
// GoOn, which leads to the next stage or home. The other handlers store what the server sent in
// ZKUserInfo and fire their events.
constexpr int TheEndSoFar = 21061, BeingWritten = 21563;

namespace {

// The stages whose completion counts as a milestone
constexpr std::pair<std::int64_t, AdjustEventType> Milestones[] = {
    {101010106, AdjustEventType::Scenario_Clear_1_1_Unique},
    {101010207, AdjustEventType::Scenario_Clear_1_2_Unique},
    {101010307, AdjustEventType::Scenario_Clear_1_3_Unique},
    {101020110, AdjustEventType::Scenario_Clear_2_1_Unique},
    {101020508, AdjustEventType::Scenario_Clear_2_5_Unique},
    {101021007, AdjustEventType::Scenario_Clear_2_10_Unique},
    {101080808, AdjustEventType::Scenario_Clear_8_8_Unique},
    {101081008, AdjustEventType::Scenario_Clear_8_10_Unique},
    {101091010, AdjustEventType::Scenario_Clear_9_10_Unique},
    {101091207, AdjustEventType::Scenario_Clear_9_12_Unique},
    {101101008, AdjustEventType::Scenario_Clear_10_10_Unique},
    {101101806, AdjustEventType::Scenario_Clear_10_18_Unique},
    {101110108, AdjustEventType::Scenario_Clear_11_1_Unique},
    {101110606, AdjustEventType::Scenario_Clear_11_6_Unique},
    {101120407, AdjustEventType::Scenario_Clear_12_4_Unique},
    {101121008, AdjustEventType::Scenario_Clear_12_10_Unique}};

// Both kinds of clear popup use this data. The level-up flag is handed in because it has to be
// worked out before the changes are applied.
Ref<PBGetReward> StageReward(const ResultData& changes, bool levelUp) {
  auto arg = New<PBGetReward>();
  arg->bLevelUp = levelUp;
  arg->resourceList = changes.changeItems;
  arg->gameProgressInfo = changes.changeGameProgressInfo;
  return arg;
}

// The player has seen the end of a chapter. Where no further one is written, the way leads home.
void GoOn(std::int64_t story) {
  // The next event is looked up from the progress held now, not from the story passed in.
  // CompleteStoryAck has applied the changes by the time this runs.
  auto next = DataManager::GetNextSubStoryEvent(ZKUserInfo::my.gameProgressInfo->currentStoryUID);
  // A next event alone isn't enough; its chapter must be known as well, or the player gets the
  // closing notice.
  if (next && DataManager::GetChapterInfo(next->Chapter)) {
    // Away from the game scene the player is taken to the next stage. Inside it the scene is only
    // told by event, and goes on by itself.
    bool left = Managers::Scene().CurrentSceneType() != Define::Scene::GameScene;
    if (left) return ZKUserInfo::GoToNextStage();
    return Managers::Server().Events().OnCompleteStoryAck.Fire(story);
  }
  auto box = New<PBConfirm>();
  box->strTitleID = TheEndSoFar;
  box->strDescID = BeingWritten;
  box->subjectConfirm = [] { Managers::Scene().ReturnAfkScene(); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, box);
}

}  // namespace

void GameServerClient::StartStoryAck(Errors error, std::int64_t storyUID) {
  if (Failed(error)) return;
  Managers::Option().UnloadUnusedAssets();
  // Set before the stage is selected, as that call is given no story number.
  ZKUserInfo::my.gameProgressInfo->currentStoryUID = storyUID;
  ZKUserInfo::ScenarioSelectStage();
}
// Nothing here depends on a story being stopped.
void GameServerClient::StopStoryAck(Errors, std::int64_t) {}

void GameServerClient::CompleteStoryAck(Errors error, std::int64_t storyUID, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Managers::Option().UnloadUnusedAssets();
  // Prologue stories, up to and including the last, only apply their changes and report
  // completion: no milestone, no popup and no check of the bags.
  if (storyUID <= DataManager::GetPrologueLastScenarioUID()) {
    Apply(changes);
    return OnCompleteStoryAck.Fire(storyUID);
  }
  // Only an exact number counts: 101010106 reports the first milestone, while 101010105 reports
  // none.
  for (auto& [story, milestone] : Milestones) if (story == storyUID) ZKAdjust::TrackEvent(milestone);
  // Both are worked out before Apply, since afterwards the account would already hold the new
  // progress and a level-up could no longer be seen by comparing.
  bool noReward = changes->changeItems.empty(), levelUp = ZKUserInfo::CheckLevelUp(*changes);
  auto clear = StageReward(*changes, levelUp);
  if (DataManager::CheckChangeStage(storyUID)) {
    // The chapter popup appears even without rewards, so it has to be told when there are none.
    clear->bNoReward = noReward;
    // The same step is set for both callbacks, so the story goes on whichever of them is called.
    // The number is captured by value because this runs after the handler has returned.
    clear->otherwise = clear->onClose = [storyUID] { GoOn(storyUID); };
    auto effect = New<PBAniEffect>();
    effect->effectAddress = "ui_effect/spine/ingame/content_alert/scenario";
    effect->effectName = "Scenario_Alert";
    effect->endDelaytime = 3;
    // Again one step for both callbacks, so the clear popup isn't lost if the effect doesn't run
    // to its end. Capturing the reference keeps the popup's data alive until then.
    effect->otherwise = effect->subjectEnd = [clear] {
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupScenarioAllClear, clear);
    };
    // Applied before the effect is queued, because GoOn at the end of the chain reads the new
    // progress.
    Apply(changes);
    ZKUserInfo::ShowInTurn(EPOPUP_TYPE::PopupAniEffectStop, effect);
  } else {
    constexpr bool Darkened = false;
    // Within a chapter the story goes on at once, and listeners run before the changes are
    // applied. At a chapter's end this event waits for GoOn.
    OnCompleteStoryAck.Fire(storyUID);
    Apply(changes);
    // Unlike the chapter popup, this one is left out when there is nothing to show.
    if (!noReward) ZKUserInfo::ShowInTurn(EPOPUP_TYPE::PopupScenarioEventClear, clear, Darkened);
  }
  // Reached by both branches straight away, without waiting for the popups to close.
  CheckPopupPushWhenInventoryIsAlmostFull();
}

void GameServerClient::StoryCaptureRewardAck(Errors error, const Ref<StoryCaptureReward>& captureData,
                                             const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKUserInfo::SetStoryCaptureReward(captureData);
  Apply(changes);
  // The reward list only decides whether to show anything; the items shown are taken from the
  // changes.
  if (!rewards.empty()) ShowRewards(ItemsOf(changes));
}

void GameServerClient::TutorialCompleteAck(Errors error, const Ref<ResultData>& changes) {
  // Completing a tutorial brings changes but no event or popup from here.
  if (!Failed(error)) Apply(changes);
}
void GameServerClient::SetCheckTutorialDataAck(Errors error, const Ref<CheckTutorialData>& tutorialData) {
  if (Failed(error)) return;
  // Added to the cleared tutorials before the event, so listeners already find it there.
  ZKUserInfo::AddPopupTutorialClearList(tutorialData);
  OnSetCheckTutorialDataAck.Fire(tutorialData);
}

void GameServerClient::GetSeasonDataAck(Errors error, const List<Ref<SeasonData>>& seasons) {
  if (Failed(error)) return;
  // Stored before the event and before attendance is checked, as both may read the seasons.
  ZKUserInfo::my.seasonData = seasons;
  OnGetSeasonDataAck.Fire(Errors::S_OK);
  // Started without waiting, so the handler returns while the check goes on.
  Start(ZKUserInfo::CheckAttendance());
}

// What waits to be collected shows red dots.
void GameServerClient::CheckRewardAck(Errors error, const List<Defines::ContentsType>& contentsList) {
  if (Failed(error)) return;
  // The whole list is replaced, so a dot goes out once its contents type is missing from the
  // answer.
  ZKUserInfo::my.redDotContentsList = contentsList;
  OnCheckRewardAck.Fire();
}

void GameServerClient::RealTimeCheckRewardAck(Errors error, const List<Ref<ItemData>>& baseReward,
                                              const List<Ref<ItemData>>& randDrop,
                                              const Ref<ResultData>& dungeonReward) {
  if (Failed(error)) return;
  Apply(dungeonReward);
  auto all = List<Ref<ItemData>>::Empty();
  // Base rewards come first, then random drops, without merging equal items: two and three entries
  // give five. Looping over pointers avoids copying the two lists.
  for (auto* items : {&baseReward, &randDrop}) for (auto& item : *items) all.push_back(item);
  OnRealTimeCheckRewardAck.Fire(all);
}

void GameServerClient::StartFeildAck(Errors, const Text&, std::int32_t) { NotHandled("StartFeildAck"); }
