#include "state/shop/goods.hpp"

#include "model/lists.hpp"
#include "model/rules/records.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using ExtendedHelper::ItemOf;

namespace DataManager {

// Prices ----------------------------------------------------------------------------------------

Ref<GoodsIncreaseCostScript> GetGoodsIncreaseCostByCostID(std::int32_t costID, std::int32_t purchases) {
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
std::int64_t GetNameHuntBuyCount(const ShopInfo& goods) {
  auto bands = Tables().WorldbossRanking.All(&WorldbossRankingScript::goodsID, goods.goodsID);
  if (bands.empty()) return goods.buyCount;
  auto chosen = bands.size() - 1;
  bool open = ZKUserInfo::SeasonState(SeasonType::WorldBossDungeon) >= bands[chosen]->startSeasonState;
  auto own = Find(ZKUserInfo::my.worldBossDungeonInfo->rankUserDataList, [](auto& ranker) {
    return ranker.bossType == WorldBossDungeonType::Tolvak &&
           ranker.playData->accountID == ZKUserInfo::my.accountInfo->AccountID;
  });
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

// Missions --------------------------------------------------------------------------------------

Ref<MissionInfoScript> GetMissionInfoScript(std::int32_t missionID) {
  return Tables().MissionInfo.Find(&MissionInfoScript::missionID, missionID);
}
List<Ref<MissionInfoScript>> GetMissionInfoScripts(MissionOpenType type) {
  return Tables().MissionInfo.Count() ? Tables().MissionInfo.All(&MissionInfoScript::openType, type)
                                      : List<Ref<MissionInfoScript>>();
}

// Raids -----------------------------------------------------------------------------------------

template <class Row>
static List<Ref<Row>> OfRaid(const Table<Row>& table, MultiRaidDungeonType raid, std::int32_t difficulty) {
  return table.All([&](auto& row) { return row.raidType == raid && row.difficulty == difficulty; });
}
List<Ref<MultiBossInfoScript>> GetMultiBossRaidInfoList() {
  OrderedMap<MultiRaidDungeonType, Ref<MultiBossInfoScript>> firsts;
  for (auto& row : Tables().MultiBossInfo)
    if (auto& first = firsts[row->raidType]; !first) first = row;
  auto raids = List<Ref<MultiBossInfoScript>>::Empty();
  for (auto& [raid, row] : firsts) raids.push_back(row);
  return raids;
}
Ref<MultiBossInfoScript> GetMultiBossRaidInfo(MultiRaidDungeonType raid, std::int32_t difficulty) {
  return Tables().MultiBossInfo.Find([&](auto& row) { return row.raidType == raid && row.difficulty == difficulty; });
}
Ref<MultiBossInfoScript> GetMultiBossRaidInfoByIndex(std::int32_t raid) {
  return Tables().MultiBossInfo.Find(&MultiBossInfoScript::raidType, raid);
}
List<Ref<MultiBossBaseRewardScript>> GetMultiBossRaidBaseReward(MultiRaidDungeonType raid, std::int32_t difficulty) {
  return OfRaid(Tables().MultiBossBaseReward, raid, difficulty);
}
List<Ref<MultiBossRandomGroupScript>> GetMultiBossRaidRandomGroup(MultiRaidDungeonType raid, std::int32_t difficulty) {
  return OfRaid(Tables().MultiBossRandomGroup, raid, difficulty);
}
List<Ref<MultiBossRandomRewardScript>> GetMultiBossRaidRandomReward(std::int32_t group) {
  return Tables().MultiBossRandomReward.All(&MultiBossRandomRewardScript::resultGroupUID, group);
}
OrderedMap<std::int32_t, std::int32_t> GetMultiBossRaidRoleInfo(MultiRaidDungeonType raid, std::int32_t difficulty) {
  OrderedMap<std::int32_t, std::int32_t> roles;
  for (auto& row : OfRaid(Tables().MultiBossRoleList, raid, difficulty)) roles[row->role] = row->descID;
  return roles;
}

std::int32_t GetUnitIDByProfileID(std::int32_t profileImgID) {
  auto row = Tables().ProfileImg.Find(&ProfileImgScript::profileImgID, profileImgID);
  return row ? row->unitID : 2;
}
Ref<RicePotMonsterInfo> TryGetRicepotMonsterInfo(std::int32_t floor) {
  auto* info = indexes.dicRicepotMonsterGroup.Find(floor);
  return info ? *info : nullptr;
}

}  // namespace DataManager
