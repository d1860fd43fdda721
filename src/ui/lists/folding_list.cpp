/*
 * Folds and unfolds the stat below a title; a click is only passed on through OnItemClick, so a
 * row stays folded until someone calls ToggleOnOff.
 */
#include "ui/lists/folding_list.hpp"

void FriendShipZubScrollViewItem::Init(const std::pair<int, int>& value, int) {
  info = value;
  statObj->SetActive(false);
}
void FriendShipZubScrollViewItem::ToggleOnOff() {
  statObj->SetActive(!statObj->ActiveSelf());
  // Reads the state after the flip: just unfolded gives 180 degrees.
  Tween::Rotate(*arrow, {0, 0, statObj->ActiveSelf() ? 180.f : 0.f}, 0.1f);
}

void FriendShipZubScrollView::InitFirstItem(FriendShipZubScrollViewItem& item) {
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
}

static const Registered<FriendShipZubScrollViewItem> item("FriendShipZubScrollViewItem");
static const Registered<FriendShipZubScrollView> list("FriendShipZubScrollView");
