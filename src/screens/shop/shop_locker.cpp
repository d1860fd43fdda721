// What was paid for and lies in the locker until the player takes it.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "state/icons.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace {

class LockerScrollViewItem final : public BaseScrollViewItem<Ref<CashPurchaseLocker>> {
 public:
  Link<Image> goodsImage{this, "goodsImage"};
  Link<ZWTMPro> goodsText{this, "goodsText"}, buyTimeText{this, "buyTimeText"};
  Link<Button> receiveBtn{this, "receiveBtn"};

  // Sets the texts at once and lets the picture follow, since ShowPicture has to wait for its
  // icon.
  void Init(const Ref<CashPurchaseLocker>& paid, int) override {
    paid_ = paid;
    if (auto row = DataManager::GetShopInfoScript(paid->goodsID)) goodsText->SetStringID(row->title);
    auto at = Clock::Local(paid->rewardTime);
    buyTimeText->SetText(at.Year(), at.Month(), at.Day(), at.Hour(), at.Minute());
    Run(ShowPicture());
  }

 private:
  void Start() override {
    receiveBtn->clicked.Subscribe(this, [this] { asked_.Send(RewardCashPurchaseLockerReq(paid_)); });
  }
  // Goods 12 ask for shop_package_12_icon. If that brings no sprite, the icon with number 0 is
  // loaded in its place.
  Task<> ShowPicture() {
    auto shown = paid_;
    auto picture = [](int goods) { return Icons::Icon{"ui/scene/shop", fmt::format("shop_package_{}_icon", goods)}; };
    auto sprite = co_await picture(shown->goodsID).Load();
    if (!sprite) sprite = co_await picture(0).Load();
    // Init may have given this cell another purchase during the loading. shown remembers which one
    // the icon was meant for, so a late picture doesn't land on the wrong goods.
    if (shown == paid_) goodsImage->sprite = sprite;
  }
  RequestGuard asked_{receiveBtn};
  Ref<CashPurchaseLocker> paid_;
};
class LockerScrollView final : public BaseScrollView<LockerScrollViewItem, Ref<CashPurchaseLocker>> {};

class ShopLockerBox final : public Component {
 public:
  Link<LockerScrollView> scrollView{this, "scrollView"};
  Link<Node> emptyObj{this, "emptyObj"};
  Link<Button> allGetBtn{this, "allGetBtn"};
  Link<ZWTMPro> goodsCountText{this, "goodsCountText"};

 private:
  void Start() override {
    allGetBtn->clicked.Subscribe(this, [this] { asked_.Send(RewardCashPurchaseLockerAllReq()); });
    auto& events = Managers::Server().Events();
    // Taking goods out, paying with money and buying in the shop can each change the locker, so
    // each of the three answers builds the list anew.
    events.OnRewardCashPurchaseLockerAck.Subscribe(this, [this] { UpdateUI(); });
    events.OnCashPurchaseRewardAck.Subscribe(this, [this](auto&) { UpdateUI(); });
    events.OnBuyShopItemAck.Subscribe(this, [this](auto&) { UpdateUI(); });
    UpdateUI();
  }
  void UpdateUI() {
    // Only entries in the state regist still wait. Count, notice, button and list are all fed from
    // this one result and so agree with each other.
    auto waiting = FindAll(ZKUserInfo::my.shopData->purchaseLockerData, &CashPurchaseLocker::stateReward,
                           Defines::IAPReward::regist);
    goodsCountText->SetText(waiting.size());
    emptyObj->SetActive(waiting.empty());
    allGetBtn->interactable = !waiting.empty();
    scrollView->SetItemList(waiting);
  }
  RequestGuard asked_{allGetBtn};
};

}  // namespace

static const Registered<LockerScrollViewItem> item("LockerScrollViewItem");
static const Registered<LockerScrollView> list("LockerScrollView");
static const Registered<ShopLockerBox> box("ShopLockerBox");
