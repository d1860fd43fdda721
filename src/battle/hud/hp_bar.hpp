#pragma once
// The bar that floats over a unit: hit points, shields, level and rank.
#include "battle/hud.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/graphic.hpp"
#include "engine/ui/label.hpp"

class IngameHpbarUI final : public IIngameHpbarUI {
 public:
  Setting<Color> myTeamColor{this, "myTeamColor"}, enemyColor{this, "enemyColor"};
  Link<Node> hpBarObj{this, "hpBarObj"}, hpIgnoreHealShieldObj{this, "hpIgnoreHealShieldObj"};
  Link<Node> bossObj{this, "bossObj"}, eliteObj{this, "eliteObj"}, shieldObj{this, "shieldObj"}, crown{this, "crown"};
  Link<Image> hpBarColor{this, "hpBarColor"}, hpShield{this, "hpShield"}, elementTypeImg{this, "elementTypeImg"};
  Link<Label> shildCountText{this, "shildCountText"}, levelText{this, "levelText"};
  Links<Image> shildCache{this, "shildCache"};         // the segments of the elemental shield
  Setting<float> maxSize{this, "maxSize", 80};         // of all of them

  void Init(UnitLogic& unit, int monsterGrade) override;
  void OffHpBar() override;

 private:
  void Start() override;
  void Update() override;
  void ShowRegion();
  void ShowShield();
  UnitRef target;
  int prevLevel = -1;
  std::pair<std::int64_t, std::int64_t> prevShield;    // of the elemental shield: what it is, and what is left
};
