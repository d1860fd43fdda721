// The player's house.
#include "model/popups/house.hpp"
#include "net/game/replies/reply.hpp"
#include "state/house/agit.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/house/shown_house.hpp"

using Define::EPOPUP_TYPE;

// Number of the text pushed by AgitUnitDayRewardAck, which fills in the friendship points that the
// house's level gives.
constexpr int FriendshipGrew = 33938;

// Expeditions -----------------------------------------------------------------------------------

static void ShowExpedition(const List<Ref<ItemData>>& rewards, const List<Ref<ItemData>>& bonus, int maxPoint,
                           int userPoint, const Ref<ResultData>& changes) {
  // Either list is enough to open the popup. The check for citizens below runs in any case, since
  // changes may hold items even when both lists are empty.
  if (!rewards.empty() || !bonus.empty()) {
    auto arg = New<PBAgitExpeditionGetReward>();
    arg->rewardItem = rewards;
    arg->bonusItem = bonus;
    // The player's points go first and the maximum second, the reverse of the parameters: maxPoint
    // 100 and userPoint 40 give {40, 100}.
    arg->probabiliy = {userPoint, maxPoint};
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitExpeditionGetReward, arg);
  }
  UserAgitData::CheckAgitCitizenAwake(ItemsOf(changes));
}

void GameServerClient::UpdateAgitExpeditionDatasAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnUpdateAgitExpeditionDatasAck.Fire();
}
void GameServerClient::StartAgitExpeditionAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnStartAgitExpeditionAck.Fire();
}
void GameServerClient::CompleteAgitExpeditionAck(
    Errors error, const List<Ref<ItemData>>& rewards, const List<Ref<ItemData>>& bonus, std::int32_t maxPoint,
    std::int32_t userPoint, const Ref<ResultData>& changes) {
  // Failure has an event of its own, which carries no error number. The state is left as it was
  // and no reward is shown.
  if (Failed(error)) return OnCompleteAgitExpeditionErrorAck.Fire();
  Apply(changes);
  // The event goes out before the reward popup opens, and after the changes are in, so the
  // expedition screen can refresh from the new state.
  OnCompleteAgitExpeditionAck.Fire();
  ShowExpedition(rewards, bonus, maxPoint, userPoint, changes);
}
void GameServerClient::CompleteImmediatelyAgitExpeditionAck(
    Errors error, const List<Ref<ItemData>>& rewards, const List<Ref<ItemData>>& bonus, std::int32_t maxPoint,
    std::int32_t userPoint, const Ref<ResultData>& changes) {
  if (Failed(error)) return OnCompleteImmediatelyAgitExpeditionErrorAck.Fire();
  Apply(changes);
  OnCompleteImmediatelyAgitExpeditionAck.Fire();
  ShowExpedition(rewards, bonus, maxPoint, userPoint, changes);
}
void GameServerClient::CompleteAgitExpeditionListAck(
    Errors error, const List<Ref<AgitExpeditionInfo>>& expeditions, const Ref<ResultData>& changes) {
  if (Failed(error)) return OnCompleteAgitExpeditionListErrorAck.Fire();
  Apply(changes);
  OnCompleteAgitExpeditionListAck.Fire();
  auto arg = New<PBAgitExpeditionGetRewardList>();
  // Gathers the rewards of several expeditions into one popup, with the bonus kept apart: two
  // expeditions with 2 and 3 rewards give one list of 5. Equal items are not merged.
  for (auto& expedition : expeditions) {
    for (auto& item : expedition->reward) arg->resourceItemDataList.push_back(item);
    for (auto& item : expedition->bonusReward) arg->bonusItemDataList.push_back(item);
  }
  // Opens even if both lists came out empty, unlike the popup for a single expedition.
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitExpeditionGetRewardList, arg);
  UserAgitData::CheckAgitCitizenAwake(ItemsOf(changes));
}

// The house -------------------------------------------------------------------------------------

void GameServerClient::ArrangeDecoAgitDataAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // One event for each floor that ArrangedFloors finds in the changes, so a floor's view can
  // refresh alone. If it finds none, no event fires.
  for (int floor : ArrangedFloors(changes)) OnArrangeDecoAgitDataAck.Fire(floor);
}
void GameServerClient::AgitLevelUpAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnAgitLevelUpAck.Fire();
}
void GameServerClient::SelectAgitSkinAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // The own house has to be the one shown before the flag is set, because the flag is written into
  // whatever Chosen<ShownHouse> holds at that moment.
  ShowOwnHouse();
  Chosen<ShownHouse>->agitSkinChange = true;
  auto& scenes = Managers::Scene();  // he may have left it before the answer came
  // Loading the scene again rebuilds the house with its new skin. Anywhere else the player stays
  // where he is.
  if (scenes.CurrentSceneType() == Define::Scene::Agit) scenes.LoadScene(Define::Scene::Agit);
}

// Relics ----------------------------------------------------------------------------------------

static void SetRelic(const Ref<AgitRelic>& relic) {
  // The relic is stored before the units are announced as changed, so listeners that work out
  // strength again find the new relic. Mounting and releasing both pass through here.
  House().SetAgitRelic(relic);
  ZKUserInfo::my.OnChangeUnit.Fire(-1);  // a relic strengthens all companions
}
void GameServerClient::MountAgitRelicAck(Errors error, const Ref<AgitRelic>& relic, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  SetRelic(relic);
  OnMountAgitRelicAck.Fire(relic);
}
void GameServerClient::ReleseAgitRelicAck(Errors error, const Ref<AgitRelic>& relic, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  SetRelic(relic);
  OnReleseAgitRelicAck.Fire(relic);
}
void GameServerClient::FusionAgitRelicAck(Errors error, const List<Ref<AgitRelicFusionResult>>& result,
                                          const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // The fusion results are only for display; what the player gained or lost has already come in
  // through the changes.
  auto arg = New<PBAgitRoomRelicFusionResult>();
  arg->result = result;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitRoomRelicFusionResult, arg);
  OnFusionAgitRelicAck.Fire();
}

// Citizens and the seafish ----------------------------------------------------------------------

void GameServerClient::FusionCitizenCollectionAck(
    Errors error, const List<Ref<FusionResult>>& result, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Listeners get the fusion results together with the changed items, so they need not work out
  // from the state what was new.
  OnFusionCitizenCollectionAck.Fire(result, ItemsOf(changes));
}
void GameServerClient::ClearCitizenCollectionAck(Errors error, const Ref<AgitCitizenCollectionData>& collection,
                                                 const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // The rewards shown are those found in the changes; the separate item list in the answer is not
  // read.
  if (!ItemsOf(changes).empty()) ShowRewards(changes->changeItems);
  OnClearCitizenCollectionAck.Fire(collection);
}
void GameServerClient::OpenSeafishAck(Errors error, const Ref<AgitSeafishData>& seafish,
                                      const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnOpenSeafishAck.Fire(seafish);
}
void GameServerClient::LevelupSeafishAck(Errors error, const Ref<AgitSeafishData>& seafish,
                                         const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnLevelupSeafishAck.Fire(seafish);
}

// Daily rewards ---------------------------------------------------------------------------------

void GameServerClient::AgitSeafishDayRewardAck(
    Errors error, const Ref<AgitSeafishData>& seafish, const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  if (!ItemsOf(changes).empty()) {
    auto arg = New<PBPushGetReward>();
    arg->resourceList = changes->changeItems;
    // Seafish 2 has a title of its own. The others, and an answer without a seafish, get 33937.
    arg->titleStringID = seafish && seafish->seafishID == 2 ? 40830 : 33937;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPushGetReward, arg, false);
  }
  OnAgitSeafishDayRewardAck.Fire(seafish);
}
void GameServerClient::AgitUnitDayRewardAck(Errors error, const List<Ref<UnitData>>& friendShipPoint,
                                            const List<std::int32_t>& maxUnitList, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Either list is enough: units that gained friendship, or units named in maxUnitList.
  if (!friendShipPoint.empty() || !maxUnitList.empty()) {
    auto& house = House().agitData;
    // The level is null if no house is held or the table has no row for its level. Then only the
    // pushed text is left out, and the popup below still opens.
    if (auto level = house ? DataManager::GetAgitLevelUpScript(house->agitLevel) : nullptr) {
      ShowPush(Format(Managers::String().GetString(FriendshipGrew), std::int64_t(level->bonusUnitFriendShipPoint)));
    }
    auto arg = New<PBAgitDailyRewardUnit>();
    arg->friendShipPoint = friendShipPoint;
    arg->maxUnitList = maxUnitList;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitDailyRewardUnit, arg);
  }
  OnAgitUnitDayRewardAck.Fire();
}
void GameServerClient::AgitCitizenDayRewardAck(
    Errors error, const List<Ref<CitizenRewardInfo>>& citizens, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // The citizens' rewards are shown only if the changes hold items, but the event fires either
  // way, so listeners can go on even when nothing was gained.
  if (!ItemsOf(changes).empty()) {
    auto arg = New<PBAgitDailyRewardCitizen>();
    arg->citizenRewardInfo = citizens;
    arg->resourceList = changes->changeItems;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitDailyRewardCitizen, arg, false);
  }
  OnAgitCitizenDayRewardAck.Fire();
}
