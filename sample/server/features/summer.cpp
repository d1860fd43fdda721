// The summer event: stamps for each day, talks by the sea, and a dungeon that pays for its waves once a day.
#include "periods.hpp"
#include "state/minigames/summer_event.hpp"

namespace sample {
namespace {

using Stamps = Ref<UserEventStampData>;
using Dungeon = Ref<SummerEventDungeon>;

// Days ----------------------------------------------------------------------------------------------

// Each day that passes is one more to be had, also for who was away. True when one did.
bool Advance(Visit& my, auto& own) {
  // Serves stamps and talks alike, as both records have a dayIndex and a daySeasonCount.
  int today = my.Today();
  // A second call on the same day changes nothing, which lets this run after each answer.
  if (own.daySeasonCount == today) return false;
  // A new record has 0 here and begins with one day. One last seen on day 200 gains three on day
  // 203.
  own.dayIndex += own.daySeasonCount ? today - own.daySeasonCount : 1;
  own.daySeasonCount = today;
  return true;
}
Stamps StampsOf(Visit& my, const UserTimeEvent& event, int stampID) {
  auto own = my.Record(&UserEventStampData::stampID, stampID);
  // The record is found by stampID, so it must be given the UUID of the event that runs now;
  // RunningStamps looks for it by that.
  own->eventUID = event.UUID;
  return own;
}
// Sets the best waves back when their day or week is over. The result speaks of the day only.
bool Renew(Visit& my, SummerEventDungeon& own) {
  // exchange stores today's number and hands back the old one, so a further call today gives
  // false.
  bool newDay = std::exchange(own.daySeasonCount, my.Today()) != my.Today();
  if (newDay) own.dailyBestClearWave = 0;
  if (std::exchange(own.weekSeasonCount, my.Week()) != my.Week()) own.weeklyBestClearWave = 0;
  return newDay;
}

AT(AfterAnswer) {
  PChangeUserEventStampDataNot stamps;
  PChangeSummerEventNot summer;
  auto advance = [&](const Stamps& own) { if (Advance(my, *own)) stamps.changeUserEventStampDatas.push_back(own); };
  // A stamp event has the stampID as its eventSubID; a summer event finds it through its row,
  // below.
  for (auto& event : my.Events(TimeEventType::Stamp)) advance(StampsOf(my, *event, event->eventSubID));
  for (auto& event : my.Events(TimeEventType::SummerEvent)) {
    auto row = Tables().SummerEventInfo.Find(&SummerEventInfoScript::summerEventID, event->eventSubID);
    // An event without a script row has no stamps, talks or dungeon to look after.
    if (!row) continue;
    advance(StampsOf(my, *event, row->stampID));
    // Talks are kept by event and community together, so another run of the event begins a record
    // of its own.
    auto talks = my.Record(&UserSummerEventCommuntyData::eventUID, event->UUID,
                           &UserSummerEventCommuntyData::communityID, row->communityID);
    if (Advance(my, *talks)) summer.changeUserSummerEventCommuntyDatas.push_back(talks);
    auto dungeon = my.Record(&SummerEventDungeon::dungeonID, row->dungeonID);
    dungeon->eventUID = event->UUID;
    if (Renew(my, *dungeon)) summer.changeSummerEventDungeons.push_back(dungeon);
  }
  // This runs after each answer, so a message is sent only when some record has changed.
  if (!stamps.changeUserEventStampDatas.empty()) my.hub.Tell(my.Id(), stamps);
  if (!summer.changeUserSummerEventCommuntyDatas.empty() || !summer.changeSummerEventDungeons.empty())
    my.hub.Tell(my.Id(), summer);
}

// Stamps --------------------------------------------------------------------------------------------

// Up to which day the holder of the album has had its rewards
std::int64_t& AlbumDay(Visit& my, int stampID) { return my.Number(fmt::format("stampAlbum{}", stampID)); }

// A day may have several rows; those whose premiumReward equals album are paid, the rest are left
// for the other call.
void PayStamp(Visit& my, int stampID, int day, bool album, Items& rewards) {
  for (auto& row : Tables().EventStampReward.All(&EventStampRewardScript::stampID, stampID))
    if (row->day == day && row->premiumReward == album) rewards.push_back(my.Gain(row->rewardType1, row->rewardValue1));
}
// Whoever buys the album late gets what it brings for the days before.
void PayAlbum(Visit& my, const UserEventStampData& own, Items& rewards) {
  auto rally = Tables().EventStampInfo.Find(&EventStampInfoScript::stampID, own.stampID);
  // A rally without itemTypeSpecialGoods has no album. For the others, holding that item is what
  // counts as having bought it.
  if (!rally || !rally->itemTypeSpecialGoods || !my.Held(rally->itemTypeSpecialGoods)) return;
  // day refers to the stored number, so each step is remembered as it is paid. With 0 stored and a
  // rewardIndex of 3, days 1, 2 and 3 are paid, and the next call pays nothing.
  for (auto& day = AlbumDay(my, own.stampID); day < own.rewardIndex;)
    PayStamp(my, own.stampID, int(++day), true, rewards);
}
AT(AfterAnswer) {
  Items rewards;
  // Finds an album whichever answer brought it. The items are given by Gain already; the list is
  // there only because PayAlbum fills one.
  for (auto& own : my.All<UserEventStampData>()) PayAlbum(my, *own, rewards);
}
// The album serves for the next rally, too.
const WhenOver rallies[] = {
    {TimeEventType::Stamp, [](Visit& my, auto& over) { AlbumDay(my, over.eventSubID) = 0; }},
    {TimeEventType::SummerEvent, [](Visit& my, auto& over) {
       // The event ends under its own number, while the album's count is kept by stampID, so the
       // row has to lead from one to the other.
       auto row = Tables().SummerEventInfo.Find(&SummerEventInfoScript::summerEventID, over.eventSubID);
       if (row) AlbumDay(my, row->stampID) = 0;
     }}};

int Missing(const UserEventStampData& own) {     // days without a stamp, today among them
  int last = 0;
  for (auto& row : Tables().EventStampReward.All(&EventStampRewardScript::stampID, own.stampID))
    last = std::max(last, row->day);
  // Days past the last one with a reward don't count: dayIndex 9, a last day of 7 and rewardIndex
  // 4 leave 3. Without any rows last is 0 and nothing is missing.
  return std::min(own.dayIndex, last) - own.rewardIndex;
}
// Gives the next stamp without asking whether one is due; callers check Missing first.
Items Stamp(Visit& my, UserEventStampData& own) {
  Items rewards;
  // The index rises first, so the day paid is the one after the last stamp.
  PayStamp(my, own.stampID, ++own.rewardIndex, false, rewards);
  // Has to follow the stamp, since the album is paid up to rewardIndex; its holder then gets both
  // rewards in one answer.
  PayAlbum(my, own, rewards);
  return rewards;
}

// Those of a rally that runs
Stamps RunningStamps(Visit& my, int stampID) {
  // A stampID named by a summer event runs with that event, any other as a stamp event of its own.
  auto summer = Tables().SummerEventInfo.Find(&SummerEventInfoScript::stampID, stampID);
  auto event = summer ? my.Running(TimeEventType::SummerEvent, summer->summerEventID)
                      : my.Running(TimeEventType::Stamp, stampID);
  return Need(Find(my.All<UserEventStampData>(), &UserEventStampData::eventUID, event->UUID));
}

ANSWER(AttendanceEventStamp) {
  auto own = RunningStamps(my, ask.stampID);
  auto rally = Need(Tables().EventStampInfo.Find(&EventStampInfoScript::stampID, ask.stampID));
  Need(std::ranges::count(my->clearedMissionIDs, rally->stampAttendanceMissionID));
  // One stamp a day by attendance, and only while a day is open.
  Need(own->rewardDaySeasonCount < my.Today() && Missing(*own) > 0);
  own->rewardDaySeasonCount = my.Today();
  say.rewards = Stamp(my, *own);
  say.stampData = own;
}
ANSWER(BuyEventStamp) {
  auto own = RunningStamps(my, ask.stampID);
  auto rally = Need(Tables().EventStampInfo.Find(&EventStampInfoScript::stampID, ask.stampID));
  // The stamp that today's attendance can still bring isn't for sale. With one day missing, 1 > 1
  // refuses before attendance and 1 > 0 allows it after.
  Need(Missing(*own) > (own->rewardDaySeasonCount < my.Today() ? 1 : 0));
  my.Pay(rally->stampAttendanceCostType, rally->stampAttendanceCostValue);
  // rewardDaySeasonCount stays as it is, so a bought stamp doesn't use up today's attendance.
  say.rewards = Stamp(my, *own);
  say.stampData = own;
}

// Talks by the sea ----------------------------------------------------------------------------------

ANSWER(RewardSummerEventCummunity) {
  auto event = my.Running(TimeEventType::SummerEvent, ask.communityID);
  auto own = Need(Find(my.All<UserSummerEventCommuntyData>(), &UserSummerEventCommuntyData::eventUID, event->UUID));
  // One day is paid per request, in order: with dayIndex 4 and rewardIndex 2 it is the row of day
  // 3. No open day and no row for it both end in the refusal below.
  auto row = own->rewardIndex < own->dayIndex
                 ? Tables().EventCommunityReward.Find(&EventCommunityRewardScript::communityID, ask.communityID,
                                                      [&](auto& one) { return one.day == own->rewardIndex + 1; })
                 : nullptr;
  Need(row);
  // Comes after the refusal, so a request that fails leaves the count alone.
  ++own->rewardIndex;
  for (auto& item : RewardsOf(*row)) say.rewards.push_back(my.Gain(*item));
  say.communityData = own;
}

// The dungeon ---------------------------------------------------------------------------------------

Dungeon DungeonOf(Visit& my, int dungeonID) {
  auto summer = Need(Tables().SummerEventInfo.Find(&SummerEventInfoScript::dungeonID, dungeonID));
  my.Running(TimeEventType::SummerEvent, summer->summerEventID);
  auto own = my.Record(&SummerEventDungeon::dungeonID, dungeonID);
  // AfterAnswer renews only once the answer is done. Without this, the first request of a new day
  // would be measured against yesterday's waves.
  Renew(my, *own);
  return own;
}
// For the waves that were not yet cleared today
Items Reach(Visit& my, SummerEventDungeon& own, int wave) {
  Items rewards;
  // With 3 cleared today and 5 reached now, waves 4 and 5 pay. The best values may rise only after
  // this loop, or no row would pass.
  for (auto& row : Tables().SummerEventReward.All(&SummerEventRewardScript::DungeonID, own.dungeonID))
    if (row->Wave > own.dailyBestClearWave && row->Wave <= wave)
      rewards.push_back(ItemOf(row->RewardType, row->RewardValue));
  // max keeps a weaker run from lowering the mark and so paying the same waves again.
  own.dailyBestClearWave = std::max(own.dailyBestClearWave, wave);
  own.weeklyBestClearWave = std::max(own.weeklyBestClearWave, wave);
  return my.Gain(rewards);
}

ANSWER(StartSummerEventDungeon) { say.eventDungeonData = DungeonOf(my, ask.dungeonID); }
ANSWER(EndSummerEventDungeon) {
  auto* waves = Need(DataManager::TryGetSummerEventDungeonInfo(ask.dungeonID));
  auto own = DungeonOf(my, ask.dungeonID);
  own->dailyPlay = true;
  // The wave is held between 0 and the number that the dungeon has: 40 of 30 counts as 30, and -1
  // as 0, which pays nothing.
  say.itemList = Reach(my, *own, std::clamp(ask.clearWave, 0, int(waves->size())));
  say.eventDungeonData = own;
}
ANSWER(ImmediatlyClearSummerEventDungeon) {
  auto own = DungeonOf(my, ask.dungeonID);
  // Afterwards both values are equal, so it works again only once today's best falls behind the
  // week's. With 12 this week and 4 today, waves 5 to 12 are paid. In a new week both are 0 and it
  // is refused.
  Need(own->weeklyBestClearWave > own->dailyBestClearWave);
  say.rewardList = Reach(my, *own, own->weeklyBestClearWave);
  say.eventDungeonData = own;
}

}  // namespace
}  // namespace sample
