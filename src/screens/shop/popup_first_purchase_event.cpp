// The offer for somebody who has never bought anything: a package that pays for three days.
#include "screens/shop/package_pages.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "tables/constants.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Days() stops at this many different days, so later days of a longer package are not listed here.
constexpr int DaysShown = 3;

// Names one entry of the list by its goods and day; the entry looks up its rewards from these
// itself.
struct Day {
  std::int64_t goodsID = 0;
  int day = 0;
};

class FirstPurchaseDayRewardScrollViewItem final : public BaseScrollViewItem<Day> {
 public:
  Link<ZWTMPro> dayText{this, "dayText"};
  Link<DayRewardItem> rewardItemOrigin{this, "rewardItemOrigin"};

  void Init(const Day& day, int) override {
    dayText->SetText(day.day);
    rewards_.Clear();
    // The handles go together with the copies they point to, or Mark would still reach steps of
    // the entry's former day.
    items_.clear();
    // A day may have several rows, and each one becomes a step of its own in the same entry.
    for (auto& row : DataManager::GetDayRewardPackageByGoodsID(int(day.goodsID)))
      if (row->dayCount == day.day) {
        items_.push_back(&rewards_.Add());
        items_.back()->Init(row, false);
      }
    day_ = day.day;
  }
  // Marks all steps of this entry alike, since they share one day. With taken 1 and ready 2, day 1
  // is complete, day 2 can be taken and day 3 has no mark; with all set, every step is complete
  // whatever the counts.
  void Mark(int taken, int ready, bool all) {
    for (auto& item : items_) {
      if (all || taken >= day_) item->SetComplete();
      else if (ready >= day_) item->SetSelect();
      else item->DeSelect();
    }
  }

 private:
  Copies<DayRewardItem> rewards_{rewardItemOrigin};
  std::vector<Handle<DayRewardItem>> items_;
  int day_ = 0;
};
class FirstPurchaseDayRewardScrollView final : public BaseScrollView<FirstPurchaseDayRewardScrollViewItem, Day> {};

class PopupFirstPurchaseEvent final : public PopupOf<PBFirstPurchaseEvent> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, moveShopBtn{this, "moveShopBtn"};
  PackagePrice price{this};
  Link<FirstPurchaseDayRewardScrollView> scrollView{this, "scrollView"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    auto days = Days();
    // An offer without goods or without days ends here, before anything calls Redraw. Redraw
    // relies on that: it dereferences the goods and takes the last of Days() unchecked.
    if (days.empty()) return Close();
    moveShopBtn->node().SetActive(arg->showMoveShopBtn);
    moveShopBtn->clicked.SubscribeFirst(0.5, this, [this] { engine::Start(GoToShop(arg->shopInfo, popupUID)); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { Redraw(); });
    // The entries must exist before Redraw at the end of Start can mark them.
    scrollView->SetItemList(days);
    price.Init(arg->shopInfo);
    Redraw();
  }
  // Collects the different days in table order, each with the goods it belongs to. Rows for days
  // 1, 1, 2, 3 and 4 give 1, 2 and 3: the second 1 is a duplicate, and 4 comes after the list is
  // full. Missing goods give an empty list.
  std::vector<Day> Days() const {
    std::vector<Day> days;
    if (!arg->shopInfo) return days;
    for (auto& row : DataManager::GetDayRewardPackageByGoodsID(arg->shopInfo->goodsID))
      if (days.size() < DaysShown && std::ranges::find(days, row->dayCount, &Day::day) == days.end())
        days.push_back({row->goodsID, row->dayCount});
    return days;
  }
  void Redraw() {
    auto& goods = *arg->shopInfo;
    auto& shop = *ZKUserInfo::my.shopData;
    price.Show();
    auto paid = shop.GetShopDayRewardPackageDataByGoodID(goods.goodsID);
    // The price is already up to date here; until the package is bought and has progress data, the
    // steps keep their marks.
    if (!shop.CalcCurrentBuyCount(goods.ShopUID) || !paid) return;
    // The last day shown decides, not the last of the table: with days 1, 2 and 3 listed, a
    // rewardCount of 3 is enough.
    bool all =
        paid->rewardCount >= Days().back().day && goods.buyInitType == Defines::BuyInitType::ShopDayRewardPackage;
    for (auto& item : scrollView->GetItem()) item->Mark(paid->rewardCount, paid->dayRewardCount, all);
  }
  // The shop opens, and this offer over it, which then needs no way there.
  static Task<> GoToShop(Ref<ShopInfo> goods, int popup) {
    // A negative result means that the shop will not come, so this offer is left open as it is.
    if (Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShop) < 0) co_return;
    // The wait also ends when the shop is no longer queued, so a shop that never becomes active
    // does not hold this up for ever.
    co_await Until([] {
      return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupShop) ||
             !Managers::Popup().IsWaitPopup(EPOPUP_TYPE::PopupShop);
    });
    // This closes the popup that started the task. The task is static and has its own copies of
    // the goods and the popup's number, so it needs nothing of that popup from here on.
    Managers::Popup().ClosePopupBox(popup);
    auto again = New<PBFirstPurchaseEvent>();
    again->shopInfo = goods;
    again->showMoveShopBtn = false;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupFirstPurchaseEvent, again);
  }
};

}  // namespace

static const Registered<FirstPurchaseDayRewardScrollViewItem> item("FirstPurchaseDayRewardScrollViewItem");
static const Registered<FirstPurchaseDayRewardScrollView> list("FirstPurchaseDayRewardScrollView");
static const RegisteredPopup<PopupFirstPurchaseEvent> registered(
    "PopupFirstPurchaseEvent", {.example = Examples::Of<PBFirstPurchaseEvent>([](auto& arg) {
                                  // The example takes the goods that the constants table names for
                                  // a first payment.
                                  arg.shopInfo = ZKUserInfo::my.shopData->GetShopInfoByGoodID(
                                      int(DataManager::GetConstValue(Defines::ConstDefType::FirstPaymentGoodsID)));
                                })});
