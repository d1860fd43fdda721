#pragma once
// Stat sheets of one piece of equipment.
#include "engine/ui/scroll.hpp"
#include "ui/items/set_bonuses.hpp"

// An option that an ignition weapon gets, and how far it must be enhanced for it.
class IgnitionTranscendLine final : public Component {
 public:
  Link<ZWTMPro> ignitionTranscendCount{this, "ignitionTranscendCount"};
  Link<ZWTMPro> ignitionTrascendDesc{this, "ignitionTrascendDesc"};
  void Init(const IgnitionWeaponTranscendScript& option, const ItemData& weapon);
};

// Main stats, options, the bonuses of its set, and what an ignition weapon can.
class EquipItemStatInfoUI final : public Component {
 public:
  Link<ScrollView> rect{this, "rect"};
  Link<BaseStatDesc> baseStatObj{this, "baseStatObj"};         // copied for each, as the next
  Link<AwakeStatDescUI> optionStatObj{this, "optionStatObj"};
  Link<Node> optionStatLineObj{this, "optionStatLineObj"}, setStatLineObj{this, "setStatLineObj"};  // headings
  Link<ZWTMPro> setNameText{this, "setNameText"}, setStatCount{this, "setStatCount"};
  Link<SetStatDescUI> setStatObj{this, "setStatObj"};
  Link<Node> ignitionObj{this, "ignitionObj"};
  Link<ZWTMPro> ignitionActiveDesc{this, "ignitionActiveDesc"}, ignitionPassiveDesc{this, "ignitionPassiveDesc"};
  // Copied for each level that opens something.
  Link<IgnitionTranscendLine> ignitionTrascendObj{this, "ignitionTrascendObj"};

  void Init(const ItemData& item, int piecesWorn);           // of its set

 private:
  void ShowIgnition(const ItemData& item);
  Copies<BaseStatDesc> base_{baseStatObj};
  Copies<AwakeStatDescUI> options_{optionStatObj};
  SetBonuses bonuses_{setNameText, setStatObj};
  Copies<IgnitionTranscendLine> transcend_{ignitionTrascendObj};
};

// A short sheet for ignition weapons: the main stats, the skills, and each option with its condition.
class IgnitionWeaponTranscendStatUI final : public Component {
 public:
  Link<BaseStatDesc> baseStatObj{this, "baseStatObj"};
  Link<Node> ignitionActiveLine{this, "ignitionActiveLine"}, ignitionPassiveLine{this, "ignitionPassiveLine"},
      ignitionTranscendLine{this, "ignitionTranscendLine"};  // headings
  Link<ZWTMPro> ignitionActiveDesc{this, "ignitionActiveDesc"}, ignitionPassiveDesc{this, "ignitionPassiveDesc"};
  Link<IgnitionTranscendLine> ignitionTrascendObj{this, "ignitionTrascendObj"};

  void Init(const ItemData& item);

 private:
  Copies<BaseStatDesc> base_{baseStatObj};
  Copies<IgnitionTranscendLine> options_{ignitionTrascendObj};
};
