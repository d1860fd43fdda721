// The dungeon of the summer event: its boxes, and what its waves pay.
#include "../tables/fill.hpp"
#include "arena_fight.hpp"
#include "scenes/summer/summer_rules.hpp"
#include "state/minigames/summer_event.hpp"

namespace {

using Define::EPOPUP_TYPE;

// Sends a signed-in player into dungeon 1 of the summer event and compares what the fight counts
// with what the account keeps. Begin signs in, notes the chosen fight and then asks to start, so
// it comes before Run, which casts the running rules and throws if they are of another kind. Today
// reads the stored daily best. The last test needs no fight: it fills a table and draws from it.
struct SummerFight : InArena {
  SummerEventBattleInfo& Run() { return dynamic_cast<SummerEventBattleInfo&>(Rules()); }
  void Begin() {
    SignIn(Defines::PartyType::SummerEventDungeon);
    Chosen<SummerEventFight> = {1};
    Enter(StartSummerEventDungeonReq(1), Define::Scene::SummerEventDungeon);
  }
  static int Today() { return ZKUserInfo::GetSummerEventDungeonInfo(1)->dailyBestClearWave; }
};

TEST_F(SummerFight, TheTimeStandsStillForABoxAndAllWavesAreReportedAtOnce) {
  Begin();
  ASSERT_TRUE(Beats([&] { return Rules().battleStat.Get() == EBATTLE_STATE::STOP; }));
  EXPECT_EQ(Run().GetCurrentWave(), 2);
  EXPECT_EQ(Run().GetRandomBox().size(), 3u);
  int left = Run().GetRemainWaveTime();
  // Sixty frames of 0.05 are three seconds, as a shorter wait could miss a change in a whole
  // number.
  Loop::Frames(60, 0.05);
  EXPECT_EQ(Run().GetRemainWaveTime(), left);
  Run().SelectBuff(1);
  // Only the first box is chosen by hand. The run passes the later ones without the test, which is
  // why the history still ends at three.
  ASSERT_TRUE(Beats([&] { return Run().ClearedWaves() == 10; }));
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupSummerEventDungeonResult));
  EXPECT_EQ(Today(), 10);
  EXPECT_EQ(Run().GetRandomBoxHistory().size(), 3u);
}

TEST_F(SummerFight, AResetHaltsAndClearsTheField) {
  Begin();
  // Waits for enemies too, as an empty list would otherwise prove nothing about the reset.
  ASSERT_TRUE(Beats([&] { return Run().ClearedWaves() == 1 && !Rules().GetAnotherTeamPlayer()->listUnit.empty(); }));
  Run().DungeonReset();
  EXPECT_EQ(Rules().battleStat.Get(), EBATTLE_STATE::PAUSE);
  EXPECT_TRUE(Rules().GetAnotherTeamPlayer()->listUnit.empty());
}

TEST_F(SummerFight, OneMoreTryBeginsAtTheFirstWave) {
  Begin();
  Rules().testGodModeType = {};
  Rules().GetLocalPlayer()->SetDie();
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupSummerEventDungeonResult));
  Handle before(scene.get());
  for (auto* button : Scene::FindAll<Button>()) if (button->node().name == "retryBtn") button->Click();
  // The old scene has to be gone first, or the search below could find it again.
  ASSERT_TRUE(Happens([&] { return !before; }));
  scene = Seen<ArenaSceneBase>();
  ASSERT_TRUE(scene && Happens([&] { return scene->OnLoadingComplete.Last().has_value(); }));
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupSummerEventDungeonResult));
  EXPECT_LE(Run().GetCurrentWave(), 1);
}

TEST_F(SummerFight, AFallenPartyIsPaidForTheWavesThatItCleared) {
  Begin();
  ASSERT_TRUE(Beats([&] { return Run().ClearedWaves() == 1; }));
  Rules().testGodModeType = {};
  Rules().GetLocalPlayer()->SetDie();
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupSummerEventDungeonResult));
  EXPECT_EQ(Today(), 1);
}

TEST(SummerBoxes, AnOfferHasEachBoxOnce) {
  Fill(Tables().SummerWaveRandomBox, R"(
    BuffID  BuffGroup  Frequency
    1       7          1
    2       7          1
    2       7          1
    3       8          1)");
  // Group 7 lists box 2 twice and box 1 once, so the offer is 1 and 2. Box 3 belongs to group 8.
  // The draw promises no order, hence the sort.
  auto drawn = Column(DrawSummerBoxes(7), &SummerWaveRandomBoxScript::BuffID);
  std::ranges::sort(drawn);
  EXPECT_EQ(drawn, (std::vector{1, 2}));
  EXPECT_TRUE(DrawSummerBoxes(9).empty());
}

}  // namespace
