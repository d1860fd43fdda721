// An answer is lost with the line, and the player is signed in again by himself: no window goes on showing what was
// before, nor its price.
#include "guest.hpp"
#include "core/missions.hpp"
#include "engine/ui/input_field.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/events.hpp"
#include "model/popups/gods.hpp"
#include "model/popups/party.hpp"
#include "model/popups/pets.hpp"
#include "model/popups/shop.hpp"
#include "model/popups/units.hpp"
#include "scenes/house/agit_scene.hpp"
#include "state/events/attendance_10day.hpp"
#include "state/events/awakening.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "ui/popup/examples.hpp"

namespace {

using namespace Defines;

// Cuts the line at the moment a chosen request reaches the server, so that its answer is lost, and
// checks what the player sees once he is signed in again. LostAnswers::Lose does the cutting and
// the waiting; the tests open boxes, hand it the click that sends the request, and then look at
// the boxes and at ZKUserInfo. The table of windows drives one parameterized test, and the single
// tests cover choices, rewards and runs. The popup handle goes empty when its box is replaced,
// which is how a new box is told from the old one.
struct Window {
  const char* name;
  EPOPUP_TYPE popup;
  // A function and not a finished argument: the table is built before any test has set up its
  // world, and the test calls it once for each opening.
  Ref<PopupArg> (*arg)();
  std::vector<const char*> way;            // from the window to what is paid for
  const char* request;
};
std::ostream& operator<<(std::ostream& out, const Window& window) { return out << window.name; }

// One popup may stand here twice: PopupShopPurchase with shopUID 42 ends in BuyShopItemReq, with
// 11 in CashPurchaseRewardReq. The names become test names, so they must differ and consist of
// letters, digits or underscores.
const Window windows[] = {
    {"GodsPocket", EPOPUP_TYPE::PopupGodInventoryEnhanceInfo,
     Examples::Of<PBGodInventoryEnhanceInfo>([](auto& arg) { arg.type = GodInventoryCategory::Pocket; }),
     {"confirmBtn"}, "AddGodInventoryEnhanceDataReq"},
    {"GodWater", EPOPUP_TYPE::PopupGodWaterEnhance, [] { return PopupArg::empty(); },
     {"classEnhanceBtn"}, "GodWaterLevelUpReq"},
    {"GodWaterInSteps", EPOPUP_TYPE::PopupGodWaterAutoEnhance,
     Examples::Of<PBGodWaterAutoEnhance>([](auto& arg) { arg.enhanceType = GodWarterEnhanceType::Revavovez; }),
     {"classEnhanceBtn"}, "GodWaterCountLevelUpReq"},
    {"Formation", EPOPUP_TYPE::PopupEnhanceBattleFormation,
     Examples::Of<PBEnhanceBattleFormation>([](auto& arg) {
       arg.selectBattleFormation = Defines::PartyFormation::formationLevel2;
     }),
     {"enhanceBtn"}, "PartyFormationEnhanceReq"},
    {"Companion", EPOPUP_TYPE::PopupUnitOvercomeLevelUp,
     Examples::Of<PBUnitOvercomeLevelUp>([](auto& arg) { arg.targetUnitID = Examples::Mir; }),
     {"okBtn"}, "OvercomeUnitReq"},
    {"Pets", EPOPUP_TYPE::PopupPetFusion, Examples::Of<PBPetFusion>([](auto&) {}), {"fusionBtn"}, "FusionPetsReq"},
    {"Goods", EPOPUP_TYPE::PopupShopPurchase, Examples::Of<PBShopPurchaseArg>([](auto& arg) { arg.shopUID = 42; }),
     {"purchaseBtn"}, "BuyShopItemReq"},
    {"GoodsForMoney", EPOPUP_TYPE::PopupShopPurchase,
     Examples::Of<PBShopPurchaseArg>([](auto& arg) { arg.shopUID = 11; }), {"purchaseBtn"}, "CashPurchaseRewardReq"},
    {"PiecesTakenApart", EPOPUP_TYPE::PopupEquipInfo,
     Examples::Of<PBEquipInfo>([](auto& arg) { arg.uiType = PopupEquipInfo_EEQUIP_UI_TYPE::DECOMPOSITION; }),
     {"grade1AllSelectBtn", "equipItemDecompositionUI/decompositionBtn"}, "EquipDecompositionReq"},
    {"LettersAdvert", EPOPUP_TYPE::PopupPost, [] { return PopupArg::empty(); },
     {"postScrollView/adBtn"}, "AdvertisingRewardReq"},
    {"TrainingsAdvert", EPOPUP_TYPE::PopupAFKFloorInfo, [] { return PopupArg::empty(); },
     {"openImmediateClearLayerBtn", "immediateClearAdBtn"}, "ImmediateRewardAFKTraningReq"},
};

struct LostAnswers : Guest {
  void SetUp() override {
    world.server.game.rich = true;
    Guest::SetUp();
  }
  // Runs ask, cuts all connections when the request first arrives, and waits for the new sign-in.
  // The tests count on the server having carried the request out, though the player never gets its
  // answer.
  void Lose(std::string_view request, const std::function<void()>& ask) {  // until the player is back
    bool lost = false, back = false;
    auto cuts = world.server.game.asked.Subscribe([&](auto& name, auto&) {
      // Tested before lost is set below, so a GetChatServerReq counts just when it follows the
      // cut.
      back = back || (lost && name == "GetChatServerReq");  // the last of what signing in asks for
      // exchange returns the old value: the first match cuts, and the same request sent again
      // later goes through.
      if (name == request && !std::exchange(lost, true)) world.server.game.CutAll();
    });
    ask();
    EXPECT_TRUE(Happens([&] { return back; })) << request;
    // The handler holds references to lost and back, so it has to end before this call returns.
    cuts.End();
    Pass(1);
  }
  // Has the stack rebuild the box with no line lost, for tests of what a rebuilt box keeps. An
  // empty popup proves that the old box is gone before Sees looks for its successor.
  void OpenAnew(EPOPUP_TYPE type) {
    Stack().Renew(popup.get());
    ASSERT_TRUE(Happens([this] { return !popup; }));
    ASSERT_TRUE(Sees(type));
  }
};
struct LostAnswer : LostAnswers, testing::WithParamInterface<Window> {
  // Joins the texts of all visible labels, one to a line, so that two states of a window compare
  // as one string.
  std::string Shown() {                    // nothing, once it is closed
    std::string all;
    if (auto* open = Stack().GetActivePopupBox(GetParam().popup))  // perhaps another than before
      for (auto* label : open->node().GetAllInChildren<Label>())
        if (label->ActiveAndEnabled() && !label->text->empty()) all += label->text.Get() + "\n";
    return all;
  }
};

// A window passes in one of two ways: it is closed after the loss, or it shows exactly what the
// same window shows when opened afresh. Either way its text must differ from that before the
// payment.
TEST_P(LostAnswer, LeavesNoOldPrice) {
  auto& window = GetParam();
  Open(window.popup, window.arg());
  Pass(1);
  std::string before;
  Lose(window.request, [&] {
    // Taken again ahead of each click, so before ends as the text just ahead of the paying one.
    // For PiecesTakenApart that is after grade1AllSelectBtn and before decompositionBtn.
    for (auto* button : window.way) before = Shown(), Click(button);
  });
  auto after = Shown();
  EXPECT_NE(after, before);
  if (after.empty()) return;
  Stack().CloseAllPopupBox();
  Pass(1);
  Open(window.popup, window.arg());
  Pass(1);
  EXPECT_EQ(after, Shown());
}
INSTANTIATE_TEST_SUITE_P(, LostAnswer, testing::ValuesIn(windows),
                         [](auto& info) { return std::string(info.param.name); });

// Two boxes lie on each other when the line goes. The upper one is replaced and keeps its toggle,
// while the covered one stays as it is until it comes to the top.
TEST_F(LostAnswers, LeaveThePlayerWhereHeIs) {
  Open(EPOPUP_TYPE::PopupUserinfo);
  auto below = popup;
  Open(EPOPUP_TYPE::PopupIgnitionInfo);
  Click("enhanceToggle");
  Lose("EquipEnhanceReq", [&] { Click("delayButton"); });
  EXPECT_FALSE(popup);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupIgnitionInfo));
  EXPECT_TRUE(Part<Toggle>("enhanceToggle").isOn);
  EXPECT_TRUE(below);

  Stack().ClosePopupBox(EPOPUP_TYPE::PopupIgnitionInfo);  // what lay under it shows the new state, too
  // Both halves are needed: an empty handle could also mean a box that was merely closed, and an
  // open box could still be the old one.
  EXPECT_TRUE(Happens([&] { return !below && IsOpen(EPOPUP_TYPE::PopupUserinfo); }));
}

TEST_F(LostAnswers, LeaveTheChosenRecipeChosen) {
  Open(EPOPUP_TYPE::PopupItemCraft);                     // as the menu does
  Click("itemCraftListScrollView/click");
  auto chosen = Words("craftInfoUI/titleText");
  OpenAnew(EPOPUP_TYPE::PopupItemCraft);
  EXPECT_EQ(Words("craftInfoUI/titleText"), chosen);
}
TEST_F(LostAnswers, LeaveTheChosenTabChosen) {
  Open(EPOPUP_TYPE::PopupAchievements);                  // whose tabs are copies of one
  // Looked up through popup at each call, because OpenAnew replaces the box and a toggle of the
  // old one must not be used after that.
  auto tab = [this] { return popup->GetAllInChildren<Toggle>()[2]; };
  tab()->Click();
  OpenAnew(EPOPUP_TYPE::PopupAchievements);
  EXPECT_TRUE(tab()->isOn);
}

TEST_F(LostAnswers, OfferNoRewardOfTheWarTwice) {
  Pass(3);                                               // what greets a rich guest
  Stack().CloseAllPopupBox();
  Pass();
  Open(EPOPUP_TYPE::PopupSelectRankerwar);
  Click("rankerwarBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRankerwar));
  Click("rewardBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRankerwarGetreward));
  Lose("CheckRankerWarPointDataReq", [&] { Click("rewardGetBtn"); });
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRankerwar));
  Click("rewardBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRankerwarGetreward));
  // The box can still be opened, but its button has to know of the reward whose answer never came.
  EXPECT_FALSE(Part("rewardGetBtn").interactable);
}

TEST_F(LostAnswers, OfferNoChangedDefenceToBeChanged) {
  Pass(3);
  Stack().CloseAllPopupBox();
  Pass();
  Open(EPOPUP_TYPE::PopupSelectRankerwar);
  Click("tier2Btn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTotalRankerwarBan));
  Pass(10);
  Click("closeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTotalRankerwar));
  Click("matchingBtn");
  Click("defencePartySettingBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPartyInfo));
  Click("rankerwarDefenceSaveBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Lose("SetArenaDefencePartyReq", [&] { Click("OkBtn"); });
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupPartyInfo);
  Pass(1);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTotalRankerwar));
  Click("matchingBtn");
  EXPECT_FALSE(Find("defencePartySettingBtn"));
}

TEST_F(LostAnswers, ReachWhatLiesUnderAClosedBox) {
  Open(EPOPUP_TYPE::PopupUserinfo);
  auto below = popup;
  Open(EPOPUP_TYPE::PopupShopPurchase, Examples::Of<PBShopPurchaseArg>([](auto& arg) { arg.shopUID = 42; })());
  Lose("BuyShopItemReq", [&] {
    // The box that paid is closed right after the click, with no wait between, so the new state
    // has to reach the box beneath it, which had no part in the request.
    Part("purchaseBtn").Click();
    Stack().ClosePopupBox(EPOPUP_TYPE::PopupShopPurchase);
  });
  EXPECT_FALSE(below);
  EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupUserinfo));
}

// The line breaks once more while he is being signed in, and stays away.
TEST_F(LostAnswers, HideNoLostLine) {
  constexpr auto Reconnecting = EPOPUP_TYPE::PopupReconnectServer;
  bool away = false;
  world.server.sent = [&](auto& call, auto& answer) {
    if (away && call.path == "/GameServer/negotiate") answer = {.status = 500, .body = "no"};
  };
  Open(EPOPUP_TYPE::PopupGodWaterEnhance);
  // There are two cuts. GodWaterLevelUpReq breaks the line first; the sign-in that follows sends
  // GetSeasonDataReq, which sets away and is cut as well. From then on the negotiate calls are
  // answered with status 500, so no new connection comes about and the reconnect box has to stay.
  auto cuts = world.server.game.asked.Subscribe([&](auto& name, auto&) {
    away = away || name == "GetSeasonDataReq";
    if (away || name == "GodWaterLevelUpReq") world.server.game.CutAll();
  });
  Part("classEnhanceBtn").Click();
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGodWaterEnhance);
  ASSERT_TRUE(Happens([&] { return away && !Managers::Server().IsConnected() && IsOpen(Reconnecting); }));
  Pass(2);
  EXPECT_TRUE(IsOpen(Reconnecting));
  cuts.End();
  // The handler refers to away, a local of this test, and must not outlive it.
  world.server.sent = {};
}

TEST_F(LostAnswers, StillFillWhatWasOpened) {
  // Here the lost request is the one that fills the box, sent by opening it. The last column names
  // a node that has to turn up all the same once the player is back.
  for (auto [screen, request, row] :
       {std::tuple(EPOPUP_TYPE::PopupTrade, "GetTradeItemTapGroupTypeReq", "tradeGroupScroll/bookMarkOffObj"),
        {EPOPUP_TYPE::PopupRanking, "GetRangkingReq", "userScrollView/nameText"},
        {EPOPUP_TYPE::PopupRankerwar, "SetArenaDefencePartyReq", "matchingBtn"},
        {EPOPUP_TYPE::PopupNewbieMinigameRankingReward, "GetNewbieMatchingGameRankingDataReq", "guildBlockBtn"}}) {
    Lose(request, [&] { Open(screen); });
    EXPECT_TRUE(Happens([&] { return Find(row); })) << request;
  }
}
TEST_F(LostAnswers, StillFillTheTabThatWasChosen) {
  Open(EPOPUP_TYPE::PopupTrade);
  for (auto [tab, request, page] : {std::tuple("menu2", "GetTradeItemMyDataReq", "salesCountText"),
                                    {"menu3", "GetTradeItemLogReq", "pages3"}}) {
    Lose(request, [&] { Click(tab); });
    EXPECT_TRUE(Happens([&] { return Find(page); })) << request;
  }
}

TEST_F(LostAnswers, LeaveNoHouseAsItWasBeforeItGrew) {
  Managers::Mission().MissionShortcut(ShortCut::AgitScene, -1);
  ASSERT_TRUE(Happens([] { return AgitSceneInit::Current() && AgitSceneInit::Current()->bAgitOpen; }));
  popup = &AgitSceneInit::Current()->node();
  auto before = Words("lvText");
  Open(EPOPUP_TYPE::PopupAgitLevelUp);
  // Sent past the box, which stays open meanwhile and has to be closed by the loss alone.
  Lose("AgitLevelUpReq", [] { Managers::Server().Send(AgitLevelUpReq()); });
  EXPECT_FALSE(Stack().GetActivePopupBox(EPOPUP_TYPE::PopupAgitLevelUp));  // offers a level that is reached
  popup = &AgitSceneInit::Current()->node();
  EXPECT_NE(Words("lvText"), before);
}

TEST_F(LostAnswers, OfferNoPassThatWasTaken) {
  Open(EPOPUP_TYPE::PopupAttendance_10day);
  Click("premiumBuyBtn");
  Lose("FreeBuyShopReq", [&] { Click("freeBuyBtn"); });
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAttendance_10day));
  // Two taps with no wait between them may lead to one confirmation; the last check would find a
  // second one still open.
  for (int taps = 0; taps < 2; ++taps) Part("premiumBuyBtn").Click();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupConfirm));              // its rewards wait
  Click("ConfirmBtn");
  EXPECT_TRUE(Happens([] { return ZKUserInfo::UseAttendance10DayPremium(); }));
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupConfirm));
}

TEST_F(LostAnswers, OfferNoPassThatHasPaid) {
  ZKUserInfo::my.BaseAttendanceData->attendanceDay = 11;
  Open(EPOPUP_TYPE::PopupAttendance_10day);
  Click("attendanceInitBtn");                                // opens a panel that offers it, too
  Click("rewardPopup/premiumBuyBtn");
  // The cut waits for GetAttendanceRewardReq and not for FreeBuyShopReq as in the test above, so
  // the line goes later, when the rewards are asked for.
  Lose("GetAttendanceRewardReq", [&] { Click("freeBuyBtn"); });
  EXPECT_FALSE(Find("premiumBuyBtn"));
}

TEST_F(LostAnswers, OfferNoQuizThatWasSolved) {
  auto event = New<PBEvent>();
  event->select = true;
  event->selectEventType = TimeEventType::PuzzleEvent;
  Open(EPOPUP_TYPE::PopupEvent, event);
  Click("scrollView/completeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventQuiz));
  Part<InputField>("inpuField").text = "7";
  Lose("AnswerEventQuizPuzzleReq", [&] { Click("confirmBtn"); });
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEvent));
  EXPECT_TRUE(Find("scrollView/completeObj"));
}

TEST_F(LostAnswers, GiveThePlayerHisNewNameEverywhere) {
  Open(EPOPUP_TYPE::PopupNicknameChange);
  Part<InputField>("nickName").text = "Mira";
  Click("okBtn");
  Lose("ChangeNickNameReq", [&] { Click("ConfirmBtn"); });
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupNicknameChange));
  popup = Scene::FindNode("IngameMainMenuUI");
  EXPECT_EQ(Words("nickName"), "Mira");
}

TEST_F(LostAnswers, CountInARunOfForging) {
  auto run = New<PBAutoForge>();
  run->itemData = ZKUserInfo::GetItemInfoByItemType(3'001'004);
  run->protectForgeIndex = List<std::pair<bool, std::int32_t>>::Empty();
  // Showing the box is itself what sends the request, with no click. The try whose answer was lost
  // must be counted once, neither left out nor made again.
  Lose("EquipmentForgeReq", [&] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAutoForgeExecute, run); });
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAutoForgeResult));
  EXPECT_EQ(Words("forgeCountText"), "Times forged: 1");
}

TEST_F(LostAnswers, CountInARunOfEnhancing) {
  auto run = New<PBEquipAutoEnhance>();
  run->itemData = ZKUserInfo::GetItemInfoByItemType(3'001'004);
  Open(EPOPUP_TYPE::PopupEquipAutoEnhance, run);
  Lose("EquipEnhanceReq", [&] { Click("okButton"); });
  ASSERT_TRUE(Happens([this] { return Find("resultUI"); }));
  EXPECT_EQ(Words("tryCountText"), "Tries: 1");
}

TEST_F(LostAnswers, OfferNoChoiceThatWasMade) {
  Open(EPOPUP_TYPE::PopupEventAwakenUnitSelect);
  Click("confirmBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupSelectReward));     // for who has the companion already
  Lose("SelectUnitAwakenEventReq", [&] { Click("okBtn"); });
  // The client's own record has to hold the choice, though the answer that would have told of it
  // was lost.
  EXPECT_TRUE(ZKUserInfo::GetChoiceAwakenData(*ZKUserInfo::GetUserTimeEvent(TimeEventType::AwakenEvent)));
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupEventAwakenUnitSelect));
}

}  // namespace
