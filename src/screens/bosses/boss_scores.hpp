#pragma once
// What the screens of the week's bosses have in common: what the player has reached at one, and what that
// earns.
#include "screens/bosses/boss_parts.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/icons.hpp"

namespace BossScores {

using Boss = Defines::BossScoreDungeonType;

using Best = BossScoreFight::Best;
Ref<TotalBossScoreDungeonData> RecordOf(Boss boss);  // none before the server has told of the mode
Best Today(Boss boss);
Best ThisWeek(Boss boss);
Ref<BossScoreInfoScript> RowOf(Boss boss);
Color InkOf(Boss boss);
Icons::Icon ArtOf(const char* what, Boss boss);
Icons::Icon ArtOf(const char* what, Boss boss, int form);  // what has several
Task<> Dress(Button& button, Boss boss, int form);         // that leads to him

bool Reaches(const Best& best, const BossScoreDailyRewardScript& goal);
// What a day's best earns, the smallest first. What `now` has reached and `before` hadn't is new.
std::vector<BossReward> DailyRewards(Boss boss, const Best& now, const Best& before);
// Of one ranking, or of all that the boss has
std::vector<BossReward> RankRewards(Boss boss, std::optional<Defines::BossScoreDungeonRewardType> ranking);

}  // namespace BossScores
