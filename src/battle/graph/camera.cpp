// Skills that lead the camera. Each waits for its time to pass; the camera heeds only whom it belongs to.
#include "battle/graph/shapes.hpp"
#include "battle/presentation/camera.hpp"
#include "battle/presentation/zoom_blur.hpp"
#include "battle/side.hpp"

namespace {

// Moves, turns, shakes and blurs the view for a unit's skill, one graph node to each effect. The
// timed nodes work in Tick: they act while currentTime is short of their length and Leave once it
// is reached. CameraNode holds that loop for the nodes that move or turn the camera, while shake
// and blur have loops of their own. Two more nodes do their work in a single Act. The camera is
// reached through the unit's owner, and curves turn elapsed time into a share of the way.
const Curve Straight{{{0, 0}, {1, 1}}};
// Clamps what the curve gives, not the time put in. A curve that overshoots to 1.2 counts as 1, so
// a move built on it stays between its start and its goal.
float Share(const Curve& curve, float t) { return std::clamp(curve.At(t), 0.f, 1.f); }
// The unit must have an owner with GameData, as neither is checked. The result is null when there
// is no camera extension, and the caller doesn't own it.
CameraExtension* CameraOf(const UnitLogic& unit) { return unit.owner->GameData->CameraExntension.get(); }

class CameraNode : public WaitingNode {
 public:
  // Time runs on even while the camera doesn't play for this unit, so the node leaves on time
  // whoever has the camera. With EndTime 1 and a delta of 0.4, three ticks call Move at 0.4, 0.8
  // and 1.2; the fourth calls End and leaves. Move can therefore see a time past EndTime, which
  // Share evens out.
  void Tick(float delta) final {
    auto* unit = GetUnitLogicInfo();
    auto* camera = unit ? CameraOf(*unit) : nullptr;
    bool plays = camera && camera->IsPlay(unit);
    // Tested before Move, which may divide by EndTime: with an EndTime of 0 and currentTime at 0
    // the node goes straight to End.
    if (currentTime >= EndTime) {
      if (plays) End(*camera, *unit);
      return Leave();
    }
    currentTime += delta;
    if (plays) Move(*camera, *unit);
  }

 protected:
  virtual void Move(CameraExtension& camera, UnitLogic& unit) = 0;
  // Without an override the camera stays as the last Move left it.
  virtual void End(CameraExtension&, UnitLogic&) {}
  // Where the camera is now, or a default Vec3 when there is no unit or no camera. Subclasses take
  // it on entering as the start of their way.
  Vec3 Place() const {
    auto* unit = GetUnitLogicInfo();
    auto* camera = unit ? CameraOf(*unit) : nullptr;
    return camera ? camera->GetPosition() : Vec3();
  }
  float EndTime = 0;
};

class CameraAngleNode final : public CameraNode {
 public:
  template <class V>
  void Fields(V& v) {
    WaitingNode::Fields(v);
    v("angle", angle);
    v("distance", distance);
    v("endTime", EndTime);
  }

 private:
  // Runs on each playing tick with the same goal and the whole EndTime; the elapsed time is not
  // passed on. An EndTime of 0 ends the node before any Move, so nothing turns.
  void Move(CameraExtension& camera, UnitLogic& unit) override {
    if (angle != 0) camera.MoveAngle(&unit, EndTime, angle);
    if (distance != 0) camera.MoveDistance(&unit, EndTime, distance);
  }
  float angle = 0, distance = 0;             // 0: as it is
};
const RegisteredNode<CameraAngleNode> angle("CameraAngleNode");

class CameraAngleClearNode final : public CameraNode {
 public:
  template <class V> void Fields(V& v) { WaitingNode::Fields(v); v("endTime", EndTime); }

 private:
  // Both values go back to the camera's origin, whichever of them an earlier node changed.
  void Move(CameraExtension& camera, UnitLogic& unit) override {
    camera.MoveAngle(&unit, EndTime, camera.GetOriginAngle());
    camera.MoveDistance(&unit, EndTime, camera.GetOriginDistance());
  }
};
const RegisteredNode<CameraAngleClearNode> angleClear("CameraAngleClearNode");

class CameraMoveTargetNode final : public CameraNode {
 public:
  void OnEnter() override {
    // desc starts equal to src, so that without a unit the goal is the starting place. Aim then
    // replaces desc alone.
    src = desc = Place();
    if (auto* unit = GetUnitLogicInfo()) Aim(*unit);
    WaitingNode::OnEnter();
  }
  template <class V>
  void Fields(V& v) {
    WaitingNode::Fields(v);
    v("xToAll", xToAll);
    v("curveXOrAll", curveXOrAll);
    v("curveY", curveY);
    v("curveZ", curveZ);
    v("target", target);
    v("offSet", offSet);
    v("isTrace", isTrace); v("rePos", rePos); v("flipType", flipType); v("EndTime", EndTime);
  }

 private:
  // Sets the goal to the target's position plus the offset, or to the unit's own position when
  // nothing is aimed at. The offset's x is mirrored when the pivot chosen by flipType looks left:
  // a target at x 10 with offSet.x 2 gives 8 instead of 12. PivotCreator goes by the unit's looks
  // even though the offset is added to the target's position.
  void Aim(UnitLogic& unit) {
    auto* aimed = Pull(target).get();
    auto& at = aimed ? *aimed : unit;
    using enum Define::OffsetFlipType;
    bool turned = (flipType == PivotCreator && unit.looks.IsLeft()) || (flipType == PivotTarget && at.looks.IsLeft());
    desc = at.Position() + Vec3{turned ? -offSet.x : offSet.x, offSet.y, offSet.z};
  }
  void Move(CameraExtension& camera, UnitLogic& unit) override {
    float t = currentTime / EndTime, x = Share(curveXOrAll, t);
    // With xToAll one curve drives all three axes, and curveY and curveZ are not read.
    Vec3 share = xToAll ? Vec3{x, x, x} : Vec3{x, Share(curveY, t), Share(curveZ, t)};
    camera.SetPosition(&unit, src + (desc - src) * share);
    // Aims after the camera is set, so a target that moved shows in the next tick, or in End. src
    // stays put, and the share is taken of the new way.
    if (isTrace) Aim(unit);
  }
  // Lands exactly on desc even if the curve stops short of 1. With rePos it jumps back to src in
  // one step.
  void End(CameraExtension& camera, UnitLogic& unit) override { camera.SetPosition(&unit, rePos ? src : desc); }

  bool xToAll = true, isTrace = false, rePos = false;
  Curve curveXOrAll = Straight, curveY = Straight, curveZ = Straight;
  InPort<UnitRef> target;
  Vec3 offSet, src, desc;
  Define::OffsetFlipType flipType{};
};
const RegisteredNode<CameraMoveTargetNode> moveTarget("CameraMoveTargetNode");

// Home is where the player's hand is, else the unit.
class CameraResetPosNode final : public CameraNode {
 public:
  void OnEnter() override {
    src = Place();
    WaitingNode::OnEnter();
  }
  template <class V> void Fields(V& v) { WaitingNode::Fields(v); v("curveXOrAll", curveXOrAll); v("EndTime", EndTime); }

 private:
  static Vec3 Home(const UnitLogic& unit) {
    auto& agent = unit.owner->GameData->Agent;
    return agent ? agent->node().WorldPosition() : unit.Position();
  }
  // Home is asked for on each call, so the camera follows a hand or unit that moves during the way
  // back.
  void Move(CameraExtension& camera, UnitLogic& unit) override {
    camera.SetPosition(&unit, src + (Home(unit) - src) * Share(curveXOrAll, currentTime / EndTime));
  }
  // Puts the camera right on home whatever the curve's last value, then drops its target.
  void End(CameraExtension& camera, UnitLogic& unit) override {
    camera.SetPosition(&unit, Home(unit));
    camera.ClearTarget();
  }
  Curve curveXOrAll = Straight;
  Vec3 src;
};
const RegisteredNode<CameraResetPosNode> resetPos("CameraResetPosNode");

class CameraShakeNode final : public WaitingNode {
 public:
  void Tick(float delta) override {
    if (playTime <= currentTime) return Leave();
    auto* unit = GetUnitLogicInfo();
    auto* camera = unit ? CameraOf(*unit) : nullptr;
    // Starts the shake on the tick where no time has passed yet; later ticks just wait for
    // playTime. IsPlay isn't asked here, the unit is handed to the camera instead.
    if (currentTime == 0 && camera) camera->ExecuteCameraShake(unit, playTime);
    currentTime += delta;
  }
  template <class V> void Fields(V& v) { WaitingNode::Fields(v); v("playTime", playTime); }

 private:
  float playTime = 0;
};
const RegisteredNode<CameraShakeNode> shake("CameraShakeNode");

// Lifts units in front of a dark backdrop.
class ChangeLayerNode final : public TargetsNode {
 public:
  // The unit itself is lifted in any case; the targets join it when inputTarget is set, and empty
  // entries are skipped.
  void Act(UnitLogic& unit) override {
    auto* camera = CameraOf(unit);
    if (!camera) return;
    camera->AddFocusing(unit, time);
    if (!inputTarget) return;
    for (auto& one : Targets()) if (one) camera->AddFocusing(*one, time);
  }
  template <class V> void Fields(V& v) { TargetsNode::Fields(v); v("time", time); v("inputTarget", inputTarget); }

 private:
  float time = 1;
  bool inputTarget = false;
};
const RegisteredNode<ChangeLayerNode> layer("ChangeLayerNode");

class SetCameraAuthority final : public ActNode {
 public:
  void Act(UnitLogic& unit) override {
    // Null takes control from whichever unit has it, and that is what the default setting does.
    if (auto* camera = CameraOf(unit)) camera->SetControlUnit(haveControl ? &unit : nullptr);
  }
  template <class V> void Fields(V& v) { ActNode::Fields(v); v("haveControl", haveControl); }

 private:
  bool haveControl = false;
};
const RegisteredNode<SetCameraAuthority> authority("SetCameraAuthority");

// Only the leader of the player's own side blurs the screen.
class CameraZoomBlurNode final : public WaitingNode {
 public:
  void OnEnter() override {
    zoomBlur = Scene::FindFirst<Blur>();
    WaitingNode::OnEnter();
  }
  // Unlike CameraNode, adds delta after using the time, so t starts at 0 and stays below 1. The
  // end test comes first and keeps an EndTime of 0 from being divided by.
  void Tick(float delta) override {
    if (currentTime >= EndTime) {
      if (zoomBlur) zoomBlur->SetData(1, 1, Blur::KeepCenter);
      return Leave();
    }
    auto* unit = GetUnitLogicInfo();
    if (zoomBlur && unit && unit->owner->isLocaPlayer && unit->IsLeader()) {
      float t = currentTime / EndTime;
      // Runs from 1 up to focusDetail and cuts off fractions: with 5 and a share of 0.3, 4 * 0.3 +
      // 1 = 2.2 becomes 2. The power starts from 0 instead.
      int detail = int((focusDetail - 1) * Share(curveDetail, t) + 1);
      zoomBlur->SetData(focusPower * Share(curvePow, t), detail, Center());
    }
    currentTime += delta;
  }
  template <class V>
  void Fields(V& v) {
    WaitingNode::Fields(v);
    v("bTargetScreen", bTargetScreen);
    v("target", target);
    v("OffsetPos", OffsetPos);
    v("focusPower", focusPower);
    v("focusDetail", focusDetail);
    v("curvePow", curvePow); v("curveDetail", curveDetail); v("EndTime", EndTime);
  }

 private:
  using Blur = ZelvPostProcessingZoomBlurController;
  // Gives the blur's centre as a distance from the middle of the screen. On a 1920 by 1080 screen
  // a target at (1160, 540) gives (200, 0), plus the offset, whose x is mirrored if the target
  // looks left. With bTargetScreen the offset alone is the centre, and without a target or main
  // camera the centre is kept.
  Vec2 Center() {
    if (bTargetScreen) return OffsetPos;
    auto* aimed = Pull(target).get();
    auto* camera = Camera::Main();
    if (!aimed || !camera) return Blur::KeepCenter;
    return camera->ToScreen(aimed->Position()).XY() - Screen::Size() / 2 +
           Vec2{aimed->looks.IsLeft() ? -OffsetPos.x : OffsetPos.x, OffsetPos.y};
  }
  bool bTargetScreen = false;
  InPort<UnitRef> target;
  Vec2 OffsetPos;
  float focusPower = 10, focusDetail = 5, EndTime = 0;
  Curve curvePow = Straight, curveDetail = Straight;
  Handle<Blur> zoomBlur;
};
const RegisteredNode<CameraZoomBlurNode> zoomBlur("CameraZoomBlurNode");

}  // namespace
