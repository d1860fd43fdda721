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
void SetItemInfo(const Ref<ItemData>&);
void SetSkillData(const Ref<SkillData>&);
void SetZubEquipSkill(const Ref<ZubEquipSkill>&);
void SetCollectionData(const Ref<CollectionData>&);
void SetMemberRevolutionRoadCollectionData(const Ref<MemberRevolutionRoadCollectionData>&);
void SetSeasonPassData(const Ref<SeasonPassData>&);
void SetEventDungeonData(const Ref<EventDungeonData>&);
void SetEventWaveDungeonData(const Ref<EventWaveDungeonData>&);
void SetEventBingoDatas(const Ref<EventBingoData>&);
void SetEventMarbleData(const Ref<EventMarbleData>&);
void SetVendingMachinePlayData(const Ref<EventVendingMachinePlayData>&);
void SetEventClawMachineDatas(const Ref<EventClawMachinePlayData>&);
void SetComeBackUserData(const Ref<CombackUserData>&);
void SetEquipPreset(const Ref<EquipPresetData>&);
void SetPetJewelData(const Ref<PetJewelData>&);
void SetEventCookiePresent(const Ref<EventCookiePresentData>&);
void SetEventAutoAttendanceMissionData(const Ref<EventAutoAttendanceMissionData>&);
void SetMissionPakage(const Ref<MissionPackageData>&);
void SetEquipCellingEnhanceFailCount(const Ref<EquipCellingEnhanceFailCount>&);
void SetChoiceGachaData(const Ref<ChoiceGachaData>&);
void AddPartyWaitUnitData(const Ref<PartyWaitUnitData>&);

// At the end -------------------------------------------------------------------------------------

void SetAccountStatData(const Ref<AccountStatData>& stat);  // one that fell to 0 is only taken out
void SetAccountUnitStatData(const Ref<AccountUnitStatData>& stat);
void AddUserTimeEventList(const Ref<UserTimeEvent>&);
void SetForgeData(const Ref<EquipmentForgeData>&);
void SetArtifactData(const Ref<ArtifactData>&);
void SetEquipmentUnitStat(const Ref<EquipmentUnitStat>&);
void SetEventAttendanceData(const Ref<EventAttendanceData>&);
void SetRegionTypeDungeonDatas(const Ref<RegionTypeDungeonData>&);
void SetEventQuizPuzzles(const Ref<EventQuizPuzzle>&);
void SetGodWaterData(const Ref<GodWaterData>&);
void SetSeasonData(const Ref<SeasonData>&);

// Others -----------------------------------------------------------------------------------------

void RemoveItemInfo(std::int64_t itemUID);
void RemovePostInfo(std::int64_t postUID);
void RemoveUserTimeEvent(std::int64_t uuid);  // and what was done in it: the next of its kind begins anew
void RemoveArtifactData(std::int64_t equipUnitID);
void SetStoryCaptureReward(const Ref<StoryCaptureReward>&);
void AddBlockList(std::int64_t accountID);

// Which unit wears what. Afterwards my.itemEquipInfo holds exactly the filled slots of that unit.
std::vector<ItemEquipInfo> GetEquipItem(const UnitData& unit);  // all ten slots, 0 in an empty one
void SetItemEquipInfo(const Ref<UnitData>& unit);

void SetLockItemData(const ItemData& item);

}  // namespace ZKUserInfo
