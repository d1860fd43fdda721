/*
 * Turns held input into callbacks, frame by frame, unless the pointer is over the UI. A press
 * gives PointerDown once and Press in each frame; its release gives PointerUp, after a Click if it
 * was short.
 */
#include "core/input_manager.hpp"

#include "engine/ui/input.hpp"
#include "engine/ui/pointer.hpp"

using Define::MouseEvent;

void InputManager::Update() {
  if (Pointers::OverUi()) return;
  if (KeyAction && engine::Input::AnyHeld()) KeyAction();
  if (!MouseAction) return;
  if (engine::Input::PointerHeld()) {
    if (!std::exchange(pressed_, true)) {
      pressedTime_ = Clock::Game();
      MouseAction(MouseEvent::PointerDown);
    }
    // The call before may have cleared the handler, and calling an empty function throws.
    if (MouseAction) MouseAction(MouseEvent::Press);
  } else if (std::exchange(pressed_, false)) {
    if (Clock::Game() < pressedTime_ + 0.2) MouseAction(MouseEvent::Click);
    if (MouseAction) MouseAction(MouseEvent::PointerUp);
  }
}
