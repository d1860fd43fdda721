// A chain of packages that are sold one after the other: the player looks at all, and buys the next.
#include "model/popups/shop.hpp"
#include "state/icons.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/extension/goods_price.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/shop/price_buttons.hpp"
#include "ui/shop/purchase_popup.hpp"
#include "ui/widgets/reward_list.hpp"

using Define::GoodsOpenError;

namespace {

class RelayPackageStep final : public Component {
 public:
  Link<Toggle> stepToggle{this, "stepToggle"};
  Link<ZWTMPro> stepText{this, "stepText"};
};

// Start makes one tab for each step of the chain and starts at the first that can be bought. A tab
// that turns on calls Show, which keeps its step in shown_; the purchase button reads shown_ at
// the click, so the step on view is the one that is bought.
class PopupRelayPackage final : public PopupOf<PBShopPurchaseArg> {
 public:
  Link<RelayPackageStep> packageOrigin{this, "packageOrigin"};
  Link<ScrollView> stepView{this, "stepView", Optional};
  Link<ZWTMPro> titleText{this, "titleText"}, lockText{this, "lockText"},
      packageNoticeText{this, "packageNoticeText", Optional};
  Link<Image> packageIcon{this, "packageIcon"};
  Link<ResourceInfoRewardScrollView> scrollView{this, "scrollView"};
  Link<Node> lockObj{this, "lockObj"};
  Link<Button> purchaseBtn{this, "purchaseBtn"}, closeBtn{this, "closeBtn"};
  Link<ShopBuyButton> purchaseShopScript{this, "purchaseShopScript"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // Until Show has run once, shown_ is empty and a click does nothing.
    purchaseBtn->clicked.SubscribeFirst(0.5, this, [this] { if (shown_) Shop().OnPurchase(shown_->ShopUID); });
    CloseOnceBought(*this);
    auto goods = Shop().GetShopInfo(arg->shopUID);
    if (!goods) return Close();
    if (packageNoticeText) packageNoticeText->node().SetActive(goods->costType == Defines::ShopCostType::Cash);
    steps_.Clear();
    RelayPackageStep* next = nullptr;
    for (auto& step : Shop().GetRelayPackageList(goods->relayPackageID)) {
      auto& tab = steps_.Add();
      if (auto row = DataManager::GetShopInfoScript(step->goodsID)) tab.stepText->SetStringID(row->title);
      tab.stepToggle->isOn.Changed().Subscribe(this, [this, step](bool on) { if (on) Show(step); });
      // Only the first open step is taken. If three steps give an error, None and None, the second
      // becomes next and the third is passed over because next is already set.
      if (!next && Shop().CheckGoodsOpenCondition(*step) == GoodsOpenError::None) {
        next = &tab;
        // Showing the step here doesn't depend on the toggle below reporting a change; if it does
        // report one, Show just sets the same contents again.
        Show(step);
      }
    }
    // next points at a tab made before later calls of Add, so steps_ must not move its tabs when
    // it grows.
    if (next) next->stepToggle->isOn.Set(true);
    if (next && stepView) stepView->ScrollTo(*next->node().Get<RectTransform>());
  }
  // Bought is what is seen, and only when it is its turn.
  void Show(const Ref<ShopInfo>& step) {
    // Set before ShowPicture starts, because that task compares its own step with shown_.
    shown_ = step;
    if (auto row = DataManager::GetShopInfoScript(step->goodsID)) titleText->SetStringID(row->title);
    scrollView->SetItemList(ContentsOf(step->goodsID));
    Run(ShowPicture(step));
    auto error = Shop().CheckGoodsOpenCondition(*step);
    lockObj->SetActive(error != GoodsOpenError::None);
    purchaseBtn->interactable = error == GoodsOpenError::None;
    if (error != GoodsOpenError::None) lockText->SetPlain(DataManager::GetGoodsOpenErrorString(*step, error));
    DataManager::SetGoodsPriceButton(*purchaseShopScript, *step);
  }
  // The step is taken by value, so the task holds its own reference while it waits for the
  // pictures.
  Task<> ShowPicture(Ref<ShopInfo> step) {
    auto picture = [](int goods) { return Icons::Icon{"ui/scene/shop", fmt::format("shop_package_{}_icon", goods)}; };
    auto sprite = co_await picture(step->goodsID).Load();
    if (!sprite) sprite = co_await picture(0).Load();
    // Another tab may have been chosen during the load; a picture that comes late for the old step
    // is dropped.
    if (shown_ == step) packageIcon->sprite = sprite;
  }
  Ref<ShopInfo> shown_;
  Copies<RelayPackageStep> steps_{packageOrigin};
};

}  // namespace

static const Registered<RelayPackageStep> step("RelayPackageStep");
static const RegisteredPopup<PopupRelayPackage> registered(
    "PopupRelayPackage", {.example = Examples::Of<PBShopPurchaseArg>([](auto& arg) {
                            // The loop doesn't stop at a match, so the last package of the list
                            // becomes the example.
                            for (auto& goods : Shop().GetShopList())
                              if (goods->relayPackageType == Defines::RelayPackageType::Package)
                                arg.shopUID = goods->ShopUID;
                          })});
