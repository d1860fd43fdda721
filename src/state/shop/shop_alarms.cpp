#include "state/shop/shop_alarms.hpp"

#include <algorithm>

#include "engine/prefs.hpp"
#include "model/lists.hpp"
#include "model/rules/times.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

static ShopData& Shop() { return *ZKUserInfo::my.shopData; }

bool ShopAlarms::HasFreeGoods(const std::function<bool(const ShopInfo&)>& among) {
  return Has(Shop().GetShopList(), [&](auto& goods) {
    return goods.costType == Defines::ShopCostType::Free && among(goods) && Shop().CalcCurrentBuyCount(goods.ShopUID) < goods.buyCount;
  });
}
bool ShopAlarms::HasNewLevelPackage() {
  return Has(Shop().GetActiveLevelStarterPackage(false), [](auto& package) {
    auto key = ShopData::ConvertShopUIDtoKey(package.popupShopUID);
    return Prefs::Has(key) && Prefs::GetInt(key) == 0;
  });
}
void ShopAlarms::SeeLevelPackages() {
  for (auto& package : Shop().GetActiveLevelStarterPackage(false)) Prefs::SetInt(ShopData::ConvertShopUIDtoKey(package->popupShopUID), 1);
}
bool ShopAlarms::HasFirstPurchaseReward() {
  auto goodsID = DataManager::GetConstValue(Defines::ConstDefType::FirstPaymentGoodsID);
  auto goods = Shop().GetShopInfoByGoodID(int(goodsID));
  auto bought = goods ? Shop().TryGetUserPurchaseInfoByUid(goods->ShopUID) : nullptr;
  auto paid = Shop().GetShopDayRewardPackageDataByGoodID(goodsID);
  if (!bought || !ExtendedHelper::GetBuyCount(*bought) || !paid) return false;
  int days = 0;
  for (auto& row : DataManager::GetDayRewardPackageByGoodsID(int(goodsID))) days = std::max(days, row->dayCount);
  return paid->rewardCount < days && paid->rewardCount < paid->dayRewardCount;
}
