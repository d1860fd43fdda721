/*
 * Checks calculations about units and the modes they fight in: levels, regions, friendship,
 * formations, battle power, parties, bots and stored options. The fixture lays down a level curve
 * and a few constants; the tests add their own tables and player data and compare exact results.
 * Several tests change one input at a time and repeat the question, so a later number builds on
 * the earlier ones. Filling a table replaces its rows, which includes the constants from the
 * fixture.
 */
#include "../state/make.hpp"
#include "../state/recorders.hpp"
#include "fill.hpp"
#include "model/rules/numbered.hpp"
#include "state/arena/ai_player.hpp"
#include "state/party/formations.hpp"
#include "state/party/party_types.hpp"
#include "state/social/stored_options.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_power.hpp"

using namespace Defines;
using namespace DataManager;
using namespace DataManagerExtension;

namespace {

// Constant 7 is the highest level, 13. Constants 54 and 55 are the gift bonuses for a matching
// region and a matching unit. Total experience is compared with unitExp, so level 10 spans 1000 to
// 1500.
struct UnitQueries : PlayerTest {
  UnitQueries() {
    indexes = {};
    Fill(Tables().UnitLevel, "unitlevel unitExp\n 9 0\n 10 1000\n 11 1500\n 12 2500\n 13 3000");
    Fill(Tables().ConstValue, "type value\n 7 13\n 54 100\n 55 30");
  }
  static Ref<UnitData> Own(int unitID) {
    auto unit = Make<UnitData>([=](auto& unit) { unit.UnitID = unitID; });
    ZKUserInfo::my.Units.push_back(unit);
    return unit;
  }
};

}  // namespace

TEST_F(UnitQueries, LevelsAndHowFullTheirBarsAre) {
  // Experience below the first row, even a negative amount, gives the lowest level in the table,
  // and anything past the end gives the highest.
  for (auto [exp, level] : {std::pair{-5, 9}, {999, 9}, {1000, 10}, {2499, 11}, {99'999, 13}})
    EXPECT_EQ(GetUserLevel(exp), level) << exp;
  // Returns the percentage gained over all bars: 1000 + 1700 = 2700 fills the bars of levels 10
  // and 11 and reaches 200 of the 500 in level 12, so 100 + 100 + 40 = 240. What was already
  // filled at the start isn't counted.
  EXPECT_DOUBLE_EQ(GetExpPercent(1700, 10, 1000), 240);
  EXPECT_DOUBLE_EQ(GetExpPercent(250, 10, 1000), 50);
  EXPECT_DOUBLE_EQ(GetExpPercent(1000, 11, 2000), 50 + 100);  // up to the last level, whose bar is empty
  // The last level has no next row to measure against, so its bar counts as full.
  EXPECT_DOUBLE_EQ(GetExpPercent(10, 13, 3000), 100);
  EXPECT_FLOAT_EQ(GetCurrentExpPer(1250), 50);
  ZKUserInfo::my.gameProgressInfo->unitLevelExp = 1000;
  // Measured against the bar of the player's current level: 1000 experience is level 10 with a
  // span of 500, and 6173 / 500 is 1234.6 percent. It isn't capped at 100.
  EXPECT_EQ(GetExpPer(6173), "1,234.60");
  // The cap is now 11, so 2600 no longer gives level 12. The 3 levels passed to GetUnitLevel are
  // added after the cap: 11 + 3 = 14.
  Fill(Tables().ConstValue, "type value\n 7 11");
  EXPECT_EQ(GetLevel(2600), 11);
  EXPECT_EQ(GetUnitLevel(2600, 0, 3), 14);
}

TEST_F(UnitQueries, RegionsBeatEachOtherInACircle) {
  using R = UnitRegionType;
  for (auto a : {R::None, R::Regular, R::Family, R::VORN, R::Freedom})
    for (auto b : {R::None, R::Regular, R::Family, R::VORN, R::Freedom}) {
      // Pairs outside the circle have no winner in either direction: equal regions, a None on one
      // side, and the opposites Regular with VORN and Freedom with Family.
      bool wins = (a == R::Regular && b == R::Freedom) || (a == R::Freedom && b == R::VORN) ||
                  (a == R::VORN && b == R::Family) || (a == R::Family && b == R::Regular);
      EXPECT_EQ(CheckRegionTypeWinner(a, b), wins) << int(a) << int(b);
    }
  // Rarity is found through the unit's item, 4'000'000 plus the ID times 1000: unit 10 has 6, unit
  // 11 has 5.
  Fill(Tables().ItemInfo, "ItemType rarity\n 4010000 6\n 4011000 5");
  Fill(Tables().UnitInfo, "unitID regionType\n 10 0\n 11 0\n 12 2");
  EXPECT_EQ(GetUnitRegion(*GetUnitInfo(10)), R::None);
  for (int id : {10, 11, 12}) Own(id)->regionType = R::VORN;
  EXPECT_EQ(GetUnitRegion(*GetUnitInfo(10)), R::VORN);  // chosen by the player
  // The player's choice counts for unit 10 but not for unit 11, whose rarity is 5. Unit 12 has a
  // region in its own row, and that one beats the choice.
  EXPECT_EQ(GetUnitRegion(*GetUnitInfo(11)), R::None);
  EXPECT_EQ(GetUnitRegion(*GetUnitInfo(12)), R::Family);
}

TEST_F(UnitQueries, FriendshipIsLimitedByItsGrade) {
  Fill(Tables().FriendshipLevel, "unitRarity friendshipLevel friendshipPoint\n 5 1 0\n 4 2 100\n 4 8 200");
  Fill(Tables().FriendshipGrade, "friendshipGrade friendshipLevel\n 1 5");
  struct Case {
    int grade, points, level;
  };
  // 200 points would be level 8, but grade 1 stops at 5. Below the first row the level is 1. A
  // grade without a row gives 0 here, while GetUnitFriendshipLevel leaves the level uncapped in
  // that case.
  for (auto [grade, points, level] : {Case{1, 100, 2}, Case{1, 99, 1}, Case{1, 200, 5}, Case{3, 200, 0}})
    EXPECT_EQ(GetFriendShipLevel(grade, ItemRarity::Hero, points), level) << grade << " " << points;

  Fill(Tables().FriendshipUnit, "unitID friendShipSkillID\n 7 501\n 7 502\n 7 999");
  Fill(Tables().Skillinfo, "skillID skillType\n 501 7\n 502 7");
  indexes.zubList = {7};
  ZKUserInfo::my.serverEvents = {Make<TimeEvent>([](auto& event) {
    event.eventSubID = int(ServerEventType::FriendShipSkillLock), event.eventSubID2 = 501,
    event.endTime = DateTime::Max();
  })};
  // Skill 501 is locked by the event and 999 has no Skillinfo row, so both are left out.
  EXPECT_EQ(Column(GetFriendShipSkillInfo(7, SkillType::FriendShip), &SkillinfoScript::skillID),
            std::vector{502});
  EXPECT_TRUE(GetLearnedFirendshipSkillBooks().empty());
  ZKUserInfo::my.Items = {Make<ItemData>([](auto& book) { book.ItemType = 14'000'502, book.ItemCount = 1; })};
  // A book is 14'000'000 plus its skill, and it is reported once the player holds one.
  EXPECT_EQ(GetLearnedFirendshipSkillBooks(), std::vector<std::int64_t>{14'000'502});

  Fill(Tables().FriendshipGiftBonusInfo, "giftID bonusResionType unitID\n 5 2 7");
  auto gift = Make<ItemData>([](auto& gift) { gift.ItemType = 33'001'005; });
  auto unit = [](int id, UnitRegionType region) {
    return *Make<UnitInfoScript>([=](auto& unit) { unit.unitID = id, unit.regionType = region; });
  };
  // The bonuses add up: the region gives 100 and the unit 30. With another region the unit's 30
  // remains. The gift's row is found by the end of its item type, 005.
  EXPECT_EQ(GetFriendShipGiftBonus(*gift, unit(7, UnitRegionType::Family)), 130);
  EXPECT_EQ(GetFriendShipGiftBonus(*gift, unit(7, UnitRegionType::VORN)), 30);
}

TEST_F(UnitQueries, FormationsStrengthenTheirRows) {
  Fill(Tables().FormationStatType, R"(
    FormationID  FormationType  Stat1Region  Stat1Class  Stat1Type  Stat2Region  Stat2Class  Stat2Type
    1            0              0            3           13         0            0           15)");
  Fill(Tables().FormationLevelStat,
       "FormationID FormationType Level BaseStat1PPM BaseStat2PPM\n 1 0 4 150 150000");
  UnitInfoScript scout;
  std::vector<FormationBuff> buffs;
  TryGetPartyFormationBuff(1, 4, Define::EPARTY_FORMATION::FOWARD, scout, buffs);
  EXPECT_EQ(buffs.size(), 1u);  // the first is for scouts
  scout.classType = EUNIT_CLASS_TYPE::SCOUT;
  // Results are appended and the vector isn't cleared: one buff from the first call and two from
  // this one make three. The region and class values of 0 let the second stat apply to any unit.
  TryGetPartyFormationBuff(1, 4, Define::EPARTY_FORMATION::FOWARD, scout, buffs);
  ASSERT_EQ(buffs.size(), 3u);
  // A fixed buff keeps its number as it is, while a relative one is divided by a million: 150000
  // becomes 0.15.
  EXPECT_EQ(buffs[1], (FormationBuff{Define::EBUFF_TYPE::ATK_UP_FIXED, 150.f}));
  EXPECT_FLOAT_EQ(buffs[2].second, 0.15f);
  Fill(Tables().FormationLvCost, "formationType Level ItemType Count Gold tarnvelCount\n 1 2 55 0 500 3");
  // Gold and tarnvel are turned into items of their own types. Item 55 has a count of 0 and is
  // left out of the cost.
  EXPECT_EQ(Column(GetBattleFormationEnhanceCost(Defines::PartyFormation(1), 2), &ItemData::ItemType),
            (std::vector<std::int64_t>{1'001'000, 6'020'000}));
}

TEST_F(UnitQueries, PowerCountsEquipmentPetsAndSkills) {
  Fill(Tables().UnitInfo, "unitID regionType classType\n 10 1 3");
  Fill(Tables().ItemInfo, "ItemType rarity setID\n 4010000 5 0\n 3001001 3 5\n 3002001 3 5\n 28000002 3 0");
  Fill(Tables().BaseStat, "rarity unitClassType Atk\n 5 3 1000");
  Fill(Tables().EquipMainStat, "itemType statType value\n 3001001 1 200");
  Fill(Tables().StatBattlePointInfo, "statType battlePoint devideVal\n 1 2 1");
  Fill(Tables().OtherBattlePointInfo, "battleType battlePoint\n 7 10");
  Fill(Tables().PetInfo, "petID statGroup\n 2 1");
  Fill(Tables().PetStat, "statGroup rarity statType statVal enhancestatVal\n 1 1 1 50 80");
  auto unit = Own(10);
  // Unit 10 has rarity 5 through item 4010000 and class 3, so its attack is 1000, worth 2 points
  // each.
  EXPECT_EQ(GetBattlePoint(*unit), 2000);

  ZKUserInfo::my.Items = {
      Make<ItemData>([](auto& item) { item.ItemUID = 1, item.ItemType = 3001001, item.ItemCount = 1; }),
      Make<ItemData>([](auto& item) { item.ItemUID = 2, item.ItemType = 3002001, item.ItemCount = 1; })};
  unit->weapon = 1, unit->armor = 2;
  // The weapon adds 200 attack: 1200 * 2 = 2400. The armor has no main stat row and adds nothing,
  // but it does count as the second piece of set 5.
  EXPECT_EQ(GetBattlePoint(*unit), 2400);
  EXPECT_EQ(*GetUnitSetItemList(*unit).Find(5), 2);
  // The second argument is a pet: its 50 attack adds 100 points. While its boost runs, the 80 from
  // enhancestatVal replaces the 50, which makes 2560.
  EXPECT_EQ(GetBattlePoint(*unit, 2), 2500);
  ZKUserInfo::my.petEquipJewelData = {
      Make<PetEquipJewelData>([](auto& pet) { pet.petID = 2, pet.boostTime = DateTime::Max(); })};
  EXPECT_EQ(GetBattlePoint(*unit, 2), 2560);

  auto skill = Make<SkillinfoScript>(
      [](auto& skill) { skill.skillID = 70, skill.skillType = SkillType::GodsWarter1; });
  indexes.dicUnitSkillInfo[10].push_back(skill);
  EXPECT_EQ(GetBattlePoint(*unit), 2400);  // not learned yet
  ZKUserInfo::my.SkillDatas = {Make<SkillData>([](auto& data) { data.skillID = 70, data.skillLevel = 4; })};
  // A learned skill adds its level times the points of its type: 4 * 10 = 40. Standing in the
  // unit's skill index isn't enough.
  EXPECT_EQ(GetBattlePoint(*unit), 2440);

  auto stat = [](EStatType type, int value) {
    return Make<AccountStatData>([=](auto& stat) { stat.statType = type, stat.totalVal = value; });
  };
  ZKUserInfo::my.accountStatData = {stat(EStatType::SCOUT_ATK, 30), stat(EStatType::REGION_REGULAR_ATK, 4),
                                    stat(EStatType::SPEAR_BEARER_ATK, 999),
                                    stat(EStatType::ATK_ENHANCE, 100'000)};
  // Attack is 1200 with the weapon, plus 30 for scouts and 4 for the Regular region, so 1234.
  // ATK_ENHANCE is in millionths, here a tenth, and adds 123.4 cut to 123. The spear bearer stat
  // is for another class.
  EXPECT_EQ(GetTotalStat(*unit, Define::ETOTAL_STATE::ATK), 1234 + 123);
  EXPECT_EQ(GetAccountStatByRegionType(UnitRegionType::Freedom, EStatType::STATUS_EFFECT_RESIST),
            EStatType::REGION_FREEDOM_STATUS_EFFECT_RESIST);
  EXPECT_EQ(GetAccountStatByRegionType(UnitRegionType::Freedom, EStatType::CIRITICAL_DAMAGE_UP),
            EStatType::NONE);
  EXPECT_EQ(GetAccountStatByClassType(EUNIT_CLASS_TYPE::WAVE_CONTROLLER, EStatType::STATUS_EFFECT_HIT),
            EStatType::WAVE_CONTROLLER_STATUS_EFFECT_HIT);
  EXPECT_EQ(GetAccountStatByClassType(EUNIT_CLASS_TYPE::Common, EStatType::ATK), EStatType::NONE);
}

TEST_F(UnitQueries, PartiesOfTheModes) {
  Fill(Tables().PartyConfig, "partyType partyCount\n 1 5\n 3 6");
  // Indexes start at 0, so a count of 5 allows 0 to 4.
  EXPECT_EQ(GetPartyPresetTypeByIndex(PartyType::Story, 4), PartyType::Party5Preset4);
  EXPECT_EQ(GetPartyPresetTypeByIndex(PartyType::Story, 5), PartyType::UNKNOWN);
  EXPECT_EQ(GetPartyPresetTypeByIndex(PartyType::RicePot, 6), PartyType::Party6Preset6);  // not configured
  EXPECT_EQ(GetBossScorePartyMemberCount(BossScoreDungeonType::ZararAruvOve), -1);
  EXPECT_EQ(GuildDungeonPartyNumber(PartyType::GuildDungeonVorn2), 2);
  EXPECT_EQ(GuildDungeonPartyNumber(PartyType::GuildDungeonFreedom1), 1);
  EXPECT_EQ(WorldBossDungeoPartyNumber(PartyType::WorldBossMiddleDungeon), 0);
  EXPECT_EQ(WorldBossDungeoPartyNumber(PartyType::WorldBossDungeon4), 4);
  EXPECT_EQ(GetDataWorldAreaType(PartyType::DataWorldDungeon4), DataWorldAreaType::Guild);

  Fill(Tables().UnitInfo, "unitID regionType\n 1 1\n 2 1\n 3 2\n 4 1");
  indexes.zubList = {4};
  auto party = Make<Party>([](auto& party) {
    party.CharacterType1 = 4, party.CharacterType2 = 1, party.CharacterType4 = 2, party.CharacterType6 = 3;
  });
  auto without = GetPartyRegionCount(*party, UnitRegionType::Regular, false),
       with = GetPartyRegionCount(*party, UnitRegionType::Regular, true);
  // Unit 4 is in zubList, and without the flag it is left out of both counts. With it the region
  // rises from 2 to 3. Empty places in the party count nowhere.
  EXPECT_EQ(std::tuple(without.region, without.others, with.region, with.others), std::tuple(2, 1, 3, 1));
  // The party names units the player doesn't own, so there is no unit to pick.
  EXPECT_EQ(GetPartyHighestBattlePointUnitID(*party), -1);
}

TEST_F(UnitQueries, BotsLookLikePlayers) {
  Fill(Tables().AiUserInfo, "botID botGrade NickName\n 900 2 Vor");
  Fill(Tables().AiPartyUnitData, "botGrade partyIndex UnitID\n 2 2 11\n 2 2 12\n 2 7 13\n 3 1 14");
  Fill(Tables().AiAccountStatData, "botGrade statType totalVal\n 2 1 5\n 2 4 0");
  Fill(Tables().AiParty, "botGrade selFormation\n 2 3");
  EXPECT_FALSE(GetAiPlayerData(900, PartyType::Arena));  // its formation is missing
  Fill(Tables().AiPartyFormationInfo, "botGrade formationLevel10\n 2 8");
  auto bot = GetAiPlayerData(900, PartyType::Arena);
  ASSERT_TRUE(bot);
  EXPECT_EQ(bot->partyData->CharacterType2, 12);
  // Units of the bot's other party, index 7, are included too, so this holds more than the arena
  // party. The account stat with a total of 0 is dropped.
  EXPECT_EQ(bot->partyUnitInfo.size(), 3u);
  EXPECT_EQ(bot->accountStat.size(), 1u);
  EXPECT_EQ(bot->partiPomationLevel->formationLevel10, 8);
}

TEST_F(UnitQueries, OptionsFillUpFromTheirDefaults) {
  auto options = [](int first, int second) {
    return Make<ClientOptionData>([=](auto& data) {
      // -1 marks an option that isn't set. All ten fields need it, because 0 is a real value and
      // would hide a missing option.
      for (auto field : NUMBERED(ClientOptionData, optionValue, 10)) data.*field = -1;
      data.optionValue1 = first, data.optionValue2 = second;
    });
  };
  // The server's data is old if it lacks a value that the first argument has, here 5 against -1. A
  // value missing on the first side doesn't count.
  EXPECT_TRUE(CheckServerOptionDataOld(*options(5, -1), *options(-1, 3)));
  EXPECT_FALSE(CheckServerOptionDataOld(*options(-1, -1), *options(-1, 3)));
  auto mine = options(0, -1);
  // Fills just the unset fields: the 0 stays and the second becomes 4. The result says whether
  // anything changed, so the same call further down returns false.
  EXPECT_TRUE(ApplyDefaultOption(*mine, *options(9, 4)));
  EXPECT_TRUE(CompareOptionData(*mine, *options(0, 4)));
  EXPECT_FALSE(ApplyDefaultOption(*mine, *options(9, 4)));
  // Positions start at 0, so 1 reads optionValue2, and 10 lies past the last field and gives -1.
  EXPECT_EQ(GetOptionData({mine}, GamePlayOption::InGame, 1), 4);
  EXPECT_EQ(GetOptionData({mine}, GamePlayOption::InGame, 10), -1);
  EXPECT_EQ(ConvertLanguage(23), SystemLanguage::Korean);
  EXPECT_EQ(ConvertLanguage(42), SystemLanguage::English);
}
