#pragma once
// The rules of one battle; those of the modes derive from it.
//
// The scene joins the sides, then calls FrameMove once in every fixed step while it is in BATTLE.
#include "battle/notices.hpp"
#include "battle/side.hpp"
#include "core/character_manager.hpp"

class MissionTrigger;

// The first twenty whom a search found, by side and place in it. Valid for this step.
struct FoundUnits {
  std::array<UnitLogic*, Define::UnitLogicCacheSize> units{};
  std::size_t count = 0;
  UnitLogic* const* begin() const { return units.data(); }
  UnitLogic* const* end() const { return units.data() + count; }
};

class DungeonBattleInfo : public Component {
 public:
  Value<EBATTLE_STATE> battleStat;
  bool IsCheckDungeonClearCondition = true;
  std::vector<SideRef> listPlayer;           // in the order in which they joined, which is the order of everything
  UnitList listUnitOrderSpeed, removeUnit;
  bool orderUnit = false;                    // units move by speed, not by side
  Face<IDungeonClearCondition> condition;
  std::vector<Handle<MissionTrigger>> eventList;
  Handle<MissionTrigger> currentMissionCollision;
  Vec3 blockPosition = Nowhere;              // the fence of a mission
  Vec2 blockSize{Infinity, Infinity};
  std::int32_t currentEventID = -1;
  Face<IGameData> gameData;
  Face<ICharacterManager> characterManager;
  bool lockSave = false;                     // a save point is on its way

  BattleNotices notices{*this};  // for the eye

  Event<int, int, int, int> dieEvent;        // the killer's team and unit, then the victim's
  Event<UnitLogic&, Ref<BuffInfo>> OnBuff;
  Event<UnitLogic&, Ref<DeBuffInfo>> OnDeBuff;

  // rules.cpp -------------------------------------------------------------------------------------
  virtual void Init();  // the modes' own begin with it
  void JoinPlayers(const std::vector<SideRef>& sides);
  void JoinPlayer(DungeonPlayerInfo* side);
  void LeavePlayer(DungeonPlayerInfo& side);
  void UnitOrderByAtkSpeed();
  void Clear();
  virtual void FrameMove(float delta);
  virtual bool CheckWinner(std::int64_t accountID) const;
  virtual bool IsEndCondition() const;
  virtual void CheatMonsterDie();
  virtual void DungeonReset() {}
  void SetBattle(bool isBattle, bool reset);
  void SetMoveLock();
  void MoveLockRelease();
  void SetMoveDirection(Vec2 direction);
  void PlayScenario();
  void PlayEvent(Ref<Timeline> timeline);
  void SetGameSpeed(float speed, float duration);
  void SendDieMessage(int team, int unitID, int targetTeam, int targetUnitID) {
    dieEvent.Fire(team, unitID, targetTeam, targetUnitID);
  }

  bool IsBattleEnd() const { return battleStat.Get() == EBATTLE_STATE::END; }
  bool IsRealPlayerTeamDie() const;
  bool IsDieEnemy() const;
  DungeonPlayerInfo* GetPlayer(int teamIndex) const;
  DungeonPlayerInfo* GetLocalPlayer() const;
  DungeonPlayerInfo* GetAnotherTeamPlayer() const;
  DungeonPlayerInfo* GetBossPlayer() const;
  DungeonPlayerInfo* GetPlayerFromAccountId(std::int64_t accountID) const;
  DungeonPlayerInfo* GetFirstPlayer() const;
  float GetSpeed() const;
  bool GetGameSpeedDown() const;
  // The living within a distance along x.
  FoundUnits SearchUnit(const UnitLogic* except, Vec3 position, float distance) const;

  // For tests of the game by hand
  Define::GodModeType testGodModeType{};
  bool testSpFull = false;
  bool IsGodMode(bool ownerIsMonster) const;

  // missions.cpp ----------------------------------------------------------------------------------
  void SetMissionTrigger(const std::vector<Handle<MissionTrigger>>& triggers);
  MissionTrigger* GetNextEventGroup() const;
  virtual BaseTrigger* GetNextTrigger() const;
  Vec3 GetNextPosition() const;              // Nowhere: no goal
  void ClearInstanceMission(MissionTrigger* mission);
  void ReleaseLock() { lockSave = false; }

 protected:
  void Start() override;                     // rules.cpp
  void Update() override { notices.Show(); }
  void WatchMissions();                      // missions.cpp

 private:
  void NextMission();
};
