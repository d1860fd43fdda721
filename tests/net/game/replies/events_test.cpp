/*
 * Feeds server replies, written as JSON, to the client and compares the steps it takes in return
 * with an expected list. Feed takes a message name, a body and sometimes an error code, and
 * returns the steps of that reply; Frames returns what follows in later frames, and Take what a
 * callback set off. A popup is recorded as a step and its argument is found in trace.arg, whose
 * callbacks a test calls to play the user. Tables, user data in my and Chosen values have to be
 * set before the reply that reads them.
 */
#include "model/popups/events.hpp"
#include "../../../tables/fill.hpp"
#include "../trace.hpp"
#include "model/popups/bosses.hpp"
#include "model/popups/summon.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/bosses/event_score.hpp"
#include "state/chosen.hpp"
#include "state/dungeons/waves.hpp"
#include "state/minigames/summer_event.hpp"
#include "state/story/event_story.hpp"

using Define::ECONTENT_TYPE, Define::EPOPUP_TYPE, Defines::ItemTicketType;
using Steps = Trace::Steps;
using ZKUserInfo::my;

// A bare member without outer braces, so that a test can join it with others inside addDatas. The
// two entries differ in UID and type and therefore count as "items 2".
static const std::string twoItems =
    R"("changeItems": [{"data": {"ItemUID": 1}, "changeData": {"ItemType": 5, "ItemCount": 1}},
                                                       {"data": {"ItemUID": 2}, "changeData": {"ItemType": 6, "ItemCount": 1}}])";
static const std::string oneUnit = R"("changeUnits": [{"data": {"UnitID": 11}, "changeData": {"UnitID": 11}}])";

static bool Has(const Steps& steps, std::string_view step) { return std::ranges::count(steps, step) > 0; }

// Event dungeons --------------------------------------------------------------------------------

TEST(EventDungeonReplies, RewardsShowOverTheEffectAndTheEventWaitsAtHome) {
  // over holds the steps expected while the effect popup is open, home those after the effect has
  // ended.
  struct Case { bool won; ECONTENT_TYPE content; ItemTicketType ticket; Steps over, home; };
  for (auto& [won, content, ticket, over, home] :
       std::vector<Case>{{true,
                          ECONTENT_TYPE::EVENT_REPEAT_DUNGEON,
                          ItemTicketType::EventDeungeonTicket,
                          {"popup PopupEventRepeatDungeonGetReward items 2"},
                          {"reserve PopupSeasonEvent", "scene AFKTrainingScene"}},
                         {true,
                          ECONTENT_TYPE(0),
                          ItemTicketType::AncientEventDungeon,
                          {"popup PopupGetReward items 2"},
                          {"scene AFKTrainingScene"}},
                         {false,
                          ECONTENT_TYPE(0),
                          ItemTicketType::EventDeungeonTicket,
                          {},
                          {"reserve PopupSeasonEvent", "scene AFKTrainingScene"}}}) {
    Trace trace;
    // The row ties dungeon 40 to a ticket type. With AncientEventDungeon no PopupSeasonEvent is
    // reserved for home; with the other ticket it is, won or lost.
    Fill(Tables().EventDungeonInfo, fmt::format("eventStoryUID ticketType\n40 {}", Extension::ToID(ticket)));
    Chosen<EventStoryFight> = {.content = content, .won = won};
    // The items are in the reply of the lost fight too, yet that case expects no reward popup.
    auto steps = trace.Feed("EventDungeonEndAck", R"({"dungeonID": 40, "addDatas": {)" + twoItems + "}}");
    EXPECT_TRUE(Has(steps, "popup PopupAniEffectStop") && steps.back() == "event OnEventDungeonEndAck");
    // Taken now, because the popups that follow put their own arguments into trace.arg.
    auto effect = Ref<PBAniEffect>(trace.arg);
    EXPECT_EQ(effect->effectName, won ? "mission_complet_Alert" : "mission_fail_Alert");
    trace.open = {EPOPUP_TYPE::PopupAniEffectStop};
    EXPECT_EQ(trace.Frames(3), over);
    effect->subjectEnd();
    EXPECT_EQ(trace.Take(), home);
    // The cast gives null in the case that reserves no season event, and the check is skipped.
    // Otherwise a win carries dungeon 40 and a loss 0.
    if (auto* event = dynamic_cast<PBSeasonEvent*>(trace.arg.get())) EXPECT_EQ(event->clearDungeon, won ? 40 : 0);
  }
}

TEST(EventDungeonReplies, WavesCompareWithTheBestBefore) {
  Trace trace;
  my.eventWaveDungeonData = {New<EventWaveDungeonData>()};
  my.eventWaveDungeonData[0]->dungeonID = 3;
  my.eventWaveDungeonData[0]->rewardWaveCount = 10;
  my.eventWaveDungeonData[0]->bestWaveCount = 20;
  // Plays one end reply and returns the wave reached, the day's count and the record, in that
  // order.
  auto end = [&](int wave, int dungeon, const char* changes = "{}") {
    trace.Feed("EventWaveDungeonEndAck",
               fmt::format(R"({{"wave": {}, "dungeonID": {}, "addDatas": {}}})", wave, dungeon, changes));
    return std::array{Chosen<SeasonWaves>->reached, Chosen<SeasonWaves>->today, Chosen<SeasonWaves>->record};
  };
  EXPECT_EQ(end(15, 3), (std::array{15, 10, 20}));
  // The reply itself brings data of another daySeasonCount, so the 10 of the day before drops to
  // 0. The record stays 20, although the new data names no best wave.
  EXPECT_EQ(end(15, 3, R"({"eventWaveDungeonData": [{"dungeonID": 3, "daySeasonCount": 1}]})"),
            (std::array{15, 0, 20}));                   // ended after midnight
  // Dungeon 4 has no entry in the user data. Nothing of dungeon 3 may linger, so both earlier
  // values are 0.
  trace.Feed("EventWaveDungeonStartAck", R"({"dungeonID": 4})");
  EXPECT_EQ(end(16, 4), (std::array{16, 0, 0}));        // never fought before
}

TEST(EventScoreReplies, BothTracksAreRemembered) {
  Trace trace;
  Fill(Tables().EventScoreDungeonInfo, "dungeonType dungeonID titleID\n1 2 77");
  auto& held = my.eventScoreDungeonInfo->eventScoreDungeonDatas;
  // Reward type 1 starts with a day's best of 100 and type 2 with 200.
  for (int type : {1, 2}) {
    auto score = New<EventScoreDungeonData>();
    score->dungeonID = 2;
    score->rewardType = Defines::EventScoreRewardType(type);
    score->dayBestScore = type * 100;
    held.push_back(score);
  }
  // Type 2 comes first here, unlike in the held list, so scores matched by position instead of
  // rewardType would come out swapped.
  auto packet = [](int dungeon) {
    return fmt::format(
        R"({{"eventScoreDungeon": 1, "eventScoreDungeonDataList": [{{"dungeonID": {0}, "rewardType": 2, "dayBestScore": 500}},
                                                                                 {{"dungeonID": {0}, "rewardType": 1, "dayBestScore": 400}}]}})",
        dungeon);
  };
  EXPECT_EQ(trace.Feed("ClearEventScoreDungeonAck", packet(2)),
            (Steps{"popup PopupEventScoreDungeonResultRewards", "event OnClearEventScoreDungeonAck"}));
  auto& run = *Chosen<EventScoreFight>;
  // The first two values are the bests from before the reply, 100 and 200; the last two are the
  // new scores, 400 for type 1 and 500 for type 2.
  EXPECT_EQ((std::array<std::int64_t, 4>{run.eventScorePrebestScore, run.eventScorePrebestBonusScore,
                                         run.lastestEventScore, run.lastestEventBonusScore}),
            (std::array<std::int64_t, 4>{100, 200, 400, 500}));
  EXPECT_EQ(Ref<PBEventScoreDungeonResultRewards>(trace.arg)->targetScore, 400);
  held[0]->seasonCount = 1;  // of another day
  trace.Feed("ClearEventScoreDungeonAck", packet(2));
  // The type 1 score now belongs to another season count and is taken as 0. The 200 of type 2 also
  // shows that the first reply didn't overwrite the held scores with its 500.
  EXPECT_EQ(std::pair(run.eventScorePrebestScore, run.eventScorePrebestBonusScore), std::pair(0L, 200L));
  // Dungeon 9 is neither in the table nor among the held scores, so the reply ends in a client
  // error without its event.
  EXPECT_EQ(trace.Feed("EndEventScoreDungeonAck", packet(9)), Steps{"client error E_Client_Unknown"});
}

// Minigames -------------------------------------------------------------------------------------

TEST(EventReplies, BingoShowsItsRewardsBeforeTheyCount) {
  Trace trace;
  auto steps = trace.Feed("CallBigoNumberAck", R"({"selectBingo": [4], "rewards": [{}], "addDatas": {}})");
  // An assertion that stops the test, because the lines below index into the steps.
  ASSERT_EQ(steps.size(), 3u);
  EXPECT_TRUE(steps[0].starts_with("event OnCallBigoNumberAckGetRewards"));
  EXPECT_EQ(steps[1], "state OnChangeResult");
  EXPECT_EQ(steps[2], "event OnCallBigoNumberAck [4]");
}

TEST(EventReplies, UnitsOfABingoLineFollowItsItems) {
  Trace trace;
  // A unit without items, on empty bingo data, brings no popup for the unit.
  EXPECT_FALSE(Has(trace.Feed("BigoCompleteLineRewardAck", R"({"bingoData": {}, "addDatas": {)" + oneUnit + "}}"),
                   "popup PopupGetNewUnit units [11]"));
  auto steps = trace.Feed("BigoCompleteLineRewardAck",
                          R"({"bingoData": {"bingoData": 6}, "addDatas": {)" + oneUnit + ", " + twoItems + "}}");
  EXPECT_TRUE(Has(steps, "popup PopupGetReward items 2"));
  EXPECT_EQ(steps.back(), "event OnBigoCompleteLineRewardAck 6");
  // The unit popup hangs on the closing of the item popup; until this call it isn't among the
  // steps.
  Ref<PBGetReward>(trace.arg)->onClose();
  EXPECT_EQ(trace.Take(), Steps{"popup PopupGetNewUnit units [11]"});
}

TEST(EventReplies, AnAwakenedUnitLeadsOnToItsEvent) {
  Trace trace;
  // Without a changed unit not even the reply's own event is raised.
  EXPECT_EQ(trace.Feed("SelectUnitAwakenEventAck", R"({"addDatas": {}})"), Steps{"state OnChangeResult"});
  auto steps = trace.Feed("SelectUnitAwakenEventAck", R"({"addDatas": {)" + oneUnit + "}}");
  EXPECT_EQ(steps.back(), "event OnSelectUnitAwakenEventAck 0");
  Ref<PBGetNewUnit>(trace.arg)->onClose();
  EXPECT_EQ(trace.Take(), Steps{"popup PopupEventAwakenMain"});
  EXPECT_EQ(Ref<PBEventAwakenMain>(trace.arg)->unitID, 11);
}

TEST(EventReplies, AWrongAnswerIsNoError) {
  Trace trace;
  // The error code leads to a push and an event of its own with the quiz number. No "error" step
  // is recorded, and addDatas causes no state change.
  EXPECT_EQ(trace.Feed("AnswerEventQuizPuzzleAck", R"({"quizNum": 3, "addDatas": {}})",
                       Errors::E_AnswerEventQuizPuzzle_WrongAnswer),
            (Steps{"popup PopupPush #32185", "event OnAnswerEventQuizPuzzleWrongAck 3"}));
}

TEST(EventReplies, StampsKeepTheLatestOfEachEvent) {
  Trace trace;
  trace.Feed("ChangeUserEventStampDataNot",
             R"({"changeUserEventStampDatas": [{"eventUID": 1}, {"eventUID": 2}, {"eventUID": 1}]})");
  // Events 1, 2 and 1 again leave two entries: the repeated one takes no extra place.
  EXPECT_EQ(my.eventStampDatas.size(), 2u);
}
