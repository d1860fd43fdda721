/*
 * Decides whether a control may be pressed and turns pointer input into clicks, toggle states,
 * slider values and stick directions. Selectable holds the pressed and hovered state and the
 * locks, which the derived controls ask through IsInteractable. Toggle and Slider each give a
 * static Corrected to their followed value, and OnFollowed brings the checkmark, or the fill and
 * handle, in line with it. Toggles of a group work on each other through ToggleGroup::AllOff and
 * its clearing_ flag.
 */
#include "engine/ui/controls.hpp"

#include <algorithm>
#include <utility>

#include "engine/ui/canvas.hpp"
#include "engine/ui/label.hpp"

namespace engine {

// Here, so that they are compiled once and not in every screen.
Selectable::Selectable() = default;
Button::Button() = default;
Toggle::Toggle() = default;
Slider::Slider() = default;

static const Registered<Button> button("Button");
static const Registered<Toggle> toggle("Toggle");
static const Registered<ToggleGroup> toggleGroup("ToggleGroup");
static const Registered<Slider> slider("Slider");
static const Registered<Joystick> joystick("Joystick");

// Selectable ------------------------------------------------------------------------------------

// What a button says fades with it, with a count beside it; more is a card. Dark letters would be lost on the dimmed
// button.
static std::vector<Label*> FadingTexts(Node& button) {
  std::vector<Label*> texts;
  for (std::size_t i = 0; i < button.ChildCount(); ++i)
    if (auto* text = button.ChildAt(i).Get<Label>()) texts.push_back(text);
  // Dark texts still count here: two light ones and a dark one make three, so none of them fades.
  if (texts.size() > 2) return {};
  std::erase_if(texts, [](auto* text) { return text->color->g <= 0.5f; });
  return texts;
}

void Selectable::OnEnable() {
  auto* own = node().Get<Graphic>();
  auto* shown = target ? target.get() : own;
  if (shown) shown->tintedBy = this;
  // A text that already follows another control keeps it, while the picture above is taken over in
  // either case.
  for (auto* text : FadingTexts(node())) if (!text->tintedBy) text->tintedBy = this;
  if (own && dynamic_cast<ClickHandler*>(this)) own->touchable = true;  // also a picture that becomes a button later
}
// Without this, a control switched off under a finger would come back with its pressed tint.
void Selectable::OnDisable() { pressed_ = hovered_ = false; }
void Selectable::LockUntil(std::function<bool()> over) { locks_.push_back(std::move(over)); }
bool Selectable::IsInteractable() const {
  // A lock is dropped for good once its call returns true, even if the condition turns false
  // later. The calls run on each query, also through Tint, so they should be cheap and must not
  // add locks to the vector that is being pruned.
  std::erase_if(locks_, [](auto& over) { return over(); });
  if (!interactable || !locks_.empty()) return false;
  for (auto* above = &node(); above; above = above->Parent()) {
    auto* group = above->rect() ? above->rect()->shown.group : nullptr;
    if (group && !group->interactable) return false;
    // The group that says so still counts itself; only those further up are skipped.
    if (group && group->ignoreParentGroups) break;
  }
  return true;
}
Color Selectable::Tint() const {
  constexpr Color lighter{1.12f, 1.12f, 1.12f, 1};
  return !IsInteractable() ? disabledTint.value : pressed_ ? pressedTint.value : hovered_ ? lighter : Color();
}
void Selectable::OnPointerDown(PointerEvent& event) { pressed_ = event.button == 0 && IsInteractable(); }

// Toggle ----------------------------------------------------------------------------------------

void ToggleGroup::AllOff() {
  // While this is set, Corrected lets a toggle go off even where allowSwitchOff is false. The
  // earlier value is put back, so a nested call doesn't end the outer one's clearing.
  bool before = std::exchange(clearing_, true);
  // Runs over a copy, since a toggle that joins or leaves during a change would otherwise break
  // the loop.
  for (auto& toggle : std::vector(toggles_)) if (toggle) toggle->isOn.Set(false);
  clearing_ = before;
}

bool Toggle::Corrected(Component& component, bool wanted) {
  auto& self = static_cast<Toggle&>(component);
  auto* group = self.joined_.get();
  if (!group || group->clearing_ || wanted == self.isOn.Get()) return wanted;
  // Without allowSwitchOff the answer is true, so switching off the toggle that is on leaves it
  // on.
  if (!wanted) return !group->allowSwitchOff;
  group->AllOff();
  return true;
}
void Toggle::Click() {
  if (!ActiveAndEnabled() || !IsInteractable()) return;
  // What follows the change may destroy this toggle, so clicked is only touched while the handle
  // still holds. It also fires when the group has kept the toggle on.
  Handle<Toggle> self = this;
  isOn.Set(!isOn);
  if (self) clicked.Fire();
}
void Toggle::SetGroup(ToggleGroup* to) {
  // While the toggle is inactive only the link is stored; OnEnable joins the group later.
  group.Set(to);
  if (ActiveAndEnabled()) Join(to);
}
void Toggle::Join(ToggleGroup* to) {
  if (joined_.get() == to) return;
  if (joined_) std::erase_if(joined_->toggles_, [this](auto& one) { return !one || one.get() == this; });
  // Done before this toggle is in the list, so that it switches off the others and not itself: a
  // toggle that arrives switched on wins.
  if (to && isOn) to->AllOff();
  joined_ = to;
  if (to) to->toggles_.push_back(this);
}
void Toggle::OnEnable() {
  Selectable::OnEnable();
  Join(group.get());
  OnFollowed();
}
void Toggle::OnDisable() {
  Join(nullptr);
  Selectable::OnDisable();
}
void Toggle::OnFollowed() { if (checkmark) checkmark->SetEnabled(isOn); }

// Slider ----------------------------------------------------------------------------------------

float Slider::Corrected(Component& component, float wanted) {
  auto& self = static_cast<Slider&>(component);
  if (self.wholeNumbers) wanted = std::round(wanted);
  return Clamp(wanted, self.minValue, self.maxValue);
}
float Slider::NormalizedValue() const {
  // An empty range would divide by zero, so it counts as 0.
  return maxValue == minValue ? 0 : Clamp01((value - minValue) / (maxValue - minValue));
}
void Slider::OnFollowed() {
  float share = NormalizedValue();
  bool upright = direction == SliderDirection::Up || direction == SliderDirection::Down;
  bool reversed = direction == SliderDirection::Left || direction == SliderDirection::Down;
  // A share of 0.3 to the right fills 0 to 0.3 with the handle at 0.3; to the left it fills 0.7 to
  // 1 with the handle at 0.7.
  float at = reversed ? 1 - share : share, low = reversed ? at : 0, high = reversed ? 1 : at;
  auto along = [upright](Vec2 v, float value) { return upright ? Vec2{v.x, value} : Vec2{value, v.y}; };
  if (fill) fill->SetAnchors(along(fill->AnchorMin(), low), along(fill->AnchorMax(), high));
  if (handle) handle->SetAnchors(along(handle->AnchorMin(), at), along(handle->AnchorMax(), at));
}
void Slider::Follow(Vec2 pixels) {
  auto* track = handle ? handle->node().Parent() : fill ? fill->node().Parent() : &node();
  auto area = track && track->rect() ? track->rect()->Area() : rect().Area();
  // FromScreen measures from the pivot, so the area's lower corner is taken off. On an area from
  // -100 to 100, a touch at 50 becomes 150 of 200, a share of 0.75, or 0.25 for a slider that
  // grows to the left.
  auto at = FromScreen(track ? *track : node(), pixels) - area.Min();
  bool upright = direction == SliderDirection::Up || direction == SliderDirection::Down;
  float share = Clamp01(upright ? at.y / std::max(1.f, area.height) : at.x / std::max(1.f, area.width));
  SetNormalizedValue(direction == SliderDirection::Left || direction == SliderDirection::Down ? 1 - share : share);
}
void Slider::OnPointerDown(PointerEvent& event) {
  // Has to run first: it sets what IsPressed tells below, so a locked slider or another button
  // moves nothing.
  Selectable::OnPointerDown(event);
  if (IsPressed() && event.willClick) Follow(event.position);
}

// Joystick --------------------------------------------------------------------------------------

void Joystick::Push(Vec2 pixels) {
  auto offset = (FromScreen(node(), pixels) - rect().Area().Center()) / std::max(1.f, radius.value);
  // With a radius of 100, a touch 150 units to the right is cut to (1, 0). One 5 units away has
  // length 0.05, which is below a dead zone of 0.1 and counts as no push.
  if (float length = offset.Length(); length > 1) offset = offset / length;
  Show(offset.Length() < deadZone ? Vec2() : offset);
}
void Joystick::Release() {
  held_ = false;
  Show({});
}
void Joystick::Show(Vec2 direction) {
  if (handle) handle->SetAnchoredPosition(direction * radius);
  // The handle is placed in any case, but moved only fires on a change, so releasing an idle stick
  // is silent. The direction is stored first, so listeners that ask Direction() get the new one.
  if (direction == direction_) return;
  direction_ = direction;
  moved.Fire(direction);
}

}  // namespace engine
