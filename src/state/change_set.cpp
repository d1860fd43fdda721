/*
 * Takes one server answer into the player's state. SetResultData is the way in: it runs the steps
 * in a fixed order, with the clock, account and progress first and OnChangeResult last. A step
 * merges elements one at a time, replaces a field only if the answer brought it, or replaces it in
 * any case, and this choice decides what a null or empty value does. Some steps lean on others: a
 * level up is found against the old progress, and ChangesStats asks about equipment after
 * SetBelongings has stored it.
 */
#include "state/change_set.hpp"

#include "core/game_connection.hpp"
#include "core/missions.hpp"
#include "model/popups/common.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/attribution.hpp"
#include "state/bosses/event_score.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/clock.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/house/agit.hpp"
#include "state/items/items.hpp"
#include "state/record_setters.hpp"
#include "state/shop/shop.hpp"
#include "state/social/posts.hpp"
#include "state/story/story.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/levels.hpp"
#include "state/units/revolution_road.hpp"

using Define::AdjustEventType;

namespace ZKUserInfo {

template <class T>
static void SetIfPresent(Ref<T>& field, const Ref<T>& value) {
  // Null means that the answer says nothing about the field, so the old value stays.
  if (value) field = value;
}
template <class T>
static void SetIfPresent(List<T>& field, const List<T>& value) {
  // Asks whether the list came at all, not whether it has elements: an empty list that did come
  // clears the field.
  if (value.Present()) field = value;
}
template <class T>
static void SetIfFilled(List<T>& field, const List<T>& value) {
  // Here an empty list means no change, so a field set this way cannot be cleared by an answer.
  if (!value.empty()) field = value;
}

// Level -----------------------------------------------------------------------------------------

struct LevelUp {
  int before, after;
};

static constexpr std::pair<int, AdjustEventType> milestones[] = {
    {10, AdjustEventType::AccountLevel_10_Unique},   {20, AdjustEventType::AccountLevel_20_Unique},
    {30, AdjustEventType::AccountLevel_30_Unique},   {40, AdjustEventType::AccountLevel_40_Unique},
    {50, AdjustEventType::AccountLevel_50_Unique},   {60, AdjustEventType::AccountLevel_60_Unique},
    {70, AdjustEventType::AccountLevel_70_Unique},   {80, AdjustEventType::AccountLevel_80_Unique},
    {90, AdjustEventType::AccountLevel_90_Unique},   {100, AdjustEventType::AccountLevel_100_Unique},
    {120, AdjustEventType::AccountLevel_120_Unique}, {150, AdjustEventType::AccountLevel_150_Unique},
    {180, AdjustEventType::AccountLevel_180_Unique}, {200, AdjustEventType::AccountLevel_200_Unique},
};

bool CheckLevelUp(const ResultData& result) {
  // GetUserLevel() without an argument reads the stored progress, so this is true only until
  // SetProgress has replaced it. The test for gained experience comes first and keeps
  // gameProgressInfo from being read when no such change was sent.
  return Has(result.changeGameProgressInfo, [](auto& progress) { return progress.unitLevelExp > 0; }) &&
         GetUserLevel() < DataManagerExtension::GetUserLevel(*result.gameProgressInfo);
}

static std::optional<LevelUp> AnnounceLevelUp(const ResultData& result) {
  if (!CheckLevelUp(result)) return {};
  // Both levels are copied now, because the old one can no longer be worked out once the progress
  // is replaced.
  LevelUp level{GetUserLevel(), DataManagerExtension::GetUserLevel(*result.gameProgressInfo)};
  // A milestone counts when it is passed or reached in this step: going from 18 to 31 tracks 20
  // and 30, while going from 20 to 21 tracks nothing. Several can be due at once, so the loop does
  // not stop at the first.
  for (auto [milestone, event] : milestones)
    if (level.before < milestone && milestone <= level.after) ZKAdjust::TrackEvent(event);
  auto popup = New<PBLevelUpResult>();
  popup->beforeLevel = level.before;
  popup->afterLevel = level.after;
  ShowInTurn(Define::EPOPUP_TYPE::PopupLevelUpResult, popup);
  return level;
}

// Steps -----------------------------------------------------------------------------------------

static void SetProgress(const ResultData& r) {
  auto levelUp = AnnounceLevelUp(r);  // compares with the old progress
  // Stored before the events below, so that listeners who ask for the level get the new one.
  my.gameProgressInfo = r.gameProgressInfo;
  if (!levelUp) return;
  my.OnUserLevelUp.Fire(levelUp->before, levelUp->after);
  my.OnChangeUnit.Fire(-1);  // all share the level
  my.shopData->LimitPackageReceiveOnlyAFK();
}

static void SetBelongings(const ResultData& r) {
  for (auto& change : r.changeItems) {
    // Stored first, so that listeners of the season pass event find the points already counted.
    // The event fires once for each such item.
    SetItemInfo(change->data);
    if (change->data->ItemType == Extension::ToID(Defines::GachaMileageType::SeasonPassPoint))
      my.OnAddSeasonPassPoint.Fire();
  }
  SetEach(SetPostInfo, r.changePost);
  // The count is taken after the posts of this answer are stored, so it includes them.
  if (!r.changePost.empty()) my.OnPostNew.Fire(GetNewPostCount());
  for (auto& change : r.changeUnits) {
    // Both calls read the same record: one for the unit itself, one for what it wears.
    // ChangesStats later asks which items are worn, so this has to be done by then.
    SetUnitInfo(change->data);
    SetItemEquipInfo(change->data);
  }
  // Removals follow the changes, so an item that stands in both lists ends up removed.
  for (auto uid : r.removeItems) RemoveItemInfo(uid);
  for (auto uid : r.removePost) RemovePostInfo(uid);
  SetEach(SetSkillData, r.changeSkillDatas);
  SetEach(SetZubEquipSkill, r.changeZubEquipDatas);
  SetEach(SetCollectionData, r.changeCollections);
  SetEach(SetMemberRevolutionRoadCollectionData, r.changeMemberRevolutionRoadCollectionDataList);
}

static void Announce(const ResultData& r) {
  // As after a level up, -1 stands for all units, so one event serves however many have changed.
  if (!r.changeUnits.empty()) my.OnChangeUnit.Fire(-1);
  if (!r.changeItems.empty()) my.OnChangeResource.Fire();
  if (!r.userTimeEvent.empty()) my.OnChangeUserTimeEvent.Fire();
}

static void SetGrowth(const ResultData& r) {
  SetEach(AddUserTimeEventList, r.userTimeEvent);
  // Again additions come before removals, so an event named in both lists is gone afterwards. The
  // same holds for the god inventory events and the artifacts below.
  for (auto uuid : r.removeUserTimeEvent) RemoveUserTimeEvent(uuid);
  my.godInventoryInfo->SetGodInventoryEventData(r.changeGodInventoryEventData);
  for (auto id : r.removeGodInventoryEventData) my.godInventoryInfo->RemoveGodIventoryEventData(int(id));
  SetEach(SetAccountStatData, r.changeStatData);
  SetEach(SetAccountUnitStatData, r.changeAccountUnitStatDataList);
  SetEach(SetForgeData, r.changeEquipmentForgeData);
  SetEach(SetArtifactData, r.changeArtifactDatas);
  for (auto unit : r.removeArtifactData) RemoveArtifactData(unit);
  SetEach(SetEquipmentUnitStat, r.addEquipmentUnitStats);
}

static void SetShop(const ResultData& r) {
  my.shopData->SetShopLockerData(r.changePurchaseLocker);
  my.shopData->SetShopDayRewardData(r.changeShopDayRewardPackageData);
  my.shopData->SetShopLevelRewardData(r.changeLevelRewardPackageData);
  my.shopData->SetMonthlyMembershipData(r.monthlyMembershipDataList);
  // Only a filled list replaces the packages; an answer without them leaves the old ones in place.
  SetIfFilled(my.shopData->pointPackageDatas, r.pointPackageDataList);
}

static void SetMissions(const ResultData& r) {
  auto& missions = Managers::Mission();
  // Here removals go first, unlike in SetBelongings, so a mission put in by the same answer is not
  // taken out again.
  for (auto id : r.removeMissions) missions.RemoveMission(id);
  for (auto& mission : r.changeMissions) {
    missions.AddMissionData(mission);
    // The set of cleared IDs is kept apart from the missions and has to follow their state: a
    // mission that is Going again leaves it, one that is Clear enters it. Other states do not
    // touch it.
    if (mission->clearState == Defines::MissionClearStateType::Going) missions.RemoveClearMissionID(mission->missionID);
    if (mission->clearState == Defines::MissionClearStateType::Clear) missions.AddClearMissionID(mission->missionID);
  }
  for (auto& achievement : r.achievementDatas) missions.AddClearAchievementData(achievement);
}

static void SetEvents(const ResultData& r) {
  // These are appended without looking for an earlier entry, so a choice that is sent twice stands
  // in the list twice.
  for (auto& choice : r.choiceAwakenEventData) my.awakenEventData.push_back(choice);
  SetEach(SetParty, r.partyData);
  SetEach(SetEventAttendanceData, r.changeEventAttendence);
  SetEach(SetSeasonPassData, r.changeSeasonPass);
  SetEach(SetEventDungeonData, r.eventDungeonDatas);
  SetEach(SetEventWaveDungeonData, r.eventWaveDungeonData);
  SetEach(SetRegionTypeDungeonDatas, r.changeRegionTypeDungeonDataList);
  SetEach(SetEventQuizPuzzles, r.eventQuizPuzzle);
  SetEach(SetEventBingoDatas, r.eventBingo);
  SetEach(SetEventMarbleData, r.eventMarble);
  SetEach(SetVendingMachinePlayData, r.eventVendingMachine);
  SetEach(SetEventClawMachineDatas, r.eventClawMachine);
  SetEach(SetComeBackUserData, r.combackUserData);
  SetEach(SetEquipPreset, r.equipPresetData);
  SetEach(SetPetJewelData, r.petJewelData);
  SetEach(SetPetEquipJewelData, r.petEquipJewelData);
  SetIfPresent(my.worldBossDungeonInfo->worldBossMyData, r.changeWorldBossMyData);
  SetEach(SetEventCookiePresent, r.cookiePresentData);
  SetEach(SetEventAutoAttendanceMissionData, r.changeEventAutoAttendanceMissionDataList);
  SetEach(SetMissionPakage, r.changeMissionPackage);
}

// Unlike other collections, an empty one takes the whole list as it comes.
static void SetMultiSelectGacha(const List<Ref<MultiSelectGachaData>>& changes) {
  // While the list is empty the changes are not compared with each other, so two with the same
  // eventSubID both get in. Later, eventSubID decides which entry a change stands for.
  if (my.multiSelectGachaData.empty())
    for (auto& change : changes) my.multiSelectGachaData.push_back(change);
  else
    for (auto& change : changes) Replace(my.multiSelectGachaData, change, &MultiSelectGachaData::eventSubID);
}

static void SetOthers(const ResultData& r) {
  for (auto account : r.blockAccountIDs) AddBlockList(account);
  // Assigned without a check, like myDungeonDatas, serverEvents and forgeAutoOption below: each
  // answer decides the whole value, and what it leaves empty is empty afterwards.
  my.AdvertisingData = r.advertisingDatas;
  SetEach(SetEquipCellingEnhanceFailCount, r.equipCellingEnhanceFailCount);
  // This is the list that OtherBossInfo searches. Boss pointers taken from it earlier may no
  // longer be among its elements, so look a boss up again after an answer.
  my.otherBossInfo->myDungeonDatas = r.otherBossDungeonInfos;
  my.serverEvents = r.serverEvent;
  SetEach(SetChoiceGachaData, r.choiceGachaData);
  // The info can come as an object that is not filled in; an accountID of 0 marks that case, and
  // the old info stays.
  if (r.limitedRandomShopInfo && r.limitedRandomShopInfo->accountID) my.limitedRandomShopInfo = r.limitedRandomShopInfo;
  for (auto& slot : r.changeMemberRevolutionRoadSlotDataList)
    my.memberRevolutionRoadData->SetMemberRevolutionRoadSlotData(slot);
  for (auto& unit : r.changeMemberRevolutionRoadUnitDataList)
    my.memberRevolutionRoadData->SetMemberRevolutionRoadUnitData(unit);
  // From here on most fields are kept when the answer does not bring them, in contrast to the
  // plain assignments around them.
  SetIfPresent(my.weeklyContentsBuffInfo, r.changeWeeklyContentsBuffInfo);
  SetIfPresent(my.regionPartyBuffList, r.regionPartyBuffList);
  SetIfPresent(my.ricepotImmediatelyDataList, r.ricePotHardImmediatelyDataList);
  SetIfPresent(my.pointData, r.pointData);
  SetIfPresent(my.BaseAttendanceData, r.baseAttendanceData);
  SetMultiSelectGacha(r.changeMultiSelectGachaData);
  my.forgeAutoOption = r.forgeOptions;
  SetIfPresent(my.seasonalEventDatas, r.seasonalEventDatas);
  SetIfPresent(my.choiceAncientDatas, r.choiceAncientDatas);
  my.eventScoreDungeonInfo->SetEventScoreDungeonData(r.changeEventScoreDungeonDataList);
  SetIfFilled(my.newbieMatchingGameDatas, r.changeNewbieMatchingGameDataList);
}

// Who wears what has grown is stronger, and so are all by what the account has earned, though their own records stay as
// they were.
static bool ChangesStats(const ResultData& r) {
  // The cheap tests for account-wide stats come first and end the search. Items and forged
  // equipment count only if worn, which is asked of the stored state; an artifact carries its
  // wearer in equipUnitID, where 0 means nobody.
  return !r.changeStatData.empty() || !r.changeAccountUnitStatDataList.empty() ||
         Has(r.changeItems, [](auto& change) { return IsEquipmentWearingItem(change.data->ItemUID); }) ||
         Has(r.changeEquipmentForgeData, [](auto& forged) { return IsEquipmentWearingItem(forged.equipItemUID); }) ||
         Has(r.changeArtifactDatas, [](auto& artifact) { return artifact.equipUnitID > 0; });
}

void SetAccountInfo(const Ref<AccountInfo>& account) {
  // An answer may carry no account or that of another player; neither may replace the player's
  // own.
  if (account && account->AccountID == GetAccountID()) my.accountInfo = account;
}

void SetResultData(const ResultData& result) {
  // The clock is set first, so that the steps and the listeners they call work with the time of
  // this answer.
  SetCurrentTime(result.currentTime);
  SetAccountInfo(result.accountInfo);
  SetProgress(result);
  my.agitData->SetData(result);
  SetBelongings(result);
  Announce(result);
  SetGrowth(result);
  // Has to follow SetBelongings and SetGrowth, so that listeners work out strength from the new
  // stats. One answer can fire OnChangeUnit several times, here, in Announce and after a level up,
  // so listeners must bear repeats.
  if (ChangesStats(result)) my.OnChangeUnit.Fire(-1);
  SetShop(result);
  SetMissions(result);
  SetEvents(result);
  SetOthers(result);
  // The mission list is asked for again only when the last request is over, so answers in quick
  // succession do not pile up requests. Since asked is a reference, the new request is kept in the
  // mission manager, where the next answer finds it.
  if (auto& asked = Managers::Mission().listAsked;
      MissionManager::CheckMissionEvent(result.userTimeEvent) && asked.Over())
    asked = Managers::Server().Ask(MissionListReq());
  // Fired last and for each answer, so listeners see all steps done, even if nothing has changed.
  my.OnChangeResult.Fire();
}

}  // namespace ZKUserInfo
