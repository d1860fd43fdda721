/*
 * Pins down what happens to the player's state when an account is dropped, and which clock each
 * kind of time is read from. Both tests work on the one global my, so each begins by assigning an
 * empty value to it. The first fills lists, flags and subscriptions, calls Clear once and then
 * checks what is gone and what stays. The second sets the device's clock, its zone and the
 * server's time before reading them back.
 */
#include "state/user_info.hpp"

#include <gtest/gtest.h>

#include "state/arena/series.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/bosses/data_world.hpp"
#include "state/clock.hpp"
#include "state/events/newbie_event.hpp"

using ZKUserInfo::my;

TEST(UserInfo, ClearForgetsTheAccountAndKeepsWhatLaterAnswersBring) {
  my = {};
  EXPECT_EQ(ZKUserInfo::GetAccountID(), 1);
  EXPECT_FALSE(my.Units.Present());
  my.accountInfo = New<AccountInfo>();
  my.accountInfo->AccountID = 7;
  EXPECT_EQ(ZKUserInfo::GetAccountID(), 7);
  my.Units.push_back(New<UnitData>());
  my.ricePotPlayData = New<RicePotPlayData>();
  my.syncTicks = 5;
  my.chatBlockAccountIDs = {3};
  my.dataWorldInfo->myDataWorldSuccessRankInfo.push_back(New<DataWorldRankingInfo>());
  my.bossScoreDungeonInfo->bossScoreDungeonDatas.push_back(New<TotalBossScoreDungeonData>());
  my.FirstMain = true;
  ZKUserInfo::NewbieShop[1] = true;
  Chosen<LocalTempArena> = {.arenaRepeatCount = 5};
  int raid = 0, units = 0;
  my.bossRaidInfo->OnBossRaidChangeParty.Subscribe([&](int) { ++raid; });
  my.OnChangeUnit.Subscribe([&](int) { ++units; });
  // This copies the handle, not the units. Clear has to put a new list into my.Units instead of
  // emptying the shared one, or held would shrink to 0 as well.
  auto held = my.Units;

  ZKUserInfo::Clear();
  EXPECT_EQ(ZKUserInfo::GetAccountID(), 1);
  EXPECT_TRUE(my.Units.Present() && my.Units.empty());
  EXPECT_EQ(held.size(), 1u);  // whoever held the old list keeps it
  EXPECT_EQ(my.gameProgressInfo->unitLevelExp, 0);
  EXPECT_TRUE(my.ricePotPlayData);
  EXPECT_EQ(my.syncTicks, 5);
  EXPECT_TRUE(my.chatBlockAccountIDs.empty());
  EXPECT_TRUE(my.dataWorldInfo->myDataWorldSuccessRankInfo.empty());    // it would light a red dot,
  EXPECT_TRUE(my.bossScoreDungeonInfo->bossScoreDungeonDatas.empty());  // and this fulfil missions
  EXPECT_FALSE(my.FirstMain);              // the next player is greeted, too,
  EXPECT_FALSE(ZKUserInfo::NewbieShop[1]);  // hasn't seen the newcomers' shop,
  EXPECT_FALSE(Chosen<LocalTempArena>);    // and doesn't go on with a series of duels
  // Both streams fire after Clear with subscriptions made before it. OnChangeUnit still reaches
  // its listener, so units becomes 1.
  my.bossRaidInfo->OnBossRaidChangeParty.Fire(1);
  my.OnChangeUnit.Fire(1);
  EXPECT_EQ(raid, 0);  // the raid's streams went with the old account
  EXPECT_EQ(units, 1);
}

TEST(UserInfo, TheServersClockRunsBesideTheDevices) {
  my = {};
  auto noon = DateTime::Of(2024, 5, 6, 12);
  Clock::SetUtc(noon);
  Clock::SetZone(TimeSpan::Hours(9));
  ZKUserInfo::SetCurrentTime(noon + TimeSpan::Seconds(90));
  auto seconds = [&](Define::TimeType type) { return std::lround((ZKUserInfo::GetTime(type) - noon).TotalSeconds()); };
  EXPECT_EQ(seconds(Define::TimeType::UTC), 0);
  EXPECT_EQ(seconds(Define::TimeType::Local), 9 * 3600);
  EXPECT_EQ(seconds(Define::TimeType::ServerUTC), 90);
  // 7 is none of the three kinds above and is answered with the server's time.
  EXPECT_EQ(seconds(Define::TimeType(7)), 90);
  EXPECT_EQ(ZKUserInfo::GetTimeToString(), "05/06/2024 12:00:00");
}
