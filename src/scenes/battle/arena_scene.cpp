/*
 * Loads a fight that stays in one place and starts it. Load asks the mode for map and party, then
 * runs the base's steps around the mode's BuildBattle, which can use BuildSides to find the start
 * position and fill the player's side.
 */
#include "scenes/battle/arena_scene.hpp"

#include "scenes/battle/spawning.hpp"
#include "state/party/parties.hpp"

Task<> ArenaSceneBase::Load() {
  auto fight = Choice();
  partyInfo = ZKUserInfo::GetPartyInfo(fight.party);
  co_await LoadDisplay();
  co_await LoadMap(fight.map);
  co_await LoadCamera();
  co_await LoadShared();
  co_await BuildBattle();
  co_await Settle();
  // BuildBattle must have set startPosition by now, as BuildSides does. With the zone set before
  // CompleteLoading, the agent's first jump already goes to the fight.
  Adventurer().SetBattleZone(&startPosition->node());
  CameraExntension->SetBattleZone(2);
  Ready();
  CompleteLoading();
}

Task<> ArenaSceneBase::BuildSides(bool looksLeft) {
  co_await LoadUnitParts();
  co_await LoadTriggers();
  startPosition = Scene::FindFirst<StartPositionTrigger>();
  if (!startPosition) throw std::runtime_error("the map has no place for a battle to begin");
  localPlayer =
      co_await GameScene::BuildPlayerSide(this, partyInfo, Beside(startPosition->node(), mode.ownX), looksLeft);
  localPlayer->autoData.isAutoMoveAndUltimateSkill = true;
  enemyPlayer = &GameScene::BuildMonsterSide(this, Beside(startPosition->node(), mode.enemyX));
  enemyPlayer->playerData.partyType = partyInfo->PartyID;
}
