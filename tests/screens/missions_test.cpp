// The screens of missions, against the sample world's server.
#include "guest.hpp"
#include "core/missions.hpp"
#include "model/lists.hpp"
#include "model/popups/missions.hpp"
#include "state/change_set.hpp"
#include "state/tables/indexes.hpp"

using namespace Defines;

namespace {

// Plays the guide, the seven days' board, the achievements and Ysola's missions, and compares what
// a window shows with what counts as cleared. Progress needs no click: Did counts a deed for the
// server's player and hands the changes straight to the client. A claim goes the long way, from a
// button to the server and back, so its outcome is awaited with Happens. Several tests let a deed
// or an answer come at an awkward moment on purpose, so the order of their steps matters.
struct MissionScreens : Guest {
  void Did(CollectionType deeds, int slot, int times) {      // and the server has told it
    ResultData changes;
    auto& player = *world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID);
    // Both calls fill the same ResultData, so the new count and the missions it completes reach
    // the client in one answer.
    player.Count(changes, deeds, slot, times);
    player.Complete(changes);
    ZKUserInfo::SetResultData(changes);
    Pass();
  }
  bool IsSeen(std::string_view members) { return Find(members) != nullptr; }
  static bool IsCleared(int id) { return Managers::Mission().IsClearMission(id); }
};
constexpr auto Training = CollectionType::AFKRewardCollection;

}  // namespace

TEST_F(MissionScreens, TheGuideGoesOnFromStepToStep) {
  auto first = New<PBGuideMission>();
  first->currentMissionData = Managers::Mission().GetMission(1);
  Open(EPOPUP_TYPE::PopupGuideMission, first);
  Pass(1);
  EXPECT_TRUE(IsSeen("guideList/shortcutBtn"));
  Did(Training, 1, 5);
  Click("guideList/getRewardBtn");
  ASSERT_TRUE(Happens([] { return IsCleared(1); }));
  Pass(1);
  EXPECT_TRUE(IsSeen("guideList/checkbox"));
  EXPECT_FALSE(IsSeen("guideList/getRewardBtn"));
  EXPECT_TRUE(IsSeen("guideList/shortcutBtn"));              // of the next one
}

TEST_F(MissionScreens, ALongGuideOpensWhereThePlayerIsAndStaysWhereHeLooks) {
  auto& missions = DataManager::indexes.guideMissionList;
  // The 95 entries go in front, so what stood at index 0 now stands at 95 and the list must scroll
  // to show it.
  missions.insert(missions.begin(), 95, missions.back());    // far above his
  List<Ref<GuideMissionScript>> places;
  while (places.size() < missions.size()) places.push_back(New<GuideMissionScript>());
  // The table gets as many rows as the list has entries, so the two agree in length.
  Tables().GuideMission.Replace(places);
  auto first = New<PBGuideMission>();
  first->currentMissionData = Managers::Mission().GetMission(1);
  // Shown without Open and awaited only until it is open, because the deed must fall before the
  // rows exist.
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuideMission, first);
  ASSERT_TRUE(Happens([] { return IsOpen(EPOPUP_TYPE::PopupGuideMission); }));
  Did(Training, 1, 5);                                       // before its rows are there
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuideMission));
  Pass(2);
  EXPECT_TRUE(IsSeen("guideList/getRewardBtn"));
  // Goes to the top, 95 rows above the player's own. If the next deed pulled the list back to him,
  // his reward button would be found again.
  popup->GetInChildren<RecyclingView>()->ShowItem(0);
  Did(Training, 1, 1);
  Pass(1);
  EXPECT_FALSE(IsSeen("guideList/getRewardBtn"));
}

TEST_F(MissionScreens, ABoardsPageIsClaimedAtOnceAndARefusalLeavesItsButtonsAlive) {
  auto week = New<PBGuideMissionNew>();
  week->guideMissionType = PopupGuideMissionNew_GuideMissionType::SevenDaysMission;
  Open(EPOPUP_TYPE::PopupGuideMission, week);
  EXPECT_TRUE(Find("sevenDaysLayer") && !Find("newContentGuideLayer"));
  EXPECT_FALSE(Part("sevenDaysLayer/allRecieveReward").interactable);
  Did(Training, 1, 5), Did(CollectionType::UnitCollection, 4, 1);
  // Refusals are set by the name of the request. The claim has to fail without clearing anything,
  // and the same button must still answer when the refusal is lifted.
  world.server.game.refuse["ClearMissionListReq"] = Errors::E_ClearMission_CheckFullInventory;
  Click("sevenDaysLayer/allRecieveReward");
  Pass(2);
  EXPECT_FALSE(IsCleared(1111));
  world.server.game.refuse.clear();
  Click("sevenDaysLayer/allRecieveReward");
  ASSERT_TRUE(Happens([] { return IsCleared(1111) && IsCleared(1112); }));
  Click("sevenDaysLayer/getRewardBtn");                      // the main mission counts them
  ASSERT_TRUE(Happens([] { return IsCleared(1110); }));
}

TEST_F(MissionScreens, AchievementsRaiseTheLevelOfTheirGroup) {
  Open(EPOPUP_TYPE::PopupAchievements, New<PBAchievements>());
  auto& dot = *Scene::FindNode("IngameAchievementsBtn")->Find("redDot");
  // Both have to be off: neither the dot outside the window nor the button inside it may promise a
  // reward yet.
  EXPECT_FALSE(dot.ActiveSelf() || IsSeen("achievementsUI/acceptBtn"));
  Did(Training, 1, 50);                                      // some things count without the player
  EXPECT_TRUE(dot.ActiveSelf());
  EXPECT_FALSE(IsSeen("groupAcceptBtn"));
  Click("achievementsUI/acceptBtn");                         // all that are done: two levels of one
  ASSERT_TRUE(Happens([&] { return IsSeen("groupAcceptBtn"); }));
  Click("groupAcceptBtn");
  ASSERT_TRUE(Happens([&] { return Words("achievementsUI/levelText") == Format(Text(930061), 2); }));
  EXPECT_EQ(Words("achievementsUI/achievementText"), Format(Text(930062), 10, 30));
}

TEST_F(MissionScreens, YsolaLetsOnlyOneSpecialMissionRun) {
  Open(EPOPUP_TYPE::PopupYsolaEventMission);
  EXPECT_FALSE(IsSeen("ysolaMissionBox"));
  ASSERT_TRUE(Happens([&] { return IsSeen("startMissionBtn"); }));  // after she has said hello
  Click("startMissionBtn");
  ASSERT_TRUE(Happens([&] { return IsSeen("ysolaChatBox/moveBtn"); }));
  Did(Training, 1, 5);
  Stack().CloseAllPopupBox();
  Open(EPOPUP_TYPE::PopupYsolaEventMission);                 // the second time she comes to the point
  Pass(1);
  Click("ysolaSpecialBtn");
  ASSERT_TRUE(Happens([&] { return IsSeen("ysolaChatBox/clearBtn"); }));
  Click("ysolaChatBox/clearBtn");
  ASSERT_TRUE(Happens([&] { return IsCleared(1251) && IsSeen("ysolaChatBox/resetBtn"); }));
  // Holds the answer to the reset back, so that the change to the daily page happens while the
  // request is still on its way.
  world.server.game.delay = 1;
  Click("ysolaChatBox/resetBtn");
  Click("ysolaDailyBtn");                                    // the answer comes there
  // They can be chosen again.
  EXPECT_TRUE(Happens([&] { return !IsCleared(1251) && IsSeen("ysolaSpecialBtn/newIcon"); }));
  Pass(1);
  EXPECT_FALSE(IsSeen("startMissionBtn"));                   // today's all run already
}
