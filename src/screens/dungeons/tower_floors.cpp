/*
 * Fills the tower's list of floors, highest first, and marks the selected one. A press on a row
 * and a call of Select both end in selectFloor; its change refreshes the list, and SetItem has
 * Init draw a row anew from the selection and the player's record.
 */
#include "screens/dungeons/tower_floors.hpp"

#include "state/dungeons/tower.hpp"
#include "state/icons.hpp"

void RicePotFloorScrollViewItem::Init(Ref<RicepotFloorInfoScript> floor, bool selected) {
  info = floor;
  int won = ZKUserInfo::RicePotRecord()->completeFloorID;
  // With floor 7 as the last one won, floor 8 is next.
  bool open = ZKUserInfo::CheckRicePotFloorOpenCondition(floor->floor), next = floor->floor == won + 1;
  for (auto* text : {&difficultTxt, &difficultBicTxt}) (*text)->SetText(floor->floor);
  difficultTxt->SetColor(Color::Hex(open ? 0xfffde4ff : 0xf15151ff));
  difficultBicTxt->SetColor(Color::Hex(open ? 0xffeca5ff : 0xf15151ff));
  difficultTxt->node().SetActive(!selected);
  difficultBicTxt->node().SetActive(selected);
  // Closed is tested before next, so the next floor keeps the closed tint until its opening
  // condition is met.
  image->color = Color::Hex(!open ? 0x9d8f85ff : next ? 0xffffffff : 0x87a589ff);
  selectObj->SetActive(selected);
  nextObj->SetActive(next && !selected);
  // The reward is advertised until its floor is won: with 7 won, floor 7 hides it and floor 8
  // shows it.
  bool special = floor->floorClearSpecialRewardType > 0 && won < floor->floor;
  specialRewardImage->node().SetActive(special);
  if (special) Run(Icons::LoadResourceIconAsync(specialRewardImage, floor->floorClearSpecialRewardType));
}

void RicePotFloorScrollView::Awake() {
  BaseRecycleAbleScrollView::Awake();
  for (auto& floor : Tables().RicepotFloorInfo) itemDataList.push_back(floor);
  // Select turns a position in this order into a scroll index, so the list must not be reordered
  // elsewhere.
  std::ranges::stable_sort(itemDataList, std::greater(), [](auto& floor) { return floor->floor; });
  selectFloor.Changed().Subscribe(this, [this](int) { GetScrollRect().Refresh(); });
}
void RicePotFloorScrollView::CreatePoolItem(RicePotFloorScrollViewItem& row) {
  // Reads row.info at the press, not now, because a pooled row is given other floors by Init as
  // the list scrolls.
  row.button->clicked.Subscribe(this, [this, &row] { selectFloor.Set(row.info->floor); });
}
void RicePotFloorScrollView::SetItem(RicePotFloorScrollViewItem& row, int index) {
  auto& floor = itemDataList[std::size_t(index)];
  row.Init(floor, floor->floor == selectFloor);
}
void RicePotFloorScrollView::Select(int floor) {
  auto at = std::ranges::find_if(itemDataList, [=](auto& row) { return row->floor == floor; });
  // A floor without a row isn't scrolled to, yet it still becomes the selection.
  if (at != itemDataList.end()) GetScrollRect().ShowItem(int(at - itemDataList.begin()));
  selectFloor.Set(floor);
}

static const Registered<RicePotFloorScrollViewItem> row("RicePotFloorScrollViewItem");
static const Registered<RicePotFloorScrollView> list("RicePotFloorScrollView");
