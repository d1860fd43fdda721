#pragma once
// The shapes that most nodes have. Their Fields go first in those of the node.
#include "battle/graph/state_graph.hpp"
#include "battle/unit/unit.hpp"

// Does its work at once and steps on. Without a unit there is nothing to do.
class ActNode : public BaseNode {
 public:
  void OnEnter() override;
  virtual void Act(UnitLogic& unit) = 0;
  OutPort output;
  template <class V> void Fields(V& v) { v("output", output); }
};

// The same to one unit, to several, or both: who is in both gets it twice.
class TargetsNode : public ActNode {
 public:
  void OnEnter() override;                    // asks for the targets first
  InPort<UnitRef> target;
  InPort<UnitList> targets;
  template <class V> void Fields(V& v) { ActNode::Fields(v); v("target", target); v("targets", targets); }

 protected:
  UnitList Targets() const;
};

// Asks a question and steps on by the answer.
class CheckNode : public BaseNode {
 public:
  void OnEnter() override;
  virtual bool Check(UnitLogic& unit) = 0;
  OutPort outputTrue, outputFalse;
  template <class V> void Fields(V& v) { v("outputTrue", outputTrue); v("outputFalse", outputFalse); }
};

// Counts something and steps on by how it compares with a number.
class CountNode : public BaseNode {
 public:
  void OnEnter() override;
  virtual int Count(UnitLogic& unit) = 0;
  virtual int Wanted() const = 0;
  OutPort outputGrater, outputEquals, outputLower;
  template <class V>
  void Fields(V& v) {
    v("outputGrater", outputGrater);
    v("outputEquals", outputEquals);
    v("outputLower", outputLower);
  }
};

// Takes its time. It ticks from the step in which it is entered, first with 0, until it leaves.
class WaitingNode : public BaseNode {
 public:
  void OnEnter() override;                    // resets the clock
  void FrameMove(float delta) final;
  virtual void Tick(float delta) = 0;
  OutPort output;
  template <class V> void Fields(V& v) { v("output", output); }

 protected:
  void Leave();                               // once; nothing ticks afterwards
  float currentTime = 0;
  bool isExit = false;
};

// A node that does nothing by itself: others ask it for its value.
template <class T>
class ValueNode : public BaseNode {
 public:
  virtual T Get(UnitLogic& unit) = 0;
  GraphValue GetValue() final {
    auto* unit = GetUnitLogicInfo();
    return unit ? GraphValue(Get(*unit)) : GraphValue();
  }
  std::size_t Gives() const final { return ValueKind<T>; }
};
