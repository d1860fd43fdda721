#include "state/arena/rankings.hpp"

#include <cmath>

#include "model/rules/numbered.hpp"
#include "state/units/unit_stats.hpp"
#include "tables/constants.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;

namespace DataManager {

// Arena -----------------------------------------------------------------------------------------

Ref<ArenaTierInfoScript> TryGetArenaTierInfo(std::int32_t score, std::int32_t place) {
  auto fit = Tables().ArenaTierInfo.All(
      [&](auto& row) { return row.arenaScore <= score && (row.rank < 0 || row.rank <= place); });
  auto first = std::min_element(fit.begin(), fit.end(), [](auto& a, auto& b) { return a->tier < b->tier; });
  return first == fit.end() ? nullptr : *first;
}
std::int32_t GetArenaTierGroupMaxCount(std::int32_t tierGroup) {
  return std::int32_t(Tables().ArenaTierInfo.All(&ArenaTierInfoScript::tierGroup, tierGroup).size());
}
std::int64_t GetWorldrankarenapoint(std::int32_t place, WorldRankArenaTier tier) {
  auto rows = Tables().Worldrankarenapoint.All(&WorldrankarenapointScript::rankTier, tier);
  std::stable_sort(rows.begin(), rows.end(), [](auto& a, auto& b) { return a->rankRangeEnd > b->rankRangeEnd; });
  auto reached = LastBefore(rows, [&](auto& row) { return row.rankRangeEnd < place; });
  return reached ? reached->arenaPoint : 0;
}

// Ranker war ------------------------------------------------------------------------------------

template <class Row>
static Ref<Row> Bracket(const Table<Row>& table, std::int32_t place) {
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
  return LastBeforeOrFirst(Tables().BossScoreDailyReward.All(&BossScoreDailyRewardScript::BossType, boss),
                           [&](auto& row) { return row.Phase > phase || row.TotalDamage > score; });
}
Ref<BossScoreRankingRewardScript> GetBossRankingWeekGetReward(std::int64_t rank) {
  return LastBeforeOrFirst(Tables().BossScoreRankingReward, [&](auto& row) { return row.rankStart > rank; });
}

// Expeditions -----------------------------------------------------------------------------------

bool CheckAgitExpeditionRecomUnit(std::int32_t unitID, std::int32_t bonusGroup) {
  auto group = Tables().ExpeditionRecomUnitList.Find(&ExpeditionRecomUnitListScript::groupID, bonusGroup);
  if (!group) return false;
  static constexpr auto units = NUMBERED(ExpeditionRecomUnitListScript, unitID, 6);
  return std::any_of(units.begin(), units.end(), [&](auto field) { return (*group).*field == unitID; });
}
std::int64_t GetAgitExpeditionUnitPoint(const UnitData& unit, std::int32_t bonusGroup) {
  auto row =
      Tables().AgitExpeditionUnitPoint.Find(&AgitExpeditionUnitPointScript::unitRarity, GetUnitRarity(unit.UnitID));
  if (!row) return 0;
  std::int64_t points = row->basePoint;
  static constexpr auto steps = NUMBERED(AgitExpeditionUnitPointScript, awake, 6);
  for (int awake = 1; awake <= std::min(unit.awake, steps.size()); ++awake) points += steps.Get(*row, awake);
  if (!CheckAgitExpeditionRecomUnit(unit.UnitID, bonusGroup)) return points;
  // Halves to the even neighbour.
  return std::llrint(float(points * GetConstValue(ConstDefType::AgiExpeditionBonusPointRate)) * 0.01f);
}

}  // namespace DataManager
