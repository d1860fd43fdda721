#pragma once
// What widgets stand on.
//
// A canvas on the screen keeps its rectangle over the whole screen, scaled so that the reference size
// fits by width or height; the world positions of what stands on it are pixels from the lower left
// corner. A canvas in the world is a board that cameras see. A canvas inside another one only sorts.
#include "engine/ui/rect_transform.hpp"
#include "engine/ui/widget.hpp"

namespace engine {

enum class CanvasSpace { Screen, World };
constexpr auto EnumNames(CanvasSpace) { return std::to_array<std::string_view>({"screen", "world"}); }

class Canvas final : public Widget {
 public:
  Property<CanvasSpace> space{this, "space", CanvasSpace::Screen};
  Setting<int> sortingOrder{this, "sortingOrder", 0};               // higher ones are drawn later
  Setting<std::string> sortingLayer{this, "sortingLayer"};
  // inside another canvas: sorted on its own
  Setting<bool> overrideSorting{this, "overrideSorting", false};

  bool IsRoot() const;
  Canvas& Root() const;
  float Scale() const { return scale_; }                            // pixels of a unit
  Vec2 ToScreen(Vec3 world) const;                                  // to pixels
  // to the screen; runs by itself on changes
  void Fit();

 private:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override { rect().shown.canvas = nullptr; }
  void OnSet() override { Fit(); }
  float scale_ = 1;
};

// How a canvas scales; without one: 1280x720 in the middle of the screen's safe area.
class CanvasScaler final : public Widget {
 public:
  Property<Vec2> referenceResolution{this, "referenceResolution", {1280, 720}};
  Property<float> match{this, "match", 0};                          // 0 fits the width, 1 the height

 private:
  void OnSet() override;
  void OnEnable() override { OnSet(); }
};

// A canvas's touch receiver: while it is switched off, nothing on the canvas is touched. It may be absent.
class TouchReceiver final : public Component {};

Vec2 FromScreen(const Node& node, Vec2 pixels);  // to a widget's own units, around its pivot

// All active canvases that stand in no other one.
const std::vector<Canvas*>& RootCanvases();

// Fades and blocks everything below.
class CanvasGroup final : public Widget {
 public:
  CanvasGroup();
  Setting<float> alpha{this, "alpha", 1};
  Setting<bool> interactable{this, "interactable", true};
  Setting<bool> blocksTouches{this, "blocksTouches", true};
  Setting<bool> ignoreParentGroups{this, "ignoreParentGroups", false};

 private:
  void OnEnable() override { rect().shown.group = this; }
  void OnDisable() override { rect().shown.group = nullptr; }
};

// What stands below is only seen inside its rectangle.
class RectMask final : public Widget {
  void OnEnable() override { rect().shown.mask = this; }
  void OnDisable() override { rect().shown.mask = nullptr; }
};

}  // namespace engine
