// Purchases.
#include "core/device_manager.hpp"
#include "model/lists.hpp"
#include "model/popups/shop.hpp"
#include "model/results.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/rewards.hpp"
#include "net/game/replies/reply.hpp"
#include "state/attribution.hpp"
#include "state/seasons.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/purchasing.hpp"
#include "state/shop/shop.hpp"
#include "tables/constants.hpp"

using Define::EPOPUP_TYPE, Defines::ItemType;

// Takes the server's answers about the shop: what is on sale, what was bought with the game's own
// money, and what was paid for in the device's store. A handler stores the purchase in Shop(),
// applies the ResultData to the account, fires its event for open screens, and tells the player
// through popups or a push. The helpers that return bool decide whether the caller may go on:
// false ends the answer without a closing message. Order matters in several handlers, because
// listeners read the shared Shop() and ZKUserInfo state as soon as an event fires.
constexpr int GoToLocker = 64473, LastOneBought = 57176, LockerTitle = 64738, ToLocker = 64472, Later = 64471;

namespace {

constexpr int Bought = 18347;                                // "the purchase is done"

// The reward popup of a membership names the goods. False when the catalogue doesn't know them.
bool ShowMembership(const Ref<ResultData>& changes, const Ref<ShopInfoScript>& goods) {
  // Null comes from GoodsOf, when either the shop entry or its script can't be found. The error is
  // shown here, so callers only have to stop on false.
  if (!goods) {
    Managers::Popup().ShowClientError(Errors::E_Client_Unknown);
    return false;
  }
  auto arg = New<PBGetReward>();
  arg->resourceItemDataList = changes->membershipDPReward;
  arg->titleStringID = goods->title;
  arg->descStringID = 70166;
  arg->descString = Managers::String().GetString(goods->title);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, arg);
  return true;
}
// Two lookups in a row: the purchase's ShopUID finds the shop entry, and the entry's goodsID finds
// the script. A miss in the first gives null, so callers must be ready for null; ShowMembership
// checks it for them.
Ref<ShopInfoScript> GoodsOf(const UserPurchaseInfo& purchase) {
  auto goods = Shop().GetShopInfo(purchase.ShopUID);
  return goods ? DataManager::GetShopInfoScript(goods->goodsID) : nullptr;
}

// The posts are turned into plain reward items first, so mail shows in the same way as other
// rewards.
void ShowMail(const List<Ref<PostData>>& posts) {
  ShowRewards(ExtendedHelper::GetRewardItemDataList(posts, ZKUserInfo::GetAccountID()));
}

// Only the types are compared, not counts, and one match among all pairs is enough. With items of
// types A and B and a reward of type B, the answer is true.
bool IsPremiumAttendance(const List<Ref<ItemData>>& items) {
  auto rewards =
      DataManager::GetGoodsRewardListByGoodsID(DataManager::GetConstValue(Defines::ConstDefType::AttendancePremium));
  for (auto& item : items) for (auto& reward : rewards) if (reward->rewardType == item->ItemType) return true;
  return false;
}

// Special goods show what they have brought. False when that is nothing: then nothing else is said, either.
bool ShowGoods(const List<Ref<ItemData>>& items, const Ref<ResultData>& changes) {
  // The same test serves twice: on the bought items, to choose the branch, and on the changes, to
  // leave the special goods themselves out.
  auto special = [](auto& item) { return ExtendedHelper::GetItemType(*item) == ItemType::SpecialGoods; };
  if (std::any_of(items.begin(), items.end(), special)) {
    // The player should see the contents, not the package. If the changes hold the special goods,
    // a currency with count 0 and another with count 500, only the last is shown.
    auto gained = FindAll(changes->changeItems, [&](auto& change) {
      return !special(change.changeData) && change.changeData->ItemCount != 0;
    });
    // BuyShopItemAck stops on this false, so neither new units nor the closing push follow.
    if (gained.empty()) return false;
    ShowRewards(gained);
  } else if (!IsPremiumAttendance(items)) {
    // Ordinary goods are shown just as they were bought. Premium attendance goods get no reward
    // popup but still give true, so the push that follows confirms them.
    ShowRewards(items);
  }
  return true;
}

// Changes may be null here, as CashPurchaseRewardAck also allows for.
void ShowUnitsIfAny(const Ref<ResultData>& changes) {
  if (changes && !changes->changeUnits.empty()) ShowNewUnits(changes);
}

// The goods wait in the locker, and the player may go there at once.
void OfferLocker() {
  auto question = New<PBYesNo>();
  question->strDesc = Managers::String().GetString(GoToLocker);
  question->strName = LockerTitle;
  question->strYesBtn = ToLocker;
  question->strNoBtn = Later;
  // Runs only when the player says yes, perhaps much later, so it looks at the popups open at that
  // moment and not at those open when the question was asked.
  question->subjectYes = [] {
    auto& popups = Managers::Popup();
    // An open shop is told by event to turn to the locker instead of being opened a second time.
    // The limited package popup, if active, is closed as well.
    if (popups.IsPopupActive(EPOPUP_TYPE::PopupShop)) {
      Managers::Purchasing().OnShowLocker.Fire();
      if (popups.IsPopupActive(EPOPUP_TYPE::PopupLimitPackageShop))
        popups.ClosePopupBox(EPOPUP_TYPE::PopupLimitPackageShop);
      return;
    }
    // With no shop open, a new one starts on its locker tab.
    auto shop = New<PBShopData>();
    shop->ShowLockerTab = true;
    popups.ShowPopupBox(EPOPUP_TYPE::PopupShop, shop);
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupYesNo, question);
  WhenOpen(EPOPUP_TYPE::PopupYesNo, [] { ShowPush(Bought, 1); });
}

}  // namespace

// What is on sale -------------------------------------------------------------------------------

// An error is shown, and the goods that came with it count. Without any, those that are known stay.
void GameServerClient::GetShopInfoAck(Errors error, const Ref<ServerShopData>& shopInfo) {
  // The result is kept, not acted on at once, because a failed answer may still carry goods worth
  // using.
  bool failed = Failed(error);
  // This comes before the early return below, so the day is noted even when the answer brings no
  // goods. Without a known day season the old value stays.
  if (auto day = ZKUserInfo::GetSeasonData(Defines::SeasonType::Day))
    Prefs::SetInt(ZKUserInfo::SHOP_TODAY_KEY, day->seasonCount);
  // A missing answer becomes an empty one, so the rest needs no null checks.
  auto info = shopInfo ? shopInfo : New<ServerShopData>();
  // Only failure together with an empty list stops here. A successful answer with no goods goes on
  // and still resets the purchases.
  if (failed && info->shopInfos.empty()) return;
  Shop().AddShopInfo(info->shopInfos);
  // Purchases are rebuilt from nothing, so records the server no longer sends disappear.
  Shop().dicUserPurchaseInfo = {};
  // Null entries are skipped and the first record of a ShopUID wins: of two records with ShopUID
  // 7, the second is ignored.
  for (auto& purchase : info->userPurchaseInfos)
    if (purchase && !Shop().TryGetUserPurchaseInfoByUid(purchase->ShopUID)) Shop().AddUserPurchaseInfo(purchase);
  // Stored before the events below, so their listeners find the new data.
  Shop().shopServerShopData = info;
  Managers::Purchasing().Init(Managers::Device().MartketType(), info);
  if (error == Errors::S_OK) ZKUserInfo::my.OnChangeResult.Fire();  // prices and limits begin anew with a day
  OnGetShopInfoAck.Fire(true);                               // this device always has a store
  ZKUserInfo::my.isCheckSurpriseShopOpen = true;
}

void GameServerClient::GetLimitedRandomShopInfoAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Both are taken before Apply, so the comparison is with what was held until this answer.
  auto held = ZKUserInfo::my.limitedRandomShopInfo, now = changes->limitedRandomShopInfo;
  // True when either side is missing or the week or day differs. Held week 12, day 3 against week
  // 12, day 4 gives true; the same week and day gives false.
  bool turned = !held || !now || held->weeklySeasonCount != now->weeklySeasonCount || held->openDay != now->openDay;
  Apply(changes);
  OnGetLimitedRandomShopInfoAck.Fire(turned);
}

// Bought with the game's own money --------------------------------------------------------------

void GameServerClient::BuyShopItemAck(Errors error, const Ref<UserPurchaseInfo>& purchase,
                                      const List<Ref<ItemData>>& buyItems, const Ref<ResultData>& changes) {
  // Purchase and changes are stored before the event and the popups, so both work on the new
  // state.
  if (Failed(error)) return;
  Shop().AddUserPurchaseInfo(purchase);
  Apply(changes);
  OnBuyShopItemAck.Fire(purchase);
  // Without bought items there is no reward popup, but new units and the push still follow.
  if (!buyItems.empty()) {
    // Membership rewards take precedence over mail: when both came, the mail isn't shown here. In
    // either case the goods themselves are still shown afterwards.
    if (!changes->membershipDPReward.empty()) {
      if (!ShowMembership(changes, GoodsOf(*purchase))) return;
    } else if (!changes->changePost.empty()) {
      ShowMail(changes->changePost);
    }
    if (!ShowGoods(buyItems, changes)) return;
  }
  ShowUnitsIfAny(changes);
  ShowPush(Bought, 1);
}
// Buying several at once shows no reward popup; the list of items goes unused. It fires the same
// event as a single purchase, so listeners can't tell the two apart by it.
void GameServerClient::BuyShopItemsAck(Errors error, const Ref<UserPurchaseInfo>& purchase, const List<Ref<ItemData>>&,
                                       const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Shop().AddUserPurchaseInfo(purchase);
  Apply(changes);
  OnBuyShopItemAck.Fire(purchase);
  ShowUnitsIfAny(changes);
  ShowPush(Bought, 1);
}
// The rewards come from the changes and are shown before those are applied; the event waits until
// the purchase is stored.
void GameServerClient::FreeBuyShopAck(Errors error, std::int64_t, const Ref<UserPurchaseInfo>& purchase,
                                      const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  if (!ItemsOf(changes).empty()) ShowRewards(ItemsOf(changes));
  Shop().AddUserPurchaseInfo(purchase);
  Apply(changes);
  OnFreeBuyShopAck.Fire();
}

void GameServerClient::BuyLimitedRandomShopItemAck(Errors error, const Ref<ResultData>& changes) {
  bool told = error == Errors::E_BuyLimitedRandomShopItem_BuySuccess;  // it went through, with a notice
  // The test for the notice comes first, so Failed is never asked about that code and the purchase
  // is carried through. Other errors reach listeners through the error event.
  if (!told && Failed(error)) return OnBuyLimitedRandomShopItemAck_Errors.Fire(error);
  if (!ItemsOf(changes).empty()) ShowRewards(ItemsOf(changes));
  if (told) ShowPush(LastOneBought, 2, PushState::DOWN);
  Apply(changes);
  OnBuyLimitedRandomShopItemAck.Fire();
}

// Two events go out for one answer: the first carries the items found in the changes, the second
// the server's own reward list along with the changes. Both come after Apply.
void GameServerClient::AdvertisingRewardAck(Errors error, const List<Ref<ItemData>>& rewardData,
                                            const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnAdvertisingRewardAck.Fire(ItemsOf(changes));
  OnAdvertisingRewardAckPair.Fire(rewardData, changes);
}

// Bought in the device's store ------------------------------------------------------------------

void GameServerClient::CheckCashPurchaseAck(Errors error, const Text& productID, const Ref<PointData>& pointData) {
  // Taken even when the check fails; without new data the held points stay.
  if (pointData) ZKUserInfo::my.pointData = pointData;
  if (error == Errors::S_OK) return OnCheckCashPurchaseAck.Fire(productID);
  // For this code collecting is started first, and the error is then handled like any other.
  if (error == Errors::E_CheckCashPurchase_NotReward) Managers::Purchasing().CollectPaid();
  Failed(error);
}

void GameServerClient::CashPurchaseRewardAck(Errors error, const List<Ref<CashPurchaseResult>>& buyResult,
                                             const List<Ref<UserPurchaseInfo>>& purchases,
                                             const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  for (auto& purchase : purchases) Shop().AddUserPurchaseInfo(purchase);
  Apply(changes);
  // Counted once for each successful answer, not for each purchase: three purchases delivered
  // together make one event.
  ZKAdjust::TrackEvent(Define::AdjustEventType::Purchase_Unique);
  OnCashPurchaseRewardAck.Fire(NewShopBuyData(purchases, changes));
  // The first result alone decides for the whole answer. OfferLocker arranges its own push, so
  // none is sent here.
  if (!buyResult.empty() && buyResult[0]->immediateReward == Defines::ImmediateCashShopType::Locker) {
    OfferLocker();
  } else if (!buyResult.empty() && changes && !changes->membershipDPReward.empty()) {
    Ref<ShopInfoScript> goods;
    // Takes the first purchase whose goods can be found. If the first gives null and the second is
    // known, the second names the popup.
    for (auto& purchase : purchases) if (!goods) goods = GoodsOf(*purchase);
    // Unknown goods end the answer here, so new units and the point popup check are skipped too.
    if (!ShowMembership(changes, goods)) return;
  } else {
    ShowPush(Bought, 1);
  }
  ShowUnitsIfAny(changes);
  Shop().CheckAndSendPopupShopDataForPoint();
}

void GameServerClient::RewardCashPurchaseLockerAck(
    Errors error, const Ref<CashPurchaseLocker>&, const List<Ref<ItemData>>& buyItems, const Ref<ResultData>& changes) {
  // The locker records aren't read by the handler for all of them, so an empty list will do.
  RewardCashPurchaseLockerAllAck(error, {}, buyItems, changes);
}
// Serves one collected locker entry as well as many. Rewards are shown before the changes are
// applied, and the event comes last.
void GameServerClient::RewardCashPurchaseLockerAllAck(Errors error, const List<Ref<CashPurchaseLocker>>&,
                                                      const List<Ref<ItemData>>& buyItems,
                                                      const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ShowRewards(buyItems);
  Apply(changes);
  OnRewardCashPurchaseLockerAck.Fire();
}

void GameServerClient::GetRandomShopDataAck(Errors, const Ref<RandomShopData>&) { NotHandled("GetRandomShopDataAck"); }
void GameServerClient::BuyRandomShopItemAck(Errors, const Ref<ResultData>&) { NotHandled("BuyRandomShopItemAck"); }
