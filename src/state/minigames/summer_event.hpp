#pragma once
// The summer event: a dungeon that is played once a day, stamp cards, a sunbed that pays for each day of
// presence, and a shop that opens week by week.
#include "state/chosen.hpp"
#include "state/tables/indexes.hpp"

struct SummerEventFight {
  int dungeonID = 0;
};

namespace ZKUserInfo {

// Records from the server
void SetSummerEventDungeon(const Ref<SummerEventDungeon>& data);  // one for each day, whatever its dungeon
void SetEventStampData(const Ref<UserEventStampData>& data);
void SetSummerEventCommuntyData(const Ref<UserSummerEventCommuntyData>& data);

Ref<SummerEventDungeon> GetSummerEventDungeonInfo(int dungeonID);  // today's
Ref<UserEventStampData> GetEventStampData(int stampID);
Ref<UserSummerEventCommuntyData> GetSummerEventCommuntyData(int eventID);  // while the event runs
Ref<ItemData> GetStampRallyPremiumItem(int stampID);  // the goods that earn its premium rewards

// The last day that has a reward, or dayIndex if that is earlier; -1 when there are no rewards
int GetLastStampDayIndex(int dayIndex, int stampID);
int GetLastCommunityDayIndex(int dayIndex, int summerEventID);

struct SummerGoods {
  bool open;
  int weekCount = -1;  // the week in which closed goods will open; -1: they won't
};
SummerGoods CheckSummerShopItemIsOpen(const ShopInfo& goods, int summerEventID);

bool CheckSummerReddot(int summerEventID);
bool CheckSummerDungeonReddot(int dungeonID);
bool CheckSummerStampReddot(int stampID);
bool CheckSummerSunbedReddot(int summerEventID);

}  // namespace ZKUserInfo

namespace DataManager {

// Its tables
inline auto GetSummerDungeonInfo(std::int32_t dungeonID) {
  return Tables().SummerDungeonInfo.Find(&SummerDungeonInfoScript::dungeonID, dungeonID);
}
inline auto* TryGetSummerEventDungeonInfo(std::int32_t dungeonID) { return indexes.dicSummerEvent.Find(dungeonID); }
List<Ref<SummerEventRewardScript>> GetSummerEventRewardList(std::int32_t dungeonID, std::int32_t wave);
Ref<SummerDungeonWaveScript> GetSummerEventDungeonListByWave(std::int32_t dungeonID, std::int32_t wave);
List<Ref<SummerEventDialogueScript>> GetSummerEventDialoguesByDay(std::int32_t summerEventID, std::int32_t day);
// By day; absent when no stamps have any.
List<Ref<EventStampRewardScript>> GetEventStampRewardsByStampID(std::int32_t stampID);
inline auto GetRandomShoopWeeksByEventID(std::int32_t eventID) {
  return Tables().RandomShopWeek.All(&RandomShopWeekScript::eventID, eventID);
}

}  // namespace DataManager
