// Ask how many of some goods are to be bought at once.
#include "core/device_manager.hpp"
#include "core/request_guard.hpp"
#include "model/popups/shop.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "state/arena/series.hpp"
#include "state/chosen.hpp"
#include "state/items/items.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/examples.hpp"
#include "ui/shop/purchase_popup.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/resource_bars.hpp"
#include "ui/widgets/reward_list.hpp"

// Shared course of the popups that ask for a count. A derived Start calls Find first and returns
// if it fails, because Offer, Cost and Buy all use info without checking it. Offer then sets up
// the picker, whose changes arrive in ShowChoice.
template <class Arg>
class SliderPurchase : public PopupOf<Arg> {
 public:
  CountPicker count{this, "repeatSlider", "plusBtn", "minusBtn"};
  Link<Button> buyBtn{this, "buyBtn"}, cancelBtn{this, "cancelBtn"};
  Link<ZWTMPro> costText{this, "costText"}, buyAbleResourceText{this, "buyAbleResourceText"};

 protected:
  // The buttons and the closing on an answer are connected before the lookup. After a false the
  // popup is already closing, so the caller must not go on to Offer.
  bool Find(std::int64_t shopUID) {              // false: the goods aren't sold, and the popup goes
    cancelBtn->clicked.Subscribe(this, [this] { this->PressBackButton(); });
    buyBtn->clicked.Subscribe(this, [this] { Buy(); });
    CloseOnceBought(*this);
    info = Shop().TryGetShopInfoByUID(shopUID);
    if (info) return true;
    Managers::Popup().ShowClientError(Errors::E_Client_Error_EmptyShopInfo);
    this->Close();
    return false;
  }
  // The limit comes as a function, not a number, so the picker can work it out when it needs it.
  // Both callbacks use this popup.
  void Offer(std::function<std::int64_t()> most, ResourceIconUI& costIcon) {
    costIcon.Init(Shop().GetGoodsCost(info->ShopUID)->ItemType);
    count.Offer(0, std::move(most), [this](int) { ShowChoice(); });
  }
  virtual void ShowChoice() {
    // A count of 0 can't be sent: the button is off until at least one is chosen.
    buyBtn->interactable = count.Count() > 0;
    costText->SetPlain(Extension::ValueToString(Cost()));
    buyAbleResourceText->SetText(count.Count(), count.Most());
  }

  Ref<ShopInfo> info;

 private:
  // Must stay declared after buyBtn: members are built in order of declaration, and the guard is
  // built from the button.
  RequestGuard asked_{buyBtn};

  std::int64_t Cost() const {
    // The purchase record is a temporary that lives until this call ends, so its raw pointer must
    // not be kept.
    return ShopData::GetCalcGoodsCost(*info, Shop().TryGetUserPurchaseInfoByUid(info->ShopUID).get(), count.Count());
  }
  void Buy() {
    // This compares the cost of the whole count, while the check before opening looked at the
    // price of one. If three cost 300 and the player holds 250, nothing is sent; with exactly 300
    // the request goes out.
    if (ZKUserInfo::GetResourceValue(Shop().GetGoodsCost(info->ShopUID)->ItemType) < Cost())
      return Managers::Popup().ShowClientError(Errors::E_Client_Error_NotEnoughResourceValue);
    // The popup stays open after sending; the answer subscribed to in Find closes it.
    asked_.Send(BuyShopItemsReq(Managers::Device().MartketType(), info->ShopUID, count.Count()));
  }
};

class PopupShopSliderPurchase final : public SliderPurchase<PBShopSliderPurchase> {
 public:
  Link<ZWTMPro> productNameText{this, "productNameText"}, noticeText{this, "noticeText"};
  Link<ResourceIconUI> resourceIconUI{this, "resourceIconUI"};
  Link<ResourceInfoRewardScrollView> rewardScrollView{this, "rewardScrollView"};

 private:
  void Start() override {
    if (!Find(arg->shopUid)) return;
    // Without a script row the title keeps what it showed; the rest of the popup is still filled.
    if (auto row = DataManager::GetShopInfoScript(info->goodsID)) productNameText->SetStringID(row->title);
    rewardScrollView->SetItemList(ContentsOf(info->goodsID));
    noticeText->node().SetActive(arg->showNoticeText);
    auto most = [this] {
      // Any limit from 0 up is taken as given, so 5 allows five and 0 allows none. Only a negative
      // one asks how many the player can buy.
      return arg->maxCount >= 0 ? arg->maxCount : ZKUserInfo::GetBuyableCountByShopInfo(*info, -1);
    };
    Offer(most, *resourceIconUI);
  }
};

// Coins and tickets, from wherever the player lacks them.
class PopupResourcePurchase final : public SliderPurchase<PBPurchaseResource> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"}, buyCountText{this, "buyCountText"};
  Link<ResourceIconUI> costResourceIcon{this, "costResourceIcon"}, buyTargetIcon{this, "buyTargetIcon"};
  // What the player has.
  Link<UserResourceInfoUI> userResourceIcon{this, "userResourceIcon"}, userUseResource{this, "userUseResource"};

 private:
  void Start() override {
    if (!Find(arg->shopUid)) return;
    titleText->SetStringID(arg->titleString);
    descText->SetStringID(arg->descString);
    buyTargetIcon->Init(arg->buyTargetItemType);
    userResourceIcon->Init(arg->buyTargetItemType);
    // This bar shows what is paid with, the one above what is bought.
    userUseResource->Init(Shop().GetGoodsCost(info->ShopUID)->ItemType);
    Offer([this] { return Shop().GetOnceBuyableCount(info->ShopUID); }, *costResourceIcon);
  }
  void ShowChoice() override {
    // The base sets the button, the cost and the count against its limit; this adds the count
    // alone. Offer's callback reaches this override through the virtual call.
    SliderPurchase::ShowChoice();
    buyCountText->SetText(count.Count());
  }
};

// Tickets for the arena, as many as may be bought at once.
class PopupDailyDungeonTiketbuy final : public SliderPurchase<PopupArg> {
 public:
  Link<ZWTMPro> haveticketText{this, "haveticketText"};
  Link<ResourceIconUI> costResourceIcon{this, "costResourceIcon"};

 private:
  void Start() override {
    constexpr auto Ticket = Extension::ToID(Defines::ItemTicketType::Arena);
    // Cleared before the lookup, so it is gone even if the popup closes at once.
    Chosen<LocalTempArena>.reset();
    auto offer = DataManager::GetDirectBuyScript(Ticket);
    // Without an offer row, -1 is looked up instead, and Find decides whether the popup stays.
    if (!Find(offer ? offer->ShopUID : -1)) return;
    haveticketText->SetText(ZKUserInfo::GetResourceValue(Ticket));
    auto most = [this] {
      // The lower limit wins: if the shop allows 8 and the constant is 5, the picker stops at 5.
      return std::min(Shop().GetOnceBuyableCount(info->ShopUID),
                      DataManager::GetConstValue(Defines::ConstDefType::ArenaTicketBuyMaxCount));
    };
    Offer(most, *costResourceIcon);
  }
};

static const RegisteredPopup<PopupDailyDungeonTiketbuy> tickets("PopupDailyDungeonTiketbuy");
static const RegisteredPopup<PopupShopSliderPurchase> goods("PopupShopSliderPurchase", {
    .example = Examples::Of<PBShopSliderPurchase>([](auto& arg) { arg.shopUid = 51; })});
static const RegisteredPopup<PopupResourcePurchase> resource("PopupResourcePurchase", {
    .example = Examples::Of<PBPurchaseResource>([](auto& arg) {
      // All fields come from the same row, so goods, item and texts belong together. The table
      // needs at least one row.
      auto offer = Tables().GoodsDirectBuy.Rows()[0];
      arg.shopUid = offer->ShopUID;
      arg.buyTargetItemType = offer->ItemType;
      arg.titleString = offer->TitleID;
      arg.descString = offer->DescID;
    })});
