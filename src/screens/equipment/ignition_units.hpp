#pragma once
// Who wears an ignition weapon: one unit chosen from the list, or all whom it serves.
#include "core/request_guard.hpp"
#include "ui/items/equip_item_ui.hpp"
#include "ui/items/stat_lines.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

class IgnitionUnitListUI final : public Component {
 public:
  Link<ResourceIconUI> profile{this, "profile"};
  Link<ZWTMPro> nameText{this, "nameText"}, rarityText{this, "rarityText"}, battlePowerText{this, "battlePowerText"};
  Link<Image> classIcon{this, "classIcon"}, regionIcon{this, "regionIcon"};
  Link<Node> ignitionEquipObj{this, "ignitionEquipObj"};
  Link<EquipItemUI> ignitionItemUI{this, "ignitionItemUI"};  // what he wears
  Link<Button> ignitionEquipBtn{this, "ignitionEquipBtn"}, ignitionUnEquipBtn{this, "ignitionUnEquipBtn"},
      ignitionCancelBtn{this, "ignitionCancelBtn"};
  Link<UnitInfoScrollView> unitScrollView{this, "unitScrollView"};

  void Init(const Ref<ItemInfoScript>& weapon);         // what the button puts on; the chosen unit stays
  void SetActiveUnitListUI(bool open, int unitID = 0);  // 0: whoever was chosen last, or the first
  void SelectUnit(int unitID);                          // one that the player has
  void SelectOnlyWearer();                              // if the weapon serves one unit alone
  void UpdateUI();

 private:
  void Start() override;
  Task<> Wear(std::int64_t itemUID);
  int Unit() const { return unitScrollView->selectUnit; }
  Ref<ItemInfoScript> weapon_;
  RequestGuard asked_{ignitionEquipBtn, ignitionUnEquipBtn};
};

// What a weapon can do, and the buttons that put it on.
class IgnitionDescInfoUI final : public Component {
 public:
  Link<BaseStatDesc> baseStatUI{this, "baseStatUI"};
  Link<ZWTMPro> effectDescText{this, "effectDescText"};
  Link<IgnitionAwakeStatDescUI> awakeOrigin{this, "awakeOrigin"};  // copied for each option
  Link<Node> ignitionGuideObj1{this, "ignitionGuideObj1"};         // how legendary ones grow
  Link<Button> ignitionEquipBtn{this, "ignitionEquipBtn"}, ignitionEquipAllBtn{this, "ignitionEquipAllBtn"},
      ignitionUnequipAllBtn{this, "ignitionUnequipAllBtn"};
  Link<IgnitionUnitListUI> unitListUI{this, "unitListUI"};

  void Init(const Ref<ItemInfoScript>& weapon);
  void UpdateButton();

 private:
  void Start() override;
  Task<> PutOnAll();
  Task<> TakeOffAll();
  Task<bool> Agrees(int question);
  Ref<ItemData> Held() const;
  Ref<ItemInfoScript> weapon_;
  Copies<IgnitionAwakeStatDescUI> options_{awakeOrigin};
  RequestGuard asked_{ignitionEquipAllBtn, ignitionUnequipAllBtn};
};
