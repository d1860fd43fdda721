// The world ranker arena, and the rankings.
#include "model/popups/arena.hpp"
#include "net/follow_ups.hpp"
#include "net/game/replies/reply.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/arena/rankings.hpp"
#include "state/arena/series.hpp"
#include "state/seasons.hpp"

using Define::EPOPUP_TYPE;
using Rankers = List<Ref<WorldRankerArenaPlayAccountData>>;
using Opponents = List<Ref<WorldRankerArenaMatchAccountData>>;

namespace {

// What is closed to the client may only be an old season's.
bool FailedOrOutdated(Errors error) {
  // Besides answering whether to leave, it has a side effect: any failure marks the seasons as
  // doubtful, whatever the error was. Handlers that use plain Failed leave the seasons alone.
  if (!Failed(error)) return false;
  ZKUserInfo::DoubtSeasons();
  return true;
}

// Rewards of the last season wait for the lobby.
void ShowSeasonReward(int rank, const List<Ref<ItemData>>& rewards) {
  if (rewards.empty()) return;
  // Rank and rewards are captured by value, since the callback may run long after the answer was
  // handled. An empty list registers nothing, so a player without rewards sees no popup, whatever
  // the rank.
  WhenOpen(EPOPUP_TYPE::PopupTotalRankerwar, [rank, rewards] {
    auto arg = New<PBRankerWarSeasonReward>();
    arg->totalRankerwar = true;
    arg->preRank = rank;
    arg->resourceList = rewards;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRankerWarSeasonReward, arg);
  });
}
void ShowCheerReward(const List<Ref<ItemData>>& rewards) {
  if (rewards.empty()) return;
  // Waits on the same popup as the season's reward, but opens the general reward popup with its
  // own title.
  WhenOpen(EPOPUP_TYPE::PopupTotalRankerwar, [rewards] {
    auto arg = New<PBGetReward>();
    arg->resourceItemDataList = rewards;
    arg->titleStringID = 29751;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, arg);
  });
}

}  // namespace

// The lobby -------------------------------------------------------------------------------------

void GameServerClient::GetWorldRankerArenaPlayerDataAck(
    Errors error, const Ref<WorldRankerArenaPlayAllData>& myRank, const Ref<WorldRankerArenaSeasonRewardData>&,
    const Ref<WorldRankerArenaPlayAccountData>& lastWinner, const Rankers& rankers, const Rankers& byPoints,
    const List<Ref<ItemData>>& userRewards, const List<Ref<ItemData>>& likeRewards,
    const Ref<ArenaDefenceData>& defence, const Ref<ResultData>& changes) {
  if (FailedOrOutdated(error)) return;
  Apply(changes);
  // The event below carries no data: its listeners read War(). Everything must therefore be stored
  // before it fires, or a screen would draw a mix of old and new rankings.
  War().totalRankerWarPlayData = myRank;
  War().totalRankerWarRankerDatas = rankers;
  War().totalPointrankingData = byPoints;
  War().preSeasonNumberOne = lastWinner;
  War().totalRankerwarDefenceData = defence;
  OnGetWorldRankerArenaPlayerDataAck.Fire();
  // A player without a rank record has no pointRanking to read, so 0 is passed instead. The
  // rewards are registered after the event, the season's before the one for cheering.
  ShowSeasonReward(myRank ? myRank->pointRanking : 0, userRewards);
  ShowCheerReward(likeRewards);
}
void GameServerClient::GetWorldRankerArenaDataAck(
    Errors error, const Ref<WorldRankerArenaSeasonRewardData>&, const Ref<WorldRankerArenaPlayAccountData>& lastWinner,
    const Rankers& rankers, const Rankers& byPoints, const List<Ref<ItemData>>& likeRewards,
    const Ref<ResultData>& changes) {
  if (FailedOrOutdated(error)) return;
  Apply(changes);
  // This answer brings no record of the player, so the one held is cleared rather than left over
  // from an earlier answer. The same event as above follows, so its listeners must be ready for a
  // null totalRankerWarPlayData.
  War().totalRankerWarPlayData = nullptr;
  War().totalRankerWarRankerDatas = rankers;
  War().preSeasonNumberOne = lastWinner;
  War().totalPointrankingData = byPoints;
  ShowCheerReward(likeRewards);
  OnGetWorldRankerArenaPlayerDataAck.Fire();
}
void GameServerClient::RefreshWorldRankerArenaDataAck(
    Errors error, const Ref<WorldRankerArenaPlayAllData>& myRank, const Rankers& rankers, const Rankers& byPoints) {
  if (Failed(error)) return;
  // Replaces only the three parts that came with the answer. Last season's winner and the defence
  // data stay as the lobby's answer left them.
  War().totalRankerWarPlayData = myRank;
  War().totalRankerWarRankerDatas = rankers;
  War().totalPointrankingData = byPoints;
  OnRefreshWorldRankerArenaDataAck.Fire();
}
void GameServerClient::CheckWorldRankerArenaRankingAck(
    Errors error, const Ref<WorldRankerArenaRankingChange>& myRankChange) {
  if (Failed(error)) return;
  // Kept beside the rankings and not merged into them; listeners compare or show it from War().
  War().myRankChange = myRankChange;
  OnCheckWorldRankerArenaRankingAck.Fire();
}
void GameServerClient::WorldRankArenaTicketTimeCheckAck(Errors error, const Ref<WorldRankerArenaPlayAllData>& myRank,
                                                        const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  War().totalRankerWarPlayData = myRank;
  OnWorldRankArenaTicketTimeCheckAck.Fire(Errors::S_OK);
}
void GameServerClient::WorldRankerArenaTicketConsumeAck(Errors error, const Ref<ResultData>& changes) {
  // No event is fired from here, so any screen showing tickets learns of the change only through
  // what Apply does.
  if (!Failed(error)) Apply(changes);
}

// Duels -----------------------------------------------------------------------------------------

void GameServerClient::GetWorldRankerArenaMatchingDataAck(Errors error, const Opponents& matchUsers) {
  if (FailedOrOutdated(error)) return;
  War().totalRankerWarmatchUsers = matchUsers;
  OnGetWorldRankerArenaMatchingDataAckk.Fire();
}
void GameServerClient::RefrashWorldRankerArenaMatchingDataAck(Errors error, const Opponents& matchUsers,
                                                              const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  War().totalRankerWarmatchUsers = matchUsers;
  // The order differs from the other handlers: the event fires before Apply, so listeners see the
  // new opponents but the state before the changes.
  OnRefrashWorldRankerArenaMatchingDataAck.Fire();
  Apply(changes);
}
void GameServerClient::WorldRankerArenaChallengeDataAck(Errors error, const Opponents& matchUsers,
                                                        const Ref<ResultData>& changes,
                                                        const Ref<WorldRankerArenaMatchAccountData>& opponent) {
  if (Failed(error)) {
    // Only this error brings something to use: the server's current opponents, which replace the
    // held list before the event tells the screen. Any other error ends here without an event.
    if (error != Errors::E_WorldRankerArenaChallengeData_NotMatchAccountID) return;
    War().totalRankerWarmatchUsers = matchUsers;
    return OnWorldRankerArenaChallengeDataAck_NotMatchAccountID.Fire(error);
  }
  // An empty list on success means there is nothing to replace, so the opponents already held
  // stay.
  if (!matchUsers.empty()) War().totalRankerWarmatchUsers = matchUsers;
  // The opponent must be in place before HandOver, since the next scene can't get it from the
  // call, which names only the scene.
  War().totalRankerWarmatchUser = opponent;
  Apply(changes);
  OnWorldRankerArenaChallengeDataAck.Fire(Errors::S_OK);
  HandOver(Define::Scene::WorldRankerWar);
}
void GameServerClient::ResultWorldRankerArenaChallengeDataAck(Errors error, const Opponents& matchData,
                                                              const Ref<WorldRankerArenaPlayAllData>& myRank,
                                                              const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  War().totalRankerWarPlayData = myRank;
  War().totalRankerWarmatchUsers = matchData;
  // The comparison needs the rank that was kept with the fight, so it uses arena.myRank and not
  // the record replaced above. If 120 was kept and warRank is now 118, isRankeChange becomes true;
  // if it is still 120, false. myRank must not be null on success, as it is dereferenced without a
  // test.
  auto& arena = EnsureChosen<LocalTempArena>();
  arena.isRankeChange = arena.myRank != myRank->warRank;
  Apply(changes);
  OnResultWorldRankerArenaChallengeDataAck.Fire();
}
void GameServerClient::GetWorldRankerArenaLogAck(Errors error, const List<Ref<WorldRankerArenaLog>>& logs) {
  if (Failed(error)) return;
  War().totalRankWarLog = logs;
  OnGetWorldRankerArenaLogAck.Fire();
}

// Other players ---------------------------------------------------------------------------------

void GameServerClient::GetFindWorldRakerAck(Errors error, const Ref<WorldRankerArenaPlayAccountData>& player) {
  if (Failed(error)) return;
  // Overwritten by each successful search, so only the last player found is held.
  War().findPlayer = player;
  OnGetFindWorldRakerAck.Fire();
}
void GameServerClient::LikeWorldRankerArenaPlayerAck(
    Errors error, const List<Ref<WorldRankerArenaBettingData>>& likeData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The whole list is replaced, not added to. The plain query below writes the same field, so
  // whichever answer comes last decides what is held.
  War().bettingDatas = likeData;
  Apply(changes);
  OnBettingWorldRankerArenaPlayerAck.Fire();
}
void GameServerClient::GetLikeWorldRankerArenaPlayerAck(
    Errors error, const List<Ref<WorldRankerArenaBettingData>>& likeData) {
  if (Failed(error)) return;
  War().bettingDatas = likeData;
  OnGetLikeWorldRankerArenaPlayerAck.Fire();
}
void GameServerClient::GetTopRankerRecordAck(Errors error, const Rankers& winners) {
  if (!Failed(error)) OnGetTopRankerRecordAck.Fire(winners);
}
// The place in the list is the tier that was won.
void GameServerClient::GetWorldRankerWinnerAck(Errors error, const Rankers& winners) {
  if (Failed(error)) return;
  // With the player's account in the third entry and a pointRanking of 1 there, RankerEnterPush
  // gets 2. Entries may be null or lack playData, so both are tested before the account is
  // compared. There is no early exit: winning two tiers gives two calls.
  for (int tier = 0; auto& winner : winners) {
    if (winner && winner->playData && winner->playData->accountID == ZKUserInfo::GetAccountID() &&
        winner->pointRanking == 1)
      ZKUserInfo::RankerEnterPush(tier);
    // Counts skipped entries too; moving it into the test would shift the tier of every later
    // winner.
    ++tier;
  }
}

// Units that may not fight ----------------------------------------------------------------------

void GameServerClient::GetWorldRankerArenaBanInfoAck(Errors error, const Ref<LBanResult>& bans) {
  if (Failed(error)) return;
  // The answer doesn't say which tier it belongs to, so the bans are filed under the one selected
  // when it arrives.
  auto tier = War().selectRankTier;
  // A null answer means no bans for this tier: its entry is erased so that an older list doesn't
  // go on applying.
  if (bans) War().AddBanList(tier, bans);
  else War().dicBanInfo.erase(tier);
  OnGetWorldRankerArenaBanInfoAck.Fire();
}
void GameServerClient::GetWorldRankerArenaNextSeasonBanInfoAck(Errors error, const Ref<LBanResult>& bans) {
  // Next season's bans are only handed to the listeners. Storing them in War() would mix them with
  // the bans that hold now.
  if (!Failed(error)) OnGetWorldRankerArenaNextSeasonBanInfoAck.Fire(bans);
}

// Rankings --------------------------------------------------------------------------------------

void GameServerClient::GetRangkingAccountAck(
    Errors error, const Ref<AccountSimpleData>& me, const List<Ref<AccountSimpleData>>& rankers) {
  if (Failed(error)) return;
  // The player's own entry is kept apart from the list, so a screen can show it without searching
  // the rankers.
  ZKUserInfo::my.rankingData->myRanker = me;
  ZKUserInfo::my.rankingData->ranker = rankers;
  OnGetRangkingAccountAck.Fire(Errors::S_OK);
}
void GameServerClient::GetRangkingGuildAck(Errors error, const Ref<GuildSimpleData>& mine,
                                           const List<Ref<GuildSimpleData>>& rankers) {
  if (Failed(error)) return;
  ZKUserInfo::my.rankingData->myGuildRanker = mine;
  ZKUserInfo::my.rankingData->guildRanker = rankers;
  OnGetRangkingGuildAck.Fire(Errors::S_OK);
}
void GameServerClient::GetRangkingAck(Errors, const Ref<AccountSimpleData>&, const List<Ref<AccountSimpleData>>&) {
  NotHandled("GetRangkingAck");
}
