/*
 * Joins the fixed tables with the player's state to tell what goods cost and how many he can buy.
 * The table lookups in DataManager serve ShopData, which adds the purchase count to them.
 * GetBuyableCountByShopInfo then goes through ShopData again and takes the smallest of several
 * limits.
 */
#include "state/shop/goods.hpp"

#include "model/lists.hpp"
#include "model/rules/records.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using ExtendedHelper::ItemOf;

namespace DataManager {

// Prices ----------------------------------------------------------------------------------------

Ref<GoodsIncreaseCostScript> GetGoodsIncreaseCostByCostID(std::int32_t costID, std::int32_t purchases) {
  // The row has to match the number of purchases exactly; a count without its own row finds
  // nothing, and GetGoodsCost turns that into an empty item.
  return Tables().GoodsIncreaseCost.Find(&GoodsIncreaseCostScript::buyCodeID, costID,
                                         [&](auto& row) { return row.buyCount == purchases; });
}
Ref<ItemData> GetGoodsCost(ShopCostType type, std::int32_t costID, std::int64_t purchases) {
  auto cost = [](const auto& row) { return row ? ItemOf(row->costType, row->costVal) : New<ItemData>(); };
  if (type == ShopCostType::IncreaseCostGameItem)
    return cost(GetGoodsIncreaseCostByCostID(costID, std::int32_t(purchases)));
  if (type == ShopCostType::GameItem)
    return cost(Tables().GoodsInGameCost.Find(&GoodsInGameCostScript::buyIngameCodeID, costID));
  return New<ItemData>();
}
Ref<ShopInfoScript> GetShopInfoScript(std::int32_t goodsID) {
  return Tables().ShopInfo.Find(&ShopInfoScript::goodsID, goodsID);
}
Ref<GoodsDirectBuyScript> GetDirectBuyScript(std::int64_t itemType) {
  return Tables().GoodsDirectBuy.Find(&GoodsDirectBuyScript::ItemType, itemType);
}
// The allowed count depends on the player's rank. The last band is the fallback, used while the
// season hasn't reached its startSeasonState or the player isn't ranked.
std::int64_t GetNameHuntBuyCount(const ShopInfo& goods) {
  auto bands = Tables().WorldbossRanking.All(&WorldbossRankingScript::goodsID, goods.goodsID);
  if (bands.empty()) return goods.buyCount;
  auto chosen = bands.size() - 1;
  bool open = ZKUserInfo::SeasonState(SeasonType::WorldBossDungeon) >= bands[chosen]->startSeasonState;
  auto own = Find(ZKUserInfo::my.worldBossDungeonInfo->rankUserDataList, [](auto& ranker) {
    return ranker.bossType == WorldBossDungeonType::Tolvak &&
           ranker.playData->accountID == ZKUserInfo::my.accountInfo->AccountID;
  });
  // Walks towards the better bands while the one before still reaches the rank, so rows must be in
  // rising order of endRank. With ends of 10, 50 and 100, rank 30 moves from the third band to the
  // second and stops, as 10 is below 30.
  if (open && own)
    while (chosen > 0 && bands[chosen - 1]->endRank >= own->rank) --chosen;
  return bands[chosen]->buyCount;
}
List<Ref<ShopLevelRewardPkScript>> GetLevelUpPackageByGoodID(std::int32_t goodsID) {
  return Tables().ShopLevelRewardPk.All(&ShopLevelRewardPkScript::goodsID, goodsID);
}
List<Ref<ShopDayRewardPkScript>> GetDayRewardPackageByGoodsID(std::int32_t goodsID) {
  return Tables().ShopDayRewardPk.All(&ShopDayRewardPkScript::goodsID, goodsID);
}

bool IsFirstPaymentDoubleItem(std::int32_t goodsID) {
  auto& doubled = indexes.firstPaymentDoubleItemList;
  return std::find(doubled.begin(), doubled.end(), goodsID) != doubled.end();
}
List<Ref<PopupShopScript>> GetPointPopupShopInfoList() {
  auto points = ZKUserInfo::my.pointData ? ZKUserInfo::my.pointData->totalPoint : 0;
  return Tables().PopupShop.All([=](auto& row) {
    // Lock rows come in whatever the points. With 500 points, Point rows opening at 300 and 500
    // come too, but not one at 800.
    return row.shopOpenType == ShopOpenType::Lock ||
           (row.shopOpenType == ShopOpenType::Point && points >= row.shopOpenVal);
  });
}

}  // namespace DataManager

namespace ZKUserInfo {

std::int64_t GetBuyableCountByShopInfo(const ShopInfo& goods, int scriptMaxCount) {
  auto price = my.shopData->GetGoodsCost(goods.ShopUID);
  // Goods without an item price give 0 here, which also caps the final result at 0.
  auto affordable = price->ItemCount ? GetResourceValue(price->ItemType) / price->ItemCount : 0;
  auto allowed = goods.shopType == ShopType::WorldBossSpecial
                     ? DataManager::GetNameHuntBuyCount(goods) - my.shopData->CalcCurrentBuyCount(goods.ShopUID)
                     : my.shopData->GetOnceBuyableCount(goods.ShopUID);
  // Only a negative scriptMaxCount falls back to the constant; 0 is a limit like others.
  auto limit = scriptMaxCount >= 0 ? scriptMaxCount : DataManager::GetConstValue(ConstDefType::PurchaseMaxCount);
  // With a limit of 100, money for 8 and 5 allowed, the answer is 5. The affordable count is
  // needed beside the allowed one, which can be 1 for a player who can't pay.
  return std::min({limit, affordable, allowed});
}

}  // namespace ZKUserInfo
