/*
 * Checks how far missions count as done, judged from the player's records, the collection value
 * and the mission tables. The fixture writes a one-row table and returns a running mission that
 * matches it, which the tests then put to the progress object. Later tests fill the tables
 * themselves to look at the order of lists and at packages. Results are worked out when asked for,
 * so player and tables have to be set first.
 */
#include "state/missions/mission_progress.hpp"

#include <gtest/gtest.h>

#include "make.hpp"
#include "recorders.hpp"

using namespace Defines;
using Type = MissionClearType;

struct MissionProgressTest : PlayerTest {
  MissionProgress progress;

  // Replaces the mission table, and the mission always gets ID 1. A mission from an earlier call
  // is therefore judged by the newest row.
  Ref<MissionData> Running(Type type, std::int64_t condition, std::int64_t goal, int start, int rewards) {
    Tables().MissionInfo.Replace(List<Ref<MissionInfoScript>>{Make<MissionInfoScript>([=](auto& row) {
      row.missionID = 1;
      row.clearType = type;
      row.clearCondition = condition;
      row.ClearVal = goal;
    })});
    return Make<MissionData>([=](auto& mission) {
      mission.missionID = 1;
      mission.startMissionCount = start;
      mission.rewardClearCount = rewards;
    });
  }
  bool Complete(Type type, std::int64_t condition, std::int64_t goal, int start = 0, int rewards = 0) {
    return progress.ConfirmClearMission(*Running(type, condition, goal, start, rewards));
  }
};

TEST_F(MissionProgressTest, ARepeatedMissionCountsWhatNoRewardUsedUp) {
  collection.value = 25;
  // Each collected reward uses up one goal: 25 - 5 at the start - 1 * 10 leaves 10, just enough.
  // With two rewards 0 is left.
  EXPECT_TRUE(Complete(Type::GachaCount, 0, 10, 5, 1));
  EXPECT_FALSE(Complete(Type::GachaCount, 0, 10, 5, 2));
  auto mission = Running(Type::GachaCount, 0, 10, 5, 2);
  // The summon and level checks don't subtract rewards. The same mission has 25 - 5 = 20 to show,
  // which meets a level of 20 but not 21.
  EXPECT_TRUE(progress.ConfirmClearSummonMission(*mission));
  EXPECT_TRUE(progress.ConfirmClearLevelMission(*mission, 20));
  EXPECT_FALSE(progress.ConfirmClearLevelMission(*mission, 21));
  collection.value = 0;
  EXPECT_FALSE(Complete(Type::GachaCount, 0, 0));  // something must have been done
}

TEST_F(MissionProgressTest, EachKindOfGoalReadsItsPartOfThePlayer) {
  ZKUserInfo::my.gameProgressInfo->completeStoryUID = 500;
  ZKUserInfo::my.Units = {Make<UnitData>([](auto& unit) { unit.UnitID = 11, unit.awake = 4; })};
  ZKUserInfo::my.MemberRevolutionRoadCollectionDatas = {Make<MemberRevolutionRoadCollectionData>(
      [](auto& road) { road.unitID = 11, road.collectionVal9 = 2, road.collectionVal12 = 3; })};

  EXPECT_TRUE(Complete(Type::ScenarioClear, 0, 500));  // the goal names the story
  EXPECT_FALSE(Complete(Type::ScenarioClear, 0, 501));
  // The goal is the unit's ID here, not an amount to reach.
  EXPECT_TRUE(Complete(Type::GetUnit, 0, 11));
  EXPECT_FALSE(Complete(Type::GetUnit, 0, 12));
  EXPECT_TRUE(Complete(Type::CharacterAwaken, 11, 4, 3));  // as it stands
  // 4 now less 3 at the start is 1, short of the goal of 4.
  EXPECT_FALSE(Complete(Type::AchievedUnitAwakenLevel, 11, 4, 3));  // since the mission began
  // The first wave reads collectionVal9 and the tenth collectionVal12. The two values differ, so
  // reading the wrong one would fail a check.
  EXPECT_TRUE(Complete(Type::MemberRevolutionRegionDailyDungeonWave1, 11, 2));
  EXPECT_FALSE(Complete(Type::MemberRevolutionRegionDailyDungeonWave1, 11, 3));
  EXPECT_TRUE(Complete(Type::MemberRevolutionRegionDailyDungeonWave10, 11, 3));
}

TEST_F(MissionProgressTest, ARowShowsWhatIsDoneOfWhatIsNeeded) {
  struct : NumberedStrings {
    std::string GetString(int id) const override { return id == 26531 ? "{0}/{1}" : ""; }
  } strings;
  Managers::Set<StringManager>(&strings);
  collection.value = 12345;
  auto mission = Running(Type::GachaCount, 0, 20000, 0, 0);
  EXPECT_EQ(ProgressOf(*mission).Text(), "12,345/20,000");
  EXPECT_FLOAT_EQ(ProgressOf(*mission).Share(), 0.61725f);
  // A smaller goal can be passed in place of the row's. The share stops at 1 while the text goes
  // on counting.
  EXPECT_FLOAT_EQ(ProgressOf(*mission, 100).Share(), 1);
  EXPECT_EQ(ProgressOf(*mission, 100).Text(), "12,345/100");  // more than needed is shown

  missions.missionList = {mission};
  // A mission that is only Ready shows 0 whatever the collection says, and even an entry among the
  // cleared IDs doesn't change that.
  mission->clearState = MissionClearStateType::Ready;
  EXPECT_EQ(ProgressOf(1).Text(), "0/20000");
  missions.clearMissionIDs = {1};
  EXPECT_EQ(ProgressInList(1).Text(), "0/20000");
  // From here the two differ: ProgressOf goes on counting, while ProgressInList shows a cleared
  // mission as full.
  mission->clearState = MissionClearStateType::Clear;
  EXPECT_EQ(ProgressOf(1).Text(), "12,345/20,000");
  EXPECT_EQ(ProgressInList(1).Text(), "20,000/20,000");
  // The mission has left the list, but its ID is still among the cleared ones, so it counts as
  // complete.
  missions.missionList = {};
  EXPECT_EQ(ProgressOf(1).Text(), "20000/20000");
  EXPECT_EQ(ProgressOf(1).Share(), 1);
  EXPECT_EQ(ProgressOf(2).Text(), "");  // the tables don't know it
}

TEST_F(MissionProgressTest, ListsBeginWithWhatCanBeCollectedAndEndWithWhatWas) {
  auto rows = List<Ref<MissionInfoScript>>::Empty();
  for (int id : {1, 2, 3, 4})
    rows.push_back(Make<MissionInfoScript>(
        [=](auto& row) { row.missionID = id, row.clearType = Type::GachaCount, row.ClearVal = id == 1 ? 9 : 1; }));
  Tables().MissionInfo.Replace(rows);
  collection.value = 5;
  // OpenFirst isn't handed the progress object and has to find it through the managers.
  Managers::Set<MissionManager>(&progress);
  progress.clearMissionIDs = {2};                          // and the fourth hasn't begun
  for (int id : {1, 3}) progress.AddMissionData(Make<MissionData>([=](auto& data) { data.missionID = id; }));
  std::vector<int> shown;
  for (auto& row : EventMissions::OpenFirst(rows)) shown.push_back(row->missionID);
  // With 5 done, mission 3 (goal 1) can be collected and mission 1 (goal 9) is still open, while 2
  // was collected before. Mission 4 is neither running nor cleared and is left out.
  EXPECT_EQ(shown, (std::vector{3, 1, 2}));
}

TEST_F(MissionProgressTest, AnUnfinishedPartHoldsUpTheRestOfAPackage) {
  auto rows = List<Ref<MissionInfoScript>>::Empty();
  auto package = List<Ref<MissionPackageScript>>::Empty();
  auto parts = List<Ref<MissionAllClearScript>>::Empty();
  for (int id : {1, 2, 3}) {  // each has one part, which asks for a story
    package.push_back(Make<MissionPackageScript>([=](auto& row) { row.packageID = 9, row.missionID = id; }));
    parts.push_back(Make<MissionAllClearScript>([=](auto& row) { row.missionID = id, row.clearMissionID = 10 + id; }));
    for (int mission : {id, 10 + id}) {
      rows.push_back(Make<MissionInfoScript>([=](auto& row) {
        row.missionID = mission;
        row.clearType = Type::ScenarioClear;
        // With story 500 done, mission 2 and its part 12 stay unfinished, and the others are met.
        row.ClearVal = id == 2 ? 900 : 100;
      }));
      progress.AddMissionData(Make<MissionData>([=](auto& data) { data.missionID = mission; }));
    }
  }
  Tables().MissionInfo.Replace(rows);
  DataManager::indexes.packageMissionList = rows;
  Tables().MissionPackage.Replace(package);
  Tables().MissionAllClear.Replace(parts);
  ZKUserInfo::my.gameProgressInfo->completeStoryUID = 500;

  // Here each part comes before its mission, and the walk ends at the first unfinished part: 11,
  // 1, then 12 stops it before 13 and 3. The other function lists no parts and merely passes over
  // mission 2.
  EXPECT_EQ(progress.GetMissionPackage2ClearableMissionList(9), (std::vector{11, 1}));
  EXPECT_EQ(progress.GetMissionPackageClearableMissionList(9), (std::vector{1, 3}));
}
