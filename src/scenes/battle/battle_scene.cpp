#include "scenes/battle/battle_scene.hpp"

#include "battle/pool_manager.hpp"
#include "battle/rules.hpp"
#include "core/resource_manager.hpp"
#include "core/scene_loading.hpp"
#include "core/sound_manager.hpp"
#include "core/tutorial.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/scenario/director.hpp"

namespace {
constexpr int FramesToSettle = 30;
}

void BattleSceneBase::Init() {
  ContentType = habits_.content;
  Managers::Scene().SetCurrentSceneType(habits_.scene);
}

// Loading -------------------------------------------------------------------------------------------

Task<> BattleSceneBase::LoadCamera() {
  auto rig = co_await Managers::Resource().Instantiate("common", "Cameras", nullptr);
  if (!rig) throw std::runtime_error("the battle camera is missing");
  CameraExntension = rig->GetInChildren<CameraExtension>();
  co_await CameraExntension->Init();
  co_await EndOfFrame();
  mapSettingData = Scene::FindFirst<MapSettingData>();
  if (mapSettingData) CameraExntension->ChangeData(mapSettingData->Camera());
  Clock::SetScale(1);
  co_await NextFrame();
}

Task<> BattleSceneBase::LoadShared() {
  auto& resources = Managers::Resource();
  auto agent = co_await resources.Instantiate("common", "ControlAdventureAgent", nullptr);
  if (!agent) throw std::runtime_error("the agent of the battle camera is missing");
  if (mapSettingData) Adventurer().SetOffset(mapSettingData->cameraOffset, mapSettingData->battleCameraOffset);
  agent->SetActive(false);
  if (auto common = co_await resources.LoadAsyncGameObject("player/unit/common", "bolt_common.prefab"))
    basicNode_ = common->Original().Get<UnitLogic>()->statSo->stateManager;
  pet_ = co_await resources.LoadAsyncGameObject("common", "IngamePetSpine.prefab");
  co_await Managers::Pool().CreateNotices();
  co_await node().GetOrAdd<ScenarioDirector>().Init();
}

Task<> BattleSceneBase::Settle() {
  co_await EndOfFrame();
  Clock::SetScale(1);
  SetDungeonState(EDUNGEON_STATE::LOADING_COMPLETE);
  for (int i = 0; i < FramesToSettle; ++i) co_await NextFrame();
  if (mapSettingData && mapSettingData->bgm.value) Managers::Sound().Play(mapSettingData->bgm, Define::Sound::Bgm);
  Agent->node().SetActive(true);
  co_await EndOfFrame();
}

void BattleSceneBase::CompleteLoading() {
  Agent->ForcedPositionUpdate();
  OnLoadingComplete.Fire(true);
  SceneLoading::Progress.Fire(100);
}

// The steps of the battle ---------------------------------------------------------------------------

void BattleSceneBase::FixedUpdate() {
  if (!OnLoadingComplete.Last() || !Managers::GameServer().IsConnectGameServer()) return;
  if (habits_.standsWhileLeaving && Managers::Scene().MoveScene()) return;
  FrameMove(Clock::Delta());
}

bool BattleSceneBase::Paused() const {
  auto& popups = Managers::Popup();
  auto stopsFor = [&](unsigned pause) { return habits_.pauses & pause; };
  if (stopsFor(BattleHabits::Tutorial) && Managers::TutorialPlays()) return true;
  if (stopsFor(BattleHabits::PartyLock) && isLockChangeParty) return true;
  if (!popups.IsShowPopup()) return false;
  return stopsFor(BattleHabits::AnyPopup) || (stopsFor(BattleHabits::StopPopup) && popups.IsGameStopPopup()) ||
         (stopsFor(BattleHabits::MustStopPopup) && popups.IsGameMustStopPopup());
}

void BattleSceneBase::FrameMove(float delta) {
  if (Paused()) return;
  ClearLock = ClearLock - delta;
  if (ClearLock > 0) return;
  switch (dungeonState_.Get()) {
    case EDUNGEON_STATE::LOADING_COMPLETE: return SetDungeonState(EDUNGEON_STATE::ENTRY);
    case EDUNGEON_STATE::ENTRY: return SetDungeonState(EDUNGEON_STATE::BATTLE);
    case EDUNGEON_STATE::BATTLE:
      BattleInfo->SetMoveDirection(Agent->MoveDirection);
      OnFrameMove.Fire(delta);
      BattleInfo->FrameMove(delta);
      if (habits_.endsWithResult && BattleInfo->IsBattleEnd()) SetDungeonState(EDUNGEON_STATE::RESULT);
      return;
    case EDUNGEON_STATE::EVENT:
      if (auto* director = GetDirector()) director->FrameMove(delta);
      else SetDungeonState(EDUNGEON_STATE::BATTLE);
      return;
    case EDUNGEON_STATE::RESULT:
      if (habits_.failsWhenDead && BattleInfo->IsRealPlayerTeamDie()) std::exchange(allDieEvent, {}).Fire();
      else Result();
      return;
    default: return;
  }
}

void BattleSceneBase::SetDungeonState(EDUNGEON_STATE state) {
  if (state == EDUNGEON_STATE::BATTLE) {
    if (CameraExntension) CameraExntension->ClearTarget();
    BattleInfo->node().SetActive(true);
  }
  if (state == EDUNGEON_STATE::EVENT) {
    BattleInfo->node().SetActive(false);
    Managers::Pool().ClearParticlePool();
    BattleInfo->ClearParticle();
  }
  dungeonState_.Set(state);
}

bool BattleSceneBase::IsDungeonEndCondition() { return !BattleInfo->currentMissionCollision && !BattleInfo->lockSave; }
Vec3 BattleSceneBase::BlockPosition() const { return BattleInfo ? BattleInfo->blockPosition : Nowhere; }
Vec2 BattleSceneBase::BlockSize() const { return BattleInfo ? BattleInfo->blockSize : Vec2{Infinity, Infinity}; }
