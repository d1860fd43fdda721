#pragma once
// A stat, and what the next step of growth makes of it.
#include "ui/text/zw_tmpro.hpp"

class StatUpDescUI final : public Component {
 public:
  Link<ZWTMPro> stat1TitleText{this, "stat1TitleText"}, stat1ValueText{this, "stat1ValueText"},
      stat1OffsetText{this, "stat1OffsetText"};
  Link<Node> stat1OffsetObj{this, "stat1OffsetObj"};  // the arrow to it

  void InitUnitAwake(const UnitData& unit, int awake, Defines::EStatType stat);
  void InitUnitRevolution(const UnitData& unit, Defines::EStatType stat);

 private:
  void Show(Defines::EStatType stat, std::int64_t value, std::int64_t next);
};
