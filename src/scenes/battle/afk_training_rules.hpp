#pragma once
// Idle training: the party fights wave after wave of its floor, for ever.
//
// A floor is a chain of stages, a stage a few waves. The server owns the progress: every stage that is
// cleared, lost or begun again is reported, and its answer says where the fight goes on. On the last stage
// of a floor its boss may be challenged, which opens the next floor.
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "battle/unit/settings.hpp"
#include "core/custom_timer.hpp"
#include "core/game_connection.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/battle/walk_in.hpp"

struct AFKTraningDungeonInfo;              // state/tables/indexes.hpp

class AFKTrainingBattleInfo final : public DungeonBattleInfo, public IFloorBoss {
 public:
  static inline Event<Define::AFK_COVER_TYPE> OnRestartPlay;  // the fight is interrupted
  static inline Event<> OnRestartEnd;                         // and goes on

  using DungeonBattleInfo::Init;
  void Init(DungeonPlayerInfo& player, DungeonPlayerInfo& enemy, int floor, int stage, int savePoint,
            Face<ICharacterManager> party);
  void FrameMove(float delta) override;
  bool IsEndCondition() const override;
  void Restart(Define::AFK_COVER_TYPE why) { Run(BeginAgain(why)); }  // at the last save point
  void EnterBossStage() override;

  bool IsLastStage() const override;
  bool IsLastFloor() const;                  // for now: its boss can't be challenged yet
  bool IsAbleToUseAutoBossChallenge() const;
  bool IsAbleToBossChallengeLevel() const;
  bool IsBossStage() const override { return isBossStage; }
  float LeftBossTime() const { return std::max(0.f, bossTimer - currentBossTimer); }
  int Floor() const { return floor; }
  int Stage() const { return stage; }
  const AFKTraningFloorScript* FloorRow() const;
  int GetMaxStage() const;
  int GetStagePercent() const;
  struct MonsterCount { int killed, total; };
  MonsterCount GetStageRemainMonsterCount() const;

  // Tells the server where the player trains. It answers with the fight to come.
  static SentRequest<PStartAFKTraningAck> Report(int floor, int stage);
  void CheckTimeReward();                    // asks what the party has earned; once at a time

 private:
  bool ReadStage();                        // false: there is no such floor or stage
  void Reload();
  void AskFor(int nextFloor, int nextStage) { Run(GoTo(nextFloor, nextStage)); }
  Task<> GoTo(int nextFloor, int nextStage);

  void Fight(float delta);
  void ClearWave();
  void StageCleared();
  Task<> BeginAgain(Define::AFK_COVER_TYPE why);
  Task<> BattleBoss();

  Task<> StartWave();
  Task<> SpawnBossMonster();
  Task<> SpawnNextWave();
  Task<UnitList> Spawn(GameScene::MonsterRows monsters, bool inFormation);
  GameScene::MonsterRows Coming() const;                 // the monsters of the present wave
  void TakeTheField(const UnitList& monsters);
  void RemoveEnemies();
  void Say(Define::GameVoiceType line) const;  // by somebody of the party

  SideRef player, spawnEnemy;
  Face<ICharacterManager> cm;
  Ref<AFKTraningDungeonInfo> afkInfo;
  GameScene::MonsterRows waveInfoGroup, bossMonsters;
  int floor = 1, stage = 1, savePoint = 0, wave = 1;
  bool initComplete = false, isBossStage = false, restart = false;
  bool isSpawning = false;                 // no wave ends meanwhile
  Awaited timeReward_;
  bool asked_ = false;                     // for the next stage, without an answer yet
  std::optional<CustomTimer> timer;
  WalkIn walkIn;
  float currentBossTimer = 0, bossTimer = 0, currentSpawnTimer = 0, spawnTimer = 3;
};
