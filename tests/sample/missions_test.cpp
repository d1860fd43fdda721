// Missions and achievements by the sample server's rules.
#include "visitor.hpp"

using namespace Defines;

namespace {

// Missions and achievements are tested by adding deeds to the player's counters and then asking
// for the rewards. The requests pass through the visitor, while the helpers look into the player's
// record: one finds a mission that is in his list, the other tells whether it is among the cleared
// ones. A mission can thus be checked before, during and after its reward is fetched.
struct MissionRules : testing::Test {
  sample::SampleServer server;
  Visitor me{server};
  sample::Player& player = *server.players.Find(me.SignIn("me")->AccountID);

  // Counts the deeds without any request and drops the changes that a client would be told of.
  void Did(CollectionType deeds, int slot, int times) {
    ResultData changes;
    player.Count(changes, deeds, slot, times);
  }
  // Gives an empty reference for a mission that isn't in the list, so it also serves to ask
  // whether one has been opened.
  Ref<MissionData> Live(int id) { return Find(player.data->missions, &MissionData::missionID, id); }
  bool Cleared(int id) { return std::ranges::count(player.data->clearedMissionIDs, id) > 0; }
};
constexpr auto Training = CollectionType::AFKRewardCollection, Equipment = CollectionType::EquipCollection;

}  // namespace

TEST_F(MissionRules, ARewardNeedsTheDeedsAndOpensTheNextMission) {
  me.Ask("ClearMission", {{"missionID", 1}}, Errors::E_ClearMission_NonRepeatCompleteCount);
  EXPECT_FALSE(Live(2));
  Did(Training, 1, 5);
  auto answer = me.Ask("ClearMission", {{"missionID", 1}});
  EXPECT_EQ(answer["reward"].size(), 2u);
  // The cleared mission is remembered by its number, and the next one, which wasn't in the list
  // before, is there now.
  EXPECT_TRUE(Cleared(1) && Live(2));
  EXPECT_EQ(answer["addDatas"]["changeMissions"].size(), 2u);  // the list of the guide reads the next one at once
  me.Ask("ClearMission", {{"missionID", 1}}, Errors::E_ClearMission_MissionClearStateTypeClear);
}

TEST_F(MissionRules, AnEventsStoryCountsOnceItIsCleared) {
  constexpr int Event = 11, LastPart = 32, Mission = 939'312;
  // The mission is open from the start; what it lacks is the story's progress.
  ASSERT_TRUE(Live(Mission));
  me.Ask("ClearMission", {{"missionID", Mission}}, Errors::E_ClearMission_NonRepeatCompleteCount);
  auto story = New<EventDungeonData>();
  story->eventSubID = Event;
  story->clearDungeonID = LastPart;
  // Replaces the whole list, so this one record is all that the server can judge by.
  player.data->eventDungeonDatas = {story};
  me.Ask("ClearMission", {{"missionID", Mission}});
}

TEST_F(MissionRules, AListTakesWhatIsReadyAndThenWhatCountsIt) {
  Did(Training, 1, 3), Did(Training, 2, 1), Did(CollectionType::UnitCollection, 4, 1);
  auto answer = me.Ask("ClearMissionList", {{"missionID", {1010, 1011, 1012, 1013, 1021, 4711}}});
  // 1010 comes last although it was asked for first: it counts the other three, so it is ready
  // only after them. 4711 is left out without an error.
  EXPECT_EQ(answer["clearMissionIDs"], (Json{1011, 1012, 1013, 1010}));
  EXPECT_TRUE(Live(1021));                                 // the guide's next page
  // Asking again for what is cleared gives an empty list, where the request for a single mission
  // would give an error.
  EXPECT_EQ(me.Ask("ClearMissionList", {{"missionID", {1010, 1011}}})["clearMissionIDs"], Json::array());
}

TEST_F(MissionRules, ARepeatedMissionPaysForEachTime) {
  Did(Training, 2, 5);
  // Five deeds reach the goal twice and leave too little for a third time, so the next request is
  // refused.
  EXPECT_EQ(me.Ask("ClearMission", {{"missionID", 1301}})["reward"][0]["ItemCount"], 4);  // twice two stones
  EXPECT_EQ(Live(1301)->rewardClearCount, 2);
  me.Ask("ClearMission", {{"missionID", 1301}}, Errors::E_ClearMission_NonRepeatCompleteCount);
}

TEST_F(MissionRules, ADailyMissionBeginsAnewWithTheDay) {
  Did(Training, 1, 5);
  me.Ask("ClearMission", {{"missionID", 1311}});
  EXPECT_TRUE(Cleared(1311));
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  auto answer = me.Ask("MissionList");
  EXPECT_FALSE(Cleared(1311));
  // The old deeds aren't erased: the count begins at 5, so only what is done beyond them counts
  // for the new day.
  EXPECT_EQ(Live(1311)->startMissionCount, 5);
  auto has = [](const Json& ids, int id) { return std::count(ids.begin(), ids.end(), id) > 0; };
  // The number has to be named as removed as well, so that the client forgets that the mission was
  // cleared.
  EXPECT_TRUE(has(answer["changeDatas"]["removeMissions"], 1311));
  EXPECT_FALSE(has(answer["clearMissions"], 1311));
}

TEST_F(MissionRules, SpecialMissionsAreDoneOneAtATime) {
  EXPECT_EQ(Live(1251)->clearState, MissionClearStateType::Ready);
  me.Ask("ChangeYsolaSpecialMission", {{"missionID", 1251}});
  me.Ask("ChangeYsolaSpecialMission", {{"missionID", 1252}});
  // Choosing 1252 puts 1251 back among those that can be chosen.
  EXPECT_EQ(Live(1251)->clearState, MissionClearStateType::Ready);
  Did(Equipment, 1, 3);
  me.Ask("ClearMission", {{"missionID", 1252}});
  // After one has been completed no other can be chosen until the missions are reset.
  me.Ask("ChangeYsolaSpecialMission", {{"missionID", 1251}}, Errors::E_ChangeYsolaSpecialMission_CompleteMission);
  for (int renewal = 0; renewal < 2; ++renewal) {
    me.Ask("ResetSpecialMission");
    EXPECT_FALSE(Cleared(1252));
    me.Ask("ChangeYsolaSpecialMission", {{"missionID", 1252}});
    Did(Equipment, 1, 3);
    me.Ask("ClearMission", {{"missionID", 1252}});
  }
  // The loop has used up the two resets of the day, so the third is refused.
  me.Ask("ResetSpecialMission", {}, Errors::E_ResetSpecialMission_DailyYsolaSpecialMissionCount);
}

TEST_F(MissionRules, AnAchievementBringsTheLevelsBelowAndThenItsGroup) {
  constexpr int Stages = 1'010'002, Group = 1'000'001;
  me.Ask("ClearAchievementList", {{"achievements", {Group}}}, Errors::E_ClearAchievementInfo_NonClear);
  Did(Training, 1, 50);
  // One achievement is asked for and two rewards come, as the level below it is paid along with
  // it.
  EXPECT_EQ(me.Ask("ClearAchievementList", {{"achievements", {Stages}}})["reward"].size(), 2u);
  me.Ask("ClearAchievementList", {{"achievements", {Stages}}}, Errors::E_ClearAchievementInfo_achievementrecieved);
  // The group was refused before its stages were done; now the same request goes through.
  me.Ask("ClearAchievementList", {{"achievements", {Group}}});
}
