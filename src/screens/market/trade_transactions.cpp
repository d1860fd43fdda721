// What the player has sold and bought.
#include "core/game_server_events.hpp"
#include "model/rules/numbers.hpp"
#include "screens/market/trade.hpp"
#include "state/clock.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"

using Entry = Ref<TradeItemLog>;

namespace {

// A row builds a TradeItemData from its log entry, since that is what the item line is given, and
// works out from the account IDs which side of the trade the player was on.
class TradeItemLogScrollViewItem final : public BaseScrollViewItem<Entry> {
 public:
  Link<TradeItemLine> line{this, "line"};
  Link<ZWTMPro> resultText{this, "resultText"}, priceText{this, "priceText"}, proceedsText{this, "proceedsText"},
      timeText{this, "timeText"};
  Link<Node> soldObj{this, "soldObj"}, boughtObj{this, "boughtObj"};

  void Init(const Entry& entry, int) override {
    auto traded = New<TradeItemData>();
    traded->itemType = entry->itemType;
    traded->itemCount = entry->itemCount;
    traded->awake = entry->awake;
    traded->enhance = entry->enhance;
    Trade::CopyStats(*entry, *traded);
    line->Init(traded);
    constexpr int Sold = 25761, Bought = 25853;
    // If both IDs are the player's, both marks show but the text says sold, as that is tested
    // first. If neither is, both marks go off and resultText is not written.
    bool sold = entry->sellAccountID == ZKUserInfo::GetAccountID(),
         bought = entry->buyAccountID == ZKUserInfo::GetAccountID();
    soldObj->SetActive(sold);
    boughtObj->SetActive(bought);
    if (sold || bought) resultText->SetStringID(sold ? Sold : Bought);
    priceText->SetText(Extension::ValueToString(entry->tradeCost));
    proceedsText->SetText(Extension::ValueToString(Trade::Proceeds(entry->tradeCost)));
    // The difference to the current UTC time is how long ago the trade was when Init ran.
    timeText->SetPlain(ZKUserInfo::GetTimeOverString(ZKUserInfo::GetTime(Define::TimeType::UTC) - entry->buyTime));
  }
};
class TradeItemLogScrollView final : public BaseScrollView<TradeItemLogScrollViewItem, Entry> {};

class TradeTransactionsUI final : public TradeUI {
 public:
  Link<Node> emptyObj{this, "emptyObj"};
  Link<TradeItemLogScrollView> logScrollView{this, "logScrollView"};

  void Init() override {
    // Show only asks for the log; this handler puts the answer on the screen. With an empty list
    // emptyObj takes the place of the rows, and SetItemList is not called.
    Managers::Server().Events().OnGetTradeItemLogAck.Subscribe(this, [this](const List<Entry>& entries) {
      // An answer may come after Close, and must not open the page again. The base is named
      // because a plain Show() would run the override below and send the request once more.
      if (wanted_) TradeUI::Show();
      emptyObj->SetActive(entries.empty());
      logScrollView->node().SetActive(!entries.empty());
      if (!entries.empty()) logScrollView->SetItemList(entries);
    });
  }
  void Show() override {                             // it is seen when the log has come
    wanted_ = true;
    SendUntilAnswered(GetTradeItemLogReq());
  }
  void Close() override {
    wanted_ = false;
    TradeUI::Close();
  }

 private:
  bool wanted_ = false;
};

const Registered<TradeItemLogScrollViewItem> row("TradeItemLogScrollViewItem");
const Registered<TradeItemLogScrollView> rows("TradeItemLogScrollView");
const Registered<TradeTransactionsUI> page("TradeTransactionsUI");

}  // namespace
