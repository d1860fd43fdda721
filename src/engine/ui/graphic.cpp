/*
 * Ties each picture or text to its node's rectangle while it is enabled. Enabling claims the
 * rectangle's graphic slot and disabling gives it back; both report a layout change. Graphics with
 * no canvas above them are also kept in a shared list, which OnMoved brings up to date.
 */
#include "engine/ui/graphic.hpp"

#include "engine/ui/canvas.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/layout.hpp"

namespace engine {

// Here, so that they are compiled once and not in every screen.
Graphic::Graphic() = default;
Image::Image() = default;

static const Registered<Image> image("Image");
static const Registered<RawImage> rawImage("RawImage");

RectTransform& Widget::rect() const { return node().rect() ? *node().rect() : node().Add<RectTransform>(); }

void Graphic::OnSet() { if (node().Active()) Layout::Changed(node()); }
void Graphic::OnEnable() {
  auto& place = rect().shown.graphic;
  if (place && place != this) LogWarning("{} has two pictures or texts; only the last is seen", node().Path());
  place = this;
  OnMoved(false);
  OnSet();
}
namespace {
std::vector<Graphic*>& InWorld() {
  static auto& all = *new std::vector<Graphic*>;
  return all;
}
}  // namespace
const std::vector<Graphic*>& WorldGraphics() { return InWorld(); }
void Graphic::OnMoved(bool) {
  // Taken out before the test, so a graphic is never listed twice and one that now stands on a
  // canvas drops out.
  std::erase(InWorld(), this);
  if (ActiveAndEnabled() && !node().GetInParents<Canvas>()) InWorld().push_back(this);
}
void Graphic::OnDisable() {
  // A second graphic on the node may hold the slot by now, and its claim must stay.
  if (rect().shown.graphic == this) rect().shown.graphic = nullptr;
  std::erase(InWorld(), this);
  OnSet();
}
Color Graphic::ShownColor() const { return tintedBy ? color.value * tintedBy->Tint() : color.value; }

Vec2 Image::PreferredSize() const {
  auto& shown = sprite.Get();
  return shown && shown->picture ? Vec2{float(shown->width), float(shown->height)} : rect().Size();
}
void Image::SetNativeSize() {
  if (!sprite.Get()) return;
  // Read before the anchors move, because without a picture it falls back on the rectangle's
  // current size.
  auto size = PreferredSize();
  rect().SetAnchors(rect().AnchorMin(), rect().AnchorMin());
  rect().SetSizeDelta(size);
}

}  // namespace engine
