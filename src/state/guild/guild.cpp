/*
 * Keeps the player's guild state up to date and answers what he may do in the guild dungeon. His
 * membership exists twice, in myGuilmemberInfo and as an entry of guildMemberInfos, and a new
 * member list copies the entry over the object. For the dungeon, the season count selects the
 * type, while the season's state, the stage tables and the player's plays together decide whether
 * he can fight again.
 */
#include "state/guild/guild.hpp"

#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/guild/guild_dungeon.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;

// The pointer is not checked, so guildData must be set before the first call.
UserGuildData& Guild() { return *ZKUserInfo::my.guildData; }

// Membership ------------------------------------------------------------------------------------

void UserGuildData::SetMyGuildInfo(Ref<GuildMemberInfo> info) {
  // Must compare before the new membership is stored below, since the old guildUID is lost then.
  // Applications and dungeon data survive the change of guild.
  if (info->guildUID != myGuilmemberInfo->guildUID) {
    guildInfo = New<GuildInfo>();
    guildMemberInfos = Members::Empty();
    guildBoardInfos = List<Ref<GuildBoardInfo>>::Empty();
    ZKUserInfo::my.guildCustomChatList = PlayerState::NewList();
  }
  myGuilmemberInfo = std::move(info);
  myGuilmemberInfo->AccountID = ZKUserInfo::GetAccountID();
}
// Writes into the existing object instead of replacing it. A different guildUID clears nothing
// here, unlike in SetMyGuildInfo.
void UserGuildData::SetMyGuildAccountInfo(const GuildMemberAccountInfo& member) {
  auto& own = *myGuilmemberInfo;
  own.AccountID = member.AccountID;
  own.guildUID = member.guildUID;
  own.joinTime = member.joinTime;
  own.memberType = member.memberType;
  // The numbered counters start at 1, so both ends of 1 to 10 are included.
  for (int i = 1; i <= 10; ++i)
    *NUMBERED(GuildMemberInfo, typeClearCnt, 10).Find(own, i) =
        NUMBERED(GuildMemberAccountInfo, typeClearCnt, 10).Get(member, i);
  own.donationCount = member.donationCount;
  own.updateDaySeason = member.updateDaySeason;
  own.guildExp = member.guildExp;
  own.withdrawDaySeason = member.withdrawDaySeason;
  own.joinGuildDaySeason = member.joinGuildDaySeason;
  own.joinGuildDungeonSeason = member.joinGuildDungeonSeason;
  own.joinGuildDataWorldSeason = member.joinGuildDataWorldSeason;
}

// Members, applications, board ------------------------------------------------------------------

void UserGuildData::SetGuildMemberInfo(Members members) {
  // The list has to be stored first because the lookup on the next line searches it. If the player
  // is not in it, his membership stays as it was.
  guildMemberInfos = std::move(members);
  if (auto own = GetGuildMemberAccountInfo(ZKUserInfo::GetAccountID())) SetMyGuildAccountInfo(*own);
}
// Updates one entry of the list but leaves myGuilmemberInfo alone, even when the entry is the
// player's own.
void UserGuildData::SetGuildMemberInfo(const Ref<GuildMemberAccountInfo>& member) {
  MoveToEnd(guildMemberInfos, member, &GuildMemberAccountInfo::AccountID);
}
void UserGuildData::RemoveGuildMemberInfo(std::int64_t accountID) {
  RemoveFirst(guildMemberInfos, &GuildMemberAccountInfo::AccountID, accountID);
}
Ref<GuildMemberAccountInfo> UserGuildData::GetGuildMemberAccountInfo(std::int64_t accountID) const {
  return Find(guildMemberInfos, &GuildMemberAccountInfo::AccountID, accountID);
}
GuildMemberType UserGuildData::GetGuildMemberType(std::int64_t accountID) const {
  auto member = GetGuildMemberAccountInfo(accountID);
  return member ? member->memberType : GuildMemberType::None;
}
void UserGuildData::RemoveGuildApplyMemberInfo(std::int64_t accountID) {
  RemoveFirst(guildApplyMemberInfos, &ApplyGuildAccountInfo::AccountID, accountID);
}
void UserGuildData::SetApplyGuildInfo(const Ref<ApplyGuildInfo>& info) {
  // A second application to the same guild is dropped and the first one stays.
  if (!GetAppliedGuild(info->guildUID)) applyGuildInfos.push_back(info);
}
bool UserGuildData::GetAppliedGuild(std::int64_t guildUID) const {
  return Has(applyGuildInfos, &ApplyGuildInfo::guildUID, guildUID);
}
void UserGuildData::AddGuildBoardInfo(const List<Ref<GuildBoardInfo>>& posts) {
  // Pages of posts may overlap: with 5 and 6 stored, receiving 6 and 7 adds just 7. A stored post
  // is not refreshed by a later copy.
  for (auto& post : posts)
    if (post && !FindSame(guildBoardInfos, *post, &GuildBoardInfo::boardUID)) guildBoardInfos.push_back(post);
}
List<Ref<GuildBoardInfo>> UserGuildData::GetGuildBoardInfo() const {
  // Orders by boardUID, where a higher number counts as newer; the stored list keeps its order of
  // arrival.
  return SortedByKey(guildBoardInfos, [](auto& post) { return post.boardUID; });
}
std::int64_t UserGuildData::LastPost() const {
  std::int64_t last = 0;
  // Looks through all posts, since the stored list is not sorted by number.
  for (auto& post : guildBoardInfos) last = std::max<std::int64_t>(last, post->boardUID);
  return last;
}

// Dungeon ---------------------------------------------------------------------------------------

GuildDungeonType UserGuildData::GetGuildDungeonType(int seasonCount) {
  // The types repeat every four seasons: season 5 leaves 1 and gives type 1, while season 8 leaves
  // 0 and gives Regular.
  int turn = seasonCount % 4;
  return turn > 0 ? GuildDungeonType(turn) : GuildDungeonType::Regular;
}
std::pair<PartyType, PartyType> UserGuildData::GetGuildDungeonParty() const {
  // The row is used unchecked, so the table needs one for every type that the season cycle can
  // yield.
  auto row = DataManager::GetGuildDungeonParty(GetGuildDungeonType());
  return {row->partyType1, row->partyType2};
}
std::int64_t UserGuildData::GetGuildDungeonBossDeal(GuildBoss boss) const {
  if (!guildDungeonDealData) return 0;
  switch (boss) {
    case GuildBoss::MainBoss: return guildDungeonDealData->totalLastBossDeal;
    case GuildBoss::GuardBoss1: return guildDungeonDealData->totalMiddleBossDeal1;
    case GuildBoss::GuardBoss2: return guildDungeonDealData->totalMiddleBossDeal2;
    case GuildBoss::GuardBoss3: return guildDungeonDealData->totalMiddleBossDeal3;
    default: return 0;
  }
}
int UserGuildData::GetGuildDungeonMemeberPlayCount(std::int64_t accountID) const {
  if (!guildDungeonData) return 0;
  // Counts just the plays logged on the day given by resetInitDaySeason; plays from other days
  // stay in the log but do not count.
  return CountOf(guildDungeonPlayLogs, &GuildDungeonPlayLog::accountID, accountID,
                 &GuildDungeonPlayLog::daySeasonCount, guildDungeonData->resetInitDaySeason);
}
std::int64_t UserGuildData::GetGuildBossCurrentLevelTotalUserDealData(std::int64_t accountID) const {
  // Returning -1 lets callers tell a member without plays from one whose plays add up to 0 damage.
  if (!Has(guildDungeonPlayLogs, &GuildDungeonPlayLog::accountID, accountID)) return -1;
  return SumOf(&GuildDungeonPlayLog::dealPoint, guildDungeonPlayLogs, &GuildDungeonPlayLog::accountID, accountID);
}
void UserGuildData::AddGuildDungeonUserData(const Ref<GuildDungeonUserData>& user) {
  Replace(guildDungeonMemberDataList, user, &GuildDungeonUserData::accountID);
}

// An unknown season counts as ended, so callers need no null check of their own.
static bool Playing(const Ref<SeasonData>& season) {
  return season && season->seasonState != int(GuildDungeonPlayState::End);
}

TimeSpan UserGuildData::GuildDungeonRemainSeasonTime() {
  auto season = ZKUserInfo::GetSeasonData(SeasonType::GuildDungeon);
  // TimeSpan::Min() marks that no season is running; IsRemainJoinCount compares against it.
  return Playing(season) ? ZKUserInfo::TimeUntil(season->stateTime, Clock::Utc()) : TimeSpan::Min();
}
bool UserGuildData::IsAllClear() const {
  // The guild's level moves one past the last stage when all is done: with last stage 30, level 30
  // is still being fought and 31 is clear. A level lock lowers that last stage too.
  return DataManager::GetGuildDungeonLastStage() < guildDungeonData->guildDungeonLevel;
}
bool UserGuildData::CheckGuildDungeonJoinable() const {
  // Strictly less: someone who joined in season 12 has to wait for season 13.
  return myGuilmemberInfo->joinGuildDungeonSeason < guildDungeonData->seasonCount;
}
// All conditions must hold: a running season with time left, membership from an earlier season,
// plays left and a stage left. With a maximum of 3, the third play uses up the last chance, as 3 >
// 3 fails.
bool UserGuildData::IsRemainJoinCount() const {
  return Playing(ZKUserInfo::GetSeasonData(SeasonType::GuildDungeon)) &&
         GuildDungeonRemainSeasonTime() != TimeSpan::Min() && CheckGuildDungeonJoinable() &&
         DataManager::GetConstValue(ConstDefType::GuildDungeonMaxPalyCount) > GetGuildDungeonPlayCount() &&
         !IsAllClear();
}
