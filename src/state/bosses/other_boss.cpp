/*
 * Answers questions about the bosses the player knows of. SetOthers replaces myDungeonDatas as a
 * whole, while ranking rows go in one by one. A boss is found by openAccountID and bossCreateCount
 * together, and its remaining hit points are maxHP less the damage recorded for it. The functions
 * in DataManager find table rows by boss and level.
 */
#include "state/bosses/other_boss.hpp"

#include "model/lists.hpp"
#include "state/clock.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using Boss = OtherBossDungeonInfo;
using Attacker = OtherBossDungeonUserDataRanking;

Ref<Boss> OtherBossInfo::GetDungeonData() const {
  auto& fight = Chosen<OtherBossFight>;
  return fight ? Find(myDungeonDatas, &Boss::openAccountID, fight->openAccountID, &Boss::bossCreateCount,
                      fight->bossCreateCount)
               : nullptr;
}
bool OtherBossInfo::IsOpenMyOtherBoss() const {
  return Has(myDungeonDatas, &Boss::openAccountID, ZKUserInfo::GetAccountID());
}

std::int64_t OtherBossInfo::GetOtherBossDeal(std::int64_t openAccountID, int bossCreateCount) const {
  auto boss = Find(myDungeonDatas, &Boss::openAccountID, openAccountID, &Boss::bossCreateCount, bossCreateCount);
  return boss ? boss->totalBossDeal : 0;
}
std::int64_t OtherBossInfo::GetCurrentHP(std::int64_t openAccountID, int bossCreateCount, std::int64_t maxHP) const {
  // Damage may run past maxHP, hence the floor: 1200 dealt to 1000 leaves 0. A boss that is not in
  // the list counts as unhurt and gives maxHP.
  return std::max<std::int64_t>(0, maxHP - GetOtherBossDeal(openAccountID, bossCreateCount));
}

OtherBossInfo::Bosses OtherBossInfo::GetMyDungeonDataList() const {
  auto shown = Bosses::Empty(), played = Bosses::Empty();
  auto me = ZKUserInfo::GetAccountID();
  auto now = ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
  // The own boss skips the checks below, so it shows even when its time is up or its hit points
  // are gone.
  if (auto own = Find(myDungeonDatas, &Boss::openAccountID, me)) shown.push_back(own);
  for (auto& boss : FindAll(myDungeonDatas, [=](auto& boss) { return boss.openAccountID != me; })) {
    auto row = DataManager::GetOtherBossInfo(boss->otherBoss, boss->dungeonLevel);
    if (!row) continue;
    // A boss in Play is kept until seven days after opening, even when beaten. Others must be
    // alive and within endTime, counted in minutes: opened at 12:00 with 60, one shows up to and
    // including 13:00.
    if (boss->bossState == OtherWorldBossState::Play) {
      if (now - boss->openTime < TimeSpan::Days(7)) played.push_back(boss);
    } else if (boss->openTime + TimeSpan::Minutes(row->endTime) >= now &&
               GetCurrentHP(boss->openAccountID, boss->bossCreateCount, row->maxHP) > 0) {
      shown.push_back(boss);
    }
  }
  auto room = DataManager::GetConstValue(ConstDefType::OtherWorldBossPlayedViewCount);
  // Negated ticks put the newest first. With room for 2 and three bosses, the test sees 2, 1 and
  // 0, so the oldest is left out.
  for (auto& boss : SortedByKey(played, [](auto& boss) { return -boss.openTime.ticks; }))
    if (room-- > 0) shown.push_back(boss);
  return shown;
}

OtherBossInfo::Attackers OtherBossInfo::GetuserRankingData(std::int64_t openAccountID, int createCount) const {
  return FindAll(userRankingDataList, &Attacker::openAccountID, openAccountID, &Attacker::bossCreateCount, createCount);
}
void OtherBossInfo::AddUserRankingData(const Attackers& attackers) {
  for (auto& attacker : FindAll(attackers, &Attacker::bossState, OtherWorldBossState::Play))
    AddUserRankingData(attacker);
}
void OtherBossInfo::AddUserRankingData(const Ref<Attacker>& attacker) {
  // The three keys together make a row, so a player who attacks two bosses has one for each.
  Replace(userRankingDataList, attacker, &Attacker::accountID, &Attacker::openAccountID, &Attacker::bossCreateCount);
}

int OtherBossInfo::GetRemainDailyRewardCount() const {
  return int(DataManager::GetConstValue(ConstDefType::OtherWorldBossDailyRewardCount)) - dailyRewardData->rewardCount;
}
PartyType OtherBossInfo::GetOtherBossPartyType(OtherBoss boss) {
  // The party type is reached by adding the boss's number, so both enums must keep their order in
  // step.
  bool ofAPlayer = boss >= OtherBoss::boss1 && boss <= OtherBoss::boss4;
  return ofAPlayer ? PartyType(int(PartyType::otherWorldBossDungeon1) + int(boss)) : PartyType::Story;
}

namespace DataManager {

Ref<OtherDungeonBossInfoScript> GetOtherBossInfo(OtherBoss boss, std::int32_t level) {
  return Tables().OtherDungeonBossInfo.Find(&OtherDungeonBossInfoScript::dungeonLevel, level,
                                            [=](auto& row) { return row.bossPosition == boss; });
}
List<Ref<OtherDungeonRewardScript>> GetOtherBossReward(OtherWorldBossDungeonRewardType type, OtherBoss boss,
                                                       std::int32_t level) {
  return Tables().OtherDungeonReward.All(&OtherDungeonRewardScript::dungeonLevel, level,
                                         [=](auto& row) { return row.rewardType == type && row.bossPosition == boss; });
}

}  // namespace DataManager
