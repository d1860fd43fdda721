/*
 * Answers questions about the two duel modes from the data in UserRankerWar and ZKUserInfo: which
 * opponent skills count, whether a reward is due and whether a mode may be entered. The entry
 * checks show a season notice themselves, so a caller only acts on the result. The opponent being
 * fought must be set before his skills are asked for, because they are read straight from his play
 * data.
 */
#include "state/arena/ranker_war.hpp"

#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/rules/one_of.hpp"
#include "state/content_open.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;

constexpr int SeasonPreparing = 17079, SeasonOver = 17078;

// rankWarData must be set before the first call, since the reference is taken straight from it.
UserRankerWar& War() { return *ZKUserInfo::my.rankWarData; }

void UserRankerWar::SetRankerWarMatchAccountData(const Ref<RankerWarMatchAccountData>& opponent) {
  // matchIndex is the key that decides which offered opponent gives way.
  Replace(rankerWarmatchUsers, opponent, &RankerWarMatchAccountData::matchIndex);
}

static List<Ref<ZubEquipSkill>> Skills(const List<Ref<ZubEquipSkill>>& skills, PartyType defence, PartyType attack) {
  return FindAll(skills, [=](auto& skill) { return IsOneOf(skill.partyType, defence, attack); });
}
List<Ref<ZubEquipSkill>> UserRankerWar::GetRankerMatchUserZubEquipSkillsPartyType() const {
  return Skills(rankerWarmatchUser->playData->zubEquipSkills, PartyType::RankerWarDefence, PartyType::RankerWar);
}
List<Ref<ZubEquipSkill>> UserRankerWar::GetTotalRankerMatchUserZubEquipSkillsPartyType() const {
  return Skills(totalRankerWarmatchUser->playData->zubEquipSkills, PartyType::WorldRankerArenaDefence,
                PartyType::WordRankerArena);
}
Ref<LBanResult> UserRankerWar::TryGetBanInfo(WorldRankArenaTier tier) const {
  auto ban = dicBanInfo.find(tier);
  return ban == dicBanInfo.end() ? nullptr : ban->second;
}

// A maximum of 5 with a counter of 2 leaves 3.
int UserRankerWar::FreeTickets() {
  return int(DataManager::GetConstValue(ConstDefType::RankerWarRefreshMax)) -
         ZKUserInfo::my.gameProgressInfo->dailyRankerWarFreeTicket;
}
// Due once the day count has passed the stored one, say 12 against 11. Without account data
// nothing is due.
bool UserRankerWar::HasDailyReward() const {
  return rankWarAccountData && ZKUserInfo::SeasonCount(SeasonType::Day) > rankWarAccountData->lastUpdateSeasonCount;
}
static int RankRange(int ranking) {  // the first place of the range that holds it
  auto row = Tables().AdminWarAchieveReward.Find(
      [=](auto& row) { return row.rankRangeStart <= ranking && ranking <= row.rankRangeEnd; });
  return row ? row->rankRangeStart : -1;
}
// Compares ranges, not places: with a range of 11 to 20, a rewarded 15 and a best of 12 both give
// 11, so nothing is due. A best of 9 falls in another range and is. A place outside all ranges
// counts as -1.
bool UserRankerWar::HasBestRankReward() {
  auto& progress = *ZKUserInfo::my.gameProgressInfo;
  return RankRange(progress.rewardRankerWarRanking) != RankRange(progress.bestRankerWarRanking);
}

bool UserRankerWar::CheckRankerWarOpen() {
  if (!ZKUserInfo::EnterContent(ContentsOpenType::RankerWar)) return false;
  auto state = RankSwapArenaState(ZKUserInfo::SeasonState(SeasonType::RankSwapArena));
  if (state == RankSwapArenaState::Init) ShowPush(SeasonPreparing, PushState::NORMAL);
  if (state == RankSwapArenaState::EndTime) ShowPush(SeasonOver, PushState::NORMAL);
  // Any state other than these two counts as open.
  return state != RankSwapArenaState::Init && state != RankSwapArenaState::EndTime;
}
bool UserRankerWar::CheckTotalRankerWarOpen() {
  if (!ZKUserInfo::CheckServerOnOffEvent(ServerEventType::TotalRankerwar) ||
      !ZKUserInfo::EnterContent(ContentsOpenType::RankerWar))
    return false;
  if (ZKUserInfo::SeasonState(SeasonType::WorldRankerArena) == int(WorldRankerArenaSeasonState::Wait)) {
    ShowPush(SeasonPreparing, PushState::NORMAL);
    return false;
  }
  return true;
}
// True means that the request went out, not that the rank has changed. myRankChange is only tested
// for being there, and its content plays no part.
bool UserRankerWar::CheckSendPacketTotalwarrankChange() const {
  auto state = WorldRankerArenaSeasonState(ZKUserInfo::SeasonState(SeasonType::WorldRankerArena));
  if (!myRankChange || !IsOneOf(state, WorldRankerArenaSeasonState::PlayAndLike, WorldRankerArenaSeasonState::Play))
    return false;
  Managers::Server().Send(CheckWorldRankerArenaRankingReq());
  return true;
}
