#pragma once
// One source of an item, and the way there.
#include "engine/ui/controls.hpp"
#include "engine/ui/layout.hpp"
#include "ui/text/zw_tmpro.hpp"

class ItemFarmingUI final : public Component {
 public:
  Link<ZWTMPro> name{this, "name"};
  Link<Button> moveBtn{this, "moveBtn"};
  std::function<void()> actionContainor;  // runs when the workshop that it led to closes
  void Init(const Ref<ItemDropInfo>& source, bool activeBtn);

 private:
  void Move();
  bool Go();  // false: it stays here
  Ref<ItemDropInfo> info_;
};
