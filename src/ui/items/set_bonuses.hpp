#pragma once
// The bonuses of a set of equipment: its name, and a line for each number of pieces that gives one.
//
//   Link<ZWTMPro> setNameText{this, "setNameText"};
//   Link<SetStatDescUI> setStatObj{this, "setStatObj"};         copied for each
//   SetBonuses set_{setNameText, setStatObj};
//   heading->SetActive(set_.Show(row->setID, {.worn = 3}) > 0);
#include "ui/items/stat_lines.hpp"

class SetBonuses {
 public:
  struct Look {
    int worn = -1;  // pieces: the bonus that they reach stands out; -1: all look alike
    int stripe = -1;                                         // the first line's place in a striped list; -1: in none
    bool increase = false;                                   // tells what the set of the next rarity would add
  };
  SetBonuses(const Link<ZWTMPro>& name, const Link<SetStatDescUI>& line) : name_(name), lines_(line) {}
  int Show(int setID, Look look);                            // for how many pieces the last one is; 0: there are none
  static int Worn(const UnitData& unit, int setID);

 private:
  const Link<ZWTMPro>& name_;
  Copies<SetStatDescUI> lines_;
};
