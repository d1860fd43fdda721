#include "scenes/boss/boss_scene.hpp"

#include "battle/rules.hpp"
#include "core/resource_manager.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/change/scene_switch.hpp"
#include "state/local_temp_data.hpp"
#include "state/party/parties.hpp"

static constexpr int BossSlot = 4;         // the middle of its formation

Task<> BossSceneBase::Load() {
  auto fight = Choice();
  partyInfo = ZKUserInfo::GetPartyInfo(fight.party);
  co_await Managers::Resource().LoadAssetBundle(SceneSwitch::GetSceneAssetBundleName(mode.display));
  co_await Scene::Load(SceneSwitch::GetSceneName(mode.display), Scene::Mode::Beside);
  co_await LoadMap(fight.map);
  co_await LoadCamera();
  co_await LoadShared();
  co_await BuildBattle();
  endSequence.Subscribe(this, [this] {
    Managers::LocalTempData().damageLogList = BattleInfo->GetLocalPlayer()->autoData.damageLog;
    Report();
  });
  co_await Settle();
  Adventurer().SetBattleZone(&startPosition->node());
  CameraExntension->SetBattleZone(2);
  CameraExntension->SetDeadZone(0);
  CompleteLoading();
}

Task<> BossSceneBase::BuildSides() {
  co_await LoadUnitParts();
  co_await LoadTriggers();
  startPosition = Scene::FindFirst<StartPositionTrigger>();
  if (!startPosition) throw std::runtime_error("the map has no place for a battle to begin");
  localPlayer = co_await GameScene::BuildPlayerSide(this, partyInfo, Beside(startPosition->node(), mode.ownX), false);
  localPlayer->autoData.isAutoMoveAndUltimateSkill = true;
  enemyPlayer = &GameScene::BuildMonsterSide(this, Beside(startPosition->node(), mode.enemyX));
  enemyPlayer->playerData.partyType = partyInfo->PartyID;
}

Task<> BossSceneBase::SpawnBoss(UnitBaseData boss) {
  UnitList units;
  if (auto unit = co_await GameScene::SpawnUnit(enemyPlayer, enemyPlayer->Position(), true, boss, BossSlot)) units.push_back(unit);
  enemyPlayer->Init(units);
}
