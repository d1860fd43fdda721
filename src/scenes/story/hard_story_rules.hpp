#pragma once
// A stage of the hard story is done like any other; how it was done earns stars.
#include "battle/map/mission.hpp"
#include "battle/rules.hpp"

class HardStoryDungeonBattleInfo final : public DungeonBattleInfo {
 public:
  using Condition = HardStoryClearConditionScript;
  using DungeonBattleInfo::Init;
  void Init(List<Ref<Condition>> conditions);  // of this stage; after the map's triggers were loaded
  void FrameMove(float delta) override;

  const List<Ref<Condition>>& GetHardStoryClearConditionScript() const { return conditions_; }
  struct Progress { int current, target; };
  Progress GetClearCondition(const Condition& condition) const;
  bool IsClearCondition(const Condition& condition) const;  // it holds now
  int GetClearValue() const;                 // a set of STORY_HARD_CLEAR_BIT_FLAG

 private:
  int CountParty(const std::function<bool(const UnitInfoScript&)>& who) const;
  List<Ref<Condition>> conditions_;
  std::vector<Handle<MonsterTrigger>> monsters_;
  float contentTime_ = 0;                    // seconds, without those of slowed fights
};
