#pragma once
// A line of a stat sheet with what a buff adds to the stat, or takes from it.
#include "ui/text/zw_tmpro.hpp"

class UnitDetailBuffStatUI final : public Component {
 public:
  Link<ZWTMPro> stat1TitleText{this, "stat1TitleText"}, stat1ValueText{this, "stat1ValueText"},
      stat1BuffValueText{this, "stat1BuffValueText"};
  Link<Image> back{this, "back"};  // behind every second line

  // A buff of a percentage is in whole per cents.
  void Init(Defines::EStatType stat, std::int64_t value, int index, std::int64_t buff);
};
