#pragma once
// The rectangle of a widget, laid out in its parent's.
//
// The anchors are shares of the parent's rectangle; where both anchors of an axis are the same, the
// size is the widget's own, else it follows the parent's with `sizeDelta` added. y grows upwards.
// The node's position is that of the pivot, so moving the node moves the rectangle, and tweens do too.
#include <array>

#include "engine/fields.hpp"
#include "engine/node.hpp"

namespace engine {

class Canvas;
class CanvasGroup;
class Graphic;
class RectMask;

class RectTransform final : public Component {
 public:
  RectTransform();
  ~RectTransform() override;

  Vec2 AnchorMin() const { return anchorMin_; }
  Vec2 AnchorMax() const { return anchorMax_; }
  Vec2 Pivot() const { return pivot_; }
  Vec2 SizeDelta() const { return sizeDelta_; }
  // of the pivot, from the anchors
  Vec2 AnchoredPosition() const { return node().position.XY() - reference_; }
  Vec2 OffsetMin() const;
  Vec2 OffsetMax() const;
  void SetAnchors(Vec2 min, Vec2 max);
  void SetAnchorMax(Vec2 max) { SetAnchors(anchorMin_, max); }
  void SetPivot(Vec2 pivot);
  void SetSizeDelta(Vec2 size);
  void SetAnchoredPosition(Vec2 position);
  void SetOffsetMin(Vec2 offset);
  void SetOffsetMax(Vec2 offset);

  // What comes of it; right at any time, also while hidden or before the first frame
  Vec2 Size() const;
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  Rect Area() const;                       // around the pivot
  void SetSize(Vec2 size);                 // with the anchors as they are
  void SetWidth(float width) { SetSize({width, Size().y}); }
  void SetHeight(float height) { SetSize({Size().x, height}); }
  std::array<Vec3, 4> Corners() const;     // in the world: lower left, upper left, upper right, lower right

  // The components of this object that matter for what is seen below; they enter themselves
  struct {
    Graphic* graphic = nullptr;
    CanvasGroup* group = nullptr;
    Canvas* canvas = nullptr;
    RectMask* mask = nullptr;
  } shown;

  // Usual places
  // over the parent, with margins
  RectTransform& Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0);
  // pivot at the anchor
  RectTransform& Place(Vec2 anchor, Vec2 position, Vec2 size);

 private:
  friend class LayoutPass;
  friend class LayoutComponent;
  void OnEnable() override;
  void OnDisable() override;
  void OnMoved(bool keepWorld) override;
  RectTransform* Up() const;               // the next rectangle above
  Vec2 Reference() const;                  // where the anchors are, around the parent's pivot
  Vec2 OwnSize() const;                    // without settling layouts
  void Follow();                           // moves with the anchors
  void Changed();
  void Spread();                           // to what stands in it

  struct PlacedFor final : TemplateField {  // kept with a tree that was already placed
    using TemplateField::TemplateField;
    bool Read(const Json& json, LinkMap&) override;
    void Write(Json& json, LinkMap&) const override;
    void CopyFrom(const TemplateField& original, CopyMap&) override {
      value = static_cast<const PlacedFor&>(original).value;
    }
    void MakeDefault(Node&) override {}
    Vec2 value;
  };

  Setting<Vec2> anchorMin_{this, "anchorMin", {0.5f, 0.5f}};
  Setting<Vec2> anchorMax_{this, "anchorMax", {0.5f, 0.5f}};
  Setting<Vec2> pivot_{this, "pivot", {0.5f, 0.5f}};
  Setting<Vec2> sizeDelta_{this, "size", {100, 100}};
  PlacedFor placedFor_{this, "placedFor"};
  Vec2& reference_ = placedFor_.value;
  Handle<RectTransform> above_;
  bool arranged_ = false;                  // a layout component stands on the same object
  bool due_ = false;                       // its layout is to be done
};

}  // namespace engine
