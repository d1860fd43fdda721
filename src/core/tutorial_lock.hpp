#pragma once
// Keeps a screen open for a tutorial that leads through it: only while that one plays, and until it sets the
// player free. It may begin before the screen opens or later.
//
//   TutorialLock lock_;
//   void Start() override { lock_.Hold(this, ZKUserInfo::HouseKeeping, TutorialEventType::TutorialAgitEnd); }
//   void PressBackButton() override { if (!lock_.Holds()) Close(); }
#include "core/tutorial.hpp"

class TutorialLock {
 public:
  void Hold(Component* owner, int tutorial, TutorialEventType freedBy) {
    tutorial_ = tutorial;
    if (Managers::Has<PlayingTutorial>())
      Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(owner, [this, freedBy](auto& event) {
        if (event.tutorialEventType == freedBy) tutorial_ = -1;
      });
  }
  bool Holds() const {
    return tutorial_ != -1 && Managers::Has<PlayingTutorial>() &&
           Managers::Get<PlayingTutorial>().playTutorialID == tutorial_;
  }

 private:
  int tutorial_ = -1;
};
