#pragma once
// The fights against one boss for a score. A mode adds the boss with its rules, and what becomes of the score.
#include "scenes/battle/arena_scene.hpp"

class BossSceneBase : public ArenaSceneBase {
 protected:
  using ArenaSceneBase::ArenaSceneBase;

  virtual void Report() = 0;               // the score, at the end
  Task<> SpawnBoss(UnitBaseData boss);     // into the enemies' side

 private:
  void Ready() override;
};
