#pragma once
// A list of stats, each below a title that unfolds it. Its owner decides what a click does.
#include "engine/ui/controls.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"

class FriendShipZubScrollViewItem final : public BaseScrollViewItem<std::pair<int, int>> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, statText{this, "statText"};
  Link<Node> statObj{this, "statObj"}, arrow{this, "arrow"};
  std::pair<int, int> info;

  void Init(const std::pair<int, int>& value, int) override;
  void ToggleOnOff();
};

class FriendShipZubScrollView final : public BaseScrollView<FriendShipZubScrollViewItem, std::pair<int, int>> {
  void InitFirstItem(FriendShipZubScrollViewItem& item) override;
};
