/*
 * Checks the rules around units: friendship, constellations, voices, levels, regions, power, lists
 * and filters. A test fills small tables, puts units or events into the shared my, and compares
 * what the queries return. Where a query relies on DataManager::indexes, the test sets the index
 * by hand as well. Within a test later checks build on earlier state, for example a unit that
 * gains equipment and then a skill, so their order matters.
 */
#include "model/rules/numbered.hpp"
#include "player.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/shop/shop.hpp"
#include "state/units/constellations.hpp"
#include "state/units/effect_texts.hpp"
#include "state/units/friendship_gifts.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/friendship_skills.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/partners.hpp"
#include "state/units/regions.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_filter.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/voices.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using namespace DataManager;
using namespace DataManagerExtension;

TEST_F(PlayerTest, FriendshipHasLevelsGradesAndPartners) {
  Fill(Tables().FriendshipLevel, "unitRarity friendshipLevel friendshipPoint\n 4 3 300\n 4 1 0\n 4 2 100\n 5 9 0");
  Fill(Tables().FriendshipGrade, "friendshipGrade friendshipLevel\n 1 2");
  struct {
    std::int32_t grade;
    std::int64_t points;
    // Points pick the highest level they reach, 999 giving level 3, and the grade then caps it, so
    // grade 1 gives 2. Grade 0 has no row and sets no cap. The row of rarity 5, which needs 0
    // points, must not affect a hero.
    std::int32_t level;
  } cases[] = {{0, 99, 1}, {0, 100, 2}, {0, 999, 3}, {1, 999, 2}, {1, 0, 1}};
  for (auto& c : cases) EXPECT_EQ(GetUnitFriendshipLevel(ItemRarity::Hero, c.grade, c.points), c.level) << c.points;

  Fill(Tables().UnitLearnSkill,
       "unitRarity skillLevel friendShipActiveSkill friendShipPassiveSkill\n 4 5 1 2\n 4 7 1 2\n 4 6 1 3");
  // The answer is the highest skillLevel whose column for this kind of skill names the skill. Rows
  // aren't sorted, so 7 is found ahead of the later 6.
  EXPECT_EQ(GetFriendShipSkillMaxLevel(ItemRarity::Hero, 1, SkillType::FriendShip), 7);
  EXPECT_EQ(GetFriendShipSkillMaxLevel(ItemRarity::Hero, 3, SkillType::FriendShipPassive), 6);
  // Skill 3 exists only in the passive column, and a search without a match gives −1. Skill 0 or a
  // type that isn't a friendship skill gives 0 instead, so callers must tell the two apart.
  EXPECT_EQ(GetFriendShipSkillMaxLevel(ItemRarity::Hero, 3, SkillType::FriendShip), -1);
  EXPECT_EQ(GetFriendShipSkillMaxLevel(ItemRarity::Hero, 0, SkillType::FriendShip), 0);
  EXPECT_EQ(GetFriendShipSkillMaxLevel(ItemRarity::Hero, 1, SkillType::Passive), 0);

  Fill(Tables().FriendshipUnit, "unitID friendshipUnit friendShipSkillID\n -5 20 77\n 6 21 78");
  // The flag selects rows stored under the negated unit ID, here −5.
  EXPECT_TRUE(CheckFriendShipUnit(5, 20, true));
  EXPECT_FALSE(CheckFriendShipUnit(5, 20, false));
  // With only the partner given, its unit must be in zubList. Unit 5 is, through the row −5, but 6
  // isn't, so partner 21 fails.
  DataManager::indexes.zubList = {4, 5};
  EXPECT_TRUE(CheckFriendShipUnit(20));
  EXPECT_FALSE(CheckFriendShipUnit(21));
  Own(20, 0, 0, 3);
  // A skill leads to its partner unit and that unit's grade; partner 21 isn't owned and gives 0.
  EXPECT_EQ(GetFriendShipUnitGradeBySkillID(77), 3);
  EXPECT_EQ(GetFriendShipUnitGradeBySkillID(78), 0);
}

TEST_F(PlayerTest, ConstellationsRewardTheGrowthOfTheirUnits) {
  Fill(Tables().ConstValue, "type value\n 10 5");  // awakening ends at 5, transcendence begins
  Fill(Tables().ConstellationGroupInfo,
       "constellationID constellationGroupID node1UnitID node2UnitID node3UnitID\n 1 2 2 5 0\n 1 1 1 0 2\n 1 "
       "2 5 7 2");
  Fill(Tables().ConstellationReward, R"(
    constellationID constellationIndex openType openValue
    1               1                  1        1
    1               2                  2        2
    1               3                  3        10
    1               4                  4        3)");
  auto groups = GetConstellationGroupInfos();
  // Empty nodes are dropped and a unit met in two rows of a group is listed once, so group 2
  // becomes 2, 5 and 7.
  EXPECT_EQ(GetConstellationGroupInfoDic(groups), (std::map<std::int32_t, Numbers>{{1, {1, 2}}, {2, {2, 5, 7}}}));
  auto connections = GetConstellationConnectionDic(groups);  // in the order of the groups
  // Unlike in the groups, a 0 stays in these lists, and the keys come in the order in which units
  // first appear, not sorted.
  EXPECT_EQ(std::vector(connections.begin(), connections.end()),
            (std::vector<std::pair<std::int32_t, Numbers>>{{2, {5, 0}}, {5, {0, 7}}, {1, {2}}, {7, {2}}}));

  // Unit 2 has awakening 7, which splits into 5 of awakening and 2 of transcendence. Unit 5 adds
  // 4, so awakening totals 9 and misses the 10 that the third reward asks for. The revolutions are
  // 1 + 2.
  Own(2, 7, 1);
  Own(5, 4, 2);
  std::string met;
  for (auto& reward : GetConstellationRewards()) met += IsRewardConstellation(groups[0], reward) ? '1' : '0';
  EXPECT_EQ(met, "1101");  // 2 units, 2 levels of transcendence, 9 of awakening, 3 revolutions

  // Bit n − 1 of openBitflag marks reward n as claimed, and the state is read again after each
  // change.
  auto state = [](std::int64_t claimed) {
    ZKUserInfo::my.constellationDatas = {
        Make<ConstellationData>([=](auto& data) { data.constellationID = 1, data.openBitflag = claimed; })};
    auto state = IsCompleteConstellation(1);
    return std::tuple(state.complete, state.next,
                      IsReddotConstellation(GetConstellationGroupInfos(), GetConstellationRewards(), 1));
  };
  EXPECT_FALSE(IsCompleteConstellation(1).complete);
  EXPECT_TRUE(IsReddotConstellation(groups, GetConstellationRewards(), 1));
  // Reward 3 is the only one left and isn't met, so there is no dot.
  EXPECT_EQ(state(0b1011), std::tuple(false, 3, false));
  // The next reward is the first unclaimed one, met or not, so it stays 3; the dot is lit by
  // reward 4, which is met and unclaimed.
  EXPECT_EQ(state(0b0011), std::tuple(false, 3, true));
  EXPECT_EQ(state(0b1111), std::tuple(true, -1, false));
}

TEST_F(PlayerTest, EffectsHaveTextsAndUnitsVoices) {
  // These mappings are usable at compile time, so a wrong one stops the build before any test
  // runs.
  static_assert(DataManagerExtension::GetUtilType(Define::EBUFF_TYPE::IGNORE_SELECTED_DEBUFF) ==
                EUTIL_TYPE::IGNORE_DEBUFF_TYPE);
  static_assert(DataManagerExtension::GetUtilType(Define::EBUFF_TYPE::IGNORE_DEBUFF) == EUTIL_TYPE::BUFF_TYPE);
  static_assert(DataManagerExtension::GetUtilType(EStatType::ATK) == EUTIL_TYPE::NONE);
  Fill(Tables().UtilInfo, "utilType enumType nameStr\n 0 5 50\n 6 5 60\n 6 2 61");
  // The two numbers belong to different types: this type looks up the second, the buff type below
  // the first. Both therefore search for 5.
  EXPECT_EQ(GetUtilInfoScript(EUTIL_TYPE::IGNORE_DEBUFF_TYPE, 2, 5)->nameStr, 60);
  EXPECT_EQ(GetUtilInfoScript(EUTIL_TYPE::BUFF_TYPE, 5, 2)->nameStr, 50);

  using enum Define::GameVoiceType;
  // A value of −1 means the unit has no special main voice, so unit 2 keeps the usual one even in
  // special mode.
  Fill(Tables().UnitVoice, "unitID mainVoice_ex01\n 1 0\n 2 -1");
  auto voice = [](std::int32_t unit, Define::GameVoiceType type, bool special) {
    return GetVoiceTypeBySpecialMode(type, *Make<UnitInfoScript>([=](auto& row) { row.unitID = unit; }), special);
  };
  EXPECT_EQ(voice(1, uDialogMain_02, true), uDialogMain_ex_02);
  EXPECT_EQ(voice(1, uDialogMain_02, false), uDialogMain_02);
  EXPECT_EQ(voice(2, uDialogMain_02, true), uDialogMain_02);
  // A voice type without a special counterpart comes back unchanged.
  EXPECT_EQ(voice(1, uGetUnit, true), uGetUnit);
}

TEST_F(GrowingPlayer, LevelsAndHowFullTheirBarsAre) {
  // Too little experience, even a negative amount, gives the first level, 9, and any excess gives
  // the last, 13.
  for (auto [exp, level] : {std::pair{-5, 9}, {999, 9}, {1000, 10}, {2499, 11}, {99'999, 13}})
    EXPECT_EQ(GetUserLevel(exp), level) << exp;
  // The arguments are the gain, the level and the experience before it. From 1000 to 2700 the gain
  // fills levels 10 and 11 and 200 of the 500 points of level 12: 100 + 100 + 40.
  EXPECT_DOUBLE_EQ(GetExpPercent(1700, 10, 1000), 240);
  EXPECT_DOUBLE_EQ(GetExpPercent(250, 10, 1000), 50);
  EXPECT_DOUBLE_EQ(GetExpPercent(1000, 11, 2000), 50 + 100 + 100);  // the last level counts as full
  EXPECT_DOUBLE_EQ(GetExpPercent(10, 13, 3000), 100);
  EXPECT_FLOAT_EQ(GetCurrentExpPer(1250), 50);
  ZKUserInfo::my.gameProgressInfo->unitLevelExp = 1000;
  // At 1000 experience the current level spans 500 points, and 6173 of them make 1234.6 percent,
  // written with a thousands separator and two decimals.
  EXPECT_EQ(GetExpPer(6173), "1,234.60");
  // This constant caps the level at 11, although 2600 points would reach 12. The 3 passed to
  // GetUnitLevel is added after the cap, giving 14.
  Fill(Tables().ConstValue, "type value\n 7 11");
  EXPECT_EQ(GetLevel(2600), 11);
  EXPECT_EQ(GetUnitLevel(2600, 0, 3), 14);
}

TEST_F(GrowingPlayer, RegionsBeatEachOtherInACircle) {
  using R = UnitRegionType;
  // All 25 pairs are tried, so ties and None, which neither wins nor loses, are covered too.
  for (auto a : {R::None, R::Regular, R::Family, R::VORN, R::Freedom})
    for (auto b : {R::None, R::Regular, R::Family, R::VORN, R::Freedom}) {
      bool wins = (a == R::Regular && b == R::Freedom) || (a == R::Freedom && b == R::VORN) ||
                  (a == R::VORN && b == R::Family) || (a == R::Family && b == R::Regular);
      EXPECT_EQ(CheckRegionTypeWinner(a, b), wins) << int(a) << int(b);
    }
  Fill(Tables().ItemInfo, "ItemType rarity\n 4010000 6\n 4011000 5");
  Fill(Tables().UnitInfo, "unitID regionType\n 10 0\n 11 0\n 12 2");
  EXPECT_EQ(GetUnitRegion(*GetUnitInfo(10)), R::None);
  // The chosen region counts only for a unit of rarity 6 whose table row has none. Unit 11 is of
  // rarity 5 and stays without a region, and unit 12 keeps the one in its row.
  for (int id : {10, 11, 12}) Own(id)->regionType = R::VORN;
  EXPECT_EQ(GetUnitRegion(*GetUnitInfo(10)), R::VORN);  // chosen by the player
  EXPECT_EQ(GetUnitRegion(*GetUnitInfo(11)), R::None);
  EXPECT_EQ(GetUnitRegion(*GetUnitInfo(12)), R::Family);
}

TEST_F(GrowingPlayer, FriendshipIsLimitedByItsGrade) {
  Fill(Tables().FriendshipLevel, "unitRarity friendshipLevel friendshipPoint\n 5 1 0\n 4 2 100\n 4 8 200");
  Fill(Tables().FriendshipGrade, "friendshipGrade friendshipLevel\n 1 5");
  struct Case {
    int grade, points, level;
  };
  // 200 points reach level 8, but grade 1 stops at 5. Below the first hero row the level is 1. A
  // grade without a row gives 0 here, whereas GetUnitFriendshipLevel then applies no cap.
  for (auto [grade, points, level] : {Case{1, 100, 2}, Case{1, 99, 1}, Case{1, 200, 5}, Case{3, 200, 0}})
    EXPECT_EQ(GetFriendShipLevel(grade, ItemRarity::Hero, points), level) << grade << " " << points;

  Fill(Tables().FriendshipUnit, "unitID friendShipSkillID\n 7 501\n 7 502\n 7 999");
  Fill(Tables().Skillinfo, "skillID skillType\n 501 7\n 502 7");
  indexes.zubList = {7};
  // The lock hides skill 501 and 999 has no row in Skillinfo, so 502 is the only skill left.
  ZKUserInfo::my.serverEvents = {Make<TimeEvent>([](auto& event) {
    event.eventSubID = int(ServerEventType::FriendShipSkillLock), event.eventSubID2 = 501,
    event.endTime = DateTime::Max();
  })};
  EXPECT_EQ(Column(GetFriendShipSkillInfo(7, SkillType::FriendShip), &SkillinfoScript::skillID), std::vector{502});
  EXPECT_TRUE(GetLearnedFirendshipSkillBooks().empty());
  // A book's item number is 14'000'000 plus its skill, so owning this one means 502 is learned.
  ZKUserInfo::my.Items = {Make<ItemData>([](auto& book) { book.ItemType = 14'000'502, book.ItemCount = 1; })};
  EXPECT_EQ(GetLearnedFirendshipSkillBooks(), std::vector<std::int64_t>{14'000'502});

  Fill(Tables().FriendshipGiftBonusInfo, "giftID bonusResionType unitID\n 5 2 7");
  auto gift = Make<ItemData>([](auto& gift) { gift.ItemType = 33'001'005; });
  auto unit = [](int id, UnitRegionType region) {
    return *Make<UnitInfoScript>([=](auto& unit) { unit.unitID = id, unit.regionType = region; });
  };
  // A fitting region brings 100 and a fitting unit 30, and the two add up. The second unit lies in
  // another region and gets the 30 alone.
  EXPECT_EQ(GetFriendShipGiftBonus(*gift, unit(7, UnitRegionType::Family)), 130);
  EXPECT_EQ(GetFriendShipGiftBonus(*gift, unit(7, UnitRegionType::VORN)), 30);
}

TEST_F(GrowingPlayer, PowerCountsEquipmentPetsAndSkills) {
  Fill(Tables().UnitInfo, "unitID regionType classType\n 10 1 3");
  Fill(Tables().ItemInfo, "ItemType rarity setID\n 4010000 5 0\n 3001001 3 5\n 3002001 3 5\n 28000002 3 0");
  Fill(Tables().BaseStat, "rarity unitClassType Atk\n 5 3 1000");
  Fill(Tables().EquipMainStat, "itemType statType value\n 3001001 1 200");
  Fill(Tables().StatBattlePointInfo, "statType battlePoint devideVal\n 1 2 1");
  Fill(Tables().OtherBattlePointInfo, "battleType battlePoint\n 7 10");
  Fill(Tables().PetInfo, "petID statGroup\n 2 1");
  Fill(Tables().PetStat, "statGroup rarity statType statVal enhancestatVal\n 1 1 1 50 80");
  auto unit = Own(10);
  // Each ATK is worth 2 points. The weapon's 200 later make 2400, the pet's 50 make 2500, and its
  // boosted 80 make 2560.
  EXPECT_EQ(GetBattlePoint(*unit), 2000);

  ZKUserInfo::my.Items = {
      Make<ItemData>([](auto& item) { item.ItemUID = 1, item.ItemType = 3001001, item.ItemCount = 1; }),
      Make<ItemData>([](auto& item) { item.ItemUID = 2, item.ItemType = 3002001, item.ItemCount = 1; })};
  unit->weapon = 1, unit->armor = 2;
  EXPECT_EQ(GetBattlePoint(*unit), 2400);
  EXPECT_EQ(*GetUnitSetItemList(*unit).Find(5), 2);
  EXPECT_EQ(GetBattlePoint(*unit, 2), 2500);
  // The boost ends at the latest possible time, so it is running whatever the clock says.
  ZKUserInfo::my.petEquipJewelData = {
      Make<PetEquipJewelData>([](auto& pet) { pet.petID = 2, pet.boostTime = DateTime::Max(); })};
  EXPECT_EQ(GetBattlePoint(*unit, 2), 2560);

  auto skill = Make<SkillinfoScript>([](auto& skill) { skill.skillID = 70, skill.skillType = SkillType::GodsWarter1; });
  indexes.dicUnitSkillInfo[10].push_back(skill);
  EXPECT_EQ(GetBattlePoint(*unit), 2400);  // not learned yet
  ZKUserInfo::my.SkillDatas = {Make<SkillData>([](auto& data) { data.skillID = 70, data.skillLevel = 4; })};
  // A learned skill adds its level times the battlePoint of its kind, 4 × 10.
  EXPECT_EQ(GetBattlePoint(*unit), 2440);

  auto stat = [](EStatType type, int value) {
    return Make<AccountStatData>([=](auto& stat) { stat.statType = type, stat.totalVal = value; });
  };
  ZKUserInfo::my.accountStatData = {stat(EStatType::SCOUT_ATK, 30), stat(EStatType::REGION_REGULAR_ATK, 4),
                                    stat(EStatType::SPEAR_BEARER_ATK, 999), stat(EStatType::ATK_ENHANCE, 100'000)};
  // ATK is 1000 + 200 + 30 + 4; the stat of another class is ignored. An enhancement of 100'000 is
  // a tenth, worked out on the whole sum and cut from 123.4 to 123.
  EXPECT_EQ(GetTotalStat(*unit, Define::ETOTAL_STATE::ATK), 1234 + 123);
  EXPECT_EQ(GetAccountStatByRegionType(UnitRegionType::Freedom, EStatType::STATUS_EFFECT_RESIST),
            EStatType::REGION_FREEDOM_STATUS_EFFECT_RESIST);
  // A stat that has no regional form gives NONE, and so does the class Common below, which has no
  // stats of its own.
  EXPECT_EQ(GetAccountStatByRegionType(UnitRegionType::Freedom, EStatType::CIRITICAL_DAMAGE_UP), EStatType::NONE);
  EXPECT_EQ(GetAccountStatByClassType(EUNIT_CLASS_TYPE::WAVE_CONTROLLER, EStatType::STATUS_EFFECT_HIT),
            EStatType::WAVE_CONTROLLER_STATUS_EFFECT_HIT);
  EXPECT_EQ(GetAccountStatByClassType(EUNIT_CLASS_TYPE::Common, EStatType::ATK), EStatType::NONE);
}

TEST_F(PlayerTest, UnitListsKeepTheirOrderWithinARarity) {
  SetRarities({{1, ItemRarity::Hero}, {2, ItemRarity::Legend}, {3, ItemRarity::Legend}, {4, ItemRarity::Hero}});
  DataManager::indexes.zubList = {2, 9};
  for (int id : {1, 2, 3, 4, 5}) my.Units.push_back(Make<UnitData>([&](auto& unit) { unit.UnitID = id; }));
  auto ids = [](const List<Ref<UnitData>>& units) { return Values(units, &UnitData::UnitID); };
  // Units of equal rarity keep the order they were added in, which takes a stable sort. Unit 5 has
  // no rarity, counts as 0 and comes last.
  EXPECT_EQ(ids(GetUnitRarityOrderByDescending()), (std::vector{2, 3, 1, 4, 5}));
  EXPECT_EQ(ids(GetLegendUnits()), (std::vector{2, 3}));
  // Unit 2 is in zubList and is therefore left out here. GetZubListData instead follows zubList
  // itself and returns 9 although it isn't owned.
  EXPECT_EQ(ids(GetUnitListData()), (std::vector{3, 1, 4, 5}));
  EXPECT_EQ(ids(GetRarityUnits(0)), std::vector{5});
  EXPECT_EQ(ids(GetZubListData()), (std::vector{2, 9}));
}

TEST_F(PlayerTest, AVoiceMayCelebrateOverTheTurnOfTheYear) {
  Tables().UnitCelebrationVoiceList.Replace(
      List<Ref<UnitCelebrationVoiceListScript>>{Make<UnitCelebrationVoiceListScript>([](auto& row) {
        row.unitID = 1, row.celebrationVoiceID = 4, row.startMonth = 12, row.startDay = 25, row.endMonth = 1,
        row.endDay = 5;
      })});
  // The month must be at least 12 or at most 1, and the day number at least 25 or at most 5. So
  // 12/3 passes on both counts, 12/20 fails on its day and 6/28 on its month.
  std::tuple<int, int, bool> days[] = {{12, 28, true},  {1, 3, true},  {12, 3, true}, {1, 28, true},
                                       {12, 20, false}, {6, 28, false}};  // month and day apart
  for (auto [month, day, celebrates] : days) {
    Clock::SetUtc(DateTime::Of(2025, month, day));
    EXPECT_EQ(bool(IsCelebrationVoiceMode(1).voice), celebrates) << month << "/" << day;
  }
  EXPECT_FALSE(IsCelebrationVoiceMode(1).bought);
}

TEST_F(PlayerTest, FriendshipIsFullAtTheEndOfItsGrade) {
  SetRarities({{1, ItemRarity::Hero}});
  Tables().FriendshipGrade.Replace(List<Ref<FriendshipGradeScript>>{
      Make<FriendshipGradeScript>([](auto& row) { row.friendshipGrade = 1, row.friendshipLevel = 5; }),
      Make<FriendshipGradeScript>([](auto& row) { row.friendshipGrade = 2, row.friendshipLevel = 9; })});
  auto level = [](int number, std::int64_t points) {
    return Make<FriendshipLevelScript>([&](auto& row) {
      row.unitRarity = ItemRarity::Hero, row.friendshipLevel = number, row.friendshipPoint = points;
    });
  };
  Tables().FriendshipLevel.Replace(List<Ref<FriendshipLevelScript>>{level(5, 100), level(9, 300)});
  auto unit = Make<UnitData>([](auto& data) { data.UnitID = 1, data.friendshipPoint = 50; });
  my.Units = {unit, Make<UnitData>([](auto& data) { data.UnitID = 2; })};
  // The percentage runs to the last level of the grade: level 5 needs 100 points, so 50 points are
  // half.
  EXPECT_EQ(GetUnitFriendshipPercent(1), 50);
  unit->friendshipPoint = 100;
  EXPECT_TRUE(IsFriendshipPointMax(1));
  // In grade 2 the same 100 points are the start of a span that ends at 300, so the percentage
  // drops to 0 and the unit is no longer full.
  unit->friendshipGrade = 2;
  EXPECT_EQ(GetUnitFriendshipPercent(1), 0);
  EXPECT_FALSE(IsFriendshipPointMax(1));
  EXPECT_FALSE(IsFriendshipPointMax(2));  // of a rarity without levels
}

TEST_F(PlayerTest, AMemberStandsAtTheLastStepThatCounts) {
  auto& road = *my.memberRevolutionRoadData;
  auto mission = [](int step) {
    return Make<MemberRevolutionMissioInfoScript>([&](auto& row) { row.unitID = 1, row.revolutionRoadStep = step; });
  };
  // Steps arrive out of order, so the last one stored isn't the furthest.
  for (int step : {3, 1, 2})
    road.SetMemberRevolutionRoadUnitData(
        Make<MemberRevolutionRoadUnitData>([&](auto& unit) { unit.unitID = 1, unit.revolutionRoadStep = step; }));
  // Only steps that have a mission count, so 3 is passed over for 2. The table is looked at when
  // asked: replacing it below changes the answer without storing the steps again.
  Tables().MemberRevolutionMissioInfo.Replace(List<Ref<MemberRevolutionMissioInfoScript>>{mission(1), mission(2)});
  EXPECT_EQ(road.GetUnitData(1)->revolutionRoadStep, 2);
  Tables().MemberRevolutionMissioInfo.Replace(List<Ref<MemberRevolutionMissioInfoScript>>{mission(5)});
  // None of the stored steps has a mission now, and the highest one, 3, is returned instead.
  EXPECT_EQ(road.GetUnitData(1)->revolutionRoadStep, 3);
  EXPECT_FALSE(road.GetUnitData(2));
  EXPECT_TRUE(road.IsMemberRevolutionUnitAlarm(1));
  // An alarm is on until it is set, and setting it marks it as seen.
  road.SetMemberRevolutionUnitAlarm(1);
  EXPECT_FALSE(road.IsMemberRevolutionUnitAlarm(1));
}

TEST_F(PlayerTest, UnitsPassAFilterInAllThreeGroups) {
  Tables().UnitInfo.Replace(List<Ref<UnitInfoScript>>{Make<UnitInfoScript>([](auto& row) {
    row.unitID = 1, row.DamageType = DamageType::MAGICAL, row.classType = EUNIT_CLASS_TYPE(2),
    row.regionType = UnitRegionType::VORN;
  })});
  CharacterFilter2::Units units{Make<UnitData>([](auto& unit) { unit.UnitID = 1; }),
                                Make<UnitData>([](auto& unit) { unit.UnitID = 2; })};
  // One bit from each of the three groups is needed to let unit 1 pass. Unit 2 has no row in
  // UnitInfo and can't match.
  int all = 1 << 1 | 1 << 10 | 1 << 19;
  EXPECT_EQ(CharacterFilter2::GetFilteringList(all, units).size(), 1u);
  // With one group left empty nothing passes, even though the other two still match.
  EXPECT_EQ(CharacterFilter2::GetFilteringList(all & ~(1 << 19), units).size(), 0u);
  // A filter of 0 means no filtering and hands back the given list itself, which comparing begin()
  // shows.
  EXPECT_EQ(CharacterFilter2::GetFilteringList(0, units).begin(), units.begin());

  struct Owner : Component {};
  auto& list = Scene::Active().AddRoot("list");
  my.characterFilter->filterValue = 5;
  // The first subscription puts the value back to 0. A further one on the same object, while the
  // first is still alive, leaves the chosen value alone.
  my.characterFilter->Subscribe([] {}, &list.Add<Owner>());
  EXPECT_EQ(my.characterFilter->filterValue, 0);
  my.characterFilter->filterValue = 5;
  my.characterFilter->Subscribe([] {}, &list.Add<Owner>());
  EXPECT_EQ(my.characterFilter->filterValue, 5);
  // Takes the root and both owners out of the active scene before the test ends.
  list.DestroyNow();
}
