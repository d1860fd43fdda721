// Boxes, craft and the god inventory.
#include "net/game/replies/reply.hpp"

void GameServerClient::ItemCraftAck(Errors error, const List<Ref<ItemCraftResult>>& craftResult,
                                    const Ref<ResultData>& addDatas) {
  NotHandled("ItemCraftAck");
}
void GameServerClient::BookMarkItemCraftAck(Errors error, std::int32_t craftID, bool bookMark,
                                            const Ref<BookmarkData>& bookMarkData) {
  NotHandled("BookMarkItemCraftAck");
}
void GameServerClient::GodWaterLevelUpAck(Errors error, const Ref<GodWaterData>& godWater,
                                          const Ref<ResultData>& addDatas) {
  NotHandled("GodWaterLevelUpAck");
}
void GameServerClient::CollectionGodInventoryAck(Errors error, const Ref<GodInventoryData>& godInventoryData,
                                                 const Ref<ResultData>& changeData) {
  NotHandled("CollectionGodInventoryAck");
}
void GameServerClient::CollectionGodInventoryEventAck(Errors error,
                                                      const Ref<GodInventoryEventData>& godInventoryEventData,
                                                      const Ref<ResultData>& changeData) {
  NotHandled("CollectionGodInventoryEventAck");
}
void GameServerClient::BookMarkGodInventoryAck(Errors error, std::int32_t godInventoryID, bool bookMark,
                                               const Ref<BookmarkData>& bookMarkData) {
  NotHandled("BookMarkGodInventoryAck");
}
void GameServerClient::OpenPackageBoxAck(Errors error, const List<Ref<ItemData>>& result,
                                         const Ref<ResultData>& changeData) {
  NotHandled("OpenPackageBoxAck");
}
void GameServerClient::OpenSelectBoxAck(Errors error, const List<Ref<ItemData>>& result,
                                        const Ref<ResultData>& changeData) {
  NotHandled("OpenSelectBoxAck");
}
void GameServerClient::OpenRandPackageBoxAck(Errors error, const List<Ref<SeqRewards>>& result,
                                             const Ref<ResultData>& changeData) {
  NotHandled("OpenRandPackageBoxAck");
}
void GameServerClient::OpenRandGachaBoxAck(Errors error, const List<Ref<SeqGachaRewards>>& result,
                                           const Ref<ResultData>& changeData) {
  NotHandled("OpenRandGachaBoxAck");
}
void GameServerClient::InitGodWaterAck(Errors error, const Ref<GodWaterData>& godWater,
                                       const List<Ref<ItemData>>& rewards, const Ref<ResultData>& addDatas) {
  NotHandled("InitGodWaterAck");
}
void GameServerClient::GodWaterCountLevelUpAck(Errors error, std::int32_t sucessLevelupCount,
                                               const Ref<GodWaterData>& godWater,
                                               const Ref<ResultData>& addDatas) {
  NotHandled("GodWaterCountLevelUpAck");
}
void GameServerClient::ItemCraftEquipConditionAck(Errors error, const List<Ref<ItemCraftResult>>& craftResult,
                                                  const Ref<ResultData>& addDatas) {
  NotHandled("ItemCraftEquipConditionAck");
}
void GameServerClient::ItemTransmissionEquipConditionAck(Errors error,
                                                         const List<Ref<ItemCraftResult>>& craftResult,
                                                         const Ref<ResultData>& addDatas) {
  NotHandled("ItemTransmissionEquipConditionAck");
}
void GameServerClient::ExchangeItemsAck(Errors error, const Ref<ItemData>& rewardItem,
                                        const Ref<ResultData>& resultData) {
  NotHandled("ExchangeItemsAck");
}
void GameServerClient::AddGodInventoryEnhanceDataAck(Errors error,
                                                     const Ref<GodInventoryEnhanceData>& enhanceDataList,
                                                     const Ref<ResultData>& resultData) {
  NotHandled("AddGodInventoryEnhanceDataAck");
}
void GameServerClient::CollectionHammerGodInventoryAck(Errors error,
                                                       const Ref<GodInventoryData>& godInventoryData,
                                                       const Ref<ResultData>& changeData) {
  NotHandled("CollectionHammerGodInventoryAck");
}
