#pragma once
// The player's shop: what is on sale, what was bought, and the packages that pay out over time.
#include "client.hpp"

struct ShopData : engine::Shared {
  std::map<std::int64_t, Ref<ShopInfo>> dicShopInfo;                  // by ShopUID
  std::map<std::int64_t, Ref<UserPurchaseInfo>> dicUserPurchaseInfo;  // by ShopUID
  std::map<std::int64_t, Ref<ShopInfo>> limitShopInfo;                // the limited packages among them
  std::map<std::int64_t, Ref<ShopInfo>> summerShopInfo;
  std::map<std::int64_t, Ref<PopupShopData>>
      limitPopupShopDic;                             // packages opened for the player, by popupShopUID
  List<Ref<CashPurchaseLocker>> purchaseLockerData;  // bought and not yet claimed
  List<Ref<ShopDayRewardPackageData>> shopDayRewardData;
  List<Ref<ShopLevelRewardPackageData>> shopLevelUpRewardData;
  List<Ref<MonthlyMembershipData>> monthlyMembershipDatas;
  List<Ref<PopupShopData>> limitPopupShopDatas;
  Ref<ServerShopData> shopServerShopData;  // the last answer as it came
  List<Ref<PointPackageData>> pointPackageDatas;

  // Goods. Those on sale are "listed"; a question about others finds nothing.
  Ref<ShopInfo> Listed(std::int64_t shopUID) const;
  Ref<ShopInfo> GetShopInfoByGoodID(int goodsID) const;  // also when it isn't on sale
  Ref<UserPurchaseInfo> TryGetUserPurchaseInfoByUid(std::int64_t shopUID) const;
  std::int64_t CalcCurrentBuyCount(std::int64_t shopUID) const;  // since the last reset
  std::int64_t GetOnceBuyableCount(std::int64_t shopUID) const;  // with one purchase
  // Of the next one; type 0 when it has no price in items.
  Ref<ItemData> GetGoodsCost(std::int64_t shopUID) const;

  void AddShopInfo(const List<Ref<ShopInfo>>& goods);                    // all that is on sale; the first of an id counts
  void AddUserPurchaseInfo(const Ref<UserPurchaseInfo>& purchase);       // in place of the old one

  // Packages that the server opened for the player
  void AddLimitPopupShopInfo(const List<Ref<PopupShopData>>& packages);

  // What pays out over time; each record takes the place of the old one
  void SetShopLockerData(const List<Ref<CashPurchaseLocker>>& lockers);
  void SetShopDayRewardData(const List<Ref<ShopDayRewardPackageData>>& packages);
  void SetShopLevelRewardData(const List<Ref<ShopLevelRewardPackageData>>& packages);
  void SetMonthlyMembershipData(const List<Ref<MonthlyMembershipData>>& memberships);
  Ref<ShopDayRewardPackageData> GetShopDayRewardPackageDataByGoodID(std::int64_t goodsID) const;
  Ref<ShopLevelRewardPackageData> GetShopLevelUpRewardPackageDataByGoodID(std::int64_t goodsID) const;
  Ref<MonthlyMembershipData> GetMonthlyMembershipData(int goodsID) const;
  static int GetMonthlyMembershipRemainDays(const MonthlyMembershipData& membership);
  static bool IsMonthlyMembership(const MonthlyMembershipData& membership) {
    return GetMonthlyMembershipRemainDays(membership) > 0;
  }
};
