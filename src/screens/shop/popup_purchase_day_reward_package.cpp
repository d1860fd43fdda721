// Asks before a package is bought whose contents are paid out step by step.
#include "model/popups/shop.hpp"
#include "state/icons.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/extension/goods_price.hpp"
#include "ui/popup/examples.hpp"
#include "ui/shop/price_buttons.hpp"
#include "ui/shop/purchase_popup.hpp"

// Fills the question from the goods named in the argument and hands a confirmed purchase to
// OnPurchase, with the purchase points that came along. Two buy buttons share one handler, and
// only the one that fits the limit of the goods is shown.
constexpr int LastsUntilSeasonEnds = 38698;

class PopupPurchaseDayRewardPackage final : public PopupOf<PBShopPurchaseArg> {
 public:
  Link<Image> icon{this, "icon"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"}, noticeText{this, "noticeText"};
  Link<Button> closeBtn{this, "closeBtn"}, buy1Button{this, "buy1Button"}, buy2Button{this, "buy2Button"};
  Link<ShopBuyButton> buy1btn{this, "buy1btn"}, buy2btn{this, "buy2btn"};  // the second also tells how many are left

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    CloseOnceBought(*this);
    noticeText->node().SetActive(arg->showNoticeText);
    // Only changes the wording. Whether the notice is seen depends on showNoticeText alone.
    if (arg->seasonPassNotice) noticeText->SetStringID(LastsUntilSeasonEnds);
    auto goods = ZKUserInfo::my.shopData->GetShopInfo(arg->shopUID);
    // Without goods the buy buttons get no handler, and the popup can only be closed.
    if (!goods) return;
    for (auto* button : {buy1Button.get(), buy2Button.get()})
      button->clicked.Subscribe(
          this, [this] { ZKUserInfo::my.shopData->OnPurchase(arg->shopUID, arg->packagePoint); });
    // Goods of the kind Normal show the first button; all other kinds show the second, with the
    // count that is left.
    bool unlimited = goods->buyInitType == Defines::BuyInitType::Normal;
    buy1Button->node().SetActive(unlimited);
    buy2Button->node().SetActive(!unlimited);
    DataManager::SetGoodsPriceButton(unlimited ? *buy1btn : *buy2btn, *goods);
    auto row = DataManager::GetShopInfoScript(goods->goodsID);
    // The price and the buttons are ready by now, so a missing row leaves out only picture and
    // texts.
    if (!row) return;
    Run(Icons::LoadShopDayRewardPackageImage(icon, row->icon));
    titleText->SetStringID(row->title);
    descText->SetStringID(row->subscript);
  }
};

static const RegisteredPopup<PopupPurchaseDayRewardPackage> registered("PopupPurchaseDayRewardPackage", {
    .example = Examples::Of<PBShopPurchaseArg>([](auto& arg) { arg.shopUID = 21; })});
