#pragma once
// What takes a unit out of its own hands: ten kinds, one at a time.
#include "battle/effects/effect.hpp"

class CrowdControl : public LogicNodeBase {
 public:
  CrowdControl(CcType type, UnitLogic* owner, float duration);

  CcType ccType;
  UnitRef ccOwner;                           // whose skill did it
  float duration;
  UnitRef target;                            // who suffers it
  float time = 0;

  void Init(UnitLogic& unit) override;
  void FrameMove(float delta) override;
  bool IsEnd() const override { return time >= duration; }
  void Remove(UnitLogic& unit) override;     // lets the unit stand
  void End() override { time = duration; }
  float Progress() const { return duration == Unlimited ? 0 : time / duration; }

 protected:
  virtual void Begin() {}                    // in its first step
  virtual void Act(float) {}                 // in every step, before its clock moves on
  void Play(const char* animation, bool loop = false);
  void Face(Vec3 position);
  bool LostOwner();                          // then it ends, too
};

// Where a push or pull comes from; the other kinds don't look at it.
struct CrowdControlAim {
  Vec3 position;
  float movement = 0;                        // speed of a push
  CC_KNOCKBACK_DIRECTION direction{};
};
// None for NONE; throws for an unknown kind.
Ref<CrowdControl> MakeCrowdControl(CcType type, UnitLogic* owner, float duration, const CrowdControlAim& aim);
