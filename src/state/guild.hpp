/*
 * Holds what the client knows about the player's guild, guilds found or applied to, and the guild
 * dungeon. Objects start out freshly made and lists start out empty, so they can be read before
 * data arrives. The player's own membership has its own object beside the member list, and the
 * dungeon keeps separate records for the guild, its members and the player.
 */
#pragma once
// The player's guild and its dungeon.
#include "client.hpp"

struct UserGuildData : engine::Shared {
  Ref<GuildInfo> guildInfo = New<GuildInfo>();
  List<Ref<RecomGuildInfo>> FindGuild = List<Ref<RecomGuildInfo>>::Empty();
  List<Ref<GuildMemberAccountInfo>> guildMemberInfos = List<Ref<GuildMemberAccountInfo>>::Empty();
  List<Ref<GuildBoardInfo>> guildBoardInfos = List<Ref<GuildBoardInfo>>::Empty();
  List<Ref<ApplyGuildAccountInfo>> guildApplyMemberInfos = List<Ref<ApplyGuildAccountInfo>>::Empty();  // who applied here
  List<Ref<ApplyGuildInfo>> applyGuildInfos = List<Ref<ApplyGuildInfo>>::Empty();                      // where the player applied
  // Stays apart from guildInfo, so that looking at another guild does not overwrite the player's
  // own.
  Ref<GuildInfo> guildTempInfo = New<GuildInfo>();                                                     // another guild, from a search
  List<Ref<GuildMemberAccountInfo>> guildMemberTempInfos = List<Ref<GuildMemberAccountInfo>>::Empty();
  Ref<GuildMemberInfo> myGuilmemberInfo = New<GuildMemberInfo>();
  Ref<GuildDungeonData> guildDungeonData = New<GuildDungeonData>();
  Ref<GuildDungeonDealData> guildDungeonDealData = New<GuildDungeonDealData>();
  List<Ref<GuildDungeonUserData>> guildDungeonMemberDataList = List<Ref<GuildDungeonUserData>>::Empty();
  // One entry for each play, so its length serves as the play count.
  List<Ref<GuildDungeonUserDealData>> guildDungeonUserDealDataList = List<Ref<GuildDungeonUserDealData>>::Empty();  // the player's own plays
  List<Ref<GuildDungeonRankData>> guildDungeonRankList = List<Ref<GuildDungeonRankData>>::Empty();
  List<Ref<GuildDungeonRankData>> guildDungeonTotalServerRankList = List<Ref<GuildDungeonRankData>>::Empty();
  List<Ref<GuildDungeonPlayLog>> guildDungeonPlayLogs = List<Ref<GuildDungeonPlayLog>>::Empty();
};
