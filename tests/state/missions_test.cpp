/*
 * Checks which missions, packages and rewards are handed out for a given state of the player. Each
 * test fills tables from text, sets the player's missions or cleared IDs and then asks the query
 * functions, so later checks build on what earlier ones left behind. Mission indexes are assigned
 * by hand from the table, which has to happen after the table is filled. The last test installs
 * its own mission manager to see which step values are asked for.
 */
#include "player.hpp"
#include "state/missions/level_missions.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/missions/package_missions.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using namespace DataManager;

TEST_F(PlayerTest, YsolaMissionsFollowTheirEvent) {
  Fill(Tables().MissionInfo, "missionID missionType eventsubID\n 1 6 30\n 2 6 30\n 3 6 31\n 4 4 0\n 5 4 7");
  DataManager::indexes.ysolaMissionList = Tables().MissionInfo.All();
  EXPECT_TRUE(GetYsolaMission(MissionType::YsolaMissionSpecial).Present());
  // With no event running the list is present but empty, which differs from a missing list.
  EXPECT_TRUE(GetYsolaMission(MissionType::YsolaMissionSpecial).empty());
  EXPECT_EQ(Column(GetYsolaMission(MissionType::YsolaMissionDay), &MissionInfoScript::missionID), Numbers{4});
  EXPECT_EQ(YsolaSpecialMissionState().state, MissionClearStateType::Ready);
  EXPECT_EQ(YsolaSpecialMissionState().info->missionID, 0);

  ZKUserInfo::my.userTimeEventList.push_back(Make<UserTimeEvent>([](auto& event) {
    event.eventType = TimeEventType::YsolaMissionSpecial, event.eventSubID = 30,
    event.endTime = now + TimeSpan::Hours(1);
  }));
  // Mission 1 belongs to running event 30 but the player does not hold it; mission 3 is held but
  // belongs to event 31. That leaves 2.
  missions.missionList = {Mission(2, MissionClearStateType::Ready), Mission(3, MissionClearStateType::Going)};
  EXPECT_EQ(Column(FindYsolaSpecialMission(), &MissionInfoScript::missionID), Numbers{2});
  EXPECT_EQ(YsolaSpecialMissionState().state, MissionClearStateType::Ready);
  // A cleared ID outweighs the Ready state that the same mission still has in missionList.
  missions.clearMissionIDs = {2};
  EXPECT_EQ(YsolaSpecialMissionState().state, MissionClearStateType::Clear);
  EXPECT_EQ(YsolaSpecialMissionState().info->missionID, 2);

  Fill(Tables().MissionReward, "missionID rewardType\n 1 500\n 1 501");
  // The lock drops reward 500 from the list, while GetMissionReward still answers with the first
  // row, locked or not.
  Lock(ServerEventType::ItemTypeLock, 500);
  EXPECT_EQ(Column(GetMissionRewards(1), &MissionRewardScript::rewardType), (std::vector<std::int64_t>{501}));
  EXPECT_EQ(GetMissionReward(1)->rewardType, 500);
}

TEST_F(PlayerTest, MissionPackagesFollowEachOther) {
  Fill(Tables().MissionPackageInfo,
       "packageID missionType goodsID packageCashItemType\n 30 13 3 0\n 10 13 1 31000001\n 20 13 2 0\n 5 13 "
       "9 0");
  Fill(Tables().MissionPackage, "packageID RewardIndex missionID\n 10 1 1\n 20 1 2\n 20 2 3\n 20 3 4\n 30 1 5");
  // Package 20 still lacks missions 3 and 4, and it comes before 30 although the table names 30
  // first.
  missions.clearMissionIDs = {1, 2};
  EXPECT_EQ(GetCurrentOpenMissionPackageInfo(MissionType::MissionPackage)->packageID,
            20);  // 5 has no missions, 10 is done
  missions.clearMissionIDs = {1, 2, 3, 4, 5};
  EXPECT_FALSE(GetCurrentOpenMissionPackageInfo(MissionType::MissionPackage));

  Fill(Tables().MissionInfo, "missionID openValue\n 2 20\n 3 0");
  DataManager::indexes.packageMissionList = Tables().MissionInfo.All();
  // A mission with an openValue above 0 is a cash mission. Mission 4 has no MissionInfo row and
  // appears in neither list.
  EXPECT_EQ(Column(GetMissionPackageCashMissionList(20), &MissionPackageScript::missionID), Numbers{2});
  EXPECT_EQ(Column(GetMissionPackageNormalMissionList(20), &MissionPackageScript::missionID), Numbers{3});
  Fill(Tables().GoodsRewardGroup, "goodsID rewardType\n 1 1001000\n 1 31000001");
  EXPECT_EQ(GetMissionPackageInfoByGoodsID(1)->packageID, 10);
}

TEST_F(PlayerTest, LevelMissionsGoStepByStep) {
  struct Confirming : MissionManager {
    std::vector<std::int64_t> asked;
    // Records each value it is asked about and confirms from 200 upwards. The overridden method is
    // const, hence the cast.
    bool ConfirmClearLevelMission(const MissionData&, std::int64_t value) const override {
      const_cast<Confirming*>(this)->asked.push_back(value);
      return value >= 200;
    }
  } confirming;
  Managers::Set<MissionManager>(&confirming);
  Fill(Tables().MissionInfo, "missionID achieveType\n 1 4\n 2 4\n 3 1");
  Fill(Tables().LevelMissionInfo, "missionID clearCount clearVal missionType\n 1 0 100 0\n 1 1 200 1\n 2 0 300 1");
  constexpr auto boosting = MissionAchieveType(4);
  EXPECT_FALSE(CheckCanClearLevelMissionIsActivated(boosting, true, BoostingServerMissionType::Grow));
  confirming.missionList = {Mission(1, MissionClearStateType::Going), Mission(2, MissionClearStateType::Going, 1)};
  EXPECT_FALSE(CheckCanClearLevelMissionIsActivated(boosting, true, BoostingServerMissionType::Grow));
  EXPECT_EQ(confirming.asked, (std::vector<std::int64_t>{100}));  // the second mission is past its last step
  // Mission 1 moves from the row with clearCount 0 (value 100) to the one with clearCount 1 (value
  // 200), which is confirmed. That row has missionType 1, so it answers for Summon and not for
  // Grow.
  confirming.missionList[0]->rewardClearCount = 1;
  EXPECT_FALSE(CheckCanClearLevelMissionIsActivated(boosting, false, BoostingServerMissionType::Grow));
  EXPECT_TRUE(CheckCanClearLevelMissionIsActivated(boosting, false, BoostingServerMissionType::Summon));

  // A type without level missions gives no list, whereas a known type with no matching achieve
  // type still gives one.
  EXPECT_FALSE(GetMissionInfoListByLevelMissionType(BoostingServerMissionType::Production, boosting).Present());
  EXPECT_TRUE(GetMissionInfoListByLevelMissionType(BoostingServerMissionType::Grow, MissionAchieveType(2)).Present());
  EXPECT_EQ(Column(GetMissionInfoListByLevelMissionType(BoostingServerMissionType::Summon, boosting),
                   &MissionInfoScript::missionID),
            (Numbers{1, 2}));
  // The highest clearCount decides, not the place in the table: both rows of 3 are returned
  // although the row of 2 comes last.
  Fill(Tables().LevelMissionReward, "missionID clearCount rewardType\n 1 1 10\n 1 3 11\n 1 3 12\n 1 2 13");
  EXPECT_EQ(Column(GetLastLevelMissionRewardList(1), &LevelMissionRewardScript::rewardType),
            (std::vector<std::int64_t>{11, 12}));
}
