#pragma once
// The goods of the shop: their prices in items, their rows and packages; and small catalogues of
// missions and raids.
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

// Missions
Ref<MissionInfoScript> GetMissionInfoScript(std::int32_t missionID);
// Absent while there are no missions at all.
List<Ref<MissionInfoScript>> GetMissionInfoScripts(Defines::MissionOpenType type);

// Multi-boss raids
List<Ref<MultiBossInfoScript>> GetMultiBossRaidInfoList();  // one row for each raid
Ref<MultiBossInfoScript> GetMultiBossRaidInfo(Defines::MultiRaidDungeonType raid, std::int32_t difficulty);
Ref<MultiBossInfoScript> GetMultiBossRaidInfoByIndex(std::int32_t raid);
List<Ref<MultiBossBaseRewardScript>> GetMultiBossRaidBaseReward(Defines::MultiRaidDungeonType raid,
                                                                std::int32_t difficulty);
List<Ref<MultiBossRandomGroupScript>> GetMultiBossRaidRandomGroup(Defines::MultiRaidDungeonType raid,
                                                                  std::int32_t difficulty);
List<Ref<MultiBossRandomRewardScript>> GetMultiBossRaidRandomReward(std::int32_t group);
// Role to string id.
OrderedMap<std::int32_t, std::int32_t> GetMultiBossRaidRoleInfo(Defines::MultiRaidDungeonType raid,
                                                              std::int32_t difficulty);

std::int32_t GetUnitIDByProfileID(std::int32_t profileImgID);  // 2 when there is none
Ref<RicePotMonsterInfo> TryGetRicepotMonsterInfo(std::int32_t floor);

}  // namespace DataManager
