/*
 * Declares the tab row, whose toggles feed one observable value, currentTabRarity; it starts at
 * None, so before a tab is chosen the whole list applies.
 */
#pragma once
// A row of tabs that choose a rarity. None: all.
#include "engine/event.hpp"
#include "engine/ui/controls.hpp"

class RarityTabs final : public Component {
 public:
  Link<Toggle> allToggle{this, "allToggle"}, AncientToggle{this, "AncientToggle", Optional},
      LegendToggle{this, "LegendToggle"}, HeroToggle{this, "HeroToggle"}, RareToggle{this, "RareToggle"},
      HigherToggle{this, "HigherToggle"}, NormalToggle{this, "NormalToggle"};
  Value<Defines::ItemRarity> currentTabRarity = Defines::ItemRarity::None;

 private:
  void Start() override;
};
