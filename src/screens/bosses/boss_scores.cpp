/*
 * Looks up the player's best at a boss and turns the reward tables into the rows that the screens
 * list. Today and ThisWeek read the same record and answer with an empty Best where it or its part
 * is missing. DailyRewards judges two bests that the caller hands in, so it can tell what a fight
 * has newly earned; RankRewards reads the week's rank itself.
 */
#include "screens/bosses/boss_scores.hpp"

#include "model/rules/numbers.hpp"
#include "model/rules/texts.hpp"
#include "state/events/boosting.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"

namespace BossScores {

Ref<TotalBossScoreDungeonData> RecordOf(Boss boss) {
  return ZKUserInfo::my.bossScoreDungeonInfo->GetBossScoreDungeonDatas(boss);
}

template <class Record>
static Best BestOf(const Ref<Record>& record) {
  return record ? Best{record->bestScore, record->phase} : Best();
}
Best Today(Boss boss) {
  auto record = RecordOf(boss);
  return record ? BestOf(record->dayData) : Best();
}
Best ThisWeek(Boss boss) {
  auto record = RecordOf(boss);
  return record ? BestOf(record->weekData) : Best();
}
Ref<BossScoreInfoScript> RowOf(Boss boss) { return Tables().BossScoreInfo.Find(&BossScoreInfoScript::bossType, boss); }

Color InkOf(Boss boss) {
  // The boss's number is held to 1 to 4 and then lowered by one, so 0 takes the first ink and 7
  // the fourth, and the index stays within the array.
  static constexpr const char* inks[] = {"#E2FFFF", "#ffe2e2", "#e4e2ff", "#ffe2fe"};
  return Extension::GetHexarColor(inks[std::clamp(int(boss), 1, 4) - 1]);
}
Icons::Icon ArtOf(const char* what, Boss boss) {
  return Icons::Named("ui/scene/bossscoredungeon", "bossscoredungeon_{}_{}", what, int(boss));
}
Icons::Icon ArtOf(const char* what, Boss boss, int form) {
  return Icons::Named("ui/scene/bossscoredungeon", "bossscoredungeon_{}_{}_{}", what, int(boss), form);
}

Task<> Dress(Button& button, Boss boss, int form) {
  auto* image = button.node().Get<Image>();
  image->kind = ImageKind::Sliced;
  image->color = Color{1, 1, 1, 1};        // the picture has one
  return Icons::Show(image, ArtOf("startbtn", boss, form));
}

// Both must hold: for a goal of phase 1 and 500 damage, a best of phase 2 with 400 damage isn't
// enough.
bool Reaches(const Best& best, const BossScoreDailyRewardScript& goal) {
  return best.phase >= goal.Phase && best.score >= goal.TotalDamage;
}

std::vector<BossReward> DailyRewards(Boss boss, const Best& now, const Best& before) {
  auto goals = Tables().BossScoreDailyReward.All(&BossScoreDailyRewardScript::BossType, boss);
  std::ranges::stable_sort(goals, {}, [](auto& goal) { return goal->TotalDamage; });
  // This has to come before RewardsOf reads the goals below, or the listed items would show the
  // counts without the boost.
  goals = ZKUserInfo::GetItemListWithBoostingBuff(goals, [](auto& goal, auto factor) {
    for (auto count : {&BossScoreDailyRewardScript::rewardItemCount1, &BossScoreDailyRewardScript::rewardItemCount2,
                       &BossScoreDailyRewardScript::rewardItemCount3})
      goal.*count *= factor;
  });
  std::vector<BossReward> rewards;
  for (auto& goal : goals) {
    // What was held stays reached even if `now` is lower; new is only what `now` reaches and
    // `before` didn't.
    bool held = Reaches(before, *goal), reached = held || Reaches(now, *goal);
    constexpr int PhaseAndScore = 936064;
    // The table counts phases from 0 and the text from 1, so Phase 0 is shown as 1.
    rewards.push_back({.goal = Format(Managers::String().GetString(PhaseAndScore), goal->Phase + 1,
                                      Extension::ValueToString(goal->TotalDamage)),
                       .items = ZKUserInfo::WithoutLocked(RewardsOf(*goal)),
                       .reached = reached,
                       .isNew = reached && !held,
                       .mark = ArtOf("icon", boss, reached ? 1 : 2)});
  }
  return rewards;
}
std::vector<BossReward> RankRewards(Boss boss, std::optional<Defines::BossScoreDungeonRewardType> ranking) {
  auto bands = Tables().BossScoreRankingReward.All(&BossScoreRankingRewardScript::BossType, boss,
                                                   [=](auto& band) { return !ranking || band.RewardType == *ranking; });
  std::ranges::stable_sort(bands, {}, [](auto& band) { return band->rankStart; });
  auto record = RecordOf(boss);
  // Without a record for the week the rank is 0, which falls outside a band that starts at 1 or
  // later.
  int rank = record && record->weekData ? record->weekData->rank : 0;
  std::vector<BossReward> rewards;
  for (auto& band : bands) {
    auto& reward = rewards.emplace_back(RankReward(band->rankStart, band->rankEnd, RewardsOf(*band)));
    // The rank is the player's own, so bands of other kinds are listed but stay unreached. Both
    // ends belong to a band: rank 10 is within 1 to 10.
    reward.reached = band->RewardType == Defines::BossScoreDungeonRewardType::PersonalRank &&
                     band->rankStart <= rank && rank <= band->rankEnd;
  }
  return rewards;
}

}  // namespace BossScores
