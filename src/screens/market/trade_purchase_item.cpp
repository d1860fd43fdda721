// One listing: all about the thing, what it usually costs, and the button that buys it.
#include "core/game_server_events.hpp"
#include "core/screen_covers.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "screens/market/trade.hpp"
#include "state/equipment/forge.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/items/item_panel.hpp"
#include "ui/items/shortcuts.hpp"
#include "ui/text/game_texts.hpp"

void TradePurchaseItemUI::Init() {
  closeBtn->clicked.Subscribe(this, [this] { Close(); });
  purchaseBtn->clicked.Subscribe(this, [this] { Run(Purchase()); });
  // A purchase that went well closes the panel here, not in Purchase. data_ is null until the
  // first SetItem, and answers about other listings are passed over.
  Managers::Server().Events().OnBuyTradeItemAck.Subscribe(this, [this](auto& bought) {
    if (data_ && bought->TradeUID == data_->tradeUID) Close();
  });
}
void TradePurchaseItemUI::SetItem(const Ref<TradeItemData>& listing) {
  data_ = listing;
  // Hidden until Draw has filled it, so that nothing of the listing before is seen while the quote
  // is on its way.
  panelInfo->SetActive(false);
  Show();
  Run(Open());
}

Task<> TradePurchaseItemUI::Open() {
  // Kept for the time of waiting, since SetItem can put another listing into data_ before the
  // answer comes.
  auto listing = data_;
  std::optional<WaitSign> sign(std::in_place);
  auto answer =
      co_await Managers::Server().Send(GetTradeItemQuoteReq(listing->itemType, listing->awake, listing->enhance));
  sign.reset();
  // Stands before the check for errors, so that a late refusal for an old listing can't close the
  // panel on a new one.
  if (listing != data_ || !node().Active()) co_return;
  if (answer != Errors::S_OK) co_return Close();
  Draw(*answer->quote);
}
// Reads data_ next to the quote, which is right only because Open has checked that both belong to
// the same listing.
void TradePurchaseItemUI::Draw(const TradeItemQuote& quote) {
  bool forged = DataManager::CheckPossibleForgeItem(data_->itemType);
  forgeEndLine->SetActive(forged);
  forgeOptionUI->node().SetActive(forged);
  if (forged) forgeOptionUI->Init(*data_);
  tradeItemUI->Init(data_);
  Trade::ShowName(*itemNameText, data_->itemType);
  if (auto row = DataManager::GetItemInfoScriptData(data_->itemType))
    itemRarityText->SetPlain(GameTexts::GetEquipItemRarityToString(int(row->rarity), 0));
  bool piece = ExtendedHelper::GetItemType(data_->itemType) == Defines::ItemType::Equipment;
  statInfoObj->SetActive(piece);
  if (piece) statUI->Init(*Trade::ItemOf(*data_), 0);
  farmingList_.Clear();
  for (auto& source : ItemPanel::Sources(data_->itemType)) farmingList_.Add().Init(source, true);
  farmingObj->SetActive(farmingList_.size() > 0);
  minimumPriceText->SetText(Extension::ValueToString(quote.minimumCost));
  weeklyAvgPriceText->SetText(Extension::ValueToString(quote.lastWeekAverage));
  yesterdayAvgPriceText->SetText(Extension::ValueToString(quote.yesterdayAverage));
  priceText->SetText(Extension::ValueToString(data_->tradeCost));
  panelInfo->SetActive(true);
}
// A jewel bag may be full to the brim, as the equipment's may not.
Task<> TradePurchaseItemUI::Purchase() {
  auto listing = data_;
  if (!Trade::CanTake(listing->tradeCost, 0, 1)) co_return;
  // Nothing is left to do after a success: the handler in Init closes the panel.
  if (co_await buying_.Send(BuyTradeItemReq(listing->tradeUID)) == Errors::S_OK) co_return;
  // The panel closes only if it still shows the refused listing, but the offers are asked for
  // either way.
  if (listing == data_) Close();                     // somebody was faster: what is still on sale is asked for anew
  ItemShortcuts::AskOffers(ItemShortcuts::AskedOffers());
}

static const Registered<TradePurchaseItemUI> registered("TradePurchaseItemUI");
