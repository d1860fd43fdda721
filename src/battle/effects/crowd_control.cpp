/*
 * Effects that take control of a unit for a while, each a class that fills in the steps of
 * CrowdControl. MakeCrowdControl picks the class, Init ties it to its target, and FrameMove then
 * calls Begin and Act with the time that has passed. Remove gives the unit back, as a rule by
 * making it idle. Effects that depend on the unit that caused them end themselves through
 * LostOwner.
 */
#include "battle/effects/crowd_control.hpp"

#include "battle/unit/unit.hpp"

using namespace Define::SPINE_ANIMATION;

CrowdControl::CrowdControl(CcType type, UnitLogic* owner, float duration)
    : ccType(type), ccOwner(owner), duration(duration) {}
void CrowdControl::Init(UnitLogic& unit) { target = &unit; }
// Act sees the time before this frame is added, so the first Act comes right after Begin with time
// at 0.
void CrowdControl::FrameMove(float delta) {
  if (time == 0) Begin();
  Act(delta);
  time += delta;
}
void CrowdControl::Remove(UnitLogic& unit) { unit.SetState(EUNIT_STATE::IDLE); }

void CrowdControl::Play(const char* animation, bool loop) { target->looks.SetAnimation(animation, loop); }
// Only the sign tells the side: above 0 when the position lies to the right of the target.
void CrowdControl::Face(Vec3 position) { target->looks.SetFlip(position.x - target->X()); }
// Ends the effect as well as answering, so callers must do nothing more with the owner once it
// returns true.
bool CrowdControl::LostOwner() {
  bool lost = !ccOwner || ccOwner->IsDie();
  if (lost) End();
  return lost;
}

// The ten kinds -------------------------------------------------------------------------------------

namespace {

// Lies there for the first half of its time, and gets up in the second.
class CCStun final : public CrowdControl {
  using CrowdControl::CrowdControl;
  void Begin() override { target->SetState(EUNIT_STATE::IDLE); }
  void Act(float) override {
    if (time < duration / 2) return Play(STUN_DOWN);
    // The exchange lets this through once. With a duration of 2, STUN_DOWN is asked for in each
    // frame before 1, and "up" in the first frame from 1 on.
    if (!std::exchange(animate_, true)) Play("up");
  }
  bool animate_ = false;
};

class CCFrozen final : public CrowdControl {
  using CrowdControl::CrowdControl;
  void Begin() override { target->SetState(EUNIT_STATE::IDLE); }
  // Held still for the first half; then the animation is released before DAMAGE is played, which
  // would otherwise stand still too.
  void Act(float) override {
    if (time < duration / 2) return Hold(true);
    if (std::exchange(animate_, true)) return;
    Hold(false);
    Play(DAMAGE);
  }
  void Hold(bool still) { target->looks.StopAni(still); }
  bool animate_ = false;
};

class CCKnockback final : public CrowdControl {
 public:
  CCKnockback(UnitLogic* owner, float duration, const CrowdControlAim& aim)
      : CrowdControl(CcType::KNOCKBACK, owner, duration), aim_(aim) {}

 private:
  void Begin() override {
    Play(DAMAGE);
    target->SetState(EUNIT_STATE::IDLE);
    Face(aim_.position);
  }
  // movement is a speed: with 4 and a frame of 0.1, the unit shifts by 0.4 along x.
  void Act(float delta) override { target->place.AddUnitPosition(Vec3{Direction() * aim_.movement * delta, 0, 0}); }
  float Direction() const {
    switch (aim_.direction) {
      // Away from the aimed position: with the position at 5 and the target at 3 it goes left. A
      // target exactly there goes left too.
      case CC_KNOCKBACK_DIRECTION::BOTH: return aim_.position.x >= target->X() ? -1.f : 1.f;
      case CC_KNOCKBACK_DIRECTION::LEFT: return -1;
      case CC_KNOCKBACK_DIRECTION::RIGHT: return 1;
    }
    throw std::invalid_argument("knockbackDirection");
  }
  void Remove(UnitLogic& unit) override {
    CrowdControl::Remove(unit);
    // The unit was moved from outside, so the position its looks remember is reset once the push
    // is over.
    unit.looks.ResetPrevPosition();
  }
  CrowdControlAim aim_;
};

class CCPull final : public CrowdControl {
 public:
  CCPull(UnitLogic* owner, float duration, Vec3 to) : CrowdControl(CcType::PULL, owner, duration), to_(to) {}

 private:
  void Begin() override {
    // The start is kept because each step is reckoned from it and not from the last position, so
    // frame lengths add no error.
    from_ = target->Position();
    Play(DAMAGE);
    Face(to_);
  }
  void Act(float) override {
    // From 0 to 10 in 2 seconds, a time of 0.5 gives 2.5. The clamp stops a late frame from
    // overshooting.
    if (time > 0) target->place.SetUnitPosition(from_ + (to_ - from_) * std::clamp(time / duration, 0.f, 1.f));
  }
  void Remove(UnitLogic& unit) override {
    CrowdControl::Remove(unit);
    // The last Act usually falls short of the full duration, so the rest of the way is made up
    // here.
    unit.place.SetUnitPosition(to_);
    unit.looks.ResetPrevPosition();
  }
  Vec3 to_, from_;
};

// Runs away from its owner, or after it
template <void (UnitPlace::*move)(const UnitLogic*)>
class CCLed final : public CrowdControl {
  using CrowdControl::CrowdControl;
  void Begin() override { Play(MOVE, true); }
  void Act(float) override {
    // The move is a template argument, so fear and confusion share this class and differ only in
    // the UnitPlace method called.
    if (!LostOwner()) (target->place.*move)(ccOwner.get());
  }
};

class CCTaunt final : public CrowdControl {
  using CrowdControl::CrowdControl;
  void Begin() override {
    if (ccOwner && !ccOwner->IsDie()) target->aggro.SetAggroTarget(ccOwner.get());
  }
  // The target was set in Begin; each frame only checks whether the owner still lives, and ends
  // the taunt if not.
  void Act(float) override { LostOwner(); }
};

class CCGroggy final : public CrowdControl {
  using CrowdControl::CrowdControl;
  void Begin() override { Play("groggy"); }
};

// Silence and bind: only what the unit may do changes, not what it does.
class CCQuiet final : public CrowdControl {
  using CrowdControl::CrowdControl;
  // Leaves out the base's return to IDLE, which would break off whatever the unit is doing.
  void Remove(UnitLogic&) override {}
};

}  // namespace

// NONE gives an empty Ref, which callers must expect. Only PULL and KNOCKBACK read the aim, and
// PULL takes just its position. Classes that serve several kinds are told their type; those two
// set it themselves.
Ref<CrowdControl> MakeCrowdControl(CcType type, UnitLogic* owner, float duration, const CrowdControlAim& aim) {
  switch (type) {
    case CcType::NONE: return {};
    case CcType::STUN: return New<CCStun>(type, owner, duration);
    case CcType::PULL: return New<CCPull>(owner, duration, aim.position);
    case CcType::FEAR: return New<CCLed<&UnitPlace::MoveUnitFear>>(type, owner, duration);
    case CcType::KNOCKBACK: return New<CCKnockback>(owner, duration, aim);
    case CcType::BIND: case CcType::SILENCE: return New<CCQuiet>(type, owner, duration);
    case CcType::TAUNT: return New<CCTaunt>(type, owner, duration);
    case CcType::GROGGY: return New<CCGroggy>(type, owner, duration);
    case CcType::CONFUSION: return New<CCLed<&UnitPlace::MoveUnitConfusion>>(type, owner, duration);
    case CcType::Frozen: return New<CCFrozen>(type, owner, duration);
  }
  throw std::out_of_range("_type");
}
