// The player's bid for a lot of the world boss's loot.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/popups/market.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "screens/market/digit_pad_ui.hpp"
#include "screens/market/trade.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using Defines::ItemCoinType;
using Extension::ValueToString;

namespace {

// Start resolves the lot's table row, the pad fills bid_, Confirm checks it and turns on the
// second page, and Bid sends it. Both pages show the same thing, which is why there are two
// TradeItemLine links.
class PopupNameHuntTradeBiddingItem final : public PopupOf<PBNameHuntTradeBiddingItem> {
 public:
  Link<TradeItemLine> line{this, "line"}, confirmLine{this, "confirmLine"};
  Link<ZWTMPro> minimumBidText{this, "minimumBidText"}, bidText{this, "bidText"},
      totalPriceText{this, "totalPriceText"};
  Link<DigitPadUI> keys{this, "keys"};
  Link<Button> closeBtn{this, "closeBtn"}, cancelBtn{this, "cancelBtn"}, confirmBtn{this, "confirmBtn"};
  Link<Node> confirmUI{this, "confirmUI"};
  Link<Button> returnBtn{this, "returnBtn"}, bidBtn{this, "bidBtn"};

  // One step at a time: the confirmation goes first, and OnCallback fires only when the popup
  // itself is left this way. The other calls to Close in this class don't fire it.
  void PressBackButton() override {
    if (confirmUI->Active()) return confirmUI->SetActive(false);
    if (arg->OnCallback) arg->OnCallback->Fire();
    Close();
  }

 private:
  void Start() override {
    confirmUI->SetActive(false);
    // Least() reads both arg->Data and row_ without asking, so the popup must close here when
    // either is missing, before any handler that could reach it is subscribed.
    row_ = arg->Data ? Tables().WorldBossTrade.Find(&WorldBossTradeScript::index, arg->Data->index) : nullptr;
    if (!row_) return Close();
    auto thing = New<TradeItemData>();
    thing->itemType = row_->ItemType1;
    thing->itemCount = row_->ItemCount1;
    line->Init(thing);
    confirmLine->Init(thing);
    minimumBidText->SetText(ValueToString(Least()));
    auto on = [this](const Link<Button>& button, std::function<void()> then) {
      button->clicked.Subscribe(this, std::move(then));
    };
    // All three share the back step, so while the confirmation is open even closeBtn only returns
    // to the bid.
    for (auto* leaving : {&closeBtn, &cancelBtn, &returnBtn}) on(*leaving, [this] { PressBackButton(); });
    on(confirmBtn, [this] { Confirm(); });
    on(bidBtn, [this] { Run(Bid()); });
    // Bids make sense only while the season is in ResultAndTrade. Fresh season data with another
    // state closes the popup, whichever page is open.
    Managers::Server().Events().OnGetSeasonDataAck.Subscribe(this, [this](Errors) {
      using enum Defines::WorldBossDungeonSeasonState;
      if (ZKUserInfo::SeasonState(Defines::SeasonType::WorldBossDungeon) != int(ResultAndTrade)) Close();
    });
    keys->OnTyped.Subscribe(this, [this] { bidText->SetText(ValueToString(bid_.Value())); });
    keys->Edit(bid_);
  }
  // The lowest bid allowed is one step above the current top: with topPrice 500 and
  // minimumBidPrice 50 it is 550, and 550 itself passes Confirm.
  std::int64_t Least() const { return arg->Data->topPrice + row_->minimumBidPrice; }

  // The first failed check decides the notice. Tokens and coins count together, so 300 of one and
  // 250 of the other cover a bid of 550.
  void Confirm() {
    constexpr int NameAPrice = 25889, PriceTooLow = 25902, CoinsLack = 45292;
    auto held = [](ItemCoinType coin) { return ZKUserInfo::GetResourceValue(Extension::ToID(coin)); };
    if (bid_.Value() < 1) return ShowPush(NameAPrice);
    if (bid_.Value() < Least()) return ShowPush(Format(Managers::String().GetString(PriceTooLow), Least()));
    if (held(ItemCoinType::WorldBossTradeToken) + held(ItemCoinType::WorldBossTradeCoin) < bid_.Value())
      return ShowPush(CoinsLack);
    totalPriceText->SetText(ValueToString(bid_.Value()));
    confirmUI->SetActive(true);
  }
  // The market's own record stays as it is until the server has accepted the bid.
  Task<> Bid() {
    auto bid = New<WorldBossTradeInfoData>(*arg->Data);
    bid->topPrice = bid_.Value();
    co_await asked_.Send(WorldBossTradeBiddingReq(bid));
    Close();
  }

  Ref<WorldBossTradeScript> row_;
  DigitPad bid_{{0}};
  RequestGuard asked_{bidBtn};
};

// The example borrows the index of the table's first row, as Start would close the popup at once
// without a matching row.
const RegisteredPopup<PopupNameHuntTradeBiddingItem> popup(
    "PopupNameHuntTradeBiddingItem", {.example = Examples::Of<PBNameHuntTradeBiddingItem>([](auto& arg) {
                                        arg.Data = New<WorldBossTradeInfoData>();
                                        arg.Data->index = (*Tables().WorldBossTrade.begin())->index;
                                      })});

}  // namespace
