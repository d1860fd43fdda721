#pragma once
// Lines of an item's stats: the name of each and its value, or the words of a skill that comes with it.
#include "state/icons.hpp"
#include "ui/lists/copies.hpp"
#include "ui/text/zw_tmpro.hpp"

class BaseStatDesc : public Component {
 public:
  Link<ZWTMPro> stat1TitleText{this, "stat1TitleText"}, stat1ValueText{this, "stat1ValueText"};
  void Init(Defines::EStatType stat, std::int64_t value, int unitID = 0);  // -1: for one unit, still to be chosen
  void SetColor(Color color) { stat1TitleText->SetColor(color), stat1ValueText->SetColor(color); }
};

// Every second line of a list has a background. Lines are counted from 1; others keep theirs.
void ShowStripe(const Link<Image>& back, int index);
// What an ignition weapon of that awakening can do from the start; empty for one that can't.
std::string BasePassiveText(std::int64_t weapon, int awake);
std::string PassiveSkillText(std::int64_t skillID, int level, std::string_view color = {});

// An option that awakening raises, and by how much it did.
class AwakeStatDescUI final : public BaseStatDesc {
 public:
  Link<ZWTMPro> stat1OffsetText{this, "stat1OffsetText"};
  Link<Image> back{this, "back"};
  struct Option {
    Defines::EStatType stat;
    std::int64_t value, first;  // now, and without awakening
    int awake, unitID;
  };
  void Init(const Option& option, int index);
  // Shows a stat, and what it becomes.
  void InitNext(Defines::EStatType stat, std::int64_t value, std::int64_t next, int awake, int unitID);
};

// An option of an ignition weapon, with a star for each awakening that it takes to open it.
class IgnitionAwakeStatDescUI final : public BaseStatDesc {
 public:
  Link<ZWTMPro> passiveText{this, "passiveText"};
  Link<Node> awake0Obj{this, "awake0Obj"};  // in place of stars: the weapon has it from the start
  Link<Image> transcendObj{this, "transcendObj"};
  Link<Image> back{this, "back"};
  Setting<Color> awakeActiveColor{this, "awakeActiveColor"}, passiveActiveColor{this, "passiveActiveColor"};
  Setting<Color> diactiveColor{this, "diactiveColor"};
  void Init(const EquipIgnitionSubStatScript& option, std::int64_t value, int awake, int index);

 private:
  Copies<Image> transcendList_{transcendObj};
};

// What wearing so many pieces of a set gives.
class SetStatDescUI final : public BaseStatDesc {
 public:
  Link<ZWTMPro> setIndexValueText{this, "setIndexValueText"};
  Link<ZWTMPro> passiveText{this, "passiveText"};
  Link<Image> back{this, "back"};
  Link<ZWTMPro> increaseValueText{this, "increaseValueText", Optional};  // what a better set would add
  Setting<Color> activeColor{this, "activeColor"}, diactiveColor{this, "diactiveColor"};
  void Init(const EquipSetStatScript& bonus, int index);
  void ShowReached(bool reached);
  void ShowIncrease(std::int64_t increase);                  // 0: none

 private:
  Defines::EStatType stat_{};
};
