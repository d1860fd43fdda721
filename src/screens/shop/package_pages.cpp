#include "screens/shop/package_pages.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/lists.hpp"
#include "model/rules/times.hpp"
#include "state/icons.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/units/level_curves.hpp"
#include "state/user_info.hpp"
#include "ui/extension/goods_price.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {
ShopData& Shop() { return *ZKUserInfo::my.shopData; }
}  // namespace

void AskPackagePurchase(std::int64_t shopUID) {
  auto ask = New<PBShopPurchaseArg>();
  ask->shopUID = shopUID;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPurchaseDayRewardPackage, ask);
}
void ShowPackagePrice(const ShopInfo& goods, ShopBuyButton& unlimited, ShopBuyButton& limited, const Link<Node>& complete, const Link<ZWTMPro>& completeText) {
  bool left = Shop().IsGoodsRemainBuyCount(goods);
  unlimited.node().SetActive(false);
  limited.node().SetActive(false);
  if (complete) complete->SetActive(!left);
  if (left) DataManager::SetGoodsPriceButton(goods.buyInitType == BuyInitType::Normal ? unlimited : limited, goods);
  else if (completeText) completeText->SetStringID(goods.buyInitType == BuyInitType::ShopDayRewardPackage ? 28705 : 25853);
}

// What all pages have ---------------------------------------------------------------------------

void BasePackageShop::Init(const Ref<ShopInfo>& goods) {
  Info = goods;
  if (auto row = DataManager::GetShopInfoScript(goods->goodsID)) {
    titleText->SetStringID(row->title);
    if (desc1Text) desc1Text->SetStringID(row->subscript);
  }
}
void BasePackageShop::Start() {
  for (auto* button : {buy1Button.get(), buy2Button.get()}) button->clicked.SubscribeFirst(0.5, this, [this] { AskPackagePurchase(Info->ShopUID); });
  auto redraw = [this](auto&&...) {
    SetPrice();
    UpdateUI();
  };
  auto& events = Managers::Server().Events();
  events.OnBuyShopItemAck.Subscribe(this, redraw);
  events.OnCashPurchaseRewardAck.Subscribe(this, redraw);
  if (moveShopBtn) {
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
void BasePackageShop::SetPrice() {
  ShowPackagePrice(*Info, *buy1btn, *buy2btn, buyCompleteObj, completeText);
  buy1Button->node().SetActive(buy1btn->node().ActiveSelf());
  buy2Button->node().SetActive(buy2btn->node().ActiveSelf());
}
bool BasePackageShop::IsBought() const { return Shop().CalcCurrentBuyCount(Info->ShopUID) != 0; }

// Day by day ------------------------------------------------------------------------------------

void DayRewardPackage::Start() {
  BasePackageShop::Start();
  Managers::Server().Events().OnRewardShopDayRewardPackageDataAck.Subscribe(this, [this](auto&&...) {
    SetPrice();
    UpdateUI();
  });
}
void DayRewardPackage::Init(const Ref<ShopInfo>& goods) {
  BasePackageShop::Init(goods);
  auto rows = DataManager::GetDayRewardPackageByGoodsID(goods->goodsID);
  days_.Clear();
  auto first = Find(rows, &ShopDayRewardPkScript::firstReward, true);
  auto last = rows.empty() ? nullptr : rows[rows.size() - 1];
  rewardImmediately->node().SetActive(bool(first));
  rewardFinalItemOrigin->node().SetActive(last && last != first);
  auto add = [this](DayRewardItem& item, auto& row, bool immediately) {
    item.Init(row, immediately);
    itemList_.push_back(&item);
  };
  if (first) add(*rewardImmediately, first, true);
  for (auto& row : rows) if (row != first && row != last) add(days_.Add(), row, false);
  if (last && last != first) add(*rewardFinalItemOrigin, last, false);
  rewardFinalItemOrigin->node().SetAsLastSibling();
  SetPrice();
  UpdateUI();
}
void DayRewardPackage::UpdateUI() {
  auto paid = Shop().GetShopDayRewardPackageDataByGoodID(Info->goodsID);
  if (!IsBought() || !paid) return;
  int last = 0;
  for (auto& item : itemList_) last = std::max(last, item->GetDay());
  bool over = paid->rewardCount >= last && Info->buyInitType == BuyInitType::ShopDayRewardPackage;  // it can be bought again
  for (auto& item : itemList_) {
    if (!over && paid->rewardCount >= item->GetDay()) item->SetComplete();
    else if (!over && paid->dayRewardCount >= item->GetDay()) item->SetSelect();
    else item->DeSelect();
  }
}

// Level by level --------------------------------------------------------------------------------

class LevelUpPackage final : public BasePackageShop {
 public:
  Link<LevelUpPackageItem> rewardItemOrigin{this, "rewardItemOrigin"}, rewardFinalItemOrigin{this, "rewardFinalItemOrigin"};

  void Init(const Ref<ShopInfo>& goods) override {
    BasePackageShop::Init(goods);
    auto rows = DataManager::GetLevelUpPackageByGoodID(goods->goodsID);
    levels_.Clear();
    for (auto& row : rows) {
      auto& item = row == rows[rows.size() - 1] ? *rewardFinalItemOrigin : levels_.Add();
      item.Init(row);
      itemList_.push_back(&item);
    }
    rewardFinalItemOrigin->node().SetAsLastSibling();
    SetPrice();
    UpdateUI();
  }
  void UpdateUI() override {
    auto paid = Shop().GetShopLevelUpRewardPackageDataByGoodID(Info->goodsID);
    if (!IsBought() || !paid) return;
    for (auto& item : itemList_) {
      if (paid->rewardLevel >= item->GetLevel()) item->SetComplete();
      else if (DataManagerExtension::GetUserLevel(*ZKUserInfo::my.gameProgressInfo) >= item->GetLevel()) item->SetSelect();
      else item->DeSelect();
    }
  }

 private:
  void Start() override {
    BasePackageShop::Start();
    Managers::Server().Events().OnShopLevelRewardPackageDataAck.Subscribe(this, [this](auto&&...) {
      SetPrice();
      UpdateUI();
    });
  }
  Copies<LevelUpPackageItem> levels_{rewardItemOrigin};
  std::vector<Handle<LevelUpPackageItem>> itemList_;
};

static const Registered<DayRewardPackage> day("DayRewardPackage");
static const Registered<LevelUpPackage> level("LevelUpPackage");
