#pragma once
// What all scenes with a battle have in common: they load a map, a camera, the shared assets, the rules and
// the sides, then move the battle in fixed steps through the states of the scene. How a scene differs stands
// in its BattleHabits, and in what it overrides.
#include "battle/side.hpp"
#include "scenes/battle/agent.hpp"
#include "scenes/battle/map_setting.hpp"

enum class PartyRefresh {
  Never,                                   // the party stays as it came
  WhenChanged,                             // where it stands, while it explores
  Always,                                  // whenever the rules ask for it
};
struct BattleHabits {
  Define::Scene scene{};
  ECONTENT_TYPE content{};
  enum Pause : unsigned { Tutorial = 1, StopPopup = 2, MustStopPopup = 4, AnyPopup = 8, PartyLock = 16 };
  unsigned pauses = 0;                     // for which the battle stands still
  bool needsServer = true;                 // so it does without a connection,
  bool standsWhileLeaving = false;         // and while the next scene is loaded
  bool endsWithMissions = false;           // when the map has no more of them
  bool endsWithResult = true;              // an ended battle leads to RESULT,
  bool failsWhenDead = false;              // which then tells of the player's defeat, where it matters,
  bool failsWhenLate = false;              // and of waves that took too long
  PartyRefresh party = PartyRefresh::Never;
  bool refreshesRegionBuffs = false;       // with the party
  float ownX = 0, enemyX = 0;              // where the sides stand, from the start position
};

class IWaveTime {                          // of rules whose waves have to be fought in time
 public:
  virtual int GetRemainWaveTime() const = 0;  // whole seconds

 protected:
  ~IWaveTime() = default;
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

  void RefreshParty() override;
  bool IsChangeParty() override { return !isLockChangeParty; }
  bool IsNotBattle() override { return localPlayer && !localPlayer->autoData.battle; }
  void SetLockChangeParty(bool closed) override { isLockChangeParty = !closed; }  // the party editor opens, or was closed
  bool IsChangingParty() override { return isPartyChaing; }

  Ref<StateManagerGraph> GetBaseNode() const override { return basicNode_; }
  Ref<Template> BasePet() const override { return pet_; }
  IScenarioDirector* GetDirector() const override { return node().Get<IScenarioDirector>(); }
  IDungeonState& DungeonState() override { return *this; }
  Value<EDUNGEON_STATE>& OnStateObservable() override { return dungeonState_; }
  Value<bool>& MenuVisibleObservable() override { return menuVisible_; }
  Value<bool>& ChatVisibleObservable() override { return chatVisible_; }
  bool IsShowClearSequence() const override { return showEndSequence_; }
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

  // Waits for the scene's loading. When it fails, the player goes back to the training field and reads it there.
  Task<> Enter(Task<> loading);
  // The steps of it, in the order in which scenes take them
  Task<> LoadMap(std::string stage);
  Task<> LoadCamera();
  Task<> LoadShared();
  template <class Rules>
  Rules& MakeRules(std::string name) {
    auto& rules = node().scene()->AddRoot(std::move(name)).template Add<Rules>();
    rules.condition = this;
    BattleInfo = &rules;
    return rules;
  }
  Task<> LoadUnitParts();
  Task<> LoadTriggers();
  void JoinSides(const std::vector<SideRef>& sides);  // the local one is among them; after the rules' own Init
  Task<> Settle();                         // the battle may begin, once loading is reported complete
  void CompleteLoading();

  ControlAdventureAgent& Adventurer() const { return dynamic_cast<ControlAdventureAgent&>(*Agent); }
  Vec3 Beside(const Node& start, float x) const { return start.WorldPosition() + Vec3{x, 0, 0}; }

  const BattleHabits habits_;
  SideRef localPlayer;
  Ref<Party> partyInfo;
  Handle<MapSettingData> mapSettingData;
  bool isPartyChaing = false, isLockChangeParty = false;
  bool forceChange = false;                // the next refresh builds the side anew, whatever its party is
  float blockPartyRefresh = 0;             // seconds in which there is none
  Event<> endSequence, allDieEvent;        // how the scene ends; each is told once

 private:
  bool Paused() const;
  bool GoBack();
  bool Failed() const;
  void ShowResult();
  Task<> ChangeAsyncParty();
  Value<EDUNGEON_STATE> dungeonState_{EDUNGEON_STATE::LOADING};
  Value<bool> menuVisible_, chatVisible_;
  Ref<StateManagerGraph> basicNode_;
  Ref<Template> pet_;
  bool showEndSequence_ = false;           // the map's last cutscene was begun
};
