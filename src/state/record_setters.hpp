#pragma once
// How records that the server reports get into the player state: one operation for each collection.
// Most put a record where the old one with the same key stood, or at the end; the second group always
// moves it to the end. Records are kept as they come, without copying.
#include "model/lists.hpp"
#include "state/user_info.hpp"

namespace ZKUserInfo {

// Calls a setter for every record of a list, in its order: SetEach(SetSkillData, result.changeSkillDatas).
template <class T>
void SetEach(void (*set)(const Ref<T>&), const List<Ref<T>>& records) {
  for (auto& record : records)
    if (record) set(record);
}

// Where the old one stood ------------------------------------------------------------------------

void SetUnitInfo(const Ref<UnitData>& unit);  // marks a unit that is new to the player
void SetParty(const Ref<Party>& party);       // a changed slot starts untransformed
// A known post changes only when its status does, and never back to new.
void SetPostInfo(const Ref<PostData>& post);
void SetPetEquipJewelData(const Ref<PetEquipJewelData>& pet);
inline void SetItemInfo(const Ref<ItemData>& r) { Replace(my.Items, r, &ItemData::ItemUID); }
inline void SetSkillData(const Ref<SkillData>& r) { Replace(my.SkillDatas, r, &SkillData::skillID); }
inline void SetZubEquipSkill(const Ref<ZubEquipSkill>& r) {
  Replace(my.ZubEquipSkills, r, &ZubEquipSkill::unitID, &ZubEquipSkill::partyType);
}
inline void SetCollectionData(const Ref<CollectionData>& r) {
  Replace(my.CollectionDatas, r, &CollectionData::collectionType);
}
inline void SetMemberRevolutionRoadCollectionData(const Ref<MemberRevolutionRoadCollectionData>& r) {
  Replace(my.MemberRevolutionRoadCollectionDatas, r, &MemberRevolutionRoadCollectionData::unitID);
}
inline void SetSeasonPassData(const Ref<SeasonPassData>& r) {
  Replace(my.seasonPassDataList, r, &SeasonPassData::eventUID);
}
inline void SetEventDungeonData(const Ref<EventDungeonData>& r) {
  Replace(my.eventDungeonDatas, r, &EventDungeonData::eventSubID);
}
inline void SetEventWaveDungeonData(const Ref<EventWaveDungeonData>& r) {
  Replace(my.eventWaveDungeonData, r, &EventWaveDungeonData::eventSubID);
}
inline void SetEventBingoDatas(const Ref<EventBingoData>& r) {
  Replace(my.eventBingoDatas, r, &EventBingoData::eventSubID);
}
inline void SetEventMarbleData(const Ref<EventMarbleData>& r) {
  Replace(my.eventMarbleDatas, r, &EventMarbleData::subEventID);
}
inline void SetVendingMachinePlayData(const Ref<EventVendingMachinePlayData>& r) {
  Replace(my.eventVendingMachineDatas, r, &EventVendingMachinePlayData::subEventID);
}
inline void SetEventClawMachineDatas(const Ref<EventClawMachinePlayData>& r) {
  Replace(my.eventClawMachines, r, &EventClawMachinePlayData::subEventID);
}
inline void SetComeBackUserData(const Ref<CombackUserData>& r) {
  Replace(my.listComebackUserData, r, &CombackUserData::eventSubID);
}
inline void SetEquipPreset(const Ref<EquipPresetData>& r) {
  Replace(my.equipPresetData, r, &EquipPresetData::presetID);
}
inline void SetPetJewelData(const Ref<PetJewelData>& r) { Replace(my.petJewelData, r, &PetJewelData::jewelUid); }
inline void SetEventCookiePresent(const Ref<EventCookiePresentData>& r) {
  Replace(my.cookiePresentData, r, &EventCookiePresentData::eventUID);
}
inline void SetEventAutoAttendanceMissionData(const Ref<EventAutoAttendanceMissionData>& r) {
  Replace(my.eventAutoAttendanceMissionDataList, r, &EventAutoAttendanceMissionData::eventSubID,
          &EventAutoAttendanceMissionData::eventSubID2);
}
inline void SetMissionPakage(const Ref<MissionPackageData>& r) {
  Replace(my.missionPackageDatas, r, &MissionPackageData::buyPackageID);
}
inline void SetEquipCellingEnhanceFailCount(const Ref<EquipCellingEnhanceFailCount>& r) {
  Replace(my.equipCellingEnhanceFailCountList, r, &EquipCellingEnhanceFailCount::itemUID);
}
inline void SetChoiceGachaData(const Ref<ChoiceGachaData>& r) {
  Replace(my.choiceGachaData, r, &ChoiceGachaData::eventUID);
}
inline void AddPartyWaitUnitData(const Ref<PartyWaitUnitData>& r) {
  Replace(my.partyWaitUnitDatas, r, &PartyWaitUnitData::PartyID);
}

// At the end -------------------------------------------------------------------------------------

void SetAccountStatData(const Ref<AccountStatData>& stat);  // one that fell to 0 is only taken out
void SetAccountUnitStatData(const Ref<AccountUnitStatData>& stat);
inline void AddUserTimeEventList(const Ref<UserTimeEvent>& r) {
  MoveToEnd(my.userTimeEventList, r, &UserTimeEvent::eventType, &UserTimeEvent::eventSubID,
            &UserTimeEvent::eventSubID2);
}
inline void SetForgeData(const Ref<EquipmentForgeData>& r) {
  MoveToEnd(my.forgeData, r, &EquipmentForgeData::accountID, &EquipmentForgeData::equipItemUID);
}
inline void SetArtifactData(const Ref<ArtifactData>& r) {
  MoveToEnd(my.artifactData, r, &ArtifactData::accountID, &ArtifactData::itemUID);
}
inline void SetEquipmentUnitStat(const Ref<EquipmentUnitStat>& r) {
  MoveToEnd(my.equipmentUnitStats, r, &EquipmentUnitStat::accountID, &EquipmentUnitStat::equipItemUID);
}
inline void SetEventAttendanceData(const Ref<EventAttendanceData>& r) {
  MoveToEnd(my.eventAttendanceDatas, r, &EventAttendanceData::eventSubID);
}
inline void SetRegionTypeDungeonDatas(const Ref<RegionTypeDungeonData>& r) {
  MoveToEnd(my.regionTypeDungeonDatas, r, &RegionTypeDungeonData::unitRegionType, &RegionTypeDungeonData::difficulty);
}
inline void SetEventQuizPuzzles(const Ref<EventQuizPuzzle>& r) {
  MoveToEnd(my.eventQuizPuzzles, r, &EventQuizPuzzle::subEventID);
}
inline void SetGodWaterData(const Ref<GodWaterData>& r) { MoveToEnd(my.godWaterData, r, &GodWaterData::enhanceType); }
inline void SetSeasonData(const Ref<SeasonData>& r) { MoveToEnd(my.seasonData, r, &SeasonData::seasonType); }

// Others -----------------------------------------------------------------------------------------

inline void RemoveItemInfo(std::int64_t itemUID) { RemoveAll(my.Items, &ItemData::ItemUID, itemUID); }
inline void RemovePostInfo(std::int64_t postUID) { RemoveAll(my.Posts, &PostData::PostUID, postUID); }
void RemoveUserTimeEvent(std::int64_t uuid);  // and what was done in it: the next of its kind begins anew
inline void RemoveArtifactData(std::int64_t equipUnitID) {
  RemoveFirst(my.artifactData, &ArtifactData::equipUnitID, equipUnitID);
}
inline void SetStoryCaptureReward(const Ref<StoryCaptureReward>& r) {
  if (r) my.storyCaptureReward[r->captureID] = r;
}
inline void AddBlockList(std::int64_t accountID) { my.chatBlockAccountIDs.insert(accountID); }

// Which unit wears what. Afterwards my.itemEquipInfo holds exactly the filled slots of that unit.
std::vector<ItemEquipInfo> GetEquipItem(const UnitData& unit);  // all ten slots, 0 in an empty one
void SetItemEquipInfo(const Ref<UnitData>& unit);

void SetLockItemData(const ItemData& item);

}  // namespace ZKUserInfo
