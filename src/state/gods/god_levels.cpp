/*
 * Turns a count of collected items or an amount of enhancement experience into a level, using the
 * table rows of a category. Both kinds share LevelBelow, but their thresholds mean different
 * things: a collection row says where its level begins, an enhancement row where its level ends.
 */
#include "state/gods/god_levels.hpp"

#include "core/managers.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace DataManager {

using CategoryRow = GodInventoryCategoryInfoScript;
using EnhanceRow = GodInventoryEnhanceInfoScript;

// The level of the top row from its threshold on; below, the first row above the value stands for the
// level before it, `back` levels down. Level 1 is the least.
template <class Rows, class Row, class T>
static std::int32_t LevelBelow(const Rows& rows, T Row::* threshold, T value, std::int32_t back) {
  // Values at or past the highest threshold are settled here, so the loop only sees those with
  // some row above them. It takes the first such row, so the rows must be in ascending order.
  if (auto top = Highest(threshold, rows); top && value >= (*top).*threshold) return top->level;
  for (auto& row : rows)
    if ((*row).*threshold > value) return std::max(1, row->level - back);
  return 1;
}

Ref<CategoryRow> GetGodInventoryGroupMaxLevel(GodInventoryCategory category) {
  return Highest(&CategoryRow::collectionCount, GetGodInventoryGroupInfo(category));
}
std::int32_t GetGodInventoryGroupLevel(GodInventoryCategory category, std::int32_t collected) {
  // With levels 1, 2 and 3 from 0, 10 and 20 items, 12 items stop at the row of 20, and one level
  // back gives 2.
  return LevelBelow(GetGodInventoryGroupInfo(category), &CategoryRow::collectionCount, collected, 1);
}
Ref<CategoryRow> GetGodInventoryCategoryInfo(GodInventoryCategory category, std::int32_t collected) {
  // Picks the highest level among the rows already reached. If even the lowest count is not
  // reached there is no row, while GetGodInventoryGroupLevel still says 1.
  return Highest(&CategoryRow::level, Tables().GodInventoryCategoryInfo.All(
                                          &CategoryRow::godInventoryCategory, category,
                                          [=](auto& row) { return row.collectionCount <= collected; }));
}
LevelProgress GetGodInventoryGroupLevelUpProgressCount(GodInventoryCategory category, std::int32_t level,
                                                       std::int32_t collected) {
  auto rowOf = [=](std::int32_t wanted) {
    return Tables().GodInventoryCategoryInfo.Find(&CategoryRow::godInventoryCategory, category,
                                                  [=](auto& row) { return row.level == wanted; });
  };
  constexpr int noNextLevel = 27220, haveOfNeeded = 2;
  // The level is taken as given and should fit the collected count; otherwise the fraction can
  // leave the range from 0 to 1.
  auto current = rowOf(level), next = rowOf(level + 1);
  if (!next) return {Managers::String().GetString(noNextLevel), 1};
  auto from = current ? current->collectionCount : 0;
  // Progress is counted from the current level's threshold. With rows at 10 and 20 and 13
  // collected, that is 3 of 10, or 0.3. Equal thresholds would divide by zero, so they count as
  // done.
  auto have = collected - from, needed = next->collectionCount - from;
  return {Format(Managers::String().GetString(haveOfNeeded), have, needed), needed ? float(have) / float(needed) : 1};
}

Ref<EnhanceRow> GetGodInventoryEnhanceInfo(GodInventoryCategory category, std::int32_t level) {
  return Tables().GodInventoryEnhanceInfo.Find(&EnhanceRow::godInventoryCategory, category,
                                               [=](auto& row) { return row.level == level; });
}
Ref<EnhanceRow> GetGodInventoryEnhanceInfoMaxLevel(GodInventoryCategory category) {
  return Highest(&EnhanceRow::enhanceExp, GetGodInventoryEnhanceInfo(category));
}
std::int32_t GetGodInventoryEnhanceInfoLevel(GodInventoryCategory category, std::int64_t exp) {
  // Nothing is subtracted here: with levels 1, 2 and 3 ending at 10, 20 and 30, 12 experience
  // stops at the row of 20, which is level 2.
  return LevelBelow(GetGodInventoryEnhanceInfo(category), &EnhanceRow::enhanceExp, exp, 0);
}

}  // namespace DataManager
