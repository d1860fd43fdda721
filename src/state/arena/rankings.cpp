/*
 * Turns a score or a place into the table row that it earns. Exact ranges are searched directly,
 * while thresholds are walked in order up to the first row that is out of reach, and the row
 * before it is taken. Those walks rely on the row order, which comes from the table itself except
 * where a function sorts first. What happens outside all rows differs: null, zero, the first row
 * or the last one.
 */
#include "state/arena/rankings.hpp"

#include "tables/sorted.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;

namespace DataManager {

// Arena -----------------------------------------------------------------------------------------

Ref<ArenaTierInfoScript> TryGetArenaTierInfo(std::int32_t score, std::int32_t place) {
  // A negative rank in a row waives the test of the place, so only the score decides there.
  auto fit = Tables().ArenaTierInfo.All(
      [&](auto& row) { return row.arenaScore <= score && (row.rank < 0 || row.rank <= place); });
  // Several rows can fit at once, and the lowest tier number among them wins. With no fitting row
  // this yields the end, hence the null below.
  auto first = std::min_element(fit.begin(), fit.end(), [](auto& a, auto& b) { return a->tier < b->tier; });
  return first == fit.end() ? nullptr : *first;
}
std::int32_t GetArenaTierGroupMaxCount(std::int32_t tierGroup) {
  return std::int32_t(Tables().ArenaTierInfo.All(&ArenaTierInfoScript::tierGroup, tierGroup).size());
}
std::int64_t GetWorldrankarenapoint(std::int32_t place, WorldRankArenaTier tier) {
  auto rows = Tables().Worldrankarenapoint.All(&WorldrankarenapointScript::rankTier, tier);
  // Widest range first, so that the walk below ends on the tightest one that still holds the
  // place. With ends 100, 10 and 1, place 5 passes 100 and 10, stops at 1 and earns the points of
  // 10. Place 200 stops at once and earns 0.
  std::stable_sort(rows.begin(), rows.end(), [](auto& a, auto& b) { return a->rankRangeEnd > b->rankRangeEnd; });
  auto reached = LastBefore(rows, [&](auto& row) { return row.rankRangeEnd < place; });
  return reached ? reached->arenaPoint : 0;
}

// Ranker war ------------------------------------------------------------------------------------

template <class Row>
static Ref<Row> Bracket(const Table<Row>& table, std::int32_t place) {
  // With starts 1, 2 and 11, place 5 gets the row that starts at 2. Place 0 lies before every
  // start, so the next line runs to the end and takes the last row.
  auto reached = LastBefore(table, [&](auto& row) { return row.rankRangeStart > place; });
  return reached ? reached : LastBefore(table, [](auto&) { return false; });
}
Ref<AdminWarDailyRewardScript> GetRankerWarDailyRewardScript(std::int32_t place) {
  return Bracket(Tables().AdminWarDailyReward, place);
}
Ref<AdminWarPointScript> GetRankerWarPointScript(std::int32_t place) { return Bracket(Tables().AdminWarPoint, place); }

// Score dungeons --------------------------------------------------------------------------------

Ref<BossScoreDailyRewardScript> GetBossScoreGetDayReward(std::int64_t score, std::int64_t phase,
                                                         BossScoreDungeonType boss) {
  // Both the phase and the damage must be reached, and the walk stops at the first row that fails
  // either. A score below all rows still gets the first one.
  return LastBeforeOrFirst(Tables().BossScoreDailyReward.All(&BossScoreDailyRewardScript::BossType, boss),
                           [&](auto& row) { return row.Phase > phase || row.TotalDamage > score; });
}
Ref<BossScoreRankingRewardScript> GetBossRankingWeekGetReward(std::int64_t rank) {
  return LastBeforeOrFirst(Tables().BossScoreRankingReward, [&](auto& row) { return row.rankStart > rank; });
}

// Other rankings --------------------------------------------------------------------------------

List<Ref<ArenaInfoScript>> GetArenaInfoScriptListByRank(WorldRankArenaTier tier, std::int32_t rank) {
  auto rowsOfTier = [=](auto fits) {
    return SortedBy(&ArenaInfoScript::startRank, Tables().ArenaInfo.All(&ArenaInfoScript::rankerwarType, tier, fits));
  };
  // An open-ended row can't match here, as no positive rank is at or below an end of -1. It is
  // only used when no closed range holds the rank.
  auto holding = rowsOfTier([=](auto& row) { return row.startRank <= rank && rank <= row.endRank; });
  // -1: down to the last place.
  return holding.empty() ? rowsOfTier([](auto& row) { return row.endRank == -1; }) : holding;
}
// Both ends belong to the range, and a rank outside all of them gives null.
Ref<RankingRewardScript> GetRankingStat(RankPageType type, std::int32_t rank) {
  return Tables().RankingReward.Find(
      [=](auto& row) { return row.rankingType == type && row.rankStart <= rank && rank <= row.rankEnd; });
}

}  // namespace DataManager
