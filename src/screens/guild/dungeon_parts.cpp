/*
 * Turns the guild's dungeon progress and the boss tables into the values that the guild dungeon
 * screens show. Stage() is the base: HitPointsLeft() compares a boss's level with it, and Show()
 * hands the result to the hit point bar. Nothing is kept between calls, so a screen has to ask
 * again after the guild's data has changed.
 */
#include "screens/guild/dungeon_parts.hpp"

#include "core/zelv_setting.hpp"
#include "state/guild/guild_dungeon.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;

namespace GuildDungeon {

// The guild's level can pass the last stage once everything is cleared, so it is capped: level 11
// with a last stage of 10 gives 10.
int Stage() {
  return std::min<int>(DataManager::GetGuildDungeonLastStage(), Guild().guildDungeonData->guildDungeonLevel);
}
int MostFights() { return int(DataManager::GetConstValue(ConstDefType::GuildDungeonMaxPalyCount)); }
int FightsLeft() { return std::max(0, MostFights() - Guild().GetGuildDungeonPlayCount()); }

void ShowTimeLeft(ZWTMPro& text) {
  constexpr int Over = 32084, Left = 935103;
  auto left = UserGuildData::GuildDungeonRemainSeasonTime();
  text.SetStringID(left == TimeSpan::Min() ? Over : Left);
  if (left != TimeSpan::Min()) text.SetText(left.Days(), left.Hours(), left.Minutes());
}

int PositionText(GuildBoss position) {
  constexpr int Main = 31482, Guard = 31481;
  return position == GuildBoss::MainBoss ? Main : Guard;
}

// The recorded damage is looked up by position, not by stage, so a boss below the guild's stage is
// reported as beaten without asking for it. The capped Stage() can't tell that the last stage is
// done, hence IsAllClear(). Damage beyond the maximum, say 1200 of 1000, gives 0 and not -200.
std::int64_t HitPointsLeft(const GuildDungeonBossInfoScript& boss) {
  return Guild().IsAllClear() || boss.dungeonLevel < Stage()
             ? 0
             : std::max<std::int64_t>(0, boss.maxHP - Guild().GetGuildDungeonBossDeal(boss.bossPosition));
}

std::string DebuffsOf(const GuildDungeonBossInfoScript& boss) {
  constexpr int None = 32193;
  std::string lines;
  for (auto& debuff : DataManager::GetGuildDungeonDebuffs(boss))
    lines += (lines.empty() ? "" : "\n") + Managers::String().GetString(debuff->debuffDesc);
  return lines.empty() ? Managers::String().GetString(None) : lines;
}
List<Ref<ItemData>> RewardsOf(const GuildDungeonBossInfoScript& boss) {
  return DataManager::GuildDungeonRewardConvert(
      DataManager::GetGuildDungeonReward(boss.guildDungeonType, boss.bossPosition, boss.dungeonLevel));
}

void Show(BossProfile& profile, BossHitPoints& hitPoints, const GuildDungeonBossInfoScript& boss) {
  auto color = ZelvSetting::Instance().GetGuildDungeonBossColor(boss.bossPosition);
  profile.Init(boss.bossUnitID, boss.monsterLevel, boss.skillLevel);
  profile.bossNameText->SetColor(color);
  hitPoints.Show(HitPointsLeft(boss), boss.maxHP);
  hitPoints.progress->color = color;
}

Ref<GuildDungeonBossInfoScript> Example() {
  return DataManager::GetGuildDungeonBossInfo(Guild().GetGuildDungeonType(), GuildBoss::GuardBoss1, 1);
}

}  // namespace GuildDungeon
