#pragma once
// Opens the tutorial of a popup or screen the first time that the player sees it.
#include "client.hpp"

class CheckPopupTutorial final : public Component {
 public:
  Setting<int> tutorialID{this, "tutorialID", -1};
  Setting<bool> codeControl{this, "codeControl"};  // not by itself, but when StartTutorial is called
  void StartTutorial();

 private:
  void Awake() override { if (!codeControl) StartTutorial(); }
};
