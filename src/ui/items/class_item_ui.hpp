#pragma once
// What the god water has made of one kind of equipment: its level, and a mark for each grade.
#include "state/icons.hpp"
#include "ui/lists/copies.hpp"
#include "ui/text/zw_tmpro.hpp"

class ClassItemUI final : public Component {
 public:
  Link<ZWTMPro> levelText{this, "levelText"};
  Link<Image> transcendObj{this, "transcendObj"};
  void Init(const Ref<GodWaterData>& water, Defines::ItemEquipType slot);

 private:
  Copies<Image> marks_{transcendObj};
};
