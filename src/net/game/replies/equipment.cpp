// Equipment, ignition weapons and artifacts.
#include "model/lists.hpp"
#include "model/popups/equipment.hpp"
#include "net/game/replies/reply.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/local_data.hpp"
#include "state/record_setters.hpp"

using Define::EPOPUP_TYPE;

// This is a string id; its text is a pattern that takes the name of the item.
constexpr int HigherLevel = 16379;

namespace {

// A unit wears something else, and whoever shows it is told before the change set comes.
void Wear(const Ref<UnitData>& unit) {
  // The unit and the equip info of the items are both written from the same unit. They belong
  // together: with only one of them, the unit and its items would disagree about who wears what.
  ZKUserInfo::SetUnitInfo(unit);
  ZKUserInfo::SetItemEquipInfo(unit);
}

// Most answers only bring changes and tell which item they are about.
template <class Event>
void Changed(Errors error, const Ref<ItemData>& item, const Ref<ResultData>& changes, Event& event) {
  // The event comes by reference, so it is the client's own event that fires and not a copy. It
  // fires after the change set, so listeners can read the new state, and a failed answer fires
  // nothing.
  if (Failed(error)) return;
  Apply(changes);
  event.Fire(item);
}

void Forged(GameServerClient& client, Errors error, const Ref<EquipmentForgeData>& forge,
            const Ref<ResultData>& changes) {
  // Reaching the goal of an automatic forge comes as an error code, though the forging worked.
  // These two codes are therefore let past Failed, and their changes are applied like those of a
  // normal answer.
  bool goal = error == Errors::E_CheckEquipForgeOption_AchieveForgeGoal ||
              error == Errors::E_CheckEquipForgeOption_AchieveForgeLegend;
  if (!goal && Failed(error)) return;
  Apply(changes);
  // One of the two events goes out, never both. A listener that waits for the end of an automatic
  // forge gets the code too, which tells the plain goal from the legend one.
  if (goal) client.OnAutoForgeResult.Fire(forge->equipItemUID, error);
  else client.OnEquipmentForgeAck.Fire(forge->equipItemUID);
}

}  // namespace

// Wearing it ------------------------------------------------------------------------------------

void GameServerClient::UnitItemMountAck(Errors error, const Ref<UnitData>& unitData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Wear(unitData);
  // These two events come before the change set, so their listeners see the new unit but can't
  // rely on the rest of the changes yet.
  OnUnitItemMountAck.Fire(unitData->UnitID);
  ZKUserInfo::my.OnChangeUnit.Fire(unitData->UnitID);
  Apply(changes);
  // The artifacts are part of the change set, so their events have to wait until it is applied.
  // Each changed artifact gets its own.
  if (changes) for (auto& artifact : changes->changeArtifactDatas) OnUnitItemMountAck_Artifact.Fire(artifact->itemUID);
}
void GameServerClient::UnitItemMountsAck(Errors error, const Ref<UnitData>& unitData) {
  if (Failed(error)) return;
  Wear(unitData);
  // This event names no unit; the id goes out with OnChangeUnit right after it. The answer has no
  // change set, so the unit record is all there is to store.
  OnUnitItemMountsAck.Fire();
  ZKUserInfo::my.OnChangeUnit.Fire(unitData->UnitID);
}
void GameServerClient::UnitItemEquipPresetMountAck(Errors error, const Ref<UnitData>& unitData) {
  if (Failed(error)) return;
  Wear(unitData);
  OnUnitItemEquipPresetMountAck.Fire(unitData->UnitID);
  ZKUserInfo::my.OnChangeUnit.Fire(unitData->UnitID);
}
void GameServerClient::EquipMountAllAck(Errors error, const List<Ref<UnitData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The list of units in the answer is not used here; what is worn now comes from the change set.
  Apply(changes);
  OnEquipMountAllAck.Fire(1);
}
void GameServerClient::EquipReleaseAllAck(Errors error, const List<Ref<UnitData>>& unitDatas,
                                          const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnEquipReleaseAllAck.Fire(unitDatas);
}
void GameServerClient::EquipMountTargetUnitAck(
    Errors error, const List<Ref<UnitData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnEquipMountTargetUnitAck.Fire();
}
void GameServerClient::SetEquipPresetDataAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  List<std::int32_t> presets = List<std::int32_t>::Empty();
  // The ids of the changed presets are gathered for the listeners. Without a change set the list
  // is empty and the event still fires.
  if (changes) for (auto& preset : changes->equipPresetData) presets.push_back(preset->presetID);
  OnSetEquipPresetDataAck.Fire(presets);
}

// Growth ----------------------------------------------------------------------------------------

void GameServerClient::EquipLevelUpAck(Errors error, const Ref<ItemData>& resultItem, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  auto& strings = Managers::String();
  auto row = DataManager::GetItemInfoScriptData(resultItem->ItemType);
  // If the item type has no row, the name is left empty and the message is shown all the same.
  ShowPush(Format(strings.GetString(HigherLevel), row ? strings.GetString(row->nameID) : ""));
  Apply(changes);
  OnEquipLevelUpAck.Fire(resultItem);
}
void GameServerClient::EquipGradeUpAck(Errors error, const Ref<ItemData>& resultItem, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  auto arg = New<PBEquipItemResult>();
  arg->type = Define::EEQUIP_RESULT_TYPE::SUCCESS;
  arg->resultItem = resultItem;
  arg->noticeStringID2 = 16378;
  // The popup takes its items from the answer and not from the stored state, so it can open before
  // the change set is applied.
  arg->resourceList = ItemsOf(changes);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipItemResult, arg);
  Apply(changes);
  OnEquipGradeUpAck.Fire(resultItem);
}
void GameServerClient::EquipEnhanceAck(Errors error, Defines::EquipEnhanceState success,
                                       const Ref<ItemData>& resultItem, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The outcome of the attempt travels in success and not in error. An attempt that did not
  // succeed still gets here, and its changes are applied like the others. The first event names
  // the item, and the second adds the outcome and the changes for those who show it.
  Apply(changes);
  OnEquipEnhanceAck.Fire(resultItem);
  OnEquipEnhanceAck_P.Fire(success, resultItem, changes);
}
void GameServerClient::EquipAwakenAck(Errors error, Defines::EquipAwakenState success, const Ref<ItemData>& resultItem,
                                      const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnEquipAwakenAck.Fire(resultItem);
  OnEquipAwakenAck_P.Fire(success, resultItem, changes);
}
void GameServerClient::EquipIgnitionWeaponAwakenAck(
    Errors error, const Ref<ItemData>& resultItem, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // There is no outcome to pass on here, unlike in the two handlers above, so the second event
  // carries the item and the changes alone.
  Apply(changes);
  OnEquipIgnitionWeaponAwakenAck.Fire(resultItem);
  OnEquipIgnitionWeaponAwakenAck_P.Fire(resultItem, changes);
}
void GameServerClient::EquipFixEnhanceAck(Errors error, const Ref<ItemData>& resultEquip,
                                          const Ref<ResultData>& changes) {
  Changed(error, resultEquip, changes, OnEquipFixEnhanceAck);
}
void GameServerClient::EquipFixAwakenAck(Errors error, const Ref<ItemData>& resultEquip,
                                         const Ref<ResultData>& changes) {
  Changed(error, resultEquip, changes, OnEquipFixAwakenAck);
}
void GameServerClient::AccessoryFusionAck(Errors error, const Ref<ItemData>& resultAccessory,
                                          const Ref<ResultData>& changes) {
  Changed(error, resultAccessory, changes, OnAccessoryFusionAck);
}
void GameServerClient::AccessoryEnhanceAck(Errors error, const Ref<ItemData>& resultAccessory,
                                           const Ref<ResultData>& changes) {
  Changed(error, resultAccessory, changes, OnAccessoryEnhanceAck);
}
void GameServerClient::SelectEquipUnitStatAck(
    Errors error, const Ref<ItemData>& equipData, const Ref<ResultData>& changes) {
  Changed(error, equipData, changes, OnSelectEquipUnitStatAck);
}
void GameServerClient::FusionIgnitionWeaponAck(
    Errors error, const List<Ref<FusionResult>>& result, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // A fusion gives a list of results and not one item, which is why it doesn't go through Changed.
  OnFusionIgnitionWeaponAck.Fire(result);
}

// In the rice-pot tower equipment is taken apart on the way, and its tally goes on.
void GameServerClient::EquipDecompositionAck(
    Errors error, const List<Ref<ItemData>>& sure, const List<Ref<ItemData>>& lucky, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Both must hold: the player is in the tower scene and automatic decomposition is switched on.
  // Otherwise the usual popup opens, even for a decomposition asked for in the tower by hand.
  if (Managers::Scene().CurrentSceneType() == Define::Scene::RicePotLocalScene &&
      LocalData::Get(LocalData::KeyType::RicePotAutoDecomposition)) {
    // This event goes out only while the reward popup is open; the tally below is told either way.
    if (Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupRicePotRewardUI)) OnEquipAutoDecompositionAck.Fire();
    // The sure items go into a list of their own so that the lucky ones can be added: 2 sure and 1
    // lucky are told as 3 items. The return skips the popup and OnEquipDecompositionAck.
    auto all = FindAll(sure);
    for (auto& item : lucky) all.push_back(item);
    return OnRealTimeCheckRewardAck.Fire(all);
  }
  auto arg = New<PBGetRewardDecomposition>();
  arg->resourceFixList = sure;
  arg->resourceRatioList = lucky;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetRewardDecomposition, arg);
  OnEquipDecompositionAck.Fire();
}

void GameServerClient::EquipmentForgeAck(Errors error, const Ref<EquipmentForgeData>& forgeData,
                                         const Ref<ResultData>& changes) {
  // Forged stands outside the class, so it gets the client to fire its events. Choosing a stat
  // ends the same way, which is why both answers share it.
  Forged(*this, error, forgeData, changes);
}
void GameServerClient::EquipmentSelectStatForgeAck(
    Errors error, const Ref<EquipmentForgeData>& forgeData, const Ref<ResultData>& changes) {
  Forged(*this, error, forgeData, changes);
}
void GameServerClient::SetForgeOptionAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnSetForgeOptionAck.Fire();
}

// Artifacts -------------------------------------------------------------------------------------

void GameServerClient::ArtifactEnhanceAck(Errors error, const Ref<ItemData>& resultArtifact,
                                          const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  auto arg = New<PBEquipArtifactResult>();
  arg->resultItem = resultArtifact;
  arg->noticeStringID2 = 16375;
  arg->resourceList = ItemsOf(changes);
  // The old slot count has to be read before Apply below; afterwards the stored artifact would be
  // the new one and both counts would be equal.
  arg->beforeIndex =
      DataManager::GetEquipArtifactCurrentSlotCount(ZKUserInfo::GetArtifactDataByItemUID(resultArtifact->ItemUID));
  // The new artifact is not stored yet, so its count is taken from the first changed artifact in
  // the answer. If the answer has none, null is passed on.
  arg->afterIndex = DataManager::GetEquipArtifactCurrentSlotCount(
      changes && !changes->changeArtifactDatas.empty() ? changes->changeArtifactDatas[0] : nullptr);
  Apply(changes);
  OnArtifactEnhanceAck.Fire(resultArtifact);
  // This popup opens after the change set and the event, so it shows over a state that is already
  // up to date.
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipArtifactResult, arg);
}
void GameServerClient::TransmissionArtifactSubOptionsAck(
    Errors error, const Ref<ItemData>& craftResult, const Ref<ResultData>& changes) {
  // Failure is told by its own event. Past this line the check inside Changed lets the answer
  // through, so just one of the two events fires.
  if (Failed(error)) return transmissionArtifactSubOptionsErrorAck.Fire();
  Changed(error, craftResult, changes, transmissionArtifactSubOptionsAck);
}
void GameServerClient::ChangeArtifactAttributesAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return OnChangeArtifactAttributesErrorAck.Fire();
  Apply(changes);
  // Listeners get an empty list when there is no change set, so they can go through it without a
  // null check.
  OnChangeArtifactAttributesAck.Fire(changes ? changes->changeArtifactDatas : List<Ref<ArtifactData>>());
}
void GameServerClient::UpgradeArtifactGradeAck(
    Errors error, const Ref<ItemData>& itemData, const Ref<ResultData>& changes) {
  if (Failed(error)) return upgradeArtifactGradeErrorAck.Fire();
  Apply(changes);
  upgradeArtifactGradeAck.Fire(itemData);
}
void GameServerClient::EnhanceArtifactAttributesAck(Errors error, bool success,
                                                    const Ref<ArtifactEnhanceData>& enhanceData,
                                                    const Ref<ArtifactData>&, const Ref<ResultData>& changes) {
  // An error and an unsuccessful attempt are different things. An error stores nothing and fires
  // the error event. An attempt with success false still stores the new enhance data, applies its
  // changes and passes the false on.
  if (Failed(error)) return OnEnhanceArtifactAttributesErrorAck.Fire(false);
  ZKUserInfo::my.artifactEnhanceData = enhanceData;
  Apply(changes);
  OnEnhanceArtifactAttributesAck.Fire(success);
}

void GameServerClient::SetLockItemDataAck(Errors error, const Ref<ItemData>& itemData) {
  if (Failed(error)) return OnLockItemDataAck_error.Fire(error);
  // There is no change set in this answer, so the lock is written straight from the returned item,
  // which must be there. It is stored before the event, so a listener reads the new lock.
  ZKUserInfo::SetLockItemData(*itemData);
  OnLockItemDataAck.Fire(itemData);
}
