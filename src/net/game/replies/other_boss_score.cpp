// The other boss's score mode and its four trials.
#include "model/lists.hpp"
#include "model/popups/bosses.hpp"
#include "net/game/replies/reply.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/chosen.hpp"

using Define::EPOPUP_TYPE, Defines::OtherScoreBossType;

void GameServerClient::OtherBossScoreStartAck(Errors error) {
  if (Failed(error)) return OnOtherBossScoreStartAckError.Fire(error);
  // A copy of the fight chosen earlier, or a default one if none was chosen. Until it is written
  // back below, a return leaves the stored choice unchanged.
  auto run = Chosen<OtherScoreFight>.value_or(OtherScoreFight());
  // Relies on Boss1 to Boss4 being neighbours in the enum. LastBoss is the score fight, and any
  // other type is turned away with a client error.
  bool trial = run.bossType >= OtherScoreBossType::Boss1 && run.bossType <= OtherScoreBossType::Boss4;
  if (!trial && run.bossType != OtherScoreBossType::LastBoss)
    return Managers::Popup().ShowClientError(Errors::E_Client_Unknown);
  if (trial) {
    // A trial goes on one wave after the last cleared one: clearWave 3 gives curWave 4, and 0
    // gives 1. The score fight leaves both fields as they were chosen.
    run.clearWave = OtherScores().GetClearWave(run.bossType);
    run.curWave = run.clearWave + 1;
  }
  if (auto& mine = OtherScores().otherBossScoreData) run.weekSeasonCount = mine->weekSeasonCount;
  // Written back before the scene changes, and read again by OtherBossScoreEndAck for the boss
  // type.
  Chosen<OtherScoreFight> = run;
  HandOver(trial ? Define::Scene::OtherBossTrialDungeon : Define::Scene::OtherBossScoreDungeon);
}
void GameServerClient::OtherBossScoreEndAck(Errors error, const Ref<OtherBossScoreData>& bossData,
                                            const Ref<OtherBossScoreLogData>& addLog, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Has to be read before the next line replaces the record, or the result of this very run could
  // pass for the previous best.
  if (auto& run = Chosen<OtherScoreFight>) run->preBestWave = OtherScores().GetClearWave(run->bossType);
  OtherScores().otherBossScoreData = bossData;
  OtherScores().SetOtherBossScoreLogData(addLog);
  Apply(changes);
  OnOtherBossScoreEndAck.Fire();
}
void GameServerClient::OtherBossScoreInitAck(
    Errors error, const Ref<OtherBossScoreData>& bossData, const List<Ref<OtherBossScoreLogData>>& logDatas) {
  if (Failed(error)) return OnOtherBossScoreInitErrorAck.Fire();
  OtherScores().otherBossScoreData = bossData;
  // Takes the whole list of logs, where the end of a fight passes a single one.
  OtherScores().SetOtherBossScoreLogData(logDatas);
  OnOtherBossScoreInitAck.Fire(bossData, logDatas);
}
void GameServerClient::OtherBossScoreRankersAck(
    Errors error, const Ref<OtherBossLastScoreData>& myInfo, const List<Ref<OtherBossLastScoreData>>& rankers) {
  if (Failed(error)) return OnOtherBossScoreRankersErrorAck.Fire();
  auto arg = New<PBOtherBossScoreRanking>();
  arg->myInfo = myInfo;
  arg->rankers = rankers;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOtherBossScoreRanking, arg);
  OnOtherBossScoreRankersAck.Fire(myInfo);
}

// Who has passed all trials fights for the score; the others choose a trial, after last week's reward.
void GameServerClient::GetOtherBossScoreInfoAck(
    Errors error, const Ref<OtherBossScoreData>& bossData, const Ref<OtherBossLastScoreData>& myInfo,
    const Ref<OtherBossLastScoreData>& lastSeasonData, const Ref<ResultData>& changes) {
  if (Failed(error)) return OnGetOtherBossScoreInfoErrorAck.Fire();
  Apply(changes);
  // Stored before the event fires and before the check for completed trials below.
  OtherScores().otherBossScoreData = bossData;
  OnGetOtherBossScoreInfoAck.Fire(myInfo, lastSeasonData);
  // Without the player's own record the score popup would have nothing to show, so the trial
  // selection opens even if all trials are passed.
  if (myInfo && OtherScores().CheckAllOtherBossTrialComplete()) {
    auto arg = New<PBOtherBossScoreDungeon>();
    arg->myInfo = myInfo;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOtherBossScoreDungeon, arg);
    return;
  }
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOtherBossTrialSelectUI);
  // A rank below 1 counts as no placing last season, so there is no reward to show.
  if (!lastSeasonData || lastSeasonData->rank < 1) return;
  // Put off until the selection is open, so the reward comes after it. The callback keeps just the
  // rank and not the record.
  WhenOpen(EPOPUP_TYPE::PopupOtherBossTrialSelectUI, [rank = lastSeasonData->rank] {
    auto arg = New<PBOtherBossScoreDungeonReward>();
    arg->rank = int(rank);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOtherBossScoreDungeonReward, arg);
  });
}

void GameServerClient::ChangeUpdateOtherBossScoreDataNot(Errors error, const List<Ref<OtherBossScoreData>>& scores,
                                                         const List<Ref<OtherBossLastScoreData>>& lastScores,
                                                         const List<Ref<OtherBossScoreLogData>>& logs) {
  if (Failed(error)) return OnChangeUpdateOtherBossScoreDataNotErrorAck.Fire();
  OtherScores().SetOtherBossScoreLogData(logs);
  auto me = ZKUserInfo::GetAccountID();
  // The lists can hold other accounts, so the player's own entry is picked by account ID. An empty
  // list gives a blank record instead of a search.
  auto mine = scores.empty() ? New<OtherBossScoreData>() : Find(scores, &OtherBossScoreData::accountID, me);
  auto last =
      lastScores.empty() ? New<OtherBossLastScoreData>() : Find(lastScores, &OtherBossLastScoreData::accountID, me);
  // The blank made for an empty list must not replace the stored record, hence the test on scores.
  // The event still gets that blank.
  if (!scores.empty() && mine) OtherScores().otherBossScoreData = mine;
  OnChangeUpdateOtherBossScoreDataNotAck.Fire(mine, last);
}
