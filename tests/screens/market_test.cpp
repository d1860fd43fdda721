// Two players trade with each other on one server.
#include "../sample/visitor.hpp"
#include "guest.hpp"
#include "engine/ui/scroll.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/market/digit_pad.hpp"
#include "screens/market/trade.hpp"
#include "screens/market/trade_categories.hpp"
#include "screens/market/trade_filter.hpp"
#include "state/change_set.hpp"
#include "state/items/items.hpp"
#include "ui/items/shortcuts.hpp"

using namespace Defines;
// Plays the market from both sides: the fixture's guest acts through the real boxes, while a
// second player, Una, sends bare requests over her own connection to the same server.
// Market::SetUp signs her in and opens the trade box; OffersSword then puts up a listing of hers,
// and the small helpers find swords in the catalogue and open the cheapest one. The tests buy,
// sell, cancel and filter, and compare labels with the resources the client holds. Apart from
// these, DigitPad and TradeFilter are checked on their own, and a last kind of market, for loot,
// is won by bidding.
constexpr std::int64_t Coins = Extension::ToID(ItemCoinType::TradeCoin), Sword = 3'001'004;

namespace {

struct Market : Guest {
  // Built on the fixture's server. As a member of the derived class it is destroyed before the
  // base class and the world in it.
  std::unique_ptr<Visitor> other;
  Ref<LoginAccountData> una;

  void SetUp() override {
    Guest::SetUp();
    other = std::make_unique<Visitor>(world.server);
    una = other->SignIn("Una");
    Open(EPOPUP_TYPE::PopupTrade);
    // The catalogue is filled by an answer, so the tests may start once a first name is there.
    // Offers made later show in it after a refresh.
    ASSERT_TRUE(Happens([this] { return Find("tradeGroupScroll/nameText"); }));
  }
  // Gives Una a sword directly in the server's records and then offers it by request like any
  // player. Returns the tradeUID, which is needed to cancel the offer or to collect its price.
  std::int64_t OffersSword(std::int64_t price) {               // Una does
    auto& player = *world.server.players.Find(una->AccountID);
    ResultData changes;
    auto sword = player.Gain(changes, Sword, 1);
    Post(other->hub, RegistTradeItemReq(sword->ItemUID, 1, price));
    return other->Take<PRegistTradeItemAck>()->registItem->tradeUID;
  }
  // Clicks the first sword in the catalogue. The button belongs to the parent of the line and not
  // to the line itself, and with no sword there nothing is clicked.
  void LooksAtSwords() {
    for (auto* line : popup->GetAllInChildren<TradeItemLine>())
      if (line->tradeItemUI->info->ItemType == Sword)
        return line->node().Parent()->Find("saleListBtn")->Get<Button>()->Click();
  }
  std::string CostOfSwords() {                                 // in the catalogue
    for (auto* line : popup->GetAllInChildren<TradeItemLine>())
      if (line->tradeItemUI->info->ItemType == Sword)
        if (auto* cost = line->node().Parent()->Find("minimumPriceText")) return cost->Get<Label>()->text;
    return "";
  }
  // Expects a listing at 11 to stand first, so OffersSword(11) has to come before it. On return
  // the purchase panel is open, but nothing is bought yet.
  void OpensTheCheapest() {                                    // Una's, for 11
    ASSERT_TRUE(
        Happens([this] { return Find("tradeItemScroll/priceText") && Words("tradeItemScroll/priceText") == "11"; }));
    Click("tradeItemScroll/itemBtn");
    ASSERT_TRUE(Happens([this] { return Find("purchaseItemUI/purchaseBtn"); }));
  }
  static std::int64_t Held(std::int64_t item) { return ZKUserInfo::GetResourceValue(item); }
  // Each sword is an entry of its own in the player's items, so entries are counted and not an
  // amount.
  static std::int64_t Swords() {
    return std::int64_t(::FindAll(ZKUserInfo::my.Items, &ItemData::ItemType, Sword).size());
  }
};

}  // namespace

TEST_F(Market, WhatOneOffersTheOtherBuysAndThePriceIsCollected) {
  auto offered = OffersSword(11);                              // the cheapest of all
  auto coins = Held(Coins), swords = Swords();
  // The catalogue was loaded in SetUp, before Una's offer, and has to be asked for again.
  Click("refreshBtn");
  EXPECT_EQ(CostOfSwords(), "11");
  auto& catalogue = *Find("tradeGroupScroll")->GetInChildren<ScrollView>();
  // Free movement lets the content rest at an offset even where the list is too short to scroll,
  // so that the later check can tell a kept position from a reset one.
  catalogue.movement = ScrollMovement::Free;
  catalogue.MoveContent({0, 30});
  LooksAtSwords();
  OpensTheCheapest();
  Click("purchaseItemUI/purchaseBtn");
  EXPECT_TRUE(Happens([&] { return Held(Coins) == coins - 11 && Swords() == swords + 1; }));
  Pass();
  Click("returnGroupBtn");
  EXPECT_NE(CostOfSwords(), "11");
  EXPECT_EQ(catalogue.content->AnchoredPosition(), Vec2(0, 30));  // where he looks for the next
  Post(other->hub, CollectTradeItemReq(offered));
  // Taking the answer makes sure that the first collection is done before the second is sent,
  // which must then be refused with the error named below.
  other->Take<PCollectTradeItemAck>();
  Post(other->hub, CollectTradeItemReq(offered));              // once
  other->Take<PCollectTradeItemAck>(Errors::E_CollectTradeItem_SelectTradeItemData);
}

TEST_F(Market, OneIsBoughtOfWhatATooltipLedTo) {
  OffersSword(11);
  ItemShortcuts::AskOffers(Sword);
  OpensTheCheapest();
  auto swords = Swords();
  Click("purchaseItemUI/purchaseBtn");
  ASSERT_TRUE(Happens([&] { return Swords() == swords + 1; }));
  Pass(1);
  EXPECT_TRUE(Find("tradeItemScroll/priceText"));              // the others are still for sale
}

TEST_F(Market, WhoComesTooLateSeesWhatIsStillOnSale) {
  auto offered = OffersSword(11);
  ItemShortcuts::AskOffers(Sword);
  OpensTheCheapest();
  auto& listings = *Find("tradeItemScroll")->GetInChildren<ScrollView>();
  listings.movement = ScrollMovement::Free;
  listings.MoveContent({0, 30});
  Post(other->hub, CancelTradeItemReq(offered));
  // Una's answer is awaited first, so the offer is surely gone from the server when the player
  // tries to buy what his panel still shows.
  other->Take<PCancelTradeItemAck>();
  Click("purchaseItemUI/purchaseBtn");
  EXPECT_TRUE(Happens([this] { return Words("tradeItemScroll/priceText") != "11"; }));
  EXPECT_FALSE(Find("purchaseItemUI/purchaseBtn"));
  EXPECT_EQ(listings.content->AnchoredPosition(), Vec2(0, 30));  // where he looks for the next
}

// The refusal of one purchase arrives when the panel already shows another listing. It may refresh
// the list, but must not close a panel that is no longer about the refused offer.
TEST_F(Market, ALateRefusalLeavesWhatThePlayerLooksAtMeanwhile) {
  auto offered = OffersSword(11);
  ItemShortcuts::AskOffers(Sword);
  OpensTheCheapest();
  Post(other->hub, CancelTradeItemReq(offered));
  other->Take<PCancelTradeItemAck>();
  // Bought and closed with no wait between, so that the panel is free for the next listing before
  // the refusal is dealt with.
  Part("purchaseItemUI/purchaseBtn").Click();
  Part("purchaseItemUI/closeBtn").Click();
  auto next = New<TradeItemData>();
  next->tradeUID = offered + 1, next->itemType = Sword, next->itemCount = 1;
  // The closed panel is inactive, so the search has to include hidden nodes.
  popup->GetInChildren<TradePurchaseItemUI>(Hidden::Include)->SetItem(next);
  // The price of 11 vanishing shows that the refusal has been dealt with; checked earlier, the
  // panel would prove nothing.
  ASSERT_TRUE(Happens([this] { return Words("tradeItemScroll/priceText") != "11"; }));
  EXPECT_TRUE(Happens([this] { return Find("purchaseItemUI/purchaseBtn"); }));
}

TEST_F(Market, TheBackKeyClosesWhatIsLookedAtFirst) {
  OffersSword(11);
  ItemShortcuts::AskOffers(Sword);
  OpensTheCheapest();
  popup->Get<PopupBase>()->PressBackButton();
  EXPECT_FALSE(Find("purchaseItemUI/purchaseBtn"));
  EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupTrade));
  popup->Get<PopupBase>()->PressBackButton();
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupTrade); }));
}

TEST_F(Market, AGroupIsAskedForAgainAfterOneOfItsCategories) {
  auto& column = *popup->GetInChildren<TradeCategories>();
  column.Choose(TradeItemGroup::Armors);
  Pass();
  std::vector<std::string> asked;
  // Listens only from here on, so the request caused by choosing Armors above is not among those
  // compared at the end.
  auto listening = world.server.game.asked.Subscribe([&](auto& name, auto&) { asked.push_back(name); });
  std::vector<Toggle*> on;
  // Besides counting, it refills on with the toggles that are set; on[0] is valid after a call
  // that returned 1.
  auto chosen = [&] {
    on = column.node().GetAllInChildren<Toggle>();
    std::erase_if(on, [](auto* toggle) { return !toggle->isOn; });
    return on.size();
  };
  ASSERT_EQ(chosen(), 1u);
  auto& group = *on[0];
  auto* category = group.node().GetInParents<TradeGroupCategory>()->subCategory->GetInChildren<Toggle>();
  // Three clicks but two requests: the category asks, the group asks again after it, and the
  // second click on the group, which is already chosen, asks nothing. One toggle stays set
  // throughout.
  for (auto* toggle : {category, &group, &group}) {
    toggle->Click();
    Pass();
    EXPECT_EQ(chosen(), 1u);
    EXPECT_EQ(on[0], toggle);
  }
  listening.End();
  EXPECT_EQ(asked, (std::vector<std::string>{"GetTradeItemTapTypeReq", "GetTradeItemTapGroupTypeReq"}));
}

TEST_F(Market, ThePlayerSellsAndTakesBack) {
  constexpr std::int64_t Stone = 6'001'001;
  auto& me = *world.server.players.Find(ZKUserInfo::GetAccountID());
  auto changes = New<ResultData>();
  me.Gain(*changes, Stone, 30);
  // Passed through Encode and Decode, as if it had come over the wire, so that the client builds
  // objects of its own and shares none with the server's records.
  ZKUserInfo::SetResultData(*Decode<ResultData>(Encode(changes)));
  auto stones = Held(Stone);
  Click("menu2");
  ASSERT_TRUE(Happens([this] { return Find("shelves3"); }));
  Click("shelves3");
  ASSERT_TRUE(Happens([this] { return Find("itemScrollView/itemBtn"); }));
  auto& bag = *Find("itemScrollView")->GetInChildren<ScrollView>();
  bag.movement = ScrollMovement::Free;                         // these few would all fit
  bag.MoveContent({0, 30});
  Click("itemScrollView/itemBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTradeSalesItem));
  ASSERT_TRUE(Happens([this] { return Find("confirmBtn"); }));
  Click("confirmBtn");                                         // without a price
  EXPECT_FALSE(Find("registerBtn"));
  // The button numberN types the digit N - 1: number6 and number1 give 5 and 0. This is the price
  // of the whole lot, so with a count of 2 the unit price below is 50 / 2 = 25.
  for (auto* digit : {"number6", "number1"}) Click(digit);     // 50
  Click("countToggle");
  Click("clearBtn");
  Click("number3");                                            // 2
  EXPECT_EQ(Words("unitPriceText"), "25");
  Click("confirmBtn");
  EXPECT_EQ(Words("feeText"), "0.5");
  Click("registerBtn");
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupTradeSalesItem); }));
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTrade));
  ASSERT_TRUE(Happens([this] { return Find("salesScrollView/cancelBtn"); }));
  EXPECT_EQ(Held(Stone), stones - 2);
  EXPECT_EQ(bag.content->AnchoredPosition(), Vec2(0, 30));     // where he sells the next
  auto left = Words("salesScrollView/remainTimeText");
  // Moves the clock, so that the remaining time has to change while the list stays open.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Hours(2));
  EXPECT_TRUE(Happens([&] { return Words("salesScrollView/remainTimeText") != left; }));
  Click("salesScrollView/cancelBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  EXPECT_TRUE(Happens([&] { return Held(Stone) == stones; }));
}

TEST_F(Market, WhoGoesBackBeforeAQuoteComesIsNotHeldUp) {
  auto& me = *world.server.players.Find(ZKUserInfo::GetAccountID());
  auto changes = New<ResultData>();
  me.Gain(*changes, 6'001'001, 30);
  ZKUserInfo::SetResultData(*Decode<ResultData>(Encode(changes)));
  auto waits = [] { return Stack().PopupCanvas().node().Child("wait")->ActiveSelf(); };
  Click("menu2");
  ASSERT_TRUE(Happens([this] { return Find("shelves3"); }));
  Click("shelves3");
  ASSERT_TRUE(Happens([this] { return Find("itemScrollView/itemBtn"); }));
  // The quote is never answered, so the waiting sign appears and has to be taken away by closing
  // the box.
  world.server.game.ignore = {"GetTradeItemQuoteReq"};
  Click("itemScrollView/itemBtn");
  ASSERT_TRUE(Happens(waits));
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupTradeSalesItem);
  Pass();
  EXPECT_FALSE(waits());
}

TEST_F(Market, AFilterThatLetsNothingPassCanBeTakenBack) {
  // The filter button has to be within reach even when the list is empty, since the second call
  // starts from there.
  auto choose = [this](const char* rarity) {
    Click("filterBtn");
    Click(rarity);
    Click("setupBtn");
  };
  choose("grade2");                                            // no weapon is normal
  ASSERT_TRUE(Happens([this] { return Find("tradeItemNoneObj"); }));
  choose("grade1");
  EXPECT_TRUE(Happens([this] { return Find("tradeGroupScroll/nameText") && !Find("tradeItemNoneObj"); }));
}

TEST_F(Market, SeveralAreBoughtAtOnceAsFarAsTheyAreLeft) {
  auto gone = OffersSword(12), left = OffersSword(13);
  auto coins = Held(Coins);
  LooksAtSwords();
  ASSERT_TRUE(
      Happens([this] { return Find("tradeItemScroll/priceText") && Words("tradeItemScroll/priceText") == "12"; }));
  auto ticks = popup->GetAllInChildren<Toggle>();
  std::erase_if(ticks, [](auto* toggle) { return toggle->node().name != "checkMark"; });
  // Both offers, at 12 and 13, are ticked. Taking the first out of the purchase box and going back
  // must clear its tick in the list, and ticking it again brings the sum to 12 + 13 = 25.
  for (int i = 0; i < 2; ++i) ticks[std::size_t(i)]->Click(), Pass(0.4);
  Click("multipleBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTradeMultiplePurchase));
  Click("removeBtn");
  Click("cancelBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTrade));
  EXPECT_FALSE(ticks[0]->isOn);
  ticks[0]->Click();
  Pass();
  Click("multipleBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTradeMultiplePurchase));
  EXPECT_EQ(Words("expectPriceText"), "25");
  // One of the two is withdrawn while the purchase box is open. The purchase goes on with what is
  // left: 13 is shown and 13 is paid, not 25.
  Post(other->hub, CancelTradeItemReq(gone));
  other->Take<PCancelTradeItemAck>();
  Click("purchaseBtn");
  ASSERT_TRUE(Happens([this] { return Find("resultPriceText"); }));
  EXPECT_EQ(Words("resultPriceText"), "13");
  EXPECT_EQ(Held(Coins), coins - 13);
  EXPECT_NE(gone, left);
}

// The pad holds nine places. Nine ones after a leading zero make ten digits, so the last is turned
// away and eight ones remain. Add carries into a new place, 99 to 100, while Subtract keeps the
// places and leaves 0, 9, 9. An empty pad refuses a zero, stays at 0 when lowered, and goes to 1
// when raised.
TEST(DigitPad, CountsAsItIsTyped) {
  DigitPad pad{{0}};
  for (int i = 0; i < 9; ++i) pad.Type(1);
  EXPECT_EQ(pad.Value(), 11'111'111);                          // the zero at the start takes a place
  pad.Set(99);
  pad.Add();
  EXPECT_EQ(pad.digits, (std::vector<int>{1, 0, 0}));
  pad.Subtract();
  EXPECT_EQ(pad.digits, (std::vector<int>{0, 9, 9}));
  pad.digits.clear();
  EXPECT_FALSE(pad.Type(0));
  pad.Subtract();
  EXPECT_EQ(pad.Value(), 0);
  pad.Add();
  EXPECT_EQ(pad.Value(), 1);
}

TEST_F(Market, FiltersLetPassWhatIsAskedFor) {
  struct Case { TradeFilter filter; int enhance, awake; bool passes; };
  // The fields of a filter are bit masks in the order enhance, awaken, grade. Bit n admits the
  // value n: with 1 << 13 a sword at +12 is held back and one at +13 passes. A mask of 1 lets the
  // sword through in these cases, and one field that doesn't fit is enough to fail.
  for (auto& [filter, enhance, awake, passes] : {Case{{1, 1, 1}, 0, 0, true},
                                                 {{1 << 13, 1, 1}, 12, 0, false},
                                                 {{1 << 13, 1, 1}, 13, 0, true},
                                                 {{1, 1 << 3, 1}, 0, 0, false},
                                                 {{1, 1 << 3, 1}, 0, 3, true},
                                                 {{1, 1, 1 << 5}, 0, 0, false},
                                                 {{1, 1, 1 << int(ItemRarity::Hero)}, 0, 0, true}}) {
    TradeItemData listing;
    listing.itemType = Sword;
    listing.enhance = enhance;
    listing.awake = awake;
    EXPECT_EQ(filter.Passes(listing), passes)
        << filter.enhance << " " << filter.awaken << " " << filter.grade << ", +" << enhance;
  }
}

TEST_F(Guest, TheHighestBidWinsTheLoot) {
  constexpr auto Coin = Extension::ToID(ItemCoinType::WorldBossTradeCoin),
                 Token = Extension::ToID(ItemCoinType::WorldBossTradeToken);
  auto& game = world.server.game;
  game.seasons.Open(SeasonType::WorldBossDungeon, int(WorldBossDungeonSeasonState::ResultAndTrade));
  Visitor rival(world.server);
  auto rivalID = rival.SignIn("Una")->AccountID;
  for (auto id : {rivalID, ZKUserInfo::GetAccountID()}) {
    auto changes = New<ResultData>();
    world.server.players.Find(id)->Gain(*changes, Coin, 2000);
    world.server.players.Find(id)->Gain(*changes, Token, 100);
    // Both players are paid on the server, but only the guest has a client whose state must
    // follow.
    if (id != rivalID) ZKUserInfo::SetResultData(*Decode<ResultData>(Encode(changes)));
  }
  Managers::Server().Send(GetSeasonDataReq());
  Pass(1);
  Open(EPOPUP_TYPE::PopupWorldBossDungeonUI);
  Click("lootBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupNameHuntTrade));
  ASSERT_TRUE(Happens([this] { return Find("groupScroll/groupBtn"); }));
  auto& categories = *popup->GetInChildren<TradeCategories>();
  auto kinds = [this] { return popup->GetAllInChildren<TradeItemLine>().size(); };
  EXPECT_EQ(kinds(), 4u);                                      // two of the five are the same
  categories.Choose(TradeItemGroup::Materials);
  EXPECT_EQ(kinds(), 1u);
  categories.Choose(TradeItemGroup::Weapon);
  EXPECT_EQ(kinds(), 1u);
  Click("groupScroll/groupBtn");
  auto coins = ZKUserInfo::GetResourceValue(Coin);
  Click("itemScroll/bidBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupNameHuntTradeBiddingItem));
  for (auto* digit : {"number5", "number1", "number1"}) Click(digit);  // 400: less than the start and a raise
  Click("confirmBtn");
  EXPECT_FALSE(Find("bidBtn"));
  Click("clearBtn");
  for (auto* digit : {"number7", "number1", "number1"}) Click(digit);  // 600
  Click("confirmBtn");
  Click("bidBtn");
  // The bid of 600 takes the 100 tokens first and the remaining 500 in coins.
  ASSERT_TRUE(Happens([&] { return ZKUserInfo::GetResourceValue(Coin) == coins - 500; }));  // tokens first
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupNameHuntTrade));

  Post(rival.hub, GetWorldBossTradeDataReq());
  auto lots = rival.Take<PGetWorldBossTradeDataAck>()->worldBossTradeInfoDatas;
  // The global Find is meant, which searches a list by a member; the plain name would be the
  // fixture's search for nodes.
  auto lot = ::Find(lots, &WorldBossTradeInfoData::topPrice, 600);
  ASSERT_TRUE(lot);
  // The bid travels as the lot's topPrice. 620 beats 600 by too little and is refused; 700 is
  // accepted and outbids the guest.
  lot->topPrice = 620;
  Post(rival.hub, WorldBossTradeBiddingReq(lot));
  rival.Take<PWorldBossTradeBiddingAck>(Errors::E_WorldBossTrade_BiddingFailed);
  lot->topPrice = 700;
  Post(rival.hub, WorldBossTradeBiddingReq(lot));
  rival.Take<PWorldBossTradeBiddingAck>();
  Managers::Server().Send(GetWorldBossTradeDataReq());
  Pass(1);
  Click("menu2");                                              // outbid: it comes back as it was paid, once
  Click("collectAllBtn");
  EXPECT_TRUE(Happens([&] { return ZKUserInfo::GetResourceValue(Coin) == coins; }));
  EXPECT_EQ(ZKUserInfo::GetResourceValue(Token), 100);
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupNameHuntTrade));

  Click("menu1");
  Click("itemScroll/bidBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupNameHuntTradeBiddingItem));
  // When the season moves on, a bidding box that is still open has to close by itself, as soon as
  // the client learns of the new state.
  game.seasons.Open(SeasonType::WorldBossDungeon, int(WorldBossDungeonSeasonState::ViewResult));
  Managers::Server().Send(GetSeasonDataReq());
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupNameHuntTradeBiddingItem); }));
}

TEST_F(Market, TheTooltipOfWhatThePlayerSellsLeadsToWhatOthersAskForIt) {
  constexpr std::int64_t Stone = 6'001'001;
  auto& me = *world.server.players.Find(ZKUserInfo::GetAccountID());
  ResultData changes;
  // Offered by a bare request, since this test starts from a listing that exists: 2 of the 30
  // stones for 50.
  Managers::Server().Send(RegistTradeItemReq(me.Gain(changes, Stone, 30)->ItemUID, 2, 50));
  Click("menu2");
  ASSERT_TRUE(Happens([this] { return Find("salesScrollView/cancelBtn"); }));
  Find("salesScrollView")->GetInChildren<TradeItemUI>()->uiBtn->Click();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupToolTipTouchOff));
  ZKUserInfo::my.gameProgressInfo->completeStoryUID = INT64_MAX;
  ZKUserInfo::my.gameProgressInfo->unitLevelExp = 1'000'000;   // enough for the market
  Click("tradeBtn");
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupToolTipTouchOff); }) && Sees(EPOPUP_TYPE::PopupTrade));
  EXPECT_TRUE(Happens([this] { return Find("tradeItemScroll/priceText"); }));
}
