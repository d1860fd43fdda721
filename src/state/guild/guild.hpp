#pragma once
// The player's guild and its dungeon.
#include "client.hpp"
#include "state/chosen.hpp"

struct GuildBossFight {
  Defines::GuildBoss boss{};
  Defines::PartyType party{};
};

struct UserGuildData : engine::Shared {
  using Members = List<Ref<GuildMemberAccountInfo>>;

  Ref<GuildInfo> guildInfo = New<GuildInfo>();
  List<Ref<RecomGuildInfo>> FindGuild = List<Ref<RecomGuildInfo>>::Empty();
  Members guildMemberInfos = Members::Empty();
  List<Ref<GuildBoardInfo>> guildBoardInfos = List<Ref<GuildBoardInfo>>::Empty();
  List<Ref<ApplyGuildAccountInfo>> guildApplyMemberInfos =
      List<Ref<ApplyGuildAccountInfo>>::Empty();                                   // who applied here
  List<Ref<ApplyGuildInfo>> applyGuildInfos = List<Ref<ApplyGuildInfo>>::Empty();  // where the player applied
  Ref<GuildInfo> guildTempInfo = New<GuildInfo>();  // another guild, from a search
  Members guildMemberTempInfos = Members::Empty();
  bool looksAgain = false;  // what is told of it now is for the open window, and opens none
  Ref<GuildMemberInfo> myGuilmemberInfo = New<GuildMemberInfo>();
  Ref<GuildDungeonData> guildDungeonData = New<GuildDungeonData>();
  Ref<GuildDungeonDealData> guildDungeonDealData = New<GuildDungeonDealData>();
  List<Ref<GuildDungeonUserData>> guildDungeonMemberDataList = List<Ref<GuildDungeonUserData>>::Empty();
  List<Ref<GuildDungeonUserDealData>> guildDungeonUserDealDataList =
      List<Ref<GuildDungeonUserDealData>>::Empty();  // the player's own plays
  List<Ref<GuildDungeonRankData>> guildDungeonRankList = List<Ref<GuildDungeonRankData>>::Empty();
  List<Ref<GuildDungeonRankData>> guildDungeonTotalServerRankList = List<Ref<GuildDungeonRankData>>::Empty();
  List<Ref<GuildDungeonPlayLog>> guildDungeonPlayLogs = List<Ref<GuildDungeonPlayLog>>::Empty();

  // The player's membership
  void SetMyGuildInfo(Ref<GuildMemberInfo> info);  // in another guild, or none, he forgets the last one
  void SetMyGuildAccountInfo(const GuildMemberAccountInfo& member);
  bool IsGuildMaster() const { return myGuilmemberInfo->memberType == Defines::GuildMemberType::Master; }
  bool IsManageGuild() const {
    return IsGuildMaster() || myGuilmemberInfo->memberType == Defines::GuildMemberType::subMaster;
  }

  // Members, applications, board
  void SetGuildMemberInfo(Members members);  // the player's own entry updates his membership
  void SetGuildMemberInfo(const Ref<GuildMemberAccountInfo>& member);
  void RemoveGuildMemberInfo(std::int64_t accountID);
  Ref<GuildMemberAccountInfo> GetGuildMemberAccountInfo(std::int64_t accountID) const;
  Defines::GuildMemberType GetGuildMemberType(std::int64_t accountID) const;
  void RemoveGuildApplyMemberInfo(std::int64_t accountID);
  void SetApplyGuildInfo(const Ref<ApplyGuildInfo>& info);
  bool GetAppliedGuild(std::int64_t guildUID) const;
  void AddGuildBoardInfo(const List<Ref<GuildBoardInfo>>& posts);
  List<Ref<GuildBoardInfo>> GetGuildBoardInfo() const;  // oldest first
  std::int64_t LastPost() const;  // the newest one's number; 0 without posts

  // The dungeon, which changes from season to season
  static Defines::GuildDungeonType GetGuildDungeonType(int seasonCount);
  Defines::GuildDungeonType GetGuildDungeonType() const { return GetGuildDungeonType(guildDungeonData->seasonCount); }
  std::pair<Defines::PartyType, Defines::PartyType> GetGuildDungeonParty() const;  // of this season's bosses
  std::int64_t GetGuildDungeonBossDeal(Defines::GuildBoss boss) const;
  int GetGuildDungeonPlayCount() const { return int(guildDungeonUserDealDataList.size()); }
  int GetGuildDungeonMemeberPlayCount(std::int64_t accountID) const;
  int GetMyGuildDungeonRank() const { return guildDungeonData ? guildDungeonData->rank : -1; }
  std::int64_t GetGuildBossCurrentLevelTotalUserDealData(std::int64_t accountID) const;  // -1: never played
  void AddGuildDungeonUserData(const Ref<GuildDungeonUserData>& user);
  static TimeSpan GuildDungeonRemainSeasonTime();  // TimeSpan::Min() when no time is left
  bool IsAllClear() const;
  bool CheckGuildDungeonJoinable() const;  // the player was in the guild before the season began
  bool IsRemainJoinCount() const;          // he may play once more
};
UserGuildData& Guild();  // the player's own
