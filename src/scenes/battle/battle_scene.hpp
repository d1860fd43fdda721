#pragma once
// What all scenes with a battle have in common: they load a map, a camera, the shared assets, the rules and
// the sides, then move the battle in fixed steps through the states of the scene. How a scene differs stands
// in the row of its mode, and in what it overrides.
#include "battle/fight_end.hpp"
#include "battle/side.hpp"
#include "core/character_manager.hpp"
#include "scenes/battle/agent.hpp"
#include "scenes/battle/map_setting.hpp"
#include "scenes/battle/modes.hpp"

class BattleSceneBase : public BaseScene,
                        public IGameData,
                        public IDungeonState,
                        public IFightEnd,
                        public IDungeonClearCondition,
                        public IViewCameraData,
                        public IBlockData,
                        public ICharacterManager {
 public:
  Setting<float> ClearLock{this, "ClearLock"};  // seconds before the first step

  void Clear() override {}
  void SetMenuVisible(bool visible) override { menuVisible_.Set(visible); }
  bool HasEnded() const override { return ends_ || dungeonState_.Get() == EDUNGEON_STATE::RESULT; }
  void SetDungeonState(EDUNGEON_STATE state) override;
  void Result() override { Finish(true); }
  bool IsDungeonEndCondition() override;
  bool GoesOn() const override;
  bool LeaveEnded() override;
  void GoHomeRefused(Errors why) override;

  void RefreshParty() override;
  bool IsChangeParty() override { return !isLockChangeParty; }
  bool IsNotBattle() override { return localPlayer && !localPlayer->autoData.battle; }
  // The party editor opens, or was closed.
  void SetLockChangeParty(bool closed) override { isLockChangeParty = !closed; }
  bool IsChangingParty() override { return isPartyChaing; }
  Defines::PartyType PartyInFight() override { return partyInfo ? partyInfo->PartyID : Defines::PartyType::Story; }

  const BattleMode& Mode() const override { return mode; }
  Ref<StateManagerGraph> GetBaseNode() const override { return basicNode_; }
  Ref<Template> BasePet() const override { return pet_; }
  IScenarioDirector* GetDirector() const override { return node().Get<IScenarioDirector>(); }
  IDungeonState& DungeonState() override { return *this; }
  Value<EDUNGEON_STATE>& OnStateObservable() override { return dungeonState_; }
  Value<bool>& MenuVisibleObservable() override { return menuVisible_; }
  Value<bool>& ChatVisibleObservable() override { return chatVisible_; }
  bool IsShowClearSequence() const override { return showEndSequence_; }
  CameraRig* GetFollowCamera() const override { return CameraRig::Active(); }
  Vec3 BlockPosition() const override;
  Vec2 BlockSize() const override;

 protected:
  explicit BattleSceneBase(const BattleMode& mode) : mode(mode) {}
  void Init() override;
  void FixedUpdate() override;
  virtual void FrameMove(float delta);

  // Waits for the scene's loading. When it fails, the player goes back to the training field and reads it there.
  Task<> Enter(Task<> loading);
  // The steps of it, in the order in which scenes take them
  Task<> LoadDisplay();                    // the scene that the mode lays over the fight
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
  virtual void SetLevels() {}              // of the player's units, where they aren't their own
  void JoinSides(const std::vector<SideRef>& sides);  // the local one is among them; after the rules' own Init
  Task<> Settle();                         // the battle may begin, once loading is reported complete
  void CompleteLoading();

  // Calls it when the party that fights was saved, or its protagonist has other skills.
  void FollowParty(std::function<void()> changed);

  // What the mode makes of the end: it reports the fight (ReportEnd) and shows the result. Who is then left without a
  // popup, whatever has happened, goes home.
  virtual Task<> End(bool won) { co_return; }
  Task<> GoHomeOnceAlone();                // from a fight that was given up for a lobby, when that closes

  ControlAdventureAgent& Adventurer() const { return dynamic_cast<ControlAdventureAgent&>(*Agent); }
  Vec3 Beside(const Node& start, float x) const { return start.WorldPosition() + Vec3{x, 0, 0}; }

  BattleMode mode;                         // a scene that serves several chooses it before Init
  SideRef localPlayer;
  Ref<Party> partyInfo;
  Handle<MapSettingData> mapSettingData;
  bool isPartyChaing = false, isLockChangeParty = false;
  bool forceChange = false;                // the next refresh builds the side anew, whatever its party is
  float blockPartyRefresh = 0;             // seconds in which there is none

 private:
  bool Paused() const;
  bool GoBack();
  bool Failed() const;
  void ShowResult();
  void Finish(bool won);
  Task<> Conclude(bool won);
  Task<bool> IsLeft(EDUNGEON_STATE ended);
  Task<> ChangeAsyncParty();
  Value<EDUNGEON_STATE> dungeonState_{EDUNGEON_STATE::LOADING};
  Value<bool> menuVisible_, chatVisible_;
  Ref<StateManagerGraph> basicNode_;
  Ref<Template> pet_;
  bool showEndSequence_ = false;           // the map's last cutscene was begun
  bool ends_ = false;                      // the end has been told to the mode,
  double heldUntil_ = 0;                   // which reports it: until then the player doesn't miss the result
};
