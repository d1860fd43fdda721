#pragma once
// A friend on a board of friends: he is the larger the higher his grade, and a line joins him to the board's middle.
//
//   icon->OnSelectUnit = [this](int unitID) { Show(unitID); };
//   icon->Init(line, unitID);
#include "ui/text/zw_tmpro.hpp"

class UnitFriendShipIconUI final : public Component {
 public:
  Link<Image> icon{this, "icon"}, outGauge{this, "outGauge"}, inGauge{this, "inGauge"};
  Link<ZWTMPro> friendshipLevelText{this, "friendshipLevelText"};
  Link<RectTransform> levelTextRect{this, "levelTextRect"}, collaboRect{this, "collaboRect"},
      seasonalRect{this, "seasonalRect"};  // these keep to the icon's edge as it grows
  Link<Node> seasonalObj{this, "seasonalObj"}, collaboObj{this, "collaboObj"};
  Link<Node> alarmObj{this, "alarmObj"};  // a story can be told
  Link<Node> selectObj{this, "selectObj", Optional};
  Links<Node> rects{this, "rects"};  // what grows
  Setting<float> levelTextpositionY{this, "levelTextpositionY", 0}, tagPosionY{this, "tagPosionY", 0};
  Setting<Color> inColors[6]{{this, "InColorGrade1"}, {this, "InColorGrade2"}, {this, "InColorGrade3"},
                             {this, "InColorGrade4"}, {this, "InColorGrade5"}, {this, "InColorGrade6"}};
  Setting<Color> outColors[7]{{this, "OutColorGrade0"}, {this, "OutColorGrade1"}, {this, "OutColorGrade2"},
                              {this, "OutColorGrade3"}, {this, "OutColorGrade4"}, {this, "OutColorGrade5"},
                              {this, "OutColorGrade6"}};
  std::function<void(int unitID)> OnSelectUnit;
  int UnitID = 0, ZubID = 0;  // whose friend he is

  void Init(Image& line, int friendShipID);
  void UpdateUI();
  void SelectUI() {
    if (selectObj) selectObj->SetActive(true);
  }
  void DeSelectUI() {
    if (selectObj) selectObj->SetActive(false);
  }

 private:
  void Awake() override;
  void Update() override { LineInit(); }
  void LineInit();
  void CheckAlarm();
  Handle<Image> line_;
  int friendGrade_ = 0;
};
