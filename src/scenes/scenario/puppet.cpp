/*
 * Shows a figure on a child node and moves the node above it. ChangeSkeleton comes first, since
 * skin, animation, flip and rotation do nothing without a figure, and a new figure does not take
 * over the old one's animation or flip. Move and Jump share way_, so a new one replaces whatever
 * still runs.
 */
#include "scenes/scenario/puppet.hpp"

#include "battle/presentation/camera.hpp"
#include "core/zelv_setting.hpp"

void UnitScenario::ChangeSkeleton(Ref<FigureData> data, const std::string& skin) {
  if (figure_) figure_->node().DestroyNow();
  if (!data) return;
  auto& child = node().AddChild("figure");
  child.position = {0, 0.15f, -0.2f};
  child.layer = Define::LAYER_NUM_UNIT;
  figure_ = &child.Add<Figure>();
  figure_->SetData(data);
  ChangeSkin(skin);
}
void UnitScenario::ChangeSkin(const std::string& name) { if (figure_) figure_->SetSkin(name); }

void UnitScenario::SetAnimation(const std::string& name, bool loop, float timeScale) {
  if (!figure_ || !figure_->Has(name)) return;
  figure_->realTime = name == Define::SPINE_ANIMATION::IDLE;  // it breathes while the cutscene is paused
  figure_->Play(name, loop, timeScale);
}
void UnitScenario::SetFlip(bool left) { if (figure_) figure_->left = left; }

// Ends the running way in either case. True means that there was no duration and the puppet
// already stands at its goal, false that the caller has to start a tween.
bool UnitScenario::Placed(Vec3 position, float seconds) {
  way_.Kill();
  if (seconds > 0) return false;
  node().SetWorldPosition(position);
  return true;
}
void UnitScenario::Move(const Curve& curve, Vec3 position, float seconds) {
  if (!Placed(position, seconds)) way_ = Tween::MoveWorld(node(), position, seconds).SetEase(curve);
}
void UnitScenario::Jump(Vec3 position, float seconds, float power) {
  if (Placed(position, seconds)) return;
  auto* parent = node().Parent();
  // The goal is handed over in the parent's space: under an unturned, unscaled parent at x 5,
  // world x 8 becomes 3.
  way_ = Tween::Jump(node(), parent ? parent->ToLocal(position) : position, power, 1, seconds)
             .SetEase(ZelvSetting::Instance().jumpCurve);
}
void UnitScenario::Rotate(float angle) { if (figure_) figure_->node().rotation = Quat::Euler({0, 0, angle}); }

void UnitScenario::LateUpdate() {
  FaceCamera(node());
  if (!figure_) return;
  int order = Drawn::OrderAt(node());
  figure_->order = order ? order : 1;      // 0 would count from where the figure stands
}

static const Registered<UnitScenario> registered("UnitScenario");
