/*
 * Answers questions about the world bosses from what the server has sent: everybody's damage comes
 * from bossDataList, the player's own from userDataList, and the end of the main boss from
 * periodBossData. A missing boss or user record reads as zero in the functions that return
 * numbers. The season's state and times decide which countdown runs and whether the sub bosses are
 * over. The functions in DataManager find the reward rows.
 */
#include "state/bosses/world_boss.hpp"

#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/times.hpp"
#include "state/clock.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;
using ZKUserInfo::my;
using UserData = WorldBossDungeonUserData;

static constexpr auto mainBoss = WorldBossDungeonType::Tolvak;
static constexpr auto bestDeals = NUMBERED(UserData, bestBossDeal, 4);

WorldBossDungeonInfo& WorldBosses() { return *ZKUserInfo::my.worldBossDungeonInfo; }

void WorldBossDungeonInfo::SetWorldBossDungeonData(const Ref<WorldBossDungeonData>& data) {
  MoveToEnd(bossDataList, data, &WorldBossDungeonData::bossType, &WorldBossDungeonData::channelGroup);
}
void WorldBossDungeonInfo::SetWorldBossDungeonUserData(const Ref<UserData>& data) {
  MoveToEnd(userDataList, data, &UserData::accountID, &UserData::bossType, &UserData::channelGroup);
}
Ref<WorldBossDungeonData> WorldBossDungeonInfo::GetWorldBossDungeonData(WorldBossDungeonType boss) const {
  return Find(bossDataList, &WorldBossDungeonData::bossType, boss);
}
std::int64_t WorldBossDungeonInfo::GetWorldBossDungeonDeal(WorldBossDungeonType boss) const {
  auto data = GetWorldBossDungeonData(boss);
  return data ? data->totalBossDeal : 0;
}
int WorldBossDungeonInfo::GetWorldBossDungeonOpenSeason(WorldBossDungeonType boss) const {
  auto data = GetWorldBossDungeonData(boss);
  return data ? data->respawnDaySeason : 0;
}
int WorldBossDungeonInfo::GetWorldBossDungeonSeason() const {
  // Without a key this takes the first record, whichever boss it belongs to, and its season stands
  // for all of them.
  auto first = Find(bossDataList);
  return first ? first->worldBossSeasonCount : 0;
}

Ref<UserData> WorldBossDungeonInfo::GetWorldBossDungeonUserData(WorldBossDungeonType boss) const {
  auto season = ZKUserInfo::GetSeasonData(SeasonType::WorldBossDungeon);
  if (!season) return {};
  // The list can hold records of other seasons, so the season has to match too. A null result
  // makes the two functions below answer 0.
  return Find(userDataList, &UserData::bossType, boss, &UserData::worldBossSeasonCount, season->seasonCount);
}
std::int64_t WorldBossDungeonInfo::GetWorldBossDungeonUserDeal(WorldBossDungeonType boss) const {
  auto data = GetWorldBossDungeonUserData(boss);
  if (!data) return 0;
  // The sub bosses use one best result, the main boss four that add up: 100, 50, 0 and 0 give 150.
  switch (boss) {
    case WorldBossDungeonType::VivAzo:
    case WorldBossDungeonType::VivAzoHard: return data->bestBossDeal1;
    case mainBoss: return data->bestBossDeal1 + data->bestBossDeal2 + data->bestBossDeal3 + data->bestBossDeal4;
    default: return 0;
  }
}
int WorldBossDungeonInfo::GetSubBossDayPlayAbleCount(WorldBossDungeonType boss) const {
  auto data = GetWorldBossDungeonUserData(boss);
  // The one play is open while playCount is 0. Having no record for this season gives 0 as well,
  // not 1.
  return data && data->playCount == 0 ? 1 : 0;
}
int WorldBossDungeonInfo::GetMainWorldBossDungeonPlayCount() const {
  auto data = Find(userDataList, &UserData::bossType, mainBoss);
  // A best result above zero marks a play, so 100, 50, 0 and 0 count as 2.
  int plays = 0;
  if (data)
    for (auto deal : bestDeals) plays += (*data).*deal > 0;
  return plays;
}

// The member pointer picks which end is counted down to, so both countdowns share one check of the
// state; first and last are both included. TimeSpan::Min() keeps a wrong phase apart from a
// countdown that has just reached zero.
static TimeSpan Remaining(DateTime SeasonData::*end, WorldBossDungeonSeasonState first,
                          WorldBossDungeonSeasonState last) {
  auto season = ZKUserInfo::GetSeasonData(SeasonType::WorldBossDungeon);
  if (!season || season->seasonState < int(first) || season->seasonState > int(last)) return TimeSpan::Min();
  return ZKUserInfo::TimeUntil((*season).*end, ZKUserInfo::GetTime(Define::TimeType::ServerUTC));
}
TimeSpan WorldBossDungeonInfo::WorldBossRemainSeasonTime() {
  return Remaining(&SeasonData::stateTime, WorldBossDungeonSeasonState::Play,
                   WorldBossDungeonSeasonState::PlayMainBoss);
}
TimeSpan WorldBossDungeonInfo::WorldBossRemainSeasonEndTime() {
  // INT32_MAX leaves the range open at the top, so each state from ResultAndTrade on counts.
  return Remaining(&SeasonData::endTime, WorldBossDungeonSeasonState::ResultAndTrade,
                   WorldBossDungeonSeasonState(INT32_MAX));
}

namespace DataManager {

List<Ref<WorldBossSectionRewardScript>> GetWorldBossSections(WorldBossDungeonType boss) {
  auto sections = Tables().WorldBossSectionReward.All(&WorldBossSectionRewardScript::BossType, boss);
  // The sort is stable, so sections of the same tier stay in the order of the table.
  std::ranges::stable_sort(sections, {}, [](auto& section) { return section->rewardTier; });
  return sections;
}
Ref<WorldBossScoreRewardScript> GetWorldBossScoreRewardScriptByTotalDamage(std::int64_t damage) {
  // With rows at 100 and 500, damage of 300 gives the row at 100. Damage of 50 gives it too, since
  // no row comes before it; callers that need the threshold reached must compare for themselves.
  return LastBeforeOrFirst(Tables().WorldBossScoreReward, [=](auto& row) { return row.TotalDamage > damage; });
}

}  // namespace DataManager

namespace DataManagerExtension {

bool IsWorldBossDie(const WorldBossInfoScript& boss) {
  // Damage equal to maxHP is enough. A boss without a record has taken 0 and stands as long as
  // maxHP is above that.
  return boss.maxHP <= my.worldBossDungeonInfo->GetWorldBossDungeonDeal(boss.BossType);
}
bool IsMainWorldBossCurrentSeason(const WorldBossInfoScript& boss) {
  return boss.maxHP <= my.worldBossDungeonInfo->periodBossData->totalBossDeal;
}
bool IsMainWorldBossDie(const WorldBossInfoScript& boss) {
  // With endSeasonCount 5 this is false during season 5 and true from season 6 on, provided the
  // hit points are used up.
  return IsMainWorldBossCurrentSeason(boss) && my.worldBossDungeonInfo->periodBossData->endSeasonCount <
                                                   ZKUserInfo::SeasonCount(SeasonType::WorldBossDungeon);
}
bool IsWorldSubBossEnd() {
  auto season = ZKUserInfo::GetSeasonData(SeasonType::WorldBossDungeon);
  if (!season) return false;
  auto state = WorldBossDungeonSeasonState(season->seasonState);
  // A Play phase whose stateTime has run out already counts, without waiting for the server to
  // send the next state. The comparison relies on the enum following the order of the phases.
  return state >= WorldBossDungeonSeasonState::PlayMainBoss ||
         (state == WorldBossDungeonSeasonState::Play && Extension::IsTimeOver(season->stateTime));
}

}  // namespace DataManagerExtension
