#pragma once
// Lines of a pet's stats.
#include "ui/items/stat_lines.hpp"

// One that the pet has from some rarity on. The socket of a jewel names what it holds.
class PetStatDescUI final : public BaseStatDesc {
 public:
  Link<Image> rarityImage{this, "rarityImage"};
  Link<Node> lockObj{this, "lockObj"};
  Setting<Color> statTypeColor{this, "statTypeColor"}, statValueColor{this, "statValueColor"};
  Setting<Color> boostStatValueColor{this, "boostStatValueColor"}, diactiveColor{this, "diactiveColor"};
  void Init(const PetStatScript& stat, Defines::ItemRarity petRarity, std::int64_t petUID, bool isBoost);
};

// One that comes with a level of affection.
class PetAffectionStat final : public Component {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, valueText{this, "valueText"}, levelText{this, "levelText"};
  Link<Node> lockObj{this, "lockObj"};
  void Init(const PetaffectionStatScript& stat, int petLevel);
};
