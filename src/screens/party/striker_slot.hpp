#pragma once
// A place for one more unit beside the editor's board. Its owner says who stands there.
#include "screens/party/party_editor.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/awaken_marks.hpp"

class PartyStrikerUI final : public Component {
 public:
  Link<Node> addObj{this, "addObj"}, swapBtn{this, "swapBtn"};  // what a touch would do with the chosen unit
  Link<Button> removeBtn{this, "removeBtn"};
  Link<Image> elementIcon{this, "elementIcon"}, regionIcon{this, "regionIcon"}, profile{this, "profile"};
  Link<ZWTMPro> levelText{this, "levelText"}, battlePowerText{this, "battlePowerText"};
  Link<Image> transcendObj{this, "transcendObj"};  // copied for each awakening
  Ref<UnitData> unitData;

  void Init(IPopupPartyManage& editor);
  void UpdateUI();

 private:
  int Here() const { return unitData ? unitData->UnitID : 0; }
  void ShowMarks(int chosen);
  AwakenMarks marks_{transcendObj};
};
