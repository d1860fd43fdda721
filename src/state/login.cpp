/*
 * Copies the sign-in response into the player state `my`, and hands missions, options and exchange
 * strings to their managers. SetLoginData is the way in: its setters share the one response, and
 * later steps read what earlier ones stored in `my`. Plain assignments replace whatever a former
 * sign-in left there. Two things don't come from the response: the read marks of posts, which are
 * carried over from the old list, and the transformations, which are loaded from the device.
 */
#include "state/login.hpp"

#include "core/missions.hpp"
#include "core/option.hpp"
#include "model/rules/items.hpp"
#include "state/bosses/event_score.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/house/agit.hpp"
#include "state/local_data.hpp"
#include "state/record_setters.hpp"
#include "state/shop/shop.hpp"
#include "state/social/posts.hpp"
#include "state/story/story_places.hpp"
#include "state/units/revolution_road.hpp"

namespace ZKUserInfo {

// Which unit wears which item follows from both lists. It starts afresh: after a lost connection the
// old index may name items that moved in between.
static void IndexEquipment() {
  // Runs after SetAccount, because it joins my.Items with my.Units as they stand at that moment.
  my.itemEquipInfo = PlayerState::NewList();
  for (auto& item : FindAll(my.Items, [](auto& item) { return ExtendedHelper::IsEquipItem(item); }))
    for (auto& unit : FindAll(my.Units, [&](auto& unit) { return ExtendedHelper::CheckUnitEquipItem(unit, *item); })) {
      // The inner search goes through all units for each item that can be worn. An item that
      // nobody wears gets no entry, so a missing entry means that it is free.
      auto worn = New<ItemEquipInfo>();
      worn->itemUID = item->ItemUID;
      worn->unitID = unit->UnitID;
      Replace(my.itemEquipInfo, worn, &ItemEquipInfo::itemUID, &ItemEquipInfo::unitID);
    }
}

// The device keeps them. An entry that can't be read is no reason to keep the player out.
static List<Ref<MetamorphosisData>> StoredTransformations() {
  // The empty list does two jobs: it is the default handed to LocalData::Get, and it is what
  // remains in `stored` when the read fails before the assignment. The caller gets a list either
  // way.
  auto stored = List<Ref<MetamorphosisData>>::Empty();
  Guarded("the stored transformations",
          [&] { stored = LocalData::Get(LocalData::KeyType::MetamorphosisData, stored); });
  return stored;
}

// Comes first, since the steps after it read my.Units, my.Items and my.gameProgressInfo. The
// holders that are filled through an arrow, such as my.agitData, my.shopData and
// my.godInventoryInfo, are not created here: they must exist before the sign-in is stored.
static void SetAccount(const LoginAccountData& r) {
  my.Units = r.units;
  my.Partys = r.partys;
  my.Items = r.items;
  my.accountInfo = r.accountInfo;
  // The exchange puts the new posts in place before the loop starts and hands the old ones to the
  // loop. So SetReadPost marks the new list, while the read state is taken from the old one.
  // Assigning r.posts first and looping over my.Posts afterwards would lose the marks.
  for (auto& post : std::exchange(my.Posts, r.posts))        // the server doesn't know which ones were read
    if (post->recv == Defines::UserPostRecvType::Read) SetReadPost(post->PostUID);
  my.gameProgressInfo = r.gameProgressInfo;
  my.gameRewardProgressInfo = r.gameRewardProgressInfo;
  my.godWaterData = r.godWaterDatas;
  my.accountStatData = r.accountStatData;
  my.accountUnitStatData = r.accountUnitStatDataList;
  // The house picks its own parts from the whole response, so its fields don't appear in this
  // list.
  my.agitData->SetData(r);
  my.FormationInfo = r.formation;
  my.AttendanceData = r.attendanceInfo;
  my.BaseAttendanceData = r.baseAttendanceData;
  my.SkillDatas = r.skillDatas;
  my.ZubEquipSkills = r.zubEquipSkills;
  my.CollectionDatas = r.collections;
  my.MemberRevolutionRoadCollectionDatas = r.memberRevolutionRoadCollectionDataList;
  my.revolutionRoadData->RevolutionRoadClientDatas = r.revolutionRoadData;
  my.memberRevolutionRoadData->MemberRevolutionRoadSlotDatas = r.memberRevolutionRoadSlotDataList;
  my.memberRevolutionRoadData->MemberRevolutionRoadUnitDatas = r.memberRevolutionRoadUnitDataList;
  my.godInventoryInfo->SetGodInventoryData(r.godInventoryData);
  my.godInventoryInfo->GodInventoryEventList = r.godInventoryEventData;
  my.bookMarkData = r.bookmarkData;
  my.subProfileSet = r.subProfileSet;
  my.shopData->pointPackageDatas = r.pointPackageDataList;
  my.pointData = r.pointData;
  my.multiSelectGachaData = r.multiSelectGachaData;
}

// Needs SetAccount before it, for the tutorial index below.
static void SetProgress(const LoginAccountData& r) {
  // The events are added one at a time through their setter instead of being assigned as a list.
  SetEach(AddUserTimeEventList, r.userTimeEvent);
  // Read from my.gameProgressInfo, which SetAccount has just replaced. Moved ahead of that, this
  // would take the story position of the former state, or follow a null reference at the first
  // sign-in. The response must therefore bring gameProgressInfo.
  my.locaTutorialCompleteIndex = DataManager::GetLocalSaveTutorialIndex(my.gameProgressInfo->currentStoryUID);
  my.OptionDatas = r.optionDatas;
  // The options go to two places: the raw records stay in my.OptionDatas, and the option manager
  // takes over the values from the same list.
  Managers::Option().SetGamePlayOptionByServerData(r.optionDatas);
  my.forgeData = r.equipmentForgeData;
  my.artifactData = r.artifactDatas;
  my.equipmentUnitStats = r.equipmentUnitStats;
  my.shopData->purchaseLockerData = r.purchaseLocker;
  my.shopData->shopDayRewardData = r.shopDayRewards;
  my.shopData->AddLimitPopupShopInfo(r.popupShopDatas);
  my.friendshipTotalPointRewards = r.friendshipTotalPointRewards;
  my.traningData->data = r.afkTraningData;
  // The mission manager gets its missions here but its achievements only in SetEvents, so it isn't
  // complete until that has run.
  Managers::Mission().missionList = r.missions;
  Managers::Mission().clearMissionIDs = r.clearedMissionIDs;
}

static void SetEvents(const LoginAccountData& r) {
  my.popupTutorialClearList = r.checkTutorialDatas;
  my.eventAttendanceDatas = r.eventAttendence;
  my.shopData->shopLevelUpRewardData = r.levelRewardPackageData;
  my.seasonPassDataList = r.seasonPassData;
  my.popupBannerDatas = r.popupBanners;
  my.eventDungeonDatas = r.eventDungeonDatas;
  my.eventWaveDungeonData = r.eventWaveDungeonData;
  my.regionTypeDungeonDatas = r.regionTypeDungeonDataList;
  my.eventQuizPuzzles = r.eventQuizPuzzle;
  my.eventBingoDatas = r.eventBingo;
  my.eventMarbleDatas = r.eventMarbleDatas;
  my.storyHardPlayDatas = r.storyHardPlayDatas;
  my.eventClawMachines = r.eventClawMachine;
  my.eventVendingMachineDatas = r.eventVendingMachine;
  my.createdChannelDaySeasonCount = r.createdChannelDaySeasonCount;
  SetEach(SetStoryCaptureReward, r.storyCaptureReward);
  my.listComebackUserData = r.combackUserData;
  my.partyWaitUnitDatas = r.partyWaitUnitData;
  my.equipPresetData = r.equipPresetData;
  // The one value in this function that isn't taken from the response.
  my.metamorphosisDataList = StoredTransformations();
  my.petEquipJewelData = r.petEquipJewelData;
  my.petJewelData = r.petJewelData;
  my.cookiePresentData = r.cookiePresentData;
  my.worldBossDungeonInfo->worldBossMyData = r.worldBossMyData;
  my.missionPackageDatas = r.MissionPackageDatas;
  my.serverEvents = r.serverEvent;
  my.otherBossInfo->myDungeonDatas = r.otherBossDungeonInfos;
  my.choiceGachaData = r.choiceGachaData;
  my.equipCellingEnhanceFailCountList = r.equipCellingEnhanceFailCount;
  my.eventAutoAttendanceMissionDataList = r.EventAutoAttendanceMissionDataList;
  Managers::Mission().achievementList = r.achievementDatas;
  my.awakenEventData = r.choiceAwakenEventData;
  my.choiceAncientDatas = r.choiceAncientDatas;
  my.ricepotImmediatelyDataList = r.ricePotHardImmediatelyDataList;
}

static void SetOthers(const LoginAccountData& r) {
  my.godInventoryInfo->SetGodInventoryEnhanceData(r.godInventoryEnhanceDataList);
  // Built anew from the range, so accounts that are no longer blocked drop out.
  my.chatBlockAccountIDs = {r.blockAccountIDs.begin(), r.blockAccountIDs.end()};
  my.AdvertisingData = r.advertisingDatas;
  Managers::String().SetExchangeString(r.exchangeStringInfo);
  my.weeklyContentsBuffInfo = r.weeklyContentsBuffInfo;
  my.regionPartyBuffList = r.regionPartyBuffList;
  my.serverGroupInfo = r.serverGroupInfo;
  my.shopData->SetMonthlyMembershipData(r.monthlyMembershipDataList);
  my.forgeAutoOption = r.forgeOptions;
  my.seasonalEventDatas = r.seasonalEventDatas;
  my.newbieMatchingGameDatas = r.newbieMatchingGameDataList;
  my.constellationDatas = r.constellationDatas;
  my.summerEventDungeonInfoList = r.summerEventDungeons;
  my.eventStampDatas = r.userEventStampDatas;
  my.summerEventCommuntyDatas = r.userSummerEventCommuntyDatas;
  my.eventScoreDungeonInfo->eventScoreDungeonDatas = r.eventScoreDungeonDataList;
  my.artifactEnhanceData = r.artifactEnhanceData;
  // The server may send no score. An empty record then takes its place, so that after a sign-in
  // otherBossScoreData is not null and can be read without a check. The logs next to it are taken
  // as they come.
  my.otherBossScoreInfo->otherBossScoreData = r.otherBossScoreData ? r.otherBossScoreData : New<OtherBossScoreData>();
  my.otherBossScoreInfo->logDatas = r.otherBossScoreLogDatas;
  my.unitCelebrationVoices = r.userBuyUnitCelebrationVoices;
}

// The order matters in two places. IndexEquipment must follow SetAccount, or it would pair the
// items and units of the former state. SetProgress must follow it too, because it looks up the
// tutorial by the story that SetAccount stored.
void SetLoginData(const LoginAccountData& login) {
  SetAccount(login);
  IndexEquipment();
  SetProgress(login);
  SetEvents(login);
  SetOthers(login);
}

}  // namespace ZKUserInfo
