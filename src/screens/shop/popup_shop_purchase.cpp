// Asks before one piece of goods is bought.
#include "model/popups/shop.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/extension/goods_price.hpp"
#include "ui/popup/examples.hpp"
#include "ui/shop/price_buttons.hpp"
#include "ui/shop/purchase_popup.hpp"
#include "ui/widgets/reward_list.hpp"

constexpr int TwiceFirstTime = 51439;

// The buttons are wired before the goods are looked up, so cancelling works even when Start leaves
// early for want of a table row.
class PopupShopPurchase final : public PopupOf<PBShopPurchaseArg> {
 public:
  Link<Button> purchaseBtn{this, "purchaseBtn"}, cancelBtn{this, "cancelBtn"};
  Link<ShopBuyButton> purchaseShopScript{this, "purchaseShopScript"};
  Link<ZWTMPro> productNameText{this, "productNameText"};
  Link<ResourceInfoRewardScrollView> rewardScrollView{this, "rewardScrollView"};
  Link<ZWTMPro> packageNoticeText{this, "packageNoticeText"}, noticeText{this, "noticeText"};

 private:
  void Start() override {
    auto& shop = *ZKUserInfo::my.shopData;
    cancelBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    // packagePoint goes along with the purchase, so the argument has to carry both values until
    // the click.
    purchaseBtn->clicked.SubscribeFirst(
        0.5, this, [this] { ZKUserInfo::my.shopData->OnPurchase(arg->shopUID, arg->packagePoint); });
    CloseOnceBought(*this);
    noticeText->node().SetActive(arg->showNoticeText);
    auto goods = shop.GetShopInfo(arg->shopUID);
    auto row = goods ? DataManager::GetShopInfoScript(goods->goodsID) : nullptr;
    if (!row) return;

    if (arg->isDouble) {
      // The general string is set first, then the product's name is passed to it as its value; the
      // other way round the name would have no string to go into.
      productNameText->SetStringID(TwiceFirstTime);
      productNameText->SetText(Managers::String().GetString(row->title));
    } else productNameText->SetStringID(row->title);
    DataManager::SetGoodsPriceButton(*purchaseShopScript, *goods);
    if (packageNoticeText) packageNoticeText->node().SetActive(goods->costType == Defines::ShopCostType::Cash);
    ShowContents(ContentsOf(goods->goodsID));
  }

  // A first purchase may bring everything twice; the second half is marked.
  void ShowContents(List<Ref<ItemData>> contents) {
    // Taken before the list grows, because it bounds the copying and also tells where the marks
    // begin. Three contents with isDouble become six, and cells 3 to 5 are marked; without
    // isDouble nothing is copied and the last loop has nothing to do.
    auto once = contents.size();
    if (arg->isDouble) for (std::size_t i = 0; i < once; ++i) contents.push_back(contents[i]);
    rewardScrollView->SetItemList(contents);
    // The cells are asked for after SetItemList, so that they match the new list; the loop is
    // bounded by the cells, not by the contents.
    auto& shown = rewardScrollView->GetItem();
    for (std::size_t i = once; i < shown.size(); ++i) shown[i]->SetFirstPurchased(true);
  }
};

static const RegisteredPopup<PopupShopPurchase> registered("PopupShopPurchase", {
    .example = Examples::Of<PBShopPurchaseArg>([](auto& arg) { arg.shopUID = 11; })});
