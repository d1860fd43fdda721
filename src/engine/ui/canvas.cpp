/*
 * Fits each root canvas in screen space to the screen and converts between pixels and widget
 * units. Screen changes, enabling, changed settings and a CanvasScaler on the same node all lead
 * to Fit. It overwrites scale, rotation, anchors, pivot, position and size of the node, so values
 * set there by hand don't last. Enabled canvases stand in one shared list, from which RootCanvases
 * picks those with no canvas above them.
 */
#include "engine/ui/canvas.hpp"

#include <algorithm>

#include "engine/draw/screen.hpp"
#include "engine/world/camera.hpp"

namespace engine {

// Here, so that it is compiled once and not in every screen.
CanvasGroup::CanvasGroup() = default;

static const Registered<Canvas> canvas("Canvas");
static const Registered<CanvasScaler> scaler("CanvasScaler");
static const Registered<TouchReceiver> receiver("TouchReceiver");
static const Registered<CanvasGroup> group("CanvasGroup");
static const Registered<RectMask> mask("RectMask");

namespace {
std::vector<Canvas*>& Active() {
  static auto& all = *new std::vector<Canvas*>;
  return all;
}
Canvas* Above(const Canvas& canvas) {
  for (auto* node = canvas.node().Parent(); node; node = node->Parent())
    if (auto* above = node->Get<Canvas>()) return above;
  return nullptr;
}
}  // namespace

// Each call refills the same static vector, so a kept reference changes with the next call, and a
// call from inside a loop over the result breaks that loop.
const std::vector<Canvas*>& RootCanvases() {
  static std::vector<Canvas*> roots;
  roots.clear();
  for (auto* one : Active()) if (one->IsRoot()) roots.push_back(one);
  return roots;
}

bool Canvas::IsRoot() const { return !Above(*this); }
Canvas& Canvas::Root() const {
  auto* root = const_cast<Canvas*>(this);
  while (auto* above = Above(*root)) root = above;
  return *root;
}
void Canvas::Awake() {
  rect().shown.canvas = this;             // also while it is switched off: nothing on it is seen then
  Screen::Changed().Subscribe(this, [this] { Fit(); });
}
void Canvas::OnEnable() {
  Active().push_back(this);
  Fit();
}
void Canvas::OnDisable() { std::erase(Active(), this); }

void Canvas::Fit() {
  // A nested canvas only copies the scale that its root has at this moment; its own rectangle
  // stays untouched.
  if (!IsRoot()) { scale_ = Root().scale_; return; }
  if (space != CanvasSpace::Screen) return;
  auto screen = Screen::Size();
  Vec2 reference{1280, 720};
  float match = 0;
  if (auto* given = node().Get<CanvasScaler>()) {
    reference = given->referenceResolution;
    match = Clamp01(given->match);
  } else {  // the reference size covers the safe area in the direction that is scarce
    auto safe = Screen::SafeArea();
    // On a 2000x1000 screen with a safe height of 900, the ratio 2 is above 1280/720, so height
    // decides. The reference height becomes 720 * 1000 / 900 = 800 and the scale 1000 / 800 =
    // 1.25, which puts 720 units on exactly 900 pixels.
    match = screen.x / screen.y >= reference.x / reference.y ? 1 : 0;
    reference = reference * (match == 1 ? screen.y / std::max(1.f, safe.height) : screen.x / std::max(1.f, safe.width));
  }
  reference = {std::max(1.f, reference.x), std::max(1.f, reference.y)};
  // Blending logarithms treats growing and shrinking alike: ratios of 2 and 0.5 with a match of
  // 0.5 give 1, where a plain average would give 1.25.
  scale_ = std::exp2(Lerp(std::log2(screen.x / reference.x), std::log2(screen.y / reference.y), match));
  node().scale = {scale_, scale_, scale_};
  node().rotation = {};
  rect().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect().SetPivot({0.5f, 0.5f});
  node().SetWorldPosition({screen.x / 2, screen.y / 2, 0});
  // Divided by the scale because the node multiplies it back: 2000x1000 at 1.25 is 1600x800 units.
  rect().SetSizeDelta(screen / scale_);
}

Vec2 Canvas::ToScreen(Vec3 world) const {
  return Root().space == CanvasSpace::Screen ? world.XY()
         : Camera::Main()                    ? Camera::Main()->ToScreen(world).XY()
                                             : world.XY();
}
Vec2 FromScreen(const Node& node, Vec2 pixels) {
  auto* canvas = node.GetInParents<Canvas>();
  auto* camera = Camera::Main();
  if (!camera || (canvas && canvas->Root().space == CanvasSpace::Screen))
    return node.ToLocal({pixels.x, pixels.y, 0}).XY();
  auto ray = camera->ScreenRay(pixels);       // to where it meets the widget's plane
  auto from = node.ToLocal(ray.origin), to = node.ToLocal(ray.At(1));
  // The plane is z = 0 in the node's own space. Depths of 10 and 8 at the ray's first two points
  // give t = 10 / 2 = 5. A ray parallel to the plane would divide by zero, so it keeps its origin.
  float t = to.z == from.z ? 0 : from.z / (from.z - to.z);
  return (from + (to - from) * t).XY();
}

void CanvasScaler::OnSet() { if (auto* canvas = node().Get<Canvas>()) canvas->Fit(); }

}  // namespace engine
