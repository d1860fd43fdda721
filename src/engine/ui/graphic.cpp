#include "engine/ui/graphic.hpp"

#include "engine/ui/controls.hpp"
#include "engine/ui/layout.hpp"

namespace engine {

static const Registered<Image> image("Image");
static const Registered<RawImage> rawImage("RawImage");

RectTransform& Widget::rect() const { return node().rect() ? *node().rect() : node().Add<RectTransform>(); }

void Graphic::OnSet() { if (node().Active()) Layout::Changed(node()); }
void Graphic::OnEnable() {
  auto& place = rect().shown.graphic;
  if (place && place != this) LogWarning("{} has two pictures or texts; only the last is seen", node().Path());
  place = this;
  OnSet();
}
void Graphic::OnDisable() {
  if (rect().shown.graphic == this) rect().shown.graphic = nullptr;
  OnSet();
}
Color Graphic::ShownColor() const { return tintedBy ? color.value * tintedBy->Tint() : color.value; }

Vec2 Image::PreferredSize() const {
  auto& shown = sprite.Get();
  return shown && shown->picture ? Vec2{float(shown->width), float(shown->height)} : rect().Size();
}
void Image::SetNativeSize() {
  if (!sprite.Get()) return;
  auto size = PreferredSize();
  rect().SetAnchors(rect().AnchorMin(), rect().AnchorMin());
  rect().SetSizeDelta(size);
}

}  // namespace engine
