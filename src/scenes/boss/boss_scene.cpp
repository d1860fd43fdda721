#include "scenes/boss/boss_scene.hpp"

#include "battle/rules.hpp"
#include "scenes/battle/spawning.hpp"
#include "state/local_temp_data.hpp"

static constexpr int BossSlot = 4;         // the middle of its formation

void BossSceneBase::Ready() {
  CameraExntension->SetDeadZone(0);
  endSequence.Subscribe(this, [this] {
    Managers::LocalTempData().damageLogList = BattleInfo->GetLocalPlayer()->autoData.damageLog;
    Report();
  });
}

Task<> BossSceneBase::SpawnBoss(UnitBaseData boss) {
  UnitList units;
  if (auto unit = co_await GameScene::SpawnUnit(enemyPlayer, enemyPlayer->Position(), true, boss, BossSlot)) units.push_back(unit);
  enemyPlayer->Init(units);
}
