// Bosses of the other world that players open for each other.
#include "core/notices.hpp"
#include "model/popups/bosses.hpp"
#include "net/follow_ups.hpp"
#include "net/game/replies/reply.hpp"
#include "state/bosses/other_boss.hpp"

using Define::EPOPUP_TYPE;

constexpr int BossHasCome = 57280;

static OtherBossInfo& Bosses() { return *ZKUserInfo::my.otherBossInfo; }

void GameServerClient::OpenOtherWorldBossAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  ZKUserInfo::OpenOtherBossrPush();
  OnOpenOtherWorldBossAck.Fire();
}
void GameServerClient::RespawnOtherWorldBossAck(Errors error, const OtherBossInfo::Attackers& ranking,
                                                Defines::BroadCastType broadCastType, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Bosses().AddUserRankingData(ranking);
  Apply(changes);
  // A respawn ends in the same event as an opening; the broadcast type is stored first, so
  // listeners can read it.
  Bosses().otherBossOpenType = broadCastType;
  ZKUserInfo::OpenOtherBossrPush();
  ShowPush(BossHasCome);
  OnOpenOtherWorldBossAck.Fire();
}
void GameServerClient::GetOtherWorldBossUserDataAck(
    Errors error, const Ref<OtherBossDungeonReward>& dailyRewardData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The daily reward record is stored here, while the event carries the items of the change set.
  Bosses().dailyRewardData = dailyRewardData;
  Apply(changes);
  OnGetOtherWorldBossUserDataAck.Fire(ItemsOf(changes));
}
void GameServerClient::GetOtherWorldBossDungeonDataAck(Errors error, const OtherBossInfo::Attackers& ranking) {
  if (Failed(error)) return;
  Bosses().AddUserRankingData(ranking);
  OnGetOtherWorldBossDungeonDataAck.Fire();
}

// The boss may be gone already: then the screens are brought up to date.
void GameServerClient::StartOtherWorldBossAck(Errors error, const Ref<ResultData>& changes) {
  // These three are caught before Failed sees them, because their reply still brings a change set
  // that has to be applied.
  if (error == Errors::E_StartOtherWorldBoss_CheckOpenDungeon ||
      error == Errors::E_StartOtherWorldBoss_RefreshOtherBossDungeonInfo ||
      error == Errors::E_StartOtherWorldBoss_CheckBossDie) {
    // The callback holds its own reference to the change set, which keeps it alive until the
    // callback runs. Nothing is applied before that.
    Managers::Popup().ShowServerError(error, false, [changes] {
      Apply(changes);
      Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupOtherBossEntrance);
      // An empty list makes the listeners refresh without any gained items.
      Managers::Server().Events().OnGetOtherWorldBossUserDataAck.Fire({});
    });
    return;
  }
  if (Failed(error)) return;
  Apply(changes);
  OnStartOtherWorldBossAck.Fire();
}
void GameServerClient::EndOtherWorldBossAck(Errors error, const OtherBossInfo::Attackers& ranking,
                                            const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  auto boss = Bosses().GetDungeonData();     // a beaten one may leave the list with this answer
  Apply(changes);
  // Added after Apply, so the ranking is complete before the popup and the event.
  Bosses().AddUserRankingData(ranking);
  // Without a boss record there is nothing to build the result from; the popup is skipped, but the
  // event still fires.
  if (boss) {
    auto row = DataManager::GetOtherBossInfo(boss->otherBoss, boss->dungeonLevel);
    auto arg = New<PBOtherBossResult>();
    arg->bossType = boss->otherBoss;
    arg->partyType = OtherBossInfo::GetOtherBossPartyType(boss->otherBoss);
    // A boss without a table row gets monster ID 0, and the result is shown all the same.
    arg->monsterID = row ? row->bossUnitID : 0;
    arg->score = Chosen<OtherBossFight>->score;
    arg->resourceList = ItemsOf(changes);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOtherBossResult, arg);
  }
  OnEndOtherWorldBossAck.Fire();
}
void GameServerClient::GetOtherWorldBossRewardAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Rewards are requested before Apply and only if there are items.
  if (!ItemsOf(changes).empty()) ShowRewards(ItemsOf(changes));
  Apply(changes);
  // The entrance is closed before the event fires, so listeners no longer have to deal with it.
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupOtherBossEntrance);
  OnGetOtherWorldBossRewardAck.Fire();
}
