#pragma once
// The bosses of the guild dungeon: their levels, how they weaken those who fight them, and what they pay.
#include "client.hpp"

namespace DataManager {

// Up to the level that the server has opened
std::int32_t GetGuildDungeonLastStage();
Ref<GuildDungeonBossInfoScript> GetGuildDungeonBossInfo(Defines::GuildDungeonType type,
                                                        Defines::GuildBoss boss, std::int32_t level);
Ref<GuildDungeonBossInfoScript> GetGuildDungeonBossInfo(Defines::GuildDungeonType type, std::int32_t level,
                                                        std::int32_t monsterID);
// All levels of a boss, the lowest first
List<Ref<GuildDungeonBossInfoScript>> GetGuildDungeonBossInfo(Defines::GuildBoss boss, Defines::GuildDungeonType type);
inline auto GetGuildDungeonParty(Defines::GuildDungeonType type) {
  return Tables().GuildDungeonInfo.Find(&GuildDungeonInfoScript::guildDungeonType, type);
}

// How a boss weakens those who fight him.
using GuildDungeonDebuffs = List<Ref<GuildDungeonDebuffInfoScript>>;
GuildDungeonDebuffs GetGuildDungeonDebuffs(const GuildDungeonBossInfoScript& boss);

using GuildDungeonRewards = List<Ref<GuildDungeonRewardScript>>;
inline GuildDungeonRewards GetGuilDungeonRewardInfo(Defines::GuildDungeonType type) {
  return Tables().GuildDungeonReward.All(&GuildDungeonRewardScript::guildDungeonType, type);
}
GuildDungeonRewards GetGuildDungeonReward(Defines::GuildDungeonType type, Defines::GuildBoss boss, std::int32_t level);
List<Ref<ItemData>> GuildDungeonRewardConvert(const GuildDungeonRewards& rewards);

}  // namespace DataManager

namespace DataManagerExtension {

bool IsGuildBossDie(const GuildDungeonBossInfoScript& boss);
Ref<ItemData> GuildDungeonRewardConvert(const GuildDungeonRewardScript& reward);
std::string GetStringGuildDungeonSeason(Defines::GuildDungeonType type);  // its name

}  // namespace DataManagerExtension
