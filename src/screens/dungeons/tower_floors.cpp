#include "screens/dungeons/tower_floors.hpp"

#include "state/dungeons/tower.hpp"
#include "state/icons.hpp"

void RicePotFloorScrollViewItem::Init(Ref<RicepotFloorInfoScript> floor, bool selected) {
  constexpr Color Locked{0.95f, 0.32f, 0.32f, 1}, Open{1, 0.99f, 0.89f, 1}, Chosen{1, 0.93f, 0.65f, 1};
  constexpr Color LockedPlate{0.62f, 0.56f, 0.52f, 1}, OpenPlate{0.53f, 0.65f, 0.54f, 1}, NextPlate{1, 1, 1, 1};
  info = floor;
  int won = ZKUserInfo::RicePotRecord()->completeFloorID;
  bool open = ZKUserInfo::CheckRicePotFloorOpenCondition(floor->floor), next = floor->floor == won + 1;
  for (auto* text : {&difficultTxt, &difficultBicTxt}) (*text)->SetText(floor->floor);
  difficultTxt->SetColor(open ? Open : Locked);
  difficultBicTxt->SetColor(open ? Chosen : Locked);
  difficultTxt->node().SetActive(!selected);
  difficultBicTxt->node().SetActive(selected);
  image->color = !open ? LockedPlate : next ? NextPlate : OpenPlate;
  selectObj->SetActive(selected);
  nextObj->SetActive(next && !selected);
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
