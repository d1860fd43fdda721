// The data world.
#include "net/game/replies/reply.hpp"
#include "state/bosses/data_world.hpp"
#include "state/guild/guild.hpp"
#include "state/seasons.hpp"

using Rankings = DataWorldInfo::Rankings;
using Parties = DataWorldInfo::Parties;

// The data world state must exist before any handler here runs, because it is dereferenced without
// a check. Handlers write through this reference into the one shared state.
static DataWorldInfo& World() { return *ZKUserInfo::my.dataWorldInfo; }

void GameServerClient::GetDataWorldInfoAck(
    Errors error, const Rankings& mine, const Rankings& myFailed, const Rankings& guild, const Rankings& guildFailed,
    const Parties& parties, const Parties& failedParties, const List<Ref<DataWorldRandomArea>>& randomAreas,
    const List<Ref<DataWorldGoodPoint>>&, const List<Ref<DataWorldEvilPoint>>&, const Ref<DataWorldBuffUnit>& buffUnit,
    const Ref<DataWorldGuildTarget>& guildTarget, const Ref<ResultData>& changes) {
  // The event carries the error as well as the success, so a listener must look at the code before
  // it reads the state.
  if (Failed(error)) return OnDataWorldInfoAck.Fire(error);
  auto& world = World();
  world.myDataWorldSuccessRankInfo = mine;
  world.myDataWorldFailRankInfo = myFailed;
  world.myGuildDataWorldSuccessRankInfo = guild;
  world.myGuildDataWorldFailRankInfo = guildFailed;
  world.myDataWorldPartyAttackInfo = parties;
  world.myDataWorldPartyFailInfo = failedParties;
  // recommendAreaList holds the guild's target, and SetDataWorldGuildTargetAck overwrites the same
  // field later. The lists of good and evil points in this answer are not used; those points are
  // stored by DataWorldGoodAndEvilPointAck.
  world.recommendAreaList = guildTarget;
  world.randomBuffAreaList = randomAreas;
  world.buffUnitList = buffUnit;
  Apply(changes);
  OnDataWorldInfoAck.Fire(Errors::S_OK);
}
void GameServerClient::GetDataWorldDungeonInfoAck(
    Errors error, const Rankings& rankings, const Rankings& topRankers, std::int32_t dungeonIndex) {
  if (Failed(error)) return;
  // There is room for the rankings of one dungeon at a time, and the next answer overwrites them.
  // The index is not stored; it goes out with the event, which is how a listener knows whose
  // rankings these are.
  World().areaRankingInfo = rankings;
  World().dataWorldAreaPreTopRanker = topRankers;
  OnGetDataWorldDungeonInfoAck.Fire(dungeonIndex);
}
void GameServerClient::GetDataWorldGuildUserInfoAck(
    Errors error, const Rankings& users, const List<Ref<GuildMemberAccountInfo>>& guildMembers) {
  if (Failed(error)) return;
  // The members and their battle logs live in two different states. Both are written before the
  // event, so a listener can match them with each other.
  ZKUserInfo::my.guildData->SetGuildMemberInfo(guildMembers);
  World().myGuildUserBattleLogDatas = users;
  OnGetDataWorldGuildUserInfoAck.Fire();
}

void GameServerClient::GetDataWorldRewardInfoAck(Errors error, const List<Ref<DataWorldReward>>& rewards) {
  // The rewards are not stored anywhere here, so a listener that needs them later has to keep
  // them.
  if (!Failed(error)) OnGetDataWorldRewardInfoAck.Fire(rewards);
}
void GameServerClient::GetDataWorldRankRewardAck(
    Errors error, const List<Ref<DataWorldReward>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // The account id is part of the key, so several accounts on one device keep separate marks. The
  // saved value is the season count of the day: after 41 is saved, a day counted 42 no longer
  // equals it. Without a day season nothing is saved. The mark is set before the event, so whoever
  // redraws on it already finds it.
  if (auto day = ZKUserInfo::GetSeasonData(Defines::SeasonType::Day))  // taken today: its red dot goes
    Prefs::SetInt(fmt::format("{}_{}", ZKUserInfo::DATAWORLD_SEASON_COUNT_KEY, ZKUserInfo::GetAccountID()),
                  day->seasonCount);
  OnGetDataWorldRankRewardAck.Fire(rewards);
}

void GameServerClient::StartDataWorldAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // The change set is in before the scene is asked for, and the event follows that request.
  Managers::Scene().LoadScene(Define::Scene::DataWorldDungeon);
  OnStartDataWorldAck.Fire();
}
void GameServerClient::EndDataWorldPreRankAck(Errors error, const Ref<DataWorldRankingInfo>& rankPreview) {
  // This is a preview: the ranking is passed on without touching the stored one, which changes in
  // EndDataWorldAck.
  if (!Failed(error)) OnEndDataWorldPreRankAck.Fire(rankPreview);
}
void GameServerClient::EndDataWorldAck(Errors error, bool save, const Ref<DataWorldRankingInfo>& ranking,
                                       const Ref<ResultData>& changes) {
  // The save flag is handed back unchanged on failure and on success, so the listener knows which
  // kind of ending the answer belongs to.
  if (Failed(error)) return OnEndDataWorldAck.Fire(error, save);
  World().SetMyDataWorldSuccessInfo(ranking);
  Apply(changes);
  OnEndDataWorldAck.Fire(Errors::S_OK, save);
}

void GameServerClient::SetDataWorldGuildTargetAck(Errors error, const Ref<DataWorldGuildTarget>& guildTarget) {
  if (Failed(error)) return;
  World().recommendAreaList = guildTarget;
  OnSetDataWorldGuildTargetAck.Fire();
}
void GameServerClient::DataWorldGuildPartyCancelAck(Errors error, const Parties& parties, const Parties& failedParties,
                                                    const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Both lists are replaced whole, so an empty one in the answer clears what was stored.
  World().myDataWorldPartyAttackInfo = parties;
  World().myDataWorldPartyFailInfo = failedParties;
  Apply(changes);
  OnDataWorldGuildPartyCancelAck.Fire();
}
void GameServerClient::DataWorldGoodAndEvilPointAck(Errors error, const Ref<DataWorldGoodPoint>& good,
                                                    const Ref<DataWorldEvilPoint>& evil,
                                                    const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  World().goodPointData = good;
  World().evilPointData = evil;
  Apply(changes);
  OnDataWorldGoodAndEvilPointAck.Fire();
}
