// The random shop, against the sample world's server.
#include "guest.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/items.hpp"
#include "state/shop/random_shop.hpp"

// Checks how the days to the next change of goods are counted, then walks through purchases on a
// running client. Requests go to the sample server, answers land in ZKUserInfo, and the open popup
// is read back after that. Answers come later, so the tests wait with Happens before they compare.
TEST(RandomShop, CountsTheDaysUntilItChanges) {
  // The results fit (open - today + 6) % 7, the full days between the two: open 2 on day 4 gives
  // 4, and on day 2 itself 6, not 0.
  constexpr struct { int open, today, days; } cases[] = {{2, 0, 1}, {2, 2, 6}, {2, 4, 4}, {6, 5, 0}, {0, 6, 0}};
  for (auto& one : cases)
    EXPECT_EQ(RandomShopDaysLeft(one.open, one.today), one.days) << one.open << " on " << one.today;
}

struct RandomShopScreen : Guest {
  RandomShopScreen() { world.server.game.rich = true; }
};

TEST_F(RandomShopScreen, SellsAsMuchAsIsLeft) {
  Managers::Server().Send(GetLimitedRandomShopInfoReq());
  ASSERT_TRUE(Happens([] { return bool(ZKUserInfo::my.limitedRandomShopInfo); }));
  Open(EPOPUP_TYPE::PopupRandomShop);
  auto slots = popup->GetAllInChildren<Button>();
  // Other buttons of the popup have no count text, so the indexes below count goods only.
  std::erase_if(slots, [](auto* button) { return !button->node().Find("serverPurchaseCountText"); });
  ASSERT_EQ(slots.size(), 8u);
  auto& gold = *ZKUserInfo::GetItemDataByItemType(Extension::ToID(Defines::ItemCoinType::Gold));
  // 3200 gold at 1600 each allows two, whatever the server would still sell.
  auto held = std::exchange(gold.ItemCount, 2 * 1600);
  slots[1]->Click();                                          // several at once, for 1600 each
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRandomShopSliderPurchase));
  auto most = [&] { return int(Part<Slider>("repeatSlider").maxValue); };
  EXPECT_EQ(most(), 2);
  gold.ItemCount = held;                                      // the training has brought more meanwhile
  ZKUserInfo::my.OnChangeResult.Fire();
  EXPECT_EQ(most(), 10);
  Click("cancelBtn");
  slots[0]->Click();                                          // the gift: one for each player
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRandomShopPurchase));
  Click("buyBtn");
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetRandomShopUserPurchedCount(1) == 1; }));
  EXPECT_EQ(ZKUserInfo::GetRandomShopServerPurchasedCount(1), 1);
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupRandomShopPurchase); }));

  // Sent past the popup, so that the server itself has to refuse a second gift. A refusal changes
  // nothing that could be waited for, hence the fixed pause.
  Managers::Server().Send(BuyLimitedRandomShopItemReq(
      ZKUserInfo::my.limitedRandomShopInfo->weeklySeasonCount, ZKUserInfo::my.limitedRandomShopInfo->openDay, 1, 1));
  Pass(1);
  EXPECT_EQ(ZKUserInfo::GetRandomShopUserPurchedCount(1), 1);
}

TEST_F(RandomShopScreen, AMerchantsPassIsSoldByTheShop) {
  constexpr std::int64_t Pass = 944;
  EXPECT_FALSE(ZKUserInfo::HasLimitedRandomShopPass());
  Managers::Server().Send(BuyShopItemReq(Defines::MarketType::None, Pass));
  EXPECT_TRUE(Happens([] { return ZKUserInfo::HasLimitedRandomShopPass(); }));
}
