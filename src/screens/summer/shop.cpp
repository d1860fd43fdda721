// The shop of the summer event: goods for what the event brings, some more each week.
#include "core/device_manager.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "model/popups/shop.hpp"
#include "state/events/time_events.hpp"
#include "state/icons.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/minigames/summer_event.hpp"
#include "state/seasons.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/extension/goods_price.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/shop/price_buttons.hpp"
#include "ui/shop/purchase_popup.hpp"
#include "ui/shop/shop_keeper.hpp"
#include "ui/widgets/resource_bars.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// One tile of goods. It listens to no server events itself: the popup throws the tiles away and
// makes them anew whenever the goods or the chosen week change.
class SummerShopProductItem final : public Component {
 public:
  Link<Button> purchaseBtn{this, "purchaseBtn"};
  Link<ShopBuyButton> purchaseBtn2{this, "purchaseBtn2"};    // what is left, and the price
  Link<Image> rarityImage{this, "rarityImage"};
  Link<ResourceIconUI> productImage{this, "productImage"};
  Link<ZWTMPro> nameText{this, "nameText"}, rewardCountText{this, "rewardCountText"};
  Link<ZWTMPro> remainWeekText{this, "remainWeekText"};      // from which week on
  Link<Node> lockObj{this, "lockObj"};                       // sold out

  void Init(const Ref<ShopInfo>& goods, int eventID) {
    goods_ = goods;
    eventID_ = eventID;
    if (auto row = DataManager::GetShopInfoScript(goods->goodsID)) nameText->SetStringID(row->title);
    if (auto reward = Tables().GoodsRewardGroup.Find(&GoodsRewardGroupScript::goodsID, goods->goodsID)) {
      rewardCountText->SetText(reward->rewardCount);
      productImage->Init(reward->rewardType);
      auto item = DataManager::GetItemInfoScriptData(reward->rewardType);
      // Turns the rarity into the number of a frame picture: two less, but not below 0. Rarity
      // numbers 0 to 2 all give frame 0, and 3 gives 1. An unknown item, or one above Legend, also
      // falls back to 0.
      int frame = item && item->rarity <= ItemRarity::Legend ? std::max(0, int(item->rarity) - 2) : 0;
      Run(Icons::Show(rarityImage, Icons::Named("ui/scene/randomshop", "randomShop_grade_bx_{}", frame)));
    }
    // The first value tells whether the goods can be bought now, the second from which week on.
    // The week is written when it is above 0, and the text is hidden once the goods are open.
    auto [open, week] = ZKUserInfo::CheckSummerShopItemIsOpen(*goods, eventID);
    remainWeekText->node().SetActive(!open);
    if (week > 0) remainWeekText->SetText(week);
    lockObj->SetActive(SoldOut());
    // Sold out goods cannot be pressed. Goods that are not open yet still can, so that Buy is able
    // to tell in which week they open.
    purchaseBtn->interactable = !SoldOut();
    DataManager::SetGoodsPriceButton(*purchaseBtn2, *goods);
  }

 private:
  // Subscribed once in Awake rather than in Init, so filling the tile again does not add a second
  // handler. Before the first Init there are no goods, hence the test.
  void Awake() override { purchaseBtn->clicked.SubscribeFirst(0.5, this, [this] { if (goods_) Buy(); }); }
  // With a limit of 5 and 4 bought, one is left and the goods are on sale; at 5 bought nothing is
  // left and they are sold out.
  bool SoldOut() const { return goods_->buyCount - ZKUserInfo::my.shopData->CalcCurrentBuyCount(goods_->ShopUID) < 1; }
  void Buy() {
    constexpr int OpensInWeek = 76219;
    // Checked again at the press, because a week may have turned or something may have been bought
    // since the tile was filled.
    auto [open, week] = ZKUserInfo::CheckSummerShopItemIsOpen(*goods_, eventID_);
    // Closed goods with a known week get a notice naming it. A negative week has nothing to name,
    // so the press ends without a word in the next line.
    if (!open && week >= 0) return ShowPush(Format(Managers::String().GetString(OpensInWeek), week), PushState::DOWN);
    if (!open || SoldOut()) return;
    AskHowMany(*goods_);
  }
  Ref<ShopInfo> goods_;
  int eventID_ = 0;
};

// Shows the goods of one week at a time. The tabs set week_, and UpdateUI builds the tiles from
// it. A purchase or a new week goes through UpdateUI as well, so the chosen tab is kept.
class PopupSummerShop final : public PopupOf<PBSummerShop> {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Link<UserResourceInfoUI> resourceInfoUI{this, "resourceInfoUI"};
  Link<ZWTMPro> remainText{this, "remainText"};              // from when to when the event goes
  Link<ShopKeeper> npcAni{this, "npcAni"};
  Link<Toggle> weekOrigin{this, "weekOrigin"};               // a tab for each week
  Link<SummerShopProductItem> productOrigin{this, "productOrigin"};

 private:
  void Start() override {
    backBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    info_ = Tables().SummerEventInfo.Find(&SummerEventInfoScript::summerEventID, arg->summerEventID);
    if (info_) Greet();
    AddWeeks();
    SetRemainTime();
    auto& events = Managers::Server().Events();
    events.OnBuyShopItemAck.Subscribe(this, [this](auto&&...) {
      npcAni->Say(Define::RandomShopNpcState::PURCHASE);
      UpdateUI();
    });
    // Season data may arrive without a new week; CheckWeek sorts that out.
    events.OnGetSeasonDataAck.Subscribe(this, [this](auto&&...) { Run(CheckWeek()); });
  }
  void Greet() {
    resourceInfoUI->Init(info_->shopBuyItemType);
    npcAni->unitID = info_->shopUnitID;
    npcAni->Enter();
  }
  void AddWeeks() {
    auto goods = ZKUserInfo::my.shopData->GetSummerShopInfosByEventID(arg->summerEventID);
    auto weeks = DataManager::GetRandomShoopWeeksByEventID(arg->summerEventID);
    // Both originals are just patterns for the copies and are hidden before the early return, so
    // they do not show in an empty shop either.
    weekOrigin->node().SetActive(false);
    productOrigin->node().SetActive(false);
    if (goods.empty() || weeks.empty()) return;
    std::vector<TabChoice<int>> tabs;
    for (auto& week : weeks) {
      auto& tab = weeks_.Add();
      if (auto* text = tab.node().GetInChildren<ZWTMPro>()) text->SetText(week->weekCount);
      // The tab shows weekCount but stands for index, which is what the goods' shopOpenVal is
      // compared with. The two need not be the same number.
      tabs.push_back({&tab, int(week->index)});
    }
    // The first tab is the one chosen at the start. week_ has to be set before UpdateUI, which
    // picks the goods by it.
    FollowChoice(this, tabs, tabs[0].value, [this](int week) {
      week_ = week;
      UpdateUI();
    });
  }
  // Fetches the goods again instead of keeping them, since a new answer may have replaced them.
  // The old tiles go first, then those of the chosen week are added in the order of ShopIndex.
  void UpdateUI() {
    products_.Clear();
    auto goods = ZKUserInfo::my.shopData->GetSummerShopInfosByEventID(arg->summerEventID);
    for (auto& one :
         SortedByKey(FindAll(goods, &ShopInfo::shopOpenVal, week_), [](auto& one) { return one.ShopIndex; }))
      products_.Add().Init(one, arg->summerEventID);
    if (info_) resourceInfoUI->Init(info_->shopBuyItemType);
    SetRemainTime();
  }
  void SetRemainTime() {
    auto event = ZKUserInfo::GetUserTimeEvent(TimeEventType::SummerEvent, arg->summerEventID);
    if (!event) return;
    auto two = [](int number) { return fmt::format("{:02}", number); };
    auto &from = event->startTime, &to = event->endTime;
    // Whole days since the start, divided by 7 without remainder, counted from 1. After 6.9 days
    // it is week 1, after exactly 7 days week 2, after 13.5 days still week 2.
    int week = int((Clock::Utc() - from).TotalDays()) / 7 + 1;
    remainText->SetText(from.Month(), from.Day(), two(from.Hour()), two(from.Minute()), to.Month(), to.Day(),
                        two(to.Hour()), two(to.Minute()), week);
  }
  // A new week has other limits.
  Task<> CheckWeek() {
    constexpr int ShopHasChanged = 62742;
    int now = ZKUserInfo::SeasonCount(SeasonType::Week);
    // Stores the new count and compares the old one in a single step. As this is done before the
    // wait, a second answer with the same count ends here and does not load the shop twice.
    if (std::exchange(season_, now) == now) co_return;
    co_await Managers::Server().Send(GetShopInfoReq(Managers::Device().MartketType()));
    // An open purchase popup was filled from last week's goods, so it is closed before the tiles
    // are made from the new ones.
    Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupShopSliderPurchase);
    ShowPush(ShopHasChanged, PushState::DOWN);
    UpdateUI();
  }

  Ref<SummerEventInfoScript> info_;
  Copies<Toggle> weeks_{weekOrigin};
  Copies<SummerShopProductItem> products_{productOrigin};
  // The index of the chosen tab, or -1 as long as there are no tabs.
  std::int64_t week_ = -1;
  // Starts with the count at the time of opening, so the first season data of the same week
  // changes nothing.
  int season_ = ZKUserInfo::SeasonCount(SeasonType::Week);
};

const Registered<SummerShopProductItem> product("SummerShopProductItem");
const RegisteredPopup<PopupSummerShop> popup("PopupSummerShop", {.example = Examples::Of<PBSummerShop>([](auto& arg) {
  arg.summerEventID = 1;
})});

}  // namespace
