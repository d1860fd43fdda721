#pragma once
// A battle effect in words: its icon, what it is called, and what it does for how long. Hidden while no text tells.
//
//   line->Init(Define::EBUFF_TYPE::ATK_UP_FIXED, 5, 15, 100);
#include "state/units/effect_texts.hpp"
#include "ui/text/zw_tmpro.hpp"

class UnitBuffDesc final : public Component {
 public:
  Link<ZWTMPro> buffName{this, "buffName"}, buffText{this, "buffText"};
  Link<Image> buffImage{this, "buffImage"};  // passive effects and those of units have none

  template <class Effect>  // of any enumeration that GetUtilType knows
  void Init(Effect type, float duration, float value, int ratio);
};
