#pragma once
// The help of two pages that a screen lays over itself. It closes from its last page only:
//
//   Link<Button> semiTutoBtn{this, "semiTutoBtn"}, closeSemiTutoBtn{this, "closeSemiTutoBtn"};
//   Link<Node> semiTutoObject{this, "semiTutoObject"};
//   HelpOverlay help_{semiTutoObject};
//
//   void Start() override { help_.Wire(*this, *semiTutoBtn, *closeSemiTutoBtn); }
//   void PressBackButton() override { if (!help_.TakesBackKey()) Close(); }
#include "scenes/tutorial/help_pages.hpp"

class HelpOverlay {
 public:
  explicit HelpOverlay(const Link<Node>& object) : object_(object) {}

  void Wire(Component& screen, Button& open, Button& close) {
    open.clicked.SubscribeFirst(1, &screen, [this] { Set(true); });
    close.clicked.SubscribeFirst(1, &screen, [this] { Set(false); });
  }
  void Set(bool on) {
    if (auto* pages = Pages()) on ? pages->SetButtonFirstBlink() : pages->ResetPages();
    object_->SetActive(on_ = on);
  }
  bool TakesBackKey() {
    if (!on_) return false;
    if (auto* pages = Pages(); !pages || pages->IsLastPage()) Set(false);
    return true;
  }

 private:
  TutorialPagesController* Pages() const { return object_->GetInChildren<TutorialPagesController>(Hidden::Include); }
  const Link<Node>& object_;
  bool on_ = false;
};
