#pragma once
// What a player presses: buttons, toggles, sliders.
#include "engine/ui/graphic.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/pointer.hpp"

namespace engine {

class Selectable : public Widget, public PressHandler, public HoverHandler {
 public:
  Selectable();
  Setting<bool> interactable{this, "interactable", true};
  Link<Graphic> target{this, "target"};   // tinted by the state; the object's own graphic when there is none
  Setting<Color> pressedTint{this, "pressedTint", {0.78f, 0.78f, 0.78f, 1}};
  Setting<Color> disabledTint{this, "disabledTint", {0.78f, 0.78f, 0.78f, 0.5f}};

  void LockUntil(std::function<bool()> over);  // until then it can't be pressed, whatever `interactable` says
  bool IsInteractable() const;            // with locks and the groups above
  bool IsPressed() const { return pressed_; }
  Color Tint() const;                     // what the target is drawn with beside its own colour
  void OnPointerEnter(PointerEvent&) override { hovered_ = true; }
  void OnPointerExit(PointerEvent&) override { hovered_ = false; }
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent&) override { pressed_ = false; }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  mutable std::vector<std::function<bool()>> locks_;
  bool pressed_ = false, hovered_ = false;
};

class Button : public Selectable, public ClickHandler {
 public:
  Button();
  Event<> clicked;
  void Click() { if (ActiveAndEnabled() && IsInteractable()) clicked.Fire(); }
  void OnPointerClick(PointerEvent& event) override { if (event.button == 0) Click(); }
};

class Toggle;

// At most one of its toggles is on: switching one on first switches the old one off.
class ToggleGroup final : public Component {
 public:
  Setting<bool> allowSwitchOff{this, "allowSwitchOff", false};
  void AllOff();

 private:
  friend class Toggle;
  std::vector<Handle<Toggle>> toggles_;
  bool clearing_ = false;
};

class Toggle : public Selectable, public ClickHandler {
 public:
  Toggle();
  Followed<bool> isOn{this, "isOn", false, &Toggle::Corrected};
  Link<ToggleGroup> group{this, "group"};
  Link<Graphic> checkmark{this, "checkmark"};         // seen while it is on
  Event<> clicked;                                    // by the player, after the change

  void Click();
  void OnPointerClick(PointerEvent& event) override { if (event.button == 0) Click(); }
  void SetGroup(ToggleGroup* to);

 protected:
  void OnEnable() override;
  void OnDisable() override;

  void OnFollowed() override;

 private:
  static bool Corrected(Component& self, bool wanted);
  void Join(ToggleGroup* to);
  Handle<ToggleGroup> joined_;                        // while it is active
};

enum class SliderDirection { Right, Left, Up, Down };       // where a slider grows to
constexpr auto EnumNames(SliderDirection) {
  return std::to_array<std::string_view>({"right", "left", "up", "down"});
}

class Slider : public Selectable, public DragHandler {
 public:
  Slider();
  Followed<float> value{this, "value", 0, &Slider::Corrected};
  Property<float> minValue{this, "minValue", 0};
  Property<float> maxValue{this, "maxValue", 1};
  Property<bool> wholeNumbers{this, "wholeNumbers", false};
  Setting<SliderDirection> direction{this, "direction", SliderDirection::Right};
  Link<RectTransform> fill{this, "fill"};             // covers the share of the value in its parent
  Link<RectTransform> handle{this, "handle"};         // stands at the value in its parent

  float NormalizedValue() const;
  void SetNormalizedValue(float share) { value.Set(minValue + (maxValue - minValue) * share); }
  void OnPointerDown(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override {
    if (event.button == 0 && IsInteractable()) Follow(event.position);
  }

 protected:
  void OnSet() override { value.Set(value.Get()); OnFollowed(); }  // stays within its range
  void OnFollowed() override;
  void OnEnable() override { Selectable::OnEnable(); OnFollowed(); }

 private:
  static float Corrected(Component& self, float wanted);
  void Follow(Vec2 pixels);
};

// A stick on the screen: pushes in a direction of length 0 to 1.
class Joystick : public Widget, public PressHandler, public DragHandler {
 public:
  Link<RectTransform> handle{this, "handle"};
  Setting<float> radius{this, "radius", 100};
  Setting<float> deadZone{this, "deadZone", 0.1f};
  Vec2 Direction() const { return direction_; }
  Event<Vec2> moved;
  void Release();                                     // lets go, also while the finger still is on it

  void OnPointerDown(PointerEvent& event) override { held_ = true; Push(event.position); }
  void OnPointerUp(PointerEvent&) override { Release(); }
  void OnDrag(PointerEvent& event) override { if (held_) Push(event.position); }

 protected:
  void OnDisable() override { Release(); }

 private:
  void Push(Vec2 pixels);
  void Show(Vec2 direction);
  Vec2 direction_;
  bool held_ = false;
};

}  // namespace engine
