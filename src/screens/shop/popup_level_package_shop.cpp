// A package for a newcomer who has reached a level.
#include "model/popups/shop.hpp"
#include "model/rules/numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/extension/goods_price.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/shop/price_buttons.hpp"
#include "ui/shop/purchase_popup.hpp"
#include "ui/widgets/timers.hpp"

using Define::EPOPUP_TYPE;

class LevelPackageScrollViewItem final : public BaseScrollViewItem<Ref<GoodsRewardGroupScript>> {
 public:
  Link<ResourceIconUI> iconUI{this, "iconUI"};
  Link<Button> toolTipBtn{this, "toolTipBtn"};
  Link<ZWTMPro> itemNameText{this, "itemNameText"}, countText{this, "countText"};

  void Init(const Ref<GoodsRewardGroupScript>& reward, int) override {
    iconUI->Init(reward->rewardType);
    // An item without a table row keeps the name text it had; its icon and count are still set.
    if (auto row = DataManager::GetItemInfoScriptData(reward->rewardType)) itemNameText->SetStringID(row->nameID);
    countText->SetPlain(Extension::ValueToString(reward->rewardCount));
  }

 private:
  void Start() override {
    // Passes the press on to the button on the icon's own node, so both places react alike. If
    // that node has no button, nothing happens.
    toolTipBtn->clicked.SubscribeFirst(1, this, [this] {
      if (auto* button = iconUI->node().Get<Button>()) button->clicked.Fire();
    });
  }
};
class LevelPackageScrollView final : public BaseScrollView<LevelPackageScrollViewItem, Ref<GoodsRewardGroupScript>> {};

class PopupLevelPackageShop final : public PopupOf<PBLevelPackageShop> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, buyBtn{this, "buyBtn"}, moveShopBtn{this, "moveShopBtn"};
  Link<ShopBuyButton> shopBuyBtn{this, "shopBuyBtn"};
  Link<ZWTMPro> remainTimeText{this, "remainTimeText"}, titleText{this, "titleText"}, descText{this, "descText"};
  Link<LevelPackageScrollView> scrollView{this, "scrollView"};
  Link<DownScaleTimer> timer{this, "timer"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    // The shop is asked for first and this offer closes after it, so the player lands on the tab
    // with the starter packages.
    moveShopBtn->clicked.SubscribeFirst(1, this, [this] {
      auto shop = New<PBShopData>();
      shop->selectMainType = Defines::ShopType::Package;
      shop->selectSubType = Defines::ShopSubTab::StarterPackageGoods;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShop, shop);
      Close();
    });
    CloseOnceBought(*this);
    // The goods are missing if the argument has no info or the shop data does not know its
    // popupShopUID, and the popup then closes at once. Past this check arg->info is not null,
    // which the reward list and the timer below rely on.
    auto goods = arg->info ? ZKUserInfo::my.shopData->GetShopInfo(arg->info->popupShopUID) : nullptr;
    if (!goods) return Close();
    // Keeps only the number of the goods, by value, so a later press does not depend on the local
    // goods still being there. The press buys nothing by itself; it opens the purchase popup with
    // that number.
    buyBtn->clicked.SubscribeFirst(1, this, [uid = goods->ShopUID] {
      auto purchase = New<PBShopPurchaseArg>();
      purchase->shopUID = uid;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShopPurchase, purchase);
    });
    titleText->SetText(goods->shopOpenVal);
    descText->SetText(goods->shopOpenVal);
    // The rewards are looked up by goodsID, whereas the goods above were found by popupShopUID.
    if (auto rewards = DataManager::GetGoodsRewardListByGoodsID(arg->info->goodsID); !rewards.empty()) {
      DataManager::SetGoodsPriceButton(*shopBuyBtn, *goods);
      scrollView->SetItemList(rewards);
    }
    // Subscribed before the timer is started and updated, so that the first count already reaches
    // the text. The total days are cut to a whole number and the hours and minutes are the rest: 3
    // days, 5 hours and 20 minutes left give 3, 5 and 20.
    timer->OnTimerCount.Subscribe(
        this, [this](TimeSpan left) { remainTimeText->SetText(int(left.TotalDays()), left.Hours(), left.Minutes()); });
    // When the time runs out, the popup goes the same way as on a press of its close button.
    timer->Init(arg->info->endTime, [this] { PressBackButton(); });
    // Fills in the time at once; without it the text would keep its old content until the timer's
    // next count.
    timer->ImmediatelyUpdate();
  }
};

static const Registered<LevelPackageScrollViewItem> item("LevelPackageScrollViewItem");
static const Registered<LevelPackageScrollView> list("LevelPackageScrollView");
static const RegisteredPopup<PopupLevelPackageShop> popup(
    "PopupLevelPackageShop", {.example = Examples::Of<PBLevelPackageShop>([](auto& arg) {
                                arg.info = New<PopupShopData>();
                                // Start uses both numbers, one to find the goods and one to find
                                // their rewards, so the example has to set both.
                                arg.info->popupShopUID = arg.info->goodsID = 21;
                                // The end is counted from the moment the example is made, so its
                                // timer always has about three days to run and does not close the
                                // popup at once.
                                arg.info->endTime = Clock::Utc() + TimeSpan::Days(3);
                              })});
