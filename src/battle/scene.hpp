#pragma once
// What a battle or field scene offers to the battle. A scene implements those that fit it; the battle
// asks for the rest by cast: `CurrentScene<IDailyDungeon>()` is none elsewhere.
#include "battle/types.hpp"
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

enum class EBATTLE_EVENT { SORT, START, END };
inline Event<EBATTLE_EVENT> onBattleStart;  // the sides walk in, the fight starts, its enemies are down

class IGameData {                        // every battle and field scene
 public:
  virtual const BattleMode& Mode() const = 0;
  Handle<DungeonBattleInfo> BattleInfo;
  Replay<bool> OnLoadingComplete;        // later subscribers hear of it, too
  Event<float> OnFrameMove;              // each battle step, before the rules
  Handle<IAdventureAgent> Agent;         // none where nobody explores
  Handle<CameraExtension> CameraExntension;
  Handle<SkillMovie> skillMovie;                           // over the fight, for its great skills
  virtual Ref<StateManagerGraph> GetBaseNode() const = 0;  // the common graphs; none before they are loaded
  virtual Ref<Template> BasePet() const = 0;
  virtual IScenarioDirector* GetDirector() const = 0;
  virtual IDungeonState& DungeonState() = 0;
  virtual std::string LeaveQuestion() const;  // for the player who wants to go,
  virtual Task<bool> MayLeave();         // once he has answered it,
  virtual void Leave();                  // and does
  std::int64_t GetLocalUid() { return nextUid_++; }        // for the next unit; from 0

 protected:
  ~IGameData() = default;

 private:
  std::int64_t nextUid_ = 0;
};

// Optional ones -------------------------------------------------------------------------------------

class IGameRule;                         // and other faces of single modes: battle/mode_faces.hpp
class IDailyDungeon;
class IChallenge;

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
  virtual CameraRig* GetFollowCamera() const = 0;

 protected:
  ~IViewCameraData() = default;
};

template <class I>
Face<I> CurrentScene() {
  if (!Managers::Has<SceneManagerEx>()) return {};
  return Managers::Scene().CurrentScene();
}
