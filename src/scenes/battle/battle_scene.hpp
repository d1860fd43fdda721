#pragma once
// What all scenes with a battle have in common: they load a camera, the shared assets, the rules and the
// sides, then move the battle in fixed steps through the states of the scene. How a scene differs stands
// in its BattleHabits, and in what it overrides.
#include "battle/side.hpp"
#include "scenes/battle/agent.hpp"
#include "scenes/battle/map_setting.hpp"

struct BattleHabits {
  Define::Scene scene{};
  ECONTENT_TYPE content{};
  enum Pause : unsigned { Tutorial = 1, StopPopup = 2, MustStopPopup = 4, AnyPopup = 8, PartyLock = 16 };
  unsigned pauses = 0;                     // for which the battle stands still
  bool standsWhileLeaving = false;         // so it does while the next scene is loaded
  bool endsWithResult = true;              // an ended battle leads to RESULT,
  bool failsWhenDead = false;              // which then tells of the player's defeat, where it matters
  float ownX = 0, enemyX = 0;              // where the sides stand, from the start position
};

class BattleSceneBase : public BaseScene,
                        public IGameData,
                        public IDungeonState,
                        public IDungeonClearCondition,
                        public IViewCameraData,
                        public IBlockData,
                        public ICharacterManager {
 public:
  Setting<float> ClearLock{this, "ClearLock"};  // seconds before the first step

  void Clear() override {}
  void SetMenuVisible(bool visible) override { menuVisible_.Set(visible); }
  void SetDungeonState(EDUNGEON_STATE state) override;
  void Result() override { std::exchange(endSequence, {}).Fire(); }
  bool IsDungeonEndCondition() override;
  bool IsNotBattle() override { return localPlayer && !localPlayer->autoData.battle; }
  bool IsChangingParty() override { return isPartyChaing; }

  Ref<StateManagerGraph> GetBaseNode() const override { return basicNode_; }
  Ref<Template> BasePet() const override { return pet_; }
  IScenarioDirector* GetDirector() const override { return node().Get<IScenarioDirector>(); }
  IDungeonState& DungeonState() override { return *this; }
  Value<EDUNGEON_STATE>& OnStateObservable() override { return dungeonState_; }
  Value<bool>& MenuVisibleObservable() override { return menuVisible_; }
  Value<bool>& ChatVisibleObservable() override { return chatVisible_; }
  bool IsShowClearSequence() const override { return false; }
  void SetViewCameraType(int) override {}
  int GetViewCameraType() const override { return 0; }
  CameraRig* GetFollowCamera() const override { return CameraRig::Active(); }
  Vec3 BlockPosition() const override;
  Vec2 BlockSize() const override;

 protected:
  explicit BattleSceneBase(BattleHabits habits) : habits_(habits) {}
  void Init() override;
  void FixedUpdate() override;
  virtual void FrameMove(float delta);

  // Steps of loading, in the order in which scenes take them
  Task<> LoadCamera();
  Task<> LoadShared();
  template <class Rules>
  Rules& MakeRules(std::string name) {
    auto& rules = node().scene()->AddRoot(std::move(name)).template Add<Rules>();
    rules.condition = this;
    BattleInfo = &rules;
    return rules;
  }
  Task<> Settle();                         // the battle may begin, once loading is reported complete
  void CompleteLoading();

  ControlAdventureAgent& Adventurer() const { return dynamic_cast<ControlAdventureAgent&>(*Agent); }
  Vec3 Beside(const Node& start, float x) const { return start.WorldPosition() + Vec3{x, 0, 0}; }

  const BattleHabits habits_;
  SideRef localPlayer;
  Ref<Party> partyInfo;
  Handle<MapSettingData> mapSettingData;
  bool isPartyChaing = false, isLockChangeParty = false;
  Event<> endSequence, allDieEvent;        // how the scene ends; each is told once

 private:
  bool Paused() const;
  Value<EDUNGEON_STATE> dungeonState_{EDUNGEON_STATE::LOADING};
  Value<bool> menuVisible_, chatVisible_;
  Ref<StateManagerGraph> basicNode_;
  Ref<Template> pet_;
};
