/*
 * Checks the warnings for full bags and mail, the offers for missing currencies and the placing of
 * tooltips. The warnings read the player's items and the limits in the ConstValue table, then
 * report through popups, where the fixture records each notice as an id and its argument. Since
 * notices pile up, they are cleared before a new case. The tooltip test needs no player, because
 * it only calculates a position.
 */
#include "model/popups/shop.hpp"
#include "ui/popup/warnings.hpp"

#include "../state/recorders.hpp"
#include "../tables/fill.hpp"
#include "state/shop/shop.hpp"
#include "ui/popup/tooltip_panel.hpp"

using Defines::ConstDefType;

namespace {

constexpr std::int64_t Sword = 3'001'001, Jewel = 29'001'001, Relic = 21'001'001;

struct Warnings : PlayerTest {
  // Replaces all items with the given number of each kind and forgets earlier notices, so each
  // case starts afresh.
  void Hold(int equipment, int jewels, int relics) {
    auto& items = ZKUserInfo::my.Items;
    items = {};
    for (auto [type, count] : {std::pair{Sword, equipment}, {Jewel, jewels}, {Relic, relics}})
      for (int i = 0; i < count; ++i) {
        auto item = New<ItemData>();
        item->ItemType = type;
        items.push_back(item);
      }
    popups.notices.clear();
  }
  void SetUp() override {
    // With all four limits at 100, a count of 90 leaves 10 places, which is the number in the
    // notice.
    Fill(Tables().ConstValue, fmt::format("type value\n{} 100\n{} 100\n{} 100\n{} 100", int(ConstDefType::MaxInventory),
                                          int(ConstDefType::MaxJewelInventory),
                                          int(ConstDefType::MaxAgitRelicInventory), int(ConstDefType::MaxPostCount)));
  }
};

}  // namespace

TEST_F(Warnings, BagsThatRunFull) {
  struct {
    int equipment, jewels, relics;
    // Equipment and jewels share one notice: 27370 for equipment alone, 42254 if both run low, and
    // 28174 once equipment is full, whatever the jewels are at. Relics are told separately. At 85
    // nothing is said yet.
    Strings said;
  } cases[] = {{90, 10, 50, {"27370 10"}},
               {100, 10, 100, {"28174 0", "60348 0"}},
               {100, 95, 0, {"28174 0"}},
               {85, 85, 85, {}},
               {90, 95, 99, {"42254 10", "60349 1"}}};
  for (auto& one : cases) {
    Hold(one.equipment, one.jewels, one.relics);
    EXPECT_EQ(CheckPopupPushWhenInventoryIsAlmostFull(), !one.said.empty());
    EXPECT_EQ(popups.notices, one.said);
  }
  Hold(96, 0, 0);
  // 96 and 5 would be 101, one above the limit.
  EXPECT_FALSE(CheckInventoryLimitSizeWhenReceiveItem(5, 0, 0));
  EXPECT_TRUE(CheckInventoryLimitSizeWhenReceiveItem(4, 0, 0));  // the limit itself may be reached
  popups.notices.clear();
  for (int posts : {85, 98, 100}) ShowPopupPushWhenPostSizeIsAlmostFull(posts);
  // 85 letters say nothing, 98 leave 2, and at 100 the notice takes no number, so its placeholder
  // stays.
  EXPECT_EQ(popups.notices, (Strings{"27371 2", "29066 {0}"}));
}

TEST_F(Warnings, WhatIsMissingCanBeBought) {
  constexpr std::int64_t Coin = 1'001'000, Points = 7'001'000;
  Fill(Tables().GoodsDirectBuy, "ItemType ShopUID TitleID\n1001000 5 8\n7001000 6 9\n1002000 -1 0");
  Fill(Tables().SeasonpassInfo, "subEventID seasonPassPointItemType\n3 7001000");
  Fill(Tables().SeasonpassRewardInfo, "subEventID rewardPoint\n3 1000\n3 500");
  Fill(Tables().GoodsRewardGroup, "goodsID rewardCount\n60 30");
  // A ShopUID of -1 means that it can't be bought, which is no error and brings no notice.
  EXPECT_FALSE(ShowResourcePurchasePopup(1'002'000));
  EXPECT_TRUE(popups.notices.empty());
  EXPECT_FALSE(ShowResourcePurchasePopup(Coin));
  // The table names shop entry 5, but the player's shop doesn't hold it yet.
  EXPECT_EQ(popups.notices, Strings{"E_Client_Error_EmptyShopInfo"});

  for (int uid : {5, 6}) {
    auto goods = New<ShopInfo>();
    goods->ShopUID = uid;
    goods->goodsID = uid * 10;
    goods->buyCount = 100;
    goods->startTime = now - TimeSpan::Days(1);
    goods->endTime = now + TimeSpan::Days(1);
    ZKUserInfo::my.shopData->dicShopInfo[uid] = goods;
  }
  auto season = New<SeasonPassData>();
  season->subEventID = 3;
  ZKUserInfo::my.seasonPassDataList = {season};
  EXPECT_TRUE(ShowResourcePurchasePopup(Coin));
  EXPECT_EQ(popups.Last<PBPurchaseResource>().titleString, 8);
  EXPECT_TRUE(ShowResourcePurchasePopup(Points));
  // The highest reward needs 1000 points, and 1000 / 30 is rounded up from 33.3 to 34, well below
  // the buyCount of 100.
  EXPECT_EQ(popups.Last<PBShopSliderPurchase>().maxCount, 34);  // 1000 in packs of 30
}

TEST(Tooltip, StandsBesideThePointAndOnTheCanvas) {
  using enum Define::ETOOLTIP_TYPE_DIRECTION;
  struct {
    Vec2 point;
    Define::ETOOLTIP_TYPE_DIRECTION direction;
    Vec2 position, pivot;
  } cases[] = {{{100, 100}, DIRECTION_BASIC, {150, 150}, {0, 0}},
               {{1100, 600}, DIRECTION_BASIC, {1050, 550}, {1, 1}},
               {{640, 50}, DIRECTION_ZERO_DOWN, {640, 50}, {0.5f, 0}},
               {{200, 360}, DIRECTION_LEFT_CENTER, {500, 360}, {0, 0.5f}},
               {{100, 700}, DIRECTION_RIGHT_CENTER, {150, 570}, {0, 0.5f}},
               {{1200, 60}, DIRECTION_RIGHT_CENTER, {950, 150}, {1, 0.5f}}};
  for (auto& one : cases) {
    // The tooltip is 300 by 200. From 1100 it would reach 1100 + 50 + 300 = 1450, beyond 1280, so
    // it turns to the other side with pivot 1. Centred ones keep 50 to the edge as well: 720 - 100
    // - 50 = 570 above and 100 + 50 = 150 below.
    auto place = TooltipPlace::Beside(one.point, {300, 200}, {1280, 720}, one.direction);
    EXPECT_EQ(place.position, one.position) << one.point.x;
    EXPECT_EQ(place.pivot, one.pivot) << one.point.x;
  }
}
