/*
 * Checks how much of a resource the player holds and which stack a look-up by type returns. The
 * player's items and the tables are global, so each test begins with an empty player and puts in
 * the stacks it needs.
 */
#include "state/items/items.hpp"

#include <gtest/gtest.h>

#include "make.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/user_info.hpp"

using namespace ZKUserInfo;

static Ref<ItemData> Stack(std::int64_t uid, std::int64_t type, std::int64_t count, std::int64_t used = 0) {
  return Make<ItemData>(
      [&](auto& item) { item.ItemUID = uid, item.ItemType = type, item.ItemCount = count, item.UsedCount = used; });
}

TEST(Items, ResourcesAddUpWhatIsLeftOfEachStack) {
  my = {};
  // What is left of a stack is its count less what was used, and cash adds both kinds: 100 + 30 +
  // (20 - 5) = 145.
  my.Items = {Stack(1, 12'001'000, 100), Stack(2, 12'002'000, 30), Stack(3, 12'002'000, 20, 5),
              Stack(4, 1'001'000, 7, 3), Stack(5, 32'003'000, 9)};
  // Tickets have no stack. They are the constant less what all bosses used: 5 - 1 - 2 = 2.
  my.otherBossScoreInfo->otherBossScoreData->useTicketLastBoss = 1;
  my.otherBossScoreInfo->otherBossScoreData->useTicketTrialBoss3 = 2;
  Tables().ConstValue.Replace(List<Ref<ConstValueScript>>{Make<ConstValueScript>(
      [](auto& row) { row.type = Defines::ConstDefType::OtherBossScoreTicketMax, row.value = 5; })});
  auto substitute = [](std::int64_t type, std::int64_t first, std::int64_t second) {
    return Make<InsteadConsumeScript>(
        [&](auto& row) { row.itemType = type, row.consumeItemType1 = first, row.consumeItemType2 = second; });
  };
  // A substitute is worth the sum of what it stands for: 4 + 145 = 149.
  Tables().InsteadConsume.Replace(List<Ref<InsteadConsumeScript>>{
      substitute(32'001'000, 1'001'000, 12'001'000), substitute(32'002'000, 1'001'000, 32'001'000)});
  std::pair<std::int64_t, std::int64_t> held[] = {
      {12'001'000, 145}, {12'002'000, 145},  // either kind of cash is both
      {1'001'000, 4},    {1'002'000, 0},
      {32'001'000, 149}, {32'002'000, 0},  // a substitute for substitutes is worth nothing
      {32'003'000, 9},                     // one without a row is an item like others
      {15'023'000, 2},
  };
  for (auto [type, value] : held) EXPECT_EQ(GetResourceValue(type), value) << type;
  // Holding exactly the amount asked for is enough.
  EXPECT_TRUE(CompareResourceValue(1'001'000, 4));
  EXPECT_FALSE(CompareResourceValue(1'001'000, 5));
}

TEST(Items, AUsedUpStackIsPassedOverOnlyWhereItMatters) {
  my = {};
  // The first stack is used up, 3 of 3. One look-up skips it and the other returns it. The total,
  // 3 + 5 = 8, ignores use, which is counted apart as 3 + 1 = 4.
  my.Items = {Stack(1, 5, 3, 3), Stack(2, 5, 5, 1)};
  EXPECT_EQ(GetItemInfoByItemType(5)->ItemUID, 2);
  EXPECT_EQ(GetItemDataByItemType(5)->ItemUID, 1);
  EXPECT_EQ(GetItemTotalCount(5), 8);
  EXPECT_EQ(GetItemUseCount(5), 4);
  EXPECT_FALSE(GetItemInfo(3));
}
