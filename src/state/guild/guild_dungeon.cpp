/*
 * Looks up the bosses, debuffs and rewards of the guild dungeon by type, boss position and level.
 * The level lock from the player state caps the last stage, and through it both the boss lookup
 * and UserGuildData::IsAllClear. The extension functions below join these rows with the guild's
 * damage, turn rewards into items and pick the season's name.
 */
#include "state/guild/guild_dungeon.hpp"

#include "core/managers.hpp"
#include "model/rules/records.hpp"
#include "state/guild/guild.hpp"
#include "state/server_events.hpp"
#include "state/tables/indexes.hpp"
#include "state/user_info.hpp"
#include "tables/sorted.hpp"

using namespace Defines;
using ZKUserInfo::my;

// The type's number is added to this to get the string ID, so type 1 reads string 32208.
constexpr int SeasonOfCapital = 32207;

namespace DataManager {

using GuildBossRow = GuildDungeonBossInfoScript;

// Levels from this one on are closed.
static std::int32_t ClosedGuildLevel() {
  auto lock = ZKUserInfo::GetGuildDungeonLevelLock();
  // -1 means no lock. INT32_MAX then leaves the table's last stage in force, whereas a lock of 31
  // makes 30 the last open stage.
  return lock == -1 ? INT32_MAX : lock;
}
std::int32_t GetGuildDungeonLastStage() { return std::min(indexes.guildDungeonLastStage, ClosedGuildLevel() - 1); }
Ref<GuildBossRow> GetGuildDungeonBossInfo(GuildDungeonType type, GuildBoss boss, std::int32_t level) {
  // A guild that has cleared everything stands one level past the end; lowering it keeps the last
  // boss available to show.
  level = std::min(level, GetGuildDungeonLastStage());
  return Tables().GuildDungeonBossInfo.Find(&GuildBossRow::dungeonLevel, level, [=](auto& row) {
    return row.guildDungeonType == type && row.bossPosition == boss;
  });
}
Ref<GuildBossRow> GetGuildDungeonBossInfo(GuildDungeonType type, std::int32_t, std::int32_t monsterID) {
  return Tables().GuildDungeonBossInfo.Find(&GuildBossRow::bossUnitID, monsterID,
                                            [=](auto& row) { return row.guildDungeonType == type; });
}
List<Ref<GuildBossRow>> GetGuildDungeonBossInfo(GuildBoss boss, GuildDungeonType type) {
  auto closed = ClosedGuildLevel();
  return SortedBy(&GuildBossRow::dungeonLevel, Tables().GuildDungeonBossInfo.All([=](auto& row) {
    // The lock itself is the first closed level, hence strictly less.
    return row.bossPosition == boss && row.guildDungeonType == type && row.dungeonLevel < closed;
  }));
}
GuildDungeonDebuffs GetGuildDungeonDebuffs(const GuildBossRow& boss) {
  // Type, position and level come from the boss row itself, so the debuffs belong to exactly that
  // stage.
  return Tables().GuildDungeonDebuffInfo.All([&](auto& row) {
    return row.guildDungeonType == boss.guildDungeonType && row.bossPosition == boss.bossPosition &&
           row.dungeonLevel == boss.dungeonLevel;
  });
}
// The level is matched as given, without the lowering that the boss lookup does.
GuildDungeonRewards GetGuildDungeonReward(GuildDungeonType type, GuildBoss boss, std::int32_t level) {
  return Tables().GuildDungeonReward.All(&GuildDungeonRewardScript::dungeonLevel, level, [=](auto& row) {
    return row.guildDungeonType == type && row.bossPosition == boss;
  });
}
List<Ref<ItemData>> GuildDungeonRewardConvert(const GuildDungeonRewards& rewards) {
  auto items = List<Ref<ItemData>>::Empty();
  for (auto& row : rewards) items.push_back(DataManagerExtension::GuildDungeonRewardConvert(*row));
  return items;
}

}  // namespace DataManager

namespace DataManagerExtension {

bool IsGuildBossDie(const GuildDungeonBossInfoScript& boss) {
  // Once all is clear each boss counts as dead, whatever damage is recorded. Otherwise damage
  // equal to maxHP is enough: 1000 against 1000 kills.
  return my.guildData->IsAllClear() || boss.maxHP <= my.guildData->GetGuildDungeonBossDeal(boss.bossPosition);
}
Ref<ItemData> GuildDungeonRewardConvert(const GuildDungeonRewardScript& reward) {
  return ExtendedHelper::ItemOf(reward.rewardType, reward.rewardValue);
}
std::string GetStringGuildDungeonSeason(GuildDungeonType type) {
  // Types outside the range get string 0 instead of a neighbouring text.
  bool known = type >= GuildDungeonType::Regular && type <= GuildDungeonType::Freedom;
  return Managers::String().GetString(known ? SeasonOfCapital + int(type) : 0);
}

}  // namespace DataManagerExtension
