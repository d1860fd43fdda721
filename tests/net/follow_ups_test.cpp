/*
 * Checks when two ZKUserInfo functions send a request over the chat connection and when they stay
 * silent. The fixture registers itself as the ChatConnection and hands out `server`, whose `sent`
 * list the tests read. Both tests first call the function in a state that must send nothing, then
 * change one thing and expect a single request.
 */
#include "net/follow_ups.hpp"

#include "../state/make.hpp"
#include "../state/recorders.hpp"
#include "core/chat_connection.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/tables/indexes.hpp"

using namespace Defines;
using ZKUserInfo::my;

struct FollowUps : PlayerTest, ChatConnection {
  FollowUps() { Managers::Set<ChatConnection>(this); }
  Hub& Connection() override { return server; }
  bool IsConectedChatServer() const override { return true; }
};

TEST_F(FollowUps, MissionsThatAreDoneWaitForThePlayer) {
  auto mission = [](int id) { return Make<MissionInfoScript>([&](auto& row) { row.missionID = id; }); };
  DataManager::indexes.guildDungeonCountMissionList = {mission(1), mission(2)};
  // Mission 2 is listed but not added yet, so neither a finished mission nor a missing one may
  // trigger the request.
  missions.Add(1, true);
  ZKUserInfo::CheckGuildDungeonMissionAutoClear();
  EXPECT_TRUE(server.sent.empty());
  missions.Add(2, false);
  ZKUserInfo::CheckGuildDungeonMissionAutoClear();
  EXPECT_EQ(server.sent, Strings{"ClearAutoMissionReq"});
}

TEST_F(FollowUps, OthersHearOfTheLatestBoss) {
  auto boss = [](int count, int level) {
    return Make<OtherBossDungeonInfo>(
        [&](auto& data) { data.openAccountID = 7, data.bossCreateCount = count, data.dungeonLevel = level; });
  };
  my.otherBossInfo->myDungeonDatas = {boss(2, 9), boss(5, 1)};  // the tables know only the second
  // Count 5 beats 2, so level 1 must be looked up; it leads to unit 3, which gets its own row.
  Tables().OtherDungeonBossInfo.Replace(List<Ref<OtherDungeonBossInfoScript>>{
      Make<OtherDungeonBossInfoScript>([](auto& row) { row.dungeonLevel = 1, row.bossUnitID = 3; })});
  Tables().UnitInfo.Replace(List<Ref<UnitInfoScript>>{Make<UnitInfoScript>([](auto& row) { row.unitID = 3; })});
  ZKUserInfo::OpenOtherBossrPush();
  EXPECT_TRUE(server.sent.empty());  // the player didn't want that
  my.otherBossInfo->otherBossOpenType = BroadCastType::OtherWorldBossGuild;
  ZKUserInfo::OpenOtherBossrPush();
  EXPECT_EQ(server.sent, Strings{"UserNoticeReq"});
}
