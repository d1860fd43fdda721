#pragma once
// An entry of a package list in the shop: bought completely, selected, or neither.
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

template <class T>
class BasePackageShopItem : public Component {
 public:
  Link<ResourceIconUI> rewardIcon{this, "rewardIcon"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"};
  Link<Node> completeObj{this, "completeObj"}, selectObj{this, "selectObj"};

  virtual void Init(const T& info) = 0;
  void SetComplete() { Mark(true, false); }
  void SetSelect() { Mark(false, true); }
  void DeSelect() { Mark(false, false); }

 private:
  void Mark(bool complete, bool selected) {
    selectObj->SetActive(selected);
    completeObj->SetActive(complete);
  }
};
