/*
 * Checks when achievements and Ysola missions call for the player. Small tables are filled in by
 * hand, the player's progress is set beside them, and the functions under test work out points,
 * reachable levels and alarms from the two. Within a test the order of steps matters, since later
 * checks build on the progress added before.
 */
#include "state/missions/achievements.hpp"

#include "player.hpp"
#include "screens/hub/attention.hpp"
#include "state/missions/ysola_missions.hpp"

using namespace Defines;

// Group 1 has two achievements: summons (type 101) in three levels, and scenarios (102) in one.
struct AchievementsTest : PlayerTest {
  AchievementsTest() {
    Fill(Tables().AchievementInfo,
         "group achievementType uid level clearType clearVal recievedPoint\n"
         "1 100 1000001 1 107 10 0\n"
         "1 100 1000002 2 107 30 0\n"
         "1 101 1010001 1 30 10 7\n"
         "1 101 1010002 2 30 20 8\n"
         "1 101 1010003 3 30 30 9\n"
         "1 102 1020001 1 13 500 5");
    // The index is built from the rows just filled in, so Fill has to come first.
    DataManager::indexes.achievementGroupList =
        Tables().AchievementInfo.All(&AchievementInfoScript::clearType, MissionClearType::AchievementGroupMission);
  }
  // Records that a type has been cleared up to level; level 0 means it has begun with nothing
  // cleared yet.
  void Reach(int type, int level) {
    missions.AddClearAchievementData(Make<AchievementData>(
        [=](auto& data) { data.achievementType = type, data.achievementLevel = level; }));
  }
  Ref<AchievementInfoScript> Row(std::int64_t uid) {
    return Tables().AchievementInfo.Find(&AchievementInfoScript::uid, uid);
  }
};

TEST_F(AchievementsTest, LevelsAddUpToThoseOfTheGroup) {
  // 25 reaches the goals of 10 and 20 but not 30. That is why a single uid comes back below, that
  // of level 2, and not level 1 as well.
  collection.value = 25;
  auto first = Row(1010001), group = Row(1000001);
  EXPECT_FALSE(ConfirmClearAchievementInfo(*first));  // it has not begun
  Reach(101, 0), Reach(100, 0);
  EXPECT_TRUE(IsAchievementGroupRedDot(1));
  EXPECT_EQ(GetAllClearAchievementGroup(Tables().AchievementInfo.All()), std::vector<std::int64_t>{1010002});

  Reach(101, 1);
  EXPECT_EQ(GetCurrentAchievement(1, 1)->level, 2);
  EXPECT_EQ(GetAchievementGroupPoint(1), 7);
  // 7 points are short of the group's 10. Level 2 makes it 7 + 8 = 15, enough for 10 but not for
  // the group's second goal of 30.
  EXPECT_FALSE(ConfirmClearAchievementInfo(*group));
  Reach(101, 2);
  EXPECT_EQ(GetAchievementGroupPoint(1), 15);
  EXPECT_FALSE(IsAllClearAchievement(*first));
  EXPECT_EQ(GetAllClearAchievementGroup(Tables().AchievementInfo.All()), std::vector<std::int64_t>{});
  EXPECT_TRUE(IsAchievementGroupClearble(*group));
  EXPECT_FALSE(IsAchievementGroupClearble(*Row(1000002)));
  EXPECT_EQ(GetAchievementPrevGroupLevelPoint(1, 2), 10);
}

TEST_F(AchievementsTest, NobodyCallsForThemWhileTheServerHoldsThemBack) {
  collection.value = 25;
  Reach(101, 0);
  EXPECT_TRUE(AchievementsWait());
  Lock(ServerEventType::AchievementLock, 0);
  EXPECT_FALSE(AchievementsWait());
}

TEST_F(PlayerTest, YsolaCallsForWhatCanBeCollectedOrChosen) {
  Fill(Tables().MissionInfo, "missionID missionType eventsubID\n 1 4 0\n 2 5 40\n 3 5 40\n 4 6 41\n 5 6 41");
  Fill(Tables().YsolaMission, "missionID groupID\n 2 1\n 3 1");
  DataManager::indexes.ysolaMissionList = Tables().MissionInfo.All();
  using enum MissionType;
  missions.Add(3, true);  // behind mission 2 of its group
  EXPECT_FALSE(CheckYsolaMissionAlarm());
  auto begin = [](TimeEventType type, int subID) {
    ZKUserInfo::my.userTimeEventList.push_back(Make<UserTimeEvent>([=](auto& event) {
      event.eventType = type, event.eventSubID = subID, event.endTime = now + TimeSpan::Hours(1);
    }));
  };
  begin(TimeEventType::YsolaMissionAchieve, 40);
  // The event runs now, but mission 3 can't call until mission 2 has been cleared.
  EXPECT_FALSE(CheckYsolaMissionAlarm());
  missions.AddClearMissionID(2);
  EXPECT_TRUE(CheckYsolaMissionAlarm());
  EXPECT_FALSE(CheckYsolaMissionAlarm(YsolaMissionDay));

  begin(TimeEventType::YsolaMissionSpecial, 41);
  missions.AddMissionData(Mission(4, MissionClearStateType::Ready));
  missions.AddMissionData(Mission(5, MissionClearStateType::Ready));
  EXPECT_TRUE(CheckYsolaMissionAlarm(YsolaMissionSpecial));
  EXPECT_TRUE(YsolaSpecialMissionInitCheck());
  // The special missions call only while both are Ready; once one is Going, the choice has been
  // made.
  missions.GetMission(4)->clearState = MissionClearStateType::Going;
  EXPECT_FALSE(CheckYsolaMissionAlarm(YsolaMissionSpecial));
  EXPECT_FALSE(YsolaSpecialMissionInitCheck());
}
