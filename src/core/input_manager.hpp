#pragma once
// Presses and clicks beside all widgets: on the world. A scene's registrations end with it.
#include "core/managers.hpp"

class InputManager final : public Component {
 public:
  std::function<void()> KeyAction;                     // in every frame in which any key or button is held
  std::function<void(Define::MouseEvent)> MouseAction;

  void Clear() { KeyAction = {}, MouseAction = {}; }

 private:
  void Update() override;
  bool pressed_ = false;                               // a press outlives a change of scene
  double pressedTime_ = 0;
};

namespace Managers {
inline InputManager& Input() { return Get<InputManager>(); }
}
