// The shop: what is sold for the game's own money and for real money, and packages that are opened for one player.
#include "answers.hpp"
#include "model/json.hpp"
#include "model/rules/times.hpp"
#include "state/shop/goods.hpp"

namespace sample {

using namespace Defines;

// What shop.json lists, and every other row of the table in the game's own shop.
Ref<ServerShopData> ReadShop(const std::string& text) {
  // Listed goods go first and win: a table row whose goodsID is already there is passed over, also
  // when an earlier row brought it in.
  auto shop = FromJson<ServerShopData>(text);
  for (auto& row : Tables().ShopInfo) {
    if (Has(shop->shopInfos, &ShopInfo::goodsID, row->goodsID)) continue;
    auto goods = New<ShopInfo>();
    // One number serves as all four, so a purchase by ShopUID leads straight back to the table row
    // and its cost.
    goods->ShopUID = goods->ShopIndex = goods->goodsID = goods->costID = row->goodsID;
    goods->shopType = ShopType::InGame;
    // Goods with a row in the cost table are paid for with game items; the rest are free.
    goods->costType = Has(Tables().GoodsInGameCost.Rows(), &GoodsInGameCostScript::buyIngameCodeID, row->goodsID) ? ShopCostType::GameItem
                                                                                                                 : ShopCostType::Free;
    shop->shopInfos.push_back(goods);
  }
  // This covers the listed goods too, so dates given in the file have no effect.
  for (auto& goods : shop->shopInfos) {
    goods->startTime = DateTime::Of(2024, 1, 1);
    goods->endTime = DateTime::Of(2099, 1, 1);
  }
  return shop;
}

namespace {

// Null when nothing is sold under that number; callers check before they use it.
Ref<ShopInfo> Goods(Visit& visit, std::int64_t uid) { return Find(visit.hub.shop->shopInfos, &ShopInfo::ShopUID, uid); }

// The offers are copied because the market is that of the asking client, while the hub's shop is
// shared by all players.
Errors TellShop(Visit& visit, const PGetShopInfoReq& ask, PGetShopInfoAck& say) {
  auto& shop = *say.shopInfo;
  for (auto& goods : visit.hub.shop->shopInfos) {
    auto offer = New<ShopInfo>(*goods);
    offer->marketType = ask.marketType;
    shop.shopInfos.push_back(offer);
  }
  shop.goodsProductSets = visit.hub.shop->goodsProductSets;
  shop.userPurchaseInfos = visit.player->purchases;
  return Errors::S_OK;
}

// For the game's own money ----------------------------------------------------------------------

bool IsSoldOut(Visit& visit, const ShopInfo& goods, int count) {
  auto known = Find(visit.player->purchases, &UserPurchaseInfo::ShopUID, goods.ShopUID);
  return goods.buyInitType != BuyInitType::Normal && (known ? known->buyCount : 0) + count > goods.buyCount;
}
// Neither checks nor takes payment: callers do that first. It raises the purchase count, gives the
// rewards and appends what Give returns to bought. A first purchase gets a new record, a later one
// adds to the old, so there is one for each ShopUID.
Ref<UserPurchaseInfo> Hand(Visit& visit, const ShopInfo& goods, int count, Items& bought) {
  auto known = Find(visit.player->purchases, &UserPurchaseInfo::ShopUID, goods.ShopUID);
  auto record = known ? known : New<UserPurchaseInfo>();
  record->AccountID = visit.player->Id();
  record->ShopUID = goods.ShopUID;
  record->buyCount += count;
  Replace(visit.player->purchases, record, &UserPurchaseInfo::ShopUID);
  Items rewards;
  for (auto& row : Tables().GoodsRewardGroup)
    if (row->goodsID == goods.goodsID) rewards.push_back(ItemOf(row->rewardType, std::int64_t(row->rewardCount) * count));
  for (auto& reward : Give(visit, rewards)) bought.push_back(reward);
  return record;
}

// Checks come first, then the payment, then the goods, so a refusal gives nothing and leaves
// record and bought as they were. Goods for real money are turned away here; they go through
// PermitPurchase and GivePurchases.
Errors Buy(Visit& visit, std::int64_t uid, int count, Ref<UserPurchaseInfo>& record, Items& bought) {
  auto goods = Goods(visit, uid);
  if (!goods || count < 1) return Errors::E_BuyShopItem_SelectShopInfo;
  if (goods->costType == ShopCostType::Cash) return Errors::E_BuyShopItem_GetPurchaseCostInfo;
  if (IsSoldOut(visit, *goods, count)) return Errors::E_BuyShopItem_BuyCountMax;
  auto known = Find(visit.player->purchases, &UserPurchaseInfo::ShopUID, uid);
  // The cost depends on how many were bought before, and that one price holds for the whole count:
  // after 2 purchases, buying 3 costs three times the price looked up for 2.
  auto cost = DataManager::GetGoodsCost(goods->costType, goods->costID, known ? known->buyCount : 0);
  if (!visit.player->Spend(*visit.changes, cost->ItemType, cost->ItemCount * count)) return Errors::E_BuyShopItem_Cost;
  // Hand appends, so the list has to start out empty.
  bought = {};
  record = Hand(visit, *goods, count, bought);
  return Errors::S_OK;
}
Errors BuyOne(Visit& visit, const PBuyShopItemReq& ask, PBuyShopItemAck& say) {
  return Buy(visit, ask.shopUID, 1, say.userPurchaseInfo, say.buyItems);
}
Errors BuyMany(Visit& visit, const PBuyShopItemsReq& ask, PBuyShopItemsAck& say) {
  return Buy(visit, ask.shopUID, ask.count, say.userPurchaseInfo, say.buyItems);
}
Errors TakeFree(Visit& visit, const PFreeBuyShopReq& ask, PFreeBuyShopAck& say) {
  auto goods = Goods(visit, ask.shopUID);
  // Checked here because Buy would also take goods that cost something.
  if (!goods || goods->costType != ShopCostType::Free) return Errors::E_BuyShopItem_Cost;
  // The rewards are given all the same; just the list of them isn't passed on in the answer.
  Items bought;
  return Buy(visit, ask.shopUID, 1, say.userPurchaseInfo, bought);
}

// For real money --------------------------------------------------------------------------------

Ref<PointPackageData> PointPackage(Visit& visit, std::int64_t uid) {
  return Find(visit.player->data->pointPackageDataList, &PointPackageData::shopUID, uid, &PointPackageData::purchase, PurchaseState::UNSPECIFIED_STATE);
}

// Gives and books nothing; it just says whether the store may be asked for money, and for which
// product. The tests run from the goods to the product, and the first that fails decides the
// error.
Errors PermitPurchase(Visit& visit, const PCheckCashPurchaseReq& ask, PCheckCashPurchaseAck& say) {
  auto goods = Goods(visit, ask.shopUID);
  if (!goods) return Errors::E_CheckCashPurchase_SelectShopInfo;
  if (goods->costType != ShopCostType::Cash) return Errors::E_CheckCashPurchase_NotCash;
  if (IsSoldOut(visit, *goods, 1)) return Errors::E_CheckCashPurchase_BuyCountMax;
  // Popup goods need an offer made to this very player: either an unbought point package or a
  // popup package whose time hasn't run out.
  if (goods->shopType == ShopType::PopupShop && !PointPackage(visit, ask.shopUID) &&
      !Has(visit.player->data->popupShopDatas, [&](auto& package) { return package.popupShopUID == ask.shopUID && package.endTime > Clock::Utc(); }))
    return Errors::E_CheckCashPurchase_CheckOpenPopupShop;
  auto product = Find(visit.hub.shop->goodsProductSets, &GoodsProductSet::buyCashCodeID, goods->costID);
  // The same goods have a product ID per market; this call also writes it into the answer.
  if (!product || !ExtendedHelper::GetProductID(*product, say.productID, ask.marketType)) return Errors::E_CheckCashPurchase_SelectGoodsProductSet;
  // One undelivered order blocks the next purchase until GivePurchases has handed it out.
  for (auto& order : visit.player->orders)
    if (!order.delivered) return Errors::E_CheckCashPurchase_NotReward;
  say.pointData = visit.player->data->pointData;
  return Errors::S_OK;
}

// Gives everything that the store has been paid for.
Errors GivePurchases(Visit& visit, const PCashPurchaseRewardReq& ask, PCashPurchaseRewardAck& say) {
  auto& data = *visit.player->data;
  for (auto& order : visit.player->orders) {
    // Goes back from the paid product ID to the product for this market, and from there to the
    // cash goods that have it as their cost.
    auto product = Find(visit.hub.shop->goodsProductSets, [&](auto& one) { return ExtendedHelper::GetProductID(one, ask.marketType) == order.productID; });
    auto goods = product ? Find(visit.hub.shop->shopInfos, &ShopInfo::costType, ShopCostType::Cash, &ShopInfo::costID, product->buyCashCodeID) : nullptr;
    // The order of the two tests matters. An order whose goods aren't found stays undelivered and
    // can still be given later; one that is found is marked before anything is handed out, so that
    // another call doesn't give it twice.
    if (!goods || std::exchange(order.delivered, true)) continue;
    auto result = New<CashPurchaseResult>();
    result->immediateReward = ImmediateCashShopType::Immediate;
    say.userPurchaseInfos.push_back(Hand(visit, *goods, 1, result->rewardItems));
    say.buyResult.push_back(result);
    data.pointData->totalPoint += product->point;
    if (auto package = PointPackage(visit, goods->ShopUID)) package->purchase = PurchaseState::PURCHASED;
  }
  // Sent with the changes, because points and package states may have moved above.
  visit.changes->pointData = data.pointData;
  visit.changes->pointPackageDataList = data.pointPackageDataList;
  return Errors::S_OK;
}

// Packages for one player -----------------------------------------------------------------------

Ref<PopupShopData> Open(Visit& visit, const ShopInfo& goods, TimeSpan time) {
  auto package = New<PopupShopData>();
  package->accountID = visit.player->Id();
  package->popupShopUID = goods.ShopUID;
  package->goodsID = goods.goodsID;
  package->endTime = Clock::Utc() + time;
  // One package per ShopUID: opening it again replaces the old one and its end time.
  Replace(visit.player->data->popupShopDatas, package, &PopupShopData::popupShopUID);
  return package;
}

// With a list of wishes it opens those packages and stops; with an empty list it looks at the
// purchase points instead.
Errors OpenPackages(Visit& visit, const POpenPopupshopReq& ask, POpenPopupshopAck& say) {
  for (auto uid : ask.shopUIDs) {
    auto goods = Goods(visit, uid);
    auto row = goods ? Tables().PopupShop.Find(&PopupShopScript::goodsID, goods->goodsID) : nullptr;
    // A package the player has had before isn't opened again, even when its time is over. Goods
    // without a row in the table are passed over in silence.
    if (row && !Has(visit.player->data->popupShopDatas, &PopupShopData::popupShopUID, uid))
      say.openInfos.push_back(Open(visit, *goods, TimeSpan::Hours(double(row->popupShopOpenTime))));
  }
  if (!ask.shopUIDs.empty()) return Errors::S_OK;

  // Without a wish the player gets what his purchase points are worth.
  auto& packages = visit.player->data->pointPackageDataList;
  auto steps = Tables().PointPackage.Find(&PointPackageScript::index, 1);
  auto points = visit.player->data->pointData->totalPoint;
  auto goods = steps ? Find(visit.hub.shop->shopInfos, &ShopInfo::goodsID, int(steps->firstCheckGoodsID)) : nullptr;
  // Points are rounded down to the last step reached. With a start of 100 and a repeat of 50, 230
  // points give 230 - 130 % 50 = 200. Below the start there is no package, and repeatPoint must
  // not be zero.
  if (goods && points >= steps->startPoint) {
    auto package = New<PointPackageData>();
    package->accountID = visit.player->Id();
    package->shopUID = goods->ShopUID;
    package->goodsID = goods->goodsID;
    package->packagePoint = points - (points - steps->startPoint) % steps->repeatPoint;
    package->startTime = Clock::Utc();
    package->endTime = package->startTime + TimeSpan::Days(1);
    // Each step is offered once: a package with the same points, bought or not, keeps a second one
    // out.
    if (!Has(packages, &PointPackageData::packagePoint, package->packagePoint)) packages.push_back(package);
  }
  say.pointerPackageDataList = packages;
  return Errors::S_OK;
}

// Only goods that open by level are accepted, others are ignored. Asking again starts the three
// days anew, since Open replaces the package.
Errors OpenStarterPackages(Visit& visit, const POpenStarterPackageReq& ask, POpenStarterPackageAck& say) {
  for (auto uid : ask.shopUIDs)
    if (auto goods = Goods(visit, uid); goods && goods->shopOpenType == ShopOpenType::Level) say.openInfos.push_back(Open(visit, *goods, TimeSpan::Days(3)));
  return Errors::S_OK;
}

}  // namespace

// The handlers above are local to this source, so a new one has to be added here to be reached
// from outside.
Answers ShopAnswers() {
  return {Own(TellShop), Own(BuyOne), Own(BuyMany), Own(TakeFree), Own(PermitPurchase), Own(GivePurchases), Own(OpenPackages), Own(OpenStarterPackages)};
}

}  // namespace sample
