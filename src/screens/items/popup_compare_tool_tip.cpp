/*
 * Shows what a unit wears in the place that a given item belongs to. Start wires the close button;
 * Init fills the panel for each comparison and hides the whole node when that place is empty.
 */
#include "screens/items/popup_compare_tool_tip.hpp"

#include "model/rules/items.hpp"
#include "state/items/items.hpp"

static const Registered<PopupCompareToolTip> registered("PopupCompareToolTip");

void PopupCompareToolTip::Start() {
  panel.closeBtn->clicked.SubscribeFirst(ItemPanel::Window, this, [this] {
    node().SetActive(false);
    // Init hides the node without this event, so listeners hear of the player's closing alone.
    subjectEnd.Fire();
  });
}
void PopupCompareToolTip::Init(std::int64_t originItemType, const UnitData& selectUnit) {
  panel.host = Define::EPOPUP_TYPE::PopupDetailToolTipCommon;
  auto worn = ZKUserInfo::GetItemInfo(
      ExtendedHelper::GetEquipItemUID(selectUnit, ExtendedHelper::GetItemEquipType(originItemType)));
  node().SetActive(bool(worn));
  if (!worn) return;
  if (auto row = panel.Show(worn, true)) panel.ShowLimit(*row);
}
