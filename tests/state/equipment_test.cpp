/*
 * Checks the rules of equipment: when an item asks for its unit or still has unidentified lines,
 * how far it can be enhanced and awakened, which stats it gives, and how random and wanted stats
 * are laid out. Most tests fill small script tables, put items into the shared player data and
 * call free functions that join the two. Some functions read prepared lists instead of tables, so
 * those lists have to be set up before the question is asked.
 */
#include "player.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/equipment/auto_forge.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/equipment.hpp"
#include "state/equipment/forge.hpp"
#include "state/equipment/ignition.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/equipment/random_stats.hpp"
#include "state/items/recipes.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/unit_growth.hpp"
#include "state/units/unit_stats.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using namespace DataManager;

// The same stat can stand in the list more than once, for example as a base of 100 and an
// enhancement of 50, so all its entries are added up.
static std::int32_t SumOf(const List<Ref<StatData>>& stats, EStatType stat) {
  std::int32_t sum = 0;
  for (auto& entry : stats)
    if (entry->stat == stat) sum += entry->val;
  return sum;
}

TEST_F(PlayerTest, EquipmentAsksForItsUnitAndItsForge) {
  Fill(Tables().ItemInfo, "ItemType rarity itemTier\n 3001001 5 2\n 3001002 5 1\n 3009001 4 0");
  Fill(Tables().EquipSubStat, "equipID optionIndex statType value unitOnly\n 3001001 1 4 10 1\n 3001002 1 4 10 1");
  Fill(Tables().EquipSubAddStat, "equipgroupType rarity statType\n 1 5 4");
  // A legendary weapon of tier 2 has two forge lines and one of tier 1 has four; the checks below
  // measure the filled statType fields against these counts.
  Fill(Tables().EquipForgeFixAddStatCount, "equipGroup rarity itemTier addStatCount\n 1 5 2 2\n 1 5 1 4");
  auto weapon = [](std::int64_t type, std::int64_t uid) {
    return Make<ItemData>([=](auto& item) { item.ItemType = type, item.ItemUID = uid; });
  };
  ZKUserInfo::my.Items = {weapon(3'001'001, 1), weapon(3'001'002, 2)};
  // Both weapons have a line marked unitOnly and the same rarity; the tier alone makes the first
  // ask for a unit and the second not.
  EXPECT_TRUE(IsSelectUnitEquipItem(ZKUserInfo::my.Items[0]));
  EXPECT_FALSE(IsSelectUnitEquipItem(ZKUserInfo::my.Items[1]));
  // Once a unit is stored for the item's UID, there is nothing left to choose.
  ZKUserInfo::my.equipmentUnitStats.push_back(Make<EquipmentUnitStat>([](auto& stat) { stat.equipItemUID = 1; }));
  EXPECT_FALSE(IsSelectUnitEquipItem(ZKUserInfo::my.Items[0]));

  auto forge = Make<EquipmentForgeData>([](auto& data) { data.equipItemUID = 1, data.statType1 = EStatType::ATK; });
  // Only one of the two lines of this tier 2 weapon is filled.
  EXPECT_TRUE(IsUnidentifiedForgeStat(*forge));
  forge->statType2 = EStatType::DEF, forge->statValue2 = 8;
  EXPECT_FALSE(IsUnidentifiedForgeStat(*forge));
  EXPECT_EQ(GetEquipmentForgeStatValue(*forge, EStatType::DEF).second, 8);
  forge->equipItemUID = 2, forge->statType3 = EStatType::LIFE;
  EXPECT_TRUE(IsUnidentifiedForgeStat(*forge));  // there is no fourth line

  // The rows are out of order on purpose: enhance 4 must find 6, the lowest row that reaches it,
  // and not 9, which comes first. Nothing reaches 10, so that result is empty.
  Fill(Tables().TransmissionMaterial, "equipType rarity originTier enhance\n 1 5 2 9\n 1 5 2 3\n 1 5 2 6");
  constexpr auto slot = ItemEquipType::Weapon;
  EXPECT_EQ(GetTransMissionMaterialInfo(slot, ItemRarity::Legend, ItemTier::Tier2, 4)->enhance, 6);
  EXPECT_FALSE(GetTransMissionMaterialInfo(slot, ItemRarity::Legend, ItemTier::Tier2, 10));
  // This constant caps the list at 6: row 9 drops out and the others come back in ascending order.
  Fill(Tables().ConstValue, "type value\n 201 6");
  EXPECT_EQ(Column(GetTransMissionMaterialInfoList(slot, ItemRarity::Legend, ItemTier::Tier2),
                   &TransmissionMaterialScript::enhance),
            (Numbers{3, 6}));

  // The meaning of targetID depends on targetType: with 1 it is matched against the unitID, with 2
  // against the regionType. The first weapon thus fits unit 10 and the second unit 11, whose
  // region is 3.
  Fill(Tables().IgnitionWeaponInfo, "itemType targetType targetID\n 3009001 1 10\n 3009002 2 3");
  Fill(Tables().UnitInfo, "unitID regionType\n 10 1\n 11 3");
  auto units = Tables().UnitInfo.Rows();
  EXPECT_TRUE(IsEquipUniqueIgnitionWeapon(*units[0], 3'009'001) && IsEquipUniqueIgnitionWeapon(*units[1], 3'009'002));
  EXPECT_FALSE(IsEquipUniqueIgnitionWeapon(*units[1], 3'009'001) || IsEquipUniqueIgnitionWeapon(*units[0], 3'009'002));
}

TEST_F(PlayerTest, LimitsOfEquipment) {
  Fill(Tables().ConstValue, "type value\n 48 20\n 166 25\n 256 30\n 148 12\n 215 15");
  using Group = ItemEquipGroupType;
  struct Case {
    Group group;
    ItemRarity rarity;
    ItemTier tier;
    int most;
  };
  // The tier raises the limit of legendary weapons, but a Hero weapon of tier 3 stays at 20.
  // Combinations without a limit give 0.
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
  // A row tells which enhance level its awake step needs for the next one. At step 0 level 5 is
  // enough and 4 is not; at step 1 level 9 still falls short of 10.
  Fill(Tables().EquipAwakeInfo, "awake enhanceCondition equipGroup rarity\n 0 5 2 4\n 1 10 2 4\n 2 15 2 5");
  EXPECT_FALSE(IsAbleToAwake(Item(3002001, 4, 0)));
  EXPECT_TRUE(IsAbleToAwake(Item(3002001, 5, 0)));
  EXPECT_FALSE(IsAbleToAwake(Item(3002001, 9, 1)));
  EXPECT_FALSE(IsAbleToAwake(Item(3002001, 99, 2)));  // two steps are all
  EXPECT_TRUE(IsMaxEquipAwake(Item(3002001, 0, 2)));
  // This type has no row in ItemInfo, so it does not count as fully awakened even at step 2.
  EXPECT_FALSE(IsMaxEquipAwake(Item(3009999, 0, 2)));

  Fill(Tables().ItemInfo, "ItemType rarity\n 3002001 4\n 3002002 4\n 6001001 2\n 6001002 5");
  // The reward 6001001 is listed twice and two items lead to it, yet it must appear once with the
  // count of its first row, 3, and not with a sum.
  Fill(Tables().EquipDecompRatioReward,
       "equipGroup equipRarity rewardType rewardCount\n 2 4 6001001 3\n 2 4 6001002 1\n 2 4 6001001 9");
  auto possible = GetDecompositionRatioResultItem({Item(3002001), Item(3002002)});
  // The rarest first.
  EXPECT_EQ(Column(possible, &ItemData::ItemType), (std::vector<std::int64_t>{6001002, 6001001}));
  EXPECT_EQ(possible[1]->ItemCount, 3);
}

TEST_F(PlayerTest, StatsOfEquipment) {
  Fill(Tables().ItemInfo, "ItemType rarity itemTier\n 3002001 3 3");
  Fill(Tables().EquipMainStat, "itemType statType value\n 3002001 4 100");
  // Only the second row fits: its group is the item's, and the column read is the one for rarity
  // 3. It gives 50 at enhance 7.
  Fill(Tables().EquipMainAddStat, "statType equipgroupType enhance rarity3Val rarity4Val\n 4 1 7 1 1\n 4 2 7 50 60");
  Fill(Tables().EquipSubStat,
       "equipID statType value unitOnly\n 3002001 1 10 0\n 3002001 68 777 0\n 3002001 5 10 1\n 3002001 7 10 "
       "0");
  // Only the column of awake step 2 is filled, the step asked for below. DEF has a row for the
  // item's own tier 3 and becomes 10 + 7 = 17.
  Fill(Tables().EquipSubAddStat, R"(
    rarity  itemTier  equipgroupType  statType  statAddValAwake2
    3       2         2               1         5
    3       1         2               1         6
    3       3         2               5         7
    4       3         2               7         8)");
  // The base and its enhancement stay two separate lines here; CalculateAndGetItemBaseStat merges
  // them into 150.
  EXPECT_EQ(GetItemBaseStat(*Item(3002001, 7)), (StatLines{{EStatType::LIFE, 100}, {EStatType::LIFE, 50}}));
  EXPECT_EQ(CalculateAndGetItemBaseStat(*Item(3002001), 7)->value, 150);
  EXPECT_FALSE(CalculateAndGetItemBaseStat(*Item(3002009), 7));

  auto lines = GetItemOptionStat(3002001, 2);
  ASSERT_EQ(lines.size(), 3u);        // none for the stat without a row of that rarity
  EXPECT_EQ(lines[0].value, 10 + 5);  // the first lower tier, for there is no third one
  EXPECT_EQ(lines[1].value, 777);     // a skill grows with nothing
  EXPECT_EQ(lines[2], (OptionLine{{EStatType::DEF, 17}, 1}));

  List<Ref<StatData>> foreign, own;
  // The two calls differ only in the last id. The unitOnly line counts when both ids agree, while
  // the main stat counts either way.
  GetEquipStat(foreign, *Item(3002001, 7, 2), 1001, 0);
  GetEquipStat(own, *Item(3002001, 7, 2), 1001, 1001);
  EXPECT_EQ(SumOf(foreign, EStatType::LIFE), 150);
  EXPECT_EQ(SumOf(foreign, EStatType::DEF), 0);  // bound to another unit
  EXPECT_EQ(SumOf(own, EStatType::DEF), 17);
}

TEST_F(PlayerTest, RandomStatsHaveOneLineForEachRange) {
  // Minimum and maximum are multiplied by multiflyStatValue: grade 4 of ATK covers 5 * 3 = 15 to 8
  // * 3 = 24. Together with 10 to 20 of grade 3 this makes one line from 10 to 24.
  Fill(Tables().EquipForgeRandStat, R"(
    equipGroup  statIndex  statType  statValueGrade  statValueMin  statValueMax  multiflyStatValue
    1           1          1         3               10            20            1
    1           1          1         4               5             8             3
    1           2          4         5               5             5             10)");
  // This builds the list that the getter below returns, so it has to run after the table is
  // filled.
  SetForgeRandStatOrderList();
  auto lines = GetForgeRandStatOrderListByGroup(ItemEquipGroupType::EquipWeapon);
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_EQ(lines[0]->statValueMin, 10);
  EXPECT_EQ(lines[0]->statValueMax, 24);
  // The ranges overlap, and 19 takes the lower grade. A maximum lies outside its range, so 20
  // belongs to grade 4 and 24 to none, but a range of a single value such as 50 still includes it.
  for (auto [stat, value, grade] : {std::tuple{EStatType::ATK, 19, 3},
                                    {EStatType::ATK, 20, 4},
                                    {EStatType::ATK, 24, -1},
                                    {EStatType::LIFE, 50, 5},
                                    {EStatType::LIFE, 51, -1}})
    EXPECT_EQ(GetEquipForgeStatGrade(ItemEquipGroupType::EquipWeapon, stat, value), grade) << value;

  Fill(Tables().EquipArtifactRandStat, "statIndex statType statValue\n 1 1 5\n 1 1 9\n 1 5 7\n 1 1 5");
  SetArtifactRandStatOrderList();
  auto& values = GetArtifactRandStatOrderList();
  // The repeated 5 of the first stat is dropped, and the order of the table is kept.
  EXPECT_EQ(Column(values, &EquipArtifactRandStatScript::statValue), (std::vector<std::int64_t>{5, 9, 7}));
  // Each value ends at the next one of the same stat, so 5 reaches to 9. The last value of a stat
  // ends at itself.
  EXPECT_EQ(Column(values, &EquipArtifactRandStatScript::statValueMax), (std::vector<std::int64_t>{9, 9, 7}));
  EXPECT_EQ(GetArtifdactRandStatTypeOrderList().size(), 2u);
  // The filled slot 4 does not count while slot 3 is empty, so the answer is 2 and not 3.
  EXPECT_EQ(GetEquipArtifactCurrentSlotCount(Make<ArtifactData>(
                [](auto& a) { a.statType1 = a.statType2 = a.statType4 = EStatType::ATK; })),
            2);
}

TEST_F(PlayerTest, IgnitionWeaponsThatTheServerHidesAreLeftOut) {
  Fill(Tables().ItemInfo, "ItemType rarity\n 3009001 5\n 3009002 3\n 3009003 5\n 3009004 3");
  // The item list is taken from this index, so it has to be filled by hand along with the table.
  indexes.ignitionScriptList = Tables().ItemInfo.All();
  ZKUserInfo::my.Items = {Item(3009002), Item(3009003), Item(3009004)};
  auto types = [](auto rows) { return Column(rows, &ItemInfoScript::ItemType); };
  // Owned weapons come first, the rarest leading, and equal rarities follow by type. 3009001 is
  // legendary but not owned, so it goes last.
  EXPECT_EQ(types(IgnitionItemListSort(GetIgnitionItemList())),
            (std::vector<std::int64_t>{3009003, 3009002, 3009004, 3009001}));
  ZKUserInfo::my.serverEvents = {Make<TimeEvent>([](auto& event) {
    // eventSubID2 names the weapon to hide. 3009004 disappears although the player owns it, which
    // leaves one weapon of that rarity.
    event.eventSubID = int(ServerEventType::IgnitionListLock), event.eventSubID2 = 3009004,
    event.endTime = DateTime::Max();
  })};
  EXPECT_EQ(types(GetIgnitionItemListByRarity(ItemRarity::Rare)), std::vector<std::int64_t>{3009002});
}

TEST_F(PlayerTest, WantedStatsFillTheirLinesFromTheFirst) {
  std::vector<WantedStat> wanted;
  // Twelve wishes are more than an option can hold. Only the first ten come back, which is why the
  // expected list is cut to ten.
  for (int i = 1; i <= 12; ++i) wanted.emplace_back(EStatType(i), i % 3 + 1);
  auto option = ChangeAutoForgeOptionData(ItemEquipType::Ring, wanted, 2);
  wanted.resize(10);
  EXPECT_EQ(ForgeOptionConvertData(*option), wanted);
  option->optionCount = 4;
  my.forgeAutoOption = {option};
  EXPECT_EQ(GetAutoForgeOptionCount(ItemEquipType::Ring), 4);
  // Stat 12 was among the wishes cut off, so the answer is the neutral pair of NONE and 1.
  EXPECT_EQ(CheckAutoForgeOption(ItemEquipType::Ring, EStatType(12), 2), WantedStat(EStatType::NONE, 1));
}

TEST_F(PlayerTest, AwakeningIsPaidStepByStep) {
  SetRarities({{1, ItemRarity::Legend}});
  SetConst({{ConstDefType::UnitMaxAwaken2, 6}});
  auto rows = List<Ref<UnitAwakeInfoScript>>::Empty();
  // Steps 0 to 5 cost 10 each and the limit is 6. From step 3 the 25 items held pay for two of the
  // three steps left, and the remaining 5 pay for none. At step 6 there is nothing more to buy.
  for (int step = 0; step < 6; ++step)
    rows.push_back(Make<UnitAwakeInfoScript>([&](auto& row) { row.awaken = step, row.legendMaterialCount = 10; }));
  Tables().UnitAwakeInfo.Replace(rows);
  Hold(5'005'001, 25);
  EXPECT_EQ(GetAwake2MaterialVaildTotalCount(1, 3), 2);
  EXPECT_EQ(GetAwake2MaterialVaildTotalCount(1, 6), 0);
}
