// Region floors and the seasonal training: waves that come, boxes between them, and what the server pays for them.
#include "arena_fight.hpp"
#include "battle/mode_faces.hpp"
#include "state/dungeons/region_dungeons.hpp"

namespace {

using Define::EPOPUP_TYPE, Defines::PartyType;

// Plays wave dungeons against the test server: sign in, send a start request through Enter, then
// let frames pass until a condition holds. Run and Boxes are two faces of the one object that
// Rules returns; the cast by reference throws where the fight entered lacks that face. Both ask
// Rules again at each call, so a test that outlives its scene has to wait for the next one before
// it uses them.
struct Waves : InArena {
  IWaveDungeonInfo& Run() { return dynamic_cast<IWaveDungeonInfo&>(Rules()); }
  IRegionFloorBuffSystem& Boxes() { return dynamic_cast<IRegionFloorBuffSystem&>(Rules()); }
  // An offer is read off the fight's halt at STOP, not off the list of boxes.
  bool OffersBoxes() { return Rules().battleStat.Get() == EBATTLE_STATE::STOP; }

  // The player's records are changed after signing in and before the start request, since the
  // floor takes its first wave from them: a save point of 10 begins at wave 10.
  void EnterHardFloor(int savePoint) {
    SignIn(PartyType::Story);
    // Region 1 need not be open, so the other floor stands in for it.
    auto floor =
        Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::dungeonID, ZKUserInfo::CheckRegionOpen(1) ? 201 : 203);
    ZKUserInfo::GetRegionTypeDungeonData(floor->region, floor->difficult)->savePoint = savePoint;
    ZKUserInfo::my.ricePotPlayData = New<RicePotPlayData>();
    ZKUserInfo::my.ricePotPlayData->completeFloorID = 3;       // opens all of its waves
    Enter(StartRegionTypeDungeonReq(floor->dungeonID));
  }
};

TEST_F(Waves, ARegionsFloorOffersBoxesAndPaysForWhatWasCleared) {
  SignIn(PartyType::Story);
  auto floor =
      Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::dungeonID, ZKUserInfo::CheckRegionOpen(1) ? 101 : 103);
  ZKUserInfo::GetRegionTypeDungeonData(floor->region, floor->difficult)->savePoint = 3;  // counts for hard floors alone
  Enter(StartRegionTypeDungeonReq(floor->dungeonID));
  EXPECT_EQ(Run().GetCurrentWave(), 1);
  auto& boxes = Boxes();
  ASSERT_TRUE(Beats([&] { return OffersBoxes(); }));
  EXPECT_FALSE(boxes.GetRandomBox().empty());
  boxes.SelectBuff(0);
  // The choice shows in the history some frames later, hence the wait.
  ASSERT_TRUE(Beats([&] { return boxes.GetRandomBoxHistory().size() == 1; }));
  ASSERT_TRUE(Beats([&] { return ZKUserInfo::RegionRecord(*floor)->bestWave > 0; }));
  int paid = ZKUserInfo::RegionRecord(*floor)->bestWave;
  EXPECT_LE(paid, Run().GetMaxWave());
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupRegionDailyDungeonResult));
}

TEST_F(Waves, AHardFloorBeginsAtTheSavePointWithTheBoxesBeforeIt) {
  EnterHardFloor(10);
  EXPECT_EQ(Run().GetCurrentWave(), 10);
  ASSERT_TRUE(Happens([&] { return OffersBoxes(); }));
  EXPECT_EQ(Boxes().GetStartApplyBuffCount(), 2);
  Boxes().SetSelectAutoBuff(true);
  EXPECT_TRUE(Happens([&] { return Boxes().GetRandomBoxHistory().size() == 2 && !OffersBoxes(); }));
  EXPECT_FALSE(Boxes().GetSelectAutoBuff());                   // those of later waves are chosen again
}

TEST_F(Waves, ALongRunGoesOnInAFreshSceneWithItsBoxes) {
  EnterHardFloor(0);
  std::size_t taken = 0;
  ASSERT_TRUE(Happens([&] {
    // Has to come first, as the rules go with their scene. Until then each round kills the wave,
    // takes a box if one is offered and notes the count, so taken keeps the last number from the
    // old scene.
    if (!scene) return true;
    Rules().CheatMonsterDie();
    if (OffersBoxes()) Boxes().SelectBuff(0);
    taken = Boxes().GetRandomBoxHistory().size();
    return false;
  }));
  // The old handle is empty by now; the new scene counts once it has finished loading.
  ASSERT_TRUE(Happens([&] {
    scene = Scene::FindFirst<ArenaSceneBase>();
    return scene && scene->OnLoadingComplete.Last();
  }));
  EXPECT_EQ(Run().GetCurrentWave(), 7);
  EXPECT_GT(taken, 0u);
  EXPECT_TRUE(Happens([&] { return Boxes().GetRandomBoxHistory().size() == taken; }));
}

TEST_F(Waves, WhoLeavesBeforeTheFreshSceneIsNotTakenThere) {
  EnterHardFloor(0);
  ASSERT_TRUE(Happens([&] {
    Rules().CheatMonsterDie();
    if (OffersBoxes()) Boxes().SelectBuff(0);
    // Stops one step earlier than the run above, while the old scene still stands.
    return Run().GetCurrentWave() == 7;
  }));
  scene->Leave();
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupRegionDailyDungeonResult));
  // Two seconds, time enough for a change of scene that was still under way to show itself.
  Loop::Frames(40, 0.05);
  EXPECT_TRUE(scene);
}

TEST_F(Waves, TheSeasonalTrainingGoesOnUntilItsLastWave) {
  SignIn(PartyType::SeasonEventAFKTraning);
  Enter(EventWaveDungeonStartReq(1));
  int most = Run().GetMaxWave();
  ASSERT_GT(most, 1);
  // The counter runs one past the end: with 5 waves it is over at 6.
  ASSERT_TRUE(Beats([&] { return Run().GetCurrentWave() > most; }));
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupWaveDungeonResult));
  EXPECT_TRUE(Happens([] {                   // a tap beside it leads home, too
    Managers::Get<PopupStack>().CloseFrontPopupBox();
    return Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene;
  }));
}

}  // namespace
