#pragma once
// What the coins of an event buy: goods with their price, what is left of them, and why they are locked.
#include "ui/lists/base_scroll_view.hpp"
#include "ui/shop/price_buttons.hpp"

class ExchangeProductItem final : public BaseScrollViewItem<Ref<ShopInfo>> {
 public:
  Link<Button> purchaseBtn{this, "purchaseBtn"};
  Link<ZWTMPro> txt_title{this, "txt_title"}, txt_prodectCount{this, "txt_prodectCount"},
      txt_lockText{this, "txt_lockText"};
  Link<ZWTMPro> txt_buyCountText{this, "txt_buyCountText"};  // how many are left, and until when
  Link<ResourceIconUI> productImage{this, "productImage"};
  Link<ShopBuyButton> price{this, "price"};
  Link<Node> lockObj{this, "lockObj"};

  void Init(const Ref<ShopInfo>& goods, int index) override;

 private:
  void Start() override;
  void UpdateUI();
  Ref<ShopInfo> info_;
};
class ExchangeProducts final : public BaseScrollView<ExchangeProductItem, Ref<ShopInfo>> {};
