#pragma once
// What the chosen thing is, and what can be done with it at once: wear it, lock it, open it.
#include "core/request_guard.hpp"
#include "screens/equipment/selection.hpp"
#include "ui/items/equipment_panel.hpp"

class EquipItemInfoUI final : public Component {
 public:
  EquipmentPanel panel{this};
  // The state of the chosen item, or the word that none is chosen
  Link<Node> stateBar{this, "stateBar"}, itemSelectNotice{this, "itemSelectNotice"};
  Link<ZWTMPro> typeText{this, "typeText"};                  // the slot that it is worn in
  Link<ZWTMPro> countableItemDesc{this, "countableItemDesc"};  // of things that nobody wears
  Link<EquipItemForgeOptionUI> forgeOptionUI{this, "forgeOptionUI"};
  Link<EquipItemArtifactOptionUI> artifactOptionUI{this, "artifactOptionUI"};
  Link<Button> equipBtn{this, "equipBtn"}, unEquipBtn{this, "unEquipBtn"}, equipAllBtn{this, "equipAllBtn"},
      unEquipAllBtn{this, "unEquipAllBtn"};
  Link<Button> compareBtn{this, "compareBtn"}, lockedBtn{this, "lockedBtn"}, unlockedBtn{this, "unlockedBtn"};
  Link<Button> selectUnitBtn{this, "selectUnitBtn"};         // the unit that a bound stat will serve
  Link<Button> infoBtn{this, "infoBtn"};                     // what a legendary piece is good for
  Link<Button> boxItemOpenBtn{this, "boxItemOpenBtn"}, boxItemRewardListBtn{this, "boxItemRewardListBtn"};
  Link<ZWTMPro> openLevel{this, "openLevel"};                // from which a box can be opened
  Link<Button> artifactAwakeBtn{this, "artifactAwakeBtn"}, artifactOptionKeepBtn{this, "artifactOptionKeepBtn"};
  Link<Button> artifactOptionChangeBtn{this, "artifactOptionChangeBtn"},
      artifactOptionGradeUpBtn{this, "artifactOptionGradeUpBtn"};
  // An artifact's possible stats, and who wears it
  Link<Button> artifactInfoBtn{this, "artifactInfoBtn"}, artifactUnitBtn{this, "artifactUnitBtn"};
  Link<Image> artifactImage{this, "artifactImage"};

  Event<> Worn;                                              // some unit wears something else now
  void Init(EquipSelection& screen);

 private:
  void Start() override;
  void WireWearing();
  void WireBoxes();
  void WireArtifacts();
  void UpdateUI();
  void ShowButtons();
  void ShowBox();
  void ShowArtifact();
  Task<> Wear(std::int64_t itemUID);
  Task<> Equip();
  Task<> TakeOffAll();
  Task<> ToggleLock();
  void OpenBox();

  const Ref<ItemData>& Item() const { return screen_->currentItem.Get(); }
  const Ref<UnitData>& Unit() const { return screen_->currentUnit.Get(); }
  EquipSelection* screen_ = nullptr;
  RequestGuard asked_{equipBtn, unEquipBtn, equipAllBtn, unEquipAllBtn}, lock_{lockedBtn, unlockedBtn};
};
