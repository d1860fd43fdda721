// Several listings bought at once: first what it will cost, then what was really had.
#include "core/game_server_events.hpp"
#include "engine/quiet.hpp"
#include "model/lists.hpp"
#include "model/popups/market.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "screens/market/trade.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"

using Listing = Ref<TradeItemData>;
using Extension::ValueToString;

namespace {

// Keeps its listing in data, because the popup learns from the row which listing its remove button
// means.
class TradeItemMultipleScrollViewItem final : public BaseScrollViewItem<Listing> {
 public:
  Link<TradeItemLine> line{this, "line"};
  Link<ZWTMPro> priceText{this, "priceText"};
  Link<Button> removeBtn{this, "removeBtn"};
  Listing data;

  void Init(const Listing& listing, int) override {
    data = listing;
    line->Init(listing);
    priceText->SetText(ValueToString(listing->tradeCost));
  }
};
// The click hands over the row and not a listing, so the receiver reads whatever the row holds at
// that moment.
class TradeItemMultipleScrollView final : public BaseScrollView<TradeItemMultipleScrollViewItem, Listing> {
  void InitFirstItem(TradeItemMultipleScrollViewItem& item) override {
    item.removeBtn->clicked.Subscribe(&item, [this, &item] { OnItemClick.Fire(&item); });
  }
};

// arg->datas is the working list: removing a row shortens it, and the count, the sum and the order
// are all taken from it. The move from the expected page to the result page comes with the
// server's event and not with the button press.
class PopupTradeMultiplePurchase final : public PopupOf<PBTradeMultiplePurchaseArg> {
 public:
  Link<TradeItemMultipleScrollView> itemScroll{this, "itemScroll"};
  Link<Node> expectObj{this, "expectObj"}, resultObj{this, "resultObj"};
  Link<ZWTMPro> expectNoticeText{this, "expectNoticeText"}, expectPriceText{this, "expectPriceText"};
  Link<ZWTMPro> resultNoticeText{this, "resultNoticeText"}, resultPriceText{this, "resultPriceText"};
  Link<Button> cancelBtn{this, "cancelBtn"}, purchaseBtn{this, "purchaseBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  void Start() override {
    cancelBtn->clicked.Subscribe(this, [this] { Close(); });
    confirmBtn->clicked.Subscribe(this, [this] { Close(); });
    SubscribeQuiet(purchaseBtn->clicked, 0.2, this, [this] { OnPurchase(); });
    // The listing is found by its tradeUID, and the whole page is drawn again so that count and
    // sum follow the shorter list.
    itemScroll->OnItemClick.Subscribe(this, [this](auto* row) {
      RemoveFirst(arg->datas, &TradeItemData::tradeUID, std::int64_t(row->data->tradeUID));
      ShowExpected();
    });
    Managers::Server().Events().OnBuyTradeItemsAck.Subscribe(
        this, [this](const Ref<TradeMultiplePurchaseData>& bought) { ShowResult(bought->SuceessTradeDatas); });
    ShowExpected();
  }

  // Cancel and purchase belong to the estimate, confirm to the result. Once the result is shown,
  // purchaseBtn is gone and the same list can't be ordered again from here.
  void Show(bool result) {
    expectObj->SetActive(!result);
    resultObj->SetActive(result);
    for (auto* button : {cancelBtn.get(), purchaseBtn.get()}) button->node().SetActive(!result);
    confirmBtn->node().SetActive(result);
  }
  void ShowExpected() {
    Show(false);
    itemScroll->SetItemList(arg->datas);
    expectNoticeText->SetText(arg->datas.size());
    expectPriceText->SetText(ValueToString(SumOf(&TradeItemData::tradeCost, arg->datas)));
  }
  // What somebody else was faster to buy is missing.
  void ShowResult(const List<Listing>& bought) {
    Show(true);
    itemScroll->SetItemList(bought);
    // Must follow SetItemList, which puts the bought listings into the rows; a finished purchase
    // has nothing left to remove.
    for (auto& row : itemScroll->GetItem()) row->removeBtn->node().SetActive(false);
    resultNoticeText->SetText(arg->datas.size(), bought.size());
    resultPriceText->SetText(ValueToString(SumOf(&TradeItemData::tradeCost, bought)));
  }

  // Jewels have a bag of their own, so they are counted apart: 5 listings with 2 jewels need 2
  // places there and 3 in the other bag. Each listing counts as one place, whatever its itemCount.
  // An empty list ends quietly, while CanTake shows its own notice.
  void OnPurchase() {
    int jewels = CountOf(
        arg->datas, [](auto& one) { return ExtendedHelper::GetItemType(one.itemType) == Defines::ItemType::PetJewel; });
    int others = int(arg->datas.size()) - jewels;
    if (others + jewels == 0 || !Trade::CanTake(SumOf(&TradeItemData::tradeCost, arg->datas), jewels, others)) return;
    List<std::int64_t> listings;
    for (auto& one : arg->datas) listings.push_back(one->tradeUID);
    buying_.Send(BuyTradeItemsReq(listings));
  }
  RequestGuard buying_{purchaseBtn};
};

const Registered<TradeItemMultipleScrollViewItem> row("TradeItemMultipleScrollViewItem");
const Registered<TradeItemMultipleScrollView> rows("TradeItemMultipleScrollView");
const RegisteredPopup<PopupTradeMultiplePurchase> popup("PopupTradeMultiplePurchase");

}  // namespace
