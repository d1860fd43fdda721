#pragma once
// One of several that toggles offer. It is told at once, once, whether or not its toggle was on before, and then
// whenever the player chooses another; so a screen draws in one place.
// For tabs that draw the same view differently; where each has a panel of its own, take TabPanels.
//
//   FollowChoice<bool>(this, {{storyTab, false}, {fieldTab, true}}, false, [this](bool fields) { Show(fields); });
#include "engine/ui/controls.hpp"

template <class T>
struct TabChoice { Handle<Toggle> tab; T value; };

template <class T>
void FollowChoice(Component* owner, const std::vector<TabChoice<T>>& choices, std::type_identity_t<T> first,
                  std::type_identity_t<std::function<void(T)>> show) {
  for (auto& choice : choices) if (choice.value == first) choice.tab->isOn = true;
  for (auto& choice : choices)
    choice.tab->isOn.Changed().Subscribe(owner, [show, value = choice.value](bool on) { if (on) show(value); });
  show(first);
}

// Where each tab has something else to draw; the first one is seen first:
//
//   FollowTabs(this, {{ranksTab, [this] { DrawRanks(); }}, {rewardsTab, [this] { DrawRewards(); }}});
inline void FollowTabs(Component* owner, std::vector<TabChoice<std::function<void()>>> tabs) {
  tabs.front().tab->isOn = true;
  for (auto& one : tabs)
    one.tab->isOn.Changed().Subscribe(owner, [draw = one.value](bool on) {
      if (on) draw();
    });
  tabs.front().value();
}
