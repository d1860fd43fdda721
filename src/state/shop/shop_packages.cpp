// Packages that the server opens for one player for a time, when the client tells it that he has earned them.
#include "core/game_connection.hpp"
#include "model/lists.hpp"
#include "model/popups/shop.hpp"
#include "model/rules/times.hpp"
#include "state/local_data.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/units/levels.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using Define::GoodsOpenError;
using ZKUserInfo::my;

namespace {

Ref<PopupShopScript> RowOf(std::int64_t goodsID) {
  return Tables().PopupShop.Find(&PopupShopScript::goodsID, int(goodsID));
}

// The goods of the tables' packages of one kind that weren't opened yet.
template <class Wanted>
List<std::int64_t> NotOpened(const ShopData& shop, const List<Ref<PopupShopScript>>& rows, Wanted wanted) {
  List<std::int64_t> uids;
  // Each row adds at most one UID. The search for a row ends at the first limited goods with its
  // goodsID, even when those were opened already or are not wanted.
  for (auto& row : rows)
    for (auto& [uid, goods] : shop.limitShopInfo)
      if (goods->goodsID == row->goodsID) {
        if (!shop.limitPopupShopDic.Find(uid) && wanted(*row, *goods)) uids.push_back(uid);
        break;
      }
  return uids;
}
// An empty list must not go out from here, because an empty OpenPopupshopReq has a use of its own:
// CheckAndSendPopupShopDataForPoint sends one to let the server choose.
void OpenIfAny(const List<std::int64_t>& uids) { if (!uids.empty()) Managers::Server().Send(OpenPopupshopReq(uids)); }

bool IsFirstPayment(const ShopInfo& goods) { return goods.shopOpenType == ShopOpenType::FirstPayment; }

}  // namespace

// What was opened -------------------------------------------------------------------------------

void ShopData::AddLimitPopupShopInfo(const Packages& packages) {
  // A package that comes again overwrites the entry with its UID. The key is the package's own
  // popupShopUID, which lets the level code look up goods by either of the two.
  for (auto& package : packages)
    if (package) limitPopupShopDic[package->popupShopUID] = package;
}
// Returns the packages whose packagePoint was not known before, so the comparison has to run
// before the list is overwritten. With 100 and 200 known and 200 and 300 arriving, it returns 300
// and keeps 200 and 300. An empty list changes nothing.
List<Ref<PointPackageData>> ShopData::AddLimitPointPackageInfo(const List<Ref<PointPackageData>>& packages) {
  auto added = FindAll(
      packages, [&](auto& one) { return !Has(pointPackageDatas, &PointPackageData::packagePoint, one.packagePoint); });
  if (!packages.empty()) pointPackageDatas = packages;
  return added;
}
// The result has the same length and order as the input, and GetActiveLimitPopupShopDataDic pairs
// the two lists by position. Skipping an entry here would give later packages the wrong points.
ShopData::Packages ShopData::ConvertPointPackageToPopupShop(const List<Ref<PointPackageData>>& packages) {
  auto converted = Packages::Empty();
  for (auto& package : packages) {
    auto one = New<PopupShopData>();
    one->accountID = package->accountID;
    one->popupShopUID = package->shopUID;
    one->goodsID = package->goodsID;
    one->endTime = package->endTime;
    converted.push_back(one);
  }
  return converted;
}
List<Ref<PointPackageData>> ShopData::GetActivatePointPackgeList() const {
  return FindAll(pointPackageDatas,
                 [](auto& one) { return one.purchase != PurchaseState::PURCHASED && one.endTime >= Clock::Utc(); });
}
// A nonzero packagePoint means a point package, which counts as sold as soon as it is no longer
// active, so also when its time ran out. With 0 the purchases of the UID decide.
bool ShopData::IsPackageSold(std::int64_t shopUID, std::int64_t packagePoint) const {
  return packagePoint ? !Has(GetActivatePointPackgeList(), &PointPackageData::packagePoint, packagePoint)
                      : CalcCurrentBuyCount(shopUID) != 0;
}

// The first value of each pair is 0 for an ordinary package and the packagePoint for a point
// package, the same convention that IsPackageSold takes. The package that ends soonest comes
// first; at equal end times the stable sort keeps ordinary ones ahead of point packages.
List<std::pair<std::int64_t, Ref<PopupShopData>>> ShopData::GetActiveLimitPopupShopDataDic() const {
  List<std::pair<std::int64_t, Ref<PopupShopData>>> active;
  for (auto& [uid, package] : limitPopupShopDic) {
    auto goods = GetLimitShopInfo(uid);
    // A package is listed only if its goods are known, its time is running, it was not bought yet
    // and the tables have a row of subtype PopupPackage for it.
    if (goods && ExtendedHelper::CheckOpenTime(*package) && !CalcCurrentBuyCount(uid) &&
        Tables().PopupShop.Find(&PopupShopScript::goodsID, goods->goodsID,
                                [](auto& row) { return row.popupShopSubType == int(PopupShopSubType::PopupPackage); }))
      active.push_back({0, package});
  }
  auto points = GetActivatePointPackgeList();
  auto packages = ConvertPointPackageToPopupShop(points);
  for (std::size_t i = 0; i < points.size(); ++i) active.push_back({points[i]->packagePoint, packages[i]});
  std::ranges::stable_sort(active, {}, [](auto& one) { return one.second->endTime; });
  return active;
}

// The first payment -----------------------------------------------------------------------------

Ref<ShopInfo> ShopData::GetFirstPaymentShopInfo() const {
  for (auto& [uid, goods] : limitShopInfo)
    if (IsFirstPayment(*goods)) return goods;
  return {};
}
bool ShopData::IsFirstPaymentShopUID(std::int64_t shopUID) const {
  auto goods = GetLimitShopInfo(shopUID);
  return goods && IsFirstPayment(*goods);
}
Ref<PopupShopData> ShopData::GetFirstPaymentPopupShopData() const {
  for (auto& [uid, goods] : limitShopInfo) {
    if (!IsFirstPayment(*goods) || !ExtendedHelper::CheckOpenTime(*goods)) continue;
    // A missing purchase record and one with a count of 0 both mean not bought. The first goods
    // that pass settle the answer, whether or not their package was opened.
    auto purchases = TryGetUserPurchaseInfoByUid(uid);
    if (!purchases || purchases->buyCount == 0) return Of(limitPopupShopDic, uid);
  }
  return {};
}
void ShopData::CheckAndSendPopupShopDataForFirstPayment() const {
  auto goods = GetFirstPaymentShopInfo();
  // Goods whose package is already in limitPopupShopDic are not asked for again.
  if (goods && !limitPopupShopDic.Find(goods->ShopUID)) OpenIfAny({goods->ShopUID});
}

void ShopData::CheckAndSendFirstPurchaseEvent() const {
  if (LocalData::Get(LocalData::KeyType::FirstPaymentSpecial_Once)) return;
  // The flag is set before the goods are looked up, so the offer gets one try, whether or not a
  // popup comes of it.
  LocalData::Set(LocalData::KeyType::FirstPaymentSpecial_Once, true);
  auto goods = GetShopInfoByGoodID(DataManager::GetConstValue(ConstDefType::FirstPaymentGoodsID));
  // Here a purchase record is enough to hold the offer back, whatever count it has.
  if (!goods || TryGetUserPurchaseInfoByUid(goods->ShopUID)) return;
  auto offer = New<PBFirstPurchaseEvent>();
  offer->shopInfo = goods;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupFirstPurchaseEvent, offer);
}

// Units -----------------------------------------------------------------------------------------

void ShopData::CheckAndSendPopupShopDataForFirstSummon() const {
  // The list of new units is emptied in the same step that tests it, so one batch of units leads
  // to one check and later calls return until new ones arrive.
  if (std::exchange(my.newUnitList, {}).empty()) return;
  // The condition looks at all units that the player owns, not just at the new ones, which only
  // set off the check.
  OpenIfAny(NotOpened(*this, Tables().PopupShop.All(&PopupShopScript::shopOpenType, ShopOpenType::FirstSummonUnit),
                      [&](auto&, auto& goods) { return CheckGoodsOpenCondition(goods) == GoodsOpenError::None; }));
}
void ShopData::CheckAndSendPopupShopDataForFirstAwake(const UnitData& unit) const {
  if (DataManager::IsZub(unit.UnitID) || DataManager::GetUnitRarity(unit.UnitID) != ItemRarity::Legend) return;
  // A unit awakened to 3 asks for all rows with values up to 3 that were not opened yet, so a
  // skipped step is made up for.
  OpenIfAny(NotOpened(*this, Tables().PopupShop.All(&PopupShopScript::shopOpenType, ShopOpenType::FirstAwakeUnit),
                      [&](auto& row, auto&) { return unit.awake >= row.shopOpenVal; }));
}

// Purchase points -------------------------------------------------------------------------------

void ShopData::CheckAndSendPopupShopDataForPoint() const {
  // The packages listed in the tables go first. If any of them can be opened, only those are sent,
  // and the repeating point packages wait for a later call.
  auto opened = NotOpened(*this, DataManager::GetPointPopupShopInfoList(), [&](auto& row, auto& goods) {
    return row.shopOpenType != ShopOpenType::Lock && CheckGoodsOpenCondition(goods) == GoodsOpenError::None;
  });
  if (!opened.empty()) return OpenIfAny(opened);

  // From a first sum on, each further one opens a package, which the server chooses.
  auto steps = DataManager::GetPointPackageConditionByIndex(1);
  // Without a condition row or point data, or below the starting sum, there is nothing to ask for.
  if (!steps || !my.pointData || my.pointData->totalPoint < steps->startPoint) return;
  if (auto active = GetActivatePointPackgeList(); !active.empty()) {
    std::int64_t top = -1;
    for (auto& package : active) top = std::max(top, package->packagePoint);
    // The next package is due one repeatPoint above the highest active one. With a start of 1000,
    // a repeat of 500 and an active package at 1500, the request goes out from 2000 on. With none
    // active, reaching the start is enough.
    if (top < 0 || my.pointData->totalPoint < top + steps->repeatPoint) return;
  }
  // Sent directly, because OpenIfAny would drop an empty list.
  Managers::Server().Send(OpenPopupshopReq(List<std::int64_t>::Empty()));
}

// Levels ----------------------------------------------------------------------------------------

bool ShopData::CheckIsLevelStarterPackage(const ShopInfo& goods) {
  // Goods with a level of 0 are left out, which lets GetLevelStarterPackageToActivate use 0 for
  // "no level found yet".
  return CheckIsStarterPackageTab(goods.shopType, ShopSubTab(goods.subTab)) &&
         goods.shopOpenType == ShopOpenType::Level && goods.shopOpenVal != 0;
}
ShopData::Goods ShopData::GetLevelStarterPackageList() const {
  return FindAll(GetShopList(), [](auto& goods) { return CheckIsLevelStarterPackage(goods); });
}
// With containTimeOverInfo, packages whose time ran out are listed too. Both callers below need
// that, or they would ask the server again for a package that has already come and gone. Bought
// packages are left out either way.
ShopData::Packages ShopData::GetActiveLevelStarterPackage(bool containTimeOverInfo) const {
  auto active = Packages::Empty();
  for (auto& [uid, package] : limitPopupShopDic) {
    auto goods = GetShopInfo(uid);
    if (goods && (containTimeOverInfo || ExtendedHelper::CheckOpenTime(*package)) && !CalcCurrentBuyCount(uid) &&
        CheckIsLevelStarterPackage(*goods))
      active.push_back(package);
  }
  return active;
}

// Picks the highest package that the player's level reaches and that was neither opened nor
// bought. At level 35, with packages for 10, 20, 30 and 40 and the one for 20 opened, 10 lies
// below the lowest opened, 20 is there already and 40 is too high, so 30 is chosen. Though const,
// the call writes to Prefs and fires an event.
Ref<ShopInfo> ShopData::GetLevelStarterPackageToActivate() const {
  auto packages = GetLevelStarterPackageList();
  if (packages.empty()) return {};
  auto active = GetActiveLevelStarterPackage(true);
  std::int64_t lowest = 0;  // of those that were opened; no package below it comes any more
  for (auto& package : active) {
    // The goods need no null check, since GetActiveLevelStarterPackage lists only packages whose
    // goods it found.
    auto level = GetShopInfo(package->popupShopUID)->shopOpenVal;
    lowest = lowest ? std::min(lowest, level) : level;
  }
  Ref<ShopInfo> nearest;
  for (auto& goods : packages) {
    // A key is created with 1 when the goods are first seen and an existing value is kept. This
    // stands before the filter so that all level packages get a key, not only those that can be
    // chosen.
    if (auto key = ConvertShopUIDtoKey(goods->ShopUID); !Prefs::Has(key)) Prefs::SetInt(key, 1);
    if (goods->shopOpenVal > ZKUserInfo::GetUserLevel() || goods->shopOpenVal < lowest ||
        CalcCurrentBuyCount(goods->ShopUID) || Has(active, &PopupShopData::popupShopUID, goods->ShopUID))
      continue;
    if (!nearest || goods->shopOpenVal > nearest->shopOpenVal) nearest = goods;
  }
  // Listeners run before the chosen goods' key is set to 0, so they still see its earlier value.
  my.OnCheckLevelPackage.Fire();
  if (nearest) Prefs::SetInt(ConvertShopUIDtoKey(nearest->ShopUID), 0);
  return nearest;
}
// The comparison is strict, so the target that CheckAndSendLevelStarterPackage puts first in its
// request is not added a second time.
ShopData::Goods ShopData::GetLevelStarterPackageListUnderLevel(std::int64_t level) const {
  auto active = GetActiveLevelStarterPackage(true);
  return FindAll(GetLevelStarterPackageList(), [&](auto& goods) {
    return goods.shopOpenVal < level && !CalcCurrentBuyCount(goods.ShopUID) &&
           !Has(active, &PopupShopData::popupShopUID, goods.ShopUID);
  });
}
void ShopData::CheckAndSendLevelStarterPackage() const {
  auto target = GetLevelStarterPackageToActivate();
  if (!target) return;
  List<std::int64_t> uids{target->ShopUID};
  for (auto& goods : GetLevelStarterPackageListUnderLevel(target->shopOpenVal)) uids.push_back(goods->ShopUID);
  Managers::Server().Send(OpenStarterPackageReq(uids));
}

// All that the player missed --------------------------------------------------------------------

// Some packages form a ladder: the dearer step is offered once the one before it was bought, and each step once.
static List<std::int64_t> Missed(const ShopData& shop) {
  // Holds the goodsTypeIndex values that are taken, first by packages already opened and later by
  // those chosen in this pass.
  std::set<int> offered;
  std::set<std::pair<ShopOpenType, int>> bought;
  for (auto& [uid, package] : shop.limitPopupShopDic) {
    auto row = RowOf(package->goodsID);
    if (!row) continue;
    // An index of 0 is not recorded, so an opened package without an index does not block others
    // without one.
    if (row->goodsTypeIndex) offered.insert(row->goodsTypeIndex);
    // The open type belongs to the key, so a purchase in one ladder does not unlock a step in
    // another that uses the same index.
    if (shop.CalcCurrentBuyCount(uid) > 0) bought.insert({row->shopOpenType, row->goodsTypeIndex});
  }
  List<std::int64_t> missed;
  for (auto& [uid, goods] : shop.limitShopInfo) {
    if (shop.limitPopupShopDic.Find(uid) || shop.CheckGoodsOpenCondition(*goods) != GoodsOpenError::None) continue;
    auto row = RowOf(goods->goodsID);
    if (!row || offered.contains(row->goodsTypeIndex) || goods->shopOpenType == ShopOpenType::Lock) continue;
    // CheckGoodsOpenCondition lets the type Point through, so the sum is compared here. Missing
    // point data counts as not enough.
    if (goods->shopOpenType == ShopOpenType::Point && (!my.pointData || my.pointData->totalPoint < goods->shopOpenVal))
      continue;
    using enum Define::PopupShopPriceTier;
    if (auto tier = Define::PopupShopPriceTier(row->priceTier); tier != NoneTierPrice) {
      bool next = bought.contains({goods->shopOpenType, row->goodsTypeIndex - 1});
      // If the step before was bought, only tiers above the low one fit; otherwise only the low
      // tier does. With index 4 bought, index 5 is offered at a higher tier and its low tier is
      // skipped. This relies on the order of the tier values.
      if (next ? tier <= LowTierPrice : tier != LowTierPrice) continue;
      // Marks the step as taken, so that other goods with the same index are not added in this
      // pass.
      offered.insert(row->goodsTypeIndex);
    }
    missed.push_back(uid);
  }
  return missed;
}

void ShopData::CheckAndSendLimitPackageThatUserDidntReceive(bool skipLevelPackage) const {
  // The lambda captures nothing and gets its values as parameters, because a coroutine copies
  // parameters into its frame while captures would be gone with the temporary lambda. The Ref
  // keeps the shop alive across the wait.
  Start([](Ref<const ShopData> shop, bool skipLevelPackage) -> Task<> {
    auto missed = Missed(*shop);
    // The level packages wait for the answer to this request, and an error ends the whole run.
    // With nothing missed, no request is sent and the level packages follow at once.
    if (!missed.empty() && co_await Managers::Server().Send(OpenPopupshopReq(missed)) != Errors::S_OK) co_return;
    if (!skipLevelPackage) shop->CheckAndSendLevelStarterPackage();
  }(Ref<const ShopData>(this), skipLevelPackage));
}
void ShopData::LimitPackageReceiveOnlyAFK() const {
  if (Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene)
    CheckAndSendLimitPackageThatUserDidntReceive(false);
}
