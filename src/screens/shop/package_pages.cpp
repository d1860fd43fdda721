/*
 * Draws the pages of packages that pay out in steps, with their price and the way to the shop.
 * Init stores the goods, fills the steps from the tables and marks them; Start then subscribes to
 * changed results and redraws on each. A redraw updates the price first and then calls UpdateUI,
 * where each page compares the package's progress with the day or level of its steps. Init has to
 * come before Start, because the redraw reads the goods that Init stored.
 */
#include "screens/shop/package_pages.hpp"

#include "model/lists.hpp"
#include "state/icons.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/units/level_curves.hpp"
#include "state/user_info.hpp"
#include "ui/extension/goods_price.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

constexpr int RunningLabel = 28705, Bought = 25853;

void PackagePrice::Init(const Ref<ShopInfo>& goods, std::int64_t packagePoint) {
  goods_ = goods;
  packagePoint_ = packagePoint;
  // The buttons are wired on the first Init alone, so a second Init does not make one press ask
  // twice. The handler reads goods_ and packagePoint_ when it is pressed, and so asks for the
  // goods of the latest Init.
  if (!std::exchange(wired_, true))
    for (auto* button : {buy1Button.get(), buy2Button.get()})
      button->clicked.SubscribeFirst(0.5, owner_, [this] {
        auto ask = New<PBShopPurchaseArg>();
        ask->shopUID = goods_->ShopUID;
        ask->packagePoint = packagePoint_;
        Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPurchaseDayRewardPackage, ask);
      });
  Show();
}
void PackagePrice::Show() {
  // Any buyInitType other than Normal counts as limited. With purchases left exactly one of the
  // two buttons shows, and with none left both are hidden and the completed mark takes their
  // place.
  bool left = Shop().IsGoodsRemainBuyCount(*goods_), limited = goods_->buyInitType != BuyInitType::Normal;
  buy1Button->node().SetActive(left && !limited);
  buy2Button->node().SetActive(left && limited);
  if (buyCompleteObj) buyCompleteObj->SetActive(!left);
  // Only the button that shows gets a price. The completed text tells a day package, which may
  // still be paying, from goods that are simply bought.
  if (left) DataManager::SetGoodsPriceButton(limited ? *buy2btn : *buy1btn, *goods_);
  else if (completeText)
    completeText->SetStringID(goods_->buyInitType == BuyInitType::ShopDayRewardPackage ? RunningLabel : Bought);
}

// What all pages have ---------------------------------------------------------------------------

void BasePackageShop::Init(const Ref<ShopInfo>& goods) {
  Info = goods;
  price.Init(goods);
  if (auto row = DataManager::GetShopInfoScript(goods->goodsID)) {
    titleText->SetStringID(row->title);
    if (desc1Text) desc1Text->SetStringID(row->subscript);
  }
}
void BasePackageShop::Start() {
  auto redraw = [this] {
    price.Show();
    UpdateUI();
  };
  ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, redraw);  // it was bought or has paid, or a day or level has come
  redraw();                                                  // also before its tab was chosen
  if (moveShopBtn) {
    // Checked once, when the page starts: a page that starts while the shop is open needs no
    // button to go there.
    moveShopBtn->node().SetActive(!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupShop));
    moveShopBtn->clicked.Subscribe(this, [this] {
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShop);
      if (onLeave) onLeave();
    });
  }
  auto row = DataManager::GetShopInfoScript(Info->goodsID);
  if (row && backGroundImage) Run(Icons::LoadShopBackGroundImage(backGroundImage, row->backGroundImg));
  if (row && backUnitImage) Run(Icons::LoadShopBackGroundUnitImage(backUnitImage, row->backGroundImgUnit));
}
bool BasePackageShop::IsBought() const { return Shop().CalcCurrentBuyCount(Info->ShopUID) != 0; }

// Day by day ------------------------------------------------------------------------------------

void DayRewardPackage::Init(const Ref<ShopInfo>& goods) {
  BasePackageShop::Init(goods);
  auto rows = DataManager::GetDayRewardPackageByGoodsID(goods->goodsID);
  days_.Clear();
  auto first = Find(rows, &ShopDayRewardPkScript::firstReward, true);
  // The last row is the last in table order, whatever its day. It is null for a package without
  // rows, and then the final step stays hidden.
  auto last = rows.empty() ? nullptr : rows.back();
  rewardImmediately->node().SetActive(bool(first));
  // A single row that is both first and last shows in the immediate step alone. For four rows of
  // which the first is the immediate one, that row and the fourth use the two fixed steps, and the
  // two between become copies.
  rewardFinalItemOrigin->node().SetActive(last && last != first);
  auto add = [this](DayRewardItem& item, auto& row, bool immediately) {
    item.Init(row, immediately);
    itemList_.push_back(&item);
  };
  if (first) add(*rewardImmediately, first, true);
  for (auto& row : rows) if (row != first && row != last) add(days_.Add(), row, false);
  if (last && last != first) add(*rewardFinalItemOrigin, last, false);
  // The copies were added after the final step was placed, so it is moved behind them to close the
  // row.
  rewardFinalItemOrigin->node().SetAsLastSibling();
  UpdateUI();
}
void DayRewardPackage::UpdateUI() {
  auto paid = Shop().GetShopDayRewardPackageDataByGoodID(Info->goodsID);
  // Without a purchase or progress data the marks stay as they are.
  if (!IsBought() || !paid) return;
  int last = 0;
  // The highest day is searched for, since the order of the steps does not promise that it comes
  // last.
  for (auto& item : itemList_) last = std::max(last, item->GetDay());
  // A package that has paid for its last day can be bought again.
  bool over = paid->rewardCount >= last && Info->buyInitType == BuyInitType::ShopDayRewardPackage;
  for (auto& item : itemList_) {
    // What was taken is tested before what is ready, as a taken day passes both tests. With
    // rewardCount 2 and dayRewardCount 3, days 1 and 2 are complete, day 3 can be taken and day 4
    // has no mark. Once the package is over all marks go, so that it looks new again.
    if (!over && paid->rewardCount >= item->GetDay()) item->SetComplete();
    else if (!over && paid->dayRewardCount >= item->GetDay()) item->SetSelect();
    else item->DeSelect();
  }
}

// Level by level --------------------------------------------------------------------------------

class LevelUpPackage final : public BasePackageShop {
 public:
  Link<LevelUpPackageItem> rewardItemOrigin{this, "rewardItemOrigin"},
      rewardFinalItemOrigin{this, "rewardFinalItemOrigin"};

  void Init(const Ref<ShopInfo>& goods) override {
    BasePackageShop::Init(goods);
    auto rows = DataManager::GetLevelUpPackageByGoodID(goods->goodsID);
    levels_.Clear();
    for (auto& row : rows) {
      // The last row goes to the fixed final step and the others to copies. An empty list never
      // enters the loop, so back() is not called on it.
      auto& item = row == rows.back() ? *rewardFinalItemOrigin : levels_.Add();
      item.Init(row);
      itemList_.push_back(&item);
    }
    rewardFinalItemOrigin->node().SetAsLastSibling();
    UpdateUI();
  }
  void UpdateUI() override {
    auto paid = Shop().GetShopLevelUpRewardPackageDataByGoodID(Info->goodsID);
    if (!IsBought() || !paid) return;
    for (auto& item : itemList_) {
      // A step needs the player's level and must not be taken yet. With rewardLevel 10 and a
      // player at level 25, the step for 10 is complete, the one for 20 can be taken and the one
      // for 30 has no mark.
      if (paid->rewardLevel >= item->GetLevel()) item->SetComplete();
      else if (DataManagerExtension::GetUserLevel(*ZKUserInfo::my.gameProgressInfo) >= item->GetLevel())
        item->SetSelect();
      else item->DeSelect();
    }
  }

 private:
  Copies<LevelUpPackageItem> levels_{rewardItemOrigin};
  std::vector<Handle<LevelUpPackageItem>> itemList_;
};

static const Registered<DayRewardPackage> day("DayRewardPackage");
static const Registered<LevelUpPackage> level("LevelUpPackage");
