// The world boss.
#include "state/bosses/world_boss.hpp"
#include "core/notices.hpp"
#include "model/popups/bosses.hpp"
#include "net/game/replies/reply.hpp"

using Define::EPOPUP_TYPE, Defines::WorldBossDungeonType;

namespace {

// One popup after the other, as far as they are of the same kind.
template <class Arg>
Task<> ShowReward(EPOPUP_TYPE type, const WorldBossReward& reward, List<Ref<ItemData>> Arg::*items) {
  // The popups name their item lists differently, resourceItemDataList or resourceList, so the
  // caller passes a pointer to the member to fill. The other two fields have the same names in
  // each popup model.
  auto arg = New<Arg>();
  (*arg).*items = reward.rewards;
  arg->preRank = reward.ranking;
  arg->bossType = reward.bossType;
  // Holds back until no popup of this type is active, so that a second reward of the same kind
  // doesn't collide with the first.
  co_await Until([type] { return !Managers::Popup().IsPopupActive(type); });
  co_await OpenPopup(type, arg);
}
// Takes the list by value: the coroutine outlives the handler that starts it, and its own copy
// keeps each reward alive while ShowReward, which only has a reference, is suspended.
Task<> ShowRewardsInTurn(List<Ref<WorldBossReward>> rewards) {
  for (auto& reward : rewards) {
    // Any boss but Tolvak gets the popup for a cleared dungeon, whatever its rewardType. For
    // Tolvak the type decides between the kill reward and the rank reward, which also takes any
    // type not named here.
    if (reward->bossType != WorldBossDungeonType::Tolvak)
      co_await ShowReward(EPOPUP_TYPE::PopupWorldBossDungeonClear, *reward,
                          &PBWorldBossDungeonClear::resourceItemDataList);
    else if (reward->rewardType == Defines::WorldBossRewardType::MainBossKillReward)
      co_await ShowReward(EPOPUP_TYPE::PopupWorldBossMainBossKillReward, *reward,
                          &PBWorldBossMainBossKillReward::resourceItemDataList);
    else co_await ShowReward(EPOPUP_TYPE::PopupWorldBossRankReward, *reward, &PBWorldBossRankReward::resourceList);
  }
}

}  // namespace

void GameServerClient::GetWorldBossDugeonRewardDataAck(
    Errors error, const List<Ref<WorldBossDungeonData>>& bossDataList,
    const List<Ref<WorldBossDungeonUserData>>& userDataList, const List<Ref<WorldBossReward>>& worldBossRewards,
    const Ref<WorldBossDungeonPeriodData>& periodBossData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  WorldBosses().bossDataList = bossDataList;
  WorldBosses().userDataList = userDataList;
  WorldBosses().periodBossData = periodBossData;
  // Only started, not awaited: the event below doesn't wait for the player to close the popups.
  Start(ShowRewardsInTurn(worldBossRewards));
  OnGetWorldBossDugeonDataAck.Fire();
}
void GameServerClient::GetWorldBossDugeonDataAck(
    Errors error, const List<Ref<WorldBossDungeonData>>& bossDataList,
    const List<Ref<WorldBossDungeonUserData>>& userDataList, const List<Ref<WorldBossReward>>&,
    const Ref<WorldBossDungeonPeriodData>& periodBossData, DateTime periodEndTime, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  WorldBosses().bossDataList = bossDataList;
  WorldBosses().userDataList = userDataList;
  WorldBosses().periodBossData = periodBossData;
  // Only this answer brings the period's end; the one with rewards leaves the held value alone.
  // The rewards here stay unused, so no popup opens, though both answers fire the same event.
  WorldBosses().periodEndTime = periodEndTime;
  OnGetWorldBossDugeonDataAck.Fire();
}
void GameServerClient::GetWorldBossDungeonRankingDataAck(
    Errors error, const List<Ref<WorldBossDungeonRankerUserData>>& rankers,
    const List<Ref<WorldBossDungeonRespawnPointRankerUserData>>& respawnRankers,
    const List<Ref<WorldBossDungeonRankerUserData>>& periodRankers) {
  if (Failed(error)) return;
  WorldBosses().rankUserDataList = rankers;
  WorldBosses().respawnPointRankerUserDatas = respawnRankers;
  WorldBosses().worldBossPeriodUserDatas = periodRankers;
  OnGetWorldBossDungeonRankingDataAck.Fire();
}

void GameServerClient::StartWorldBossDungeonAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  HandOver(Define::Scene::WorldBoss);
  OnStartWorldBossDungeonAck.Fire();
}
void GameServerClient::EndWorldBossDungeonAck(Errors error, bool saveData, const Ref<WorldBossDungeonData>& boss,
                                              const Ref<WorldBossDungeonUserData>& user,
                                              const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  auto& fight = Chosen<WorldBossFight>;
  // The test for a held fight comes first, so main can be true only when fight may be
  // dereferenced. Without one, the results are still stored and reported.
  bool main = fight && fight->boss == WorldBossDungeonType::Tolvak;
  // Must be read before the new user data is stored below. If the deal stood at 1000 and the
  // answer raises it to 1500, the fight keeps 1000 and 1500, and the difference is this fight's
  // share.
  if (main) fight->damageBefore = WorldBosses().GetWorldBossDungeonUserDeal(WorldBossDungeonType::Tolvak);
  Apply(changes);
  WorldBosses().SetWorldBossDungeonData(boss);
  WorldBosses().SetWorldBossDungeonUserData(user);
  if (main) fight->damageAfter = WorldBosses().GetWorldBossDungeonUserDeal(WorldBossDungeonType::Tolvak);
  OnEndWorldBossDungeonAck.Fire(Errors::S_OK, saveData);
}
