/*
 * Subscribes to every toggle that is linked and passes the rarity of the one switched on to
 * currentTabRarity.
 */
#include "ui/widgets/rarity_tabs.hpp"

using enum Defines::ItemRarity;

void RarityTabs::Start() {
  for (auto [toggle, rarity] : {std::pair(&allToggle, None),
                                {&AncientToggle, Ancient},
                                {&LegendToggle, Legend},
                                {&HeroToggle, Hero},
                                {&RareToggle, Rare},
                                {&HigherToggle, Higher},
                                {&NormalToggle, Normal}})
    if (*toggle)
      (*toggle)->isOn.Changed().Subscribe(this, [this, rarity](bool on) {
        // Choosing another tab also reports the old one going off, which must not change the
        // value.
        if (on) currentTabRarity.Set(rarity);
      });
}

static const Registered<RarityTabs> registered("RarityTabs");
