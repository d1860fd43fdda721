// Purchases, packages, draws, mail and missions.
#include "../../../state/make.hpp"
#include "../../../tables/fill.hpp"
#include "../trace.hpp"
#include "core/scene_loading.hpp"
#include "core/tutorial.hpp"
#include "model/popups/shop.hpp"
#include "model/popups/summon.hpp"
#include "state/shop/shop.hpp"

using Define::EPOPUP_TYPE;
using Steps = Trace::Steps;

TEST(ShopReplies, APurchaseShowsWhatItBrought) {
  Trace trace;
  // The constant 252 leads to goods 900, whose reward group names item type 23005000. That links
  // the tables to the premium attendance case, where a purchase of this type opens no reward
  // popup.
  Fill(Tables().ConstValue, R"(
    type  value
    252   900)");
  Fill(Tables().GoodsRewardGroup, R"(
    goodsID  rewardType
    900      23005000)");
  const std::string head = "state OnChangeResult", event = "event OnBuyShopItemAck UserPurchaseInfo{ShopUID 4}",
                    done = "popup PopupPush #18347";
  // items goes into buyItems and changes into changeDatas. Type 41001000 is left out of what is
  // shown: next to another item only one is counted, and alone it suppresses even the closing
  // push. A membership reward without a matching catalogue entry ends in a client error in place
  // of popup and push.
  struct { const char *what, *items, *changes; Steps steps;
  } cases[] = {
      {"nothing", "", "", {head, event, done}},
      {"items", R"({"ItemType": 1001000})", "", {head, event, "popup PopupGetReward items 1", done}},
      {"a unit",
       "",
       R"("changeUnits": [{"data": {"UnitID": 5}}])",
       {head, event, "popup PopupGetNewUnit units [5]", done}},
      {"premium attendance", R"({"ItemType": 23005000})", "", {head, event, done}},
      {"special goods",
       R"({"ItemType": 41001000}, {"ItemType": 1001000})",
       R"("changeItems": [{"data": {}, "changeData": {"ItemType": 41001000, "ItemCount": 1}}, {"data": {}, "changeData": {"ItemType": 1001000, "ItemCount": 3}}])",
       {head, event, "popup PopupGetReward items 1", done}},
      {"special goods without anything",
       R"({"ItemType": 41001000})",
       R"("changeUnits": [{"data": {"UnitID": 5}}])",
       {head, event}},
      {"a membership that the catalogue doesn't know",
       R"({"ItemType": 1001000})",
       R"("membershipDPReward": [{"ItemType": 1001000}])",
       {head, event, "client error E_Client_Unknown"}}};
  // The catalogue and the user data carry over from one case to the next, as all of them share one
  // Trace.
  for (auto& one : cases)
    EXPECT_EQ(
        trace.Feed("BuyShopItemAck",
                   fmt::format(R"({{"userPurchaseInfo": {{"ShopUID": 4}}, "buyItems": [{}], "changeDatas": {{{}}}}})",
                               one.items, one.changes)),
        one.steps)
        << one.what;
}

TEST(ShopReplies, TheLockerIsOfferedAndOpened) {
  Trace trace;
  // Only the header, so the table is there but has no rows.
  Fill(Tables().PopupShop, "goodsID");
  Fill(Tables().PointPackage, "index startPoint\n 1 1000");
  // The points are exactly at the start of the package, 1000 against 1000, so the limit itself is
  // covered.
  ZKUserInfo::my.pointData = Make<PointData>([](auto& points) { points.totalPoint = 1000; });
  auto steps =
      trace.Feed("CashPurchaseRewardAck",
                 R"({"buyResult": [{"immediateReward": 2}], "userPurchaseInfos": [{"ShopUID": 4}], "addDatas": {}})");
  ASSERT_EQ(steps.size(), 5u);
  EXPECT_TRUE(steps[2].starts_with("event OnCashPurchaseRewardAck"));
  EXPECT_EQ(steps[3], "popup PopupYesNo #64473");
  EXPECT_EQ(steps[4], "request OpenPopupshopReq POpenPopupshopReq{}");
  // Kept, because opening the shop replaces trace.arg and the question is answered twice below.
  Ref<PBYesNo> question(trace.arg);
  trace.open = {EPOPUP_TYPE::PopupYesNo, EPOPUP_TYPE::PopupLimitPackageShop};
  // The push isn't among the steps of the reply; it comes in a later frame, here with the question
  // marked as open.
  EXPECT_EQ(trace.Frames(), Steps{"popup PopupPush #18347"});

  // The first Yes finds no shop open, so it opens one and asks for the locker tab through the
  // argument.
  question->subjectYes();
  EXPECT_EQ(trace.Take(), Steps{"popup PopupShop"});
  EXPECT_TRUE(Ref<PBShopData>(trace.arg)->ShowLockerTab);
  int turned = 0;
  auto shop = Managers::Purchasing().OnShowLocker.Subscribe([&] { ++turned; });
  trace.open.insert(EPOPUP_TYPE::PopupShop);
  // With the shop already open, Yes doesn't open it again: it signals OnShowLocker once and closes
  // the package popup that would lie over it.
  question->subjectYes();
  EXPECT_EQ(trace.Take(), Steps{"close PopupLimitPackageShop"});
  EXPECT_EQ(turned, 1);
}

TEST(ShopReplies, WhatWasPaidBeforeIsFetchedFirst) {
  Trace trace;
  // The error says that an earlier payment still has its reward to come. The request for it goes
  // out before the error is reported, and the event of the check isn't raised.
  EXPECT_EQ(trace.Feed("CheckCashPurchaseAck", R"({"productID": "gem", "pointData": {}})",
                       Errors::E_CheckCashPurchase_NotReward),
            (Steps{"request CashPurchaseRewardReq PCashPurchaseRewardReq{}", "error E_CheckCashPurchase_NotReward"}));
  EXPECT_TRUE(ZKUserInfo::my.pointData);                // it counts in any case
  EXPECT_EQ(trace.Feed("CheckCashPurchaseAck", R"({"productID": "gem"})"), Steps{"event OnCheckCashPurchaseAck gem"});
}

TEST(ShopReplies, TheCatalogueCountsEvenWithAnError) {
  Trace trace;
  // The entries are taken over although the reply has an error, and the event still says true.
  EXPECT_EQ(trace
                .Feed("GetShopInfoAck",
                      R"({"shopInfo": {"shopInfos": [{"ShopUID": 4, "goodsID": 1}, {"ShopUID": 4, "goodsID": 2}]}})",
                      Errors(5))
                .back(),
            "event OnGetShopInfoAck true");
  trace.Feed("GetShopInfoAck", "{}", Errors(5));               // brings none, and takes none away
  ASSERT_TRUE(ZKUserInfo::my.shopData->GetShopInfo(4));
  // Both entries have ShopUID 4; the first one, with goods 1, wins over the later duplicate.
  EXPECT_EQ(ZKUserInfo::my.shopData->GetShopInfo(4)->goodsID, 1);
  // Without an error, a reply that brings no catalogue empties it. With an error, as above, it is
  // left alone.
  EXPECT_EQ(trace.Feed("GetShopInfoAck"), (Steps{"state OnChangeResult", "event OnGetShopInfoAck true"}));
  EXPECT_TRUE(ZKUserInfo::my.shopData->dicShopInfo.empty());
}

TEST(ShopReplies, TheRandomShopTellsWhenItTurned) {
  Trace trace;
  // Returns only the last step, the event whose flag is of interest.
  auto ask = [&](int week, int day) {
    return trace
        .Feed(
            "GetLimitedRandomShopInfoAck",
            fmt::format(
                R"({{"changeDatas": {{"limitedRandomShopInfo": {{"accountID": 7, "weeklySeasonCount": {}, "openDay": {}}}}}}})",
                week, day))
        .back();
  };
  const std::string turned = "event OnGetLimitedRandomShopInfoAck true",
                    same = "event OnGetLimitedRandomShopInfoAck false";
  // A braced list is evaluated from left to right, so the calls run in this order. The first
  // answer counts as turned, a repeat doesn't, and a new day or a new week alone is enough.
  EXPECT_EQ((Steps{ask(1, 2), ask(1, 2), ask(1, 3), ask(2, 3), ask(2, 3)}),
            (Steps{turned, same, turned, turned, same}));

  // The code arrives in place of S_OK but stands for a completed purchase: the rewards are shown
  // and the changes applied, with no "error" step.
  EXPECT_EQ(
      trace.Feed("BuyLimitedRandomShopItemAck", R"({"changeDatas": {"changeItems": [{"data": {}, "changeData": {}}]}})",
                 Errors::E_BuyLimitedRandomShopItem_BuySuccess),
      (Steps{"popup PopupGetReward items 1", "popup PopupPush #57176", "state OnChangeResult",
             "event OnBuyLimitedRandomShopItemAck"}));
}

TEST(ShopReplies, PackagesOpenByThemselvesExceptTheFirstPayment) {
  Trace trace;
  // The reply names shops by UID only, so number 4 has to be in the catalogue as the first payment
  // offer.
  ZKUserInfo::my.shopData->AddShopInfo({Make<ShopInfo>([](auto& info) {
    info.ShopUID = 4, info.shopType = Defines::ShopType::PopupShop,
    info.shopOpenType = Defines::ShopOpenType::FirstPayment;
  })});
  // Returns the number of steps: 2 without a popup, 3 with one.
  auto open = [&](const char* packages, const char* points = "") {
    return trace
        .Feed("OpenPopupshopAck",
              fmt::format(R"({{"openInfos": [{}], "pointerPackageDataList": [{}]}})", packages, points))
        .size();
  };
  EXPECT_EQ(open(R"({"popupShopUID": 4})"), 2u);        // both events, and no popup
  // The exception holds only for a first payment package that comes alone; with two entries the
  // popup opens and lists both.
  EXPECT_EQ(open(R"({"popupShopUID": 4}, {"popupShopUID": 4})"), 3u);
  EXPECT_EQ(Ref<PBLimitPackageShop>(trace.arg)->popupShopDataWithPoint.size(), 2u);
  // A points package that is new opens the popup even beside a lone first payment offer. The same
  // one again, in the next line, doesn't.
  EXPECT_EQ(open(R"({"popupShopUID": 4})", R"({"shopUID": 6, "packagePoint": 100})"), 3u);
  EXPECT_EQ(open("", R"({"shopUID": 6, "packagePoint": 100})"), 2u);  // known by now
}

TEST(ShopReplies, AnOfferInterruptsNoFightNorTheWayHome) {
  Trace trace;
  ZKUserInfo::my.shopData->AddShopInfo({Make<ShopInfo>([](auto& info) { info.ShopUID = 4; })});
  trace.open = {EPOPUP_TYPE::PopupDataWorldMap};
  trace.Feed("OpenStarterPackageAck", R"({"openInfos": [{"popupShopUID": 4}]})");
  trace.open = {};
  // Both conditions are tried one by one: first the wrong scene, then the right scene while the
  // loading screen still shows. The offer is kept through both and appears once neither stands in
  // its way.
  trace.scene = Define::Scene::DailyDungeonScene;
  EXPECT_EQ(trace.Frames(3), Steps{});
  trace.scene = Define::Scene::AFKTrainingScene;
  SceneLoading::Shown = true;
  EXPECT_EQ(trace.Frames(3), Steps{});
  SceneLoading::Shown = false;
  EXPECT_EQ(trace.Frames(3), Steps{"popup PopupLevelPackageShop"});
}

TEST(ShopReplies, AChosenDrawIsShownPieceByPiece) {
  Trace trace;
  // Without results there is nothing to page through, and the event comes at once.
  EXPECT_EQ(trace.Feed("DecideSelectionGachaAck", R"({"resultData": {}})"),
            (Steps{"state OnChangeResult", "event OnDecideSelectionGachaAck"}));
  // The cards follow the order of the results, so the unit of item 4012000, shown as 12, comes
  // before the weapon. The event is held back until the last card is closed.
  EXPECT_EQ(trace.Feed(
                "DecideSelectionGachaAck",
                R"({"GachaResultList": [{"gachaResult": {"ItemType": 4012000}}, {"gachaResult": {"ItemType": 3009000}}],
      "resultData": {"changeItems": [{"data": {}, "changeData": {"ItemType": 7001000}}, {"data": {}, "changeData": {"ItemType": 1001000}}]}})"),
            (Steps{"state OnChangeResult", "popup PopupGetNewUnit units [12]"}));
  // Kept, as the weapon popup takes over trace.arg and both callbacks of this card are called.
  Ref<PBGetNewUnit> card(trace.arg);
  for (auto& then : {card->onClose, card->otherwise}) {      // also who can't have it goes on
    ASSERT_TRUE(then);
    then();
    EXPECT_EQ(trace.Take(), Steps{"popup PopupGetNewWeapon"});
  }
  Ref<PBGetNewWeapon>(trace.arg)->onClose();
  // Of the two changed items only one is left for the closing popup.
  EXPECT_EQ(trace.Take(), (Steps{"event OnDecideSelectionGachaAck", "popup PopupGetReward items 1"}));
}

TEST(ShopReplies, AttendanceWaitsAtHomeAndShowsItsRewardsAfterTheTenDays) {
  Trace trace;
  trace.scene = Define::Scene::Arena;
  ZKUserInfo::my.FirstMain = true;
  // The board is queued beforehand, as the reply by itself doesn't show it here.
  trace.queued.insert(EPOPUP_TYPE::PopupAttendance_10day);
  auto steps = trace.Feed("CheckAttendanceAck",
                          R"({"baseAttendanceData": {}, "addDatas": {"membershipDPReward": [{"ItemType": 1001000}],
      "changeItems": [{"data": {}, "changeData": {"ItemType": 15012000}}, {"data": {}, "changeData": {"ItemType": 1001000}}]}})");
  EXPECT_EQ(steps.back(), "event OnCheckAttendanceAck");
  EXPECT_EQ(trace.Frames(3), Steps{});
  trace.scene = Define::Scene::AFKTrainingScene;
  EXPECT_EQ(trace.Frames(3), Steps{"popup PopupAttendance_10day"});
  // Until the board counts as open, the gifts stay back. Then the membership popup goes first and
  // the items follow; only one of the two changed items is shown.
  trace.open.insert(EPOPUP_TYPE::PopupAttendance_10day);
  EXPECT_EQ(trace.Frames(3), (Steps{"popup PopupGetMonthlyMembershipReward", "popup PopupGetReward items 1"}));
}

TEST(ShopReplies, AttendanceOfTheSignInWaitsForTheFieldsOwnBoard) {
  Trace trace;
  EXPECT_EQ(
      trace
          .Feed(
              "CheckAttendanceAck",
              R"({"baseAttendanceData": {}, "addDatas": {"changeItems": [{"data": {}, "changeData": {"ItemType": 1001000}}]}})")
          .back(),
      "event OnCheckAttendanceAck");
  // No board is queued and FirstMain is not set yet, so the reward is kept across the frames.
  // Setting the flag is all it takes to release it.
  EXPECT_EQ(trace.Frames(3), Steps{});
  ZKUserInfo::my.FirstMain = true;
  EXPECT_EQ(trace.Frames(3), Steps{"popup PopupGetReward items 1"});
}

TEST(ShopReplies, ALessonAtTheSignInDelaysTheGiftsOnly) {
  Trace trace;
  struct Lesson final : PlayingTutorial {} lesson;
  // The manager is given the address of a local object, so the registration must be undone before
  // the test ends.
  Managers::Set<PlayingTutorial>(&lesson);
  trace.scene = Define::Scene::AFKTrainingScene;
  trace.queued.insert(EPOPUP_TYPE::PopupAttendance_10day);
  trace.Feed("CheckAttendanceAck", R"({"baseAttendanceData": {"conDay": 2, "conRewardDay": 0}})");
  // A running lesson holds the queued board back even in the home scene; -1 means that none is
  // running.
  lesson.playTutorialID = 183;
  EXPECT_EQ(trace.Frames(3), Steps{});
  lesson.playTutorialID = -1;
  EXPECT_EQ(trace.Frames(3), Steps{"popup PopupAttendance_10day"});
  // Without this, later tests would reach a lesson that no longer exists. The checks above use
  // EXPECT, which doesn't leave the test, so this line is reached even when one fails.
  Managers::Set<PlayingTutorial>(nullptr);
}

TEST(ShopReplies, AFullFriendListLetsThePlayerWithdraw) {
  Trace trace;
  // The full list brings a question instead of an error. Yes sends the request with the FriendID
  // from the refused reply, and that account is not added to the friends.
  EXPECT_EQ(
      trace.Feed("AcceptFriendAck", R"({"friendAccountData": {"FriendID": 31}})", Errors::E_SendFriend_ReciveMaxCount),
      Steps{"popup PopupYesNo #35031"});
  Ref<PBYesNo>(trace.arg)->subjectYes();
  EXPECT_EQ(trace.Take(), Steps{"request DeleteFriendReq PDeleteFriendReq{FriendID 31}"});
  EXPECT_TRUE(ZKUserInfo::my.friendList.empty());
}
TEST(ShopReplies, AGiftForYesterdayAsksWhichDayItIs) {
  for (auto message : {"SendFriendGiftAck", "SendFriendGiftAllAck"}) {
    Trace trace;
    // Only the first step is compared: whatever else follows, the season data has to be asked for
    // before it.
    EXPECT_EQ(trace.Feed(message, "{}", Errors::E_SendFriendGift_DaySeasonCountNoneMatched).front(),
              "request GetSeasonDataReq");
  }
}
