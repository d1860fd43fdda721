#pragma once
// The player's shop: what is on sale, what was bought, the packages that the server opens for a player, and those
// that pay out over time.
#include "client.hpp"
#include "core/request_guard.hpp"
#include "tables/ordered_map.hpp"

struct ShopData : engine::Shared {
  using Goods = List<Ref<ShopInfo>>;
  using Packages = List<Ref<PopupShopData>>;

  template <class Record>
  using ById = OrderedMap<std::int64_t, Ref<Record>>;

  ById<ShopInfo> dicShopInfo;                        // by ShopUID
  ById<UserPurchaseInfo> dicUserPurchaseInfo;        // by ShopUID
  ById<ShopInfo> limitShopInfo;                      // the limited packages among them
  ById<ShopInfo> summerShopInfo;
  ById<PopupShopData> limitPopupShopDic;             // packages opened for the player, by popupShopUID
  List<Ref<PointPackageData>> pointPackageDatas;     // and those that his purchase points opened
  List<Ref<CashPurchaseLocker>> purchaseLockerData;  // bought and not yet claimed
  List<Ref<ShopDayRewardPackageData>> shopDayRewardData;
  List<Ref<ShopLevelRewardPackageData>> shopLevelUpRewardData;
  List<Ref<MonthlyMembershipData>> monthlyMembershipDatas;
  Ref<ServerShopData> shopServerShopData;            // the last answer as it came

  void AddShopInfo(const Goods& goods);        // all that is on sale; the first of an id counts
  void AddUserPurchaseInfo(const Ref<UserPurchaseInfo>& purchase);  // in place of the old one

  // Goods. "Listed" are those that are on sale now.
  Goods GetShopList() const;
  Ref<ShopInfo> TryGetShopInfoByUID(std::int64_t shopUID) const;  // a listed one
  Ref<ShopInfo> GetShopInfo(std::int64_t shopUID) const { return Of(dicShopInfo, shopUID); }
  Ref<ShopInfo> GetShopInfoByGoodID(int goodsID) const;
  Goods GetShopListByType(Defines::ShopType type) const;          // listed, as the shop shows them
  int GetShopTabPackageCount(Defines::ShopType type) const { return int(GetShopListByType(type).size()); }
  Goods GetRelayPackageList(int relayID) const;                   // listed; they are sold one after the other
  Goods GetSummerShopInfosByEventID(int summerEventID) const;     // listed

  // A first purchase may be offered apart, at a lower price than the same goods have otherwise.
  static bool IsFirstSalesGoods(const ShopInfo& goods) {
    return goods.shopOpenType == Defines::ShopOpenType::FirstPaymentSales;
  }
  bool IsFirstSales(const ShopInfo& goods) const {
    return IsFirstSalesGoods(goods) && !CalcCurrentBuyCount(goods.ShopUID);
  }
  Ref<ShopInfo> GetOriginFirstSalesGoods(const ShopInfo& goods) const;  // the regular offer
  bool CheckBuyFirstPaymentDoubleItem(std::int64_t shopUID) const;  // whether the first purchase brings twice as much

  // Buying
  Ref<UserPurchaseInfo> TryGetUserPurchaseInfoByUid(std::int64_t shopUID) const {
    return Of(dicUserPurchaseInfo, shopUID);
  }
  std::int64_t CalcCurrentBuyCount(std::int64_t shopUID) const;  // since the last reset
  std::int64_t GetOnceBuyableCount(std::int64_t shopUID) const;  // with one purchase
  Ref<ItemData> GetGoodsCost(std::int64_t shopUID) const;  // of the next one; type 0 when it has no price in items
  // What so many more of them cost together
  static std::int64_t GetCalcGoodsCost(const ShopInfo& goods, const UserPurchaseInfo* purchases, int count);
  // With money in the device's store, else at the server.
  void OnPurchase(std::int64_t shopUID, std::int64_t pointPackage = 0) const;

  // Why goods can't be bought yet
  Define::GoodsOpenError CheckGoodsOpenCondition(const ShopInfo& goods) const;
  bool IsGoodsRemainBuyCount(const ShopInfo& goods) const;
  static bool IsADFreeProductToHide(const ShopInfo* goods);      // an advert is their price, and there are none

  // Packages that the server opened for the player
  void AddLimitPopupShopInfo(const Packages& packages);
  // Keeps them, and gives those that are new.
  List<Ref<PointPackageData>> AddLimitPointPackageInfo(const List<Ref<PointPackageData>>& packages);
  static Packages ConvertPointPackageToPopupShop(const List<Ref<PointPackageData>>& packages);
  Ref<ShopInfo> GetLimitShopInfo(std::int64_t shopUID) const { return Of(limitShopInfo, shopUID); }
  // To be bought now, with their points; those that end first in front.
  List<std::pair<std::int64_t, Ref<PopupShopData>>> GetActiveLimitPopupShopDataDic() const;
  List<Ref<PointPackageData>> GetActivatePointPackgeList() const;  // not bought and not over
  // Each is sold once; purchase points, which are 0 for all others, open the same goods again at each of their steps.
  bool IsPackageSold(std::int64_t shopUID, std::int64_t packagePoint) const;
  Ref<ShopInfo> GetFirstPaymentShopInfo() const;
  bool IsFirstPaymentShopUID(std::int64_t shopUID) const;
  Ref<PopupShopData> GetFirstPaymentPopupShopData() const;       // none once it was bought

  // Packages for a newcomer who has reached a level. The device remembers which were seen.
  static bool CheckIsLevelStarterPackage(const ShopInfo& goods);
  static bool CheckIsStarterPackageTab(Defines::ShopType type, Defines::ShopSubTab tab) {
    return type == Defines::ShopType::Package && tab == Defines::ShopSubTab::StarterPackageGoods;
  }
  static std::string ConvertShopUIDtoKey(std::int64_t shopUID) {
    return fmt::format("levelpackage_shopuid_key_{}", shopUID);
  }
  Goods GetLevelStarterPackageList() const;
  Packages GetActiveLevelStarterPackage(bool containTimeOverInfo) const;  // opened and not bought
  Ref<ShopInfo> GetLevelStarterPackageToActivate() const;        // the one nearest to the player's level
  Goods GetLevelStarterPackageListUnderLevel(std::int64_t level) const;

  // Ask the server to open what the player has earned
  void CheckAndSendPopupShopDataForFirstSummon() const;          // with the units that he just got,
  void CheckAndSendPopupShopDataForFirstAwake(const UnitData& unit) const;  // with a unit's new awakening,
  void CheckAndSendPopupShopDataForFirstPayment() const;
  void CheckAndSendPopupShopDataForPoint() const;                // with his purchase points,
  void CheckAndSendLevelStarterPackage() const;                  // with his level,
  void CheckAndSendLimitPackageThatUserDidntReceive(bool skipLevelPackage) const;  // and all that he missed
  void LimitPackageReceiveOnlyAFK() const;                       // the same, but only on the training field
  void CheckAndSendFirstPurchaseEvent() const;                   // offers the first purchase, once on each device

  // What pays out over time; each record takes the place of the old one
  void SetShopLockerData(const List<Ref<CashPurchaseLocker>>& lockers);
  void SetShopDayRewardData(const List<Ref<ShopDayRewardPackageData>>& packages);
  void SetShopLevelRewardData(const List<Ref<ShopLevelRewardPackageData>>& packages);
  void SetMonthlyMembershipData(const List<Ref<MonthlyMembershipData>>& memberships);
  Ref<ShopDayRewardPackageData> GetShopDayRewardPackageDataByGoodID(std::int64_t goodsID) const;
  Ref<ShopLevelRewardPackageData> GetShopLevelUpRewardPackageDataByGoodID(std::int64_t goodsID) const;
  Ref<MonthlyMembershipData> GetMonthlyMembershipData(int goodsID) const;
  Ref<MonthlyMembershipData> GetMonthlyMembershipData(Defines::MembershipType type) const;
  // The first purchase's offer as long as it stands.
  Ref<ShopInfo> GetMonthlyMembershipShopInfo(Defines::MembershipType type) const;
  static int GetMonthlyMembershipRemainDays(const MonthlyMembershipData& membership);
  static bool IsMonthlyMembership(const MonthlyMembershipData& membership) {
    return GetMonthlyMembershipRemainDays(membership) > 0;
  }
  Task<> GetMembershipRewardsPopup() const;  // shows what they pay today, once other rewards are shown

 private:
  mutable RequestGuard buying_{nullptr};  // one purchase at a time, from wherever it is asked for

  template <class Record>
  static Ref<Record> Of(const ById<Record>& records, std::int64_t id) {
    auto* found = records.Find(id);
    return found ? *found : nullptr;
  }
};
ShopData& Shop();  // the player's
