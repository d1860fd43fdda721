#pragma once
// A unit's passive skills run beside whatever it does, when something sets them off.
#include "battle/graph/state_graph.hpp"

// The settings of a passive graph.
class PassiveNode final : public BaseNode {
 public:
  std::int32_t battlePoint = 0;
  bool allTimePassive = true;                // once, at the first chance, for the whole battle
  Define::EPASSIVE_COOLTIME cooltimeType{};
  float coolTime = 1;
  EPASSIVE_START_CONDITION startCondition{};
  template <class V>
  void Fields(V& v) {
    v("battlePoint", battlePoint);
    v("allTimePassive", allTimePassive);
    v("cooltimeType", cooltimeType);
    v("coolTime", coolTime);
    v("startCondition", startCondition);
  }
};

class UnitPassiveLogic final : public Shared {
 public:
  Ref<StateGraph> passive;                   // the unit's own copy
  bool isOnce = false;
  PassiveNode* passiveInfoNode = nullptr;    // without it the graph never starts
  float currentTime = 0;                     // until it may start again
  std::uint32_t passiveSkillUseCount = 1;

  void Init(EUNIT_STATE state, Ref<StateGraph> graph, UnitLogic& unit);
  void FrameMove(float delta);
  void UseSkill(EPASSIVE_START_CONDITION action);  // what the unit just did; NONE: nothing

 private:
  bool running_ = false;                     // what it does may set it off again
};
