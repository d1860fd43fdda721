#pragma once
// The unit that wears the equipment: its strength, its slots, and the list to choose another.
#include "screens/equipment/selection.hpp"
#include "ui/items/equip_item_ui.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

// One slot of the chosen unit. A tap chooses what lies in it.
class EquipItemSlotUI final : public Component {
 public:
  Link<EquipItemUI> equipItemUI{this, "equipItemUI"};
  Link<ZWTMPro> slotText{this, "slotText"};                  // what belongs there, while it is empty
  Link<Node> selectObj{this, "selectObj"}, lockObj{this, "lockObj"};  // the slot of artifacts opens late
  Defines::ItemEquipType slotType{};
  std::int64_t SelectUID = 0;                                // 0: empty

  void Init(Defines::ItemEquipType slot, EquipSelection& screen);
  void Init(Defines::ItemEquipType slot, std::int64_t itemUID);  // on its own, as in a stored set

 private:
  void UpdateUI();
  EquipSelection* screen_ = nullptr;
};

class EquipUnitStatUI final : public Component {
 public:
  Link<ResourceIconUI> profile{this, "profile"};
  Link<ZWTMPro> nameText{this, "nameText"}, rarityText{this, "rarityText"}, battlePowerText{this, "battlePowerText"};
  Link<ZWTMPro> atkText{this, "atkText"}, defText{this, "defText"}, hpText{this, "hpText"};
  Link<Image> elementIcon{this, "elementIcon"}, regionTypeIcon{this, "regionTypeIcon"};
  Link<Image> transcendObj{this, "transcendObj"};
  Link<EquipItemSlotUI> slotOrigin{this, "slotOrigin"};      // copied for each slot
  Link<Button> equipPresetBtn{this, "equipPresetBtn"}, filterButton{this, "filterButton"};
  Link<UnitInfoScrollView> unitScrollView{this, "unitScrollView"};

  Event<std::int64_t> OnSelectEquipItem;
  void Init(EquipSelection& screen);

 private:
  void UpdateUI(const Ref<UnitData>& unit);
  void FillList();
  EquipSelection* screen_ = nullptr;
  Copies<EquipItemSlotUI> slots_{slotOrigin};
  AwakenMarks marks_{transcendObj};
  int shown_ = 0, listedFor_ = 0;                            // the unit, and for whom the list was filled
};
