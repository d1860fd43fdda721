// Idle training, and boxes that pay out like it.
#include "model/popups/equipment.hpp"
#include "model/popups/hub.hpp"
#include "net/game/replies/reply.hpp"
#include "state/attribution.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/equipment/inventory.hpp"
#include "state/story/story.hpp"
#include "state/units/levels.hpp"
#include "tables/constants.hpp"
#include "ui/popup/warnings.hpp"

using Define::AdjustEventType, Define::EPOPUP_TYPE, Defines::ConstDefType;

// Numbers of the texts under the reward in StartAFKTraningAck. The first is used as it is, the
// second is filled in with the floor just cleared.
constexpr int NewSavePoint = 26563, FloorCleared = 26565;

namespace {

// The popups tell how far the player came, so they take level and experience from before the change.
template <class Arg>
Ref<Arg> WithStanding(const Ref<ResultData>& changes) {
  // Has to be called before Apply, or the previous level and experience would already be the new
  // ones and the popup would show no progress. Without changes, gameProgressInfo is left at its
  // default.
  auto arg = New<Arg>();
  if (changes) arg->gameProgressInfo = changes->changeGameProgressInfo;
  arg->prevLevel = ZKUserInfo::GetUserLevel();
  arg->prevEXP = ZKUserInfo::my.gameProgressInfo->unitLevelExp;
  return arg;
}
void ShowIdleReward(const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes, std::int64_t seconds) {
  auto arg = WithStanding<PBAfkTrainingGetReward>(changes);
  arg->resourceItemDataList = rewards;
  arg->time = seconds;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAFKTrainingReward, arg);
}

void ReportFloor(int floor) {
  static constexpr std::pair<int, AdjustEventType> milestones[] = {
      {6, AdjustEventType::Ricepot_6_Unique},     {21, AdjustEventType::Ricepot_21_Unique},
      {61, AdjustEventType::Ricepot_61_Unique},   {70, AdjustEventType::Ricepot_70_Unique},
      {100, AdjustEventType::Ricepot_100_Unique}, {120, AdjustEventType::Ricepot_120_Unique},
      {145, AdjustEventType::Ricepot_145_Unique}};
  // Only an exact match is reported: floor 21 sends its event, floor 22 sends none.
  for (auto& [at, event] : milestones) if (at == floor) ZKAdjust::TrackEvent(event);
}

}  // namespace

void GameServerClient::StartAFKTraningAck(Errors error, const Ref<AFKTraningData>& training,
                                          const List<Ref<AFKTraningBaseRewardData>>& baseRewards,
                                          const List<Ref<AFKTraningRewardData>>& dropRewards,
                                          const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The old floor is copied out before the new training data is stored, as the texts below depend
  // on it. A player without earlier data counts as being on floor 0.
  auto before = ZKUserInfo::my.traningData->data;
  int floor = before ? before->floor : 0;
  ZKUserInfo::SetAFKTraningData(training);
  ZKUserInfo::SetAFKReward(baseRewards, dropRewards);
  ReportFloor(training->floor);
  if (!rewards.empty()) {
    auto arg = New<PBPushGetReward>();
    arg->resourceItemDataList = rewards;
    if (changes) arg->gameProgressInfo = changes->changeGameProgressInfo;
    arg->titleStringID = 26562;
    // An unchanged floor means that only a save point was reached. Otherwise the floor left behind
    // is named: going from 5 to 6 says that 5 was cleared.
    if (floor == training->floor) {
      arg->subStringText = Managers::String().GetString(NewSavePoint);
      ZKUserInfo::ShowInTurn(EPOPUP_TYPE::PopupPushGetReward, arg);
    } else {
      arg->subStringText = Format(Managers::String().GetString(FloorCleared), floor);
      // The last link of a chain: the effect plays, its end opens the reward, and closing the
      // reward fires this event. The callback keeps training by value because the method has long
      // returned by then.
      arg->otherwise = arg->onClose = [training] {
        Managers::Server().Events().OnStartAFKTraningAckAfterEndEffect.Fire(training);
      };
      auto effect = New<PBAniEffect>();
      effect->effectAddress = "ui_effect/spine/ingame/content_alert/rice_cooker";
      effect->effectName = "Rice_Cooker_alerts";
      effect->endDelaytime = 3;
      effect->otherwise = effect->subjectEnd = [arg] {
        Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPushGetReward, arg);
      };
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAniEffectStop, effect);
    }
  }
  // Applied at once, without waiting for the effect or the reward popup. Whatever must wait for
  // them listens to OnStartAFKTraningAckAfterEndEffect.
  Apply(changes);
  OnStartAFKTraningAck.Fire();
}
void GameServerClient::CheckAFKTraningTimeRewardAck(
    Errors error, const Ref<AFKTraningData>& training, const List<Ref<AFKTraningBaseRewardData>>& baseRewards,
    const List<Ref<AFKTraningRewardData>>& dropRewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  ZKUserInfo::SetAFKTraningData(training);
  ZKUserInfo::SetAFKReward(baseRewards, dropRewards);
  OnCheckAFKTraningTimeRewardAck.Fire();
}

void GameServerClient::RewardAFKTraningAck(Errors error, const Ref<AFKTraningData>& training, std::int64_t rewardTick,
                                           const List<Ref<AFKTraningBaseRewardData>>& baseRewards,
                                           const List<Ref<AFKTraningRewardData>>& dropRewards,
                                           const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  // Tested before Failed, so a full equipment inventory leads to an offer to take equipment apart
  // and not to the usual handling of errors. Nothing is stored in that case.
  if (error == Errors::E_RewardAFKTraning_CheckFullEquipInventory) return Start(ZKUserInfo::OfferDecomposition());
  if (Failed(error)) return;
  ZKUserInfo::SetAFKTraningData(training);
  ZKUserInfo::SetAFKReward(baseRewards, dropRewards);
  // Turns ticks into seconds: 30 ticks of 60 seconds each would show 1800. It stands before Apply
  // because the popup records the player's level as it was.
  ShowIdleReward(rewards, changes, rewardTick * DataManager::GetConstValue(ConstDefType::AFKTraningRewardTickTime));
  Apply(changes);
  // Comes after Apply so that the items just gained are counted.
  CheckPopupPushWhenInventoryIsAlmostFull();
  OnRewardAFKTraningAck.Fire();
  Ask(ClearRepeatEventMissionReq());
}
void GameServerClient::ImmediateRewardAFKTraningAck(Errors error, const Ref<AFKTraningData>& training,
                                                    const List<Ref<ItemData>>& rewards,
                                                    const Ref<ResultData>& changes) {
  if (error == Errors::E_ImmediateRewardAFKTraning_CheckFullEquipInventory)
    return Start(ZKUserInfo::OfferDecomposition());
  if (Failed(error)) return;
  ZKUserInfo::SetAFKTraningData(training);
  // The constant is in hours and the popup takes seconds, so a value of 2 becomes 7200.
  ShowIdleReward(rewards, changes, DataManager::GetConstValue(ConstDefType::AFKTraningImmediateRewardTime) * 3600);
  Apply(changes);
  CheckPopupPushWhenInventoryIsAlmostFull();
  OnImmediateRewardAFKTraningAck.Fire();
}
void GameServerClient::OpenImmediateClearRewardAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The arguments are built before the changes are applied, as with the idle rewards, and the
  // check of the inventory again follows them.
  auto arg = WithStanding<PBRewardWithExperience>(changes);
  arg->resourceList = ItemsOf(changes);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRewardWithExperience, arg);
  Apply(changes);
  CheckPopupPushWhenInventoryIsAlmostFull();
  OnOpenImmediateClearRewardAck.Fire(0);
}
