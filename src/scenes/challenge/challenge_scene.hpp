#pragma once
// A challenge floor: the player sends his parties over a map, and whoever meets monsters there fights them in an arena.
#include "battle/map/challenge_map.hpp"
#include "battle/map/commanders.hpp"
#include "battle/mode_faces.hpp"
#include "scenes/battle/battle_scene.hpp"

class ChallengeSceneInit final : public BattleSceneBase, public IChallenge {
 public:
  static constexpr int MAXCameraScale = 4;

  ChallengeSceneInit() : BattleSceneBase(Modes::challenge) {}
  static Face<ChallengeSceneInit> Current() { return CurrentScene<ChallengeSceneInit>(); }

  Handle<DungeonCommanderInfo> commanders;
  Handle<ChallengeScenarioSetting> setting;  // the floor's

  // What the player does on the map; the parties while they are managed, too
  void SetSelectCommander(Defines::PartyType party) { SelectParty.Force(commanders->GetCommander(party)); }
  void SetReserveMode(bool on);
  void SetCameraScale(int scale);            // 1 is the nearest
  int GetCameraScale() const { return cameraScale_; }
  void SetDoubleSpeed(bool on) { timeScale_ = on ? 2 : 1, SetSpeed(); }  // while the parties walk
  void SetCommanderModePause(bool paused) { paused_ = paused, SetSpeed(); }
  float GetRemainTime() const { return float(setting->PlayTime) - currentTimer_; }

  void SetDungeonState(EDUNGEON_STATE state) override;
  void Collision(UnitCommander& one, UnitCommander& other) override;
  float GetWorldBuffValue(Define::ECHALLENGE_WORLD_BUFF buff) const override {
    return setting ? setting->GetWorldBuffValue(buff) : 0;
  }
  Task<UnitList> SpawnParty(DungeonPlayerInfo& side, const UnitCommander& party) override;
  bool IsChangeParty() override { return true; }
  void SetLockChangeParty(bool) override {}

 private:
  void Start() override { Run(Enter(Load())); }
  void FrameMove(float delta) override;
  Task<> Load();
  void BuildMap();
  void SetSpeed();
  void Command(float delta);
  Task<> Meet(Handle<UnitCommander> one, Handle<UnitCommander> other);
  ChallengeScenarioBattleArea& ArenaAt(Vec3 place) const;
  void Fight(float delta);
  void ShowBattleResult();
  Task<> End(bool) override;

  std::vector<Handle<ChallengeScenarioBattleArea>> arenas_;
  Handle<CameraRig> view_;                   // of the map, from above
  int cameraScale_ = 1, floor_ = 1;
  float currentTimer_ = 0, timeScale_ = 1;
  bool paused_ = false, fightShown_ = false;
};
