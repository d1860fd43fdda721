#pragma once
// The level of an equipment slot: what lies in it, how far the slot has come, and how far it would come.
#include "ui/items/stat_lines.hpp"

class EquipSlotEnhanceInfoUI final : public Component {
 public:
  Link<ZWTMPro> levelText{this, "levelText"}, expText{this, "expText"};
  Link<BaseStatDesc> statObj{this, "statObj"};               // copied for each stat
  Link<Image> curExpBar{this, "curExpBar"}, nextExpBar{this, "nextExpBar"};
  Link<Node> maxLevelExp{this, "maxLevelExp"};               // there is nothing more to reach

  // Both count from the slot's beginning; the bars show the level that the second one reaches.
  void Init(const ItemData& item, Defines::ItemEquipType slot, std::int64_t currentExp, std::int64_t nextExp);

 private:
  Copies<BaseStatDesc> stats_{statObj};
};
