#pragma once
// The bosses of the guild dungeon, the score dungeons and the other world: their levels and phases, and
// what damage, waves and ranks earn.
#include "client.hpp"

namespace DataManager {

// Guild dungeon, up to the level that the server has opened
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

// How he weakens those who fight him.
using GuildDungeonDebuffs = List<Ref<GuildDungeonDebuffInfoScript>>;
GuildDungeonDebuffs GetGuildDungeonDebuffs(const GuildDungeonBossInfoScript& boss);

using GuildDungeonRewards = List<Ref<GuildDungeonRewardScript>>;
inline GuildDungeonRewards GetGuilDungeonRewardInfo(Defines::GuildDungeonType type) {
  return Tables().GuildDungeonReward.All(&GuildDungeonRewardScript::guildDungeonType, type);
}
GuildDungeonRewards GetGuildDungeonReward(Defines::GuildDungeonType type, Defines::GuildBoss boss, std::int32_t level);
List<Ref<ItemData>> GuildDungeonRewardConvert(const GuildDungeonRewards& rewards);

// Score dungeons: a phase opens at its floor
// The seconds of all open phases together
float GetBossScoreLimitTime(Defines::BossScoreDungeonType type, std::int32_t floor);
std::int32_t GetBossScorePhaseLimit(Defines::BossScoreDungeonType type, std::int32_t phase);
Ref<BossScorePhaseInfoScript> GetBossScoreMaxPhaseInfo(Defines::BossScoreDungeonType type, std::int32_t floor);

// World boss
constexpr auto MainWorldBoss = Defines::WorldBossDungeonType::Tolvak;  // awake after the others
inline auto GetWorldBossInfoScript(Defines::WorldBossDungeonType boss) {
  return Tables().WorldBossInfo.Find(&WorldBossInfoScript::BossType, boss);
}
// What everybody's damage to it reaches, one after the other
List<Ref<WorldBossSectionRewardScript>> GetWorldBossSections(Defines::WorldBossDungeonType boss);
Ref<WorldBossScoreRewardScript> GetWorldBossScoreRewardScriptByTotalDamage(std::int64_t damage);

// Other world
Ref<OtherDungeonBossInfoScript> GetOtherBossInfo(Defines::OtherBoss boss, std::int32_t level);
List<Ref<OtherDungeonRewardScript>> GetOtherBossReward(Defines::OtherWorldBossDungeonRewardType type,
                                                       Defines::OtherBoss boss, std::int32_t level);

// Its scores and trials
inline const auto& GetOtherTrialDungeonInfos() { return Tables().OtherTrialDungeonInfo; }
inline const auto& GetOtherTrialBossInfos() { return Tables().OtherTrialBossInfo; }
inline const auto& GetObScoreDungeonInfos() { return Tables().ObScoreDungeonInfo; }
inline const auto& GetObScorePhaseInfos() { return Tables().ObScorePhaseInfo; }
Ref<OtherBossRankRewardScript> GetOtherBossRankRewardByRank(std::int32_t rank);
List<Ref<ItemData>> GetOtherBossRankRewardItems(const OtherBossRankRewardScript& reward);
std::int32_t GetLastOtherBossTrialWave(Defines::OtherScoreBossType boss);
List<Ref<OtherBossTrialRewardScript>> GetOtherBossTrialRewardList(Defines::OtherScoreBossType boss);
Ref<OtherBossTrialRewardScript> GetOtherBossTrialReward(Defines::OtherScoreBossType boss, std::int64_t clearWave);

// Ranker war and rankings
List<Ref<ArenaInfoScript>> GetArenaInfoScriptListByRank(Defines::WorldRankArenaTier tier, std::int32_t rank);
Ref<RankingRewardScript> GetRankingStat(Defines::RankPageType type, std::int32_t rank);

}  // namespace DataManager
