/*
 * Fills a few rows of the god inventory and god water tables from text and checks the levels,
 * stats and counts looked up from them. The tables, the player's state `my` and the clock are
 * shared by the steps of a test, so later expectations rest on rows and events set further up. The
 * last test skips the tables and works on the player's own inventory record, where cleared items
 * are kept as bits.
 */
#include "player.hpp"
#include "state/gods/god_groups.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/gods/god_levels.hpp"
#include "state/gods/god_water.hpp"
#include "state/units/account_stats.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using namespace DataManager;

TEST_F(PlayerTest, GodInventoryLevelsAreReachedByCountAndExperience) {
  constexpr auto category = GodInventoryCategory(1);
  // A level is reached at its collectionCount exactly: 9 is still level 1, 10 is level 2, 29 stays
  // there and 30 gives level 3. Counts past the last row keep the last level.
  Fill(Tables().GodInventoryCategoryInfo,
       "godInventoryCategory level collectionCount\n 1 1 0\n 1 2 10\n 1 3 30\n 2 9 1");
  // Here the number marks where a level ends, not where it begins: 150 is past the 100 of level 1
  // and gives 2, and 300 still gives 2 because no higher row follows.
  Fill(Tables().GodInventoryEnhanceInfo, "godInventoryCategory level enhanceExp\n 1 1 100\n 1 2 300");
  for (auto [count, level] : {std::pair{9, 1}, {10, 2}, {29, 2}, {30, 3}, {99, 3}}) {
    EXPECT_EQ(GetGodInventoryGroupLevel(category, count), level) << count;
    EXPECT_EQ(GetGodInventoryCategoryInfo(category, count)->level, level) << count;
  }
  for (auto [exp, level] : {std::pair{50, 1}, {150, 2}, {300, 2}})
    EXPECT_EQ(GetGodInventoryEnhanceInfoLevel(category, exp), level) << exp;
  // A category without rows counts as level 1, not 0.
  EXPECT_EQ(GetGodInventoryGroupLevel(GodInventoryCategory(3), 5), 1);
  // Progress runs between two thresholds: (20 - 10) / (30 - 10) = 0.5. Level 3 has no next row, so
  // another text takes the place of the numbers.
  auto progress = GetGodInventoryGroupLevelUpProgressCount(category, 2, 20);
  EXPECT_EQ(progress.percent, 0.5f);
  EXPECT_EQ(progress.text, "2 10");
  EXPECT_EQ(GetGodInventoryGroupLevelUpProgressCount(category, 3, 40).text, "27220 {0}");

  // The stat is found in two steps: type and slot give statType 5, then statType and level give
  // 70. Slot 2 fails at the first step, and its value is 0.
  Fill(Tables().GodWaterSlotStat, "enhanceType slot statType\n 2 1 5");
  Fill(Tables().GodWaterLevelStat, "statType level statVal\n 5 3 70");
  EXPECT_EQ(GetGodWaterStat(GodWarterEnhanceType::Revavovez, 1, 3), std::pair(EStatType::DEF, std::int64_t(70)));
  EXPECT_EQ(GetGodWaterStat(GodWarterEnhanceType::Revavovez, 2, 3).second, 0);
}

TEST_F(PlayerTest, GodInventoryAsksForItems) {
  // The awake value has to match a row: 3 fits the first one, while 4 fits none although it is
  // higher than both, and -1 says that no group asks for the item.
  Fill(Tables().GodInventoryItem, "godInventoryID index itemType awake\n 37 1 101 3\n 37 2 101 2");
  Fill(Tables().GodInventoryEventItem, "godInventoryEventID index itemType awake\n 5 1 102 0");
  Fill(Tables().GodInventoryEventInfo, "godInventoryEventID reward1statType\n 5 4");
  EXPECT_EQ(GetRemainCollectionGroupCountByItem(*Item(101, 0, 3)), 1);
  EXPECT_EQ(GetRemainCollectionGroupCountByItem(*Item(101, 0, 4)), -1);
  EXPECT_EQ(GetRemainCollectionGroupCountByItem(*Item(102)), -1);  // its event is closed
  ZKUserInfo::my.userTimeEventList = {Make<UserTimeEvent>([](auto& event) {
    event.eventType = TimeEventType::GodsInventory, event.eventSubID = 5, event.startTime = now,
    event.endTime = now + TimeSpan::Hours(1);
  })};
  EXPECT_EQ(GetRemainCollectionGroupCountByItem(*Item(102)), 1);
  EXPECT_EQ(TryGetGodInventoryCategoryStat(Define::EGOD_INVENTORY_TAB::Event).size(), 1u);
  // The event stays in the list; only the clock moves past its endTime, and that alone takes its
  // stats away.
  Clock::SetUtc(now + TimeSpan::Hours(2));
  EXPECT_TRUE(TryGetGodInventoryCategoryStat(Define::EGOD_INVENTORY_TAB::Event).empty());

  Fill(Tables().GodInventoryInfo,
       "godInventoryID godInventoryCategory reward1statType reward1statVal\n 37 1 1 10\n 38 1 1 5");
  Fill(Tables().GodInventoryCategoryInfo,
       "godInventoryCategory level collectionCount reward1statType reward1statVal\n 1 1 0 5 3\n 1 2 2 5 9");
  // Record 3 holds the groups 30 to 39, so collectionVal8 belongs to group 37. Its value 3 sets
  // the bits of both items and earns the 10. One finished group is below the 2 that category level
  // 2 needs, so level 1 adds 3.
  auto progress = Make<GodInventoryData>(
      [](auto& data) { data.index = 3, data.collectionVal8 = 3, data.collectionVal9 = 0; });
  List<Ref<AccountStatData>> stats;
  AccountStats::GetGodInventoryStat({progress}, stats);
  EXPECT_EQ(Column(stats, &AccountStatData::totalVal), (std::vector<std::int64_t>{10, 3}));
}

TEST_F(PlayerTest, TheGodInventoryKeepsTenGroupsInOneRecord) {
  auto& inventory = *my.godInventoryInfo;
  // The id splits into record and field: 123 is record 12 and, for its last digit 3,
  // collectionVal4. Bits count from position 1, so 0b101 clears 1 and 3.
  inventory.SetGodInventoryData(
      Make<GodInventoryData>([](auto& data) { data.index = 12, data.collectionVal4 = 0b101; }));
  auto cleared = [&](int id, int position) {
    return inventory.CheckClearedCollectionItem(GodInventoryType::Normal, id, position);
  };
  EXPECT_TRUE(cleared(123, 1) && cleared(123, 3));
  EXPECT_FALSE(cleared(123, 2) || cleared(122, 1) || cleared(133, 1));
  // Starts at -1 so that the 0 below can only come from the call.
  int count = -1;
  EXPECT_TRUE(
      inventory.CheckClearedCollectionGroup(GodInventoryType::Normal, 5, count));  // a group without items
  EXPECT_EQ(count, 0);
  // The second call shows that the filters are built anew and not appended to.
  inventory.InitFilterData();
  inventory.InitFilterData();
  EXPECT_EQ(inventory.GodInventoryFilterList.size(), 5u);
  EXPECT_EQ(inventory.GetFilterData(Define::EGOD_INVENTORY_TAB::Event)->filterList.size(), 10u);

  auto item = [](std::int64_t uid, int enhance, ItemBindType bind = ItemBindType::None) {
    return Make<ItemData>([&](auto& data) { data.ItemUID = uid, data.enhance = enhance, data.bindType = bind; });
  };
  my.forgeData = {
      Make<EquipmentForgeData>([](auto& forge) { forge.equipItemUID = 2, forge.statType1 = EStatType::ATK; })};
  // Bound items come first, then untouched ones, then those with a forged stat, and enhanced ones
  // last.
  EXPECT_EQ(Values(inventory.SortItemPriority({item(1, 5), item(2, 0), item(3, 0), item(4, 0, ItemBindType::Bind)}),
                   &ItemData::ItemUID),
            (std::vector<std::int64_t>{4, 3, 2, 1}));
}
