/*
 * Builds a small battle in memory that a test drives by hand. Stage registers its pools and its
 * scene manager with Managers, then hangs a scene, the rules and two sides under one root node and
 * links them to each other. Unit adds fighters to a side, and what the battle asks of the pools is
 * answered with null, apart from damage numbers that a test has put in. Members are built in the
 * order of their declaration, and the destructor takes the nodes down before the managers go.
 */
#pragma once
// A battle without a scene of the game: one that offers what every battle scene does, the rules, and two
// sides that face each other. Units are made by hand, with the numbers that a test gives them.
#include "battle/mode.hpp"
#include "battle/pools.hpp"
#include "battle/rules.hpp"
#include "state/user_info.hpp"

struct TestScene : BaseScene, IGameData, IDungeonState {
  Ref<StateManagerGraph> common;
  Value<EDUNGEON_STATE> state{EDUNGEON_STATE::BATTLE};
  Value<bool> menu, chat;
  // Mode hands this out by reference, so a test may change it after the stage is up and the battle
  // reads the new values.
  BattleMode mode;

  const BattleMode& Mode() const override { return mode; }
  void Clear() override {}
  Ref<StateManagerGraph> GetBaseNode() const override { return common; }
  Ref<Template> BasePet() const override { return {}; }
  IScenarioDirector* GetDirector() const override { return nullptr; }
  IDungeonState& DungeonState() override { return *this; }
  Value<EDUNGEON_STATE>& OnStateObservable() override { return state; }
  Value<bool>& MenuVisibleObservable() override { return menu; }
  Value<bool>& ChatVisibleObservable() override { return chat; }
  void SetDungeonState(EDUNGEON_STATE next) override { state.Set(next); }
  bool IsShowClearSequence() const override { return false; }
  void Result() override {}
};

// Takes everything back and has only what a test puts in.
struct TestPools : BattlePools {
  std::vector<IDamageParticle*> damageNumbers;
  UnitList units;                        // that came back

  // Registers itself for as long as it lives; its end leaves null behind.
  TestPools() { Managers::Set<BattlePools>(this); }
  ~TestPools() { Managers::Set<BattlePools>(nullptr); }
  // Hands out the particle put in last and forgets it. With none left the answer is null.
  IDamageParticle* PopDamageParticle() override {
    if (damageNumbers.empty()) return nullptr;
    auto* next = damageNumbers.back();
    damageNumbers.pop_back();
    return next;
  }
  IHealParticle* PopHealParticle() override { return nullptr; }
  ITextDotNotice* PopDotNotice() override { return nullptr; }
  ITextCCNotice* PopCCParticle() override { return nullptr; }
  ZRParticle* PopParticle(const std::string&, const std::string&) override { return nullptr; }
  Task<ZRParticle*> CreateParticle(std::string, std::string) override { co_return nullptr; }
  void PushParticle(ZRParticle&) override {}
  void ForgetHidden() override {}
  ProjectileLogic* PopCollider(ECOLLIDER_TYPE) override { return nullptr; }
  Task<ProjectileLogic*> CreateCollider(ECOLLIDER_TYPE) override { co_return nullptr; }
  void PushCollider(ProjectileLogic&) override {}
  // Keeps a bare pointer, which is good only as long as the unit itself lives.
  void PushUnit(UnitLogic& unit) override { units.push_back(&unit); }
};

struct Stage {
  TestPools pools;
  struct Scenes final : SceneManagerEx {
    BaseScene* current = nullptr;
    Define::Scene type = Define::Scene::Unknown;
    void LoadScene(Define::Scene) override {}
    Define::Scene CurrentSceneType() const override { return type; }
    BaseScene* CurrentScene() const override { return current; }
    void SetCurrentScene(BaseScene* scene) override { current = scene; }
    bool MoveScene() const override { return false; }
  } scenes;
  // Exists for its constructor, which runs after scenes is made and before root is, so components
  // find a scene manager when they are added.
  struct Registration {
    explicit Registration(Scenes& scenes) { Managers::Set<SceneManagerEx>(&scenes); }
  } registration{scenes};

  Node& root = Scene::Active().AddRoot("arena");
  TestScene& scene = root.AddChild("scene").Add<TestScene>();
  DungeonBattleInfo& rules = root.AddChild("rules").Add<DungeonBattleInfo>();
  DungeonPlayerInfo& us = Side(1);       // to the left, looking right
  DungeonPlayerInfo& them = Side(2);

  Stage() {
    scene.BattleInfo = &rules;
    rules.gameData = &scene;
    scene.mode.slowed = true;
    // The side and its player data each carry this flag; both are set so that they agree.
    them.IsMonster = them.playerData.isMonster = true;
    us.isLocaPlayer = true;
    us.playerData.accountID = ZKUserInfo::GetAccountID();
    // A fixed seed lets random draws repeat from run to run.
    Random::Seed(1);
  }
  // The nodes go while both managers are still registered, and the frame of no length gives the
  // loop a turn after that. The pools, declared first, are destroyed last.
  ~Stage() {
    root.DestroyNow();
    Loop::Frame(0);
    Managers::Set<SceneManagerEx>(nullptr);
  }

  // Needs scene and rules, so us and them must be declared after those two. The order of the calls
  // is the order in rules.listPlayer.
  DungeonPlayerInfo& Side(int team) {
    auto& side = rules.node().AddChild("side").Add<DungeonPlayerInfo>();
    side.playerData.playerIndex = team;
    side.GameData = &scene;
    side.battleInfo = &rules;
    rules.listPlayer.push_back(&side);
    return side;
  }
  // It stands, with 1000 hit points and a catalogue row of its own, and knows its side and rules.
  template <class T = UnitLogic>
  T& Unit(DungeonPlayerInfo& side, Vec3 at = {}) {
    auto& node = side.node().AddChild("unit");
    auto& unit = node.Add<T>();
    unit.place.navMesh = &node.Add<NavAgent>();
    unit.owner = &side;
    unit.battleInfo = &rules;
    unit.unitInfoScript = New<UnitInfoScript>();
    // The uid is drawn within this expression, and one number goes to both id fields: uid 1 gives
    // 101.
    unit.unitBaseData.unitID = unit.unitInfoScript->unitID = 100 + int(unit.uid = scene.GetLocalUid());
    // Written past SetState, so nothing that entering a state sets off happens here.
    unit.state = EUNIT_STATE::IDLE;
    unit.hp = unit.stat.life = 1000;
    unit.statSo.value.speed = 2;
    unit.place.SetUnitPosition(at);
    side.listUnit.push_back(&unit);
    return unit;
  }
};
