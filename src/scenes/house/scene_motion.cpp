// Things in a scene that never stand still: what floats on waves of its own, and what turns.
#include "engine/fields.hpp"
#include "engine/random_looks.hpp"
#include "engine/time.hpp"

namespace {

// Swings about the pose that its node had in Awake. Each frame starts from that pose and not from
// the last one, so errors don't add up, but whatever else moves the node is overwritten for the
// parts that are switched on.
class Floating_obj final : public Component {
 public:
  Setting<bool> animPos{this, "animPos", true}, animRot{this, "animRot", true}, animScale{this, "animScale", false};
  Setting<Vec3> posAmplitude{this, "posAmplitude", {1, 1, 1}}, posSpeed{this, "posSpeed", {1, 1, 1}};
  Setting<Vec3> rotAmplitude{this, "rotAmplitude", {20, 20, 20}},
      rotSpeed{this, "rotSpeed", {1, 1, 1}};  // degrees
  Setting<Vec3> scaleAmplitude{this, "scaleAmplitude", {0.1f, 0.1f, 0.1f}},
      scaleSpeed{this, "scaleSpeed", {1, 1, 1}};

 private:
  void Awake() override {
    position_ = node().WorldPosition();
    rotation_ = node().WorldRotation();
    scale_ = node().scale;
    phase_ = Random::ForLooks(0, 540);  // copies don't move in step
  }
  Vec3 Wave(Vec3 amplitude, Vec3 speed) const {
    // The three axes share one phase. With equal speeds they swing together, so the default
    // position moves to and fro along a straight diagonal.
    auto at = [this](float by, float often) { return by * std::sin(often * float(Clock::Game()) + phase_); };
    return {at(amplitude.x, speed.x), at(amplitude.y, speed.y), at(amplitude.z, speed.z)};
  }
  void Update() override {
    if (animPos) node().SetWorldPosition(position_ + Wave(posAmplitude, posSpeed));
    if (animRot) node().SetWorldRotation(rotation_ * Quat::Euler(Wave(rotAmplitude, rotSpeed)));
    if (!animScale) return;
    auto by = Wave(scaleAmplitude, scaleSpeed);
    // The wave is a share of the first scale: an amplitude of 0.1 keeps it between 90 and 110
    // percent.
    node().scale = {scale_.x * (1 + by.x), scale_.y * (1 + by.y), scale_.z * (1 + by.z)};
  }
  Vec3 position_, scale_;
  Quat rotation_;
  float phase_ = 0;
};

class Rotator final : public Component {
 public:
  Setting<float> speed{this, "speed"};  // degrees a second
  Setting<bool> ForwardX{this, "ForwardX"}, ForwardY{this, "ForwardY"}, ForwardZ{this, "ForwardZ"},
      ReverseX{this, "ReverseX"}, ReverseY{this, "ReverseY"}, ReverseZ{this, "ReverseZ"};

 private:
  void Update() override {
    float turn = speed * float(Clock::Delta());
    // Forward and reverse of the same axis cancel out. At a speed of 90 and a frame of 0.02
    // seconds, one of them alone turns by 1.8 degrees.
    auto about = [turn](bool forward, bool back) { return turn * float(int(forward) - int(back)); };
    // Turns about X, then Y, then Z, each about the node's own axis as the turn before has left
    // it.
    for (Vec3 axis : {Vec3(about(ForwardX, ReverseX), 0, 0), Vec3(0, about(ForwardY, ReverseY), 0),
                      Vec3(0, 0, about(ForwardZ, ReverseZ))})
      node().rotation = node().rotation * Quat::Euler(axis);
  }
};

const Registered<Floating_obj> floating("Floating_obj");
const Registered<Rotator> rotator("Rotator");

}  // namespace
