// Friendship of units, and the revolution roads.
#include "model/popups/story.hpp"
#include "model/popups/units.hpp"
#include "net/follow_ups.hpp"
#include "net/game/replies/reply.hpp"
#include "state/attribution.hpp"
#include "state/party/parties.hpp"
#include "state/story/event_story.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/partners.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/units/voices.hpp"

using Define::AdjustEventType, Define::EPOPUP_TYPE;
using Effect = Defines::PopupFriendShipEffectGet_ESTATE;

namespace {

// The points are passed apart from the unit, so a caller can ask for the level of an earlier total
// at the unit's present grade.
int LevelOf(const UnitData& unit, std::int64_t points) {
  auto rarity = DataManager::GetUnitRarity(unit.UnitID);
  return DataManager::GetFriendShipLevel(unit.friendshipGrade, rarity, points);
}

// How far the friends of each leading unit have come
void ReportGrades() {
  // The event belongs to the first step; those of the later steps are found by adding the step's
  // index to it.
  struct Leader { int unit; AdjustEventType first; };
  static constexpr Leader leaders[] = {{2, AdjustEventType::Zub_AffinityLevel_5_Unique},
                                       {32, AdjustEventType::Sabren_AffinityLevel_5_Unique},
                                       {45, AdjustEventType::ZevivZub_AffinityLevel_5_Unique}};
  // For a grade of 20 the loop tracks first, first + 1 and first + 2, and leaves out 40 and 60.
  // Steps reached earlier are tracked again on each call. A new step needs an event at the
  // matching place in the enum, and the loop's bound of 5 raised.
  static constexpr int steps[] = {5, 10, 20, 40, 60};        // their events follow each other
  for (auto& leader : leaders) {
    int grade = DataManager::GetFriendshipAllGrade(ZKUserInfo::GetFriendShipTotalPoint(leader.unit), leader.unit);
    for (int i = 0; i < 5; ++i) if (grade >= steps[i]) ZKAdjust::TrackEvent(AdjustEventType(int(leader.first) + i));
  }
}

// A story of two friends is played as an event dungeon, by them alone.
Task<> PlayStory(int storyID) {
  auto story = Tables().FriendShipStoryInfo.Find(&FriendShipStoryInfoScript::storyID, storyID);
  auto party = ZKUserInfo::GetPartyInitData();
  party->PartyID = Defines::PartyType::SubStoryDungeon;
  // A story without a row falls back to unit 2 and keeps the second place as the fresh party had
  // it. The sign of zubID is dropped, so -32 and 32 both mean unit 32.
  party->CharacterType1 = story ? std::abs(story->zubID) : 2;
  if (story) party->CharacterType2 = story->unitID;
  // The server must accept the party before the fight starts. On failure the player is told, and
  // neither the chosen fight nor the scene changes.
  if (co_await Managers::Server().Send(SetPartyReq(party)) != Errors::S_OK)
    co_return Managers::Popup().ShowClientError(Errors::E_Client_Unknown);
  // The story's number takes the place of the dungeon's, which is where StoryClear finds it after
  // the fight.
  Chosen<EventStoryFight> = {Define::ECONTENT_TYPE::SUB_STORY_DUNGEON, storyID};
  Managers::Scene().LoadScene(Define::Scene::EventDungeon);
}

// Builds a new argument on each call, because the effect and the popup after it each need one, and
// only the effect's has a step to run at its end.
Ref<PBSubStoryClear> StoryClear() {
  auto arg = New<PBSubStoryClear>();
  arg->storyID = EnsureChosen<EventStoryFight>().dungeonID;
  return arg;
}

// Opens nothing when the reply brought no items, so callers needn't check first.
void ShowChanges(const Ref<ResultData>& changes) {
  if (!ItemsOf(changes).empty()) ShowRewards(ItemsOf(changes));
}
// Allows for null changes as well as an empty list of units.
void ShowUnits(const Ref<ResultData>& changes) {
  if (changes && !changes->changeUnits.empty()) ShowNewUnits(changes);
}

}  // namespace

// Friendship ------------------------------------------------------------------------------------

void GameServerClient::UnitFriendshipGiftAck(
    Errors error, const Ref<UnitData>& unitData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The old points must be read before SetUnitInfo below overwrites the unit, or both offsets
  // would be 0. A unit not held yet counts from 0 points.
  auto held = ZKUserInfo::GetUnitInfo(unitData->UnitID);
  auto before = held ? held->friendshipPoint : 0;
  int level = LevelOf(*unitData, unitData->friendshipPoint);
  auto arg = New<PBFriendShipEffectGet>();
  arg->unitData = unitData;
  arg->state = Effect::LEVELUP;
  // Both levels are taken at the new unit's grade, so the difference comes from points alone.
  // Going from 100 to 250 points gives a point offset of 150; if those totals are levels 3 and 5,
  // the level offset is 2.
  arg->levelOffset = level - LevelOf(*unitData, before);
  arg->pointOffset = unitData->friendshipPoint - before;
  ZKUserInfo::SetUnitInfo(unitData);
  Apply(changes);
  // Runs after the unit and the changes are stored, so the check sees the new points. It runs for
  // any gift that ends at the top level, including one to a unit already there.
  if (level == DataManager::GetFriendshipMaxLevel()) ZKUserInfo::CheckFriendshipMissionAutoClear();
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupFriendShipEffectGet, arg);
  OnUnitFriendshipGiftAck.Fire(unitData);
}
void GameServerClient::UnitFriendshipGradeUpAck(
    Errors error, bool, const Ref<UnitData>& unitData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKUserInfo::SetUnitInfo(unitData);
  Apply(changes);
  auto arg = New<PBFriendShipEffectGet>();
  arg->unitData = unitData;
  // No offsets are set for this state, unlike for a gift: here the grade has risen, not the
  // points.
  arg->state = Effect::GRADEUP;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupFriendShipEffectGet, arg);
  // Must follow SetUnitInfo and Apply, because the totals are read from the stored user data and
  // not from this reply.
  ReportGrades();
  OnUnitFriendshipGradeUpAck.Fire(unitData);
}
void GameServerClient::FriendShipPointRefundAck(
    Errors error, const Ref<UnitData>& unitData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The unit in the reply is passed to listeners but not stored here; the stored state changes
  // through Apply alone.
  Apply(changes);
  ShowChanges(changes);
  OnFriendShipPointRefundAck.Fire(unitData);
}
void GameServerClient::FriendShipPointRefundItemViewerAck(
    Errors error, std::int32_t unitID, const List<Ref<ItemData>>& refundItemList) {
  // Only lists what a refund would give, so nothing is applied or stored. A failure raises no
  // event.
  if (!Failed(error)) OnFriendShipPointRefundItemViewerAck.Fire(unitID, refundItemList);
}
void GameServerClient::RewardFriendshipTotalPointAck(
    Errors error, const Ref<FriendshipTotalPointReward>& rewardInfo, const List<Ref<ItemData>>& rewards,
    const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // The claimed reward is recorded before the popup opens and the event fires, so a screen that
  // redraws on either finds it already taken.
  ZKUserInfo::SetFriendshipTotalPointReward(rewardInfo);
  ShowRewards(rewards);
  OnRewardFriendshipTotalPointAck.Fire();
}
void GameServerClient::BuyUnitCelebrationVoiceAck(Errors error, const Ref<UserBuyUnitCelebrationVoice>& newVoice,
                                                  const Ref<ResultData>& changes) {
  if (Failed(error)) return OnBuyUnitCelebrationVoiceErrorAck.Fire();
  // The voice is stored before the event, so listeners can look it up as owned.
  ZKUserInfo::SetUnitCelebrationVoice(newVoice);
  Apply(changes);
  OnBuyUnitCelebrationVoiceAck.Fire(newVoice);
}

void GameServerClient::StoryFriendShipStartAck(Errors error, std::int32_t storyID) {
  // Start lets the story run on its own: this method returns while the party request is still
  // waiting for its answer.
  if (!Failed(error)) Start(PlayStory(storyID));
}
void GameServerClient::StoryFriendShipStartClearAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  auto effect = StoryClear();
  // The second popup's argument is built when the effect ends, and it reads the chosen fight
  // again. That record must therefore still name this story by then.
  effect->subjectEnd = [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSubStoryClear, StoryClear()); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSubStoryClearEffect, effect);
  OnStoryFriendShipStartClearAck.Fire();
}

// Revolution roads ------------------------------------------------------------------------------

void GameServerClient::ClearRevolutionRoadAck(Errors error, const Ref<RevolutionRoadData>& revolutionData,
                                              const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The road's progress is stored before any popup or event, so whatever opens next sees the step
  // as cleared.
  ZKUserInfo::my.revolutionRoadData->SetRevolutionRoadClientData(revolutionData);
  Apply(changes);
  ShowChanges(changes);
  ShowUnits(changes);
  OnClearRevolutionRoadAck.Fire();
}
void GameServerClient::ClearRevolutionRoadUnitRewardAck(Errors error, const Ref<RevolutionRoadData>& revolutionData,
                                                        const Ref<ResultData>& changes) {
  // Failure and success share this event, so listeners must look at the code before they treat the
  // reward as given.
  if (Failed(error)) return OnClearRevolutionRoadUnitRewardAck.Fire(error);
  struct Milestone { int road, page; AdjustEventType event; };
  // Road and page must both match: road 2, page 1 tracks the first Sabren event and page 2 the
  // other, while road 3, page 1 tracks nothing.
  static constexpr Milestone milestones[] = {{1, 1, AdjustEventType::RevolutionRoad_Zub_FirstAwake_Unique},
                                             {2, 1, AdjustEventType::RevolutionRoad_Sabren_Get_Unique},
                                             {2, 2, AdjustEventType::RevolutionRoad_Sabren_FirstAwake_Unique},
                                             {3, 2, AdjustEventType::RevolutionRoad_ZevivZub_Get_Unique}};
  for (auto& one : milestones)
    if (one.road == int(revolutionData->revolutionRoadType) && one.page == revolutionData->revolutionRoadPage)
      ZKAdjust::TrackEvent(one.event);
  ZKUserInfo::my.revolutionRoadData->SetRevolutionRoadClientData(revolutionData);
  Apply(changes);
  auto items = ItemsOf(changes);
  // With units, the items wait for the callback after the units have been shown; without them they
  // are shown at once. The callback has its own copy of the items, since it may run after this
  // method has returned.
  if (changes && !changes->changeUnits.empty()) ShowNewUnits(changes, [items] { ShowRewards(items); });
  else ShowRewards(items);
  OnClearRevolutionRoadUnitRewardAck.Fire(Errors::S_OK);
}
void GameServerClient::CheckMemberRevolutionRoadAck(
    Errors error, const List<Ref<MemberRevolutionRoadSlotData>>&, const List<Ref<MemberRevolutionRoadUnitData>>&,
    const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Neither list in the reply is read here, so listeners have to take the slots and units from the
  // state Apply has updated.
  OnCheckMemberRevolutionRoadAck.Fire();
}
void GameServerClient::ChoiceMemberRevolutionRoadAck(
    Errors error, const Ref<MemberRevolutionRoadSlotData>& slotData, const Ref<MemberRevolutionRoadUnitData>&,
    const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Passes on the chosen slot, so a listener can redraw that one alone.
  OnChoiceMemberRevolutionRoadAck.Fire(slotData);
}
void GameServerClient::ClearMissionMemberRevolutionRoadAck(
    Errors error, const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Always S_OK, as a failed reply has returned above; listeners don't hear of failures through
  // this event.
  OnClearMissionMemberRevolutionRoadAck.Fire(Errors::S_OK);
}
void GameServerClient::ClearStepMissionMemberRevolutionRoadAck(
    Errors error, const Ref<MemberRevolutionRoadSlotData>& slotData, const Ref<MemberRevolutionRoadUnitData>&,
    const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Items are asked for first and units second, both after Apply. The event then fires without
  // waiting for either to be closed.
  ShowRewards(ItemsOf(changes));
  ShowUnits(changes);
  OnClearStepMissionMemberRevolutionRoadAck.Fire(slotData);
}
