#pragma once
// The component that runs a scene. Waking makes it the current scene.
#include "core/managers.hpp"

class BaseScene : public Component {
 public:
  virtual void Clear() = 0;                // the scene is left: it lets go of what is its own
  virtual void SetMenuVisible(bool) {}     // for scenes with a menu
  virtual bool HasEnded() const { return false; }  // a fight from which the way only leads on

 protected:
  virtual void Init() {}
  void Awake() override {
    Managers::Scene().SetCurrentScene(this);
    Init();
  }
};
