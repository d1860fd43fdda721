/*
 * Ends a boss fight and places the boss: the end keeps the local player's damage log as chosen
 * data and then hands over to the mode's own Report.
 */
#include "scenes/boss/boss_scene.hpp"

#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "scenes/battle/spawning.hpp"
#include "state/chosen.hpp"

Task<> BossSceneBase::End(bool) {
  Chosen<DamageLogs> = BattleInfo->GetLocalPlayer()->autoData.damageLog;
  return Report();
}

void BossSceneBase::Stop() {
  if (!BattleInfo) return Managers::Scene().ReturnAfkScene();  // not there yet
  if (auto* rules = dynamic_cast<IStoppable*>(BattleInfo.get())) rules->SetStop();
}

void BossSceneBase::GiveUp() {
  if (BattleInfo) BattleInfo->battleStat.Set(EBATTLE_STATE::STOP);
  Run(GoHomeOnceAlone());
}

Task<> BossSceneBase::SpawnBoss(UnitBaseData boss) {
  UnitList units;
  if (auto unit = co_await GameScene::SpawnUnit(enemyPlayer, enemyPlayer->Position(), true, boss, Middle))
    units.push_back(unit);
  // A spawn that gives no unit leaves the list empty, and the side is set up without a boss.
  enemyPlayer->Init(units);
}
