#pragma once
// The player's shop: what is on sale, what was bought, and the packages that pay out over time.
#include "client.hpp"

struct ShopData : engine::Shared {
  std::map<std::int64_t, Ref<ShopInfo>> dicShopInfo;                  // by ShopUID
  std::map<std::int64_t, Ref<UserPurchaseInfo>> dicUserPurchaseInfo;  // by ShopUID
  std::map<std::int64_t, Ref<ShopInfo>> limitShopInfo;                // the limited packages among them
  std::map<std::int64_t, Ref<ShopInfo>> summerShopInfo;
  std::map<std::int64_t, Ref<PopupShopData>> limitPopupShopDic;       // packages opened for the player, by popupShopUID
  List<Ref<CashPurchaseLocker>> purchaseLockerData;                   // bought and not yet claimed
  List<Ref<ShopDayRewardPackageData>> shopDayRewardData;
  List<Ref<ShopLevelRewardPackageData>> shopLevelUpRewardData;
  List<Ref<MonthlyMembershipData>> monthlyMembershipDatas;
  List<Ref<PopupShopData>> limitPopupShopDatas;
  Ref<ServerShopData> shopServerShopData;                             // the last answer as it came
  List<Ref<PointPackageData>> pointPackageDatas;
};
