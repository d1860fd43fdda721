#pragma once
// What the scene or the rules of single modes offer to the battle and to what lies over it.
#include "battle/scene.hpp"

// Asked by the battle --------------------------------------------------------------------------------

class IGameRule {
 public:
  virtual bool IsImmortal(const UnitLogic& unit) = 0;

 protected:
  ~IGameRule() = default;
};

class ICrownGame {                       // one unit holds the crown, everyone else is after it
 public:
  UnitRef crownOwner;
  Vec3 crownPosition;                    // where the crown lies while it has none
  Vec3 goal;                             // where the player's party has to go: to it, or on with it
  bool CheckCrownUnit(const UnitLogic& unit) const;

 protected:
  ~ICrownGame() = default;
};
class IPelinraGame {                     // a beast that runs from flower to flower
 public:
  virtual bool CheckPelinra(const UnitLogic& unit) const = 0;  // it runs now
  bool overlap = false;
  Vec3 pelinraPosition;

 protected:
  ~IPelinraGame() = default;
};
class IDailyDungeon {
 public:
  virtual Defines::DailyDungeonType GetDungeonType() const = 0;
  virtual ICrownGame* GetCrownGame() const = 0;  // none unless that is what is played
  virtual IPelinraGame* GetPelinra() const = 0;  // likewise

 protected:
  ~IDailyDungeon() = default;
};

bool WearsCrown(const UnitLogic& unit);  // while that is played

class IChallenge {                       // whole parties walk a map as tokens
 public:
  Value<Handle<UnitCommander>> SelectParty;
  virtual void Collision(UnitCommander& one, UnitCommander& other) = 0;  // of two teams: they fight
  virtual float GetWorldBuffValue(Define::ECHALLENGE_WORLD_BUFF buff) const = 0;  // 0 when the scenario has another one
  virtual Task<UnitList> SpawnParty(DungeonPlayerInfo& side, const UnitCommander& party) = 0;  // as members of the side

 protected:
  ~IChallenge() = default;
};

// Shown to the player; the scene's BattleInfo has them -----------------------------------------------

class IFloorBoss {                       // rules that let the player challenge the boss of a floor
 public:
  virtual bool IsLastStage() const = 0;  // so he may
  virtual bool IsBossStage() const = 0;  // he does
  virtual void EnterBossStage() = 0;

 protected:
  ~IFloorBoss() = default;
};

class IStoppable {                       // rules that a player may end at once; what he reached counts
 public:
  virtual void SetStop() = 0;

 protected:
  ~IStoppable() = default;
};

class IWaveTime {                        // waves that have to be fought in time
 public:
  virtual int GetRemainWaveTime() const = 0;            // whole seconds

 protected:
  ~IWaveTime() = default;
};
class IWaveDungeonInfo : public IWaveTime {
 public:
  struct Monsters { int now, of; };
  virtual int GetTimerOverTime() const { return 0; }    // seconds until a crowd of monsters ends the run
  virtual Monsters GetStageRemainMonsterCount() const = 0;
  virtual float GetWavePercent() const = 0;             // 0 to 1
  virtual int GetMaxWave() const = 0;
  virtual int GetCurrentWave() const = 0;               // from 1; one more than there are when all are done
  virtual int GetDungeonID() const = 0;
  Event<int> OnAddWaveTimer;                            // seconds that the player has won

 protected:
  ~IWaveDungeonInfo() = default;
};

class IRicepotPlayData {                 // a floor is done when enough monsters have fallen
 public:
  virtual int GetCurrentKillCount() const = 0;
  virtual int GetMaxKillCount() const = 0;

 protected:
  ~IRicepotPlayData() = default;
};

template <class Row>
class IBoxOffer {                        // now and then the fight stops and the player picks one of a few boxes
 public:
  virtual const List<Ref<Row>>& GetRandomBox() const = 0;         // the offer
  virtual const List<Ref<Row>>& GetRandomBoxHistory() const = 0;  // those that he took
  virtual void SelectBuff(int box) = 0;
  virtual float RemainBuffTimer() const = 0;                      // seconds to choose
  // A run that goes on from a save point owes him the boxes of the waves before it; they may be taken by themselves.
  virtual int GetStartApplyBuffCount() const { return 0; }
  virtual bool CheckSavePointStart() const { return false; }
  virtual bool GetSelectAutoBuff() const { return false; }
  virtual void SetSelectAutoBuff(bool) {}

 protected:
  ~IBoxOffer() = default;
};
using IRegionFloorBuffSystem = IBoxOffer<RegionFloorRandomBoxScript>;
using ISummerEventBuffSystem = IBoxOffer<SummerWaveRandomBoxScript>;
