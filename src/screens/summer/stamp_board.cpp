/*
 * Lays out an event's daily stamps in rows of seven and shows which are locked, ready or stamped.
 * Show builds the rows from the reward table and hands them to the list, whose row items make a
 * stamp for each reward, free and premium apart. Each stamp works out its look from the player's
 * stamp data. Nothing here listens for server answers: whoever owns the board calls UpdateItemUI
 * once that data has changed.
 */
#include "screens/summer/stamp_board.hpp"

#include "model/lists.hpp"
#include "model/rules/numbers.hpp"
#include "state/minigames/summer_event.hpp"

void SummerEventStampRallyItemUI::Init(const Ref<EventStampRewardScript>& reward) {
  info = reward;
  resourceUI->Init(reward->rewardType1);
  itemCountText->SetText(Extension::ValueToString(reward->rewardValue1));
  dayText->SetText(reward->day);
  UpdateUI();
}
bool SummerEventStampRallyItemUI::IsLocked() const {
  // Free rewards are never locked. A premium one is, until the player has the premium item of this
  // stamp board.
  return info->premiumReward && !ZKUserInfo::GetStampRallyPremiumItem(info->stampID);
}
void SummerEventStampRallyItemUI::UpdateUI() {
  auto mine = ZKUserInfo::GetEventStampData(info->stampID);
  // rewardIndex is the last day stamped, dayIndex the last day reached. With 3 and 5, days 1 to 3
  // are stamped, 4 and 5 are ready, and 6 is neither. Without data nothing is stamped or ready.
  bool stamped = mine && mine->rewardIndex >= info->day, open = mine && mine->dayIndex >= info->day;
  lockObj->SetActive(IsLocked());
  possibleObj->SetActive(!IsLocked() && open && !stamped);
  stampEffect->Show(!IsLocked() && stamped);
}
// Plays the press and no more; the player's data is not touched. The ready mark goes first so that
// it does not show beneath the stamp.
Task<> SummerEventStampRallyItemUI::Stamp() {
  possibleObj->SetActive(false);
  co_await stampEffect->Press();
}

void SummerEventStampRallyScrollViewItem::Init(const List<Ref<EventStampRewardScript>>& days, int) {
  // Init may run again on the same row with other days. The pointers in items lead to the copies,
  // so they have to go together with them.
  normal_.Clear();
  premium_.Clear();
  items.clear();
  for (auto& reward : days) {
    auto& item = (reward->premiumReward ? premium_ : normal_).Add();
    item.Init(reward);
    items.push_back(&item);
  }
}

// Only whole rows have a place on it.
void SummerEventStampRallyScrollView::Show(int stampID) {
  constexpr int DaysInARow = 7;
  using Days = List<Ref<EventStampRewardScript>>;
  auto rewards = DataManager::GetEventStampRewardsByStampID(stampID);
  Days normal = FindAll(rewards, &EventStampRewardScript::premiumReward, false);
  std::vector<Days> rows;
  // With 30 free days the rows begin at 0, 7, 14 and 21. A fifth would need 35 days, so the last
  // two are left out.
  for (std::size_t first = 0; first + DaysInARow <= normal.size(); first += DaysInARow) {
    auto row = Days::Empty();
    for (std::size_t place = first; place < first + DaysInARow; ++place) {
      row.push_back(normal[place]);
      // If premiumIndexs_ is set, only the days it lists get their premium reward; if not, each
      // day that has one does.
      if (premiumIndexs_ && !std::ranges::count(*premiumIndexs_, normal[place]->day)) continue;
      if (auto more = Find(rewards, &EventStampRewardScript::day, normal[place]->day,
                           &EventStampRewardScript::premiumReward, true))
        row.push_back(more);
    }
    rows.push_back(row);
  }
  SetItemList(rows);
}
void SummerEventStampRallyScrollView::UpdateItemUI() {
  for (auto& row : GetItem()) for (auto* item : row->items) item->UpdateUI();
}
// A day can give two stamps, the free one and the premium one. The pointers hold until the rows
// are filled again.
std::vector<SummerEventStampRallyItemUI*> SummerEventStampRallyScrollView::GetItemsByDay(int day) const {
  std::vector<SummerEventStampRallyItemUI*> found;
  for (auto& row : GetItem()) for (auto* item : row->items) if (item->info->day == day) found.push_back(item);
  return found;
}
Task<> SummerEventStampRallyScrollView::GlideTo(int day) {
  co_await EndOfFrame();                                     // the rows have their places now
  auto row = std::ranges::find_if(GetItem(), [=](auto& one) {
    return std::ranges::any_of(one->items, [=](auto* item) { return item->info->day == day; });
  });
  // A day that is on no row leaves the board where it is.
  if (row != GetItem().end()) node().Get<ScrollView>()->ScrollTo(*(*row)->node().rect(), 0.5f);
}

static const Registered<SummerEventStampRallyItemUI> stamp("SummerEventStampRallyItemUI");
static const Registered<SummerEventStampRallyScrollViewItem> row("SummerEventStampRallyScrollViewItem");
static const Registered<SummerEventStampRallyScrollView> board("SummerEventStampRallyScrollView");
