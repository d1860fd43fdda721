#pragma once
// The fights against one boss for a score. A mode adds the boss with its rules, and what becomes of the score.
#include "core/game_connection.hpp"
#include "scenes/battle/arena_scene.hpp"

class BossSceneBase : public ArenaSceneBase {
 protected:
  using ArenaSceneBase::ArenaSceneBase;

  virtual Task<> Report() = 0;             // the score, at the end
  Task<> SpawnBoss(UnitBaseData boss);     // into the enemies' side

  void Stop();                             // what was reached counts
  void GiveUp();                           // it doesn't, and a lobby opens over the fight
  static constexpr int Middle = 4;         // the slot of a boss

 private:
  void Ready() override { CameraExntension->SetDeadZone(0); }
  Task<> End(bool) override;
};
