/*
 * Checks what the tables say about equipment and other items: limits, stats, random lines, boxes
 * and places to find them. Tests fill small tables and also ask for rows or items that aren't
 * there, to fix the fallback, which is 0, -1, null or an empty list depending on the query. The
 * lists of random stats are built by a Set call that has to come after Fill and before the
 * getters. Some queries also look at the items the player owns or at server events.
 */
#include "../state/make.hpp"
#include "../state/recorders.hpp"
#include "fill.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/ignition.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/equipment/random_stats.hpp"
#include "state/items/boxes.hpp"
#include "state/items/item_drops.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/unit_stats.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using namespace DataManager;

namespace {

struct ItemQueries : PlayerTest {
  ItemQueries() { indexes = {}; }
  static Ref<ItemData> Item(std::int64_t itemType, int enhance = 0, int awake = 0) {
    return Make<ItemData>([=](auto& item) {
      item.ItemType = itemType, item.ItemCount = 1, item.enhance = enhance, item.awake = awake;
    });
  }
  // An item can yield several entries for one stat, such as 100 from the base and 50 from
  // enhancing for LIFE, so they have to be added up.
  static std::int32_t SumOf(const List<Ref<StatData>>& stats, EStatType stat) {
    std::int32_t sum = 0;
    for (auto& entry : stats)
      if (entry->stat == stat) sum += entry->val;
    return sum;
  }
};

}  // namespace

TEST_F(ItemQueries, CatalogueAndConstants) {
  Fill(Tables().ConstValue, "type value\n 7 100\n 7 200\n 96 1000");
  EXPECT_EQ(GetConstValue(ConstDefType::UnitMaxLevel), 100);  // the first row counts
  EXPECT_EQ(GetConstValue(ConstDefType::MaxFriends), 0);
  Fill(Tables().ItemInfo, R"(
    ItemType  nameID  rarity  itemTier  setID
    3002001   11      4       1         7
    6034001   12      5       0         7
    3003002   13      5       1         7
    3002002   14      5       2         7)");
  // A slot and a rarity further, not the material nor the armour.
  EXPECT_EQ(GetOvercomeEquipItem(3002001), 3002002);
  // No row lies beyond 3002002 in this set, and 0 says so.
  EXPECT_EQ(GetOvercomeEquipItem(3002002), 0);
  EXPECT_EQ(GetItemRarityEnum(3002009), ItemRarity::None);
  EXPECT_EQ(GetRarityTier(Item(3002002)), (RarityTier{ItemRarity::Legend, ItemTier::Tier2}));
  EXPECT_EQ(GetRarityTier({}), RarityTier());

  Fill(Tables().EquipfixEnhanceInfo, "materialItemType fixLevel\n 6034001 5\n 3002001 9");
  EXPECT_EQ(TryGetFixEnhanceInfo(*Item(6034001))->fixLevel, 5);
  EXPECT_FALSE(TryGetFixEnhanceInfo(*Item(3002001)));  // no such material, whatever the table says

  // Constant 96, still 1000 from the first Fill, is the tax at which the full tarnvelTaxMax is
  // paid. Below it the share is cut to a whole number, 999 * 5 / 1000 = 4.995 giving 4; above it
  // the share stays at 5.
  Fill(Tables().AdminWarRankingInfo, "ranking tarnvelTaxMax rewardItemType\n 1 5 1001000");
  for (auto [tax, share] : {std::pair{0, 0}, {999, 4}, {1000, 5}, {2000, 5}})
    EXPECT_EQ(GetCurrentRankerWarRewardDatas(tax)[0]->Tarnvel->ItemCount, share) << tax;
}

TEST_F(ItemQueries, LimitsOfEquipment) {
  // Constants 48, 166 and 256 hold the limits of weapons and armour by tier, 148 that of
  // accessories and 215 that of artifacts. A high tier helps a Legend but not a Hero, which stays
  // at 20 even with Tier3. Ancient accessories and an unknown group get 0.
  Fill(Tables().ConstValue, "type value\n 48 20\n 166 25\n 256 30\n 148 12\n 215 15");
  using Group = ItemEquipGroupType;
  struct Case {
    Group group;
    ItemRarity rarity;
    ItemTier tier;
    int most;
  };
  for (auto& [group, rarity, tier, most] : {Case{Group::EquipWeapon, ItemRarity::Legend, ItemTier::Tier1, 20},
                                            Case{Group::EquipArmor, ItemRarity::Legend, ItemTier::Tier2, 25},
                                            Case{Group::EquipWeapon, ItemRarity::Legend, ItemTier::Tier3, 30},
                                            Case{Group::EquipWeapon, ItemRarity::Hero, ItemTier::Tier3, 20},
                                            Case{Group::Accessory, ItemRarity::Hero, ItemTier::None, 12},
                                            Case{Group::Accessory, ItemRarity::Ancient, ItemTier::None, 0},
                                            Case{Group::Artifact, ItemRarity::Rare, ItemTier::None, 15},
                                            Case{Group::None, ItemRarity::Legend, ItemTier::Tier2, 0}})
    EXPECT_EQ(GetEquipMaxEnhance(group, {rarity, tier}), most) << int(group) << int(rarity) << int(tier);

  Fill(Tables().ItemInfo, "ItemType rarity\n 3002001 4");
  // A row gives the enhance level needed to leave its awake step: 5 for step 0 and 10 for step 1.
  // The row for step 2 is of rarity 5 and doesn't serve this item of rarity 4.
  Fill(Tables().EquipAwakeInfo, "awake enhanceCondition equipGroup rarity\n 0 5 2 4\n 1 10 2 4\n 2 15 2 5");
  EXPECT_FALSE(IsAbleToAwake(Item(3002001, 4, 0)));
  EXPECT_TRUE(IsAbleToAwake(Item(3002001, 5, 0)));
  EXPECT_FALSE(IsAbleToAwake(Item(3002001, 9, 1)));
  EXPECT_FALSE(IsAbleToAwake(Item(3002001, 99, 2)));  // two steps are all
  EXPECT_TRUE(IsMaxEquipAwake(Item(3002001, 0, 2)));
  EXPECT_FALSE(IsMaxEquipAwake(Item(3009999, 0, 2)));

  Fill(Tables().ItemInfo, "ItemType rarity\n 3002001 4\n 3002002 4\n 6001001 2\n 6001002 5");
  Fill(Tables().EquipDecompRatioReward,
       "equipGroup equipRarity rewardType rewardCount\n 2 4 6001001 3\n 2 4 6001002 1\n 2 4 6001001 9");
  // Both items match the same three rows, yet a reward type appears once and keeps the count of
  // its first row, 3, rather than 9 or a sum.
  auto possible = GetDecompositionRatioResultItem({Item(3002001), Item(3002002)});
  // The rarest first.
  EXPECT_EQ(Column(possible, &ItemData::ItemType), (std::vector<std::int64_t>{6001002, 6001001}));
  EXPECT_EQ(possible[1]->ItemCount, 3);
}

TEST_F(ItemQueries, StatsOfEquipment) {
  Fill(Tables().ItemInfo, "ItemType rarity itemTier\n 3002001 3 3");
  Fill(Tables().EquipMainStat, "itemType statType value\n 3002001 4 100");
  // The bonus is found by stat, group and enhance level, and the item's rarity picks the column.
  // Group 2 at level 7 with rarity 3 gives 50, so LIFE is 100 + 50 = 150.
  Fill(Tables().EquipMainAddStat,
       "statType equipgroupType enhance rarity3Val rarity4Val\n 4 1 7 1 1\n 4 2 7 50 60");
  Fill(Tables().EquipSubStat,
       "equipID statType value unitOnly\n 3002001 1 10 0\n 3002001 68 777 0\n 3002001 5 10 1\n 3002001 7 10 "
       "0");
  // Bonuses are looked up by rarity, tier and stat. Stat 1 has no row of tier 3, and tier 2 is
  // tried before tier 1, so 5 is added and not 6. Stat 7 has a row of rarity 4 alone, so its line
  // is left out altogether, base value included.
  Fill(Tables().EquipSubAddStat, R"(
    rarity  itemTier  equipgroupType  statType  statAddValAwake2
    3       2         2               1         5
    3       1         2               1         6
    3       3         2               5         7
    4       3         2               7         8)");
  EXPECT_EQ(GetItemBaseStat(*Item(3002001, 7)), (StatLines{{EStatType::LIFE, 100}, {EStatType::LIFE, 50}}));
  EXPECT_EQ(CalculateAndGetItemBaseStat(*Item(3002001), 7)->value, 150);
  EXPECT_FALSE(CalculateAndGetItemBaseStat(*Item(3002009), 7));

  std::vector<OptionLine> lines;
  GetItemOptionStat(3002001, ItemRarity::Rare, ItemTier::Tier3, 2, lines);
  EXPECT_EQ(lines.size(), 1u);  // of an item that the player lacks, the passive skill only
  ZKUserInfo::my.Items = {Item(3002001)};
  lines.clear();
  GetItemOptionStat(3002001, ItemRarity::Rare, ItemTier::Tier3, 2, lines);
  ASSERT_EQ(lines.size(), 3u);        // none for the stat without a row of that rarity
  EXPECT_EQ(lines[0].value, 10 + 5);  // the first lower tier, for there is no third one
  EXPECT_EQ(lines[1].value, 777);     // a skill grows with nothing
  EXPECT_EQ(lines[2], (OptionLine{{EStatType::DEF, 17}, 1}));

  List<Ref<StatData>> foreign, own;
  // The two calls differ in the last argument alone. The DEF line is unitOnly and counts when that
  // argument equals the unit before it, 1001, giving 10 + 7 = 17. LIFE counts without such a
  // match.
  GetEquipStat(foreign, *Item(3002001, 7, 2), 1001, 0);
  GetEquipStat(own, *Item(3002001, 7, 2), 1001, 1001);
  EXPECT_EQ(SumOf(foreign, EStatType::LIFE), 150);
  EXPECT_EQ(SumOf(foreign, EStatType::DEF), 0);  // bound to another unit
  EXPECT_EQ(SumOf(own, EStatType::DEF), 17);
}

TEST_F(ItemQueries, RandomStatsHaveOneLineForEachRange) {
  // Both bounds are multiplied by multiflyStatValue, so grade 4 spans 5 * 3 = 15 to 8 * 3 = 24.
  // The two ATK rows merge into one line from 10 to 24, and LIFE has a line of its own.
  Fill(Tables().EquipForgeRandStat, R"(
    equipGroup  statIndex  statType  statValueGrade  statValueMin  statValueMax  multiflyStatValue
    1           1          1         3               10            20            1
    1           1          1         4               5             8             3
    1           2          4         5               5             5             10)");
  SetForgeRandStatOrderList();
  auto lines = GetForgeRandStatOrderListByGroup(ItemEquipGroupType::EquipWeapon);
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_EQ(lines[0]->statValueMin, 10);
  EXPECT_EQ(lines[0]->statValueMax, 24);
  // The lower bound belongs to a grade, the upper one doesn't: 20 has left grade 3, and 24 has no
  // grade. 19 fits grades 3 and 4, and the first row wins. A range of a single value, such as 50,
  // holds just that value.
  for (auto [stat, value, grade] : {std::tuple{EStatType::ATK, 19, 3},
                                    {EStatType::ATK, 20, 4},
                                    {EStatType::ATK, 24, -1},
                                    {EStatType::LIFE, 50, 5},
                                    {EStatType::LIFE, 51, -1}})
    EXPECT_EQ(GetEquipForgeStatGrade(ItemEquipGroupType::EquipWeapon, stat, value), grade) << value;

  // A repeated pair of stat and value is dropped, so the second 5 vanishes. statValueMax is 9 for
  // both entries of stat 1, and the lone 7 is its own maximum.
  Fill(Tables().EquipArtifactRandStat, "statIndex statType statValue\n 1 1 5\n 1 1 9\n 1 5 7\n 1 1 5");
  SetArtifactRandStatOrderList();
  auto& values = GetArtifactRandStatOrderList();
  EXPECT_EQ(Column(values, &EquipArtifactRandStatScript::statValue), (std::vector<std::int64_t>{5, 9, 7}));
  EXPECT_EQ(Column(values, &EquipArtifactRandStatScript::statValueMax), (std::vector<std::int64_t>{9, 9, 7}));
  EXPECT_EQ(GetArtifdactRandStatTypeOrderList().size(), 2u);
  // Slot 3 is empty, so counting stops there and the filled slot 4 isn't reached.
  EXPECT_EQ(GetEquipArtifactCurrentSlotCount(Make<ArtifactData>(
                [](auto& a) { a.statType1 = a.statType2 = a.statType4 = EStatType::ATK; })),
            2);
}

TEST_F(ItemQueries, BoxesTellWhatIsInThem) {
  // The last digits of the item type name the box, so 10'002'005 is box 5. It lists group 7 twice,
  // and the group's rewards come twice as well. Box 6 leads to group 9, which has no results.
  Fill(Tables().RandPackageBoxList, "randPackageBoxID rewardGroupID openExpValue\n 5 7 300\n 5 7 0\n 6 9 0");
  Fill(Tables().RandBoxResult, "rewardGroupID itemType count\n 7 101 1\n 8 102 1\n 7 103 2");
  EXPECT_EQ(Column(GetBoxItemRewardList(10'002'005), &ItemData::ItemType),
            (std::vector<std::int64_t>{101, 103, 101, 103}));
  EXPECT_TRUE(GetBoxItemRewardList(10'000'006).empty());
  EXPECT_EQ(GetBoxItemOpenExpValue(10'000'005), 300);
  Fill(Tables().SelectBoxItemList,
       "selectBoxID itemType count awake bindType openExpValue\n 5 104 3 2 1 0\n 5 105 1 0 0 500");
  auto choices = GetBoxItemRewardList(16'000'005);
  EXPECT_EQ(choices[0]->ItemCount + choices[0]->awake, 5);
  EXPECT_EQ(choices[0]->bindType, ItemBindType::Bind);
  EXPECT_EQ(GetBoxItemOpenExpValue(16'000'005), 0);  // the first row counts
  // This type ends in 5 too, but it isn't a box, so the tables for box 5 aren't used.
  EXPECT_TRUE(GetBoxItemRewardList(3'000'005).empty());
}

TEST_F(ItemQueries, IgnitionWeaponsThatTheServerHidesAreLeftOut) {
  Fill(Tables().ItemInfo, "ItemType rarity\n 3009001 5\n 3009002 3\n 3009003 5\n 3009004 3");
  indexes.ignitionScriptList = Tables().ItemInfo.Rows();
  ZKUserInfo::my.Items = {Item(3009002), Item(3009003), Item(3009004)};
  auto types = [](auto rows) { return Column(rows, &ItemInfoScript::ItemType); };
  // Owned weapons come first, and rarity decides only among them or among the rest: 3009001 has
  // rarity 5 but isn't owned, so it ends up last. Equal ones stay in ascending order.
  EXPECT_EQ(types(IgnitionItemListSort(GetIgnitionItemList())),
            (std::vector<std::int64_t>{3009003, 3009002, 3009004, 3009001}));
  // eventSubID2 names the single weapon to hide, so of the two with rarity 3 one is left.
  ZKUserInfo::my.serverEvents = {Make<TimeEvent>([](auto& event) {
    event.eventSubID = int(ServerEventType::IgnitionListLock), event.eventSubID2 = 3009004,
    event.endTime = DateTime::Max();
  })};
  EXPECT_EQ(types(GetIgnitionItemListByRarity(ItemRarity::Rare)), std::vector<std::int64_t>{3009002});
}

TEST_F(ItemQueries, SourcesOfItems) {
  // What arg1 and arg2 mean depends on dropType. With 15, arg1 is the 7 that the rice pot query
  // looks for; with 0, arg1 is a rarity, 3 for Rare, and arg2 ends up in the text as 12.
  Fill(Tables().ItemDropInfo,
       "itemType dropType arg1 arg2\n 101 15 7 0\n 101 0 3 12\n 102 15 7 0\n 103 1 0 0");
  EXPECT_EQ(GetItemDropInfo(101).size(), 2u);
  // An unknown item gives a list that isn't there rather than an empty one, and Present tells the
  // two apart.
  EXPECT_FALSE(GetItemDropInfo(999).Present());
  EXPECT_EQ(Column(GetRicePotItemDropInfo(7), &ItemDropInfo::itemType),
            (std::vector<std::int64_t>{101, 102}));
  EXPECT_FALSE(GetRicePotHardItemDropInfo(7).Present());
  EXPECT_EQ(GetDropDesc(*GetItemDropInfo(101)[1]), "필드Rare12");
  EXPECT_TRUE(IsDropType(*GetItemDropInfo(101)[0]));
  EXPECT_FALSE(IsGetType(*GetItemDropInfo(103)[0]));
  // Drop type 1 has no farming name, and asking for one throws instead of returning an empty text,
  // so the type has to be checked first.
  EXPECT_THROW(GetFarmingName(*GetItemDropInfo(103)[0]), std::out_of_range);
}
