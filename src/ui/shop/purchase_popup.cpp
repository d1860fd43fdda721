/*
 * Picks the popup that asks before goods are bought and fills in its argument. Where a count is
 * asked for, TellsLack first compares the price of one with what the player holds, and a lack ends
 * the matter with a short notice instead of a popup. Relay packages and single purchases open
 * without that check. The other two functions serve popups already open: one closes them on the
 * server's answer, the other lists what the goods bring.
 */
#include "ui/shop/purchase_popup.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/popups/shop.hpp"
#include "model/rules/records.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"

// The handlers hold the popup by reference and are subscribed under it. Neither looks at the
// answer's contents.
void CloseOnceBought(PopupBase& popup) {
  auto& events = Managers::Server().Events();
  events.OnBuyShopItemAck.Subscribe(&popup, [&popup](const Ref<UserPurchaseInfo>&) { popup.Close(); });
  events.OnCashPurchaseRewardAck.Subscribe(&popup, [&popup](const Ref<ShopBuyData>&) { popup.Close(); });
}
List<Ref<ItemData>> ContentsOf(std::int64_t goodsID) {
  auto contents = List<Ref<ItemData>>::Empty();
  for (auto& row : DataManager::GetGoodsRewardListByGoodsID(goodsID))
    contents.push_back(ExtendedHelper::ItemOf(row->rewardType, row->rewardCount));
  return contents;
}

// Who can't pay for one isn't asked how many; he reads what he lacks.
static bool TellsLack(const ShopInfo& goods) {
  constexpr int Lacks = 43817;
  auto price = ZKUserInfo::my.shopData->GetGoodsCost(goods.ShopUID);
  auto coin = DataManager::GetItemInfoScriptData(price->ItemType);
  // An item missing from the catalogue counts as no lack, so the popup still opens. Holding
  // exactly the price is enough: at a price of 10, a player with 9 is told and one with 10 goes
  // on.
  if (!coin || ZKUserInfo::GetResourceValue(price->ItemType) >= price->ItemCount) return false;
  auto& strings = Managers::String();
  ShowPush(Format(strings.GetString(Lacks), strings.GetString(coin->nameID)), PushState::DOWN);
  return true;
}
void AskHowMany(const ShopInfo& goods) {
  if (TellsLack(goods)) return;
  auto several = New<PBShopSliderPurchase>();
  several->shopUid = goods.ShopUID;
  several->showNoticeText = false;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupShopSliderPurchase, several);
}
void AskPurchase(const ShopInfo& goods, bool isDouble, int most) {
  using Define::EPOPUP_TYPE;
  bool relay = goods.relayPackageType == Defines::RelayPackageType::Package;
  // A relay package never gets here, even if several of it could be bought per time.
  if (!relay && goods.buyCountPerTime != Defines::MaxBuyCountPerTime::None) {
    if (TellsLack(goods)) return;
    auto several = New<PBShopSliderPurchase>();
    several->shopUid = goods.ShopUID;
    // A negative limit, the default, leaves it to the popup to work out how many can be bought.
    several->maxCount = most;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShopSliderPurchase, several);
    return;
  }
  auto one = New<PBShopPurchaseArg>();
  one->shopUID = goods.ShopUID;
  one->isDouble = isDouble;
  Managers::Popup().ShowPopupBox(relay ? EPOPUP_TYPE::PopupRelayPackage : EPOPUP_TYPE::PopupShopPurchase, one);
}
