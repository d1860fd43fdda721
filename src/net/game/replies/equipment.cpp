// Equipment.
#include "net/game/replies/reply.hpp"

void GameServerClient::EquipLevelUpAck(Errors error, const Ref<ItemData>& resultItem,
                                       const Ref<ResultData>& addDatas) {
  NotHandled("EquipLevelUpAck");
}
void GameServerClient::EquipGradeUpAck(Errors error, const Ref<ItemData>& resultItem,
                                       const Ref<ResultData>& addDatas) {
  NotHandled("EquipGradeUpAck");
}
void GameServerClient::EquipEnhanceAck(Errors error, Defines::EquipEnhanceState success,
                                       const Ref<ItemData>& resultItem, const Ref<ResultData>& addDatas) {
  NotHandled("EquipEnhanceAck");
}
void GameServerClient::EquipAwakenAck(Errors error, Defines::EquipAwakenState success,
                                      const Ref<ItemData>& resultItem, const Ref<ResultData>& addDatas) {
  NotHandled("EquipAwakenAck");
}
void GameServerClient::EquipIgnitionWeaponAwakenAck(Errors error, const Ref<ItemData>& resultItem,
                                                    const Ref<ResultData>& addDatas) {
  NotHandled("EquipIgnitionWeaponAwakenAck");
}
void GameServerClient::EquipDecompositionAck(Errors error, const List<Ref<ItemData>>& addFixResultItem,
                                             const List<Ref<ItemData>>& addRatioResultItem,
                                             const Ref<ResultData>& addDatas) {
  NotHandled("EquipDecompositionAck");
}
void GameServerClient::UnitItemMountAck(Errors error, const Ref<UnitData>& unitData,
                                        const Ref<ResultData>& changeData) {
  NotHandled("UnitItemMountAck");
}
void GameServerClient::UnitItemMountsAck(Errors error, const Ref<UnitData>& unitData) {
  NotHandled("UnitItemMountsAck");
}
void GameServerClient::EquipmentForgeAck(Errors error, const Ref<EquipmentForgeData>& forgeData,
                                         const Ref<ResultData>& changeDatas) {
  NotHandled("EquipmentForgeAck");
}
void GameServerClient::EquipmentSelectStatForgeAck(Errors error, const Ref<EquipmentForgeData>& forgeData,
                                                   const Ref<ResultData>& changeDatas) {
  NotHandled("EquipmentSelectStatForgeAck");
}
void GameServerClient::FusionIgnitionWeaponAck(Errors error, const List<Ref<FusionResult>>& result,
                                               const Ref<ResultData>& changeData) {
  NotHandled("FusionIgnitionWeaponAck");
}
void GameServerClient::SetLockItemDataAck(Errors error, const Ref<ItemData>& itemData) {
  NotHandled("SetLockItemDataAck");
}
void GameServerClient::EquipReleaseAllAck(Errors error, const List<Ref<UnitData>>& unitDatas,
                                          const Ref<ResultData>& changeDatas) {
  NotHandled("EquipReleaseAllAck");
}
void GameServerClient::EquipMountAllAck(Errors error, const List<Ref<UnitData>>& unitDatas,
                                        const Ref<ResultData>& changeDatas) {
  NotHandled("EquipMountAllAck");
}
void GameServerClient::EquipMountTargetUnitAck(Errors error, const List<Ref<UnitData>>& unitDatas,
                                               const Ref<ResultData>& changeDatas) {
  NotHandled("EquipMountTargetUnitAck");
}
void GameServerClient::EquipFixEnhanceAck(Errors error, const Ref<ItemData>& resultEquip,
                                          const Ref<ResultData>& changeData) {
  NotHandled("EquipFixEnhanceAck");
}
void GameServerClient::AccessoryEnhanceAck(Errors error, const Ref<ItemData>& resultAccessory,
                                           const Ref<ResultData>& changeData) {
  NotHandled("AccessoryEnhanceAck");
}
void GameServerClient::AccessoryFusionAck(Errors error, const Ref<ItemData>& resultAccessory,
                                          const Ref<ResultData>& changeData) {
  NotHandled("AccessoryFusionAck");
}
void GameServerClient::EquipFixAwakenAck(Errors error, const Ref<ItemData>& resultEquip,
                                         const Ref<ResultData>& changeData) {
  NotHandled("EquipFixAwakenAck");
}
void GameServerClient::SetEquipPresetDataAck(Errors error, const Ref<ResultData>& presetData) {
  NotHandled("SetEquipPresetDataAck");
}
void GameServerClient::UnitItemEquipPresetMountAck(Errors error, const Ref<UnitData>& unitData) {
  NotHandled("UnitItemEquipPresetMountAck");
}
void GameServerClient::ArtifactEnhanceAck(Errors error, const Ref<ItemData>& resultArtifact,
                                          const Ref<ResultData>& changeData) {
  NotHandled("ArtifactEnhanceAck");
}
void GameServerClient::SetForgeOptionAck(Errors error, const Ref<ResultData>& resultData) {
  NotHandled("SetForgeOptionAck");
}
void GameServerClient::TransmissionArtifactSubOptionsAck(Errors error, const Ref<ItemData>& craftResult,
                                                         const Ref<ResultData>& addDatas) {
  NotHandled("TransmissionArtifactSubOptionsAck");
}
void GameServerClient::ChangeArtifactAttributesAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("ChangeArtifactAttributesAck");
}
void GameServerClient::UpgradeArtifactGradeAck(Errors error, const Ref<ItemData>& itemData,
                                               const Ref<ResultData>& changeDatas) {
  NotHandled("UpgradeArtifactGradeAck");
}
void GameServerClient::SelectEquipUnitStatAck(Errors error, const Ref<ItemData>& equipData,
                                              const Ref<ResultData>& changeDatas) {
  NotHandled("SelectEquipUnitStatAck");
}
void GameServerClient::EnhanceArtifactAttributesAck(Errors error, bool success,
                                                    const Ref<ArtifactEnhanceData>& enhanceData,
                                                    const Ref<ArtifactData>& resultData,
                                                    const Ref<ResultData>& changeData) {
  NotHandled("EnhanceArtifactAttributesAck");
}
