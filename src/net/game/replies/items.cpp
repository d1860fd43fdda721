// Boxes, crafting, the god inventory and god water.
#include "model/popups/items.hpp"
#include "model/popups/summon.hpp"
#include "model/results.hpp"
#include "net/game/replies/reply.hpp"
#include "state/bookmarks.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/house/agit.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Both callers run this after Apply, so the check starts when the change set is already in the
// player's state.
void CheckCitizens(const Ref<ResultData>& changes) { UserAgitData::CheckAgitCitizenAwake(ItemsOf(changes)); }
// Takes a null change set as well as one without units and shows nothing for either, so callers
// need no test of their own.
void ShowUnits(const Ref<ResultData>& changes) {
  if (changes && !changes->changeUnits.empty()) ShowNewUnits(changes);
}

}  // namespace

// Crafting --------------------------------------------------------------------------------------

void GameServerClient::ItemCraftAck(Errors error, const List<Ref<ItemCraftResult>>& craftResult,
                                    const Ref<ResultData>& changes) {
  // The usual order of these replies: an error ends the handler before anything is stored, then
  // the change set is applied, then the event fires. Listeners that read the player's state
  // therefore find it already changed.
  if (Failed(error)) return;
  Apply(changes);
  OnItemCraftAck.Fire(craftResult);
}
void GameServerClient::ItemCraftEquipConditionAck(
    Errors error, const List<Ref<ItemCraftResult>>& craftResult, const Ref<ResultData>& changes) {
  // Goes through ItemCraftAck, so the same event fires and its listeners aren't told which request
  // was answered.
  ItemCraftAck(error, craftResult, changes);
}
void GameServerClient::ItemTransmissionEquipConditionAck(Errors error, const List<Ref<ItemCraftResult>>& craftResult,
                                                         const Ref<ResultData>& changes) {
  // Shares ItemCraftAck too; a change to its order or its error check reaches all three replies.
  ItemCraftAck(error, craftResult, changes);
}
// Taking a bookmark away needs no record of the server's.
void GameServerClient::BookMarkItemCraftAck(Errors error, std::int32_t craftID, bool bookMark,
                                            const Ref<BookmarkData>& bookMarkData) {
  if (Failed(error)) return;
  auto record = bookMarkData;
  // With craftID 7 and bookMark false, a new record of type ItemCraft with ID 7 is passed on,
  // whatever bookMarkData held. With bookMark true the server's record goes on as it came.
  if (!bookMark) {
    record = New<BookmarkData>();
    record->bookmarkType = Defines::BookmarkType::ItemCraft;
    record->bookmarkID = craftID;
  }
  ZKUserInfo::SetItemCraftBookMark(bookMark, record);
  OnBookMarkItemCraftAck.Fire(craftID, bookMark);
}
void GameServerClient::ExchangeItemsAck(Errors error, const Ref<ItemData>& rewardItem, const Ref<ResultData>& changes) {
  // Failure fires the event too, with nullptr, so whoever waits for the exchange gets an answer
  // either way and must test the pointer.
  if (Failed(error)) return OnExchangeItemsAck.Fire(nullptr);
  Apply(changes);
  OnExchangeItemsAck.Fire(rewardItem);
}

// Boxes -----------------------------------------------------------------------------------------

void GameServerClient::OpenPackageBoxAck(Errors error, const List<Ref<ItemData>>& result,
                                         const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  auto arg = New<PBBoxItemRewardResult>();
  // OpenRandPackageBoxAck opens the same popup but fills randomRewardList; here that list keeps
  // its default.
  arg->fixedRewardList = result;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupBoxItemRewardResult, arg);
  OnBoxItemOpen.Fire();
  CheckCitizens(changes);
}
void GameServerClient::OpenSelectBoxAck(Errors error, const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // What is shown comes from the change set, not from the reply's own list. If it brings units but
  // no items, this popup is left out and ShowUnits below still runs.
  if (auto items = ItemsOf(changes); !items.empty()) {
    auto arg = New<PBGetReward>();
    arg->resourceList = items;
    arg->titleStringID = 1504;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, arg);
  }
  ShowUnits(changes);
  CheckCitizens(changes);
  OnBoxItemOpen.Fire();
}
void GameServerClient::OpenRandPackageBoxAck(
    Errors error, const List<Ref<SeqRewards>>& result, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  auto arg = New<PBBoxItemRewardResult>();
  arg->randomRewardList = result;
  // The popup is requested before Apply, while the player's state is still the one from before the
  // box, so the pending items travel with it.
  arg->tempChange = ItemsOf(changes);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupBoxItemRewardResult, arg);
  ShowUnits(changes);
  // Applied after the popups, unlike in OpenSelectBoxAck, but still before the event, so listeners
  // of OnBoxItemOpen find the change in place.
  Apply(changes);
  OnBoxItemOpen.Fire();
}
void GameServerClient::OpenRandGachaBoxAck(Errors error, const List<Ref<SeqGachaRewards>>& result,
                                           const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  auto drawn = List<Ref<GachaResultData>>::Empty();
  // Each result has a reward list of its own, and the popup takes one flat list in the server's
  // order. Results with 10 and 1 rewards give 11 entries, the ten in front.
  for (auto& one : result) for (auto& reward : one->reward) drawn.push_back(reward);
  Apply(changes);
  auto arg = New<PBGachaResult>();
  arg->isBoxType = true;
  arg->gachaItemInfoGroup = NewGachaItemInfoGroup(changes, drawn);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGachaResult, arg);
  OnBoxItemOpen.Fire();
}

// The god inventory -----------------------------------------------------------------------------

void GameServerClient::CollectionGodInventoryAck(
    Errors error, const Ref<GodInventoryData>& godInventoryData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The record is stored first and the event comes last, with a constant 0: it says that something
  // was collected, not what.
  ZKUserInfo::my.godInventoryInfo->SetGodInventoryData(godInventoryData);
  Apply(changes);
  OnCollectionGodInventoryAck.Fire(0);
}
void GameServerClient::CollectionHammerGodInventoryAck(Errors error, const Ref<GodInventoryData>& godInventoryData,
                                                       const Ref<ResultData>& changes) {
  CollectionGodInventoryAck(error, godInventoryData, changes);
}
void GameServerClient::CollectionGodInventoryEventAck(
    Errors error, const Ref<GodInventoryEventData>& godInventoryEventData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKUserInfo::my.godInventoryInfo->SetGodInventoryEventData(godInventoryEventData);
  Apply(changes);
  // The same event as for a plain collection, though the record went in through another setter;
  // one listener serves both.
  OnCollectionGodInventoryAck.Fire(0);
}
void GameServerClient::BookMarkGodInventoryAck(
    Errors error, std::int32_t godInventoryID, bool bookMark, const Ref<BookmarkData>& bookMarkData) {
  if (Failed(error)) return;
  // No change set comes with this reply. Unlike the craft bookmark, the server's record is passed
  // on even when the bookmark is taken away.
  ZKUserInfo::SetGodInventoryBookMark(bookMark, bookMarkData);
  OnBookMarkGodInventoryAck.Fire(godInventoryID, bookMark);
}
void GameServerClient::AddGodInventoryEnhanceDataAck(
    Errors error, const Ref<GodInventoryEnhanceData>& enhanceData, const Ref<ResultData>& changes) {
  // As with ExchangeItemsAck, listeners hear of a failure as nullptr.
  if (Failed(error)) return OnAddGodInventoryEnhanceDataAck.Fire(nullptr);
  ZKUserInfo::my.godInventoryInfo->SetGodInventoryEnhanceData(enhanceData);
  Apply(changes);
  OnAddGodInventoryEnhanceDataAck.Fire(enhanceData);
}

// God water -------------------------------------------------------------------------------------

void GameServerClient::GodWaterLevelUpAck(Errors error, const Ref<GodWaterData>& godWater,
                                          const Ref<ResultData>& changes) {
  // Failure has its own event, which carries the error code; OnGodWaterLevelUpAck stays silent
  // then.
  if (Failed(error)) return OnGodWaterLevelUpErrorAck.Fire(error);
  ZKUserInfo::SetGodWaterData(godWater);
  Apply(changes);
  // Only the first stat entry is reported: [a, b] gives a. Without a change set or without entries
  // the event still fires, with nullptr, so listeners must accept null.
  OnGodWaterLevelUpAck.Fire(changes && !changes->changeStatData.empty() ? changes->changeStatData[0] : nullptr);
}
void GameServerClient::GodWaterCountLevelUpAck(
    Errors error, std::int32_t, const Ref<GodWaterData>& godWater, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKUserInfo::SetGodWaterData(godWater);
  Apply(changes);
  // One event per stat entry, in order: three entries make three calls, and no entries make none,
  // where the single level-up would fire once with nullptr.
  if (changes) for (auto& stat : changes->changeStatData) OnGodWaterLevelUpAck.Fire(stat);
}
void GameServerClient::InitGodWaterAck(Errors error, const Ref<GodWaterData>& godWater, const List<Ref<ItemData>>&,
                                       const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKUserInfo::SetGodWaterData(godWater);
  Apply(changes);
  OnInitGodWaterAck.Fire();
  // The items come from the change set; the list in the reply is not read. The event has fired by
  // now, so its listeners run before the popup is requested.
  if (!ItemsOf(changes).empty()) ShowRewards(ItemsOf(changes));
}
