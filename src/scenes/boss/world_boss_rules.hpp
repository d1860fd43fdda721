#pragma once
// The world boss can't be beaten in one fight: for two minutes everybody adds to the damage that all players
// deal to it together. Every half a minute it grows stronger and calls monsters.
#include "scenes/boss/boss_rules.hpp"

class WorldBossLocalBattleinfo final : public BossBattleInfo {
 public:
  Ref<WorldBossInfoScript> dungeonScript;
  Defines::WorldBossDungeonType bossType{};

  Shown Show() const override { return {.phase = scoreDungeonData.phase}; }

  using Buffs = List<Ref<WorldBossBuffGroupScript>>;
  using Sections = List<Ref<WorldBossSectionRewardScript>>;  // of the damage dealt so far
  void Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, Ref<WorldBossInfoScript> boss, Buffs buffs,
            Sections sections);

 private:
  void Begin() override;
  void Fight(float delta) override;
  Task<> SpawnMonster();

  Buffs buffList;
  Sections sectionBuff;
  List<Ref<WorldBossInfoScript>> clearbuffList;  // bosses that are defeated help against the last one
  bool isSpawning = false;
};
