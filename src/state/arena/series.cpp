/*
 * Decides after each duel of an arena series whether the next one follows, by testing the
 * conditions in a fixed order and returning the first that is met. The daily coins and the current
 * rank come from ZKUserInfo, so these must be up to date before the call.
 */
#include "state/arena/series.hpp"

#include "state/arena/rankings.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

namespace ArenaSeries {

// Whether the series stops after this duel. Of the tiers, the first is the best.
Condition Stop(const LocalTempArena& series, bool won) {
  using enum Condition;
  if (series.arenaRepeatCount < 1) return REPEAT_NONE;
  // Tested before isStop, so a stop asked for during the last duel is still reported as the count.
  if (series.arenaCurrentRepeatCount >= series.arenaRepeatCount) return REPEAT_STOP_COUNT;
  if (series.isStop) return REPEAT_STOP_INGAME;
  if (series.arenaLoseCondition && !won) return REPEAT_STOP_arenaLoseCondition;
  auto coins = ZKUserInfo::my.gameProgressInfo->arenaCoinDailyMax;
  if (series.arenaMaxOverMedalEndCondition &&
      DataManager::GetConstValue(Defines::ConstDefType::ArenaCoinDailyMax) <= coins)
    return REPEAT_STOP_arenaMaxOverMedalEndCondition;
  auto& play = ZKUserInfo::my.arenaPlayRankData;
  auto before = DataManager::TryGetArenaTierInfo(series.arenaStartPoint, series.arenaStartRank);
  auto now = play ? DataManager::TryGetArenaTierInfo(play->arenaScore, play->arenaRank) : nullptr;
  // An unknown tier at either end meets whichever grade condition is switched on. Otherwise going
  // from tier 3 to tier 2 is a rise.
  bool unknown = !before || !now;
  if (series.arenaGradeDownEndCondition && (unknown || now->tier > before->tier))
    return REPEAT_STOP_arenaGradeDownEndCondition;
  if (series.arenaGradeUpEndCondition && (unknown || now->tier < before->tier))
    return REPEAT_STOP_arenaGradeUpEndCondition;
  return REPEAT_ING;
}

}  // namespace ArenaSeries
