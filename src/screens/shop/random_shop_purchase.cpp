// Asks before something of the random shop is bought: one, or several at once.
#include "core/game_connection.hpp"
#include "core/request_guard.hpp"
#include "model/popups/shop.hpp"
#include "screens/shop/random_shop_price.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/reward_cell.hpp"

namespace {

// Holds the whole purchase for both popups. They differ in Count, which the price, the check of
// the player's means and the request all go through.
class RandomShopPurchase : public PopupOf<PBRandomShopPurchase> {
 public:
  Link<ResourceRewardUI> reward{this, "reward"};
  Link<ZWTMPro> productNameText{this, "productNameText"};
  Link<ResourceIconUI> resourceIcon{this, "resourceIcon"};
  Link<ZWTMPro> costText{this, "costText"};
  Link<Button> buyBtn{this, "buyBtn"}, cancelBtn{this, "cancelBtn"};

 protected:
  void Start() override {
    cancelBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    buyBtn->clicked.Subscribe(this, [this] { Run(Buy()); });
    if (!arg->info) return Close();
    reward->Init(arg->info->itemType, arg->info->rewardCount);
    if (auto item = DataManager::GetItemInfoScriptData(arg->info->itemType)) productNameText->SetStringID(item->nameID);
    ShowRandomShopPrice(*arg->info, Count(), resourceIcon.get(), *costText);
  }
  // Virtual so that Buy, which is private here, asks the slider for its number without knowing of
  // it.
  virtual int Count() const { return 1; }

 private:
  Task<> Buy() {
    auto& info = *arg->info;
    // A cost of 50 and a count of 3 need 150, so 149 is refused before anything is sent. Goods
    // without a currency are free and skip the refusal whatever the cost says.
    if (ZKUserInfo::GetResourceValue(RandomShopCurrency(info)) < info.cost * Count() && RandomShopCurrency(info))
      co_return Managers::Popup().ShowClientError(Errors::E_Client_Error_NotEnoughResourceValue);
    auto& shop = *ZKUserInfo::my.limitedRandomShopInfo;
    // The season, the day and the slot group together name the goods for the server; the count is
    // read again here, as it stands at the click.
    auto answer = co_await asked_.Send(
        BuyLimitedRandomShopItemReq(shop.weeklySeasonCount, shop.openDay, info.slotGroup, Count()));
    // Two different answers mean success. With any other the popup stays open, so the player can
    // try again or cancel.
    if (answer == Errors::S_OK || answer == Errors::E_BuyLimitedRandomShopItem_BuySuccess) Close();
  }
  RequestGuard asked_{buyBtn};
};

class PopupRandomShopPurchase final : public RandomShopPurchase {};

class PopupRandomShopSliderPurchase final : public RandomShopPurchase {
 public:
  CountPicker count{this, "repeatSlider", "plusBtn", "minusBtn"};
  Link<ZWTMPro> buyAbleResourceText{this, "buyAbleResourceText"};

 private:
  void Start() override {
    RandomShopPurchase::Start();
    // The return in the base class leaves only its own Start, so the missing info must be checked
    // again before the picker uses it.
    if (!arg->info) return;
    // The most that can be bought is given as a function, so the picker can work it out anew. Each
    // count it reports redraws the price for that many, and a count of 0 disables the button.
    count.Offer(0, [this] { return MostRandomShopGoods(*arg->info); }, [this](int times) {
      buyBtn->interactable = times > 0;
      ShowRandomShopPrice(*arg->info, times, resourceIcon.get(), *costText);
      buyAbleResourceText->SetText(times, count.Most());
    });
  }
  int Count() const override { return count.Count(); }
};

}  // namespace

// Shared by both popups and defined above them, because statics of one file are set up in order.
static const auto example = Examples::Of<PBRandomShopPurchase>([](auto& arg) {
  arg.info = Tables().LimitedShopItemInfo.Rows()[2];
  // Buy dereferences this, so the example supplies one of its own; it replaces what the user info
  // held.
  ZKUserInfo::my.limitedRandomShopInfo = New<LimitedRandomShopInfo>();
});
static const RegisteredPopup<PopupRandomShopPurchase> one("PopupRandomShopPurchase", {.example = example});
static const RegisteredPopup<PopupRandomShopSliderPurchase> several(
    "PopupRandomShopSliderPurchase", {.example = example});
