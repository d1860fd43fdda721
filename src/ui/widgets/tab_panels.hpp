#pragma once
// Tabs of a screen, each with a panel that is drawn when its tab is chosen.
// For panels that stand in the layout; where the tabs share one view, take FollowChoice or FollowTabs (tab_choice.hpp).
//
//   tabs_.Set(this, {{weekTab.get(), weekPanel.get(), [this] { DrawWeek(); }}, ...});
//   tabs_.Choose(0);
#include "engine/ui/controls.hpp"

class TabPanels {
 public:
  struct Tab { Toggle* toggle; Node* panel; std::function<void()> draw = [] {}; };
  void Set(Component* owner, std::vector<Tab> tabs);
  void Choose(int tab);                      // draws it anew when it is chosen already

 private:
  void Show(int tab);
  std::vector<Tab> tabs_;
};
