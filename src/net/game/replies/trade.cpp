// The trade market.
#include "net/game/replies/reply.hpp"

void GameServerClient::GetWorldBossTradeDataAck(
    Errors error, const List<Ref<WorldBossTradeInfoData>>& worldBossTradeInfoDatas,
    const List<Ref<WorldBossTradeInfoData>>& worldBossTradeMyInfoDatas, const Ref<ResultData>& changeData) {
  NotHandled("GetWorldBossTradeDataAck");
}
void GameServerClient::WorldBossTradeBiddingAck(Errors error,
                                                const Ref<WorldBossTradeInfoData>& worldBossTradeBidData,
                                                const Ref<ResultData>& changeData) {
  NotHandled("WorldBossTradeBiddingAck");
}
void GameServerClient::GetWorldBossTradeBidAck(
    Errors error, const List<Ref<WorldBossTradeInfoData>>& worldBossTradeBidDatas,
    const Ref<ResultData>& changeData) {
  NotHandled("GetWorldBossTradeBidAck");
}
void GameServerClient::RegistTradeItemAck(Errors error, const Ref<TradeItemData>& registItem,
                                          const Ref<ResultData>& changeData) {
  NotHandled("RegistTradeItemAck");
}
void GameServerClient::CancelTradeItemAck(Errors error, std::int64_t tradeUID,
                                          const Ref<ResultData>& changeData) {
  NotHandled("CancelTradeItemAck");
}
void GameServerClient::BuyTradeItemAck(Errors error, std::int64_t tradeUID,
                                       const Ref<ResultData>& changeData) {
  NotHandled("BuyTradeItemAck");
}
void GameServerClient::CollectTradeItemAck(Errors error, std::int64_t tradeUID,
                                           const Ref<ResultData>& changeData) {
  NotHandled("CollectTradeItemAck");
}
void GameServerClient::GetTradeItemTapTypeAck(Errors error,
                                              const List<Ref<TradeItemCatalogInfo>>& tradeItems) {
  NotHandled("GetTradeItemTapTypeAck");
}
void GameServerClient::GetTradeItemTapGroupTypeAck(Errors error,
                                                   const List<Ref<TradeItemCatalogInfo>>& tradeItems) {
  NotHandled("GetTradeItemTapGroupTypeAck");
}
void GameServerClient::GetTradeItemMyDataAck(Errors error, const List<Ref<TradeItemData>>& tradeItems) {
  NotHandled("GetTradeItemMyDataAck");
}
void GameServerClient::GetTradeItemItemTypeAck(Errors error, const List<Ref<TradeItemData>>& tradeItems) {
  NotHandled("GetTradeItemItemTypeAck");
}
void GameServerClient::GetTradeItemLogAck(Errors error, const List<Ref<TradeItemLog>>& tradeItemLogs) {
  NotHandled("GetTradeItemLogAck");
}
void GameServerClient::BuyTradeItemsAck(Errors error, const List<Ref<TradeItemData>>& suceessTradeData,
                                        const List<Ref<ItemData>>& rewards,
                                        const Ref<ResultData>& changeData) {
  NotHandled("BuyTradeItemsAck");
}
void GameServerClient::GetTradeItemQuoteAck(Errors error, const Ref<TradeItemQuote>& quote) {
  NotHandled("GetTradeItemQuoteAck");
}
void GameServerClient::GetBookMarkTradeItemsAck(Errors error, const List<Ref<TradeItemCatalogInfo>>& quote) {
  NotHandled("GetBookMarkTradeItemsAck");
}
void GameServerClient::BookMarkTradeItemAck(Errors error, std::int64_t itemType, bool bookMark,
                                            const Ref<BookmarkData>& bookMarkData) {
  NotHandled("BookMarkTradeItemAck");
}
