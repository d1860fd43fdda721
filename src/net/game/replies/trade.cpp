// The trade market and the bidding for the loot of world bosses. The server keeps the listings: most answers go
// straight on to the trade screens.
#include "net/game/replies/reply.hpp"
#include "state/attribution.hpp"
#include "state/bookmarks.hpp"

using Define::AdjustEventType, Define::EPOPUP_TYPE;

constexpr int NothingToCollect = 45796;

// The popup opens only when the changes carry items, so an answer without any passes silently. The
// titleStringID is the one thing that differs between cancelling, collecting and buying; the item
// list is handed over as it stands in the changes.
static void ShowTraded(const Ref<ResultData>& changes, int titleStringID) {
  if (ItemsOf(changes).empty()) return;
  auto arg = New<PBGetReward>();
  arg->resourceList = changes->changeItems;
  arg->titleStringID = titleStringID;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, arg);
}

// The player's own listings ---------------------------------------------------------------------

void GameServerClient::RegistTradeItemAck(Errors error, const Ref<TradeItemData>& listing,
                                          const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Applied before the event fires, so that listeners who look at the player's state already find
  // the result of the listing in it. The other handlers here that take changes and then fire on
  // success keep the same order.
  Apply(changes);
  OnRegistTradeItemAck.Fire(listing);
}
void GameServerClient::CancelTradeItemAck(Errors error, std::int64_t tradeUID, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKAdjust::TrackEvent(AdjustEventType::First_List_Unique);
  Apply(changes);
  ShowTraded(changes, 1504);
  OnCancelTradeItemAck.Fire(tradeUID);
}
void GameServerClient::CollectTradeItemAck(Errors error, std::int64_t tradeUID, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Unlike a purchase, a collection is tracked only if it brought items. An answer without items
  // still counts as a success: it shows no popup, but OnCollectTradeItemAck fires all the same.
  if (!ItemsOf(changes).empty()) ZKAdjust::TrackEvent(AdjustEventType::First_Sold_Unique);
  ShowTraded(changes, 25761);
  OnCollectTradeItemAck.Fire(tradeUID);
}
void GameServerClient::GetTradeItemMyDataAck(Errors error, const List<Ref<TradeItemData>>& listings) {
  // An empty list is passed on like any other, so a listener has to cope with a player who has no
  // listings. Nothing is stored here; the event's argument is the only way to the data.
  if (!Failed(error)) OnGetTradeItemMyDataAck.Fire(listings);
}
void GameServerClient::GetTradeItemLogAck(Errors error, const List<Ref<TradeItemLog>>& log) {
  if (!Failed(error)) OnGetTradeItemLogAck.Fire(log);
}

// Buying ----------------------------------------------------------------------------------------

void GameServerClient::BuyTradeItemAck(Errors error, std::int64_t tradeUID, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKAdjust::TrackEvent(AdjustEventType::First_Buy_Unique);
  Apply(changes);
  ShowTraded(changes, 25853);
  // Failures have returned above, so this event reports successes only and Error is S_OK each
  // time.
  auto purchase = New<TradeItemPurchaseData>();
  purchase->Error = Errors::S_OK;
  purchase->TradeUID = tradeUID;
  OnBuyTradeItemAck.Fire(purchase);
}
void GameServerClient::BuyTradeItemsAck(Errors error, const List<Ref<TradeItemData>>& bought,
                                        const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // No reward popup is opened from here. What was bought and what it brought travel together in
  // one object, and showing them is left to the listeners.
  auto purchase = New<TradeMultiplePurchaseData>();
  purchase->SuceessTradeDatas = bought;
  purchase->Rewards = rewards;
  OnBuyTradeItemsAck.Fire(purchase);
}

// The catalogue ---------------------------------------------------------------------------------

void GameServerClient::GetTradeItemTapTypeAck(Errors error, const List<Ref<TradeItemCatalogInfo>>& items) {
  if (!Failed(error)) OnGetTradeItemTapTypeAck.Fire(items);
}
void GameServerClient::GetTradeItemTapGroupTypeAck(Errors error, const List<Ref<TradeItemCatalogInfo>>& items) {
  if (!Failed(error)) OnGetTradeItemTapGroupTypeAck.Fire(items);
}
void GameServerClient::GetTradeItemItemTypeAck(Errors error, const List<Ref<TradeItemData>>& listings) {
  if (!Failed(error)) OnGetTradeItemItemTypeAck.Fire(listings);
}
void GameServerClient::GetTradeItemQuoteAck(Errors error, const Ref<TradeItemQuote>& quote) {
  if (!Failed(error)) OnGetTradeItemQuoteAck.Fire(quote);
}
void GameServerClient::GetBookMarkTradeItemsAck(Errors error, const List<Ref<TradeItemCatalogInfo>>& items) {
  if (!Failed(error)) OnGetBookMarkTradeItemsAck.Fire(items);
}
void GameServerClient::BookMarkTradeItemAck(Errors error, std::int64_t itemType, bool bookMark,
                                            const Ref<BookmarkData>& data) {
  if (Failed(error)) return;
  // Stored before the event, so a listener that reads the bookmarks back sees the new state. Mind
  // the order of the event's arguments: the flag comes first and the item type second, the reverse
  // of this handler's parameters.
  ZKUserInfo::SetBookMarkData(bookMark, data);
  OnBookMarkTradeItemAck.Fire(bookMark, itemType);
}

// Loot of world bosses --------------------------------------------------------------------------

void GameServerClient::GetWorldBossTradeDataAck(Errors error, const List<Ref<WorldBossTradeInfoData>>& lots,
                                                const List<Ref<WorldBossTradeInfoData>>& mine,
                                                const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnGetWorldBossTradeDataAck.Fire(lots, mine);
}
// A lost bid fires two events: first OnWorldBossTradeBiddingAck with the lot, then the error
// event. A successful bid fires only the first, so a listener can't take that event alone as proof
// that the bid stood.
void GameServerClient::WorldBossTradeBiddingAck(Errors error, const Ref<WorldBossTradeInfoData>& lot,
                                                const Ref<ResultData>& changes) {
  if (Failed(error)) {
    // Someone bid more: the lot's new state.
    if (error == Errors::E_WorldBossTrade_BiddingFailed) OnWorldBossTradeBiddingAck.Fire(lot);
    // Reached for each failure, the lost bid included. The changes are not applied on this path.
    return OnWorldBossTradeBiddingAck_Error.Fire(error);
  }
  Apply(changes);
  OnWorldBossTradeBiddingAck.Fire(lot);
}
void GameServerClient::GetWorldBossTradeBidAck(
    Errors error, const List<Ref<WorldBossTradeInfoData>>& bids, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The test also protects the branch below it: changes->changeItems is read only once ItemsOf has
  // found something. The player gets either the push or the rewards, and the event with the bids
  // follows in both cases.
  if (ItemsOf(changes).empty()) ShowPush(NothingToCollect);
  else ShowRewards(changes->changeItems);
  Apply(changes);
  OnGetWorldBossTradeBidAck.Fire(bids);
}
