// The roads of revolution, with the sample server behind them.
#include "../guest.hpp"
#include "model/popups/units.hpp"
#include "core/main_menu.hpp"
#include "state/seasons.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/road_progress.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace {
// The constructor body runs before googletest calls SetUp, so the rich flag already stands when
// the guest enters.
struct Roads : Guest {
  Roads() { world.server.game.rich = true; }
  // A failed ASSERT leaves only this helper; the test that called it goes on with its next line.
  void Agree() {
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
    Click("OkBtn");
  }
};
struct Newcomer : Guest {};
}  // namespace

TEST_F(Roads, APageIsDoneMissionByMissionAndThenPays) {
  auto road = ZKUserInfo::GetRoad(1);
  ASSERT_TRUE(road);
  EXPECT_TRUE(ZKUserInfo::ZubRoadsWait());  // the player has the level that is asked for
  Open(EPOPUP_TYPE::PopupRevolutionRoad);
  Click("completeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  // The road's popup lay under the reward. It is taken from the stack again, so that later lookups
  // search the road and not the closed reward.
  popup = &Stack().GetActivePopupBox(EPOPUP_TYPE::PopupRevolutionRoad)->node();
  Pass();
  EXPECT_EQ(RoadPage(*ZKUserInfo::GetRoad(1)).cleared, 1);
  EXPECT_FALSE(Find("rewardGetBtn"));
  Click("dungeonBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDungeonEntryUI));
}

TEST_F(Newcomer, ARoadOpensWithTheUnitOfTheOneBefore) {
  Open(EPOPUP_TYPE::PopupRevolutionRoad);
  // number counts from 1 and needs no subtraction, as index 0 is taken: road(3) is child 3, the
  // third copy.
  auto road = [&](int number) {
    auto& list = Part<ScrollView>("roadScrollView");
    return list.content->node().ChildAt(std::size_t(number)).Get<Button>();  // the original stands first
  };
  road(3)->Click();                           // it waits for the protagonist of the second one
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPush));
  popup = &Stack().GetActivePopupBox(EPOPUP_TYPE::PopupRevolutionRoad)->node();
  // The refused click hasn't moved the choice, so the first road is still shown.
  EXPECT_EQ(Words("revolutionObj/zubName"), "Aren");
  road(2)->Click();
  Pass();
  EXPECT_EQ(Words("revolutionObj/zubName"), "Wave Aren");

  // Sent straight to the server, past the popup, to see that the server itself refuses. The pause
  // matters, because a count of 0 read before the answer would prove nothing.
  Managers::Server().Send(ClearRevolutionRoadReq(2, 1, false));  // he hasn't the level that is asked for
  Pass(1);
  EXPECT_EQ(RoadPage(*ZKUserInfo::GetRoad(2)).cleared, 0);

  constexpr int WaveAren = 32, TwoTides = 3220;
  // The leading :: picks the free function, which the fixture's own Find would otherwise hide.
  auto walked =
      ::Find(world.server.players.All()[0]->data->revolutionRoadData, &RevolutionRoadData::revolutionRoadType, 2);
  // Only the server's record is marked as walked, which spares the test the missions themselves.
  walked->clearState1 = walked->clearState2 = RevolutionRoadClearType::Clear;
  Managers::Server().Send(ClearRevolutionRoadUnitRewardReq(2));
  EXPECT_TRUE(Happens([] { return ZKUserInfo::CheckOwnUnit(WaveAren); }));
  EXPECT_TRUE(ZKUserInfo::GetSkillDataInfo(TwoTides));  // a friend has taught him
}

TEST_F(Roads, TheHubLeadsToThem) {
  // popup is assigned inside the condition, so the search is repeated until the node exists.
  ASSERT_TRUE(Happens([&] { return bool(popup = Scene::FindNode("IngameMainMenuUI")); }));
  SetMainMenuState.Fire(EMainMenu::MAIN);
  Click("revolutionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupSelectRevolutionRoad));
  Click("zubRevolutionBtn");
  // The road shows up inside the main menu and not in a popup, so lookups go back to the menu's
  // node.
  popup = Scene::FindNode("IngameMainMenuUI");
  ASSERT_TRUE(Happens([&] { return Find("revolutionObj"); }));
  EXPECT_EQ(Words("revolutionObj/zubName"), "Aren");
  Click("revolutionBackBtn");
  EXPECT_TRUE(Happens([&] { return !Find("revolutionObj") && Find("mainToggle"); }));
}

TEST_F(Newcomer, AGoalThatHisTrainingReachesIsSeenOnTheRoadAndOnTheWayToIt) {
  ASSERT_TRUE(Happens([&] { return bool(popup = Scene::FindNode("IngameMainMenuUI")); }));
  SetMainMenuState.Fire(EMainMenu::MAIN);
  Click("revolutionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupSelectRevolutionRoad));
  Click("zubRevolutionBtn");
  popup = Scene::FindNode("IngameMainMenuUI");
  ASSERT_TRUE(Happens([&] { return Find("revolutionObj"); }));
  EXPECT_FALSE(Find("completeBtn"));
  // Only the client's copy of the training is raised, and the event is fired by hand so that the
  // screens look at it again.
  ZKUserInfo::my.gameProgressInfo->unitLevelExp = 10'000;
  ZKUserInfo::my.OnChangeResult.Fire();
  Pass();
  EXPECT_TRUE(Find("completeBtn"));
  Click("revolutionBackBtn");
  EXPECT_TRUE(Happens([&] { return Find("revolutionBtn/redDot"); }));
}

TEST_F(Roads, ACompanionIsChosenForAFreeSlotAndWalksAStep) {
  Open(EPOPUP_TYPE::PopupSelectRevolutionRoad);
  Click("memberRevolutionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupMemberRevolutionRoad));
  auto& slots = *popup->GetInChildren<ScrollView>();  // the second one is free
  slots.content->node().ChildAt(slots.content->node().ChildCount() - 1).Get<Button>()->Click();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupSelectCharacterRevolutionRoad));
  // Nobody is picked by hand before OK, so the popup's own preselection is taken, which is
  // expected to be unit 103.
  Click("OKBtn");
  Agree();
  // Two questions follow each other in the same kind of popup. The pause lets the first one go, or
  // the second Agree might find it still there.
  Pass(0.5);
  Agree();
  ASSERT_TRUE(Happens([] { return ZKUserInfo::my.memberRevolutionRoadData->CheckSelectedUnit(103); }));
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupMemberRevolutionRoad));
  EXPECT_FALSE(Find("rewardGetBtn"));
  Click("completeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupMemberRevolutionRoad));
  Click("rewardGetBtn");
  EXPECT_TRUE(Happens([] { return ZKUserInfo::my.memberRevolutionRoadData->CheckCompleteUnit(103); }));
}

TEST_F(Roads, ACompanionCanBeChangedAsSoonAsTheWaitIsOver) {
  Open(EPOPUP_TYPE::PopupSelectRevolutionRoad);
  Click("memberRevolutionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupMemberRevolutionRoad));
  Stack().CloseAllPopupBox();
  // The braces copy the two containers, but their slots are pointers, so the writes reach the
  // server's slots as well as the client's and both sides agree.
  for (auto& slots : {world.server.players.All()[0]->data->memberRevolutionRoadSlotDataList,
                      ZKUserInfo::my.memberRevolutionRoadData->MemberRevolutionRoadSlotDatas})
    for (auto& slot : slots)
      slot->changeCount = 0, slot->weekSeasonCount = ZKUserInfo::GetSeasonData(SeasonType::Day)->seasonCount;
  Open(EPOPUP_TYPE::PopupMemberRevolutionRoad);
  EXPECT_TRUE(Find("remainTimeText"));
  EXPECT_FALSE(Find("changeBtn"));
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(30));
  ZKUserInfo::my.OnChangeResult.Fire();      // the new day brings something in the same second
  EXPECT_TRUE(Happens([this] { return Find("changeBtn"); }));
}

TEST_F(Roads, APlaceForACompanionOpensWithTheLevelThatTheTrainingReaches) {
  Managers::Server().Send(CheckMemberRevolutionRoadReq());
  Pass(1);
  auto& experience = ZKUserInfo::my.gameProgressInfo->unitLevelExp;
  // The experience drops to 0 to lock the place and is put back later. The reference belongs to
  // the object held now, so nothing in between may replace gameProgressInfo.
  auto reached = std::exchange(experience, 0);
  Open(EPOPUP_TYPE::PopupMemberRevolutionRoad);
  EXPECT_TRUE(Find("lockObj"));
  experience = reached;
  ZKUserInfo::my.OnChangeResult.Fire();
  Pass();
  EXPECT_FALSE(Find("lockObj"));
}
