/*
 * Checks what the shop tells a player: whether a membership runs or can be extended, what an offer
 * costs, how often it may still be bought and how many can be paid for at once. Each test writes a
 * few table rows and sets the player's points, purchases, rank or stock by hand. The answers
 * follow that state on every call, so the order of the steps matters: a season, a purchase count
 * or a constant set once holds for the lines after it.
 */
#include "player.hpp"
#include "small_store.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/memberships.hpp"
#include "state/shop/shop.hpp"
#include "ui/extension/goods_price.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using namespace DataManager;

TEST_F(PlayerTest, MembershipsHaveALimit) {
  // A membership may be extended while the days left plus a new term stay within membershipMax. On
  // day 100, an end on 130 gives 30 + 30 = 60, which still fits; an end on 131 gives 61, so the
  // player has to wait 1 day. A type without a row answers -1.
  Fill(Tables().MonthlyMembershipPk, "membershipType membershipTerm membershipMax\n 1 30 60");
  auto membership = Make<MonthlyMembershipData>(
      [](auto& data) { data.membershipType = MembershipType(1), data.endDaySeason = 130; });
  EXPECT_FALSE(ShopData::IsMonthlyMembership(*membership));  // nobody knows the day yet
  SetSeason(SeasonType::Day, 100);
  EXPECT_TRUE(ShopData::IsMonthlyMembership(*membership));
  EXPECT_FALSE(IsMonthlyMembershipMaximum(*membership));
  EXPECT_EQ(GetRemainDayActivationMonthlyMembership(*membership), 0);
  membership->endDaySeason = 131;
  EXPECT_TRUE(IsMonthlyMembershipMaximum(*membership));
  EXPECT_EQ(GetRemainDayActivationMonthlyMembership(*membership), 1);
  membership->membershipType = MembershipType(9);
  EXPECT_EQ(GetRemainDayActivationMonthlyMembership(*membership), -1);

  // The open type chooses the rows: the last one asks for 0 and is still not listed. The value is
  // inclusive, so 999 points miss the row of 1000 and 1000 points open it.
  Fill(Tables().PopupShop, "shopOpenType shopOpenVal\n 22 1000\n 23 5\n 1 0");
  ZKUserInfo::my.pointData = Make<PointData>([](auto& data) { data.totalPoint = 999; });
  EXPECT_EQ(Column(GetPointPopupShopInfoList(), &PopupShopScript::shopOpenVal), (std::vector<std::int64_t>{5}));
  ZKUserInfo::my.pointData->totalPoint = 1000;
  EXPECT_EQ(GetPointPopupShopInfoList().size(), 2u);
}

TEST_F(PlayerTest, PricesAndLimitsOfGoods) {
  SmallStore store;
  // Each row holds from its buyCount onwards. With 2 bought the row of 2 applies, and the next
  // purchase costs 30, not 10.
  Fill(Tables().GoodsIncreaseCost, "buyCodeID buyCount costType costVal\n 4 0 1001000 10\n 4 2 1001000 30");
  Fill(Tables().GoodsInGameCost, "buyIngameCodeID costType costVal\n 4 1002000 7");
  ZKUserInfo::my.shopData->dicUserPurchaseInfo[55] = Make<UserPurchaseInfo>([](auto& info) { info.buyCount = 2; });
  auto goods = [](ShopCostType cost) {
    return *Make<ShopInfo>([=](auto& goods) {
      goods.ShopUID = 55, goods.costID = 4, goods.buyCount = 5, goods.costType = cost,
      goods.buyInitType = BuyInitType::Daily;
    });
  };
  EXPECT_EQ(PriceOf(goods(ShopCostType::Cash)).text, "Unknown");
  EXPECT_EQ(PriceOf(goods(ShopCostType::Free)).text, "25938 {0}");
  EXPECT_EQ(PriceOf(goods(ShopCostType::GameItem)).item->ItemCount, 7);
  auto rising = goods(ShopCostType::IncreaseCostGameItem);
  EXPECT_EQ(PriceOf(rising).item->ItemCount, 30);  // the third one
  // A reference into the player's own record, so assigning to it changes what the calls below see.
  auto& bought = ZKUserInfo::my.shopData->dicUserPurchaseInfo[55]->buyCount;
  rising.buyCount = bought = 3;
  EXPECT_EQ(PriceOf(rising).item->ItemCount, 30) << "sold out isn't free";
  // Back to 2, because the purchase counts further down expect 5 - 2 = 3 left.
  bought = 2;
  EXPECT_FALSE(PriceOf(goods(ShopCostType::Advertising)).text || PriceOf(goods(ShopCostType::Advertising)).item);

  auto daily = goods(ShopCostType::Cash);
  auto count = PurchaseCountOf(daily);
  EXPECT_EQ(std::tuple(count->stringID, count->left, count->limit), std::tuple(26188, 3, 5));
  // For a locked popup shop the 2 purchases are not taken off, so all 5 are left.
  daily.shopType = ShopType::PopupShop, daily.shopOpenType = ShopOpenType::Lock;
  EXPECT_EQ(PurchaseCountOf(daily)->left, 5);
  daily.buyInitType = BuyInitType::Normal;
  EXPECT_FALSE(PurchaseCountOf(daily));

  // endRank is the last rank of a band. Rank 2 is past 1 and falls into the band up to 3, which
  // allows 4; rank 50 falls into the one up to 100, which allows 1.
  Fill(Tables().WorldbossRanking,
       "goodsID endRank buyCount startSeasonState\n 9 1 5 1\n 9 3 4 1\n 9 10 3 1\n 9 100 1 1");
  auto hunt = goods(ShopCostType::Cash);
  // No ranking row has this goodsID yet, so the offer's own buyCount of 5 stands.
  EXPECT_EQ(GetNameHuntBuyCount(hunt), 5);
  hunt.goodsID = 9;
  auto rank = Make<WorldBossDungeonRankerUserData>([](auto& ranker) {
    ranker.bossType = WorldBossDungeonType::Tolvak, ranker.playData = New<AccountSimpleData>(),
    ranker.playData->accountID = 7;
  });
  ZKUserInfo::my.worldBossDungeonInfo->rankUserDataList = {rank};
  rank->rank = 1;
  EXPECT_EQ(GetNameHuntBuyCount(hunt), 1);  // before its season
  // Rank 1 gives its 5 only from here on; without the season the same rank gave 1.
  SetSeason(SeasonType::WorldBossDungeon, 3, 1);
  for (auto [place, limit] : {std::pair{1, 5}, {2, 4}, {5, 3}, {50, 1}}) {
    rank->rank = place;
    EXPECT_EQ(GetNameHuntBuyCount(hunt), limit) << place;
  }
  EXPECT_EQ(GetGoodsOpenErrorString(daily, Define::GoodsOpenError::BossScore), "");
  // The 3 in the text is taken out of the middle of this number, it is not stored by itself.
  daily.shopOpenVal = 101'030'500;
  EXPECT_EQ(GetGoodsOpenErrorString(daily, Define::GoodsOpenError::Story), "26277 3");
  // The name in the text comes from this index: the row whose ItemType equals shopOpenCondition
  // gives its nameID, 70.
  indexes.ignitionScriptList = {Make<ItemInfoScript>([](auto& row) { row.ItemType = 3'009'002, row.nameID = 70; })};
  daily.shopOpenCondition = 3'009'002;
  EXPECT_EQ(GetGoodsOpenErrorString(daily, Define::GoodsOpenError::AwakeIgnitionWeapon), "26391 70 {0}");
}

TEST_F(PlayerTest, PurchasesEndAtMoneyStockAndLimit) {
  Tables().ConstValue.Replace(List<Ref<ConstValueScript>>{});
  auto goods = my.shopData->dicShopInfo[1] = Make<ShopInfo>([](auto& info) {
    info.ShopUID = 1, info.buyInitType = BuyInitType(1), info.buyCount = 20,
    info.costType = ShopCostType::GameItem, info.costID = 4;
  });
  Tables().GoodsInGameCost.Replace(List<Ref<GoodsInGameCostScript>>{Make<GoodsInGameCostScript>(
      [](auto& row) { row.buyIngameCodeID = 4, row.costType = 5, row.costVal = 100; })});
  // 1050 pays for 10 at 100 each, so a wish for 50 is cut to 10 and a wish for 3 is left alone.
  Hold(5, 1050);
  EXPECT_EQ(GetBuyableCountByShopInfo(*goods, 50), 10);
  EXPECT_EQ(GetBuyableCountByShopInfo(*goods, 3), 3);
  SetConst({{ConstDefType::PurchaseMaxCount, 5}});
  // With -1 no count is asked for and PurchaseMaxCount decides. A count that is given isn't held
  // to it, as the last line shows with the constant still at 5.
  EXPECT_EQ(GetBuyableCountByShopInfo(*goods, -1), 5);
  // 19 of 20 are bought, so the limit leaves 1, though the money would pay for 10.
  my.shopData->dicUserPurchaseInfo[1] = Make<UserPurchaseInfo>([](auto& info) { info.buyCount = 19; });
  EXPECT_EQ(GetBuyableCountByShopInfo(*goods, 50), 1);
  // The money pays for 30'000'000'000 and the limit leaves almost 9'000'000'000. Both have to be
  // compared in 64 bits; narrowed too early they could turn small or negative.
  Hold(5, 3'000'000'000'000);
  goods->buyCount = 9'000'000'000;  // more than 32 bits hold
  EXPECT_EQ(GetBuyableCountByShopInfo(*goods, INT32_MAX), INT32_MAX);
}
