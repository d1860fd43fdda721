#include "screens/dungeons/tower_floors.hpp"

#include "state/dungeons/tower.hpp"
#include "state/icons.hpp"

void RicePotFloorScrollViewItem::Init(Ref<RicepotFloorInfoScript> floor, bool selected) {
  constexpr Color Locked{0.95f, 0.32f, 0.32f, 1}, Open{1, 0.99f, 0.89f, 1};
  info = floor;
  int won = ZKUserInfo::RicePotRecord()->completeFloorID;
  difficultTxt->SetText(floor->floor);
  difficultTxt->SetColor(ZKUserInfo::CheckRicePotFloorOpenCondition(floor->floor) ? Open : Locked);
  selectObj->SetActive(selected);
  nextObj->SetActive(floor->floor == won + 1 && !selected);
  bool special = floor->floorClearSpecialRewardType > 0 && won < floor->floor;
  specialRewardImage->node().SetActive(special);
  if (special) Run(Icons::LoadResourceIconAsync(specialRewardImage, floor->floorClearSpecialRewardType));
}

void RicePotFloorScrollView::Awake() {
  BaseRecycleAbleScrollView::Awake();
  for (auto& floor : Tables().RicepotFloorInfo) itemDataList.push_back(floor);
  std::ranges::stable_sort(itemDataList, std::greater(), [](auto& floor) { return floor->floor; });
  selectFloor.Changed().Subscribe(this, [this](int) { GetScrollRect().Refresh(); });
}
void RicePotFloorScrollView::CreatePoolItem(RicePotFloorScrollViewItem& row) {
  row.button->clicked.Subscribe(this, [this, &row] { selectFloor.Set(row.info->floor); });
}
void RicePotFloorScrollView::SetItem(RicePotFloorScrollViewItem& row, int index) {
  auto& floor = itemDataList[std::size_t(index)];
  row.Init(floor, floor->floor == selectFloor);
}
void RicePotFloorScrollView::Select(int floor) {
  auto at = std::ranges::find_if(itemDataList, [=](auto& row) { return row->floor == floor; });
  if (at != itemDataList.end()) GetScrollRect().ShowItem(int(at - itemDataList.begin()));
  selectFloor.Set(floor);
}

static const Registered<RicePotFloorScrollViewItem> row("RicePotFloorScrollViewItem");
static const Registered<RicePotFloorScrollView> list("RicePotFloorScrollView");
