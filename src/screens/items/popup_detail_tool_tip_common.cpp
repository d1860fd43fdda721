// Everything about one piece of equipment.
#include "model/popups/common.hpp"
#include "model/rules/items.hpp"
#include "screens/items/popup_compare_tool_tip.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/equipment/forge.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

class PopupDetailToolTipCommon final : public PopupOf<PBDetailToolTipCommon> {
 public:
  EquipmentPanel panel{this};
  Link<Node> forgeEndLine{this, "forgeEndLine"}, artifactEndLine{this, "artifactEndLine"};
  Link<EquipItemForgeOptionUI> forgeOptionUI{this, "forgeOptionUI"};
  Link<EquipItemArtifactOptionUI> artifactOptionUI{this, "artifactOptionUI"};
  Link<PopupCompareToolTip> compareTooltip{this, "compareTooltip"};
  Link<Node> unitScrollUI{this, "unitScrollUI"};  // the units to compare with
  Link<UnitInfoScrollView> unitScrollView{this, "unitScrollView"};
  Link<Button> unitScrollCloseBtn{this, "unitScrollCloseBtn"};
  Link<Button> compareBtn{this, "compareBtn"};
  Link<Button> fullCloseBtn{this, "fullCloseBtn"};

 private:
  void Start() override {
    panel.host = popupboxType;
    // Both buttons close the popup. They are wired before the early return below, so the popup can
    // be closed even when the item has no row.
    for (auto* button : {&panel.closeBtn, &fullCloseBtn})
      (*button)->clicked.SubscribeFirst(ItemPanel::Window, this, [this] { Close(); });
    // With no itemData, a new item is filled from type, awake and enhance alone, and the second
    // argument of Show tells the two cases apart.
    auto item = arg->itemData ? arg->itemData : New<ItemData>();
    if (!arg->itemData) {
      item->ItemType = arg->itemType;
      item->awake = arg->awake;
      item->enhance = arg->enhance;
    }
    auto row = panel.Show(item, bool(arg->itemData));
    if (!row) return;
    panel.ShowLevelLimit(*row);
    ShowOptions();
    ShowComparison();
  }

  // Goes by arg->itemType, not by the item shown, so an opener that passes itemData has to set
  // itemType as well, as the example below does.
  void ShowOptions() {
    bool forge = DataManager::CheckPossibleForgeItem(arg->itemType),
         artifact = DataManager::CheckPossibleArtifactItem(arg->itemType);
    forgeEndLine->SetActive(forge);
    forgeOptionUI->node().SetActive(forge);
    artifactEndLine->SetActive(artifact);
    artifactOptionUI->node().SetActive(artifact);
    // Comes before the return for forge, since the two checks are independent and an item may pass
    // the artifact one alone.
    if (artifact) artifactOptionUI->Init(arg->itemType, arg->itemUID);
    if (!forge) return;
    // Trade data goes first, then the item; type and UID serve when neither was given.
    if (arg->tradeData) forgeOptionUI->Init(*arg->tradeData);
    else if (arg->itemData) forgeOptionUI->Init(*arg->itemData);
    else forgeOptionUI->Init(arg->itemType, arg->itemUID);
  }

  // With the unit that the tooltip was opened for, or with any that wears something in the same place
  void ShowComparison() {
    if (arg->selectUnitdata) Compare(arg->selectUnitdata);
    auto wearing = List<Ref<UnitData>>::Empty();
    auto slot = ExtendedHelper::GetItemEquipType(arg->itemType);
    // A UID above 0 means that the unit has something in that place. Units without are left out,
    // and if none remain the compare button is hidden.
    for (auto& unit : ZKUserInfo::my.Units)
      if (ExtendedHelper::GetEquipItemUID(*unit, slot) > 0) wearing.push_back(unit);
    compareBtn->node().SetActive(!wearing.empty());
    compareTooltip->subjectEnd.Subscribe(this, [this] { unitScrollView->selectUnit.Set(-1); });
    // wearing is a local, so the handlers copy it to use it after this method has returned. An ID
    // that matches no unit in the list, as -1 is meant to, compares nothing.
    unitScrollView->selectUnit.Changed().Subscribe(this, [=, this](int unitID) {
      for (auto& unit : wearing)
        if (unit->UnitID == unitID) Compare(unit);
    });
    compareBtn->clicked.SubscribeFirst(ItemPanel::Window, this, [=, this] {
      unitScrollUI->SetActive(true);
      unitScrollView->SetItemList(wearing);
      unitScrollView->selectUnit.Set(-1);
    });
    unitScrollCloseBtn->clicked.SubscribeFirst(ItemPanel::Window, this, [this] {
      unitScrollUI->SetActive(false);
      compareTooltip->node().SetActive(false);
    });
  }
  void Compare(const Ref<UnitData>& unit) {
    // Init has the last word on visibility: when the unit wears nothing in that place, it turns
    // the node off again.
    compareTooltip->node().SetActive(true);
    compareTooltip->Init(arg->itemType, *unit);
  }
};

static const RegisteredPopup<PopupDetailToolTipCommon> registered("PopupDetailToolTipCommon", {
    .stopsGame = false, .example = Examples::Of<PBDetailToolTipCommon>([](auto& arg) {
      arg.itemType = Examples::Sword;
      arg.itemData = ZKUserInfo::GetItemInfo(Examples::SwordUID);
    })});
