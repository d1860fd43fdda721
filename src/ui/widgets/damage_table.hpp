#pragma once
// Who of a party has dealt how much, the strongest first.
#include "state/damage_log.hpp"
#include "ui/lists/copies.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

class DamageUnitInfoUI final : public Component {
 public:
  Link<ResourceIconUI> profileIcon{this, "profileIcon"};
  Link<ZWTMPro> nameText{this, "nameText"}, damageText{this, "damageText"}, damagePerText{this, "damagePerText"};
  Link<Image> attackPerGague{this, "attackPerGague"};

  void Show(int unitID, std::int64_t damage, std::int64_t best, std::int64_t sum);

 private:
  int unitID_ = 0;
};

class DamageTable final : public Component {
 public:
  Link<DamageUnitInfoUI> origin{this, "origin"};

  void Show(std::vector<DamageLog> units);   // again and again while they fight

 private:
  Copies<DamageUnitInfoUI> copies_{origin};
  std::vector<Handle<DamageUnitInfoUI>> rows_;
};
