#pragma once
// All stats of one piece of equipment: the main one with what enhancing it added, the options that awakening
// raises, the bonuses of its set and its forged stats.
#include "engine/ui/scroll.hpp"
#include "ui/items/option_stats.hpp"
#include "ui/items/set_bonuses.hpp"

class StatDescBasicUI final : public Component {
 public:
  Link<ZWTMPro> stat1TitleText{this, "stat1TitleText"}, stat1ValueText{this, "stat1ValueText"};
  Link<ZWTMPro> stat1OffsetText{this, "stat1OffsetText"};  // what enhancing it added
  Link<Node> stat1OffsetObj{this, "stat1OffsetObj"};
  Link<Node> ignitionObj{this, "ignitionObj"};  // what an ignition weapon can do from the start
  Link<Image> ignitionBackObj{this, "ignitionBackObj"};
  Link<ZWTMPro> ignitionStatText{this, "ignitionStatText"};
  Link<Node> awakeTitle{this, "awakeTitle"};
  Link<AwakeStatDescUI> awakeOrigin{this, "awakeOrigin"};
  Link<IgnitionAwakeStatDescUI> ignitionAwakeOrigin{this, "ignitionAwakeOrigin"};
  Link<Node> setOptionTitle{this, "setOptionTitle"};
  Link<ZWTMPro> setOptionText{this, "setOptionText"};
  Link<SetStatDescUI> setOptionOrigin{this, "setOptionOrigin"};
  Link<ScrollView> scrollrect{this, "scrollrect"};
  Link<EquipItemForgeOptionUI> forgeOptionUI{this, "forgeOptionUI"};

  // The unit is the one that options for a single unit would serve; 0: the one that the item was set for. What the
  // wearer has of the item's set makes the bonus stand out that he gets.
  void Init(const ItemData& equipItem, int selectUnit, const Ref<UnitData>& wearer = nullptr);

 private:
  bool ShowMainStat(const ItemData& item);
  bool ShowBasePassive(const ItemData& item);
  int ShowOptions(const ItemData& item, const ItemInfoScript& row, int selectUnit, int index);
  int ShowIgnitionOptions(const ItemData& item, int index);

  Copies<AwakeStatDescUI> options_{awakeOrigin};
  Copies<IgnitionAwakeStatDescUI> ignitionOptions_{ignitionAwakeOrigin};
  SetBonuses setOptions_{setOptionText, setOptionOrigin};
};
