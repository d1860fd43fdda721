#pragma once
// What works on a unit for a while. The unit owns its effects: it starts each with Init, moves it once
// a step, and removes it in the step in which it reports its end. Icons may hold on to one.
#include "battle/types.hpp"

inline constexpr float Unlimited = -1;  // a duration

class LogicNodeBase : public Shared {
 public:
  virtual void Init(UnitLogic& unit) = 0;
  virtual void FrameMove(float delta) = 0;
  virtual bool IsEnd() const = 0;
  virtual void Remove(UnitLogic& unit) = 0;  // takes back what Init did
  virtual void End() = 0;                    // at the next check; unlimited ones go on
};
