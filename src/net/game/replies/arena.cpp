// The arena and the ranker war between guilds.
#include "model/popups/arena.hpp"
#include "model/popups/social.hpp"
#include "net/game/replies/reply.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/arena/rankings.hpp"
#include "state/arena/series.hpp"
#include "state/guild/guild.hpp"
#include "state/seasons.hpp"

using Define::EPOPUP_TYPE;
using Opponents = List<Ref<RankerWarMatchAccountData>>;

// Both are string ids for a short push message. A smaller tier number is the better one, so
// RankRose goes with a number that went down and RankFell with one that went up.
constexpr int RankRose = 14054, RankFell = 14053;

namespace {

// The tier is looked up by score and rank together. 0 stands for no tier, either because there is
// no play data or because no row fits.
int TierOf(const Ref<ArenaPlayRankData>& play) {
  auto tier = play ? DataManager::TryGetArenaTierInfo(play->arenaScore, play->arenaRank) : nullptr;
  return tier ? tier->tier : 0;
}

void ShowProfile(const Ref<UserFullData>& user, Defines::UserDataType type) {
  auto arg = New<PBUserinfo>();
  arg->userData = user;
  // The party type comes from the party record if there is one, otherwise from the first entry of
  // partyUnitInfo, which then speaks for the whole list. With neither of them it stays UNKNOWN and
  // the popup opens all the same.
  arg->partyType = user->partyData ? user->partyData->PartyID : Defines::PartyType::UNKNOWN;
  if (arg->partyType == Defines::PartyType::UNKNOWN && !user->partyUnitInfo.empty())
    arg->partyType = user->partyUnitInfo[0]->partyType;
  arg->userDataType = type;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUserinfo, arg);
}

}  // namespace

// Two kinds of defence have a place in the ranker war state, and any other type leaves that state
// as it was. A successful answer must carry the defence, because its type is read without a null
// check. The party is stored after the change set, so the party in the answer has the last word
// before listeners hear of it.
void GameServerClient::SetArenaDefencePartyAck(
    Errors error, const Ref<Party>& party, const Ref<ArenaDefenceData>& defence, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  if (defence->partyType == Defines::PartyType::WorldRankerArenaDefence) War().totalRankerwarDefenceData = defence;
  else if (defence->partyType == Defines::PartyType::RankerWarDefence) War().rankerwarDefenceData = defence;
  Apply(changes);
  ZKUserInfo::SetParty(party);
  OnSetArenaDefencePartyAck.Fire(party);
}

// The arena -------------------------------------------------------------------------------------

void GameServerClient::GetArenaPlayDataAck(Errors error, const Ref<ArenaPlayRankData>& play,
                                           const Ref<ArenaSeasonRewardData>& rewardData,
                                           const List<Ref<UserFullData>>& topTire, std::int32_t upgradeTierScore,
                                           const Ref<ResultData>& changes) {
  // A refused answer leaves the four stored fields untouched and fires nothing. On success the
  // listeners come last, when the play data, reward, top list and upgrade score are all in place
  // to be read from ZKUserInfo::my.
  if (Failed(error)) return;
  Apply(changes);
  auto& my = ZKUserInfo::my;
  my.arenaPlayRankData = play;
  my.arenaSeasonRewardData = rewardData;
  my.arenaTopTire = topTire;
  my.UpgradeTierScore = upgradeTierScore;
  OnGetArenaPlayDataAck.Fire(Errors::S_OK);
}
void GameServerClient::StartArenaPlayAck(Errors error, const Ref<ArenaMatchData>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnStartArenaPlayAck.Fire(Errors::S_OK);
}
// Another tier is celebrated before the result, or in a word while battles go on by themselves. The first one is the
// best.
void GameServerClient::EndArenaPlayAck(Errors error, const Ref<ArenaPlayRankData>& play,
                                       const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The old record has to be taken here, before the field is replaced below. Read any later, it
  // would be the new one: the tiers would be equal, the score change 0 and a won battle would
  // count as lost.
  auto before = ZKUserInfo::my.arenaPlayRankData;
  int from = TierOf(before), to = TierOf(play);
  Apply(changes);
  ZKUserInfo::my.arenaPlayRankData = play;
  auto result = New<PBArenaResult>();
  result->partyType = Defines::PartyType::Arena;
  // The change is signed and a missing old record counts as 0. Going from 1215 to 1200 shows -15,
  // while a first result of 1200 shows +1200.
  result->changeScore = play->arenaScore - (before ? before->arenaScore : 0);
  auto& series = EnsureChosen<LocalTempArena>();
  // The answer is kept because it is used twice and the repeat count moves in between. Both places
  // must take the same branch for one battle.
  bool repeats = series.CheckArenaRepeat();
  // The answer has no flag for victory, so the total of wins tells: 12 becoming 13 is a win, 12
  // staying 12 is a loss. The comma joins both increments into one statement under the if.
  if (repeats)
    ++series.arenaCurrentRepeatCount,
        ++(play->arenaWin > (before ? before->arenaWin : 0) ? series.arenaWin : series.arenaLose);
  // From tier 3 to 2 during repeats, the result opens at once with the RankRose push. Outside
  // repeats the same step opens the tier popup first and leaves the result to its callbacks.
  if (repeats || from == to) {
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupArenaResult, result);
    if (from != to) ShowPush(to < from ? RankRose : RankFell);
  } else {
    auto tier = New<PBArenaTierUp>();
    tier->TierUp = to < from;
    // Both callbacks get the same function, so the result follows whichever of them the popup
    // calls. It holds its own reference to result, since it runs after this handler may have
    // returned.
    tier->otherwise = tier->subject = [result] {
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupArenaResult, result);
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupArenaTierUp, tier);
  }
  OnEndArenaPlayAck.Fire(Errors::S_OK);
}
void GameServerClient::WeekArenaRewardAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The stored season reward is dropped before the event, so listeners that look at it again find
  // nothing left to collect.
  ZKUserInfo::my.arenaSeasonRewardData = nullptr;
  Apply(changes);
  OnWeekArenaRewardAck.Fire(Errors::S_OK);
}
void GameServerClient::TestArenaResultAck(Errors) { NotHandled("TestArenaResultAck"); }
void GameServerClient::RankerArenaTicketConsumeAck(Errors error, const Ref<ResultData>& changes) {
  if (!Failed(error)) Apply(changes);
}

// The ranker war --------------------------------------------------------------------------------

void GameServerClient::GetRankerWarDataAck(
    Errors error, const Ref<RankerWarPlayData>& myRank, const Ref<RankerWarAccountData>& account,
    const Ref<RankerWarGuildData>& guild, const List<Ref<RankerWarPlayAccountData>>& rankers,
    const List<Ref<RankerWarGuildData>>& lastSeason, const List<Ref<RankerWarGuildData>>& thisSeason,
    std::int64_t ricepotTaxData, const Ref<ResultData>& changes, const Ref<RankerWarPlayData>& lastRank,
    const List<Ref<ItemData>>& userRewards, const List<Ref<ItemData>>&, const Ref<ArenaDefenceData>& defence) {
  // Failure is not passed over quietly here: the seasons are put in doubt first. The ranker war
  // state stays as it was.
  if (Failed(error)) {
    ZKUserInfo::DoubtSeasons();
    return;
  }
  Apply(changes);
  auto& war = War();
  war.rankerWarPlayData = myRank;
  war.rankWarAccountData = account;
  war.rankerWarMyGuildData = guild;
  // The guild in the answer also replaces the general guild info, so both places show the same
  // record. Without a guild or its guildData the general info keeps its old value, though
  // rankerWarMyGuildData has already been overwritten.
  if (guild && guild->guildData) ZKUserInfo::my.guildData->guildInfo = guild->guildData;
  war.rankerWarPreSeasonGuildDatas = lastSeason;
  war.rankerWarcurrentSeasonDataGuildDatas = thisSeason;
  war.rankerWarPlayAccountDatas = rankers;
  war.rankerwarDefenceData = defence;
  war.ricepotTaxData = ricepotTaxData;
  // Last season's reward needs both the items and the old rank, and waits for the ranker war
  // popup. The function copies the rank and the list, because the arguments are references that
  // may be gone by the time it runs.
  if (!userRewards.empty() && lastRank)
    WhenOpen(EPOPUP_TYPE::PopupRankerwar, [rank = lastRank->warRank, userRewards] {
      auto arg = New<PBRankerWarSeasonReward>();
      arg->preRank = rank;
      arg->resourceList = userRewards;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRankerWarSeasonReward, arg);
    });
  OnGetRankerWarDataAck.Fire();
}
void GameServerClient::GetRankerWarMatchingDataAck(Errors error, const Opponents& matchUsers) {
  if (Failed(error)) {
    ZKUserInfo::DoubtSeasons();
    return;
  }
  War().rankerWarmatchUsers = matchUsers;
  OnGetRankerWarMatchingDataAck.Fire();
}
void GameServerClient::RefrashRankerWarMatchingDataAck(Errors error, const Opponents& matchUsers) {
  if (Failed(error)) return;
  War().rankerWarmatchUsers = matchUsers;
  OnRefrashRankerWarMatchingDataAck.Fire();
}
void GameServerClient::RankerWarChallengeDataAck(Errors error, const Opponents& matchUsers,
                                                 const Ref<ResultData>& changes,
                                                 const Ref<RankerWarMatchAccountData>& opponent) {
  // One error still brings something useful: when the opponent no longer matches, a new list of
  // opponents is stored and a separate event tells of it. Other errors end here without a change.
  if (Failed(error)) {
    if (error != Errors::E_RankerWarChallengeData_NotMatchAccountID) return;
    War().rankerWarmatchUsers = matchUsers;
    return OnRankerWarChallengeDataAck_NotMatchAccountID.Fire(error);
  }
  // An empty list means that the shown opponents stay, so it must not overwrite them.
  if (!matchUsers.empty()) War().rankerWarmatchUsers = matchUsers;
  War().rankerWarmatchUser = opponent;
  Apply(changes);
  OnRankerWarChallengeDataAck.Fire(Errors::S_OK);
  // The scene is handed over last, when the opponent and the change set are already stored for it.
  HandOver(Define::Scene::RankerWar);
}
void GameServerClient::ResultRankerWarChallengeDataAck(
    Errors error, const Opponents& matchData, const Ref<RankerWarPlayData>& myRank, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  War().rankerWarPlayData = myRank;
  War().rankerWarmatchUsers = matchData;
  auto& arena = EnsureChosen<LocalTempArena>();
  // The new rank is compared with the one remembered in the local arena state: 40 against 37 sets
  // the flag, 40 against 40 clears it. The flag says that the rank moved, not in which direction,
  // and must be set before the event fires.
  arena.isRankeChange = arena.myRank != myRank->warRank;
  Apply(changes);
  OnResultRankerWarChallengeDataAck.Fire();
}
void GameServerClient::CheckRankerWarPointDataAck(
    Errors error, const Ref<RankerWarAccountData>& account, const Ref<RankerWarPlayData>& myRank,
    const Ref<RankerWarGuildData>& guild, const Ref<ResultData>& changes) {
  // This code is tested before Failed because it has its own message and brings the current rank.
  // Only the rank is stored then; the account, the guild and the change set are left alone.
  if (error == Errors::E_CheckRankerWarPointData_CurrentRank) {
    ShowPush(Managers::String().GetErrorString(int(error)));
    War().rankerWarPlayData = myRank;
    return OnCheckRankerWarPointDataAck_ChangeCurrentRank.Fire();
  }
  if (Failed(error)) return;
  War().rankWarAccountData = account;
  War().rankerWarPlayData = myRank;
  Apply(changes);
  // The guild is written after the change set, so whatever Apply does to it, the guild in this
  // answer stands.
  War().rankerWarMyGuildData = guild;
  if (guild && guild->guildData) ZKUserInfo::my.guildData->guildInfo = guild->guildData;
  ShowRewards(ItemsOf(changes));
  OnCheckRankerWarPointDataAck.Fire();
}
void GameServerClient::RankerWarRewardAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  ShowRewards(ItemsOf(changes));
  OnRankerWarRewardAck.Fire();
}
void GameServerClient::GetRankerWarLogAck(Errors error, const List<Ref<RankerWarLog>>& logs) {
  if (Failed(error)) return;
  War().rankWarLog = logs;
  auto last = logs.empty() ? nullptr : logs[0];  // who was beaten in it stands where the other one stood
  auto& mine = War().rankerWarPlayData;
  // Only a lost defence in the same season moves the rank, so an old season's log can't touch it.
  // The larger number is the worse place: an attacker from 50 who beats a defender on 30 leaves
  // the defender on 50, while one from 20 leaves him on 30. mine is a reference to the stored
  // field, so the new rank is seen wherever that record is read.
  if (last && mine && last->seasonCount == mine->seasonCount && last->attackerWin &&
      last->warRankDeffenceAccountID == ZKUserInfo::GetAccountID())
    mine->warRank = std::max(last->warRankAttackRank, last->warRankDeffenceRank);
  OnGetRankerWarLogAck.Fire();
}
void GameServerClient::RankerWarGuildMemeberDataAck(Errors error, const List<Ref<RankerWarGuildAccountData>>& members) {
  if (Failed(error)) return;
  War().rankWarGuildMembers = members;
  OnRankerWarGuildMemeberDataAck.Fire();
}

// Another player's profile ----------------------------------------------------------------------

void GameServerClient::GetUserPlayDataAck(Errors error, const Ref<UserFullData>& user) {
  if (Failed(error)) return;
  ShowProfile(user, Defines::UserDataType::Player);
  OnGetUserPlayDataAck.Fire();
}
void GameServerClient::GetAIUserPlayDataAck(Errors error, const Ref<UserFullData>& user) {
  if (Failed(error)) return;
  ShowProfile(user, Defines::UserDataType::AI);
  // An AI profile fires the same event as a player's, so listeners can't tell the two apart by it.
  OnGetUserPlayDataAck.Fire();
}
