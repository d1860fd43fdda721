/*
 * Answers whether something in the shop waits for the player, computed anew at each call from the
 * shop data. Only whether a level package was seen is kept on the device, where seeing the
 * packages writes the mark that the check reads.
 */
#include "state/shop/shop_alarms.hpp"

#include <algorithm>

#include "engine/prefs.hpp"
#include "model/lists.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

bool ShopAlarms::HasFreeGoods(const std::function<bool(const ShopInfo&)>& among) {
  return Has(Shop().GetShopList(), [&](auto& goods) {
    return goods.costType == Defines::ShopCostType::Free && among(goods) &&
           Shop().CalcCurrentBuyCount(goods.ShopUID) < goods.buyCount;
  });
}
bool ShopAlarms::HasNewLevelPackage() {
  return Has(Shop().GetActiveLevelStarterPackage(false), [](auto& package) {
    auto key = ShopData::ConvertShopUIDtoKey(package.popupShopUID);
    // A package is new only when its key is stored as 0; a missing key doesn't count.
    return Prefs::Has(key) && Prefs::GetInt(key) == 0;
  });
}
void ShopAlarms::SeeLevelPackages() {
  for (auto& package : Shop().GetActiveLevelStarterPackage(false))
    Prefs::SetInt(ShopData::ConvertShopUIDtoKey(package->popupShopUID), 1);
}

// What the first purchase has paid so far, as long as it has not paid everything.
static Ref<ShopDayRewardPackageData> FirstPurchase() {
  auto goodsID = DataManager::GetConstValue(Defines::ConstDefType::FirstPaymentGoodsID);
  auto goods = Shop().GetShopInfoByGoodID(int(goodsID));
  // The payout record is used only if the purchase count isn't 0.
  auto paid = goods && Shop().CalcCurrentBuyCount(goods->ShopUID) ? Shop().GetShopDayRewardPackageDataByGoodID(goodsID)
                                                                  : nullptr;
  int days = 0;
  // The highest day in the table is the full length; without rows it stays 0 and nothing is
  // returned.
  for (auto& row : DataManager::GetDayRewardPackageByGoodsID(int(goodsID))) days = std::max(days, row->dayCount);
  return paid && paid->rewardCount < days ? paid : nullptr;
}
bool ShopAlarms::FirstPurchasePays() { return bool(FirstPurchase()); }
bool ShopAlarms::HasFirstPurchaseReward() {
  auto paid = FirstPurchase();
  // With 2 rewards taken and 3 due one can be taken; with 3 of 3 none can, though later days may
  // remain.
  return paid && paid->rewardCount < paid->dayRewardCount;
}
