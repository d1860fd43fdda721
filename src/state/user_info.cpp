/*
 * Owns the one PlayerState of the program, `my`, and sets it back when the account changes. The
 * constructor creates the records that must exist from the start, and Clear swaps the listed
 * fields for fresh ones in place. Both rely on RenewAll, which picks the right kind of reset by
 * the type of the field.
 */
#include "state/user_info.hpp"

#include "state/arena/ranker_war.hpp"
#include "state/arena/rankings.hpp"
#include "state/arena/series.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/bosses/data_world.hpp"
#include "state/bosses/event_score.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/dungeons/waves.hpp"
#include "state/events/newbie_event.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/guild/guild.hpp"
#include "state/house/agit.hpp"
#include "state/shop/shop.hpp"
#include "state/social/friends.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_filter.hpp"

namespace {

// Puts a new record in the field and doesn't wipe the old one.
template <class T>
void Renew(Ref<T>& record) {
  record = New<T>();
}
// Leaves a present but empty list, not an absent one.
template <class T>
void Renew(List<T>& list) {
  list = List<T>::Empty();
}
// Takes only Ref and List fields; others don't compile, which is why Clear resets flags and plain
// containers by hand.
template <class... T>
void RenewAll(T&... fields) {
  (Renew(fields), ...);
}

}  // namespace

PlayerState::PlayerState() {
  RenewAll(subProfileSet, artifactEnhanceData, weeklyContentsBuffInfo);
  RenewAll(friendsData, agitData, rankWarData, guildData, revolutionRoadData, memberRevolutionRoadData, bossRaidInfo,
           bossScoreDungeonInfo, eventScoreDungeonInfo, godInventoryInfo, rankingData, traningData, shopData,
           worldBossDungeonInfo, otherBossInfo, otherBossScoreInfo, dataWorldInfo, characterFilter);
}

namespace ZKUserInfo {

PlayerState my;

// Nothing here resets the state as a whole: a field that belongs to an account has to be named
// below, or its value stays for the next one.
void Clear() {
  // Null and not renewed, because a missing record is how GetAccountID sees that there is no
  // account.
  my.accountInfo = nullptr;
  RenewAll(my.gameProgressInfo, my.gameRewardProgressInfo, my.FormationInfo, my.AttendanceData,
           my.BaseAttendanceData, my.weeklyContentsBuffInfo, my.pointData, my.artifactEnhanceData);
  RenewAll(my.Units, my.Partys, my.Items, my.itemEquipInfo, my.Posts, my.godWaterData, my.accountStatData,
           my.accountUnitStatData, my.SkillDatas, my.ZubEquipSkills, my.CollectionDatas,
           my.MemberRevolutionRoadCollectionDatas, my.seasonalEventDatas, my.bookMarkData, my.userTimeEventList,
           my.OptionDatas, my.friendshipTotalPointRewards, my.eventAttendanceDatas, my.channelData,
           my.seasonPassDataList, my.popupBannerDatas, my.eventDungeonDatas, my.eventWaveDungeonData,
           my.regionTypeDungeonDatas, my.eventQuizPuzzles, my.metamorphosisDataList, my.serverEvents,
           my.equipCellingEnhanceFailCountList, my.summerEventDungeonInfoList, my.regionPartyBuffList,
           my.serverGroupInfo, my.multiSelectGachaData, my.choiceAncientDatas, my.newbieMatchingGameDatas,
           my.constellationDatas, my.eventStampDatas, my.summerEventCommuntyDatas, my.unitCelebrationVoices);
  RenewAll(my.worldCustomChatList, my.systenCustomChatList, my.partyCustomChatList, my.guildCustomChatList,
           my.friendList, my.findFriendList, my.recommandFriendList);
  RenewAll(my.friendsData, my.agitData, my.rankWarData, my.guildData, my.revolutionRoadData, my.bossRaidInfo,
           my.godInventoryInfo, my.shopData, my.rankingData, my.worldBossDungeonInfo, my.otherBossInfo,
           my.eventScoreDungeonInfo, my.bossScoreDungeonInfo, my.dataWorldInfo);
  my.storyCaptureReward.clear();
  my.chatBlockAccountIDs.clear();  // the next account has its own
  my.isCheckSurpriseShopOpen = my.FirstMain = false;
  my.beforeUnitIDs.clear();
  ClearNewbieShopRedDot();
  Chosen<LocalTempArena>.reset();  // a series would go on
  // The chosen waves live outside `my`, so renewing its fields doesn't reach them.
  Chosen<RegionWaves>.reset();
  Chosen<SeasonWaves>.reset();
}

void SetGameServerInfo(std::string host, int port) {
  my.gameserverHost = std::move(host);
  my.gameserverPort = port;
}

// Without an account, as after Clear, the id is 1, so the id alone doesn't tell whether one is
// loaded.
std::int64_t GetAccountID() { return my.accountInfo ? my.accountInfo->AccountID : 1; }

}  // namespace ZKUserInfo
