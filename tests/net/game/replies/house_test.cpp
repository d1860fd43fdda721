/*
 * Checks how replies about the house, the market and the options become popups, events and scene
 * changes. Each test starts a Trace, sets the user data or tables that the reply depends on, feeds
 * the JSON and compares the recorded steps in order. Where the steps don't tell enough, it looks
 * into trace.arg, the argument of the popup, or into the state left in my, Chosen and Prefs.
 * Several tests feed one message twice, with a single condition changed between, so that the
 * difference can come only from that condition.
 */
#include "../../../tables/fill.hpp"
#include "../trace.hpp"
#include "model/popups/house.hpp"
#include "state/house/agit.hpp"
#include "state/house/shown_house.hpp"

using Steps = Trace::Steps;
using ZKUserInfo::my;

// A bare member for use inside changeData, where its absence stands for a reply that brings
// nothing.
static const std::string oneItem =
    R"("changeItems": [{"data": {"ItemUID": 1}, "changeData": {"ItemType": 5, "ItemCount": 1}}])";

// The house -------------------------------------------------------------------------------------

TEST(HouseReplies, ExpeditionsShowWhatTheyBrought) {
  // Both ways to complete an expedition must behave alike, so the event name is built from the
  // message.
  for (std::string message : {"CompleteAgitExpeditionAck", "CompleteImmediatelyAgitExpeditionAck"}) {
    Trace trace;
    auto event = "event On" + message;
    EXPECT_EQ(trace.Feed(message, R"({"rewards": [], "changeData": {}})"), (Steps{"state OnChangeResult", event}));
    // A bonus alone is enough for the popup. Without changeData there is no state change, and the
    // event comes first.
    EXPECT_EQ(trace.Feed(message, R"({"bonusReward": [{}], "expeditionMaxPoint": 9, "expeditionUserPoint": 4})"),
              (Steps{event, "popup PopupAgitExpeditionGetReward"}));
    // The user's points come first and the maximum second.
    EXPECT_EQ(Ref<PBAgitExpeditionGetReward>(trace.arg)->probabiliy, std::pair(4, 9));
    // Cutting the last three letters, "Ack", and adding "ErrorAck" turns
    // OnCompleteAgitExpeditionAck into OnCompleteAgitExpeditionErrorAck.
    EXPECT_EQ(trace.Feed(message, "{}", Errors(9)).back(), event.substr(0, event.size() - 3) + "ErrorAck");
  }
  Trace trace;
  // The rewards of all expeditions are added up, 2 + 1 = 3, while the bonus is kept in a list of
  // its own and not counted in.
  EXPECT_EQ(trace.Feed("CompleteAgitExpeditionListAck",
                       R"({"expeditionDataList": [{"reward": [{}, {}]}, {"reward": [{}], "bonusReward": [{}]}]})"),
            (Steps{"event OnCompleteAgitExpeditionListAck", "popup PopupAgitExpeditionGetRewardList items 3"}));
  EXPECT_EQ(Ref<PBAgitExpeditionGetRewardList>(trace.arg)->bonusItemDataList.size(), 1u);
}

TEST(HouseReplies, EveryFloorHearsOnceOfItsDecoration) {
  Trace trace;
  EXPECT_EQ(
      trace.Feed(
          "ArrangeDecoAgitDataAck",
          R"({"changeData": {"changeAgitArrangements": [{"agitFloor": 3}, {"agitFloor": 1}, {"agitFloor": 3}]}})"),
      (Steps{"state OnChangeResult", "event OnArrangeDecoAgitDataAck 3", "event OnArrangeDecoAgitDataAck 1"}));
}

TEST(HouseReplies, TheLevelOfTheHouseDecidesWhatItsUnitsGain) {
  // units is put between the brackets of the list, so "{}" means one unit and an empty text none.
  struct Case { int level; const char* units; Steps steps; };
  for (auto& [level, units, steps] :
       std::vector<Case>{{2, "{}", {"popup PopupPush #33938", "popup PopupAgitDailyRewardUnit"}},
                         {3, "{}", {"popup PopupAgitDailyRewardUnit"}},
                         {2, "", {}}}) {
    Trace trace;
    // Only level 2 has a row, with 50 bonus points. A house of level 3 finds none and leaves out
    // the push, but still shows its popup.
    Fill(Tables().AgitLevelInfo, "agitLevel bonusUnitFriendShipPoint\n2 50");
    my.agitData->agitData = New<AgitData>();
    my.agitData->agitData->agitLevel = level;
    // The event closes all three cases, even the one without units, and is therefore added here.
    auto expected = steps;
    expected.push_back("event OnAgitUnitDayRewardAck");
    EXPECT_EQ(trace.Feed("AgitUnitDayRewardAck", fmt::format(R"({{"friendShipPoint": [{}]}})", units)), expected);
  }
}

TEST(HouseReplies, AnotherSkinEntersTheHouseAgainForWhoIsStillThere) {
  Trace trace;
  auto choose = [&] { return trace.Feed("SelectAgitSkinAck", R"({"resultData": {"agitData": {"agitSkinType": 4}}})"); };
  // The same reply is fed twice; only the current scene decides whether the house is entered
  // again.
  EXPECT_NE(choose().back(), "scene Agit");
  trace.scene = Define::Scene::Agit;
  EXPECT_EQ(choose().back(), "scene Agit");
  // The new skin and the flag must be in the chosen house, which the scene gets no other way
  // through these steps.
  EXPECT_EQ(Chosen<ShownHouse>->agitData->agitSkinType, 4);
  EXPECT_TRUE(Chosen<ShownHouse>->agitSkinChange);
}

TEST(HouseReplies, RelicsChangeWhatAllCompanionsAreWorth) {
  for (auto* message : {"MountAgitRelicAck", "ReleseAgitRelicAck"}) {
    Trace trace;
    std::vector<int> changed;
    std::size_t relics = 0;
    // The relics are counted inside the callback, because a listener that works out values anew
    // needs them stored before it is told.
    auto heard = my.OnChangeUnit.Subscribe([&](int unit) {
      changed.push_back(unit);
      relics = my.agitData->agitRelic.size();
    });
    trace.Feed(message, R"({"relicData": {"slotType": 1, "slotIndex": 2, "itemUID": 7}})");
    // One call with -1 in place of a unit's number, not one call for each unit.
    EXPECT_EQ(changed, std::vector{-1}) << message;
    EXPECT_EQ(relics, 1u) << message;
  }
}

// The market ------------------------------------------------------------------------------------

TEST(TradeReplies, ReportAndShowWhatCameBack) {
  // reportsAlways tells whether the attribution step is expected even when nothing came back;
  // title is the heading of the reward popup.
  struct Case { const char* message; bool reportsAlways; int title; };
  for (auto& [message, reportsAlways, title] : {Case{"CancelTradeItemAck", true, 1504},
                                                {"BuyTradeItemAck", true, 25853},
                                                {"CollectTradeItemAck", false, 25761}}) {
    Trace trace;
    auto reports = [](const Steps& steps) {
      return std::ranges::count_if(steps, [](auto& step) { return step.starts_with("attribution"); });
    };
    auto steps = trace.Feed(message, R"({"tradeUID": 8, "changeData": {}})");
    // The bool is compared as a number: true asks for exactly one report, false for none.
    EXPECT_EQ(reports(steps), reportsAlways) << message;
    EXPECT_FALSE(trace.arg) << message;
    steps = trace.Feed(message, R"({"tradeUID": 8, "changeData": {)" + oneItem + "}}");
    // With an item all three report once, so those that always report don't do it a second time.
    EXPECT_EQ(reports(steps), 1) << message;
    EXPECT_EQ(Ref<PBGetReward>(trace.arg)->titleStringID, title);
  }
}

TEST(TradeReplies, AHigherBidBringsTheLotUpToDate) {
  Trace trace;
  auto told = [](Errors error) { return std::string(EnumName(error)); };
  auto outbid = Errors::E_WorldBossTrade_BiddingFailed;
  // The failed bid still carries the current lot, which is passed on between the error and the
  // error event. With another error and no lot, that middle step is left out.
  EXPECT_EQ(trace.Feed("WorldBossTradeBiddingAck", R"({"worldBossTradeBidData": {"index": 2}})", outbid),
            (Steps{"error " + told(outbid), "event OnWorldBossTradeBiddingAck WorldBossTradeInfoData{index 2}",
                   "event OnWorldBossTradeBiddingAck_Error " + told(outbid)}));
  EXPECT_EQ(trace.Feed("WorldBossTradeBiddingAck", "{}", Errors(9)),
            (Steps{"error " + told(Errors(9)), "event OnWorldBossTradeBiddingAck_Error " + told(Errors(9))}));
  EXPECT_EQ(trace.Feed("GetWorldBossTradeBidAck", R"({"changeData": {}})"),
            (Steps{"popup PopupPush #45796", "state OnChangeResult", "event OnGetWorldBossTradeBidAck []"}));
}

// Options ---------------------------------------------------------------------------------------

TEST(OptionReplies, AnotherLanguageIsKept) {
  Trace trace;
  // A known start value, different from the 14 in the packet, makes the first reply a change.
  Prefs::SetInt("HLV_LOCAL_LANGUAGE_OPTION", 10);
  const char* packet = R"({"optionData": [{"optionType": 2}, {"optionType": 0, "optionValue5": 14}]})";
  EXPECT_EQ(trace.Feed("SaveOptionDataAck", packet), Steps{"event OnSaveOptionDataAck true"});
  EXPECT_EQ(Prefs::GetInt("HLV_LOCAL_LANGUAGE_OPTION"), 14);
  // The event tells whether the language changed: 10 to 14 is true, the same packet again is
  // false. The options are replaced, not added, so there are still two.
  EXPECT_EQ(trace.Feed("SaveOptionDataAck", packet), Steps{"event OnSaveOptionDataAck false"});
  EXPECT_EQ(my.OptionDatas.size(), 2u);
}
