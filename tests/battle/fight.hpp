/*
 * Loads the sample tables and bundles into the global managers, then sets two parties on a stage
 * and moves them in fixed steps. A Fight registers its pools and seeds the random numbers before
 * it makes any unit, so what the units draw depends on the seed alone. Run turns the loop, the
 * loop calls Steps on the node of the rules, and Steps counts and moves the battle. Result puts
 * the count and the survivors into a text by which two fights can be compared.
 */
#pragma once
// Units of the packed sample world fight each other, six against six, until one side is dead.
#include "battle/graph/passive_registry.hpp"
#include "battle/pool_manager.hpp"
#include "core/assets/asset.hpp"
#include "core/patch/patcher_state.hpp"
#include "core/resource_manager.hpp"
#include "model/codec.hpp"
#include "model/table_file.hpp"
#include "stage.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/unit_catalogue.hpp"

// Read once for the whole program.
inline void LoadSampleWorld() {
  // Static, because the manager keeps its address beyond this call.
  static ResourceManager resources;
  Managers::Set<ResourceManager>(&resources);
  const fs::path network = "build/content/network", bundles = network / "linux";
  // The dependencies double as the mark that the world has been read: a second Fight gets no
  // further than this line.
  if (ZKPatcher::My().dependencies) return;
  ZKPatcher::My().dependencies = Decode<AssetBundleDependencyInfo>(*ReadFile(network / "asset_bundle_dependency.bson"));
  for (auto* folder : {"player", "particle", "common", "sceneparts", "sound"})
    for (auto& file : fs::recursive_directory_iterator(bundles / folder))
      if (file.is_regular_file())
        ZKAsset::Bundles().Add(fs::relative(file.path(), bundles).generic_string(), Bundle::Open(file.path()));
  for (auto* table : TablesInLoadOrder())
    table->Replace(ReadTable(
        table->rowType, Bundle::Open(bundles / table->bundle / "root")->File(table->file + std::string(".bytes"))));
  // The indexes come after the loop, when the last table has its rows.
  DataManager::BuildIndexes();
  static PassiveGraphs passives;
  Start(passives.Load());
  // Frames of no length give the load started above its turns without letting time pass.
  for (int i = 0; i < 10; ++i) Loop::Frame(0);
}

struct Fight : Stage {
  PoolManager pools;
  int steps = 0;

  explicit Fight(std::uint64_t seed, std::vector<int> left = {2, 104, 105, 107, 106, 103},
                 std::vector<int> right = {2, 108, 110, 102, 101, 109}) {
    LoadSampleWorld();
    scenes.current = &scene;
    // One object stands under two types, and the destructor has to take back both entries.
    Managers::Set<BattlePools>(&pools);
    Managers::Set<PoolManager>(&pools);
    pools.Init();
    Random::Seed(seed);
    auto common = Bundle::Find("player/unit/common")->Load<Template>("bolt_common.prefab");
    scene.common = common->Original().Get<UnitLogic>()->statSo->stateManager;
    Join(us, left, -4);
    Join(them, right, 4);
    rules.SetBattle(true, false);
    rules.node().Add<Steps>().fight = this;
  }
  ~Fight() {
    pools.Clear();
    Managers::Set<BattlePools>(nullptr);
    Managers::Set<PoolManager>(nullptr);
  }
  bool Over() const { return us.IsAllDie() || them.IsAllDie(); }
  // The limit counts from the start of the fight, not from this call, so a caller who wants three
  // more steps passes steps + 3.
  void Run(int most) { while (!Over() && steps < most) Loop::Frame(Clock::FixedDelta()); }
  std::string Result() const {               // who stands, with how much
    std::string text = fmt::format("{} steps", steps);
    for (auto* side : {&us, &them}) {
      text += " |";
      for (auto& unit : side->listUnit) if (unit) text += fmt::format(" {}:{}", unit->UnitID(), unit->hp);
    }
    return text;
  }

 private:
  struct Steps : Component {                 // the scene's part
    Fight* fight = nullptr;
    void FixedUpdate() override {
      // Once a side is dead the count stands still, and Result names the step in which it ended.
      if (fight->Over()) return;
      ++fight->steps;
      fight->rules.FrameMove(Clock::FixedDelta());
    }
  };
  void Join(DungeonPlayerInfo& side, const std::vector<int>& party, float x) {
    side.node().SetWorldPosition({x, 0, 0});
    side.autoData.isAutoMoveAndUltimateSkill = true;
    auto sword = New<ItemData>();            // gives its owner another form
    sword->ItemUID = 1;
    sword->ItemType = 3009002;
    sword->awake = 4;
    side.equipItems.push_back(sword);
    UnitList units;
    for (int slot = 0; auto id : party) {
      auto row = DataManager::GetUnitInfo(id);
      auto bundle = Bundle::Find("player/" + row->assetPath + "/" + row->prefabName.str());
      auto& unit =
          *bundle->Load<Template>("bolt_" + row->prefabName.str() + ".prefab")->Create(&side.node()).Get<UnitLogic>();
      UnitBaseData data;
      data.unitID = id;
      data.level = 30;
      data.skillLevel = 1;
      data.ignitionWeapon = DataManager::IsZub(id);
      unit.Init(data, slot, side, UnitPlayType::UNIT, int(Unlimited));
      // All but two classes stand a third farther from the middle: at x 4 that is 5.33, at -4 it
      // is -5.33. The slots 0, 1 and 2 get z -1.2, 0 and 1.2, and slot 3 begins again at -1.2.
      bool behind = row->classType != EUNIT_CLASS_TYPE::REVAVOVEZ && row->classType != EUNIT_CLASS_TYPE::SPEAR_BEARER;
      unit.place.SetUnitPosition({x + (behind ? x / 3 : 0), 0, float(slot % 3) * 1.2f - 1.2f});
      unit.looks.SetFlip(x > 0);
      units.push_back(&unit);
      ++slot;
    }
    side.Init(units);
    // A pass of its own, so that the side knows its whole party before the first unit enters.
    for (auto& unit : units) unit->Entry({});
  }
};
