#pragma once
// A relic: its name, its own stat, and the one of its set. It is a member of the component that shows it.
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

class RelicCard {
 public:
  explicit RelicCard(Component* owner) : owner_(owner) {}

 private:
  Component* owner_;

 public:
  Link<ZWTMPro> relicName{owner_, "relicName"}, statTypeText{owner_, "statTypeText"};
  Link<ZWTMPro> passiveText{owner_, "passiveText", Optional};  // what a skill does that stands in a stat's place
  Link<RelicIcon> relicIcon{owner_, "relicIcon"};
  Link<ZWTMPro> setNameText{owner_, "setNameText"};
  Link<ZWTMPro> setStatNameText{owner_, "setStatNameText"}, setStatValueText{owner_, "setStatValueText"};
  void Show(std::int64_t relic);

 private:
  void ShowStat(std::int64_t relic);
  void ShowSet(const ItemInfoScript& row);
};
