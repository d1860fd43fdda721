/*
 * Checks the rules for parties: what formations add, how parties are numbered and counted, which
 * edits are allowed and which party a mode starts with. Tables and the player's parties are set
 * first, then the rule functions are asked. An edit yields either a new party or the number of a
 * refusal text and leaves the stored party alone. zubList says which units are protagonists, and
 * many of the expected results depend on it.
 */
#include "model/rules/numbered.hpp"
#include "player.hpp"
#include "state/party/formations.hpp"
#include "state/party/parties.hpp"
#include "model/rules/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/party/party_skills.hpp"
#include "state/party/party_types.hpp"
#include "state/units/unit_power.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using namespace DataManager;
using namespace DataManagerExtension;

TEST_F(GrowingPlayer, FormationsStrengthenTheirRows) {
  // The first stat asks for class 3, the scouts. A 0 for region or class sets no condition, so the
  // second stat goes to every unit.
  Fill(Tables().FormationStatType, R"(
    FormationID  FormationType  Stat1Region  Stat1Class  Stat1Type  Stat2Region  Stat2Class  Stat2Type
    1            0              0            3           13         0            0           15)");
  Fill(Tables().FormationLevelStat, "FormationID FormationType Level BaseStat1PPM BaseStat2PPM\n 1 0 4 150 150000");
  UnitInfoScript scout;
  std::vector<FormationBuff> buffs;
  TryGetPartyFormationBuff(1, 4, Define::EPARTY_FORMATION::FOWARD, scout, buffs);
  EXPECT_EQ(buffs.size(), 1u);  // the first is for scouts
  scout.classType = EUNIT_CLASS_TYPE::SCOUT;
  // Buffs are appended to the vector and not cleared: one from the call before plus two now makes
  // three.
  TryGetPartyFormationBuff(1, 4, Define::EPARTY_FORMATION::FOWARD, scout, buffs);
  ASSERT_EQ(buffs.size(), 3u);
  // A fixed stat keeps its table value of 150, while a rate is given in millionths: 150000 becomes
  // 0.15.
  EXPECT_EQ(buffs[1], (FormationBuff{Define::EBUFF_TYPE::ATK_UP_FIXED, 150.f}));
  EXPECT_FLOAT_EQ(buffs[2].second, 0.15f);
  // Item 55 has a count of 0 and is left out. The Gold and tarnvelCount columns become items of
  // their own.
  Fill(Tables().FormationLvCost, "formationType Level ItemType Count Gold tarnvelCount\n 1 2 55 0 500 3");
  EXPECT_EQ(Column(GetBattleFormationEnhanceCost(Defines::PartyFormation(1), 2), &ItemData::ItemType),
            (std::vector<std::int64_t>{1'001'000, 6'020'000}));
}

TEST_F(GrowingPlayer, PartiesOfTheModes) {
  Fill(Tables().PartyConfig, "partyType partyCount\n 1 5\n 3 6");
  // Indexes start at 0, so a party count of 5 allows 0 to 4. Index 5 is UNKNOWN, but for a type
  // without a row the index is not limited.
  EXPECT_EQ(GetPartyPresetTypeByIndex(PartyType::Story, 4), PartyType::Party5Preset4);
  EXPECT_EQ(GetPartyPresetTypeByIndex(PartyType::Story, 5), PartyType::UNKNOWN);
  EXPECT_EQ(GetPartyPresetTypeByIndex(PartyType::RicePot, 6), PartyType::Party6Preset6);  // not configured
  EXPECT_EQ(GetBossScorePartyMemberCount(BossScoreDungeonType::ZararAruvOve), -1);
  EXPECT_EQ(GuildDungeonPartyNumber(PartyType::GuildDungeonVorn2), 2);
  EXPECT_EQ(GuildDungeonPartyNumber(PartyType::GuildDungeonFreedom1), 1);
  // The middle dungeon has no number of its own and gives 0.
  EXPECT_EQ(WorldBossDungeoPartyNumber(PartyType::WorldBossMiddleDungeon), 0);
  EXPECT_EQ(WorldBossDungeoPartyNumber(PartyType::WorldBossDungeon4), 4);
  EXPECT_EQ(GetDataWorldAreaType(PartyType::DataWorldDungeon4), DataWorldAreaType::Guild);

  Fill(Tables().UnitInfo, "unitID regionType\n 1 1\n 2 1\n 3 2\n 4 1");
  indexes.zubList = {4};
  // Unit 4 is a protagonist of region 1. Without him units 1 and 2 count for the region and 3 for
  // the others; with him the region has three. When left out he does not count among the others
  // either, nor do the empty places.
  auto party = Make<Party>([](auto& party) {
    party.CharacterType1 = 4, party.CharacterType2 = 1, party.CharacterType4 = 2, party.CharacterType6 = 3;
  });
  auto without = GetPartyRegionCount(*party, UnitRegionType::Regular, false),
       with = GetPartyRegionCount(*party, UnitRegionType::Regular, true);
  EXPECT_EQ(std::tuple(without.region, without.others, with.region, with.others), std::tuple(2, 1, 3, 1));
  EXPECT_EQ(GetPartyHighestBattlePointUnitID(*party), -1);
}

TEST_F(PlayerTest, AProtagonistBringsHisSkillsIntoTheParty) {
  DataManager::indexes.zubList = {10001};
  my.ZubEquipSkills = {Make<ZubEquipSkill>([](auto& skills) {
    skills.unitID = 10001, skills.partyType = PartyType::Story, skills.skillID2 = 501, skills.passiveID1 = 9001;
  })};
  std::vector<int> skills;
  EXPECT_TRUE(TryGetZubEquipSkill(10001, skills, PartyType::Story));
  // Slots without a skill are skipped, so the list is dense and a position in it does not tell the
  // slot.
  EXPECT_EQ(skills, (std::vector{501, 9001}));
  EXPECT_EQ(GetZubEquipSkill(10001, SkillSlot::passiveSkill1, PartyType::Story), 9001);
  EXPECT_EQ(GetZubEquipSkill(10001, SkillSlot(6), PartyType::Story), 0);
  my.Partys = {PartyOf(PartyType::Story, {0, 1021, 0, 10001, 0, 0})};
  EXPECT_EQ(GetPartyZubUnitID(PartyType::Story), 10001);
  // Slots count from 0, so the fourth place is 3.
  EXPECT_EQ(GetPartyZubUnitSlotIndex(PartyType::Story), 3);
  EXPECT_EQ(GetPartyBattlePoint(PartyType::UNKNOWN), 0);
}

// Places are shown as "1 2 3": 1 is the protagonist, units from 100 on are Ancient.
TEST_F(PlayerTest, WhatAnEditOfAPartyComesTo) {
  DataManager::indexes.zubList = {1, 2};
  SetRarities({{1, ItemRarity::Legend},
               {2, ItemRarity::Legend},
               {5, ItemRarity::Rare},
               {6, ItemRarity::Rare},
               {100, ItemRarity::Ancient},
               {101, ItemRarity::Ancient}});
  SetConst({{ConstDefType::PartyAncientMacCount, 1}});
  // On floor 1 the party may have one unit of region 1 and one of another; floor 2 allows no
  // others. The protagonist counts for neither.
  Fill(Tables().RegionFloorInfo,
       "dungeonID partyType region regionPartyCount otherRegionPartyCount\n 1 19 1 1 1\n 2 19 1 1 0");
  Fill(Tables().UnitInfo, "unitID regionType\n 1 0\n 2 0\n 5 1\n 6 1\n 7 2\n 8 2\n 100 0");
  // The table gives unit 100 no region, but the region in the player's own data is the one that
  // counts, so on the region floor it is refused beside unit 5.
  Own(100)->regionType = UnitRegionType::Regular;  // where the player has sent it

  struct Case {
    std::array<int, 6> before;
    int slot, unit;                        // unit 0: whoever stands there leaves
    std::array<int, 6> after;              // of zeros: refused,
    int refusal = 0;                       // with this text
    PartyType type = PartyType::Story;
  };
  // On the region floor, {1, 5} has its one unit of region 1: adding 6 is refused, but putting 6
  // in the place of 5 keeps the count at one. Unit 7 fills the single place for others, so 8 is
  // refused. A unit that merely moves is not counted twice, and the same holds for the limit of
  // one Ancient unit.
  for (auto& [before, slot, unit, after, refusal, type] : std::vector<Case>{
           {{1, 5, 0, 0, 0, 0}, 2, 5, {1, 0, 5, 0, 0, 0}},                  // moves
           {{1, 5, 6, 0, 0, 0}, 2, 5, {1, 6, 5, 0, 0, 0}},                  // they change places
           {{1, 5, 0, 0, 0, 0}, 1, 6, {1, 6, 0, 0, 0, 0}},                  // takes the place over
           {{1, 5, 0, 0, 0, 0}, 0, 2, {2, 5, 0, 0, 0, 0}},                  // another protagonist instead
           {{1, 5, 0, 0, 0, 0}, 1, 2, {}, 23417},
           {{1, 5, 0, 0, 0, 0}, 0, 0, {}, 23416},
           {{1, 5, 0, 0, 0, 0}, 1, 0, {1, 0, 0, 0, 0, 0}},
           {{1, 100, 0, 0, 0, 0}, 2, 101, {}, 62476},
           {{1, 100, 5, 0, 0, 0}, 2, 100, {1, 5, 100, 0, 0, 0}},            // is in already
           {{1, 5, 0, 0, 0, 0}, 2, 6, {}, 30519, PartyType::RegionFloorRegular},
           {{1, 5, 0, 0, 0, 0}, 2, 100, {}, 30519, PartyType::RegionFloorRegular},
           {{1, 5, 0, 0, 0, 0}, 1, 6, {1, 6, 0, 0, 0, 0}, 0, PartyType::RegionFloorRegular},
           {{1, 5, 0, 0, 0, 0}, 2, 7, {1, 5, 7, 0, 0, 0}, 0, PartyType::RegionFloorRegular},
           {{1, 5, 7, 0, 0, 0}, 3, 8, {}, 30519, PartyType::RegionFloorRegular},
           {{1, 5, 7, 0, 0, 0}, 2, 5, {1, 7, 5, 0, 0, 0}, 0, PartyType::RegionFloorRegular}}) {
    my.Partys = {PartyOf(type, before)};
    auto edit = unit ? PlaceUnit(type, slot, unit) : RemoveUnit(type, slot);
    EXPECT_EQ(edit.refusal, refusal) << unit << " to " << slot;
    // There is a party exactly when there is no refusal. This has to stop the test on a mismatch,
    // since the party is dereferenced next.
    ASSERT_EQ(bool(edit.party), !refusal) << unit << " to " << slot;
    if (edit.party)
      EXPECT_TRUE(ExtendedHelper::CompareParty(*edit.party, *PartyOf(type, after))) << unit << " to " << slot;
    EXPECT_TRUE(ExtendedHelper::CompareParty(*my.Partys[0], *PartyOf(type, before)));  // the player's own stays
  }
  // Floor 2 refuses unit 7, which was accepted in the same place above.
  my.Partys = {PartyOf(PartyType::RegionFloorRegular, {1, 5, 0, 0, 0, 0})};  // a harder floor takes its own only
  EXPECT_EQ(PlaceUnit(PartyType::RegionFloorRegular, 2, 7, Defines::PartyFormation::formationLevel1, 2).refusal, 30519);
}

TEST_F(PlayerTest, EachModeBeginsWithAPartyOfItsOwn) {
  DataManager::indexes.zubList = {1, 2};
  Fill(Tables().EventDungeonInfo, "eventStoryUID partyFixUnit\n 77 5");
  // The unit is found in two steps: dungeon 77 leads to road 3, and road 3 to unit 5. The event
  // table uses the same 77, so one ID serves every case.
  Fill(Tables().RevolutionRoadDungeonInfo, "revolutionDungeonType revolutionRoadType\n 77 3");
  Fill(Tables().RevolutionRoadInfo, "revolutionRoadType unitID\n 3 5");
  Own(1), Own(2), Own(5);
  server.replies[EPGameServer::SetPartyAck] = true;
  struct Case {
    PartyType type;
    std::array<int, 6> before, after;
    int sent = 1;
  };
  // In {6, 1, 7} the protagonist has the second place, so the event's unit 5 takes the third and
  // pushes 7 out. On the revolution road it takes the second place itself. If 5 is already in, the
  // party stays as it is but is still sent.
  for (auto& [type, before, after, sent] : std::vector<Case>{
           {PartyType::RicePot, {}, {1, 5, 6, 0, 0, 0}},                    // like the story's
           {PartyType::RicePot, {2}, {2}, 0},
           {PartyType::SummerEventDungeon, {}, {2}},
           {PartyType::SeasonEventDungeon, {}, {2, 5}},                     // with the dungeon's own unit,
           {PartyType::SeasonEventDungeon, {6, 1, 7}, {6, 1, 5}},           // which stands behind the protagonist
           {PartyType::SeasonEventDungeon, {5, 1, 7}, {5, 1, 7}},
           {PartyType::revolutionRoadDungeon, {6, 1, 7}, {6, 5, 7}},        // takes the protagonist's place,
           {PartyType::revolutionRoadDungeon, {5, 1, 7}, {5, 1, 7}}}) {     // but never stands there twice
    my.Partys = {PartyOf(PartyType::Story, {1, 5, 6, 0, 0, 0})};
    if (before[0]) my.Partys.push_back(PartyOf(type, before));
    server.sent.clear();
    // The type is passed as a parameter because parameters are copied into the coroutine. A
    // capture would die with the temporary lambda while the task is still running.
    Start([](PartyType type) -> Task<> { co_await EnsureParty(type, 77); }(type));
    Loop::Frames(2, 0.01);
    ASSERT_EQ(server.sent.size(), std::size_t(sent)) << int(type);
    // With nothing sent there is no packet of this case to look at; the server would still hold
    // one from an earlier case.
    if (!sent) continue;
    auto party = Ref<PSetPartyReq>(server.packet)->party;
    EXPECT_EQ(party->PartyID, type);
    EXPECT_TRUE(ExtendedHelper::CompareParty(*party, *PartyOf(type, after))) << int(type);
  }
}

TEST_F(PlayerTest, TheFirstUnitThatCameIntoAPartyIsFound) {
  struct Case {
    // A vector and not an array, because no remembered party (empty) differs from a remembered
    // party without units (six zeros).
    std::vector<int> before;
    std::array<int, 6> after;
    int came;
  };
  // Membership is compared, not places: 1 and 2 swap in the third case and just 8 is new. In the
  // last case 15 moves up after 12 has left, so nobody came.
  for (auto& [before, after, came] : std::vector<Case>{
           {{}, {12}, -1},                      // the party is new
           {{0, 0, 0, 0, 0, 0}, {12}, 12},
           {{1, 2, 3, 0, 0, 0}, {2, 1, 8}, 8},  // two changed places
           {{12, 15, 0, 0, 0, 0}, {15}, -1}}) {
    my.beforeUnitIDs = before;
    EXPECT_EQ(GetChangedPartySlotUnitID(*PartyOf(PartyType::Story, after)), came) << after[0];
  }
}
