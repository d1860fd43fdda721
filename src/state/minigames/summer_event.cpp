/*
 * Keeps the player's records of the summer event and answers from them what is open, what is
 * today's and where a red dot belongs. The setters put server records into lists of `my`; the
 * getters search those lists by the current season counts or by the running event. The red dots
 * build on the getters and on the last rewarded day, and CheckSummerReddot joins them for one
 * event. The table lookups at the end supply the rewards, waves and dialogues.
 */
#include "state/minigames/summer_event.hpp"

#include "model/lists.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace ZKUserInfo {

// Records ---------------------------------------------------------------------------------------

void SetSummerEventDungeon(const Ref<SummerEventDungeon>& data) {
  Replace(my.summerEventDungeonInfoList, data, &SummerEventDungeon::dungeonID, &SummerEventDungeon::daySeasonCount,
          &SummerEventDungeon::weekSeasonCount);
}
void SetEventStampData(const Ref<UserEventStampData>& data) {
  MoveToEnd(my.eventStampDatas, data, &UserEventStampData::eventUID);
}
void SetSummerEventCommuntyData(const Ref<UserSummerEventCommuntyData>& data) {
  MoveToEnd(my.summerEventCommuntyDatas, data, &UserSummerEventCommuntyData::eventUID);
}

// The day and week counts are part of the search, so yesterday's record stops matching as soon as
// the day count moves on. Null therefore means that there is no record for today, even if older
// ones are still in the list.
Ref<SummerEventDungeon> GetSummerEventDungeonInfo(int dungeonID) {
  return Find(my.summerEventDungeonInfoList, &SummerEventDungeon::dungeonID, dungeonID,
              &SummerEventDungeon::daySeasonCount, SeasonCount(SeasonType::Day),
              &SummerEventDungeon::weekSeasonCount, SeasonCount(SeasonType::Week));
}
Ref<UserEventStampData> GetEventStampData(int stampID) {
  return Find(my.eventStampDatas, &UserEventStampData::stampID, stampID);
}
// The records carry the UUID of the running event, not the ID from the tables, so the event has to
// be found first. Without it the result is null, whatever records are left.
Ref<UserSummerEventCommuntyData> GetSummerEventCommuntyData(int eventID) {
  auto event = GetUserTimeEvent(TimeEventType::SummerEvent, eventID);
  return event ? Find(my.summerEventCommuntyDatas, &UserSummerEventCommuntyData::eventUID, event->UUID) : nullptr;
}
// Goes from the stamp card's table row to its item type, and from there to the player's item; null
// when the table has no such card.
Ref<ItemData> GetStampRallyPremiumItem(int stampID) {
  auto card = Tables().EventStampInfo.Find(&EventStampInfoScript::stampID, stampID);
  return card ? GetItemDataByItemType(card->itemTypeSpecialGoods) : nullptr;
}

// Days ------------------------------------------------------------------------------------------

static int LastDay(int dayIndex, const auto& rewards) {
  // Starting from -1 makes an empty list win the minimum below. With rewards up to day 6, dayIndex
  // 9 gives 6 and dayIndex 3 gives 3.
  int last = -1;
  for (auto& reward : rewards) last = std::max(last, int(reward->day));
  return std::min(dayIndex, last);
}
int GetLastStampDayIndex(int dayIndex, int stampID) {
  return LastDay(dayIndex, DataManager::GetEventStampRewardsByStampID(stampID));
}
int GetLastCommunityDayIndex(int dayIndex, int summerEventID) {
  return LastDay(dayIndex, Tables().EventCommunityReward.All(&EventCommunityRewardScript::communityID, summerEventID));
}

// Shop ------------------------------------------------------------------------------------------

SummerGoods CheckSummerShopItemIsOpen(const ShopInfo& goods, int summerEventID) {
  // For these goods shopOpenCondition holds the ID of the event. Goods with another open type
  // leave `event` null and are reported as closed, with no week.
  auto event = goods.shopOpenType == ShopOpenType::SummerEvent
                   ? GetUserTimeEvent(TimeEventType::SummerEvent, int(goods.shopOpenCondition))
                   : nullptr;
  if (!event) return {false};
  // Zero ties the goods to no week: they are open as soon as the event is found.
  if (goods.shopOpenVal == 0) return {true};
  auto week = Find(DataManager::GetRandomShoopWeeksByEventID(summerEventID),
                   [&](auto& row) { return row.index == goods.shopOpenVal; });
  // Week 1 adds 7 - 7 = 0 days and opens with the event; week 3 opens 14 days after the start.
  // Goods whose week has no row count as open.
  if (week && Clock::Utc() < event->startTime + TimeSpan::Days(week->weekCount * 7 - 7))
    return {false, int(week->weekCount)};
  return {true};
}

// Red dots --------------------------------------------------------------------------------------

bool CheckSummerDungeonReddot(int dungeonID) {
  // No record means not played today, which earns the dot just as a record without a cleared wave
  // does.
  auto today = GetSummerEventDungeonInfo(dungeonID);
  return !today || today->dailyBestClearWave == 0;
}
bool CheckSummerStampReddot(int stampID) {
  // With rewardIndex 2 and dayIndex 4 the dot shows. The cap at the last rewarded day lets it go
  // out once all rewards are collected, though dayIndex may go on rising.
  auto card = GetEventStampData(stampID);
  return card && card->rewardIndex < GetLastStampDayIndex(card->dayIndex, stampID);
}
bool CheckSummerSunbedReddot(int summerEventID) {
  auto sunbed = GetSummerEventCommuntyData(summerEventID);
  return sunbed && sunbed->rewardIndex < GetLastCommunityDayIndex(sunbed->dayIndex, summerEventID);
}
bool CheckSummerReddot(int summerEventID) {
  // The event must be open before the parts are asked: the dungeon check says yes when it finds no
  // record, so a closed event would otherwise keep its dot.
  auto summer = CheckOpenUserTimeEvent(GetUserTimeEvent(TimeEventType::SummerEvent, summerEventID))
                    ? Tables().SummerEventInfo.Find(&SummerEventInfoScript::summerEventID, summerEventID)
                    : nullptr;
  return summer && (CheckSummerDungeonReddot(summer->dungeonID) || CheckSummerStampReddot(summer->stampID) ||
                    CheckSummerSunbedReddot(summer->summerEventID));
}

}  // namespace ZKUserInfo

namespace DataManager {

List<Ref<SummerEventRewardScript>> GetSummerEventRewardList(std::int32_t dungeonID, std::int32_t wave) {
  return Tables().SummerEventReward.All(&SummerEventRewardScript::DungeonID, dungeonID,
                                        [=](auto& row) { return row.Wave == wave; });
}
Ref<SummerDungeonWaveScript> GetSummerEventDungeonListByWave(std::int32_t dungeonID, std::int32_t wave) {
  // Gives the first row of that wave, whereas the reward list above gives all of them.
  return Tables().SummerDungeonWave.Find(&SummerDungeonWaveScript::DungeonID, dungeonID,
                                         [=](auto& row) { return row.Wave == wave; });
}
List<Ref<SummerEventDialogueScript>> GetSummerEventDialoguesByDay(std::int32_t summerEventID, std::int32_t day) {
  return Tables().SummerEventDialogue.All(&SummerEventDialogueScript::summerEventID, summerEventID,
                                          [=](auto& row) { return row.day == day; });
}
List<Ref<EventStampRewardScript>> GetEventStampRewardsByStampID(std::int32_t stampID) {
  if (!Tables().EventStampReward.Count()) return {};
  return SortedBy(&EventStampRewardScript::day,
                  Tables().EventStampReward.All(&EventStampRewardScript::stampID, stampID));
}

}  // namespace DataManager
