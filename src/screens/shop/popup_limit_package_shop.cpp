// The packages that are open for the player right now: a tab and a page for each, until its time is over or it is
// bought. The popup goes with the last one.
#include "battle/mode.hpp"
#include "battle/scene.hpp"
#include "model/lists.hpp"
#include "model/popups/shop.hpp"
#include "state/events/event_red_dots.hpp"
#include "state/events/time_events.hpp"
#include "state/icons.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/extension/goods_price.hpp"
#include "ui/extension/scene_objects.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/shop/price_buttons.hpp"
#include "ui/shop/purchase_popup.hpp"
#include "ui/widgets/countdown.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// Shows every open package as a tab with a page of its own and closes the popup when a page ends
// and no tab is left to select. PopupLimitPackageShop::Start sorts the packages, passes over the
// sold ones and lets Add copy a tab and a page for each of the others. A page ends by its
// countdown, for want of a script row, or when TakeSoldAway finds it sold; End then calls back to
// hide the tab and select another. Tab, page and callbacks are tied by their place in offers_, so
// entries are hidden and not removed.
class LimitPackageTabButton final : public Component {
 public:
  Link<Toggle> tabToggle{this, "tabToggle"};
  Link<ZWTMPro> tabText{this, "tabText"}, remainTime{this, "remainTime"};
  Link<Node> newIcon{this, "newIcon"};

  void Init(const PopupShopData& package, const ShopInfo& goods) {
    if (auto row = DataManager::GetShopInfoScript(goods.goodsID)) tabText->SetStringID(row->title);
    newIcon->SetActive(ZKUserInfo::IsAlarm(goods));
    countdown_.To(
        package.endTime,
        [this](TimeSpan left) { remainTime->SetText(int(left.TotalHours()), left.Minutes(), left.Seconds()); },
        [this] { node().SetActive(false); });
  }

 private:
  Countdown countdown_{this};
};

class LimitPackageShop final : public Component {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, desc1Text{this, "desc1Text"};
  Link<Node> contentObj{this, "contentObj"};
  Link<ProductReward> rewardItemOrigin{this, "rewardItemOrigin"};
  Link<Image> backGroundImage{this, "backGroundImage"};
  Link<Button> buy1Button{this, "buy1Button"}, moveShopBtn{this, "moveShopBtn"};
  Link<ShopBuyButton> buy1btn{this, "buy1btn"};
  Link<ZWTMPro> days_10{this, "days_10"}, days_1{this, "days_1"}, Hour_10{this, "Hour_10"}, Hour_1{this, "Hour_1"};
  Link<ZWTMPro> min_10{this, "min_10"}, min_1{this, "min_1"}, second_10{this, "second_10"}, second_1{this, "second_1"};

  // Public together with packagePoint, because TakeSoldAway asks with both whether this very offer
  // is sold.
  Ref<PopupShopData> package;
  std::int64_t packagePoint = 0;                 // the purchase points that opened it; 0 for all others

  // Has to run before Start, which reads goods_ and endTime_. Add therefore calls it while the
  // page is still switched off.
  void Init(const Ref<PopupShopData>& which, std::int64_t point, const Ref<ShopInfo>& sold,
            std::function<void()> onEnd) {
    package = which;
    packagePoint = point;
    goods_ = sold;
    onEnd_ = std::move(onEnd);
    // While this event runs, every package lasts as long as it does.
    auto forAll = ZKUserInfo::GetUserTimeEvent(TimeEventType::GodModeEvent);
    endTime_ = forAll ? forAll->endTime : package->endTime;
    // One copy of the original for each reward row. The copies are switched on by hand, so they
    // show whatever state the original was in.
    for (auto& row : DataManager::GetGoodsRewardListByGoodsID(goods_->goodsID)) {
      auto& reward = *rewardItemOrigin->node().Copy(contentObj.get()).Get<ProductReward>();
      reward.node().SetActive(true);
      reward.Set(row->rewardType, row->rewardCount);
    }
    rewardItemOrigin->node().SetActive(false);
  }
  // May be called more than once: by the countdown, by Start and by TakeSoldAway.
  void End() {
    contentObj->SetActive(false);
    node().SetActive(false);
    // The callback is moved out before it runs, so it runs once at most. If a page was ended as
    // sold and its countdown runs out later, the second call finds an empty function and does not
    // change the selection again.
    if (auto onEnd = std::exchange(onEnd_, {})) onEnd();
  }

 private:
  void Start() override {
    auto row = DataManager::GetShopInfoScript(goods_->goodsID);
    // Goods without a script row have no title or picture to show, so the page ends at once and
    // the callback moves on to the next offer.
    if (!row) return End();
    titleText->SetStringID(row->title);
    desc1Text->SetStringID(row->subscript);
    Run(Icons::LoadLimitPopupShopBackGroundImage(backGroundImage, row->backGroundImg));
    buy1Button->clicked.SubscribeFirst(0.5, this, [this] {
      // Nothing is bought here; the click only opens the question. The page hears of the purchase
      // through OnChangeResult, which leads to TakeSoldAway.
      auto purchase = New<PBShopPurchaseArg>();
      purchase->shopUID = goods_->ShopUID;
      purchase->packagePoint = packagePoint;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShopPurchase, purchase);
    });
    auto scene = CurrentScene<IGameData>();
    // The way to the shop is offered only in a home scene and while the shop is not open already.
    // Without a scene the test stops before Mode() is read, and the button is hidden.
    moveShopBtn->node().SetActive(!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupShop) && scene &&
                                  scene->Mode().home);
    moveShopBtn->clicked.Subscribe(this, [] {
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShop);
      Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupLimitPackageShop);
    });
    DataManager::SetGoodsPriceButton(*buy1btn, *goods_);
    countdown_.To(endTime_, [this](TimeSpan left) { ShowTime(left); }, [this] { End(); });
  }
  // Days are the total, cut to a whole number, and the others are what remains below them: 12
  // days, 3 hours, 4 minutes and 5 seconds give 12, 3, 4 and 5, each for its own pair of texts.
  void ShowTime(TimeSpan left) {
    ShowDigits(*days_10, *days_1, int(left.TotalDays()));
    ShowDigits(*Hour_10, *Hour_1, left.Hours());
    ShowDigits(*min_10, *min_1, left.Minutes());
    ShowDigits(*second_10, *second_1, left.Seconds());
  }

  Ref<ShopInfo> goods_;
  DateTime endTime_;
  std::function<void()> onEnd_;
  Countdown countdown_{this};
};

class PopupLimitPackageShop final : public PopupOf<PBLimitPackageShop> {
 public:
  Link<Node> mainContentObj{this, "mainContentObj"}, tabContentObj{this, "tabContentObj"};
  Link<LimitPackageTabButton> tabOrigin{this, "tabOrigin"};
  Link<LimitPackageShop> limitPackageShopOrigin{this, "limitPackageShopOrigin"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Awake() override {                        // the originals of what is shown
    tabOrigin->node().SetActive(false);
    limitPackageShopOrigin->node().SetActive(false);
  }
  // What belongs to one package. Its index in offers_ is the place that the callbacks keep.
  struct Offer {
    Handle<LimitPackageTabButton> tab;
    Handle<LimitPackageShop> page;
  };

  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    int selected = 0;
    for (auto& [point, package] : Sorted()) {
      auto goods = ZKUserInfo::my.shopData->GetLimitShopInfo(package->popupShopUID);
      if (!goods || Shop().IsPackageSold(package->popupShopUID, point)) continue;  // the offer may have waited
      // Counts the offers taken so far, not the packages looked at, so it has to come before Add.
      // If the first of three is sold and the third is wanted, offers_ holds one entry by then and
      // selected becomes 1. With no match the first offer is selected.
      if (package == arg->selectData) selected = int(offers_.size());
      Add(package, point, goods);
    }
    // Must come before the lines below, which index offers_.
    if (offers_.empty()) return Close();
    offers_[std::size_t(selected)].tab->tabToggle->isOn.Set(true);
    // Called beside the toggle, so that the page appears whether or not setting the toggle reports
    // a change.
    Select(selected);
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { TakeSoldAway(); });
  }

  // Those that end first come first.
  std::vector<std::pair<std::int64_t, Ref<PopupShopData>>> Sorted() const {
    // The key is the end time, then orderIndex; a package without goods or row counts as 0. Of two
    // that end together, index 1 comes before index 2, and one without a row before both.
    auto order = [](const Ref<PopupShopData>& package) {
      auto goods = ZKUserInfo::my.shopData->GetLimitShopInfo(package->popupShopUID);
      auto row = goods ? Tables().PopupShop.Find(&PopupShopScript::goodsID, goods->goodsID) : nullptr;
      return std::pair(package->endTime, row ? row->orderIndex : 0);
    };
    std::vector<std::pair<std::int64_t, Ref<PopupShopData>>> packages(
        arg->popupShopDataWithPoint.begin(), arg->popupShopDataWithPoint.end());
    // Sorts a copy, so the argument keeps its order. Packages with equal keys stay in the order
    // they came in.
    std::ranges::stable_sort(packages, {}, [&](auto& one) { return order(one.second); });
    return packages;
  }
  void Add(const Ref<PopupShopData>& package, std::int64_t point, const Ref<ShopInfo>& goods) {
    // Taken before push_back, so it is the index of the new entry. The callbacks keep this number
    // and not a reference to the entry, which would dangle once the vector grows.
    int place = int(offers_.size());
    auto* tab = tabOrigin->node().Copy(tabOrigin->node().Parent()).Get<LimitPackageTabButton>();
    auto* page = limitPackageShopOrigin->node().Copy(mainContentObj.get()).Get<LimitPackageShop>();
    offers_.push_back({tab, page});
    tab->Init(*package, *goods);
    tab->node().SetActive(true);
    page->node().SetActive(false);
    // The tab goes off first, since SelectRemaining goes by the visible tabs and would otherwise
    // pick the ended offer again.
    page->Init(package, point, goods, [this, place] {
      offers_[std::size_t(place)].tab->node().SetActive(false);
      SelectRemaining();
    });
    // A toggle that goes off is ignored; the one that comes on sets all the pages.
    tab->tabToggle->isOn.Changed().Subscribe(this, [this, place](bool on) { if (on) Select(place); });
  }

  void Select(int place) {
    for (std::size_t i = 0; i < offers_.size(); ++i) offers_[i].page->node().SetActive(int(i) == place);
  }
  // Takes the first visible tab in the order of offers_, whichever page was shown before. If offer
  // 0 of three ends, offer 1 is next.
  void SelectRemaining() {
    for (std::size_t i = 0; i < offers_.size(); ++i)
      if (offers_[i].tab->node().ActiveSelf()) {
        offers_[i].tab->tabToggle->isOn.Set(true);
        return Select(int(i));
      }
    Close();
  }

  // Runs at each change of the user's data. Hidden tabs are passed over, as their offers have
  // ended. End only hides things and leaves offers_ as it is, so the loop can go on.
  void TakeSoldAway() {
    for (auto& [tab, page] : offers_)
      if (tab->node().ActiveSelf() && Shop().IsPackageSold(page->package->popupShopUID, page->packagePoint))
        page->End();
  }

  std::vector<Offer> offers_;
};

static const Registered<LimitPackageTabButton> tab("LimitPackageTabButton");
static const Registered<LimitPackageShop> page("LimitPackageShop");
static const RegisteredPopup<PopupLimitPackageShop> popup(
    "PopupLimitPackageShop", {.example = Examples::Of<PBLimitPackageShop>([](auto& arg) {
                                // Offers all the limited goods for two days with 0 points. It sets
                                // no selectData, so the first tab is selected.
                                for (auto& [uid, goods] : ZKUserInfo::my.shopData->limitShopInfo) {
                                  auto package = New<PopupShopData>();
                                  package->popupShopUID = uid;
                                  package->endTime = Clock::Utc() + TimeSpan::Days(2);
                                  arg.popupShopDataWithPoint.push_back({0, package});
                                }
                              })});
