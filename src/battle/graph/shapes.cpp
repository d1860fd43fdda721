/*
 * Runs the steps that many nodes share: do or ask something, then go on through an output. Without
 * a unit, ActNode still goes on, CheckNode takes the false way and CountNode compares a count of
 * 0.
 */
#include "battle/graph/shapes.hpp"

void ActNode::OnEnter() {
  BaseNode::OnEnter();
  if (auto* unit = GetUnitLogicInfo()) Act(*unit);
  MoveNextNode(output);
}
void TargetsNode::OnEnter() {
  // The answers stay in the ports, where Targets reads them. They are asked for before Act runs.
  Pull(target);
  Pull(targets);
  ActNode::OnEnter();
}
UnitList TargetsNode::Targets() const {
  UnitList all = targets.value;
  if (target.value) all.insert(all.begin(), target.value);
  return all;
}
void CheckNode::OnEnter() {
  BaseNode::OnEnter();
  auto* unit = GetUnitLogicInfo();
  MoveNextNode(unit && Check(*unit) ? outputTrue : outputFalse);
}
void CountNode::OnEnter() {
  BaseNode::OnEnter();
  auto* unit = GetUnitLogicInfo();
  int count = unit ? Count(*unit) : 0;
  MoveNextNode(count > Wanted() ? outputGrater : count == Wanted() ? outputEquals : outputLower);
}

void WaitingNode::OnEnter() {
  BaseNode::OnEnter();
  currentTime = 0;
  isExit = false;
}
void WaitingNode::FrameMove(float delta) { if (!isExit) Tick(delta); }
void WaitingNode::Leave() {
  // The flag is set before stepping on, so that a way leading back to this node can clear it again
  // in OnEnter.
  if (std::exchange(isExit, true)) return;
  MoveNextNode(output);
}
