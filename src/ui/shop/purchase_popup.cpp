#include "ui/shop/purchase_popup.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/popups/shop.hpp"
#include "model/rules/records.hpp"
#include "state/shop/memberships.hpp"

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

void AskHowMany(const ShopInfo& goods) {
  auto several = New<PBShopSliderPurchase>();
  several->shopUid = goods.ShopUID;
  several->showNoticeText = false;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupShopSliderPurchase, several);
}
void AskPurchase(const ShopInfo& goods, bool isDouble, int most) {
  using Define::EPOPUP_TYPE;
  bool relay = goods.relayPackageType == Defines::RelayPackageType::Package;
  if (!relay && goods.buyCountPerTime != Defines::MaxBuyCountPerTime::None) {
    auto several = New<PBShopSliderPurchase>();
    several->shopUid = goods.ShopUID;
    several->maxCount = most;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShopSliderPurchase, several);
    return;
  }
  auto one = New<PBShopPurchaseArg>();
  one->shopUID = goods.ShopUID;
  one->isDouble = isDouble;
  Managers::Popup().ShowPopupBox(relay ? EPOPUP_TYPE::PopupRelayPackage : EPOPUP_TYPE::PopupShopPurchase, one);
}
