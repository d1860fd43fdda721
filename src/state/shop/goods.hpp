#pragma once
// The goods of the shop: their rows, prices and packages, and how many can be bought at once.
#include "client.hpp"
#include "state/tables/indexes.hpp"

namespace DataManager {

// Prices: the item to pay and how many; type 0 when the goods aren't paid with an item
Ref<ItemData> GetGoodsCost(Defines::ShopCostType type, std::int32_t costID, std::int64_t purchases);
Ref<GoodsIncreaseCostScript> GetGoodsIncreaseCostByCostID(std::int32_t costID, std::int32_t purchases);
Ref<ShopInfoScript> GetShopInfoScript(std::int32_t goodsID);
Ref<GoodsDirectBuyScript> GetDirectBuyScript(std::int64_t itemType);
// The limit of a world boss's goods grows with the player's rank.
std::int64_t GetNameHuntBuyCount(const ShopInfo& goods);
List<Ref<ShopLevelRewardPkScript>> GetLevelUpPackageByGoodID(std::int32_t goodsID);
List<Ref<ShopDayRewardPkScript>> GetDayRewardPackageByGoodsID(std::int32_t goodsID);

inline auto GetGoodsRewardListByGoodsID(std::int64_t goodsID) {
  return Tables().GoodsRewardGroup.All(&GoodsRewardGroupScript::goodsID, goodsID);
}
bool IsFirstPaymentDoubleItem(std::int32_t goodsID);
List<Ref<PopupShopScript>> GetPointPopupShopInfoList();  // those that the player's points have opened
inline auto GetPointPackageConditionByIndex(std::int64_t index) {
  return Tables().PointPackage.Find(&PointPackageScript::index, index);
}

}  // namespace DataManager

namespace ZKUserInfo {

// How many the player can buy at once: up to scriptMaxCount, or the general limit when that is negative. Below 0 when
// too much was bought already.
std::int64_t GetBuyableCountByShopInfo(const ShopInfo& goods, int scriptMaxCount);

}  // namespace ZKUserInfo
