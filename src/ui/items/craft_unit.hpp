#pragma once
// The unit that a thing is made for, or bound to.
#include "ui/widgets/item_icon.hpp"

class CraftUnitStatSelectUI final : public Component {
 public:
  Link<ResourceIconUI> profile{this, "profile"};
  Link<Node> none{this, "none"};                             // it is still to be chosen
  int unitID = -1;
  void Init(int unit);
};

// The stat of an item that serves one region only; none for most
struct RegionStat {
  Defines::UnitRegionType region{};
  Defines::EStatType stat{};
  std::int64_t value = 0;
};
RegionStat RegionStatOf(const ItemData& item);
// As the player's own unit has it, where the catalogue leaves it open.
Defines::UnitRegionType RegionOfUnit(int unitID);
