#pragma once
// What a battle or field scene offers to the battle. A scene implements those that fit it; the battle
// asks for the rest by cast: `CurrentScene<IDailyDungeon>()` is none elsewhere.
#include "battle/types.hpp"
#include "core/character_manager.hpp"
#include "core/scene/base_scene.hpp"
#include "engine/world/camera.hpp"
#include "engine/world/timeline.hpp"

class IDungeonState {                    // the state of the scene, and its menus
 public:
  virtual Value<EDUNGEON_STATE>& OnStateObservable() = 0;
  virtual Value<bool>& MenuVisibleObservable() = 0;
  virtual Value<bool>& ChatVisibleObservable() = 0;
  virtual void SetDungeonState(EDUNGEON_STATE state) = 0;
  virtual bool IsShowClearSequence() const = 0;
  virtual void Result() = 0;
  EDUNGEON_STATE GetDungeonState() { return OnStateObservable().Get(); }

 protected:
  ~IDungeonState() = default;
};

class IScenarioDirector : public Component {  // the scene's cutscenes
 public:
  virtual void PlayScenario(Ref<Timeline> timeline) = 0;  // the scene goes to EVENT until it ends
  virtual void FrameMove(float delta) = 0;    // each step of the scene while it is in EVENT
  virtual bool IsPlaying() const = 0;
};

class IAdventureAgent : public Component {    // leads the camera, and the party by the player's hand
 public:
  Vec2 MoveDirection;
  virtual void ForcedPositionUpdate() = 0;    // onto the local side's leader, at once
};

class IGameData {                        // every battle and field scene
 public:
  Handle<DungeonBattleInfo> BattleInfo;
  Replay<bool> OnLoadingComplete;        // later subscribers hear of it, too
  Event<float> OnFrameMove;              // each battle step, before the rules
  Handle<IAdventureAgent> Agent;         // none where nobody explores
  ECONTENT_TYPE ContentType{};
  Handle<CameraExtension> CameraExntension;
  virtual Ref<StateManagerGraph> GetBaseNode() const = 0;  // the common graphs; none before they are loaded
  virtual Ref<Template> BasePet() const = 0;
  virtual IScenarioDirector* GetDirector() const = 0;
  virtual IDungeonState& DungeonState() = 0;
  std::int64_t GetLocalUid() { return nextUid_++; }        // for the next unit; from 0

 protected:
  ~IGameData() = default;

 private:
  std::int64_t nextUid_ = 0;
};

// Optional ones -----------------------------------------------------------------------------------

class IDungeonClearCondition {
 public:
  virtual bool IsDungeonEndCondition() = 0;

 protected:
  ~IDungeonClearCondition() = default;
};
class IBlockData {                       // an area that units can't leave
 public:
  virtual Vec3 BlockPosition() const = 0;  // its centre; Nowhere: none
  virtual Vec2 BlockSize() const = 0;      // along x and z

 protected:
  ~IBlockData() = default;
};
class IViewCameraData {
 public:
  virtual void SetViewCameraType(int type) = 0;
  virtual int GetViewCameraType() const = 0;
  virtual CameraRig* GetFollowCamera() const = 0;

 protected:
  ~IViewCameraData() = default;
};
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
class IFloorBoss {                       // rules that let the player challenge the boss of a floor
 public:
  virtual bool IsLastStage() const = 0;  // so he may
  virtual bool IsBossStage() const = 0;  // he does
  virtual void EnterBossStage() = 0;

 protected:
  ~IFloorBoss() = default;
};
class IDailyDungeon {
 public:
  virtual Defines::DailyDungeonType GetDungeonType() const = 0;
  virtual ICrownGame* GetCrownGame() const = 0;
  virtual IPelinraGame* GetPelinra() const = 0;

 protected:
  ~IDailyDungeon() = default;
};

class UnitCommander;
class IChallenge {                       // whole parties walk a map as tokens
 public:
  Value<Handle<UnitCommander>> SelectParty;
  virtual void Collision(UnitCommander& one, UnitCommander& other) = 0;  // of two teams: they fight
  virtual float GetWorldBuffValue(Define::ECHALLENGE_WORLD_BUFF buff) const = 0;  // 0 when the scenario has another one
  // The units of the side's saved party, spawned as its members
  virtual Task<UnitList> ChangeParty(DungeonPlayerInfo& side, Defines::PartyType party) = 0;

 protected:
  ~IChallenge() = default;
};

template <class I>
Face<I> CurrentScene() {
  if (!Managers::Has<SceneManagerEx>()) return {};
  return Managers::Scene().CurrentScene();
}
