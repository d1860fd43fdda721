/*
 * Takes a cash purchase from the click to the reward. The server permits it and names the product,
 * the store takes the money, and the server is then asked for the reward before the purchase is
 * finished in the store. Start, collection and a new purchase all end in the same delivery, which
 * handles whatever the store still lists as unfinished. The reward popup comes separately, through
 * an event of the server.
 */
#include "state/shop/purchasing.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/screen_covers.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/rewards.hpp"
#include "model/rules/times.hpp"
#include "state/attribution.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

constexpr int StoreClosed = 29056, PurchaseCancelled = 26182, ShopTitle = 23836, Thanks = 18347;

// The store -------------------------------------------------------------------------------------

void IAPManager::Init(MarketType market, const Ref<ServerShopData>& shop) {
  market_ = market;
  // Built anew with each answer about the shop, so goods that are gone leave no product behind.
  productIDs_.clear();
  for (auto& product : shop->goodsProductSets) {
    Text id;
    if (!product || !product->isEnable || !ExtendedHelper::GetProductID(*product, id, market)) continue;
    if (auto goods =
            Find(shop->shopInfos, &ShopInfo::costType, ShopCostType::Cash, &ShopInfo::costID, product->buyCashCodeID))
      productIDs_[goods->ShopUID] = id;
  }
  // Init runs repeatedly; ending the old subscription first keeps one handler, so a reward isn't
  // shown twice.
  rewarded_.End();
  rewarded_ = Managers::Server().Events().OnCashPurchaseRewardAck.Subscribe(
      [this](const Ref<ShopBuyData>& bought) { OnReward(*bought); });
  Start(Open());
}

Task<> IAPManager::Open() {
  auto products = co_await store_.Products();
  // An empty or failed answer leaves the products of an earlier one in place. The player is told
  // only if there are none at all and the shop has goods for cash.
  if (products && !products->empty()) products_ = std::move(*products);
  else if (!IsInitialized() && !productIDs_.empty()) {
    auto box = New<PBConfirm>();
    box->strTitleID = ShopTitle;
    box->strDesc =
        Managers::String().GetString(StoreClosed) + (products ? "NoProductsAvailable" : "PurchasingUnavailable");
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, box);
    co_return;
  }
  auto account = ZKUserInfo::GetAccountID();
  // Purchases that were paid but not finished, for example because the game closed in between, are
  // delivered here.
  if (auto paid = co_await store_.Unfinished(account); !paid.empty()) co_await Deliver(account, std::move(paid));
}

const StoreProduct* IAPManager::Product(const std::string& id) const {
  auto found = std::ranges::find(products_, id, &StoreProduct::id);
  return found == products_.end() ? nullptr : &*found;
}

std::string IAPManager::GetProductLocalizedPriceString(std::int64_t shopUID) const {
  auto id = productIDs_.find(shopUID);
  auto* product = id == productIDs_.end() ? nullptr : Product(id->second);
  if (!product || product->price.empty()) return "Unknown";
  // For these two markets the won sign is put in front, so a price of 1,200 becomes ₩1,200; others
  // are shown as the store gives them.
  bool onlyDigits = market_ == MarketType::ONESTORE || market_ == MarketType::GALAXYSTORE;
  return (onlyDigits ? "₩" : "") + product->price;
}

// A purchase ------------------------------------------------------------------------------------

void IAPManager::OnCheckPurchase(std::int64_t shopUID, std::int64_t packagePoint) {
  // Further clicks are ignored while the token of a running purchase is alive.
  if (underWay_.expired()) Start(Purchase(shopUID, packagePoint));
}

Task<> IAPManager::Purchase(std::int64_t shopUID, std::int64_t packagePoint) {
  // The coroutine owns the token and the member only watches it, so each way out, also a refusal
  // by the server, frees the next purchase without a reset.
  auto underWay = std::make_shared<char>();
  underWay_ = underWay;
  WaitSign sign;
  auto permitted = co_await Managers::Server().Send(CheckCashPurchaseReq(market_, shopUID, packagePoint));
  if (permitted == Errors::S_OK) co_await Pay(permitted->productID);
}

Task<> IAPManager::Pay(std::string productID) {
  // Read before the first wait, as the player may have changed by the time the store answers;
  // Deliver compares it.
  auto account = ZKUserInfo::GetAccountID();
  auto failure =
      IsInitialized() ? co_await store_.Buy(productID, account) : PurchaseFailureReason::PurchasingUnavailable;
  // Asked after a failure too, since the list and not the answer decides whether money was taken.
  auto paid = co_await store_.Unfinished(account);
  // When the store lists it as paid, only its answer was lost.
  if (std::ranges::find(paid, productID, &StorePurchase::productID) != paid.end()) failure.reset();
  // The whole list is handed on, so older unfinished purchases are delivered along with this one.
  if (!failure) co_return co_await Deliver(account, std::move(paid));
  if (failure == PurchaseFailureReason::UserCancelled) ShowPush(PurchaseCancelled, PushState::NORMAL);
  else ShowPush(std::string(EnumNames(*failure).at(std::size_t(*failure))));
}

void IAPManager::CollectPaid() {
  // The manager and the account are parameters, not captures: a coroutine keeps its parameters in
  // its frame, while captures would be gone with the temporary lambda at its first suspension.
  Start([](IAPManager* self, std::int64_t account) -> Task<> {
    co_await self->Deliver(account, co_await self->store_.Unfinished(account));
  }(this, ZKUserInfo::GetAccountID()));
}

// The store may forget a purchase only when the server has given the goods, and gives them to who has paid.
Task<> IAPManager::Deliver(std::int64_t account, std::vector<StorePurchase> paid) {
  // After a change of account nothing is requested or finished, so the purchases stay listed for
  // the one who paid.
  if (account != ZKUserInfo::GetAccountID()) co_return;
  auto answer = co_await Managers::Server().Send(CashPurchaseRewardReq(market_));
  // Without a confirmation the purchases remain unfinished, and the next Open, Pay or CollectPaid
  // finds them again.
  if (answer != Errors::S_OK) co_return;
  if (answer->userPurchaseInfos.empty()) Name(paid);       // he has the goods, but never read of them
  for (auto& purchase : paid) {
    // Revenue needs the store's currency and amount, so it is skipped for a product that isn't
    // loaded; the purchase is finished either way.
    if (auto* product = Product(purchase.productID))
      ZKAdjust::Revenue(product->currency, product->amount, purchase.transaction);
    store_.Finish(account, purchase);
  }
}

void IAPManager::Name(const std::vector<StorePurchase>& paid) const {
  std::string names;
  for (auto& [shopUID, product] : productIDs_) {
    auto goods = ZKUserInfo::my.shopData->GetShopInfo(shopUID);
    auto row = goods ? DataManager::GetShopInfoScript(goods->goodsID) : nullptr;
    if (row && std::ranges::count(paid, product, &StorePurchase::productID))
      names += "\n" + Managers::String().GetString(row->title);
  }
  if (names.empty()) return;
  auto box = New<PBConfirm>();
  box->strTitleID = ShopTitle;
  box->strDesc = Managers::String().GetString(Thanks) + names;
  if (ZKUserInfo::my.FirstMain) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, box);
  else Managers::Popup().ReservationPopup(EPOPUP_TYPE::PopupConfirm, box);  // it came with the sign-in
}

void IAPManager::OnReward(const ShopBuyData& bought) {
  for (auto& purchase : bought.UserPurchaseInfos)          // memberships show what they bring by themselves
    if (auto goods = ZKUserInfo::my.shopData->GetShopInfo(purchase->ShopUID);
        goods && Tables().MonthlyMembershipPk.Find(&MonthlyMembershipPkScript::goodsID, goods->goodsID))
      return;
  auto reward = New<PBGetReward>();
  if (!bought.ChangeItems.empty()) {
    // One item of type SpecialGoods among the changes is enough to show no popup.
    if (Has(bought.ChangeItems, [](auto& change) {
          return ExtendedHelper::GetItemType(change.changeData->ItemType) == ItemType::SpecialGoods;
        }))
      return;
    reward->resourceList = bought.ChangeItems;
  } else if (!bought.ChangePosts.empty()) {
    // Posts are looked at only when no items changed directly.
    reward->resourceItemDataList =
        ExtendedHelper::GetRewardItemDataList(bought.ChangePosts, ZKUserInfo::GetAccountID());
  } else return;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, reward);
}
