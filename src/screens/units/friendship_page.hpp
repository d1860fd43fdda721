#pragma once
// What the panels of the friendship popup share: the friend, and the tab that is open.
#include "engine/event.hpp"
#include "model/popups/units.hpp"
#include "screens/units/page_content.hpp"
#include "ui/text/zw_tmpro.hpp"

using FriendshipTab = Defines::PopupUnitFriendShip_EFRIENDSHIP_UI_TYPE;

struct FriendSelection {
  Value<int> unit = -1;
  Value<FriendshipTab> state;
};

class FriendshipPage : public Component {
 public:
  void Init(FriendSelection& screen) {
    screen_ = &screen;
    Wire();
    screen.unit.Watch(this, [this](int) { UpdateUI(); });
    screen.state.Changed().Subscribe(this, [this](FriendshipTab) { UpdateUI(); });
  }
  void UpdateUI() {
    if (node().Active() && screen_->unit > 0) ShowContent(node(), Draw(screen_->unit));
  }

 protected:
  virtual void Wire() = 0;  // once
  virtual bool Draw(int unitID) = 0;  // whether there is anything to show
  FriendSelection* screen_ = nullptr;
};

// What a level of friendship gives: "Attack + 5". Empty when it gives nothing.
std::string FriendshipStatLine(int unitID, int level);

// A level in a list, with what it gives; bright once it is reached.
class FriendShipStat final : public Component {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, levelText{this, "levelText"}, pointText{this, "pointText"};
  Link<Node> curLevelObj{this, "curLevelObj"}, completObj{this, "completObj"};
  void Init(const FriendshipLevelScript& level, const UnitData& unit);
};
