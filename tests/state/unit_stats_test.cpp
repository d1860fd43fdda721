/*
 * Checks how a unit's build is turned into a sheet of stats and a list of passives, and how stats
 * are priced as battle power. The fixture fills the tables for growth and prices and prepares a
 * build; each test then adds its own sources, such as account stats, equipment or a pet, and reads
 * the sheet back as text. Tests that look at one source first clear the base stats and set level
 * and awakening to 0, so that growth doesn't mix into the sums. Expected texts also fix the order
 * in which stats enter the sheet.
 */
#include "state/units/battle_power.hpp"

#include "make.hpp"
#include "../tables/fill.hpp"
#include "model/rules/item_numbers.hpp"

using namespace Defines;
using namespace DataManager;

namespace {

// Entries are written in the order the sheet holds them, each followed by a space, so a changed
// order of sources fails a test even if the sums are right.
std::string Shown(const StatSheet& stats) {
  std::string text;
  for (auto& entry : stats) text += Format("{0} {1} ", entry->stat, entry->val);
  return text;
}
Ref<ItemData> Item(std::int64_t itemType, std::int64_t uid = 0, std::int32_t enhance = 0, std::int32_t awake = 0) {
  return Make<ItemData>(
      [=](auto& item) { item.ItemType = itemType, item.ItemUID = uid, item.enhance = enhance, item.awake = awake; });
}
Ref<AccountUnitStatData> UnitStat(std::int32_t unit, EStatType stat, std::int64_t value) {
  return Make<AccountUnitStatData>(
      [=](auto& data) { data.affectUnitID = unit, data.statType = stat, data.totalVal = value; });
}

// Unit 10 is an ancient scout, unit 11 a rare light bearer.
struct UnitStatsTest : testing::Test {
  UnitStatsTest() {
    Fill(Tables().UnitInfo, "unitID isUser classType regionType\n 10 1 3 1\n 11 0 2 2");
    // A unit's rarity comes from the item 4'000'000 + 1000 × its ID: 6 for unit 10 and 3 for unit
    // 11. The other tables are then searched by that rarity.
    Fill(Tables().ItemInfo, R"(
      ItemType   rarity  itemTier  setID
      4010000    6       0         0
      4011000    3       0         0
      3001001    5       3         7
      3002001    5       2         7
      3009001    4       0         0
      28000005   4       0         0)");
    Fill(Tables().BaseStat, R"(
      rarity unitClassType Atk Life Def Hit_Rate Avoid Critical Critical_Regist
      6      3             100 1000 50  10       0     5        6
      3      2             10  100  5   1        2     3        4)");
    // Units marked isUser grow by this table and the others by LevelStat, so the two differ at the
    // same level 20.
    Fill(Tables().UserLevelStat, "level Atk Life Def Avoid\n 20 7 70 3 9");
    Fill(Tables().LevelStat, "level Atk Life Def\n 20 1 2 3");
    Fill(Tables().AwakeStat, R"(
      rarity awake Atk Life Def Reduce_Damage_Awake lvUp_1Skill lvUp_EXSkill
      6      2     20  200  10  4                   1           0
      3      2     2   20   1   0                   -1          2)");
    Fill(Tables().UnitOvercomeInfo,
         "unitRarity overcome statType statVal\n 6 1 1 1000\n 6 2 0 9\n 6 3 13 8\n 6 4 1 5\n 3 1 1 77");
    Fill(Tables().RevolutionStat, "revolution rarity Atk Life Def\n 0 6 9 9 9\n 2 6 300 3000 30");
    Fill(Tables().StatBattlePointInfo, R"(
      statType battlePoint devideVal StatCheckType classType regionType
      1        3           100       0             0         0
      4        1           3         0             0         0
      5        2           0         0             0         0
      48       10          1         1             3         0
      91       10          -1        2             0         1
      92       10          1         3             3         1)");
    build.unitID = 10, build.awake = 2, build.level = 20, build.region = UnitRegionType::Regular;
  }
  UnitBuild build;
};

}  // namespace

TEST_F(UnitStatsTest, GrowthAddsUpInItsOrder) {
  // ATK is 100 base + 7 for the level + 20 for awakening. A 0 in a table adds no entry: the base
  // AVOID of 0 is skipped, and AVOID appears only when the level brings 9, after the critical
  // stats.
  EXPECT_EQ(Shown(GetUnitStatData(build).stats),
            "ATK 127 LIFE 1270 DEF 63 HIT_RATE 10 CRITICAL 5 CRITICAL_REGIST 6 AVOID 9 REDUCE_DAMAGE_AWAKE 4 "
            "ACTIVE_SKILL1_LEVELUP 1 ");
  build.overcome = 3, build.revolution = 2;  // every step of overcoming counts, of revolutions only the last
  // ATK gains 1000 from overcome step 1 and 300 from revolution 2. Step 2 has stat type 0 and adds
  // nothing, and step 4 isn't reached.
  EXPECT_EQ(Shown(GetUnitStatData(build).stats),
            "ATK 1427 LIFE 4270 DEF 93 HIT_RATE 10 CRITICAL 5 CRITICAL_REGIST 6 AVOID 9 REDUCE_DAMAGE_AWAKE 4 "
            "ACTIVE_SKILL1_LEVELUP 1 DEF_ENHANCE 8 ");
  // Unit 11 keeps overcome 3, but the 77 ATK listed for its rarity isn't added: ATK is 10 + 1 + 2.
  // The −1 for its first skill leaves no entry either.
  build.unitID = 11;
  EXPECT_EQ(Shown(GetUnitStatData(build).stats),
            "ATK 13 LIFE 122 DEF 9 HIT_RATE 1 AVOID 2 CRITICAL 3 CRITICAL_REGIST 4 ULTIMATE_SKILL_LEVELUP 2 ");
  // Unit 12 has no row in UnitInfo, and the result is an empty sheet, not an error.
  build.unitID = 12;
  EXPECT_TRUE(GetUnitStatData(build).stats.empty());
}

TEST_F(UnitStatsTest, SourcesGivePassivesAndStatsForSomeUnits) {
  build.awake = build.level = 0;
  Tables().BaseStat.Clear();
  auto account = [](EStatType stat, std::int64_t value) {
    return Make<AccountStatData>([=](auto& data) { data.statType = stat, data.totalVal = value; });
  };
  build.accountStats = {account(EStatType::PASSIVE, 900),
                        account(EStatType::ATK, 5'000'000'000),
                        account(EStatType::SCOUT_ATK, 4),
                        account(EStatType::REGION_REGULAR_ATK, 5),
                        account(EStatType::REGION_REGULAR_HIT_RATE, 6),
                        account(EStatType::AVOID, 7)};
  // Unit −1 stands for every unit. DEF thus gets 1 + 2, while the 4 for unit 11 is left out.
  build.accountUnitStats = {UnitStat(-1, EStatType::DEF, 1), UnitStat(10, EStatType::DEF, 2),
                            UnitStat(11, EStatType::DEF, 4), UnitStat(10, EStatType::PASSIVE, 901),
                            UnitStat(-1, EStatType::AVOID, -7)};
  build.regionPartyBuffs = {Make<RegionPartyBuff>([](auto& buff) {
    buff.regionType = UnitRegionType::Regular;
    buff.statType1 = EStatType::DEF, buff.statVal1 = -5, buff.statType3 = EStatType::DEF, buff.statVal3 = 30;
  })};
  auto sheet = GetUnitStatData(build);
  // Values are cut to 32 bits: 5'000'000'000 − 4'294'967'296 leaves 705'032'704. AVOID stays
  // listed at 0 after 7 − 7. Of the party buff only the positive 30 counts, so DEF is 3 + 30. The
  // regional hit rate doesn't reach the sheet at all.
  EXPECT_EQ(Shown(sheet.stats), "ATK 705032704 SCOUT_ATK 4 REGION_REGULAR_ATK 5 AVOID 0 DEF 33 ");
  EXPECT_EQ(sheet.passives, (std::vector<std::int64_t>{900, 901}));
  // In another region both the regional ATK and the party buff fall away, which takes DEF back to
  // 3.
  build.region = UnitRegionType::Family;
  EXPECT_EQ(Shown(GetUnitStatData(build).stats), "ATK 705032704 SCOUT_ATK 4 AVOID 0 DEF 3 ");
}

TEST_F(UnitStatsTest, EquipmentAddsItsStatsSetsForgeAndArtifact) {
  Fill(Tables().EquipMainStat, "itemType statType value\n 3001001 1 100\n 3002001 68 500");
  Fill(Tables().EquipMainAddStat,
       "statType equipgroupType enhance rarity4Val rarity5Val\n 1 1 3 1 40\n 1 1 4 1 50\n 68 2 0 9 9");
  Fill(Tables().EquipSubStat, R"(
    equipID statType value unitOnly
    3001001 4        10    0
    3001001 5        1000  1
    3001001 68       501   0
    3002001 4        20    0)");
  Fill(Tables().EquipSubAddStat, R"(
    rarity itemTier equipgroupType statType statAddValAwake1 statAddValAwake2
    5      1        1              4        1                2
    5      2        1              4        3                4
    5      1        2              4        0                0
    5      2        2              4        9                9
    4      0        4              8        5                6)");
  // Two worn items belong to set 7, and only the rows for exactly 2 apply: CRITICAL 11 and passive
  // 502. The row for a single piece doesn't add to them.
  Fill(Tables().EquipSetStat, "setID count statType Value\n 7 1 1 9999\n 7 2 7 11\n 7 2 68 502\n 7 3 7 99");
  // The item is awakened once, so the row that opens at 2 stays closed. CRITICAL_REGIST reaches 35
  // through the 30 here and the 5 in EquipSubAddStat.
  Fill(Tables().EquipIgnitionSubStat,
       "equipID basePassive openAwake statType value\n 3009001 0 1 3 5\n 3009001 1 0 8 30\n 3009001 0 2 3 7");
  build.awake = build.level = 0;
  Tables().BaseStat.Clear();

  build.equips = {Item(3'001'001, 1, 3, 2), Item(3'002'001, 2, 0, 1), Item(3'009'001, 3, 0, 1)};
  // Forged lines belong to an item by its UID. The first raises ATK from 100 + 40 to 143; the
  // second names item 9, which isn't worn, and adds nothing to the sheet.
  build.forges = {Make<EquipmentForgeData>([](auto& forge) {
                    forge.equipItemUID = 2, forge.statType2 = EStatType::ATK, forge.statValue2 = 3;
                  }),
                  Make<EquipmentForgeData>([](auto& forge) {
                    forge.equipItemUID = 9, forge.statType1 = EStatType::ATK, forge.statValue1 = 8;
                  })};
  build.artifact = Make<ArtifactData>(
      [](auto& artifact) { artifact.statType8 = EStatType::DAMAGE_UP, artifact.statValue8 = 17; });
  auto sheet = GetUnitStatData(build);
  // The weapon of tier 3 takes the first lower tier's bonus, the helmet of tier 2 the first row of all.
  EXPECT_EQ(Shown(sheet.stats), "CRITICAL 11 ATK 143 LIFE 32 CRITICAL_REGIST 35 HIT_RATE 5 DAMAGE_UP 17 ");
  EXPECT_EQ(sheet.passives, (std::vector<std::int64_t>{502, 501, 500}));

  // A line marked unitOnly counts once the item is bound to this unit, which brings in the 1000
  // DEF.
  build.equipUnitStats = {Make<EquipmentUnitStat>([](auto& owner) { owner.equipItemUID = 1, owner.unitID = 10; })};
  EXPECT_EQ(Shown(GetUnitStatData(build).stats),
            "CRITICAL 11 ATK 143 LIFE 32 DEF 1000 CRITICAL_REGIST 35 HIT_RATE 5 DAMAGE_UP 17 ");
  auto partyUnit = Make<PartyUnitData>([](auto& unit) { unit.UnitID = 10; });
  // For a party unit the sheet leaves out forge, artifact and ignition lines, so ATK is back at
  // 140.
  EXPECT_EQ(Shown(GetUnitStatData(*partyUnit, build)), "CRITICAL 11 ATK 140 LIFE 32 DEF 1000 ");
  // Each stat is divided on its own and loses its remainder: 453 / 100 gives 4 and 32 / 3 gives
  // 10. ATK is 140 + 3 + 8, and DEF is worth nothing because its divisor is 0.
  EXPECT_EQ(CalcUnitBattlePoint(*partyUnit, build), 151 * 3 / 100 + 32 / 3);  // all forged lines count here
}

TEST_F(UnitStatsTest, PowerPricesEveryStat) {
  struct {
    EStatType stat;
    std::int32_t value;
    // Power is value × battlePoint / devideVal, cut toward zero: 250 × 3 / 100 is 7, and −250
    // gives −7. A divisor of 0, as for DEF, or a stat without a row, as for AVOID, yields 0, while
    // a negative divisor turns the sign.
    std::int64_t power;
  } cases[] = {{EStatType::ATK, 250, 7},
               {EStatType::ATK, -250, -7},
               {EStatType::LIFE, 2, 0},
               {EStatType::DEF, 50, 0},
               {EStatType::AVOID, 50, 0},
               {EStatType::SCOUT_ATK, 5, 50},
               {EStatType::REGION_REGULAR_ATK, 5, -50},
               {EStatType::REGION_REGULAR_HIT_RATE, 5, 0}};
  for (auto& c : cases)
    EXPECT_EQ(CalcStatBattlePoint(c.stat, EUNIT_CLASS_TYPE::SCOUT, UnitRegionType::Regular, c.value), c.power)
        << EnumName(c.stat);
  // StatCheckType 1 demands the row's class and 2 its region. Type 3 gives 0 even where class and
  // region both fit, as the last case above shows.
  EXPECT_EQ(CalcStatBattlePoint(EStatType::SCOUT_ATK, EUNIT_CLASS_TYPE::LIGHT_BEARER, UnitRegionType::Regular, 5), 0);
  EXPECT_EQ(CalcStatBattlePoint(EStatType::REGION_REGULAR_ATK, EUNIT_CLASS_TYPE::SCOUT, UnitRegionType::Family, 5), 0);
}

TEST_F(UnitStatsTest, PetsAndTheirJewelsHelpTheUnitsTheyAreMeantFor) {
  Fill(Tables().PetInfo, "petID statGroup\n 5 50");
  // Pet 5 has rarity 4 through item 28'000'005, so the rows for rarity 3 and 4 both apply and the
  // one for 5 doesn't. With a boost the second value replaces the first.
  Fill(Tables().PetStat,
       "statGroup rarity statType statVal enhancestatVal\n 50 3 1 10 11\n 50 4 4 20 22\n 50 5 5 30 33\n 51 1 "
       "1 99 99");
  Fill(Tables().PetJewel, "jewelItemType AccountStatType AccountStatVal\n 29001004 7 3\n 29002004 228 9");
  build.petID = 5;
  build.petJewelItems = {Item(29'001'004, 1), Item(29'002'004, 2)};
  auto jewel = [](std::int64_t uid, EUNIT_CLASS_TYPE unitClass, std::int32_t region, std::int32_t unit) {
    return Make<PetJewelData>([=](auto& data) {
      data.jewelUid = uid, data.limitUnitClass = unitClass, data.limitRegion = UnitRegionType(region),
      data.limitUnitID = unit;
    });
  };
  // Of the four entries for jewel 1 two fit a scout of the regular region, the open one and the
  // one naming class, region and unit 10, so CRITICAL is 2 × 3. Entry 3 has no item among
  // petJewelItems.
  build.petJewels = {jewel(1, EUNIT_CLASS_TYPE::Common, 0, 0), jewel(1, EUNIT_CLASS_TYPE::REVAVOVEZ, 0, 0),
                     jewel(1, EUNIT_CLASS_TYPE::None, 2, 0),   jewel(1, EUNIT_CLASS_TYPE::SCOUT, 1, 10),
                     jewel(2, EUNIT_CLASS_TYPE::Common, 2, 0), jewel(3, EUNIT_CLASS_TYPE::Common, 0, 0)};
  // The number of conditions is appended to the text, so "0" means an empty sheet and no
  // conditions.
  auto add = [&] {
    StatSheet stats;
    List<Ref<ConditionStatData>> conditions;
    CalcPetBattlePoint(stats, build, EUNIT_CLASS_TYPE::SCOUT, UnitRegionType::Regular, conditions);
    return Shown(stats) + std::to_string(conditions.size());
  };
  EXPECT_EQ(add(), "CRITICAL 6 ATK 10 LIFE 20 1");
  build.petBoost = true;
  EXPECT_EQ(add(), "CRITICAL 6 ATK 11 LIFE 22 1");
  // Without a pet its jewels don't count either.
  build.petID = 0;
  EXPECT_EQ(add(), "0");
}
