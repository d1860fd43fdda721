#pragma once
// The goods of the shop as the tables have them: their prices in items, their rows and packages.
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

}  // namespace DataManager
