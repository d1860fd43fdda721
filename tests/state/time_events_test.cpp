/*
 * Checks which of a player's timed events are found, listed or open, and which locks from the
 * server are in force. The first test puts events straight into my.userTimeEventList, while the
 * second passes them through SetServerEvent before asking what is closed. Both answers depend on
 * the clock and on the shared my, so each test resets the two before anything else.
 */
#include "state/events/time_events.hpp"

#include <gtest/gtest.h>

#include "make.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"

using namespace ZKUserInfo;
using Defines::TimeEventType;

// All starts and ends are offsets in seconds or days from this instant, which keeps the results
// free of the real time.
static const auto now = DateTime::Of(2025, 1, 1);

static Ref<UserTimeEvent> Timed(std::int64_t id, TimeEventType type, int sub, double startsIn, double endsIn) {
  return Make<UserTimeEvent>([&](auto& event) {
    event.UUID = id, event.eventType = type, event.eventSubID = sub;
    event.startTime = now + TimeSpan::Seconds(startsIn), event.endTime = now + TimeSpan::Seconds(endsIn);
  });
}

TEST(TimeEvents, WhatEndedIsPassedOver) {
  my = {};
  Clock::SetUtc(now);
  auto mission = TimeEventType::mission;
  my.userTimeEventList = {Timed(1, mission, 3, -60, -1), Timed(2, mission, 1, -60, 60),
                          Timed(3, mission, 3, 30, 60), Timed(4, TimeEventType::AncientEvent, 3, -60, 60)};
  EXPECT_EQ(GetUserTimeEvent(mission)->UUID, 2);
  EXPECT_EQ(GetUserTimeEvent(mission, 3)->UUID, 3);     // not begun, yet found
  EXPECT_FALSE(GetUserTimeEvent(mission, 3, 0, true));  // the one that ended hides it
  EXPECT_EQ(GetUserTimeEvent(mission, 3, 0, false)->UUID, 1);
  EXPECT_EQ(GetUserSystemTimeEvent(Defines::SystemEvent(4))->UUID, 4);
  // The first list drops event 1, which has ended. The second keeps it, yet expects event 2 ahead
  // of it, so it doesn't simply follow the stored order.
  EXPECT_EQ(Values(GetListUserTimeEvent(mission), &UserTimeEvent::UUID), (std::vector<std::int64_t>{2, 3}));
  EXPECT_EQ(Values(GetUserTimeEventList(mission), &UserTimeEvent::UUID), (std::vector<std::int64_t>{2, 1, 3}));
  EXPECT_TRUE(CheckOpenUserTimeEvent(my.userTimeEventList[1]));
  EXPECT_FALSE(CheckOpenUserTimeEvent(my.userTimeEventList[2]));
  EXPECT_FALSE(CheckOpenUserTimeEvent(nullptr));
}

TEST(ServerEvents, LocksHoldUntilTheyEnd) {
  my = {};
  Clock::SetUtc(now);
  auto lock = [](Defines::ServerEventType kind, int value, double endsIn) {
    return Make<TimeEvent>([&](auto& event) {
      // Each lock starts a day from now, even after its own end, because only the end decides
      // whether it holds.
      event.eventSubID = int(kind), event.eventSubID2 = value, event.startTime = now + TimeSpan::Days(1),
      event.endTime = now + TimeSpan::Seconds(endsIn);
    });
  };
  using enum Defines::ServerEventType;
  EXPECT_TRUE(IsGuildDungeonEvent());
  EXPECT_EQ(GetGuildDungeonLevelLock(), -1);
  SetServerEvent({lock(ItemTypeLock, 5, 10), lock(ItemTypeLock, 6, -1), lock(ItemTypeLock, 5, 10),
                  lock(GuildDungeonLevelLock, 7, 10), lock(GuildDungeonLevelLock, 5, 10), lock(GuildDungeon, 1, 10),
                  lock(OtherBoss, 0, 10), lock(FriendShipNodeLock, 21, 10), lock(FriendShipNodeLock, 22, 10)});
  my.Units = {Make<UnitData>([](auto& unit) { unit.UnitID = 21; })};
  // Item 6 ended a second ago and is left out; the repeated 5 is not merged.
  EXPECT_EQ(GetLockItemList(), (std::vector<std::int64_t>{5, 5}));
  EXPECT_EQ(GetGuildDungeonLevelLock(), 7);
  EXPECT_TRUE(IsGuildDungeonEvent());  // only the value 0 closes it
  EXPECT_FALSE(IsOtherBossEvent());
  EXPECT_EQ(GetFriendShipNodeLockList(), std::vector{22});  // an owned unit is not locked
}
