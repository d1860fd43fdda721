/*
 * Restarts a unit's passive graph whenever the frame timer or an action meets the settings in its
 * PassiveNode, which Init has to find first.
 */
#include "battle/unit/passive.hpp"

void UnitPassiveLogic::Init(EUNIT_STATE state, Ref<StateGraph> graph, UnitLogic& unit) {
  passive = std::move(graph);
  passive->Init(unit, state);
  passiveInfoNode = passive->Find<PassiveNode>();
}

void UnitPassiveLogic::FrameMove(float delta) {
  if (!passiveInfoNode || isOnce) return;
  currentTime -= delta;
  UseSkill(EPASSIVE_START_CONDITION::NONE);
}

void UnitPassiveLogic::UseSkill(EPASSIVE_START_CONDITION action) {
  if (isOnce || !passiveInfoNode || running_) return;
  auto& info = *passiveInfoNode;
  if (info.allTimePassive) {
    isOnce = true;
  } else {
    bool hasCoolTime = info.cooltimeType == Define::EPASSIVE_COOLTIME::COOLTIME;
    if (hasCoolTime && currentTime > 0) return;
    int done = int(action), wanted = int(info.startCondition);
    // Conditions are bit sets: action 2 meets a wanted 6, but 1 doesn't. Zero meets only zero.
    if ((done || wanted) && !(done & wanted)) return;
    if (hasCoolTime) currentTime = info.coolTime;
  }
  Ref<UnitPassiveLogic> self(this);  // what it does may set its unit up anew
  // Holds this object until the last line, even if its unit lets go of it.
  running_ = true;
  passive->ReStart();
  running_ = false;
  ++passiveSkillUseCount;
}
