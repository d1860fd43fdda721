// The training field, from signing in on.
#include "../world.hpp"
#include "core/character_manager.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/battle/afk_training_scene.hpp"
#include "state/holders.hpp"
#include "state/records.hpp"

namespace {

struct TrainingField : testing::Test {
  World world;
  Handle<AFKTrainingSceneInit> scene;

  void Enter() {
    world.application->Boot();
    Start(EnterAsGuest());
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
    scene = Seen<AFKTrainingSceneInit>();
    ASSERT_TRUE(scene && Happens([&] { return scene->OnLoadingComplete.Last().has_value(); }));
  }
  DungeonBattleInfo& Rules() { return *scene->BattleInfo; }
  bool Fights() { return Happens([&] { return Rules().battleStat.Get() == EBATTLE_STATE::BATTLE; }); }
  static AFKTraningData& Progress() { return *ZKUserInfo::GetAFKData().data; }
};

}  // namespace

TEST_F(TrainingField, ThePartyFightsOnStageAfterStage) {
  Enter();
  ASSERT_TRUE(Fights());
  EXPECT_EQ(Rules().GetLocalPlayer()->listUnit.size(), 5u);
  EXPECT_FALSE(Rules().GetAnotherTeamPlayer()->listUnit.empty());
  int stage = Progress().currentPoint;
  EXPECT_TRUE(Happens([&] {
    Rules().CheatMonsterDie();
    return Progress().currentPoint == stage + 1;  // the server has moved on
  }));
  EXPECT_TRUE(Fights());
}

TEST_F(TrainingField, ADefeatLeadsBackToTheSavePoint) {
  Enter();
  ASSERT_TRUE(Fights());
  Rules().GetLocalPlayer()->SetDie();
  EXPECT_TRUE(Happens([&] { return Rules().IsBattleEnd(); }));
  EXPECT_TRUE(Fights());
  EXPECT_EQ(Progress().currentPoint, std::max(Progress().savePoint, 1));
  EXPECT_FALSE(Rules().GetLocalPlayer()->IsAllDie());
}
