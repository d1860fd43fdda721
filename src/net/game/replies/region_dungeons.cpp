// The dungeons of the regions and of the revolution roads.
#include "state/dungeons/region_dungeons.hpp"
#include "model/popups/dungeons.hpp"
#include "net/game/replies/reply.hpp"
#include "state/dungeons/waves.hpp"
#include "state/story/event_story.hpp"
#include "state/units/revolution_road.hpp"

using Define::ECONTENT_TYPE, Define::EPOPUP_TYPE;

namespace {

EventStoryFight& Fought() { return EnsureChosen<EventStoryFight>(); }

// What the result screens compare with is read before the new record comes. A fight over midnight pays for the new day.
void StoreRegion(int wave, const Ref<RegionTypeDungeonData>& dungeon, const Ref<ResultData>& changes) {
  // The wave reached is noted in any case. Without an earlier record of this region and difficulty
  // it is the only value set here.
  EnsureChosen<RegionWaves>().reached = wave;
  if (auto before = ZKUserInfo::GetRegionTypeDungeonData(dungeon->unitRegionType, dungeon->difficulty)) {
    // The waves already paid count only within the same day. Take a record of day 12 with reward
    // wave 8 and best wave 20, and a new wave 10: an answer for day 12 stores 10, 8, 20, one for
    // day 13 stores 10, 0, 20.
    bool sameDay = before->daySeasonCount == dungeon->daySeasonCount;
    Chosen<RegionWaves> = {{wave, sameDay ? before->dayRewardWave : 0, before->bestWave}};
  }
  Apply(changes);
  ZKUserInfo::SetRegionTypeDungeonDatas(dungeon);
}
// Finds the table row by region and difficulty together, since the record is matched by these two
// and not by a dungeon id. Empty rows are skipped, the first match wins, and without one the
// result is an empty reference that callers must test.
Ref<RegionFloorInfoScript> FloorOf(const RegionTypeDungeonData& dungeon) {
  for (auto& row : Tables().RegionFloorInfo)
    if (row && row->region == dungeon.unitRegionType && row->difficult == dungeon.difficulty) return row;
  return {};
}

// Victory and defeat differ only in the name of the effect. Where the player goes afterwards is up
// to the caller, whose callback is handed to the popup.
void ShowEnd(bool won, std::function<void()> onEnd) {
  auto effect = New<PBAniEffect>();
  effect->effectAddress = "ui_effect/spine/ingame/content_alert/mission_alert";
  effect->effectName = won ? "mission_complet_Alert" : "mission_fail_Alert";
  effect->btnDelaytime = 2;
  effect->subjectEnd = std::move(onEnd);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAniEffectStop, effect);
}
// A yes runs the caller's request for a new start; a no leaves for the AFK scene. The party type
// is only passed on to the popup.
void OfferAnotherTry(Defines::PartyType party, std::function<void()> again) {
  auto question = New<PBScenarioRevolutionFail>();
  question->partytype = party;
  question->subjectYes = std::move(again);
  question->subjectNo = [] { Managers::Scene().ReturnAfkScene(); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupScenarioRevolutionFail, question);
}

// The reservation must be made first: it is the scene change on the next line that lets the
// reserved popup open.
void BackToRegions() {
  Managers::Popup().ReservationPopup(EPOPUP_TYPE::PopupSelectRicepotDungeon, PopupArg::empty(), true, false);
  Managers::Scene().ReturnAfkScene();
}

}  // namespace

// Regions ---------------------------------------------------------------------------------------

void GameServerClient::CheckRegionTypeDungeonAck(Errors, const Ref<ResultData>&) {
  NotHandled("CheckRegionTypeDungeonAck");
}
void GameServerClient::StartRegionTypeDungeonAck(Errors error, std::int32_t dungeonID, const Ref<ResultData>&) {
  if (Failed(error)) return;
  // The choice of the dungeon is stored before the scene is loaded, so the new scene can find it.
  Chosen<RegionFloorFight> = {.dungeonID = dungeonID};
  Chosen<RegionWaves>.reset();               // the first run has no record to compare with
  Managers::Scene().LoadScene(Define::Scene::SingleRegionFloor);
}
void GameServerClient::EndRegionTypeDungeonAck(
    Errors error, std::int32_t dayRewardWave, const Ref<RegionTypeDungeonData>& dungeon,
    const List<Ref<ItemData>>& firstRewardList, const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  StoreRegion(dayRewardWave, dungeon, changes);
  OnEndRegionDailyDungeonAck.Fire(changes);
  // The record is stored and announced even if the table has no row for it. Only the result popup
  // is left out then, as it takes its dungeon id from that row.
  auto floor = FloorOf(*dungeon);
  if (!floor) return;
  auto arg = New<PBRegionDailyDungeonResult>();
  arg->dungeonID = floor->dungeonID;
  arg->firstRewards = firstRewardList;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRegionDailyDungeonResult, arg);
}
void GameServerClient::ImmediatelyClearRegionTypeDungeonAck(
    Errors error, std::int32_t dayRewardWave, const Ref<RegionTypeDungeonData>& dungeon, const List<Ref<ItemData>>&,
    const List<Ref<ItemData>>& dailyRewardList, const Ref<ResultData>& changes) {
  // Failed takes no callback, so the error is shown directly here, together with the way back to
  // the choice of dungeons. As with Failed, nothing is stored.
  if (error != Errors::S_OK) return Managers::Popup().ShowServerError(error, false, BackToRegions);
  StoreRegion(dayRewardWave, dungeon, changes);
  // The row is only asked for, not used: without one there is no reward popup, while the event
  // below fires all the same.
  if (FloorOf(*dungeon)) {
    auto arg = New<PBGetReward>();
    arg->resourceItemDataList = dailyRewardList;
    // Closing the rewards also closes the entry popup of the floor. It may be gone by that time,
    // so it is looked for first.
    arg->onClose = [] {
      auto& popups = Managers::Popup();
      if (popups.CheckContainPopup(EPOPUP_TYPE::PopupRegionFloorEntryUI))
        popups.ClosePopupBox(EPOPUP_TYPE::PopupRegionFloorEntryUI);
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, arg);
  }
  OnImmediatelyClearRegionTypeDungeonAck.Fire();
}

// Revolution roads ------------------------------------------------------------------------------

void GameServerClient::StartRevolutionRoadDungeonAck(Errors error) {
  if (!Failed(error)) Managers::Scene().LoadScene(Define::Scene::EventDungeon);
}
void GameServerClient::ClearRevolutionRoadDungeonAck(Errors error, const Ref<RevolutionRoadData>& road) {
  if (Failed(error)) return;
  // The progress of the road is taken over after a defeat as well, before it is decided what to
  // show.
  ZKUserInfo::my.revolutionRoadData->SetRevolutionRoadClientData(road);
  bool won = Fought().won;
  // Only a lost fight of the content REVOLUTION_DUNGEON offers another try. A victory, or a defeat
  // in any other content, plays its end effect and then returns to the AFK scene.
  if (won || Fought().content != ECONTENT_TYPE::REVOLUTION_DUNGEON) {
    ShowEnd(won, [] { Managers::Scene().ReturnAfkScene(); });
  } else {
    // The road type is copied into the callback, because the player may answer long after the
    // message is gone. The dungeon id is read from the stored fight only when he says yes.
    OfferAnotherTry(Defines::PartyType::revolutionRoadDungeon, [type = road->revolutionRoadType] {
      Managers::Server().Send(StartRevolutionRoadDungeonReq(int(type), int(Fought().dungeonID)));
    });
  }
  OnClearRevolutionRoadAck.Fire();
}
void GameServerClient::StartMemberRevolutionRoadDungeonAck(Errors error, const Ref<ResultData>&) {
  if (!Failed(error)) Managers::Scene().LoadScene(Define::Scene::EventDungeon);
}
void GameServerClient::EndMemberRevolutionRoadDungeonAck(Errors error, const Ref<MemberRevolutionRoadUnitData>&,
                                                         const List<Ref<ItemData>>& rewards,
                                                         const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Here a defeat leads to another try whatever the content of the fight was. After a victory the
  // road popup is reserved before the scene changes, so the player comes back to it.
  if (Fought().won) {
    ShowEnd(true, [] {
      Managers::Popup().ReservationPopup(EPOPUP_TYPE::PopupMemberRevolutionRoad, PopupArg::empty());
      Managers::Scene().ReturnAfkScene();
    });
  } else {
    OfferAnotherTry(Defines::PartyType::MemberRevolutionDungeon, [] {
      Managers::Server().Send(StartMemberRevolutionRoadDungeonReq(Fought().road, int(Fought().dungeonID)));
    });
  }
  if (!rewards.empty()) ShowRewards(rewards);
}
