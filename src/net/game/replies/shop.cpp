// Purchases.
#include "net/game/replies/reply.hpp"

void GameServerClient::GetRandomShopDataAck(Errors error, const Ref<RandomShopData>& randomShopData) {
  NotHandled("GetRandomShopDataAck");
}
void GameServerClient::BuyRandomShopItemAck(Errors error, const Ref<ResultData>& addDatas) {
  NotHandled("BuyRandomShopItemAck");
}
void GameServerClient::GetShopInfoAck(Errors error, const Ref<ServerShopData>& shopInfo) {
  NotHandled("GetShopInfoAck");
}
void GameServerClient::BuyShopItemAck(Errors error, const Ref<UserPurchaseInfo>& userPurchaseInfo,
                                      const List<Ref<ItemData>>& buyItems,
                                      const Ref<ResultData>& changeDatas) {
  NotHandled("BuyShopItemAck");
}
void GameServerClient::CheckCashPurchaseAck(Errors error, const Text& productID,
                                            const Ref<PointData>& pointData) {
  NotHandled("CheckCashPurchaseAck");
}
void GameServerClient::CashPurchaseRewardAck(Errors error, const List<Ref<CashPurchaseResult>>& buyResult,
                                             const List<Ref<UserPurchaseInfo>>& userPurchaseInfos,
                                             const Ref<ResultData>& addDatas) {
  NotHandled("CashPurchaseRewardAck");
}
void GameServerClient::BuyShopItemsAck(Errors error, const Ref<UserPurchaseInfo>& userPurchaseInfo,
                                       const List<Ref<ItemData>>& buyItems,
                                       const Ref<ResultData>& changeDatas) {
  NotHandled("BuyShopItemsAck");
}
void GameServerClient::RewardCashPurchaseLockerAck(Errors error, const Ref<CashPurchaseLocker>& locker,
                                                   const List<Ref<ItemData>>& buyItems,
                                                   const Ref<ResultData>& changeDatas) {
  NotHandled("RewardCashPurchaseLockerAck");
}
void GameServerClient::RewardCashPurchaseLockerAllAck(Errors error,
                                                      const List<Ref<CashPurchaseLocker>>& lockers,
                                                      const List<Ref<ItemData>>& buyItems,
                                                      const Ref<ResultData>& changeDatas) {
  NotHandled("RewardCashPurchaseLockerAllAck");
}
void GameServerClient::GetLimitedRandomShopInfoAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("GetLimitedRandomShopInfoAck");
}
void GameServerClient::BuyLimitedRandomShopItemAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("BuyLimitedRandomShopItemAck");
}
void GameServerClient::AdvertisingRewardAck(Errors error, const List<Ref<ItemData>>& rewardData,
                                            const Ref<ResultData>& changeDatas) {
  NotHandled("AdvertisingRewardAck");
}
void GameServerClient::FreeBuyShopAck(Errors error, std::int64_t shopUID,
                                      const Ref<UserPurchaseInfo>& userPurchaseInfo,
                                      const Ref<ResultData>& resultData) {
  NotHandled("FreeBuyShopAck");
}
