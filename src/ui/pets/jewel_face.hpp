#pragma once
// What one of the player's pet jewels gives, and to whom. It is a part of a cell's or tooltip's class.
#include "state/icons.hpp"
#include "ui/text/zw_tmpro.hpp"

class JewelFace {
 public:
  explicit JewelFace(Component* owner) : owner_(owner) {}

 private:
  Component* owner_;

 public:
  Link<ZWTMPro> statTxt{owner_, "statTxt"};
  Link<Image> regionImage{owner_, "regionImage"}, classImage{owner_, "classImage"}, unitImage{owner_, "unitImage"};
  Link<Node> unitIconObj{owner_, "unitIconObj"};
  void Show(const ItemData& jewel);
};
