#pragma once
// An event's boss only counts the damage. The score opens his next phases; monsters come by the clock, as
// strong as the phase.
#include "scenes/boss/boss_rules.hpp"
#include "scenes/boss/score_ladder.hpp"

class EventScoreDungeonLocalBattleInfo final : public BossBattleInfo {
 public:
  using Phases = List<Ref<EventScorePhaseInfoScript>>;
  using Entries = List<Ref<EventScoreMonsterInfoScript>>;
  // The phases in their order, the monsters by time
  void Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy,
            const EventScoreDungeonInfoScript& dungeon, Phases phases, Entries entries);
  Shown Show() const override;
  List<Ref<MonsterAccountStatScript>> GetPhaseBuffStatList() const;  // of all phases so far

 private:
  void Fight(float delta) override;
  Task<> SpawnMonsterGroup(int groupID);

  ScoreLadder<EventScorePhaseInfoScript> phases_;
  Entries entries_;
  std::size_t next_ = 0;  // of them
  bool isSpawning = false;
};
