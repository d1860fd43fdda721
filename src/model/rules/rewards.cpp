/*
 * Turns table rows, mails and recipes that spread their items over numbered columns into lists.
 * Where the number ends the column name, NUMBERED gives access by index; where it stands inside
 * the name, the columns are written out by hand. Either way the loops walk the columns in order
 * and leave out the unfilled ones, so a position in the result is not a column number. Mail goes
 * through GetRewardList first, and GetRewardItemDataList then makes items from what that returns.
 */
#include "model/rules/rewards.hpp"

#include "model/rules/numbered.hpp"
#include "model/rules/records.hpp"

namespace ExtendedHelper {
namespace {

// These four are read with the same index, so they must cover the same number of columns: type,
// count, enhance and awake of one number make one reward.
constexpr auto mailTypes = NUMBERED(PostData, itemType, 5);
constexpr auto mailCounts = NUMBERED(PostData, count, 5);
constexpr auto mailEnhances = NUMBERED(PostData, enhance, 5);
constexpr auto mailAwakes = NUMBERED(PostData, awake, 5);

using FloorColumns = std::pair<std::int64_t FOCRewardScript::*, std::int64_t FOCRewardScript::*>[5];
using Floor = FOCRewardScript;
// Each pair binds a type column to its count column, so a loop over the pairs cannot mix up the
// numbers. Both tables have the same type, which lets one Filled serve clear and treasure rewards.
constexpr FloorColumns clearColumns = {{&Floor::floor01Type, &Floor::floor01Count},
                                       {&Floor::floor02Type, &Floor::floor02Count},
                                       {&Floor::floor03Type, &Floor::floor03Count},
                                       {&Floor::floor04Type, &Floor::floor04Count},
                                       {&Floor::floor05Type, &Floor::floor05Count}};
constexpr FloorColumns treasureColumns = {{&Floor::treasure01Type, &Floor::treasure01Count},
                                          {&Floor::treasure02Type, &Floor::treasure02Count},
                                          {&Floor::treasure03Type, &Floor::treasure03Count},
                                          {&Floor::treasure04Type, &Floor::treasure04Count},
                                          {&Floor::treasure05Type, &Floor::treasure05Count}};
// A column counts as filled when its type is not zero, whatever its count. Types 5, 0, 7 give two
// rewards, the second of them from the third column.
std::vector<FloorReward> Filled(const Floor& floor, const FloorColumns& columns) {
  std::vector<FloorReward> rewards;
  for (auto [type, count] : columns)
    if (floor.*type) rewards.push_back({floor.*type, floor.*count});
  return rewards;
}

using Recipe = ItemCraftScript;
// Type and cost are matched by position alone, so both lists must keep the same order and length.
constexpr Numbered materialTypes{&Recipe::material1Type, &Recipe::material2Type, &Recipe::material3Type,
                                 &Recipe::material4Type, &Recipe::material5Type, &Recipe::material6Type};
constexpr Numbered materialCosts{&Recipe::cost1Count, &Recipe::cost2Count, &Recipe::cost3Count,
                                 &Recipe::cost4Count, &Recipe::cost5Count, &Recipe::cost6Count};

}  // namespace

List<Ref<ItemData>> ItemsOf(std::initializer_list<std::pair<std::int64_t, std::int64_t>> typesAndCounts) {
  auto items = List<Ref<ItemData>>::Empty();
  // Only the type decides: a pair with type 0 or below is left out, while a count of 0 with a
  // valid type still makes an entry.
  for (auto [type, count] : typesAndCounts) if (type > 0) items.push_back(ItemOf(type, count));
  return items;
}

// Tables number their columns at the end of the name,
template <class Row, class Type, class Count, std::size_t N>
static List<Ref<ItemData>> Filled(const Row& row, Numbered<Row, Type, N> types, Numbered<Row, Count, N> counts) {
  auto items = List<Ref<ItemData>>::Empty();
  // Columns count from 1. Both accessors share N, so a row whose types and counts differ in number
  // does not compile. The count is read only for a column that has a type above 0.
  for (int n = 1; n <= types.size(); ++n)
    if (auto type = types.Get(row, n); type > 0) items.push_back(ItemOf(type, counts.Get(row, n)));
  return items;
}
// Writes one RewardsOf overload for a row type. `type` and `count` are the column names without
// their number, and `columns` says how many there are; a table that gains a column needs its
// number raised here, or the new one is not read.
#define GIVES(Row, type, count, columns)          \
  List<Ref<ItemData>> RewardsOf(const Row& row) { \
    return Filled(row, NUMBERED(Row, type, columns), NUMBERED(Row, count, columns)); \
  }
GIVES(AFKTraningFloorScript, floorClearRewardItemType, floorClearRewardItemCount, 3)
GIVES(BossScoreDailyRewardScript, rewardIteamType, rewardItemCount, 3)
GIVES(BossScoreRankingRewardScript, rewardIteamType, rewardItemCount, 2)
GIVES(DataWorldReward, itemType, itemCount, 4)
GIVES(EventBingoLineRewardScript, rewardType, rewardCount, 2)
GIVES(EventCommunityRewardScript, rewardType, rewardValue, 3)
GIVES(EventQuizPuzzleScript, rewardItemType, rewardItemCount, 2)
GIVES(EventScoreDungeonRewardScript, rewardItemType, rewardItemCount, 3)
GIVES(GuildDungeonRankingRewardScript, rewardIteamType, rewardItemCount, 3)
GIVES(OtherBossTrialRewardScript, itemType, itemCount, 5)
GIVES(WorldBossRankingRewardScript, rewardIteamType, rewardItemCount, 5)
GIVES(WorldBossScoreRewardScript, rewardIteamType, rewardItemCount, 2)
GIVES(WorldBossSectionRewardScript, rewardItemType, rewardItemCount, 3)
GIVES(WorldrankarenaScript, rewardType, rewardCount, 4)
#undef GIVES

// or in its middle.
List<Ref<ItemData>> RewardsOf(const AdminWarAchieveRewardScript& row) {
  // ItemsOf takes type and count as the same integer type, so a swapped pair would still compile;
  // the type has to come first.
  return ItemsOf({{row.achieve1RewardType, row.achieve1RewardCount}, {row.achieve2RewardType, row.achieve2RewardCount},
                  {row.achieve3RewardType, row.achieve3RewardCount}});
}
List<Ref<ItemData>> RewardsOf(const AdminWarDailyRewardScript& row) {
  return ItemsOf({{row.daily1RewardType, row.daily1RewardCount}, {row.daily2RewardType, row.daily2RewardCount},
                  {row.daily3RewardType, row.daily3RewardCount}, {row.daily4RewardType, row.daily4RewardCount}});
}
List<Ref<ItemData>> RewardsOf(const AdminWarWeeklyRewardScript& row) {
  return ItemsOf({{row.weekly1RewardType, row.weekly1RewardCount}, {row.weekly2RewardType, row.weekly2RewardCount},
                  {row.weekly3RewardType, row.weekly3RewardCount}});
}
List<Ref<ItemData>> RewardsOf(const EventClawMachineCompleteScript& row) {
  return ItemsOf({{row.reward1Type, row.reward1Count}, {row.reward2Type, row.reward2Count}});
}
List<Ref<ItemData>> RewardsOf(const MonthlyMembershipPkScript& row) {
  return ItemsOf({{row.dailyReward1Type, row.dailyReward1Value}, {row.dailyReward2Type, row.dailyReward2Value},
                  {row.dailyReward3Type, row.dailyReward3Value}});
}
// A template, because the three wave tables are separate types that share these column names. The
// first pair has no number, and the others carry it at the end for the type but in the middle for
// the value, so rewardType2 belongs to reward2Value.
static List<Ref<ItemData>> RewardsOfWave(const auto& row) {
  return ItemsOf({{row.rewardType, row.rewardValue}, {row.rewardType2, row.reward2Value},
                  {row.rewardType3, row.reward3Value}, {row.rewardType4, row.reward4Value}});
}
List<Ref<ItemData>> RewardsOf(const RegionFloorWaveFirstRewardScript& row) { return RewardsOfWave(row); }
List<Ref<ItemData>> RewardsOf(const RegionFloorWaveRewardScript& row) { return RewardsOfWave(row); }
List<Ref<ItemData>> RewardsOf(const SeasonWaveRewardScript& row) { return RewardsOfWave(row); }

std::vector<MailReward> GetRewardList(const PostData& mail) {
  std::vector<MailReward> rewards;
  // Here the count decides, not the type: counts 3, 0, 2 give two rewards, from columns 1 and 3.
  // The type is handed on as it stands.
  for (int n = 1; n <= mailCounts.size(); ++n)
    if (auto count = mailCounts.Get(mail, n))
      rewards.push_back({mailTypes.Get(mail, n), count, mailEnhances.Get(mail, n), mailAwakes.Get(mail, n)});
  return rewards;
}
List<Ref<ItemData>> GetRewardItemDataList(const PostData& mail, std::int64_t accountID) {
  auto items = List<Ref<ItemData>>::Empty();
  for (auto& reward : GetRewardList(mail)) {
    auto item = New<ItemData>();
    item->AccountID = accountID;
    // Every item gets the same -1, so the UID cannot tell these items apart or find one of them in
    // a list.
    item->ItemUID = -1;
    item->ItemType = reward.itemType;
    item->ItemCount = reward.count;
    item->enhance = reward.enhance;
    item->awake = reward.awake;
    items.push_back(item);
  }
  return items;
}
// Items keep the order of the mails and are not merged: two mails with the same item type give two
// entries. The mails must not be null.
List<Ref<ItemData>> GetRewardItemDataList(const List<Ref<PostData>>& mails, std::int64_t accountID) {
  auto all = List<Ref<ItemData>>::Empty();
  for (auto& mail : mails)
    for (auto& item : GetRewardItemDataList(*mail, accountID)) all.push_back(item);
  return all;
}

// Entries can be compared with ==, but both lists have the same type, so nothing in a result tells
// clear from treasure rewards.
std::vector<FloorReward> ClearRewardList(const FOCRewardScript& floor) { return Filled(floor, clearColumns); }
std::vector<FloorReward> TreasureRewardList(const FOCRewardScript& floor) { return Filled(floor, treasureColumns); }

Ref<ItemData> GetResultItem(const ItemCraftScript& recipe) { return ItemOf(recipe.resultType, recipe.resultCount); }
List<Ref<ItemData>> GetMaterialList(const ItemCraftScript& recipe) {
  auto items = List<Ref<ItemData>>::Empty();
  for (int n = 1; n <= materialTypes.size(); ++n)
    if (auto type = materialTypes.Get(recipe, n)) {
      auto item = New<ItemData>();
      item->ItemType = type;
      // The cost goes into UsedCount while ItemCount stays as New made it, unlike the result item
      // above, whose number is in ItemCount. Code that handles both must read the right field.
      item->UsedCount = materialCosts.Get(recipe, n);
      items.push_back(item);
    }
  return items;
}

}  // namespace ExtendedHelper
