#pragma once
// What the screens of the guild dungeon have in common.
#include "screens/bosses/boss_parts.hpp"
#include "state/guild/guild.hpp"

namespace GuildDungeon {

int Stage();       // where the guild stands, at most the last one there is
int FightsLeft();  // of the player today
int MostFights();
void ShowTimeLeft(ZWTMPro& text);  // of the season
int PositionText(Defines::GuildBoss position);  // the main boss, or who guards it
std::int64_t HitPointsLeft(const GuildDungeonBossInfoScript& boss);
std::string DebuffsOf(const GuildDungeonBossInfoScript& boss);
List<Ref<ItemData>> RewardsOf(const GuildDungeonBossInfoScript& boss);

void Show(BossProfile& profile, BossHitPoints& hitPoints, const GuildDungeonBossInfoScript& boss);

// A boss of the season, for popups that are opened without one
Ref<GuildDungeonBossInfoScript> Example();

}  // namespace GuildDungeon
