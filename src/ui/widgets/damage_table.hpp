#pragma once
// Who of a party has dealt how much, the strongest first.
#include "state/damage_log.hpp"
#include "ui/lists/copies.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"
#include "ui/widgets/score_animation.hpp"

class DamageUnitInfoUI final : public Component {
 public:
  Link<ResourceIconUI> profileIcon{this, "profileIcon"};
  Link<ZWTMPro> nameText{this, "nameText"}, damagePerText{this, "damagePerText"};
  Link<ScoreAnimationUI> damageText{this, "damageText"};
  Link<Image> attackPerGague{this, "attackPerGague"};
  Link<Node> back{this, "back"};                             // of every second row

  void Init(int unitID, std::int64_t damage);
  void Show(std::int64_t damage, std::int64_t best, std::int64_t sum);
};

class DamageTable final : public Component {
 public:
  Link<DamageUnitInfoUI> origin{this, "origin"};
  Setting<Color> topColor{this, "topColor", Color{1, 1, 1, 1}};  // of the best one's name

  void Show(std::vector<DamageLog> units);   // again and again while they fight: they count up and overtake each other

 private:
  Copies<DamageUnitInfoUI> copies_{origin};
  std::map<int, Handle<DamageUnitInfoUI>> rows_;             // by unit
};
