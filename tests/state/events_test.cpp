// Which events are shown, and where something waits to be collected.
#include "make.hpp"
#include "recorders.hpp"
#include "state/events/ancient_event.hpp"
#include "state/events/attendance.hpp"
#include "state/events/attendance_10day.hpp"
#include "state/events/event_red_dots.hpp"
#include "state/events/events.hpp"
#include "state/events/newbie_event.hpp"
#include "state/events/popup_events.hpp"
#include "state/events/season_pass.hpp"
#include "state/local_data.hpp"
#include "state/minigames/summer_event.hpp"
#include "state/shop/shop.hpp"
#include "state/tables/indexes.hpp"

using namespace Defines;
using namespace ZKUserInfo;

namespace {

// Start and end are given in days from the test's fixed now. By default the event began a day ago
// and ends in a day, so it is running; 1 and 2 make one that has not begun.
Ref<UserTimeEvent> Timed(TimeEventType type, int sub = 0, int sub2 = 0, std::int64_t uuid = 1,
                         double startsIn = -1, double endsIn = 1) {
  return Make<UserTimeEvent>([&](auto& event) {
    event.UUID = uuid, event.eventType = type, event.eventSubID = sub, event.eventSubID2 = sub2;
    event.startTime = PlayerTest::now + TimeSpan::Days(startsIn),
    event.endTime = PlayerTest::now + TimeSpan::Days(endsIn);
  });
}
// Row can't be deduced from a lambda through std::function, so callers name the row type
// themselves. Each call replaces the whole table, and rows set earlier are gone.
template <class Row>
void SetRows(Table<Row>& table, std::initializer_list<std::function<void(Row&)>> rows) {
  auto list = List<Ref<Row>>::Empty();
  for (auto& fill : rows) list.push_back(Make<Row>(fill));
  table.Replace(list);
}
// Adds a separate stack and does not merge it with one of the same type. Two calls therefore add
// up, and a test that needs an exact count has to empty my.Items first.
void Hold(std::int64_t type, std::int64_t count) {
  my.Items.push_back(Make<ItemData>([&](auto& item) { item.ItemType = type, item.ItemCount = count; }));
}
Ref<MissionInfoScript> Mission(int id, int sub, MissionType type = MissionType::Event) {
  return Make<MissionInfoScript>([&](auto& row) { row.missionID = id, row.eventsubID = sub, row.missionType = type; });
}

}  // namespace

TEST_F(PlayerTest, TheMainScreenShowsEventsInTheOrderOfTheTable) {
  SetRows<ShowMainEventScript>(
      Tables().ShowMainEvent,
      {[](auto& row) {
         row.eventType = TimeEventType::SummerEvent, row.eventSubID = 5, row.show = ShowEventUIType::ALL;
       },
       [](auto& row) { row.eventType = TimeEventType::BingoEvent, row.show = ShowEventUIType::BANNER; },
       [](auto& row) { row.eventType = TimeEventType::AncientEvent, row.show = ShowEventUIType::EVENTPOPUOP; }});
  // The summer row asks for sub id 5 and the player has 6, so nothing is shown for it. The bingo
  // row names no sub id and accepts any, but only the first of the two bingo events is taken.
  my.userTimeEventList = {Timed(TimeEventType::BingoEvent, 3, 0, 10), Timed(TimeEventType::BingoEvent, 4, 0, 11),
                          Timed(TimeEventType::SummerEvent, 6, 0, 12), Timed(TimeEventType::AncientEvent, 0, 0, 13)};
  EXPECT_EQ(Values(GetShowEventDataList(ShowEventUIType::BANNER), &UserTimeEvent::UUID), std::vector<std::int64_t>{10});
  EXPECT_EQ(Values(GetShowEventDataList(ShowEventUIType::EVENTPOPUOP), &UserTimeEvent::UUID),
            std::vector<std::int64_t>{13});
}

TEST_F(PlayerTest, EachEventOpensItsPopup) {
  using enum Define::EPOPUP_TYPE;
  // A unit is already chosen for event 2 and not for event 1, which is what sends the two
  // awakening cases below to different popups.
  my.awakenEventData = {
      Make<ChoiceAwakenEventData>([](auto& choice) { choice.eventUID = 2, choice.selectedUnitID = 21; })};
  SetRows<EventStampInfoScript>(Tables().EventStampInfo, {[](auto& row) { row.stampID = 3; }});
  std::pair<Ref<UserTimeEvent>, std::optional<Define::EPOPUP_TYPE>> cases[] = {
      {Timed(TimeEventType::EventDungeon), PopupSeasonEvent},
      {Timed(TimeEventType::VendingMahcine), PopupWuskEventEntry},
      {Timed(TimeEventType::AwakenEvent, 0, 0, 1), PopupEventAwakenUnitSelect},
      {Timed(TimeEventType::AwakenEvent, 0, 0, 2), PopupEventAwakenMain},
      {Timed(TimeEventType::IgnitionAwakenEvent, 0, 0, 2), PopupEventAwakenIgnitionMain},
      {Timed(TimeEventType::SummerEvent), {}},  // without its row nothing opens
      {Timed(TimeEventType::Stamp, 3), PopupSummerEventStampRally},
      {Timed(TimeEventType::SeasonalEvent), PopupEventWish},
      {Timed(TimeEventType::mission), {}},
  };
  for (auto& [event, popup] : cases) {
    // The recorder keeps what it was shown, so it is emptied before each case to keep popups[0]
    // from being an older one.
    popups.shown.clear();
    ShowEventPopup(event);
    EXPECT_EQ(popups.shown.empty() ? std::nullopt : std::optional(popups.shown[0].type), popup)
        << int(event->eventType);
  }
  // The cases that open nothing must do so silently; only an event outside its time gives a
  // notice.
  EXPECT_TRUE(popups.notices.empty());
  // This event starts tomorrow, so the player gets the notice in place of the popup.
  ShowEventPopup(Timed(TimeEventType::EventDungeon, 0, 0, 1, 1, 2));
  EXPECT_EQ(popups.notices, Strings{"E_Client_CheckUserTimeEvent"});
}

TEST_F(PlayerTest, ThePopupOfEventsGroupsThemAndMarksNewOnes) {
  // The season pass and the attendance with the system UUID are left out of the popup's list, and
  // the attendance is put before the mission although it was added later. The list for returning
  // users keeps all four.
  my.userTimeEventList = {Timed(TimeEventType::mission, 0, 0, 1), Timed(TimeEventType::Attendence, 0, 0, 2),
                          Timed(TimeEventType::SeasonPass, 0, 0, 3),
                          Timed(TimeEventType::Attendence, 0, 0, std::int64_t(SystemEvent::Attendance_1001Gacha))};
  EXPECT_EQ(Values(GetAllPopupEventActiveEventList(), &UserTimeEvent::UUID), (std::vector<std::int64_t>{2, 1}));
  EXPECT_EQ(GetReturnUserActiveEventList().size(), 4u);
  auto& event = *my.userTimeEventList[1];
  EXPECT_TRUE(GetCheckNewPopupEvent(event));
  // The mark is stored in the preferences under the event's type and UUID, which gives the key
  // PopupEventAttendence2 checked below.
  SavePopupEventUUID(event);
  EXPECT_FALSE(GetCheckNewPopupEvent(event));
  EXPECT_EQ(Prefs::GetInt("PopupEventAttendence2"), 2);
}

TEST_F(PlayerTest, ASeasonPassReachesTheLastStepThatItsPointsPay) {
  using Steps = std::vector<std::pair<int, int>>;
  struct Case {
    Steps steps;
    std::int64_t points;
    int level;
  };
  // The three tables tell apart rules that agree on sorted steps. The level is the step with the
  // highest cost that the points still pay, and the first one if costs are equal: 150 points reach
  // step 1 in equal, and 250 points reach step 1 in mixed because it costs 200 against 100.
  Steps sorted{{1, 100}, {2, 200}, {3, 300}}, equal{{1, 100}, {2, 100}, {3, 200}}, mixed{{1, 200}, {2, 100}};
  // The points of this pass are items of type 5, so the score of a case is simply the number of
  // them held.
  SetRows<SeasonpassInfoScript>(Tables().SeasonpassInfo,
                                {[](auto& row) { row.subEventID = 1, row.seasonPassPointItemType = 5; }});
  for (auto& one : {Case{sorted, 0, 0}, Case{sorted, 99, 0}, Case{sorted, 100, 1}, Case{sorted, 250, 2},
                    Case{sorted, 300, 3}, Case{sorted, 1000, 3}, Case{equal, 150, 1}, Case{equal, 200, 3},
                    Case{equal, 500, 3}, Case{mixed, 150, 2}, Case{mixed, 250, 1}, Case{{}, 50, 0}}) {
    auto rows = List<Ref<SeasonpassRewardInfoScript>>::Empty();
    for (auto [index, points] : one.steps)
      rows.push_back(Make<SeasonpassRewardInfoScript>(
          [&](auto& row) { row.subEventID = 1, row.seasonpassRewardIndex = index, row.rewardPoint = points; }));
    Tables().SeasonpassRewardInfo.Replace(rows);
    // Hold only adds stacks, so without this the points of the earlier cases would be counted too.
    my.Items = {};
    Hold(5, one.points);
    EXPECT_EQ(GetSeasonPassLevel(1), one.level) << one.points;
  }
}

TEST_F(PlayerTest, AnEventShowsARedDotWhileSomethingWaits) {
  // Today is day 12. The attendance below was last counted on day 11, so today's is still open.
  SetSeason(SeasonType::Day, 12);
  DataManager::indexes.eventMissionList = {Mission(1, 1), Mission(2, 2), Mission(3, 3, MissionType::AllRepeatMission)};
  missions.Add(1, true), missions.Add(2, false), missions.Add(3, true);
  // Only sub event 1 gets a row, so the attendance of sub event 2 stays quiet although its data is
  // the same.
  SetRows<EventAttendanceScript>(Tables().EventAttendance, {[](auto& row) { row.eventSubID = 1, row.day = 7; }});
  auto attended = [](int sub, int day, int rewards) {
    return Make<EventAttendanceData>(
        [&](auto& data) { data.eventSubID = sub, data.daySeasonCount = day, data.rewardAttendance = rewards; });
  };
  my.eventAttendanceDatas = {attended(1, 11, 3), attended(2, 11, 3)};
  // Two puzzles are answered. With today at 12, the event whose eventSubID2 is 10 still has one
  // waiting, and the one with 11 does not, which fits three days against two.
  my.eventQuizPuzzles = {Make<EventQuizPuzzle>([](auto& puzzle) { puzzle.subEventID = 1, puzzle.answerCount = 2; })};
  SetRows<EventMarbleInfoScript>(Tables().EventMarbleInfo, {[](auto& row) {
                                   row.subEventType = 1, row.diceItemType = 5, row.diceCostCount = 1,
                                   row.staminaMax = 5, row.staminaReduceCount = 3;
                                 }});
  my.eventMarbleDatas = {Make<EventMarbleData>([](auto& board) { board.subEventID = 1, board.stamina = 2; })};

  using enum TimeEventType;
  struct Case {
    TimeEventType type;
    int sub, sub2;
    std::int64_t uuid;
    bool waits;
  };
  // Attendance 1 appears with two UUIDs to show that the UUID matters as well: with 1'000'002 it
  // gives no dot. The marble board is quiet because no dice are held yet.
  for (auto& one :
       {Case{mission, 1, 0, 1, true}, Case{mission, 2, 0, 1, false}, Case{AllRepeatMission, 3, 0, 1, true},
        Case{Attendence, 1, 0, 1, true}, Case{Attendence, 1, 0, 1'000'002, false}, Case{Attendence, 2, 0, 1, false},
        Case{PuzzleEvent, 1, 10, 1, true}, Case{PuzzleEvent, 1, 11, 1, false}, Case{MarbleEvent, 1, 0, 1, false},
        Case{BingoEvent, 1, 0, 1, false}})
    EXPECT_EQ(IsAlarm(*Timed(one.type, one.sub, one.sub2, one.uuid)), one.waits) << int(one.type) << " " << one.sub;
  Hold(5, 1);  // a dice for the board
  EXPECT_TRUE(IsAlarm(*Timed(MarbleEvent, 1)));
  my.Items = {};
  // The reward is due after one full round. No round is complete yet and the dice are gone, so the
  // row alone raises no dot.
  SetRows<EventMarbleCompleteInfoScript>(Tables().EventMarbleCompleteInfo,
                                         {[](auto& row) { row.subEventType = 1, row.completeCount = 1; }});
  EXPECT_FALSE(IsAlarm(*Timed(MarbleEvent, 1)));
  my.eventMarbleDatas[0]->completeCycle = 1;            // its reward needs no more dice
  EXPECT_TRUE(IsAlarm(*Timed(MarbleEvent, 1)));
  // A cleared mission no longer waits, even though it is still recorded as complete.
  missions.AddClearMissionID(1);
  EXPECT_FALSE(IsAlarm(*Timed(mission, 1)));
  // Without season data there is no current day, and even the board's waiting reward gives no dot.
  my.seasonData = {};
  EXPECT_FALSE(IsAlarm(*Timed(MarbleEvent, 1)));
}

TEST_F(PlayerTest, APackagePaysAtItsNextLevel) {
  // The reward for level 20 has been taken, so only levels above it can still pay.
  my.shopData->shopLevelUpRewardData = {
      Make<ShopLevelRewardPackageData>([](auto& data) { data.goodsID = 1, data.rewardLevel = 20; })};
  auto goods = Make<ShopInfo>([](auto& info) { info.goodsID = 1, info.shopType = ShopType::LevelUp; });
  auto levels = List<Ref<UnitLevelScript>>::Empty();
  // Level n needs n experience, so the unitLevelExp set below is the level itself.
  for (int level = 1; level <= 50; ++level)
    levels.push_back(Make<UnitLevelScript>([&](auto& row) { row.unitlevel = level, row.unitExp = level; }));
  Tables().UnitLevel.Replace(levels);
  SetRows<ConstValueScript>(Tables().ConstValue,
                            {[](auto& row) { row.type = ConstDefType::UnitMaxLevel, row.value = 50; }});
  auto waits = [&](int level, std::vector<int> rewards) {
    auto rows = List<Ref<ShopLevelRewardPkScript>>::Empty();
    for (int reward : rewards)
      rows.push_back(Make<ShopLevelRewardPkScript>([&](auto& row) { row.goodsID = 1, row.level = reward; }));
    // The table is replaced for each question, so the levels of one call don't reach the next.
    Tables().ShopLevelRewardPk.Replace(rows);
    my.gameProgressInfo->unitLevelExp = level;
    return IsAlarm(*goods);
  };
  // The next reward after 20 is at 30, so level 29 is one short.
  EXPECT_FALSE(waits(29, {10, 20, 30, 40}));
  // 40 comes before 30 in the table, yet 30 must be found as the next level. Taking the first row
  // above 20 would give 40 and no dot.
  EXPECT_TRUE(waits(30, {10, 20, 40, 30}));
  // Every reward up to 20 is taken and no higher one exists, so even the highest level waits for
  // nothing.
  EXPECT_FALSE(waits(50, {10, 20}));
}

TEST_F(PlayerTest, AnAwakeningGoesPartByPart) {
  auto part = [](int number, std::int64_t item) {
    return Make<AwakenPartMissionInfoScript>([&](auto& row) {
      row.unitID = 21, row.partNumber = number, row.partMissionID = number, row.requireItemType = int(item),
      row.requireItemCount = 3;
    });
  };
  // The parts are listed out of order to show that the next one is found by its number. Each needs
  // three items of type 5.
  Tables().AwakenPartMissionInfo.Replace(List<Ref<AwakenPartMissionInfoScript>>{part(2, 5), part(1, 5), part(3, 5)});
  auto event = Timed(TimeEventType::AwakenEvent, 0, 0, 2);
  Hold(5, 2);
  // With mission 1 cleared the first part is done, and the second is the one that can begin.
  missions.AddClearMissionID(1);
  EXPECT_FALSE(GetEventRedDot(event));  // nothing chosen
  my.awakenEventData = {
      Make<ChoiceAwakenEventData>([](auto& choice) { choice.eventUID = 2, choice.selectedUnitID = 21; })};
  EXPECT_FALSE(GetEventRedDot(event));  // one item is missing
  Hold(5, 1);
  EXPECT_TRUE(GetEventRedDot(event));  // the second part can begin
  // The mission of the second part is now running, so having enough items is no longer a reason
  // for the dot.
  missions.Add(2, false);
  EXPECT_FALSE(GetEventRedDot(event));  // it has, and isn't done
  // openConditionType repeats the id of the chosen unit, 21. This mission is complete, so it
  // raises the dot while the part itself is still under way.
  DataManager::indexes.awakenEventMissionList = {Make<MissionInfoScript>(
      [](auto& row) { row.missionID = 9, row.openValue = 2, row.openConditionType = 21; })};
  missions.Add(9, true);
  EXPECT_TRUE(GetEventRedDot(event));  // a mission beside it is
}

TEST_F(PlayerTest, SummerRewardsEndWithTheirTable) {
  SetSeason(SeasonType::Day, 3), SetSeason(SeasonType::Week, 1);
  auto reward = [](int day) { return [day](EventStampRewardScript& row) { row.stampID = 1, row.day = day; }; };
  // Rewards exist for days 1, 2 and 4, again out of order. The card has reached day 5, so at
  // rewardIndex 3 the one of day 4 still waits.
  SetRows<EventStampRewardScript>(Tables().EventStampReward, {reward(2), reward(4), reward(1)});
  auto card = Make<UserEventStampData>([](auto& data) { data.stampID = 1, data.dayIndex = 5, data.rewardIndex = 3; });
  SetEventStampData(card);
  EXPECT_TRUE(CheckSummerStampReddot(1));
  // The card stored above is the same object, so the change is seen without storing it again.
  // After 4 the table has no more rewards, although the card stands at day 5.
  card->rewardIndex = 4;
  EXPECT_FALSE(CheckSummerStampReddot(1));
  // Stamp 3 has neither rows nor a card here, and the answer for that is -1.
  EXPECT_EQ(GetLastStampDayIndex(3, 9), -1);

  // No run is stored yet, which counts as one still to be played today.
  EXPECT_TRUE(CheckSummerDungeonReddot(1));
  auto played = [](int day, int dungeon = 1) {
    return Make<SummerEventDungeon>([&](auto& data) {
      data.dungeonID = dungeon, data.daySeasonCount = day, data.weekSeasonCount = 1, data.dailyBestClearWave = 5;
    });
  };
  SetSummerEventDungeon(played(2));
  EXPECT_TRUE(CheckSummerDungeonReddot(1));  // that was yesterday
  // A run on day 3, which is today, puts the dot out; the one of dungeon 2 stored after it must
  // not bring it back.
  SetSummerEventDungeon(played(3));
  SetSummerEventDungeon(played(3, 2));       // of another event
  EXPECT_FALSE(CheckSummerDungeonReddot(1));

  // Goods with shopOpenVal 2 lead to this row by its index, and the row opens them in week 3.
  SetRows<RandomShopWeekScript>(Tables().RandomShopWeek,
                                {[](auto& row) { row.eventID = 1, row.index = 2, row.weekCount = 3; }});
  ShopInfo goods;
  goods.shopOpenType = ShopOpenType::SummerEvent, goods.shopOpenCondition = 1, goods.shopOpenVal = 2;
  EXPECT_FALSE(CheckSummerShopItemIsOpen(goods, 1).open);
  // Thirteen days after the start the event is still in its second week. The goods stay closed,
  // but the week they wait for is reported.
  my.userTimeEventList = {Timed(TimeEventType::SummerEvent, 1, 0, 1, -13, 30)};
  auto state = CheckSummerShopItemIsOpen(goods, 1);
  EXPECT_TRUE(!state.open && state.weekCount == 3);
  // After fifteen days two full weeks have passed and the third has begun.
  my.userTimeEventList = {Timed(TimeEventType::SummerEvent, 1, 0, 1, -15, 30)};
  EXPECT_TRUE(CheckSummerShopItemIsOpen(goods, 1).open);
}

TEST_F(PlayerTest, ANewbieChapterOpensAtTheEndOfTheOneBefore) {
  // This row ties the chapter to the newbie event: groupSubID 8 is the event's eventSubID2, and
  // 102 and 2 are the ids of the dungeon event in the player's list.
  SetRows<EventInfoScript>(Tables().EventInfo, {[](auto& row) {
                             row.eventType = TimeEventType::EventDungeon, row.groupSubID = 8,
                             row.eventSubID = 102, row.eventSubID2 = 2;
                           }});
  // Chapter 102 asks for story 500, which is the story at which chapter 101 ends.
  SetRows<EventDungeonInfoScript>(
      Tables().EventDungeonInfo,
      {[](auto& row) { row.eventSubID = 101, row.eventStoryUID = 500; },
       [](auto& row) { row.eventSubID = 102, row.eventStoryUID = 600, row.preClearStoryUID = 500; }});
  auto event = Timed(TimeEventType::EventNewbie, 0, 8);
  my.userTimeEventList = {event, Timed(TimeEventType::EventDungeon, 102, 2)};
  EXPECT_FALSE(CheckNewbieStoryRedDot(event));
  auto progress = Make<EventDungeonData>([](auto& data) { data.eventSubID = 101, data.clearDungeonID = 500; });
  my.eventDungeonDatas = {progress};
  EXPECT_TRUE(CheckNewbieRedDot(event));
  // The dot appears at exactly 500; any other value, even a higher one, leaves it off.
  progress->clearDungeonID = 501;
  EXPECT_FALSE(CheckNewbieStoryRedDot(event));
  // The progress is put back to where the dot was on, so that the stored check alone puts it out.
  progress->clearDungeonID = 500;
  LocalData::Set(LocalData::KeyType::PopupNewbieStoryEnterCheck, 2);
  EXPECT_FALSE(CheckNewbieStoryRedDot(event));
  // The remembered visit only silences the dot; the chapter itself stays open.
  EXPECT_TRUE(CheckNewbieStoryDungeon(102));
}

TEST_F(PlayerTest, AncientMissionsAreClaimedTogether) {
  // Missions 1 to 3 belong to sub event 4, and mission 4 to another one.
  DataManager::indexes.ancientPassDailyMissionList = {Mission(1, 4), Mission(2, 4), Mission(3, 4), Mission(4, 5)};
  for (int id : {1, 3, 4}) missions.Add(id, true);
  missions.Add(2, false);
  // No ancient pass is running yet, so nothing may be sent although missions are complete.
  ReqAncientPassMission();
  EXPECT_TRUE(server.sent.empty());
  my.userTimeEventList = {Timed(TimeEventType::AncientSeasonPass, 4)};
  EXPECT_TRUE(CheckAncientPassReddot());  // nothing chosen yet
  ReqAncientPassMission();
  // Missions 1 and 3 are both ready, and a single request claims them together.
  EXPECT_EQ(server.sent, Strings{"ClearMissionListReq"});
}

// Attendance ------------------------------------------------------------------------------------

TEST_F(PlayerTest, ANewDayIsAttendedStepByStep) {
  SetSeason(SeasonType::Day, 12);
  my.AttendanceData = Make<AttendanceData>([](auto& data) { data.seasonCount = 12; });
  // The last attended day is today's, so there is nothing to ask the server.
  Start(CheckAttendance());
  EXPECT_TRUE(server.sent.empty());
  my.AttendanceData->seasonCount = 11;
  popups.open = {Define::EPOPUP_TYPE::PopupEvent};
  // The request goes out before the first frame, and then the task waits. The popup has to stay
  // open until the answer arrives.
  Start(CheckAttendance());
  EXPECT_EQ(server.sent, Strings{"CheckAttendanceReq"});
  EXPECT_TRUE(popups.closed.empty());
  // The waiting task finds this answer in the next frames and goes on to its second request.
  server.replies[EPGameServer::CheckAttendanceAck] = true;
  Loop::Frames(2, 0.01);
  EXPECT_EQ(popups.closed.size(), 1u);  // it showed yesterday
  EXPECT_EQ(popups.notices, Strings{"30559 {0}"});
  EXPECT_EQ(server.sent.back(), "CheckAutoAttendanceMissionDataReq");
  // A refusal of the second request is told to the player as an error notice.
  server.replies[EPGameServer::CheckAutoAttendanceMissionDataAck] = false;
  Loop::Frames(2, 0.01);
  EXPECT_EQ(popups.notices.back(), "E_Client_Unknown");
}

// The answer that counts the day and the arrival in the field both open the board.
TEST_F(PlayerTest, ConsecutiveDaysAreClaimedOnce) {
  // Five days are counted and four rewarded, so one reward is due.
  my.BaseAttendanceData = Make<BaseAttendanceData>([](auto& data) { data.conDay = 5, data.conRewardDay = 4; });
  int opened = 0;
  // The captures live in the lambda object and not in the coroutine, so the lambda needs a name
  // that outlasts both tasks started from it.
  auto open = [&]() -> Task<> {
    co_await ShowPopupAttendance_10day(nullptr);
    ++opened;
  };
  Start(open());
  // The second call comes while the first still waits for the server. It must share that answer
  // instead of sending its own request, and neither may finish before it arrives.
  Start(open());
  Loop::Frames(3, 0.01);
  EXPECT_EQ(server.sent, Strings{"GetAttendanceRewardReq"});
  EXPECT_EQ(opened, 0);
  server.replies[EPGameServer::GetAttendanceRewardAck] = true;
  Loop::Frames(3, 0.01);
  EXPECT_EQ(server.sent.size(), 1u);
  // One answer releases both callers.
  EXPECT_EQ(opened, 2);
}

TEST_F(PlayerTest, BoughtAttendanceIsClaimedAfterTellingThePlayer) {
  // Goods 5 link the attendance reward, the shop entry and the bought package below.
  SetRows<BaseAttendanceRewardScript>(Tables().BaseAttendanceReward,
                                      {[](auto& row) { row.version = 2, row.goodsID = 5; }});
  my.shopData->dicShopInfo[1] =
      Make<ShopInfo>([](auto& goods) { goods.ShopUID = 1, goods.goodsID = 5, goods.freeBuyCount = 1; });
  // Two were bought and one used, so one claim is left.
  my.shopData->shopDayRewardData = {Make<ShopDayRewardPackageData>(
      [](auto& data) { data.goodsID = 5, data.buyCount = 2, data.useCount = 1; })};
  EXPECT_TRUE(CheckAttendance10DayFreeBuy());
  // The purchases are looked up by ShopUID, here 1. One purchase uses up the one free buy.
  my.shopData->dicUserPurchaseInfo[1] = Make<UserPurchaseInfo>([](auto& data) { data.buyCount = 1; });
  EXPECT_FALSE(CheckAttendance10DayFreeBuy());

  Start(CheckAttenanceBuyProgress());
  Loop::Frames(2, 0.01);
  popups.open.clear();  // the notice goes with its scene: nothing is claimed
  Loop::Frames(2, 0.01);
  EXPECT_TRUE(server.sent.empty());
  // The second attempt is confirmed, and only then does the request go out.
  Start(CheckAttenanceBuyProgress());
  popups.Last<PBConfirm>().subjectConfirm();
  Loop::Frames(2, 0.01);
  EXPECT_EQ(server.sent, Strings{"GetAttendanceRewardReq"});
}
