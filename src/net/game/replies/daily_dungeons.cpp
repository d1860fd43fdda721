// Daily dungeons, challenge floors, tickets and the hard story.
#include "state/dungeons/daily_dungeons.hpp"
#include "model/popups/dungeons.hpp"
#include "model/popups/story.hpp"
#include "model/rules/parties.hpp"
#include "net/game/replies/reply.hpp"
#include "state/attribution.hpp"
#include "state/shop/shop.hpp"
#include "state/story/hard_story.hpp"
#include "state/story/story.hpp"
#include "state/story/story_run.hpp"
#include "ui/popup/warnings.hpp"

using Define::AdjustEventType, Define::EPOPUP_TYPE;

// Daily dungeons --------------------------------------------------------------------------------

void GameServerClient::StartDailyDungeonAck(Errors error) {
  // Starting brings no change set; the listeners take it from here, and a failed start fires
  // nothing.
  if (!Failed(error)) OnStartDailyDungeonAck.Fire();
}
void GameServerClient::EndDailyDungeonAck(Errors error, const Ref<ResultData>& changes) {
  // A lost dungeon comes as an error code but is an ordinary outcome, so it is caught before
  // Failed. It shows its own popup, applies nothing and does not fire the end event.
  if (error == Errors::E_EndDailyDungeon_Fail) {
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDungeonFail);
    return;
  }
  if (Failed(error)) return;
  Apply(changes);
  auto arg = New<PBDailyDungeonResult>();
  // The answer doesn't say which dungeon it was about, so the type comes from the fight that was
  // chosen locally.
  arg->partyType = ExtendedHelper::GetDailyDungeonPartyType(EnsureChosen<DailyDungeonFight>().type);
  arg->rewardData = ItemsOf(changes);
  arg->subjectConfirm = [] {
    // The dungeon popup is reserved before the scene change is asked for, so the request is
    // already there when the AFK scene returns.
    Managers::Popup().ReservationPopup(EPOPUP_TYPE::PopupDailyDungeon, PopupArg::empty());
    Managers::Scene().ReturnAfkScene();
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDailyDungeonResult, arg);
  OnEndDailyDungeonAck.Fire();
}
void GameServerClient::SkipPlayDailyDungeonAck(Errors error, const List<Ref<ResultData>>& runs) {
  if (Failed(error)) return;
  // Each skipped run has its own change set. They are applied in the order they came, all before
  // the popup opens, and the popup gets the runs separately and not as one sum.
  for (auto& changes : runs) Apply(changes);
  auto arg = New<PBDailyDungeonSkipPlayReward>();
  arg->resultData = runs;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDailyDungeonSkipPlayReward, arg);
  OnSkipPlayDailyDungeonAck.Fire();
}

// Challenge floors and tickets ------------------------------------------------------------------

void GameServerClient::GetFloorOfChallengeDataAck(Errors error, const List<Ref<FloorOfChallengeData>>& floors) {
  // The whole list is replaced and no event is fired, so a screen that shows the floors has to
  // read the list itself.
  if (!Failed(error)) ZKUserInfo::my.challengeDataList = floors;
}
void GameServerClient::EndFloorOfChallengeDataAck(
    Errors error, const Ref<ResultData>& changes, const Ref<ChangeFloorOfChallengeData>& floor) {
  if (Failed(error)) return;
  Apply(changes);
  // The way back serves twice: at once when there is nothing to show, or as the confirm action of
  // the result popup.
  auto home = [] {
    Managers::Popup().ReservationPopup(EPOPUP_TYPE::PopupChallengeDungeonSelect, PopupArg::empty());
    Managers::Scene().ReturnAfkScene();
  };
  // The result needs the floor record and both of its halves. If one is missing the player goes
  // straight home, and nothing is lost by it because the change set was applied above.
  if (!floor || !floor->data || !floor->changeData) return home();
  ZKUserInfo::SetChallengeData(floor->changeData);
  auto result = New<PBChallengeResult>();
  result->changeFloorOfChallengeData = floor;
  result->subjectConfirm = home;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupChallengeResult, result);
}

void GameServerClient::TicketTimeCheckAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnTicketTimeCheckAck.Fire(Errors::S_OK);
  // The event goes out once for each arranged floor found in the changes, so two floors fire it
  // twice and none leaves it silent.
  for (int floor : ArrangedFloors(changes)) OnArrangeDecoAgitDataAck.Fire(floor);
}

// The hard story --------------------------------------------------------------------------------

void GameServerClient::StoryHardDungeonStartAck(Errors error, std::int32_t chapter, std::int32_t stage) {
  if (Failed(error)) return;
  // The chapter and stage are set before the scene is asked for, so the scene finds the right run
  // when it starts.
  Chosen<StoryRun> = {chapter, stage};
  Managers::Scene().LoadScene(Define::Scene::HardStoryDungeon);
}
void GameServerClient::StoryHardDungeonClearAck(Errors error, std::int32_t chapter, std::int32_t stage,
                                                const Ref<StoryHardChapterPlayData>& playData,
                                                const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKUserInfo::SetStoryHardChapterPlayData(playData);
  struct Milestone { int chapter, stage; AdjustEventType event; };
  static constexpr Milestone milestones[] = {
      {1, 1, AdjustEventType::ScenarioHard_Clear_1_1_Unique}, {1, 2, AdjustEventType::ScenarioHard_Clear_1_2_Unique},
      {1, 3, AdjustEventType::ScenarioHard_Clear_1_3_Unique}, {1, 5, AdjustEventType::ScenarioHard_Clear_1_5_Unique},
      {2, 1, AdjustEventType::ScenarioHard_Clear_2_1_Unique}, {2, 5, AdjustEventType::ScenarioHard_Clear_2_5_Unique},
      {2, 10, AdjustEventType::ScenarioHard_Clear_2_10_Unique}, {3, 8, AdjustEventType::ScenarioHard_Clear_3_8_Unique},
      {3, 10, AdjustEventType::ScenarioHard_Clear_3_10_Unique}, {4, 8, AdjustEventType::ScenarioHard_Clear_4_8_Unique}};
  // The stage must match exactly, and lower milestones are not made up for: clearing 1-5 sends one
  // event, clearing 1-4 sends none. Clearing a listed stage again sends its event again.
  for (auto& one : milestones) if (one.chapter == chapter && one.stage == stage) ZKAdjust::TrackEvent(one.event);

  auto arg = New<PBScenarioHardAllClear>();
  arg->chapter = chapter;
  arg->stage = stage;
  // Without a change set the popup still opens with the chapter and stage, and the reward fields
  // keep their defaults.
  if (changes) {
    arg->resourceList = changes->changeItems;
    arg->gameProgressInfo = changes->changeGameProgressInfo;
    arg->bNoReward = changes->changeItems.empty();
    // The level-up has to be asked for before Apply below, while the stored player is still the
    // one from before the clear.
    arg->bLevelUp = ZKUserInfo::CheckLevelUp(*changes);
  }
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupScenarioHardAllClear, arg);
  Apply(changes);
  // The package check and the inventory check follow the change set, so that they look at the
  // state with the new items in it.
  ZKUserInfo::my.shopData->CheckAndSendLimitPackageThatUserDidntReceive(true);
  CheckPopupPushWhenInventoryIsAlmostFull();
}
void GameServerClient::StoryHardDungeonCompleteStarAck(
    Errors error, const Ref<StoryHardChapterPlayData>& playData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKUserInfo::SetStoryHardChapterPlayData(playData);
  Apply(changes);
  // Without items no reward popup opens, but the event is still fired.
  if (!ItemsOf(changes).empty()) ShowRewards(ItemsOf(changes));
  OnStoryHardDungeonCompleteStarAck.Fire();
}
