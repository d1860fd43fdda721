// The packages that are open for this player for a few hours, each with its own countdown.
#include "model/lists.hpp"
#include "screens/shop/offer_pages.hpp"
#include "screens/shop/package_pages.hpp"
#include "state/icons.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/countdown.hpp"

namespace {

// Init must come before Start, which dereferences goods_. After that a page has two ways to end,
// its countdown running out or its package being sold, and both lead to End. over_ then keeps the
// timer and the price from being started again.
class SurpriseShopPackage final : public Component {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"};
  Link<ProductReward> rewardOrigin{this, "rewardOrigin"};
  Link<Node> hundredsObj{this, "hundredsObj"};               // holds the first figure, which most times need not
  Links<ZWTMPro> timeText{this, "timeText"};                 // three figures of hours, two of minutes
  Link<CanvasGroup> canvasTimer{this, "canvasTimer"};
  Setting<int> warningColorMinTime{this, "warningColorMinTime", 30};
  Link<Image> backGroundImage{this, "backGroundImage", Optional}, backUnitImage{this, "backUnitImage", Optional};
  PackagePrice price{this};

  void Init(const Ref<PopupShopData>& package, std::int64_t packagePoint, const Ref<ShopInfo>& goods) {
    goods_ = goods;
    packagePoint_ = packagePoint;
    if (auto row = DataManager::GetShopInfoScript(goods->goodsID)) {
      titleText->SetStringID(row->title);
      descText->SetStringID(row->subscript);
    }
    // Cleared first, so that a second Init doesn't add to the rewards of the first.
    rewards_.Clear();
    for (auto& row : DataManager::GetGoodsRewardListByGoodsID(goods->goodsID))
      rewards_.Add().Set(row->rewardType, row->rewardCount);
    end_ = package->endTime;
    price.Init(goods, packagePoint);
  }

 private:
  void Start() override {
    // Once over, the price isn't shown again, so nothing here touches the buttons that End has
    // disabled.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { if (!over_) ShowPrice(); });
    auto row = DataManager::GetShopInfoScript(goods_->goodsID);
    if (row && backGroundImage) Run(Icons::LoadShopBackGroundImage(backGroundImage, row->backGroundImg));
    if (row && backUnitImage) Run(Icons::LoadShopBackGroundUnitImage(backUnitImage, row->backGroundImgUnit));
  }
  void OnEnable() override {                                 // each time its tab is chosen
    canvasTimer->alpha = 0;
    // For a package that is over, the timer stays invisible when its tab is chosen again.
    if (!over_) countdown_.To(end_, [this](TimeSpan left) { SetTimeText(left); }, [this] { End(); });
  }
  void ShowPrice() {
    price.Show();
    if (Shop().IsPackageSold(goods_->ShopUID, packagePoint_)) End();
  }
  void End() {
    over_ = true;
    // Has to stop before the fade: a further tick that finds alpha at 0 would make SetTimeText
    // fade the timer in again.
    countdown_.Stop();
    price.buy1Button->interactable = false;
    price.buy2Button->interactable = false;
    Tweens::Fade(*canvasTimer, 0, 0.5f);
  }
  void SetTimeText(TimeSpan left) {
    // OnEnable sets alpha to 0, so the first tick fades the timer in, and ticks that find it
    // partly visible leave it alone.
    if (canvasTimer->alpha <= 0) Tweens::Fade(*canvasTimer, 1, 0.3f);
    int hours = int(left.TotalHours()), minutes = left.Minutes();
    hundredsObj->SetActive(hours >= 100);
    // 123 hours and 5 minutes give 1, 2, 3, 0, 5. With 7 hours and 42 minutes the figures are 0,
    // 0, 7, 4, 2, and the first is hidden.
    int figures[] = {hours / 100, hours / 10 % 10, hours % 10, minutes / 10, minutes % 10};
    for (std::size_t i = 0; i < std::min(timeText.size(), std::size(figures)); ++i) {
      timeText[i]->SetPlain(std::to_string(figures[i]));
      // With the default of 30, the figures turn red at 0 hours and 30 minutes but not at 31. They
      // are never turned back here.
      if (hours < 1 && minutes <= warningColorMinTime) timeText[i]->SetColor({1, 0, 0, 1});
    }
  }
  Ref<ShopInfo> goods_;
  std::int64_t packagePoint_ = 0;
  DateTime end_;
  bool over_ = false;
  Copies<ProductReward> rewards_{rewardOrigin};
  Countdown countdown_{this};
};

class PopupSurpriseShop final : public OfferPages<SurpriseShopPackage> {
  void Start() override {
    OfferPages::Start();
    // The key of the map is the package point that the page needs for its price and its sold
    // check. A package whose goods aren't found gets no page, and if none is left the popup
    // closes.
    for (auto& [point, package] : Shop().GetActiveLimitPopupShopDataDic())
      if (auto goods = Shop().GetShopInfo(package->popupShopUID)) Add(*goods)->Init(package, point, goods);
    if (!pages_.size()) return Close();
    pages_.Select(0);
  }
};

}  // namespace

static const Registered<SurpriseShopPackage> page("SurpriseShopPackage");
static const RegisteredPopup<PopupSurpriseShop> registered("PopupSurpriseShop");
