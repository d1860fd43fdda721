#pragma once
// What is seen: pictures and texts.
#include "engine/assets/sprite.hpp"
#include "engine/draw/material.hpp"
#include "engine/ui/rect_transform.hpp"
#include "engine/ui/widget.hpp"

namespace engine {

class Painter;
class Selectable;

class Graphic : public Widget {
 public:
  Graphic();
  Setting<Color> color{this, "color"};
  Property<Ref<Material>> material{this, "material"};
  Setting<bool> touchable{this, "touchable", true};  // catches touches, also when it is transparent
  Handle<Selectable> tintedBy;                       // the button that it shows the state of
  Color ShownColor() const;                          // with that tint
  virtual void Draw(Painter& painter) = 0;
  virtual Vec2 PreferredSize() const { return rect().Size(); }

 protected:
  void OnSet() override;                             // its preferred size may have changed
  void OnEnable() override;
  void OnDisable() override;
  void OnMoved(bool) override;
};

// The active ones that stand on no canvas. They are seen in the world, where a hundred of their units
// are one.
const std::vector<Graphic*>& WorldGraphics();

enum class ImageKind { Simple, Sliced, Tiled, Filled };
enum class FillMethod { Horizontal, Vertical, Radial };
constexpr auto EnumNames(ImageKind) { return std::to_array<std::string_view>({"simple", "sliced", "tiled", "filled"}); }
constexpr auto EnumNames(FillMethod) { return std::to_array<std::string_view>({"horizontal", "vertical", "radial"}); }

class Image : public Graphic {
 public:
  Image();
  Property<Ref<Sprite>> sprite{this, "sprite"};      // none: a plain box of its colour,
  Setting<std::string> caption{this, "caption"};     // or one with this text
  Setting<ImageKind> kind{this, "kind", ImageKind::Simple};
  Setting<float> fillAmount{this, "fillAmount", 1};  // shown share of a filled one
  Setting<FillMethod> fillMethod{this, "fillMethod", FillMethod::Horizontal};
  Setting<bool> fillFromEnd{this, "fillFromEnd", false};  // from the right, the top, or counter-clockwise
  Setting<bool> preserveAspect{this, "preserveAspect", false};
  Setting<float> corner{this, "corner", 0};          // of a plain box: the radius of its corners
  Setting<float> frame{this, "frame", 0};            // of a plain box: only a border of that width
  Setting<Color> lower{this, "lower"};               // of a plain box: it is tinted so towards its lower edge
  Setting<Color> shadow{this, "shadow", {0, 0, 0, 0}};  // of a plain box: falls around it
  int wish = 0;  // counted up with each picture that is sent for: only the latest is shown

  void SetNativeSize();
  void Draw(Painter& painter) override;
  Vec2 PreferredSize() const override;
};

// A picture whose part can move, as for a scrolling texture.
class RawImage : public Graphic {
 public:
  Ref<Picture> picture;
  Setting<Rect> uvRect{this, "uvRect", {0, 0, 1, 1}};  // beyond 0 to 1 the picture repeats
  void Draw(Painter& painter) override;
};

}  // namespace engine
