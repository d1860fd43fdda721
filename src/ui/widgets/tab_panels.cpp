/*
 * Shows one panel at a time, following the toggles: each that goes on hides the other panels,
 * shows its own and then draws it.
 */
#include "ui/widgets/tab_panels.hpp"

void TabPanels::Set(Component* owner, std::vector<Tab> tabs) {
  tabs_ = std::move(tabs);
  for (int tab = 0; auto& one : tabs_) {
    one.panel->SetActive(false);
    one.toggle->isOn.Changed().Subscribe(owner, [this, tab](bool on) { if (on) Show(tab); });
    ++tab;
  }
}
void TabPanels::Choose(int tab) {
  if (tab < 0 || tab >= int(tabs_.size())) return;
  auto& toggle = *tabs_[std::size_t(tab)].toggle;
  // A toggle that is on already would report no change, so the panel is drawn directly; otherwise
  // switching it on leads to Show.
  if (toggle.isOn.Get()) Show(tab);
  else toggle.isOn = true;
}
void TabPanels::Show(int shown) {
  for (int tab = 0; auto& one : tabs_) one.panel->SetActive(tab++ == shown);
  tabs_[std::size_t(shown)].draw();          // which may find that there is nothing to show
}
