// What the sample server gives to players who come back.
#include "visitor.hpp"

// Attendance is counted by CheckAttendance and paid by GetAttendanceReward. The day stays 0 while
// the training floor is as a new player has it, and becomes 1 once the floor is 2.
TEST(Attendance, DaysInARowAndThePassPayMore) {
  sample::SampleServer server;
  server.game.gifts = true;
  Visitor me(server);
  auto id = me.SignIn("me")->AccountID;
  // This is the server's own record of the player, so what a request changes can be read here at
  // once, without going through the answers.
  auto& player = *server.players.Find(id);
  EXPECT_EQ(me.Ask("CheckAttendance")["baseAttendanceData"]["attendanceDay"], 0);  // his first fights come first
  player.data->afkTraningData->floor = 2;
  constexpr int Normal = 1, Consecutive = 2, Pass = 97;
  constexpr std::int64_t Gold = 1'001'000, Stone = 6'001'001, Crystal = 12'002'000;
  // Both amounts are read before the day is counted, so each later check is a plain difference: 10
  // crystals for the consecutive reward, 1000 gold for the normal one.
  auto gold = player.Held(Gold), crystals = player.Held(Crystal);
  EXPECT_EQ(me.Ask("CheckAttendance")["baseAttendanceData"]["attendanceDay"], 1);
  // Asking twice on the same day must not count a second day.
  EXPECT_EQ(me.Ask("CheckAttendance")["baseAttendanceData"]["attendanceDay"], 1);
  me.Ask("GetAttendanceReward", {{"rewardType", Consecutive}});
  EXPECT_EQ(player.Held(Crystal), crystals + 10);
  // The request may name the pass before it is bought; the gold of the day is paid all the same.
  me.Ask("GetAttendanceReward", {{"rewardType", Normal}, {"attendancePremiumGoodsID", Pass}});
  EXPECT_EQ(player.Held(Gold), gold + 1000);
  // Read only now, so that the five stones checked below can come from nothing but the steps that
  // follow.
  auto stones = player.Held(Stone);
  me.Ask("FreeBuyShop", {{"shopUID", Pass}});
  // The day before the pass, too.
  me.Ask("GetAttendanceReward", {{"rewardType", Normal}, {"attendancePremiumGoodsID", Pass}});
  // Asking again for a day already taken pays what the pass adds, five stones, while the gold
  // stays at 1000 above the start and isn't paid twice.
  EXPECT_EQ(player.Held(Stone), stones + 5);
  EXPECT_EQ(player.Held(Gold), gold + 1000);

  player.data->baseAttendanceData->attendanceDay = 11;       // the cycle is over, nine days of it weren't taken
  // The reset has to pay for the days left lying before it puts rewardDay back to 0. The test asks
  // only for more gold than before, not for a certain sum.
  gold = player.Held(Gold);
  EXPECT_EQ(me.Ask("ResetBaseAttendanceData")["baseAttendanceData"]["rewardDay"], 0);
  EXPECT_GT(player.Held(Gold), gold);
}

TEST(Attendance, TheSummonsOfTheAncientsComeWithTheirSeason) {
  sample::SampleServer server;
  server.game.gifts = true;
  Visitor me(server);
  auto& player = *server.players.Find(me.SignIn("me")->AccountID);
  // The list is searched anew at each call, since CheckAttendance may add the event between the
  // two looks.
  auto summons = [&] { return Has(player.data->userTimeEvent, &UserTimeEvent::eventSubID, 501); };
  EXPECT_FALSE(summons());                                   // their buttons would tell that the season is over
  player.data->afkTraningData->floor = 2;
  me.Ask("CheckAttendance");
  EXPECT_TRUE(summons());
}

// Four gifts of five are taken, a day passes, and one request takes the last: 4 + 1 = 5, so
// rewardCount must end equal to dayRewardCount.
TEST(Attendance, GiftsOfFiveDaysEndWithTheFifth) {
  sample::SampleServer server;
  Visitor me(server);
  auto& player = *server.players.Find(me.SignIn("me")->AccountID);
  auto gifts = New<ShopDayRewardPackageData>();
  gifts->goodsID = 92;
  gifts->shopDayRewardState = Defines::ShopDayRewardState::Progress;
  gifts->rewardCount = 4, gifts->dayRewardCount = 5;
  // The player's list gets the same object that gifts refers to; the check at the end relies on
  // that to see what the server did.
  player.All<ShopDayRewardPackageData>().push_back(gifts);
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  me.Ask("RewardShopDayRewardPackageData", {{"goodsID", 92}});
  EXPECT_EQ(gifts->rewardCount, gifts->dayRewardCount);      // or a red dot would stay
}

// In days from the start the visits fall on 0, 29, 59, 72, 73, 113 and 153. The absence of 30 days
// before day 59 brings the welcome, day 72 is still within its 14 days, and day 73 is not. On day
// 113 he was away for 40 days, but the last welcome began only 54 days before; on day 153 it is 94
// days.
TEST(Attendance, WhoWasAwayForAMonthIsWelcomedForTwoWeeks) {
  sample::SampleServer server;
  // Each call moves the clock on and signs the same player in again, so the argument is the length
  // of his absence before that visit.
  auto welcomed = [&](int daysLater) {
    Clock::SetUtc(Clock::Utc() + TimeSpan::Days(daysLater));
    Visitor me(server);
    auto& player = *server.players.Find(me.SignIn("me")->AccountID);
    // The end is compared with the clock, so a welcome that has run out doesn't count even if its
    // record is still in the list.
    return Has(player.data->userTimeEvent, &UserTimeEvent::eventType, Defines::TimeEventType::mission,
               &UserTimeEvent::eventSubID, 2, [](auto& event) { return event.endTime > Clock::Utc(); });
  };
  EXPECT_FALSE(welcomed(0));
  EXPECT_FALSE(welcomed(29));
  EXPECT_TRUE(welcomed(30));
  EXPECT_TRUE(welcomed(13));
  EXPECT_FALSE(welcomed(1));
  EXPECT_FALSE(welcomed(40));                                // too soon after the last time
  EXPECT_TRUE(welcomed(40));
}

// A second sign-in at the same moment must neither add events nor lose some. On Thursday, 24
// December 2026, 3 + 2 = 5 of the server's events are missing; on Sunday the 27th the weekend's
// two are there and 3 are missing.
TEST(Events, AreTheSameAtEachVisit) {
  sample::SampleServer server;
  // These are numbers of events, not their IDs.
  constexpr int ForReturned = 3, ForWeekends = 2;
  // The name of the day is also the name the visitor signs in with, so each day has its own player
  // and nothing is left over from the other.
  for (auto [name, firstDay, missing] :
       {std::tuple("Thursday", 24, ForReturned + ForWeekends), {"Sunday", 27, ForReturned}}) {
    Clock::SetUtc(DateTime::Of(2026, 12, firstDay));
    for (int visit = 1; visit <= 2; ++visit) {
      Visitor me(server);
      EXPECT_EQ(me.SignIn(name)->userTimeEvent.size(), server.game.events.size() - missing) << name << visit;
    }
  }
}

// Whoever is online at that moment hears of it with his next answer.
TEST(Events, BeginAnewAfterTwoWeeksWithAllThatBelongsToThem) {
  sample::SampleServer server;
  Visitor me(server);
  auto& player = *server.players.Find(me.SignIn("me")->AccountID);
  // Twelve lists of event records become one text, so that two moments can be compared as a whole.
  // A new kind of event record has to be named here, or its reset goes unchecked.
  auto state = [&] {  // of his events, but for their numbers
    auto events = Json::parse(ToJson(player.data));
    std::string all;
    for (auto* list : {"eventAttendence", "seasonPassData", "eventQuizPuzzle", "eventBingo",
                       "eventMarbleDatas", "eventClawMachine", "eventVendingMachine", "cookiePresentData",
                       "seasonalEventDatas", "userEventStampDatas", "choiceAwakenEventData", "godInventoryEventData"})
      for (auto& record : events[list]) {
        // These two change with each new run of an event and would make equal states look
        // different. They are erased from the parsed copy, not from the player's data.
        for (auto* changes : {"eventUID", "daySeasonCount"}) record.erase(changes);
        all += list + record.dump() + "\n";
      }
    return all;
  };
  // The numbers of the events still running; comparing two such sets shows which events were
  // replaced by new ones.
  auto numbers = [&] {
    std::set<std::int64_t> now;
    for (auto& event : player.data->userTimeEvent) if (event->endTime > Clock::Utc()) now.insert(event->UUID);
    return now;
  };
  auto fresh = state();
  auto first = numbers();

  constexpr std::int64_t PassPoint = 7'003'011, PassMark = 7'003'012;
  // The right answer comes from the table, so the test holds when the quiz is given other words.
  auto quiz = Tables().EventQuizPuzzle.Find(&EventQuizPuzzleScript::quizNumber, 1);
  me.Ask("AnswerEventQuizPuzzle", {{"eventSubID", 1}, {"quizNum", 1}, {"answerStr", quiz->quizAnswerString.str()}});
  me.Ask("CheckEventAttendance");
  ResultData changes;
  // Points and mark are handed out directly, without a request, so that something of the pass is
  // there to be taken away when it ends.
  player.Gain(changes, PassPoint, 1'000);
  player.Gain(changes, PassMark, 1);
  me.Ask("SeasonPassReward", {{"subEventID", 2}});
  for (auto& bingo : player.data->eventBingo) bingo->bingoData = 31;
  constexpr std::int64_t GodItem = 3'001'002;
  me.Ask("CollectionGodInventoryEvent",
         {{"godInventoryEventID", 1}, {"itemUID", player.Gain(changes, GodItem, 1)->ItemUID}});
  auto buyOnce = [&](Errors code) { me.Ask("BuyShopItem", {{"shopUID", 96}}, code); };
  // Paid in advance for both purchases, so the second is refused for its count and not for want of
  // money.
  player.Gain(changes, 1'013'000, 100'000);
  buyOnce(Errors::S_OK);
  buyOnce(Errors::E_BuyShopItem_BuyCountMax);
  // Without this the later comparison would prove nothing: a state that was never changed is also
  // equal to the fresh one.
  EXPECT_NE(state(), fresh);

  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(14));
  // He doesn't sign in again; an ordinary request carries the new events in addDatas.
  auto told = me.Ask("PostList")["addDatas"];
  // This must come before the erase_if below, while first still holds the numbers of all events
  // that ran at the start.
  EXPECT_EQ(told["userTimeEvent"].size(), first.size());
  EXPECT_EQ(state(), fresh);
  EXPECT_EQ(player.Held(PassPoint) + player.Held(PassMark), 0);
  constexpr std::size_t System = 3;                          // the client knows these by their numbers
  // Numbers that no longer run are dropped, so what remains are the events that went on under
  // their old number. The set in the capture is made once, not for each element.
  std::erase_if(first, [now = numbers()](auto number) { return !now.contains(number); });
  EXPECT_EQ(first.size(), System);
  // The same answer and the same purchase are open again, so the limits met above ended with the
  // old events.
  me.Ask("AnswerEventQuizPuzzle", {{"eventSubID", 1}, {"quizNum", 1}, {"answerStr", quiz->quizAnswerString.str()}});
  buyOnce(Errors::S_OK);
}

TEST(Attendance, GoodsOfTheMonthAreThereAgainInTheSameMonthOfTheNextYear) {
  sample::SampleServer server;
  Visitor me(server);
  ResultData changes;
  // Enough crystals that the second purchase fails because of the count.
  server.players.Find(me.SignIn("me")->AccountID)->Gain(changes, 12'002'000, 1'000);
  auto buy = [&](Errors code) { me.Ask("BuyShopItem", {{"shopUID", 48}}, code); };
  buy(Errors::S_OK);
  buy(Errors::E_BuyShopItem_BuyCountMax);
  // A count remembered under the number of the month alone would still refuse here; the year has
  // to matter too.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(365));
  buy(Errors::S_OK);
}

TEST(Events, WhoComesTooLateReadsThatItIsOver) {
  sample::SampleServer server;
  Visitor me(server);
  me.SignIn("me");
  // He has his events from signing in. With the server's list empty none follow them, so after 14
  // days the requests meet a player whose events are over.
  server.game.events = {};
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(14));
  // Some requests name the event itself, others only a stamp, a gacha, a dungeon or a mission.
  // Either way the server has to find the event behind it and give the same refusal.
  const std::pair<const char*, Json> wishes[] = {
      {"CallBigoNumber", {{"eventSubID", 1}, {"useTicketCount", 1}}},
      {"ClawMachinePlay", {{"eventSubID", 1}}},
      {"ItemVendingMachinePlay", {{"eventSubID", 1}, {"page", 1}, {"count", 1}}},
      {"EventCookieMakerPlay", {{"eventSubId", 1}}},
      {"EventCookiePresent", {{"eventSubId", 1}, {"index", 1}}},
      {"UsingSeasonalEventTicket", {{"eventSubID", 1}, {"count", 1}}},
      {"MarbleStart", {{"eventSubID", 1}}},
      {"AnswerEventQuizPuzzle", {{"eventSubID", 1}, {"quizNum", 1}}},
      {"AttendanceEventStamp", {{"stampID", 1}}},
      {"SeasonPassReward", {{"subEventID", 2}}},
      {"Gacha", {{"gachaType", 101}}},
      {"ChoiceGacha", {{"gachaType", 201}}},
      {"StartEventScoreDungeon", {{"dungeonID", 1}}},
      {"ClearMission", {{"missionID", 1601}}}};
  for (auto& [request, packet] : wishes) me.Ask(request, packet, Errors::E_Client_CheckUserTimeEvent);
}

TEST(Events, OnWeekendsThePartyTrainsElsewhere) {
  sample::SampleServer server;
  std::string days;
  // The same player comes on seven days in a row. The weekend's event may still be in his list on
  // Monday, so its end is compared with the clock: only Saturday the 26th and Sunday the 27th give
  // a plus.
  for (int day = 24; day < 31; ++day) {
    Clock::SetUtc(DateTime::Of(2026, 12, day));
    Visitor me(server);
    bool elsewhere = Has(me.SignIn("me")->userTimeEvent, &UserTimeEvent::eventType,
                         Defines::TimeEventType::AFKBattleChangeBackground,
                         [](auto& event) { return event.endTime > Clock::Utc(); });
    days += elsewhere ? '+' : '-';
  }
  EXPECT_EQ(days, "--++---");                                // from a Thursday on
}
