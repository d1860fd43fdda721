#pragma once
// How widgets are touched. A component takes part by deriving from a handler; all components of the
// touched object that have one are called, or those of the nearest object above that has any.
#include "engine/node.hpp"

namespace engine {

struct PointerEvent {
  int id = 0;                             // 0: the mouse or the first finger
  int button = 0;                         // 0 primary, 1 secondary, 2 middle
  Vec2 position, delta, pressPosition;    // pixels from the lower left corner
  Vec2 scroll;                            // of the wheel
  bool willClick = false;                 // letting go here counts as a click
  Handle<Node> over;                      // the topmost object under the pointer
  Handle<Node> pressed;                   // who took the press
  Handle<Node> dragged;
};

struct HoverHandler {
  virtual void OnPointerEnter(PointerEvent&) {}
  virtual void OnPointerExit(PointerEvent&) {}
 protected:
  ~HoverHandler() = default;
};
struct PressHandler {
  virtual void OnPointerDown(PointerEvent&) {}
  virtual void OnPointerUp(PointerEvent&) {}
 protected:
  ~PressHandler() = default;
};
struct ClickHandler {
  virtual void OnPointerClick(PointerEvent&) = 0;
 protected:
  ~ClickHandler() = default;
};
struct DragHandler {
  virtual void OnInitializeDrag(PointerEvent&) {}  // pressed on something that can be dragged
  virtual void OnBeginDrag(PointerEvent&) {}
  virtual void OnDrag(PointerEvent&) {}
  virtual void OnEndDrag(PointerEvent&) {}
 protected:
  ~DragHandler() = default;
};
struct WheelHandler {
  virtual void OnWheel(PointerEvent&) = 0;
 protected:
  ~WheelHandler() = default;
};

namespace Pointers {

// Calls a handler of all active components of one object; false when it has none. Forwards events, too:
//   Pointers::Send(target, &DragHandler::OnDrag, event);
template <class H>
bool Send(Node& node, void (H::*call)(PointerEvent&), PointerEvent& event) {
  std::vector<std::pair<Handle<Component>, H*>> takers;  // they may change the object
  for (auto& component : node.Components())
    if (auto* taker = component->ActiveAndEnabled() ? dynamic_cast<H*>(component.get()) : nullptr)
      takers.emplace_back(component.get(), taker);
  for (auto& [component, taker] : takers)
    if (component) Guarded("pointer handler", [&] { (taker->*call)(event); });
  return !takers.empty();
}

std::vector<Node*> HitsAt(Vec2 pixels);   // everything touchable at a point, the topmost first
Node* Over(int id = 0);                   // what is under the pointer; none over the world
inline bool OverUi(int id = 0) { return Over(id) != nullptr; }

// A finger for tests: touches the middle of a widget in the next frame, or what lies above it there.
void Tap(Node& node);

}  // namespace Pointers

}  // namespace engine
