// The story, the rice-pot tower and the other dungeons.
#include "../../../state/make.hpp"
#include "../../../tables/fill.hpp"
#include "../trace.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/dungeons/hard_tower.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/dungeons/waves.hpp"
#include "state/local_data.hpp"

using Define::EPOPUP_TYPE;
using Steps = Trace::Steps;

static const std::string fullBags[] = {"push #42257", "push #60348"};  // a player without tables has no room

TEST(DungeonReplies, AChapterEndsBeforeTheStoryGoesOn) {
  Trace trace;
  trace.scene = Define::Scene::GameScene;
  // The story numbers used below match these rows: 101010106 splits into 1, 01, 01, 01, 06, which
  // after the leading 1 gives difficulty 1, chapter 1, stage 1, event 6. Event 7 is the last of
  // chapter 1.
  Fill(Tables().SubScenarioEventInfo, R"(
    Difficult Chapter Stage EventID
    1         0       1     2
    1         1       1     6
    1         1       1     7
    1         2       1     1)");
  // Chapter 2 has a story row above but is missing here, which is what the end of the test relies
  // on.
  Fill(Tables().Chapterinfo, R"(
    chapterID
    1)");
  auto complete = [&](std::int64_t story) {
    return trace.Feed(
        "CompleteStoryAck",
        fmt::format(R"({{"storyUID": {}, "addDatas": {{"changeItems": [{{"data": {{}}, "changeData": {{}}}}]}}}})",
                    story));
  };
  // The prologue.
  EXPECT_EQ(complete(101000102), (Steps{"state OnChangeResult", "event OnCompleteStoryAck 101000102"}));
  auto steps = complete(101010106);
  ASSERT_EQ(steps.size(), 6u);
  // The report is compared by its beginning only, and the remaining five steps exactly.
  EXPECT_TRUE(steps[0].starts_with("attribution "));
  EXPECT_EQ(Steps(steps.begin() + 1, steps.end()),
            (Steps{"event OnCompleteStoryAck 101010106", "state OnChangeResult",
                   "popup PopupScenarioEventClear items 1", fullBags[0], fullBags[1]}));

  // While the chapter's banner is open, the event and the reward are held back; only the state
  // change and the messages about full bags come at once.
  trace.open = {EPOPUP_TYPE::PopupScenarioChapterClear};
  EXPECT_EQ(complete(101010107), (Steps{"state OnChangeResult", fullBags[0], fullBags[1]}));
  trace.open.clear();  // the chapter's banner has been read
  Loop::Frame(0.1);
  EXPECT_EQ(trace.Take(), Steps{"popup PopupAniEffectStop"});
  // The chain is run link by link: the effect's end opens the reward, and closing the reward lets
  // the story go on.
  Ref<PBAniEffect>(trace.arg)->subjectEnd();
  EXPECT_EQ(trace.Take(), Steps{"popup PopupScenarioAllClear items 1"});
  // Copied out of the popup's argument, because it is called twice under different progress, and a
  // later popup replaces `trace.arg`.
  auto close = Ref<PBGetReward>(trace.arg)->onClose;
  // The progress still stands at the story before, so closing announces 101010107. Once it stands
  // at that story itself, closing tells the player that there is nothing further.
  ZKUserInfo::my.gameProgressInfo =
      Make<GameProgressInfo>([](auto& progress) { progress.currentStoryUID = 101010106; });
  close();
  EXPECT_EQ(trace.Take(), Steps{"event OnCompleteStoryAck 101010107"});
  ZKUserInfo::my.gameProgressInfo->currentStoryUID = 101010107;
  close();                                              // the next chapter isn't written yet
  EXPECT_EQ(trace.Take(), Steps{"popup PopupConfirm 21061 21563"});
}

TEST(DungeonReplies, IdleTrainingTellsOfANewFloor) {
  Trace trace;
  trace.scene = Define::Scene::AFKTrainingScene;
  // Passing an empty string for `rewards` leaves the list empty, so that the floor's effect can be
  // seen apart from the rewards.
  auto start = [&](int floor, const char* rewards = R"({"ItemType": 1001000})") {
    return trace.Feed("StartAFKTraningAck",
                      fmt::format(R"({{"afkTraningData": {{"floor": {}}}, "timeRewards": [{}], "changeDatas": {{}}}})",
                                  floor, rewards));
  };
  const std::string changes = "state OnChangeResult", event = "event OnStartAFKTraningAck";
  EXPECT_EQ(start(5, ""), (Steps{changes, event}));
  EXPECT_EQ(start(5), (Steps{"popup PopupPushGetReward", changes, event}));
  // Floor 7 after 5 is new, so the effect comes first and the reward popup has to wait for its
  // end.
  EXPECT_EQ(start(7), (Steps{"popup PopupAniEffectStop", changes, event}));
  Ref<PBAniEffect>(trace.arg)->subjectEnd();
  // `trace.arg` has changed by now: the end of the effect opened the reward popup, hence the other
  // type.
  Ref<PBPushGetReward>(trace.arg)->onClose();
  EXPECT_EQ(trace.Take(),
            (Steps{"popup PopupPushGetReward", "event OnStartAFKTraningAckAfterEndEffect AFKTraningData{floor 7}"}));
  EXPECT_EQ(start(61, "").size(), 3u);                  // a milestone

  EXPECT_EQ(trace.Feed("RewardAFKTraningAck", "{}", Errors::E_RewardAFKTraning_CheckFullEquipInventory),
            Steps{"popup PopupYesNo #28174"});
  // The failed reply carried no data, and the floor from the last good one is still there.
  EXPECT_EQ(ZKUserInfo::my.traningData->data->floor, 61);
}

TEST(DungeonReplies, AnErrorDoesNotStopTheTower) {
  Trace trace;
  const auto kills = Errors::E_ResultRicePot_MonsterKillCount;
  EXPECT_EQ(trace.Feed("ResultRicePotAck", "{}", kills), Steps{"popup PopupConfirm 458 error #304"});
  EXPECT_EQ(trace.Feed("ResultRicePotAck", "{}", Errors(5)).size(), 1u);
  // Inside the tower the same error is only pushed as a message, for all three replies, so that no
  // popup interrupts the fight.
  trace.scene = Define::Scene::RicePotLocalScene;
  for (auto* message : {"ResultRicePotAck", "AddRicePotKillCountAck", "AddRicePotKillVerDecompositionCountAck"})
    EXPECT_EQ(trace.Feed(message, "{}", kills), Steps{"push error #304"}) << message;
}

TEST(DungeonReplies, TheTowerTakesApartWhatThePlayerChose) {
  Trace trace;
  Fill(Tables().ItemInfo, R"(
    ItemType  rarity
    3001000   1
    3002000   2)");
  DataManager::indexes = {};
  trace.open.insert(EPOPUP_TYPE::PopupLock);            // nothing is told behind it
  // Item 2 comes in both lists, once as base reward and once as random drop, to show that it is
  // handled a single time.
  auto kill = [&] {
    return trace.Feed("AddRicePotKillCountAck",
                      R"({"baseReward": [{"ItemUID": 1, "ItemType": 3001000}, {"ItemUID": 2, "ItemType": 3002000}],
        "randDrop": [{"ItemUID": 2, "ItemType": 3002000}, {"ItemUID": 4, "ItemType": 1001000}], "dungeonReward": {}})");
  };
  LocalData::Set(LocalData::KeyType::RPADHigher, true);
  LocalData::Set(LocalData::KeyType::RicePotAutoDecomposition, false);
  // Two steps mean that no request went out: with the setting off, nothing is taken apart, even
  // though RPADHigher is on.
  EXPECT_EQ(kill().size(), 2u);
  LocalData::Set(LocalData::KeyType::RicePotAutoDecomposition, true);
  // The piece of rarity 2 goes into the request once and is missing from the event. The piece of
  // rarity 1 stays, and so does item 4, whose type has no row in the table.
  EXPECT_EQ(kill(), (Steps{"state OnChangeResult",
                           "request EquipDecompositionReq PEquipDecompositionReq{decompositionItem [2]}",
                           "event OnRealTimeCheckRewardAck [ItemData{ItemUID 1, ItemType 3001000} ItemData{ItemUID 4, "
                           "ItemType 1001000}]"}));
}

TEST(DungeonReplies, DropsOfTheHardTowerAddUp) {
  Trace trace;
  auto clear = [&](int wave, int count, int tier) {
    return trace
        .Feed("RicePotHardDungeonClearWaveAck",
              fmt::format(R"({{"clear": {}, "dropList": [{{"itemType": 8, "itemCount": {}, "dropTier": {}}}]}})", wave,
                          count, tier))
        .back();
  };
  // All three drops are of item type 8, so only the tier separates them: 2 and 4 of tier 1 make 6,
  // and tier 2 keeps its 3.
  clear(1, 2, 1);
  clear(2, 3, 2);
  EXPECT_EQ(clear(3, 4, 1).find("itemCount 6"), std::string::npos);  // the event tells of this wave alone
  auto& run = *Chosen<HardTowerRun>;
  EXPECT_EQ(Values(run.listItem, &AFKTraningRewardData::itemCount), (std::vector<std::int64_t>{6, 3}));
  EXPECT_EQ(run.wave, 3);
}

TEST(DungeonReplies, ARegionComparesWithTheRunsBefore) {
  Trace trace;
  Tables().RegionFloorInfo.Replace(List<Ref<Record>>::Empty());
  // `wave` fills three places of the packet, so the wave of the day and the best wave are always
  // the same here; the tests tell them apart by region and day.
  auto end = [&](int wave, int region = 1, int day = 7) {
    return trace.Feed("EndRegionTypeDungeonAck",
                      fmt::format(R"({{"_dayRewardWave": {0}, "_dungeonData": {{"unitRegionType": {1}, "difficulty": 1,
        "dayRewardWave": {0}, "bestWave": {0}, "daySeasonCount": {2}}}, "_resultData": {{}}}})",
                                  wave, region, day));
  };
  end(10);
  EXPECT_EQ(Chosen<RegionWaves>->record, 0);
  EXPECT_EQ(end(12).size(), 2u);                        // no such floor: no result popup
  // The record is taken before the reply overwrites it: after waves 10 and 12 it is 10, while
  // `reached` is 12.
  EXPECT_EQ(Chosen<RegionWaves>->record, 10);
  EXPECT_EQ(Chosen<RegionWaves>->today, 10);
  EXPECT_EQ(Chosen<RegionWaves>->reached, 12);
  end(11, 1, 8);                                        // ended after midnight
  EXPECT_EQ(Chosen<RegionWaves>->today, 0);
  // Three replies for region 1 at the same difficulty update one entry.
  EXPECT_EQ(ZKUserInfo::my.regionTypeDungeonDatas.size(), 1u);
  trace.Feed("StartRegionTypeDungeonAck", "{}");
  end(5, 2);
  EXPECT_EQ(Chosen<RegionWaves>->record, 0);            // the other region's counts for nothing here

  trace.Feed("ImmediatelyClearRegionTypeDungeonAck", "{}", Errors(5));
  // The error has to be confirmed first; then the player is taken out of the dungeon, with the
  // selection popup reserved for the next scene.
  trace.confirm();
  EXPECT_EQ(trace.Take(), (Steps{"reserve PopupSelectRicepotDungeon", "scene AFKTrainingScene"}));
}

TEST(DungeonReplies, FloorsOfTheHouseAreToldOnce) {
  Trace trace;
  // Three arrangements on the floors 2, 1 and 2 give two events, in the order in which the floors
  // first appear.
  EXPECT_EQ(
      trace.Feed(
          "TicketTimeCheckAck",
          R"({"changeData": {"changeAgitArrangements": [{"agitFloor": 2, "decoUID": 1}, {"agitFloor": 1, "decoUID": 2}, {"agitFloor": 2, "decoUID": 3}]}})"),
      (Steps{"state OnChangeResult", "event OnTicketTimeCheckAck S_OK", "event OnArrangeDecoAgitDataAck 2",
             "event OnArrangeDecoAgitDataAck 1"}));
}

TEST(DungeonReplies, APlayerLearnsThatHeWasSentAway) {
  Trace trace;
  auto& raid = *ZKUserInfo::my.bossRaidInfo;
  std::vector<int> told;
  auto watch = raid.OnBossRaidEvent.Subscribe([&](auto state) { told.push_back(int(state)); });
  // The player has account 7, so a room whose users lack that number is one he was removed from.
  const char *with = R"({"roomData": {"users": [{"accountID": 7}, {"accountID": 8}]}})",
             *without = R"({"roomData": {"users": [{"accountID": 8}]}})";
  EXPECT_EQ(trace.Feed("KickMultiRaidNot", with), Steps{});
  EXPECT_TRUE(raid.CurrentRoomInfo);
  // He is missing from this list too, but the reply carries an error, so its room data is ignored
  // and he keeps his room.
  EXPECT_EQ(trace.Feed("TimeOutStartMultiRaidAck", without, Errors::E_M_TimeOutStartMultiRaidReq_NoneTargetUser),
            Steps{});
  EXPECT_TRUE(raid.CurrentRoomInfo);
  EXPECT_EQ(trace.Feed("KickMultiRaidNot", without), Steps{"popup PopupConfirm 10269 19550"});
  EXPECT_FALSE(raid.CurrentRoomInfo);
  // The room is gone already, yet the notice still tells him, with a text of its own for the
  // timeout.
  EXPECT_EQ(trace.Feed("TimeOutStartMultiRaidNot", without), Steps{"popup PopupConfirm 10269 21027"});
  EXPECT_EQ(told, (std::vector<int>{2, 4, 4}));         // updated, and twice the room is gone
}

TEST(DungeonReplies, ARoomThatIsGoneCanBeLeft) {
  Trace trace;
  auto& raid = *ZKUserInfo::my.bossRaidInfo;
  raid.CurrentRoomInfo = New<MultiRaidRoomClientData>();
  // That the server knows no such room is as good as having left: the event reports S_OK and the
  // local room is dropped.
  EXPECT_EQ(trace.Feed("LeaveMultiRaidRoomAck", "{}", Errors::E_M_LeaveMultiRaidRoomReq_NoneRoomData),
            Steps{"event OnLeaveMultiRaidRoomAck S_OK"});
  EXPECT_FALSE(raid.CurrentRoomInfo);
}

TEST(DungeonReplies, AnInvitedPlayerNeedsAParty) {
  Trace trace;
  // Takes an invitation from the notice to the player's yes and returns all steps, those of the
  // next three frames included.
  auto accept = [&] {
    trace.Feed("InviteMultiRaidRoomNot", R"({"roomData": {"roomUID": 40}})");
    Ref<PBYesNo>(trace.arg)->subjectYes();
    auto steps = trace.Take();
    for (auto& step : trace.Frames(3)) steps.push_back(step);
    // "request " is 8 characters long, so the search from there finds the space behind the
    // request's name, and the packet after it is cut off.
    steps[0] = steps[0].substr(0, steps[0].find(' ', 8));  // without its packet
    return steps;
  };
  const std::string join = "request JoinMultiRaidRoomReq";
  // Without a party for raids one is set first, and only its answer lets the join go out.
  EXPECT_EQ(accept(),
            (Steps{"request SetPartyReq", join + " PJoinMultiRaidRoomReq{roomUID 40}", "scene AFKTrainingScene"}));
  // Now SetPartyReq gets no answer, so the join is never sent and an error is shown instead.
  trace.answer = false;
  EXPECT_EQ(accept(), (Steps{"request SetPartyReq", "client error E_Client_Unknown"}));
  ZKUserInfo::my.Partys.push_back(Make<Party>([](auto& party) { party.PartyID = Defines::PartyType::MultiRaid; }));
  // With a raid party in place the join comes first. Answers are still switched off, so no change
  // of scene follows.
  EXPECT_EQ(accept(), Steps{join});
}
