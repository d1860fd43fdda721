#pragma once
// One ignition weapon: what it can do and who wears it, and the two ways in which it grows.
#include "screens/equipment/ignition_units.hpp"
#include "screens/equipment/selection.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/tab_mark.hpp"

class IgnitionInfoUI final : public Component {
 public:
  Link<Node> infoObj{this, "infoObj"}, emptyIgnitionObj{this, "emptyIgnitionObj"};
  Link<Image> ignitionImage{this, "ignitionImage"}, ignitionBackInImage{this, "ignitionBackInImage"},
      ignitionBackOutImage{this, "ignitionBackOutImage"};
  Link<UIOpenAni> ignitionImageAni{this, "ignitionImageAni", Optional};
  Link<ZWTMPro> rarityText{this, "rarityText"}, nameTextNoEnchance{this, "nameTextNoEnchance"},
      nameTextEnchance{this, "nameTextEnchance"};
  Link<Image> starOrigin{this, "starOrigin"};  // copied for each awakening
  Link<ZWTMPro> ignitionPieceText{this, "ignitionPieceText"};
  Link<Image> limitIcon{this, "limitIcon"};  // whom it serves
  Link<ZWTMPro> limitText{this, "limitText"};
  Link<Toggle> infoToggle{this, "infoToggle"}, enhanceToggle{this, "enhanceToggle"}, awakeToggle{this, "awakeToggle"};
  Link<IgnitionDescInfoUI> descUI{this, "descUI"};
  Link<Node> enhanceUI{this, "enhanceUI"}, awakeUI{this, "awakeUI"};  // growth panels

  void Init(EquipSelection& screen);  // its mode is the tab: DEFAULT, ENHANCE, AWAKE
  void Show(const Ref<ItemInfoScript>& weapon);
  void UpdateUI();  // the same one, as it is now

 private:
  void ShowTab();
  void ShowName(const Ref<ItemData>& held);
  std::array<std::pair<EquipMode, Toggle*>, 3> Tabs() const;
  EquipSelection* screen_ = nullptr;
  Ref<ItemInfoScript> weapon_;
  Copies<Image> stars_{starOrigin};
  TabMark tabMark_;
};
