// What the holders of the modes answer their screens.
#include "make.hpp"
#include "model/popups/house.hpp"
#include "recorders.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/bosses/data_world.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/guild/guild.hpp"
#include "state/house/agit.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_filter.hpp"

using namespace Defines;
using ZKUserInfo::my;

// Replaces the whole ConstValue table with this one row, so a second call within a test would drop
// the constant set by the first.
static void SetConst(ConstDefType type, std::int64_t value) {
  Tables().ConstValue.Replace(List<Ref<ConstValueScript>>{
      Make<ConstValueScript>([&](auto& row) { row.type = type, row.value = value; })});
}

TEST_F(PlayerTest, DataWorldPartiesAreUsedOnceInAStateOfTheSeason) {
  // The last argument is the state within the season. Records made in state 2 are current here,
  // those of state 1 belong to an earlier state.
  SetSeason(SeasonType::DataWorld, 3, 2);
  auto party = [](PartyType id, int state) {
    return Make<DataWorldParty>([&](auto& data) { data.partyID = int(id), data.seasonState = state; });
  };
  auto& world = *my.dataWorldInfo;
  EXPECT_EQ(world.GetTryablePartyCount(), 5);
  world.myDataWorldPartyAttackInfo = {party(PartyType::DataWorldDungeon1, 2),
                                      party(PartyType::DataWorldDungeon2, 1),
                                      party(PartyType::DataWorldDungeon3, 1)};
  world.myDataWorldPartyFailInfo = {party(PartyType::DataWorldDungeon1, 1),
                                    party(PartyType::DataWorldDungeon3, 1),
                                    party(PartyType::DataWorldDungeon4, 2)};
  // An attack in the current state makes a party Used, whatever failed before (1). An attack from
  // an earlier state counts as Conquest (2), unless a failure from that state stands beside it
  // (3). A failure without any attack leaves None (4).
  std::pair<PartyType, DataWorldPartyState> states[] = {
      {PartyType::DataWorldDungeon1, DataWorldPartyState::Used},
      {PartyType::DataWorldDungeon2, DataWorldPartyState::Conquest},
      {PartyType::DataWorldDungeon3, DataWorldPartyState::Fail},
      {PartyType::DataWorldDungeon4, DataWorldPartyState::None},
      {PartyType::DataWorldDungeon5, DataWorldPartyState::None}};
  for (auto [id, state] : states) EXPECT_EQ(world.GetDataWorldPartyState(id), state) << int(id);
  EXPECT_EQ(world.GetDataWorldPartyList(PartyType::DataWorldDungeon3).size(), 4u);
  EXPECT_TRUE(world.GetDataWorldPartyList(PartyType::Story).empty());
  // For an account without a record the answer is -1, which keeps it apart from a total of 0.
  EXPECT_EQ(world.GetGuildUserTotalDealData(9), -1);

  // Nothing goes to the server until the player says yes, and the request is then looked for after
  // a few frames.
  world.SendGuildPartyCancel(PartyType::DataWorldDungeon1, {});
  EXPECT_TRUE(server.sent.empty());
  popups.Last<PBYesNo>().subjectYes();
  Loop::Frames(2, 0.01);
  EXPECT_EQ(server.sent, Strings{"DataWorldGuildPartyCancelReq"});
}

TEST_F(PlayerTest, BossesOfOthersAreShownWhileTheyCanBeFought) {
  // Caps how many bosses already played are listed; bosses still open to attack do not count
  // towards it.
  SetConst(ConstDefType::OtherWorldBossPlayedViewCount, 2);
  Tables().OtherDungeonBossInfo.Replace(
      List<Ref<OtherDungeonBossInfoScript>>{Make<OtherDungeonBossInfoScript>([](auto& row) {
        // endTime is in minutes: a boss opened half an hour ago is still shown below, one opened
        // two hours ago is not.
        row.bossPosition = OtherBoss::boss1, row.dungeonLevel = 1, row.endTime = 60, row.maxHP = 100;
      })});
  // The creation count doubles as the label by which the expected list names each boss.
  auto boss = [&](std::int64_t opener, int count, OtherWorldBossState state, double hoursAgo,
                  std::int64_t deal, int level = 1) {
    return Make<OtherBossDungeonInfo>([&](auto& info) {
      info.openAccountID = opener, info.bossCreateCount = count, info.bossState = state,
      info.totalBossDeal = deal, info.dungeonLevel = level;
      info.openTime = now - TimeSpan::Hours(hoursAgo);
    });
  };
  using enum OtherWorldBossState;
  my.otherBossInfo->myDungeonDatas = {
      boss(1, 10, Play, 50, 0),  boss(1, 11, Create, 0.5, 99), boss(1, 12, Create, 0.5, 100),
      boss(1, 13, Create, 2, 0), boss(1, 14, Play, 10, 0),     boss(1, 15, Play, 20, 0),
      boss(1, 16, Play, 200, 0), boss(1, 17, Create, 0, 0, 9), boss(7, 18, Create, 99, 100)};
  // Of the played bosses 10, 14, 15 and 16 the two most recent stay, 14 and 15. Boss 12 has taken
  // its full 100 HP, 13 has run out of time and 17 has a level without a table row. Boss 18,
  // opened by account 7, comes first although it is 99 hours old and has taken 100 damage.
  EXPECT_EQ(Values(my.otherBossInfo->GetMyDungeonDataList(), &OtherBossDungeonInfo::bossCreateCount),
            (std::vector{18, 11, 14, 15}));
  EXPECT_EQ(OtherBossInfo::GetOtherBossPartyType(OtherBoss::boss3), PartyType(43));
  EXPECT_EQ(OtherBossInfo::GetOtherBossPartyType(OtherBoss::guildboss1), PartyType::Story);

  // Two openers may have opened as many bosses; their attackers are told apart.
  auto attacker = [](std::int64_t opener, OtherWorldBossState state, int plays) {
    return Make<OtherBossDungeonUserDataRanking>(
        [&](auto& data) { data.openAccountID = opener, data.bossState = state, data.playCount = plays; });
  };
  // The second entry for opener 1 replaces the first, so 4 plays are kept and not 1. Opener 3 is
  // left out because his boss is still in Create.
  my.otherBossInfo->AddUserRankingData(
      {attacker(1, Play, 1), attacker(2, Play, 2), attacker(3, Create, 3), attacker(1, Play, 4)});
  EXPECT_EQ(Values(my.otherBossInfo->userRankingDataList, &OtherBossDungeonUserDataRanking::playCount),
            (std::vector{4, 2}));
}

TEST_F(PlayerTest, TheGodInventoryKeepsTenGroupsInOneRecord) {
  auto& inventory = *my.godInventoryInfo;
  // An item ID splits into record and field: 123 is record 12, digit 3, and digits count from 0,
  // so its bits are in collectionVal4. Positions count from 1, so 0b101 marks positions 1 and 3.
  inventory.SetGodInventoryData(
      Make<GodInventoryData>([](auto& data) { data.index = 12, data.collectionVal4 = 0b101; }));
  auto cleared = [&](int id, int position) {
    return inventory.CheckClearedCollectionItem(GodInventoryType::Normal, id, position);
  };
  EXPECT_TRUE(cleared(123, 1) && cleared(123, 3));
  // Position 2 has its bit unset, 122 looks into another field of the same record, and 133 needs
  // record 13, which was never set.
  EXPECT_FALSE(cleared(123, 2) || cleared(122, 1) || cleared(133, 1));
  // Starts at -1 so that the 0 checked below must have been written by the call.
  int count = -1;
  EXPECT_TRUE(
      inventory.CheckClearedCollectionGroup(GodInventoryType::Normal, 5, count));  // a group without items
  EXPECT_EQ(count, 0);
  inventory.InitFilterData();
  // The second call has to rebuild the filters: if it appended to them, the list would hold ten
  // entries and not five.
  inventory.InitFilterData();
  EXPECT_EQ(inventory.GodInventoryFilterList.size(), 5u);
  EXPECT_EQ(inventory.GetFilterData(Define::EGOD_INVENTORY_TAB::Event)->filterList.size(), 10u);

  auto item = [](std::int64_t uid, int enhance, ItemBindType bind = ItemBindType::None) {
    return Make<ItemData>(
        [&](auto& data) { data.ItemUID = uid, data.enhance = enhance, data.bindType = bind; });
  };
  // Item 2 has a forged stat but no enhancement, which sets it apart from the plain item 3.
  my.forgeData = {Make<EquipmentForgeData>(
      [](auto& forge) { forge.equipItemUID = 2, forge.statType1 = EStatType::ATK; })};
  // The items the player would miss least come first: the bound one (4), the plain one (3), the
  // forged one (2) and then the enhanced one (1).
  EXPECT_EQ(
      Values(inventory.SortItemPriority({item(1, 5), item(2, 0), item(3, 0), item(4, 0, ItemBindType::Bind)}),
             &ItemData::ItemUID),
      (std::vector<std::int64_t>{4, 3, 2, 1}));
}

TEST_F(PlayerTest, TheGuildDungeonTurnsWithItsSeasons) {
  // Seasons 3, 4 and 5 give Freedom, Regular and Family, by their remainders 0, 1 and 2 after
  // division by 3. Seasons 0 and 1 do not fit that turn: 1 gives Family, while 4, with the same
  // remainder, gives Regular.
  std::pair<int, GuildDungeonType> seasons[] = {{0, GuildDungeonType::Regular},
                                                {1, GuildDungeonType::Family},
                                                {3, GuildDungeonType::Freedom},
                                                {4, GuildDungeonType::Regular},
                                                {5, GuildDungeonType::Family}};
  for (auto [season, type] : seasons) EXPECT_EQ(UserGuildData::GetGuildDungeonType(season), type) << season;
  // TimeSpan::Min() stands for no time left. It is returned both before a season is set and once
  // the season is over, so callers must not show it as a duration.
  EXPECT_EQ(UserGuildData::GuildDungeonRemainSeasonTime(), TimeSpan::Min());
  SetSeason(SeasonType::GuildDungeon, 5);
  EXPECT_GT(UserGuildData::GuildDungeonRemainSeasonTime().TotalMinutes(), 59);
  // Two hours on, the season has ended; the answer falls back to the mark and does not become a
  // small negative time.
  Clock::SetUtc(now + TimeSpan::Hours(2));
  EXPECT_EQ(UserGuildData::GuildDungeonRemainSeasonTime(), TimeSpan::Min());

  auto& guild = *my.guildData;
  auto post = [](std::int64_t uid) { return Make<GuildBoardInfo>([&](auto& info) { info.boardUID = uid; }); };
  guild.AddGuildBoardInfo({post(3), post(1)});
  // Post 3 arrives a second time, as when pages overlap. It is kept once, and the board comes back
  // in ascending order of boardUID.
  guild.AddGuildBoardInfo({post(3), post(2)});
  EXPECT_EQ(Values(guild.GetGuildBoardInfo(), &GuildBoardInfo::boardUID),
            (std::vector<std::int64_t>{1, 2, 3}));
  // The entry for account 7 also becomes the player's own member info, from which the rights below
  // are read.
  guild.SetGuildMemberInfo(UserGuildData::Members{Make<GuildMemberAccountInfo>([](auto& member) {
    member.AccountID = 7, member.memberType = GuildMemberType::subMaster, member.typeClearCnt10 = 4;
  })});
  // A sub master may manage the guild without being its master.
  EXPECT_TRUE(guild.IsManageGuild() && !guild.IsGuildMaster());
  EXPECT_EQ(guild.myGuilmemberInfo->typeClearCnt10, 4);
}

TEST_F(PlayerTest, TheOtherBossModesShareTheirTickets) {
  SetConst(ConstDefType::OtherBossScoreTicketMax, 5);
  auto& score = *my.otherBossScoreInfo;
  // Two tickets are used on trial bosses, one each on bosses 1 and 4. Trial logs therefore take
  // IDs 1 to 2, and the score dungeon gets what is left of the five, 3 to 5.
  score.otherBossScoreData->useTicketTrialBoss1 = 1;
  score.otherBossScoreData->useTicketTrialBoss4 = 1;
  EXPECT_EQ(score.GetLogIDs(PartyType::OtherBossTrialDungeon), std::pair(1, 2));
  EXPECT_EQ(score.GetLogIDs(PartyType::OtherBossScoreDungeon), std::pair(3, 5));
  EXPECT_EQ(score.GetRemainTicketCount(), 3);
  auto log = [](int id, int first, int last) {
    return Make<OtherBossScoreLogData>(
        [&](auto& data) { data.logID = id, data.unitType1 = first, data.unitType6 = last; });
  };
  // Log 3 lies outside the trial range 1 to 2, so 30 and 31 are missing from the result. Empty
  // places (0) are skipped, but unit 10, used in both logs, is listed twice.
  score.SetOtherBossScoreLogData({log(3, 30, 31), log(1, 10, 0), log(2, 10, 20)});
  EXPECT_EQ(score.GetUsedUnitList(PartyType::OtherBossTrialDungeon), (std::vector{10, 10, 20}));
}

TEST_F(PlayerTest, WorldBossRecordsCountInTheirSeason) {
  SetSeason(SeasonType::WorldBossDungeon, 4, int(WorldBossDungeonSeasonState::PlayMainBoss));
  auto& boss = *my.worldBossDungeonInfo;
  boss.SetWorldBossDungeonUserData(Make<WorldBossDungeonUserData>([](auto& data) {
    // The first and third deals are set and the second is not. They add up to 15 and count as two
    // plays, so a gap does not end the count.
    data.bossType = WorldBossDungeonType::Tolvak, data.worldBossSeasonCount = 4, data.bestBossDeal1 = 10,
    data.bestBossDeal3 = 5;
  }));
  // This record comes from season 3 while season 4 is running.
  boss.SetWorldBossDungeonUserData(Make<WorldBossDungeonUserData>(
      [](auto& data) { data.bossType = WorldBossDungeonType::VivAzo, data.worldBossSeasonCount = 3; }));
  EXPECT_EQ(boss.GetWorldBossDungeonUserDeal(WorldBossDungeonType::Tolvak), 15);
  EXPECT_EQ(boss.GetMainWorldBossDungeonPlayCount(), 2);
  EXPECT_EQ(boss.GetSubBossDayPlayAbleCount(WorldBossDungeonType::VivAzo), 0);
  // During the main boss state the play time is still running, while the time of the end phase has
  // no value yet and gives TimeSpan::Min().
  EXPECT_GT(boss.WorldBossRemainSeasonTime().ticks, 0);
  EXPECT_EQ(boss.WorldBossRemainSeasonEndTime(), TimeSpan::Min());
}

TEST_F(PlayerTest, ARaidIsJoinedWhereMostPlayersWait) {
  // Builds a room in which just the number of users matters; the users themselves stay at their
  // defaults.
  auto room = [](std::int64_t uid, int level, std::size_t members) {
    return Make<MultiRaidRoomClientData>([&](auto& data) {
      data.roomUID = uid, data.contentsLevel = level;
      for (std::size_t i = 0; i < members; ++i) data.users.push_back(New<MultiRaidUserClientData>());
    });
  };
  std::int64_t found = 0;
  // No rooms at all is a different error from having rooms of which none fits, which is checked
  // further down.
  EXPECT_EQ(my.bossRaidInfo->RoomAutoEntrance(1, found), Errors::E_Client_Error_MultiRaidEmptyRoomList);
  my.bossRaidInfo->RoomInfoList = {room(1, 1, 2), room(2, 1, 3), room(3, 1, 3), room(4, 2, 4)};
  EXPECT_EQ(my.bossRaidInfo->RoomAutoEntrance(1, found), Errors::S_OK);
  // Room 4 has the most players but is of level 2. Rooms 2 and 3 tie with three players each, and
  // the earlier one wins.
  EXPECT_EQ(found, 2);
  EXPECT_EQ(my.bossRaidInfo->RoomAutoEntrance(9, found), Errors::E_Client_Error_MultiRaidNotConditionRoom);
  // A failed search overwrites the ID, so room 2 from the search before cannot be entered by
  // mistake.
  EXPECT_EQ(found, -1);
  EXPECT_FALSE(my.bossRaidInfo->GetMyInfo());
}

TEST_F(PlayerTest, AMemberStandsAtTheLastStepThatCounts) {
  auto& road = *my.memberRevolutionRoadData;
  auto mission = [](int step) {
    return Make<MemberRevolutionMissioInfoScript>(
        [&](auto& row) { row.unitID = 1, row.revolutionRoadStep = step; });
  };
  // The steps arrive out of order, so the answer cannot just be the record added last.
  for (int step : {3, 1, 2})
    road.SetMemberRevolutionRoadUnitData(Make<MemberRevolutionRoadUnitData>(
        [&](auto& unit) { unit.unitID = 1, unit.revolutionRoadStep = step; }));
  // The missions end at step 2. The unit has a record for step 3, but the answer stops at the last
  // step that has missions.
  Tables().MemberRevolutionMissioInfo.Replace(
      List<Ref<MemberRevolutionMissioInfoScript>>{mission(1), mission(2)});
  EXPECT_EQ(road.GetUnitData(1)->revolutionRoadStep, 2);
  // Now the missions reach step 5, beyond the unit's records, so its own highest step, 3, is the
  // limit.
  Tables().MemberRevolutionMissioInfo.Replace(List<Ref<MemberRevolutionMissioInfoScript>>{mission(5)});
  EXPECT_EQ(road.GetUnitData(1)->revolutionRoadStep, 3);
  EXPECT_FALSE(road.GetUnitData(2));
  EXPECT_TRUE(road.IsMemberRevolutionUnitAlarm(1));
  // Despite its name, this call turns the alarm of the unit off.
  road.SetMemberRevolutionUnitAlarm(1);
  EXPECT_FALSE(road.IsMemberRevolutionUnitAlarm(1));
}

TEST_F(PlayerTest, UnitsPassAFilterInAllThreeGroups) {
  // Unit 2 gets no row here, so there is nothing to match it against, and it fails any filter that
  // is set.
  Tables().UnitInfo.Replace(List<Ref<UnitInfoScript>>{Make<UnitInfoScript>([](auto& row) {
    row.unitID = 1, row.DamageType = DamageType::MAGICAL, row.classType = EUNIT_CLASS_TYPE(2),
    row.regionType = UnitRegionType::VORN;
  })});
  CharacterFilter2::Units units{Make<UnitData>([](auto& unit) { unit.UnitID = 1; }),
                                Make<UnitData>([](auto& unit) { unit.UnitID = 2; })};
  // One bit from each of the three groups: damage type, class and region. Unit 1 matches all of
  // them.
  int all = 1 << 1 | 1 << 10 | 1 << 19;
  EXPECT_EQ(CharacterFilter2::GetFilteringList(all, units).size(), 1u);
  // Without bit 19 one group has no choice left, and then nothing passes. An empty group does not
  // mean that everything in it is allowed.
  EXPECT_EQ(CharacterFilter2::GetFilteringList(all & ~(1 << 19), units).size(), 0u);
  // A filter of 0 is the exception and means no filtering: the given list comes back itself, as
  // the equal iterators show.
  EXPECT_EQ(CharacterFilter2::GetFilteringList(0, units).begin(), units.begin());

  struct Owner : Component {};
  auto& list = Scene::Active().AddRoot("list");
  my.characterFilter->filterValue = 5;
  // The first subscription resets the filter to 0, so a value left from before does not carry
  // over. The second one, made while the first owner still lives, keeps the 5 set in between.
  my.characterFilter->Subscribe([] {}, &list.Add<Owner>());
  EXPECT_EQ(my.characterFilter->filterValue, 0);
  my.characterFilter->filterValue = 5;
  my.characterFilter->Subscribe([] {}, &list.Add<Owner>());
  EXPECT_EQ(my.characterFilter->filterValue, 5);
  list.DestroyNow();
}

// The house -------------------------------------------------------------------------------------

TEST_F(PlayerTest, ChangedFloorsOfTheHouseAreReplacedWhole) {
  auto object = [](int floor, std::int64_t uid) {
    return Make<AgitArrangement>([&](auto& data) { data.agitFloor = floor, data.objectUID = uid; });
  };
  auto& house = *my.agitData;
  house.agitData = New<AgitData>();
  house.agitArrangements = {object(1, 1), object(2, 2), object(2, 3)};
  ResultData result;
  // A result without arrangements means that nothing changed, not that the house is empty.
  house.SetData(result);
  EXPECT_TRUE(house.agitData);
  EXPECT_EQ(house.agitArrangements.size(), 3u);
  // Both changes are on floor 2, so everything there is replaced: objects 2 and 3 go although the
  // result does not mention them, and object 1 on floor 1 stays.
  result.changeAgitArrangements = {object(2, 4), object(2, 5)};
  house.SetData(result);
  EXPECT_EQ(Values(house.agitArrangements, &AgitArrangement::objectUID),
            (std::vector<std::int64_t>{1, 4, 5}));
}

TEST_F(PlayerTest, ACitizenAwakensInOneLine) {
  // data holds the awakening reached, changeData the steps gained by this change.
  auto change = [](std::int64_t type, int steps, int awake) {
    return Make<ChangeItemData>([&](auto& data) {
      data.data = Make<ItemData>([&](auto& item) { item.ItemType = type, item.awake = awake; });
      data.changeData = Make<ItemData>([&](auto& item) { item.awake = steps; });
    });
  };
  // The two changes of 26'001'001 become one line with 1 + 2 = 3 steps and the final awakening 5.
  // The item 3'001'001 is not a citizen and is left out, which leaves two lines.
  List<Ref<ChangeItemData>> changes{change(26'001'001, 1, 3), change(3'001'001, 1, 1),
                                    change(26'001'002, 1, 1), change(26'001'001, 2, 5)};
  // Adding the steps up inside the given records would show 3 + 2 = 5 steps the second time.
  for (int time = 0; time < 2; ++time) {  // the same list twice shows the same
    UserAgitData::CheckAgitCitizenAwake(changes);
    auto& shown = popups.Last<PBAgitCitizenAwakeResult>().itemList;
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_EQ(shown[0]->changeData->awake, 3);
    EXPECT_EQ(shown[0]->data->awake, 5);
  }
  popups.shown.clear();
  UserAgitData::CheckAgitCitizenAwake({changes[1]});
  EXPECT_TRUE(popups.shown.empty());
}

TEST_F(PlayerTest, TheDailyRewardOfTheHouseIsClaimedOnceAndNeverStaysDead) {
  SetSeason(SeasonType::Day, 5);
  auto& house = *my.agitData;
  house.agitData = New<AgitData>();
  int resumed = 0;
  // The callback lets the caller go on. It has to run however the claim ends, or the screen behind
  // it would stay blocked.
  auto claim = [&] { house.SendAgitCitizenDayRewardReq([&] { ++resumed; }); };
  claim();
  EXPECT_EQ(popups.notices, Strings{"33944 {0}"});  // nobody lives there
  EXPECT_EQ(resumed, 1);

  house.agitArrangements = {
      Make<AgitArrangement>([](auto& data) { data.agitObjectType = AgitObjectType::Citizen; })};
  // Space 1 on the first floor allows two citizens and one lives there, so a place is free.
  Tables().AgitLevelInfo.Replace(
      List<Ref<AgitLevelInfoScript>>{Make<AgitLevelInfoScript>([](auto& row) { row.floor1Space = 1; })});
  Tables().AgitSpaceExpand.Replace(List<Ref<AgitSpaceExpandScript>>{
      Make<AgitSpaceExpandScript>([](auto& row) { row.spaceExpand = 1, row.citizenMaxCount = 2; })});
  claim();  // there is room for another one: a question
  ASSERT_EQ(popups.shown.size(), 1u);
  Loop::Frames(2, 0.01);
  // The caller has already been resumed while the question is still open.
  EXPECT_EQ(resumed, 2);
  popups.open.clear();  // it goes without an answer, as on a scene change
  Loop::Frames(2, 0.01);
  EXPECT_TRUE(server.sent.empty());

  // The question that vanished must not block a new claim: this one asks again and sends its
  // request after the yes.
  claim();
  popups.Last<PBYesNo>().subjectYes();
  popups.open.clear();
  Loop::Frames(3, 0.01);
  EXPECT_EQ(server.sent, Strings{"AgitCitizenDayRewardReq"});
  resumed = 0;
  // While the answer is out, a claim resumes its caller at once and opens no further question.
  claim();  // the answer is still out
  EXPECT_EQ(resumed, 1);
  server.replies[EPGameServer::AgitCitizenDayRewardAck] = false;
  Loop::Frames(3, 0.01);
  claim();
  // Two questions came before the failure and the third comes after it, so the claim made while
  // waiting added none.
  EXPECT_EQ(popups.shown.size(), 3u);  // it failed: the player may try again
  house.agitData->citizenRewardDaySeason = 5;
}

TEST_F(PlayerTest, TheRankerWarOpensWithItsSeason) {
  struct Case {
    RankSwapArenaState state;
    bool opens;
    Strings notices, sent;
  };
  for (auto& one : {Case{RankSwapArenaState::Init, false, {"17079 {0}"}, {}},
                    Case{RankSwapArenaState::EndTime, false, {"17078 {0}"}, {}},
                    Case{RankSwapArenaState::Play, true, {}, {"GetRankerWarDataReq"}}}) {
    // Clears the season of the case before, so that each case is judged by its own state alone.
    my.seasonData = {};
    SetSeason(SeasonType::RankSwapArena, 1, int(one.state));
    popups.notices.clear(), server.sent.clear();
    // Before and after the season the player gets a notice, a different one for each, and nothing
    // is sent. During play the data is requested without a notice.
    EXPECT_EQ(UserRankerWar::ShowPopupRankerWar(), one.opens);
    EXPECT_EQ(popups.notices, one.notices);
    EXPECT_EQ(server.sent, one.sent);
  }
}
