// The player puts something up for sale: he types price and amount, and is told the fee before it is sent.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/screen_covers.hpp"
#include "model/popups/market.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "screens/market/digit_pad_ui.hpp"
#include "screens/market/trade.hpp"
#include "state/items/items.hpp"
#include "tables/constants.hpp"
#include "ui/items/equip_item_stat_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using Defines::ConstDefType;
using Extension::ValueToString;

// Text numbers for the notices. PriceTooLow is fetched and formatted first because the least price
// goes into it; the others are passed to ShowPush as they are.
constexpr int CannotPayFee = 25884, NameAPrice = 25889, PriceTooLow = 25902, SayHowMany = 25890, NoMoreOffers = 25910;

namespace {

// The second step of the sale: it shows the final figures and sends the request. It doesn't close
// after sending; the popup around it does so when the acknowledgement arrives.
class SalesRegistrationConfirmUI final : public Component {
 public:
  Link<TradeItemUI> tradeItemUI{this, "tradeItemUI"};
  Link<ZWTMPro> itemNameText{this, "itemNameText"}, unitPriceText{this, "unitPriceText"},
      totalPriceText{this, "totalPriceText"}, feeText{this, "feeText"};
  Link<Button> cancelBtn{this, "cancelBtn"}, registerBtn{this, "registerBtn"};

  // Works on a copy, so that writing the chosen amount into itemCount leaves the caller's item
  // with its full stack. The count must be at least 1 because it divides the price;
  // PopupTradeSalesItem::Confirm sees to that.
  void Open(const Ref<TradeItemData>& item, std::int64_t price, std::int64_t count) {
    item_ = New<TradeItemData>(*item);
    item_->itemCount = count;
    price_ = price;
    tradeItemUI->Init(item_);
    Trade::ShowName(*itemNameText, item->itemType);
    // The price is for the whole lot: 1000 for 4 pieces shows 250 each.
    unitPriceText->SetText(ValueToString(double(price) / double(count)));
    totalPriceText->SetText(ValueToString(price));
    feeText->SetText(ValueToString(Fee()));
    feeText->SetColor(Fee() > double(Gold()) ? Color{1, 0, 0, 1} : Color());
    node().SetActive(true);
  }
  void Close() { node().SetActive(false); }

 private:
  void Start() override {
    cancelBtn->clicked.Subscribe(this, [this] { Close(); });
    registerBtn->clicked.Subscribe(this, [this] { Register(); });
  }
  // The constant counts in thousandths: a price of 12345 at 50 gives 617.25, of which Register
  // compares 617 with the player's gold.
  double Fee() const {  // only its whole part is taken
    return double(price_ * DataManager::GetConstValue(ConstDefType::TradeItemGoldComission1000)) / 1000;
  }
  static std::int64_t Gold() { return ZKUserInfo::GetResourceValue(Extension::ToID(Defines::ItemCoinType::Gold)); }
  // Gold is read again at the press, since it may have changed while the panel was open. What is
  // sent is the price of the lot, not of one piece.
  void Register() {
    if (Gold() < std::int64_t(Fee())) return ShowPush(CannotPayFee, 1);
    asked_.Send(RegistTradeItemReq(item_->tradeUID, int(item_->itemCount), price_));
  }
  Ref<TradeItemData> item_;
  std::int64_t price_ = 0;
  RequestGuard asked_{registerBtn};
};

// Start wires the controls, Open waits for the quote and reveals the form, Redraw follows the
// typing, and Confirm passes valid numbers to confirmUI. One pad serves both numbers; the two
// toggles decide which one it edits.
class PopupTradeSalesItem final : public PopupOf<PBTradeSaleItemArg> {
 public:
  Link<Node> registerObj{this, "registerObj"};  // hidden until the usual prices are known
  Link<TradeItemUI> tradeItemUI{this, "tradeItemUI"};
  Link<ZWTMPro> itemNameText{this, "itemNameText"}, minimumPriceText{this, "minimumPriceText"};
  Link<ZWTMPro> yesterdayAvgPriceText{this, "yesterdayAvgPriceText"}, weeklyAvgPriceText{this, "weeklyAvgPriceText"};
  Link<EquipItemStatInfoUI> statInfo{this, "statInfo"};  // what the buyer gets
  Link<ZWTMPro> unitPriceText{this, "unitPriceText"}, minimumTotalText{this, "minimumTotalText"},
      commissionText{this, "commissionText"};
  Link<ZWTMPro> priceText{this, "priceText"}, countText{this, "countText"};
  Link<Toggle> priceToggle{this, "priceToggle"}, countToggle{this, "countToggle"};
  Link<DigitPadUI> keys{this, "keys"};
  Link<Button> closeBtn{this, "closeBtn"}, cancelBtn{this, "cancelBtn"}, confirmBtn{this, "confirmBtn"};
  Link<SalesRegistrationConfirmUI> confirmUI{this, "confirmUI"};

  // An open confirmation takes the back step for itself; OnCallback fires only when the player
  // leaves the form, not when the sale went through.
  void PressBackButton() override {
    if (confirmUI->node().Active()) return confirmUI->Close();
    if (arg->OnCallback) arg->OnCallback->Fire();
    Close();
  }

 private:
  void Start() override {
    registerObj->SetActive(false);
    confirmUI->Close();
    auto on = [this](const Link<Button>& button, std::function<void()> then) {
      button->clicked.Subscribe(this, std::move(then));
    };
    on(closeBtn, [this] { PressBackButton(); });
    on(cancelBtn, [this] { PressBackButton(); });
    on(confirmBtn, [this] { Confirm(); });
    // Set before the handler is subscribed, so this first switch doesn't start the pad. Open does
    // that once the form can be seen.
    priceToggle->isOn.Set(true);
    // A toggle also reports being switched off. Without the test, the one just left could take the
    // pad back from the one just chosen.
    priceToggle->isOn.Changed().Subscribe(this, [this](bool on) { if (on) keys->Edit(price_); });
    // The pad is given the stack size together with count_; Confirm itself tests only that the
    // count is at least 1.
    countToggle->isOn.Changed().Subscribe(this, [this](bool on) {
      if (on) keys->Edit(count_, arg->ItemData->itemCount);
    });
    keys->OnTyped.Subscribe(this, [this] { Redraw(); });
    Managers::Server().Events().OnRegistTradeItemAck.Subscribe(this, [this](auto&) { Close(); });
    arg->ItemData ? Run(Open()) : Close();
  }

  // Asks for the prices of this very type, awake and enhance. On an error the popup closes with
  // registerObj still hidden, so the player never sees a form without prices.
  Task<> Open() {
    auto& item = *arg->ItemData;
    // Held in an optional so that the waiting sign can be taken down as soon as the answer is in,
    // and not only when the coroutine ends.
    std::optional<WaitSign> sign(std::in_place);
    auto answer = co_await Managers::Server().Send(GetTradeItemQuoteReq(item.itemType, item.awake, item.enhance));
    sign.reset();
    if (answer != Errors::S_OK) co_return Close();
    quote_ = answer->quote;
    tradeItemUI->Init(arg->ItemData);
    Trade::ShowName(*itemNameText, item.itemType);
    bool equipment = ExtendedHelper::GetItemType(item.itemType) == Defines::ItemType::Equipment;
    statInfo->node().SetActive(equipment);
    if (equipment) statInfo->Init(*Trade::ItemOf(item), 1);
    minimumPriceText->SetText(ValueToString(quote_->minimumCost));
    yesterdayAvgPriceText->SetText(ValueToString(quote_->yesterdayAverage));
    weeklyAvgPriceText->SetText(ValueToString(quote_->lastWeekAverage));
    // Thousandths become a whole percentage: 100 shows as 10, and 125 as 12 because the fraction
    // is cut off.
    commissionText->SetText(
        int(float(DataManager::GetConstValue(ConstDefType::TradeItemCoinComission1000)) * 0.001f * 100));
    registerObj->SetActive(true);
    keys->Edit(price_);
  }

  // Both numbers can be in the middle of typing, so a count of 0 shows a unit price of 0 and isn't
  // divided by. minimumCost is per piece: 30 with a count of 4 shows 120. Until the quote has
  // arrived that total is 0.
  void Redraw() {
    auto price = price_.Value(), count = count_.Value();
    priceText->SetText(ValueToString(price));
    countText->SetText(ValueToString(count));
    unitPriceText->SetText(ValueToString(count ? double(price) / double(count) : 0));
    minimumTotalText->SetText(ValueToString(quote_ ? quote_->minimumCost * double(count) : 0));
  }

  // The checks run from price to amount to free offers, and the first that fails gives the notice.
  // The least price applies to the whole lot, not to one piece. With a limit of 10 offers, a
  // player who already has 10 is refused.
  void Confirm() {
    auto price = price_.Value(), count = count_.Value(),
         least = DataManager::GetConstValue(ConstDefType::TradeItemMinTradeCost);
    if (price < 1) return ShowPush(NameAPrice, 1);
    if (price < least) return ShowPush(Format(Managers::String().GetString(PriceTooLow), least), 1);
    if (count < 1) return ShowPush(SayHowMany, 1);
    if (arg->curSalesCount >= DataManager::GetConstValue(ConstDefType::RegistTradeItemMaxCount))
      return ShowPush(NoMoreOffers, 1);
    confirmUI->Open(arg->ItemData, price, count);
  }

  DigitPad price_{{0}}, count_{{1}};
  Ref<TradeItemQuote> quote_;
};

const Registered<SalesRegistrationConfirmUI> confirm("SalesRegistrationConfirmUI");
// The example needs ItemData, since Start closes the popup without it.
const RegisteredPopup<PopupTradeSalesItem> popup(
    "PopupTradeSalesItem", {.example = Examples::Of<PBTradeSaleItemArg>([](auto& arg) {
                              arg.ItemData = New<TradeItemData>();
                              arg.ItemData->itemType = Examples::Sword;
                              arg.ItemData->itemCount = 1;
                            })});

}  // namespace
