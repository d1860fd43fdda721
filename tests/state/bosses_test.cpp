/*
 * Checks the rules of the boss modes: rewards by progress, seasons, tickets, units already used,
 * and which bosses or rooms a player is shown. Most tests write straight into the player's global
 * records and the script tables, then ask the record's own methods. Seasons matter throughout,
 * because a record from another season or another state of it counts differently. Two tests go
 * through popups: they call the popup's stored callback as a click would, and then look at what
 * was opened or sent.
 */
#include "model/popups/party.hpp"
#include "player.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/bosses/data_world.hpp"
#include "state/bosses/event_score.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/bosses/other_boss_entry.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/minigames/cookie_presents.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/shop/shop.hpp"
#include "state/units/revolution_road.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using namespace DataManager;
using namespace DataManagerExtension;

TEST_F(PlayerTest, RewardsGrowWithWavesScoresAndDamage) {
  // The row of type 2 lies between the others to show that types are kept apart. Wave 9 has passed
  // 5 but not 10, and wave 0 gets the first row although it has not reached it.
  Fill(Tables().OtherBossTrialReward, "otherBossType clearWave\n 1 5\n 2 7\n 1 10");
  Fill(Tables().EventScoreDungeonReward, "dungeonID rewardType score\n 1 1 100\n 1 2 200\n 1 1 300\n 1 1 600");
  Fill(Tables().BossScorePhaseInfo, "bossType phase openFloor limit\n 1 1 10 60\n 1 2 20 30\n 2 1 0 5");
  constexpr auto type = EventScoreRewardType(1);
  for (auto [wave, row] : {std::pair{0, 5}, {9, 5}, {99, 10}})
    EXPECT_EQ(GetOtherBossTrialReward(OtherScoreBossType(1), wave)->clearWave, row) << wave;
  // The two lookups differ below the first step: at 50 points the reward to show is the one for
  // 100, but none has been received, which Of turns into -1. The 200 of the other reward type is
  // never met.
  for (auto [score, row, received] : {std::tuple{50, 100, -1}, {300, 300, 300}, {10'000, 600, 600}}) {
    EXPECT_EQ(Of(GetEventScoreReward(1, type, score), &EventScoreDungeonRewardScript::score), row);
    EXPECT_EQ(Of(GetEventScoreRewardProgressReceived(1, type, score), &EventScoreDungeonRewardScript::score), received);
  }
  // The time limit adds up over the opened phases, so floor 25 has 60 + 30 = 90 seconds. Floor 5
  // has opened nothing and has 0 seconds, yet its phase is still given as 1.
  for (auto [floor, phase, seconds] : {std::tuple{5, 1, 0}, {10, 1, 60}, {25, 2, 90}}) {
    EXPECT_EQ(GetBossScoreMaxPhaseInfo(BossScoreDungeonType(1), floor)->phase, phase);
    EXPECT_EQ(GetBossScoreLimitTime(BossScoreDungeonType(1), floor), float(seconds));
  }
  EXPECT_FALSE(GetBossScoreMaxPhaseInfo(BossScoreDungeonType(3), 5));

  // Slot 2 has no column and stays empty, so it must not appear as an item.
  Fill(Tables().DataWorldAreaReward,
       "index itemType1 itemCount1 itemType3 itemCount3 itemType4 itemCount4\n 8 1 10 3 30 4 40");
  EXPECT_EQ(Column(GetDataWorldAreaReward(8), &ItemData::ItemCount), (std::vector<std::int64_t>{10, 30}));
  // Slot 4 is given only while the area is one of the random buff areas, which raises the count
  // from two to three.
  ZKUserInfo::my.dataWorldInfo->randomBuffAreaList = {
      Make<DataWorldRandomArea>([](auto& area) { area.dungeonIndex = 8; })};
  EXPECT_EQ(GetDataWorldAreaReward(8).size(), 3u);
}

TEST_F(PlayerTest, BossesAndRevolutions) {
  auto boss = Make<WorldBossInfoScript>([](auto& boss) { boss.maxHP = 100; });
  auto& period = *ZKUserInfo::my.worldBossDungeonInfo->periodBossData;
  // One point short of the boss's 100 HP.
  period.totalBossDeal = 99;
  EXPECT_FALSE(IsMainWorldBossCurrentSeason(*boss));
  // The damage now equals the HP, but the season on is still the one in endSeasonCount, so neither
  // the main boss nor the sub bosses are over.
  period.totalBossDeal = 100, period.endSeasonCount = 4;
  SetSeason(SeasonType::WorldBossDungeon, 4);
  EXPECT_FALSE(IsMainWorldBossDie(*boss));
  EXPECT_FALSE(IsWorldSubBossEnd());
  // The season is changed in place, one past endSeasonCount and with a new state, and both checks
  // turn.
  ZKUserInfo::my.seasonData[0]->seasonCount = 5, ZKUserInfo::my.seasonData[0]->seasonState = 1;
  EXPECT_TRUE(IsMainWorldBossDie(*boss));
  EXPECT_TRUE(IsWorldSubBossEnd());

  auto row = Make<EventCookiePresentScript>([](auto& row) { row.Present1Value = row.Present2Value = 1; });
  auto presents = Make<EventCookiePresentData>([](auto& data) { data.present3 = 2; });
  EXPECT_EQ(GetPresentProgress(*presents, 3, *row), (PresentProgress{1, 2}));
  EXPECT_TRUE(IsAlreadyData(*presents, 8, 1));

  // Step 2 has mission 0, which asks for nothing. Completion therefore hangs on mission 501 alone
  // once the last step is cleared.
  Fill(Tables().MemberRevolutionMissioInfo, "unitID revolutionRoadStep missionID\n 7 1 501\n 7 2 0");
  ZKUserInfo::my.memberRevolutionRoadData->SetMemberRevolutionRoadUnitData(
      Make<MemberRevolutionRoadUnitData>([](auto& road) {
        road.unitID = 7, road.revolutionRoadStep = 2, road.dungeonClear = MemberRevolutionClearState::StepClear;
      }));
  EXPECT_FALSE(CheckRevolutionComplete(7));
  Managers::Mission().AddClearMissionID(501);
  EXPECT_TRUE(CheckRevolutionComplete(7));
  // Unit 8 has neither rows nor a record, and that must not pass for complete.
  EXPECT_FALSE(CheckRevolutionComplete(8));
}

TEST_F(PlayerTest, TheOtherBossMeetsAUnitOnce) {
  SetConst({{ConstDefType::OtherBossScoreTicketMax, 3}});
  // Makes unit 1 the protagonist, who is exempt from the rule of one fight.
  DataManager::indexes.zubList = {1};
  auto mode = PartyType::OtherBossTrialDungeon;
  auto& score = *my.otherBossScoreInfo;
  // The zeros are empty places, and they are left out of the units that are sent.
  my.Partys = {PartyOf(mode, {1, 0, 2, 0, 0, 0})};
  std::vector<int> sent;
  auto enter = [&] {
    // Emptied before each try, because the callback runs only when entry is granted; otherwise a
    // refusal would return the units of the try before.
    sent.clear();
    CheckOtherBossDungeonEnter(mode, [&](auto& units) { sent = units; });
    return sent;
  };
  auto used = [](int unit) {
    return Make<OtherBossScoreLogData>([&](auto& log) { log.logID = 1, log.unitType1 = unit; });
  };
  // The used tickets decide which log numbers belong to a mode, so without this one log 1 would
  // not count for the trial.
  score.otherBossScoreData->useTicketTrialBoss1 = 1;
  score.logDatas = {used(1)};
  EXPECT_EQ(enter(), (std::vector{1, 2}));  // the protagonist fights every time
  score.logDatas = {used(2)};
  EXPECT_TRUE(enter().empty());
  // Unit 2 has fought already, so the player is asked, and agreeing leads to the party window of
  // the same mode instead of into the battle.
  popups.Last<PBConfirm>().subjectConfirm();
  EXPECT_EQ(popups.Last<PBPartyInfo>().partyType, mode);
  // Now 1 + 2 tickets reach the limit of 3. Unit 2 is still in the log, but the missing ticket is
  // what the player is told about.
  score.otherBossScoreData->useTicketLastBoss = 2;
  EXPECT_TRUE(enter().empty());
  EXPECT_EQ(popups.notices, Strings{"77490 {0}"});
}

TEST_F(PlayerTest, DataWorldPartiesAreUsedOnceInAStateOfTheSeason) {
  // The season is in state 2, so records with state 1 are from an earlier part of it.
  SetSeason(SeasonType::DataWorld, 3, 2);
  auto party = [](PartyType id, int state) {
    return Make<DataWorldParty>([&](auto& data) { data.partyID = int(id), data.seasonState = state; });
  };
  auto& world = *my.dataWorldInfo;
  EXPECT_EQ(world.GetTryablePartyCount(), 5);
  // An attack in the current state makes party 1 Used, whatever happened before. An earlier attack
  // makes 2 a Conquest, and 3 a Fail because a failure of the same state stands beside it. Party 4
  // has a failure but no attack, which gives None.
  world.myDataWorldPartyAttackInfo = {party(PartyType::DataWorldDungeon1, 2), party(PartyType::DataWorldDungeon2, 1),
                                      party(PartyType::DataWorldDungeon3, 1)};
  world.myDataWorldPartyFailInfo = {party(PartyType::DataWorldDungeon1, 1), party(PartyType::DataWorldDungeon3, 1),
                                    party(PartyType::DataWorldDungeon4, 2)};
  std::pair<PartyType, DataWorldPartyState> states[] = {{PartyType::DataWorldDungeon1, DataWorldPartyState::Used},
                                                        {PartyType::DataWorldDungeon2, DataWorldPartyState::Conquest},
                                                        {PartyType::DataWorldDungeon3, DataWorldPartyState::Fail},
                                                        {PartyType::DataWorldDungeon4, DataWorldPartyState::None},
                                                        {PartyType::DataWorldDungeon5, DataWorldPartyState::None}};
  for (auto [id, state] : states) EXPECT_EQ(world.GetDataWorldPartyState(id), state) << int(id);
  EXPECT_EQ(world.GetDataWorldPartyList(PartyType::DataWorldDungeon3).size(), 4u);
  EXPECT_TRUE(world.GetDataWorldPartyList(PartyType::Story).empty());
  // For a user without a record the answer is -1, which can't be mistaken for a damage of 0.
  EXPECT_EQ(world.GetGuildUserTotalDealData(9), -1);

  RequestGuard asked{nullptr};
  Start([&]() -> Task<> { co_await world.SendGuildPartyCancel(PartyType::DataWorldDungeon1, asked); }());
  // The request waits for the player's answer, so nothing may have gone out yet.
  EXPECT_TRUE(server.sent.empty());
  popups.Last<PBYesNo>().subjectYes();
  // The click only wakes the waiting task; the loop has to run before the request is sent.
  Loop::Frames(2, 0.01);
  EXPECT_EQ(server.sent, Strings{"DataWorldGuildPartyCancelReq"});
}

TEST_F(PlayerTest, BossesOfOthersAreShownWhileTheyCanBeFought) {
  // At most two of the bosses already played are listed.
  SetConst({{ConstDefType::OtherWorldBossPlayedViewCount, 2}});
  Tables().OtherDungeonBossInfo.Replace(
      List<Ref<OtherDungeonBossInfoScript>>{Make<OtherDungeonBossInfoScript>([](auto& row) {
        // Only level 1 gets a row. It gives a boss 60 minutes and 100 HP, the limits that the
        // cases below play with.
        row.bossPosition = OtherBoss::boss1, row.dungeonLevel = 1, row.endTime = 60, row.maxHP = 100;
      })});
  auto boss = [&](std::int64_t opener, int count, OtherWorldBossState state, double hoursAgo,
                  std::int64_t deal, int level = 1) {
    return Make<OtherBossDungeonInfo>([&](auto& info) {
      info.openAccountID = opener, info.bossCreateCount = count, info.bossState = state,
      info.totalBossDeal = deal, info.dungeonLevel = level;
      info.openTime = now - TimeSpan::Hours(hoursAgo);
    });
  };
  using enum OtherWorldBossState;
  // Boss 11 is half an hour old and has 1 HP left, so it stays. Boss 12 is beaten, 13 is past its
  // hour and 17 has a level without a row. Of the played ones 14 and 15 are the latest two, which
  // cuts off 10 and 16. Boss 18, the one with another opener, comes first in spite of its age and
  // its full damage.
  my.otherBossInfo->myDungeonDatas = {
      boss(1, 10, Play, 50, 0),  boss(1, 11, Create, 0.5, 99), boss(1, 12, Create, 0.5, 100),
      boss(1, 13, Create, 2, 0), boss(1, 14, Play, 10, 0),     boss(1, 15, Play, 20, 0),
      boss(1, 16, Play, 200, 0), boss(1, 17, Create, 0, 0, 9), boss(7, 18, Create, 99, 100)};
  EXPECT_EQ(Values(my.otherBossInfo->GetMyDungeonDataList(), &OtherBossDungeonInfo::bossCreateCount),
            (std::vector{18, 11, 14, 15}));
  EXPECT_EQ(OtherBossInfo::GetOtherBossPartyType(OtherBoss::boss3), PartyType(43));
  // A boss without a party type in this mode falls back to Story.
  EXPECT_EQ(OtherBossInfo::GetOtherBossPartyType(OtherBoss::guildboss1), PartyType::Story);

  // Two openers may have opened as many bosses; their attackers are told apart.
  auto attacker = [](std::int64_t opener, OtherWorldBossState state, int plays) {
    return Make<OtherBossDungeonUserDataRanking>(
        [&](auto& data) { data.openAccountID = opener, data.bossState = state, data.playCount = plays; });
  };
  // Openers 1 and 2 keep one entry each. The second record of opener 1 replaces the first at its
  // place, and the one in state Create is not taken in, which leaves play counts 4 and 2.
  my.otherBossInfo->AddUserRankingData(
      {attacker(1, Play, 1), attacker(2, Play, 2), attacker(3, Create, 3), attacker(1, Play, 4)});
  EXPECT_EQ(Values(my.otherBossInfo->userRankingDataList, &OtherBossDungeonUserDataRanking::playCount),
            (std::vector{4, 2}));
}

TEST_F(PlayerTest, TheOtherBossModesShareTheirTickets) {
  SetConst({{ConstDefType::OtherBossScoreTicketMax, 5}});
  auto& score = *my.otherBossScoreInfo;
  // Tickets of different trial bosses are added up: 1 + 1 gives the trial logs 1 to 2. The score
  // mode has the rest up to the limit, 3 to 5, and these three are also the tickets that remain.
  score.otherBossScoreData->useTicketTrialBoss1 = 1;
  score.otherBossScoreData->useTicketTrialBoss4 = 1;
  EXPECT_EQ(score.GetLogIDs(PartyType::OtherBossTrialDungeon), std::pair(1, 2));
  EXPECT_EQ(score.GetLogIDs(PartyType::OtherBossScoreDungeon), std::pair(3, 5));
  EXPECT_EQ(score.GetRemainTicketCount(), 3);
  auto log = [](int id, int first, int last) {
    return Make<OtherBossScoreLogData>(
        [&](auto& data) { data.logID = id, data.unitType1 = first, data.unitType6 = last; });
  };
  // Log 3 belongs to the score mode and is left out of the trial's list. Empty places are skipped,
  // but unit 10 is listed twice because it is in both logs.
  score.SetOtherBossScoreLogData({log(3, 30, 31), log(1, 10, 0), log(2, 10, 20)});
  EXPECT_EQ(score.GetUsedUnitList(PartyType::OtherBossTrialDungeon), (std::vector{10, 10, 20}));
}

TEST_F(PlayerTest, WorldBossRecordsCountInTheirSeason) {
  SetSeason(SeasonType::WorldBossDungeon, 4, int(WorldBossDungeonSeasonState::PlayMainBoss));
  auto& boss = *my.worldBossDungeonInfo;
  // Only the first and third deals are set. They add up to 15 and count as two plays.
  boss.SetWorldBossDungeonUserData(Make<WorldBossDungeonUserData>([](auto& data) {
    data.bossType = WorldBossDungeonType::Tolvak, data.worldBossSeasonCount = 4, data.bestBossDeal1 = 10,
    data.bestBossDeal3 = 5;
  }));
  // This record is from season 3, while season 4 is on.
  boss.SetWorldBossDungeonUserData(Make<WorldBossDungeonUserData>(
      [](auto& data) { data.bossType = WorldBossDungeonType::VivAzo, data.worldBossSeasonCount = 3; }));
  EXPECT_EQ(boss.GetWorldBossDungeonUserDeal(WorldBossDungeonType::Tolvak), 15);
  EXPECT_EQ(boss.GetMainWorldBossDungeonPlayCount(), 2);
  EXPECT_EQ(boss.GetSubBossDayPlayAbleCount(WorldBossDungeonType::VivAzo), 0);
  EXPECT_GT(boss.WorldBossRemainSeasonTime().ticks, 0);
  // With the main boss still being played this countdown has no value, and TimeSpan::Min() says so
  // where zero would mean that it has just run out.
  EXPECT_EQ(boss.WorldBossRemainSeasonEndTime(), TimeSpan::Min());
}

TEST_F(PlayerTest, ARaidIsJoinedWhereMostPlayersWait) {
  auto room = [](std::int64_t uid, int level, std::size_t members) {
    return Make<MultiRaidRoomClientData>([&](auto& data) {
      data.roomUID = uid, data.contentsLevel = level;
      for (std::size_t i = 0; i < members; ++i) data.users.push_back(New<MultiRaidUserClientData>());
    });
  };
  std::int64_t found = 0;
  // Having no rooms at all is a different error from having none of the wanted level.
  EXPECT_EQ(my.bossRaidInfo->RoomAutoEntrance(1, found), Errors::E_Client_Error_MultiRaidEmptyRoomList);
  // Room 4 is the fullest but of level 2. Rooms 2 and 3 are equally full, and the first of them is
  // taken.
  my.bossRaidInfo->RoomInfoList = {room(1, 1, 2), room(2, 1, 3), room(3, 1, 3), room(4, 2, 4)};
  EXPECT_EQ(my.bossRaidInfo->RoomAutoEntrance(1, found), Errors::S_OK);
  EXPECT_EQ(found, 2);
  EXPECT_EQ(my.bossRaidInfo->RoomAutoEntrance(9, found), Errors::E_Client_Error_MultiRaidNotConditionRoom);
  // A failed search overwrites the 2 found before, so a caller can't go on with an old room.
  EXPECT_EQ(found, -1);
  // The search only names a room; it doesn't make the player a member.
  EXPECT_FALSE(my.bossRaidInfo->GetMyInfo());
}
