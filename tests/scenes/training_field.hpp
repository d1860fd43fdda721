#pragma once
// The training field of a newcomer, with the sample server behind it.
#include "../world.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/battle/afk_training_scene.hpp"
#include "state/dungeons/idle_training.hpp"

struct InTraining : testing::Test {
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
  bool Fights() {                          // past what greets who has signed in again
    return Happens(
        [&] { return Managers::Popup().ClearPopupBox(), Rules().battleStat.Get() == EBATTLE_STATE::BATTLE; });
  }
  static AFKTraningData& Progress() { return *ZKUserInfo::GetAFKData().data; }
};
