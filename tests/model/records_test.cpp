/*
 * Checks how data records are copied, compared, summed and named, and how results are derived from
 * a ResultData. The record tests work on single items through free functions such as CopyInstance,
 * CompareKey and AddCounts. The result tests fill a ResultData with changed items and units, pass
 * it to NewGachaItemInfoGroup or GetRewardItems, and read the lists that come back. Each test
 * builds its own records, so their order doesn't matter.
 */
#include <gtest/gtest.h>

#include "model/operations.hpp"
#include "model/results.hpp"

namespace {

TEST(Records, CopiesShareWhatTheyReferTo) {
  auto original = New<ResultData>();
  EXPECT_FALSE(original->changeItems.Present());
  // The list starts out absent, which Present() tells apart from the empty list assigned here.
  original->changeItems = List<Ref<ChangeItemData>>::Empty();
  auto copy = CopyInstance(*original);
  copy->changeItems.push_back(New<ChangeItemData>());
  EXPECT_EQ(original->changeItems.size(), 1u);
  // This only lets go of the copy's reference; the shared list keeps its one entry for the
  // original.
  copy->changeItems = {};
  EXPECT_EQ(original->changeItems.size(), 1u);
  // The first argument is the target, so the copy's absent list replaces the original's.
  CopyData(*original, *copy);
  EXPECT_FALSE(original->changeItems.Present());
}

// An ItemData is matched by AccountID, ItemUID and bindType, so a different ItemCount changes
// nothing. HasKey takes the parts in that order, and a key with a part left out doesn't match.
TEST(Records, AreToldApartByTheirKeyAlone) {
  auto item = New<ItemData>();
  item->AccountID = 1;
  item->ItemUID = 2;
  auto other = CopyInstance(*item);
  other->ItemCount = 9;
  EXPECT_TRUE(CompareKey(*item, *other));
  EXPECT_TRUE(HasKey(*item, 1, 2, Defines::ItemBindType::None));
  EXPECT_FALSE(HasKey(*item, 1, 2, Defines::ItemBindType::Bind));
  EXPECT_FALSE(HasKey(*item, 1, 2));
  other->bindType = Defines::ItemBindType::Bind;
  EXPECT_FALSE(CompareKey(*item, *other));
  EXPECT_FALSE(CompareKey(ResultData(), ResultData()));  // has none

  CashPurchaseLocker absent, empty;
  EXPECT_TRUE(CompareKey(absent, empty));
  empty.orderId = "";
  EXPECT_FALSE(CompareKey(absent, empty));
  EXPECT_TRUE(HasKey(empty, 0, ""));
}

TEST(Records, ChangesAddUpTheirCounts) {
  auto item = New<ItemData>();
  item->ItemUID = 4;
  item->ItemCount = 5;
  item->enhance = 3;
  item->lockItem = true;
  // The new record takes over the key and the lock but starts counting at zero, so adding 5 and 3
  // twice ends at 10 and 6.
  auto total = CreateAdd(*item);
  EXPECT_TRUE(CompareKey(*item, *total) && total->lockItem);
  EXPECT_EQ(total->ItemCount, 0);
  AddCounts(*total, *item);
  AddCounts(*total, *item);
  EXPECT_EQ(total->ItemCount, 10);
  EXPECT_EQ(total->enhance, 6);
}

TEST(Records, EnumerationsKnowTheirNames) {
  Defines::ItemBindType bind{};
  EXPECT_TRUE(EnumFromName("Bind", bind));
  EXPECT_EQ(bind, Defines::ItemBindType::Bind);
  EXPECT_EQ(EnumName(bind), "Bind");
  EXPECT_EQ(EnumName(Defines::ItemBindType(99)), "");
  EXPECT_FALSE(EnumFromName("Bound", bind));
}

Ref<GachaResultData> Drawn(std::int64_t itemType) {
  auto result = New<GachaResultData>();
  result->gachaResult = New<ItemData>();
  result->gachaResult->ItemType = itemType;
  return result;
}
Ref<ChangeItemData> Change(std::int64_t itemType, std::int64_t used = 0) {
  auto change = New<ChangeItemData>();
  change->changeData = New<ItemData>();
  change->changeData->ItemType = itemType;
  change->changeData->UsedCount = used;
  return change;
}

// The first Sword and the first Unit are new. The Potion is among the changes but is neither unit
// nor equipment, and OldSword isn't among them.
TEST(Results, OnlyTheFirstOfABroughtUnitOrEquipmentIsNew) {
  // The unit number carries UnitID 17 in its thousands, which is how a draw finds its changed
  // unit.
  constexpr std::int64_t Sword = 3'001'005, Unit = 4'017'000, Potion = 6'001'000, OldSword = 3'001'006;
  auto changes = New<ResultData>();
  changes->changeItems = {Change(Sword), Change(Potion)};
  auto unit = New<ChangeUnitData>();
  unit->changeData = New<UnitData>();
  unit->changeData->UnitID = 17;
  changes->changeUnits = {unit};
  List<Ref<GachaResultData>> draws{Drawn(Sword),  Drawn(Unit),     Drawn(Unit),
                                   Drawn(Potion), Drawn(OldSword), Drawn(Sword)};

  auto group = NewGachaItemInfoGroup(changes, draws);
  std::string news;
  for (auto& entry : group->listGachaItemInfo) {
    news += entry->isNew ? 'n' : '-';
    EXPECT_TRUE(entry->ancientHidedValue >= 0 && entry->ancientHidedValue <= 98);
  }
  EXPECT_EQ(news, "nn----");
  EXPECT_FALSE(NewGachaItemInfoGroup({}, draws)->listGachaItemInfo[0]->isNew);
}

TEST(Results, APurchaseLeavesOutWhatItCost) {
  auto changes = New<ResultData>();
  changes->changeItems = {Change(1, 5), Change(2)};
  auto rewards = GetRewardItems(*NewShopBuyData({}, changes));
  ASSERT_EQ(rewards.size(), 1u);
  EXPECT_EQ(rewards[0]->ItemType, 2);
}

// A val of 0 never counts; class -1, region 0 and unit 0 leave that condition open. Class 203
// answers to 3 but not to 2.
TEST(Results, ConditionalStatsCountByRegionClassAndUnit) {
  UnitInfoScript unit;
  unit.unitID = 7;
  unit.classType = Defines::EUNIT_CLASS_TYPE(203);
  struct { std::int64_t val; int unitClass, region, unitID; bool counts; } cases[] = {
      {0, -1, 0, 0, false}, {1, -1, 0, 0, true}, {1, 3, 0, 0, true}, {1, 2, 0, 0, false},
      {1, -1, 2, 0, true},  {1, -1, 1, 0, false}, {1, -1, 0, 7, true}, {1, -1, 0, 8, false}};
  for (auto& one : cases) {
    ConditionStatData stat({}, one.val, Defines::EUNIT_CLASS_TYPE(one.unitClass), Defines::UnitRegionType(one.region),
                           one.unitID);
    EXPECT_EQ(CheckUnit(stat, unit, Defines::UnitRegionType(2)), one.counts)
        << one.val << one.unitClass << one.region << one.unitID;
  }
}

}  // namespace
