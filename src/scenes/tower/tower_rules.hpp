#pragma once
// The tower: on each of its floors the party kills what comes until the floor is done. The client counts the kills and
// reports them after every fight; the server pays for them, and its count holds.
//
// A new floor is won against its gatekeepers (RicePotGateBattleInfo). After that it can be fought for what its monsters
// drop, again and again (RicePotRepeatBattleInfo).
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "scenes/battle/walk_in.hpp"
#include "state/tables/indexes.hpp"

void TellOfDefeat(std::function<void()> then);  // on a floor

struct RicePotDediData {
  float playTime = 0;                      // seconds of this run
  int startKillCount = 0, floorId = 0, killCount = 0;
  bool isBossStage = false;                // the floor's guardian came instead of its monsters
  int completeFloorID = 0, maxKillCount = 0;
  bool IsNewFloor() const { return floorId > completeFloorID; }
};

class LocalRicePotBaseBattleInfo : public DungeonBattleInfo, public IRicepotPlayData {
 public:
  // A new floor begins, the guardian comes, the floor is won.
  static inline Event<> OnEnterFloor, OnGuardian, OnFloorCleared;
  bool left = false;                       // by the player: nothing goes on by itself
  bool mayLeave = false;                   // he is asked whether to leave

  using DungeonBattleInfo::Init;
  virtual void Init(DungeonPlayerInfo& own, DungeonPlayerInfo& enemy);
  void FrameMove(float delta) override;
  Task<> Leave();
  Task<bool> Stays();                      // the player: waits for his answer while he is asked
  bool IsEndCondition() const override { return player->IsAllDie(); }
  int GetCurrentKillCount() const override { return ricepotData.killCount; }
  int GetMaxKillCount() const override { return ricepotData.maxKillCount; }
  const RicePotDediData& GetRicePotPlayData() const { return ricepotData; }
  Vec3 LastKillPosition() const { return lastestKillPosition; }
  bool IsRicePotComplete() const { return savedKillCount >= ricepotData.maxKillCount && spawnEnemy->listUnit.empty(); }

 protected:
  struct Enemy { UnitBaseData unit; int slot = 0, dropArea = -1; };
  using Enemies = std::vector<Enemy>;

  struct Entrance { float way, rest; };    // how far the monsters come, and the seconds until the fight once all stand
  explicit LocalRicePotBaseBattleInfo(Entrance entrance) : entrance_(entrance) {}
  void ReadPlayData();
  virtual bool Counts() const { return true; }               // now
  virtual void Tally(const RealTimeDungeonData& kill) = 0;   // for the screens
  virtual Enemies NextEnemies() = 0;
  virtual Task<> Fought() = 0;  // everybody who came is down; the floor may be done with that
  virtual void Waits() {}                                    // between two runs
  Task<> SendRewardPacket(bool newFloor);

  SideRef player, spawnEnemy;
  RicePotDediData ricepotData;
  Ref<RicePotMonsterInfo> monsters;        // of the floor
  int savedKillCount = 0;                  // as of the last count
  bool cheats = false;                     // each kill counts ten times
  bool reports = false;                    // that a new floor is won

 private:
  Task<> UpdateLoop();
  void CountKills();
  Task<> SpawnMonster();

  const Entrance entrance_;
  bool initComplete = false;
  std::vector<Ref<RealTimeDungeonData>> bagKillMonster;      // not counted yet
  List<Ref<RealTimeDungeonData>> listSaveData = List<Ref<RealTimeDungeonData>>::Empty();  // not reported yet
  Vec3 lastestKillPosition;
  WalkIn walkIn;
};

class RicePotRepeatBattleInfo final : public LocalRicePotBaseBattleInfo {
 public:
  RicePotRepeatBattleInfo() : LocalRicePotBaseBattleInfo({3, 0.2f}) {}
  using LocalRicePotBaseBattleInfo::Init;
  void Init(DungeonPlayerInfo& own, DungeonPlayerInfo& enemy) override;
  void Reset() { isReset = true; }         // the next run has been granted
  void CheatMonsterDie() override { cheats = true; DungeonBattleInfo::CheatMonsterDie(); }

 private:
  bool Counts() const override;
  void Tally(const RealTimeDungeonData& kill) override;
  Enemies NextEnemies() override;
  Task<> Fought() override;
  void Waits() override;
  void SetGoal();
  Task<> ContinueMulti();

  OrderedMap<int, Enemies> waveMonsterInfo;                  // groups that come in turn
  int index = 0;
  bool isReset = false;
};

class RicePotGateBattleInfo final : public LocalRicePotBaseBattleInfo {
 public:
  RicePotGateBattleInfo() : LocalRicePotBaseBattleInfo({0, 1}) {}
  using LocalRicePotBaseBattleInfo::Init;
  void Init(DungeonPlayerInfo& own, DungeonPlayerInfo& enemy) override;

 private:
  void Tally(const RealTimeDungeonData& kill) override;
  Enemies NextEnemies() override;
  Task<> Fought() override;
};
