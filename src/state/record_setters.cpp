/*
 * Files records into the lists of the player state, matching each to an older one by one or more
 * key fields. Replace keeps the old one's place, MoveToEnd puts the record last, and the Remove
 * helpers take entries out by a field. Some setters do more around that step: they compare old
 * with new before storing, mark new units, fire a change event or drop a stat that fell below 1.
 * Worn equipment is handled differently: a unit's ten slots are turned into separate entries, one
 * per filled slot.
 */
#include "state/record_setters.hpp"

#include "model/rules/parties.hpp"
#include "state/bosses/event_score.hpp"
#include "state/items/items.hpp"
#include "state/party/transformations.hpp"
#include "state/units/partners.hpp"
#include "state/units/unit_catalogue.hpp"

namespace ZKUserInfo {

// Where the old one stood ------------------------------------------------------------------------

void SetUnitInfo(const Ref<UnitData>& unit) {
  // Replace tells whether an old record was there. A known unit therefore stops here, and only one
  // stored for the first time is marked as new.
  if (!unit || Replace(my.Units, unit, &UnitData::UnitID)) return;
  MarkNewFriend(unit->UnitID);
  my.newUnitList.push_back(unit->UnitID);
}

void SetParty(const Ref<Party>& party) {
  if (!party) return;
  // The comparison needs the old line-up, so it comes before Replace. A changed slot has its
  // switch set back to false, since the setting belonged to the unit that stood there. A party
  // stored for the first time has nothing to compare and resets nothing.
  if (auto stored = Find(my.Partys, &Party::PartyID, party->PartyID))
    for (int slot : ExtendedHelper::CheckPartyChangeIndex(*stored, *party))
      SetMetamorphosisDataByIndex(party->PartyID, slot, false);
  Replace(my.Partys, party, &Party::PartyID);
}

void SetPostInfo(const Ref<PostData>& post) {
  if (!post) return;
  auto* place = FindSame(my.Posts, *post, &PostData::PostUID);
  // A known post is swapped whole or not at all: if the status is the same, or the report says
  // New, the old record stays even where other fields differ.
  if (!place) my.Posts.push_back(post);
  else if (post->recv != Defines::UserPostRecvType::New && post->recv != (*place)->recv) *place = post;
}

void SetPetEquipJewelData(const Ref<PetEquipJewelData>& pet) {
  Replace(my.petEquipJewelData, pet, &PetEquipJewelData::petID);
  // Fired after the record is stored, so listeners that read the state find the new jewels. The
  // pet must not be null, as its ID is read here.
  my.OnChangePetJewel.Fire(pet->petID);
}
void SetItemInfo(const Ref<ItemData>& r) { Replace(my.Items, r, &ItemData::ItemUID); }
void SetSkillData(const Ref<SkillData>& r) { Replace(my.SkillDatas, r, &SkillData::skillID); }
void SetZubEquipSkill(const Ref<ZubEquipSkill>& r) {
  // The key is unit and party type together, so one unit can have a record for each party type.
  Replace(my.ZubEquipSkills, r, &ZubEquipSkill::unitID, &ZubEquipSkill::partyType);
}
void SetCollectionData(const Ref<CollectionData>& r) {
  Replace(my.CollectionDatas, r, &CollectionData::collectionType);
}
void SetMemberRevolutionRoadCollectionData(const Ref<MemberRevolutionRoadCollectionData>& r) {
  Replace(my.MemberRevolutionRoadCollectionDatas, r, &MemberRevolutionRoadCollectionData::unitID);
}
void SetSeasonPassData(const Ref<SeasonPassData>& r) {
  Replace(my.seasonPassDataList, r, &SeasonPassData::eventUID);
}
void SetEventDungeonData(const Ref<EventDungeonData>& r) {
  Replace(my.eventDungeonDatas, r, &EventDungeonData::eventSubID);
}
void SetEventWaveDungeonData(const Ref<EventWaveDungeonData>& r) {
  Replace(my.eventWaveDungeonData, r, &EventWaveDungeonData::eventSubID);
}
void SetEventBingoDatas(const Ref<EventBingoData>& r) {
  Replace(my.eventBingoDatas, r, &EventBingoData::eventSubID);
}
void SetEventMarbleData(const Ref<EventMarbleData>& r) {
  Replace(my.eventMarbleDatas, r, &EventMarbleData::subEventID);
}
void SetVendingMachinePlayData(const Ref<EventVendingMachinePlayData>& r) {
  Replace(my.eventVendingMachineDatas, r, &EventVendingMachinePlayData::subEventID);
}
void SetEventClawMachineDatas(const Ref<EventClawMachinePlayData>& r) {
  Replace(my.eventClawMachines, r, &EventClawMachinePlayData::subEventID);
}
void SetComeBackUserData(const Ref<CombackUserData>& r) {
  Replace(my.listComebackUserData, r, &CombackUserData::eventSubID);
}
void SetEquipPreset(const Ref<EquipPresetData>& r) {
  Replace(my.equipPresetData, r, &EquipPresetData::presetID);
}
void SetPetJewelData(const Ref<PetJewelData>& r) { Replace(my.petJewelData, r, &PetJewelData::jewelUid); }
void SetEventCookiePresent(const Ref<EventCookiePresentData>& r) {
  Replace(my.cookiePresentData, r, &EventCookiePresentData::eventUID);
}
void SetEventAutoAttendanceMissionData(const Ref<EventAutoAttendanceMissionData>& r) {
  // Both sub IDs make the key: records that share eventSubID but differ in eventSubID2 stand side
  // by side.
  Replace(my.eventAutoAttendanceMissionDataList, r, &EventAutoAttendanceMissionData::eventSubID,
          &EventAutoAttendanceMissionData::eventSubID2);
}
void SetMissionPakage(const Ref<MissionPackageData>& r) {
  Replace(my.missionPackageDatas, r, &MissionPackageData::buyPackageID);
}
void SetEquipCellingEnhanceFailCount(const Ref<EquipCellingEnhanceFailCount>& r) {
  Replace(my.equipCellingEnhanceFailCountList, r, &EquipCellingEnhanceFailCount::itemUID);
}
void SetChoiceGachaData(const Ref<ChoiceGachaData>& r) {
  Replace(my.choiceGachaData, r, &ChoiceGachaData::eventUID);
}
void AddPartyWaitUnitData(const Ref<PartyWaitUnitData>& r) {
  // Adds only for a party without a record; otherwise the party's old one is replaced, so each
  // keeps one.
  Replace(my.partyWaitUnitDatas, r, &PartyWaitUnitData::PartyID);
}

// At the end -------------------------------------------------------------------------------------

template <class T, class... Fields>
static void SetStat(List<Ref<T>>& stats, const Ref<T>& stat, Fields... key) {
  // A null record has no totalVal to read below, so it ends here.
  if (!stat) return;
  MoveToEnd(stats, stat, key...);
  // MoveToEnd has just made this stat the last entry, so pop_back takes out exactly this one. A
  // stat reported with totalVal 0 thus loses its old entry and leaves no new one. The two steps
  // must stay in this order.
  if (stat->totalVal < 1) stats.Make().pop_back();
}
void SetAccountStatData(const Ref<AccountStatData>& stat) {
  SetStat(my.accountStatData, stat, &AccountStatData::accountStatType, &AccountStatData::statType,
          &AccountStatData::groupType);
}
void SetAccountUnitStatData(const Ref<AccountUnitStatData>& stat) {
  using Stat = AccountUnitStatData;
  // affectUnitID is part of the key, so the same stat for two units is kept as two entries.
  SetStat(my.accountUnitStatData, stat, &Stat::accountStatType, &Stat::statType, &Stat::affectUnitID, &Stat::groupType);
}
void AddUserTimeEventList(const Ref<UserTimeEvent>& r) {
  // The UUID is not in the key: an event with the same type and sub IDs but a new UUID takes the
  // old one's place in the list.
  MoveToEnd(my.userTimeEventList, r, &UserTimeEvent::eventType, &UserTimeEvent::eventSubID,
            &UserTimeEvent::eventSubID2);
}
void SetForgeData(const Ref<EquipmentForgeData>& r) {
  MoveToEnd(my.forgeData, r, &EquipmentForgeData::accountID, &EquipmentForgeData::equipItemUID);
}
void SetArtifactData(const Ref<ArtifactData>& r) {
  MoveToEnd(my.artifactData, r, &ArtifactData::accountID, &ArtifactData::itemUID);
}
void SetEquipmentUnitStat(const Ref<EquipmentUnitStat>& r) {
  MoveToEnd(my.equipmentUnitStats, r, &EquipmentUnitStat::accountID, &EquipmentUnitStat::equipItemUID);
}
void SetEventAttendanceData(const Ref<EventAttendanceData>& r) {
  MoveToEnd(my.eventAttendanceDatas, r, &EventAttendanceData::eventSubID);
}
void SetRegionTypeDungeonDatas(const Ref<RegionTypeDungeonData>& r) {
  // One record for each pair of region and difficulty.
  MoveToEnd(my.regionTypeDungeonDatas, r, &RegionTypeDungeonData::unitRegionType, &RegionTypeDungeonData::difficulty);
}
void SetEventQuizPuzzles(const Ref<EventQuizPuzzle>& r) {
  MoveToEnd(my.eventQuizPuzzles, r, &EventQuizPuzzle::subEventID);
}
void SetGodWaterData(const Ref<GodWaterData>& r) { MoveToEnd(my.godWaterData, r, &GodWaterData::enhanceType); }
void SetSeasonData(const Ref<SeasonData>& r) { MoveToEnd(my.seasonData, r, &SeasonData::seasonType); }

// Others -----------------------------------------------------------------------------------------

void RemoveUserTimeEvent(std::int64_t uuid) {
  // The same UUID is stored under different field names, so each collection that refers to the
  // event is cleared in turn. A new collection tied to an event's UUID needs its own line here, or
  // its records outlive the event. eventScoreDungeonInfo must be set, as it is dereferenced.
  RemoveAll(my.userTimeEventList, &UserTimeEvent::UUID, uuid);
  RemoveAll(my.seasonPassDataList, &SeasonPassData::eventUID, uuid);
  RemoveAll(my.cookiePresentData, &EventCookiePresentData::eventUID, uuid);
  RemoveAll(my.eventStampDatas, &UserEventStampData::eventUID, uuid);
  RemoveAll(my.multiSelectGachaData, &MultiSelectGachaData::eventUUID, uuid);
  RemoveAll(my.eventScoreDungeonInfo->eventScoreDungeonDatas, &EventScoreDungeonData::eventUUID, uuid);
}
void RemoveItemInfo(std::int64_t itemUID) { RemoveAll(my.Items, &ItemData::ItemUID, itemUID); }
void RemovePostInfo(std::int64_t postUID) { RemoveAll(my.Posts, &PostData::PostUID, postUID); }
void RemoveArtifactData(std::int64_t equipUnitID) {
  // Goes by the unit that wears the artifact, not by the itemUID that SetArtifactData uses as key,
  // and takes out just the first match.
  RemoveFirst(my.artifactData, &ArtifactData::equipUnitID, equipUnitID);
}
void SetStoryCaptureReward(const Ref<StoryCaptureReward>& r) {
  // A later reward with the same captureID overwrites the earlier one.
  if (r) my.storyCaptureReward[r->captureID] = r;
}
void AddBlockList(std::int64_t accountID) { my.chatBlockAccountIDs.insert(accountID); }

// Equipment worn --------------------------------------------------------------------------------

std::vector<ItemEquipInfo> GetEquipItem(const UnitData& unit) {
  std::vector<ItemEquipInfo> worn;
  for (auto item : {unit.weapon, unit.armor, unit.helmet, unit.gloves, unit.boots, unit.necklace, unit.ring,
                    unit.earring, unit.ignitionWeapon, unit.artifact}) {
    // An empty slot gets an entry too, with itemUID 0, so the result has ten entries in the order
    // of the list above.
    auto& slot = worn.emplace_back();
    slot.itemUID = item;
    slot.unitID = unit.UnitID;
  }
  return worn;
}
void SetItemEquipInfo(const Ref<UnitData>& unit) {
  auto worn = GetEquipItem(*unit);
  // Entries of this unit whose item is no longer worn go first, then the worn ones are stored. If
  // unit 7 wore items 11 and 12 and now wears 11 and 13, the entry for 12 is removed, 11 is
  // replaced in place and 13 is added. Entries of other units are left alone.
  RemoveAll(my.itemEquipInfo, &ItemEquipInfo::unitID, unit->UnitID,
            [&](auto& entry) { return std::ranges::find(worn, entry.itemUID, &ItemEquipInfo::itemUID) == worn.end(); });
  // Empty slots carry itemUID 0 and are skipped, so they never become entries.
  for (auto& slot : worn)
    if (slot.itemUID && slot.unitID)
      Replace(my.itemEquipInfo, New<ItemEquipInfo>(slot), &ItemEquipInfo::itemUID, &ItemEquipInfo::unitID);
}

void SetLockItemData(const ItemData& item) {
  // Copies only the lock state into the player's own record and leaves its other fields; an item
  // the player doesn't have is ignored.
  if (auto own = GetItemInfo(item.ItemUID)) own->lockItem = item.lockItem;
}

}  // namespace ZKUserInfo
