/*
 * Fills the list of Ysola's missions of one kind and keeps the chosen one in step with her chat
 * box. Init resets the choice, UpdateUI fetches and orders the rows, and Select marks a row and
 * starts her talk about it. Clicks, server acknowledgements and closed popups lead back to these
 * steps, and curMissionID_ carries the choice between them. The rows must be in the scroll view
 * before Select, because the mark is set on the items that it holds.
 */
#include "screens/missions/ysola_list.hpp"

#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/missions/mission_progress.hpp"
#include "state/missions/ysola_missions.hpp"

using namespace Defines;
using State = MissionClearStateType;

namespace {

MissionManager& Missions() { return Managers::Mission(); }
// Reads the record without a null check, so the mission must have one. UpdateUI of an item looks
// up the record itself for the other kinds and tests it first.
State StateOf(const MissionInfoScript& row) { return Missions().GetMission(row.missionID)->clearState; }

DataManager::Missions MissionsToShow(MissionType type) {
  // Special missions sort by a pair in which false comes before true: a Going one gives (false,
  // false) and leads, a Ready one gives (false, true), and a cleared one gives (true, true) and
  // ends up last.
  if (type == MissionType::YsolaMissionSpecial)
    return SortedByKey(DataManager::FindYsolaSpecialMission(),
                       [](auto& row) { return std::pair(StateOf(row) == State::Clear, StateOf(row) != State::Going); });
  // Rows that aren't open yet are dropped before the groups are reduced to one row each, so a
  // closed mission can't stand for its group.
  auto rows = FindAll(DataManager::GetYsolaMission(type), EventMissions::IsOpened);
  return EventMissions::OpenFirst(type == MissionType::YsolaMission ? OneOfEachYsolaGroup(rows) : rows);
}

}  // namespace

// A mission ----------------------------------------------------------------------------------------

void YsolaMissionScrollViewItem::UpdateUI() {
  auto progress = ProgressOf(Info->missionID);
  missionTitleText->SetStringID(Info->Desc);
  progressCountText->SetPlain(progress.Text());
  progressGauge->fillAmount = progress.Share();
  // Unlocked by default, since only the special missions below can lock a row.
  lockObj->SetActive(false);
  if (Info->missionType == MissionType::YsolaMissionSpecial) return YsolaSpecialMission();
  auto live = Missions().GetMission(Info->missionID);
  isClearAble_ = live && live->clearState == State::Going && Missions().IsCollectable(Info->missionID);
  alarmObj->SetActive(isClearAble_);
  ShowClear(Missions().IsClearMission(Info->missionID));
}
void YsolaMissionScrollViewItem::ShowClear(bool clear) {
  constexpr Color Open{240 / 255.f, 235 / 255.f, 216 / 255.f, 1}, Done{128 / 255.f, 120 / 255.f, 109 / 255.f, 1};
  clearObj->SetActive(clear);
  missionTitleText->SetFontType(clear ? Define::EFONT_TYPE::Nanum_Default : Define::EFONT_TYPE::Nanum_LineOpacity);
  missionTitleText->SetColor(clear ? Done : Open);
}

// Only one is open once it was chosen.
void YsolaMissionScrollViewItem::YsolaSpecialMission() {
  // The state belongs to the special missions as a whole, and current is the one it refers to.
  // While it is Ready no row is locked. Once it is Going or Clear, every row but the current one
  // is locked, and only Clear marks the current one as done.
  auto [state, current] = DataManager::YsolaSpecialMissionState();
  bool isCurrent = current->missionID == Info->missionID;
  alarmObj->SetActive(state == State::Going && StateOf(*Info) == State::Going &&
                      Missions().IsCollectable(Info->missionID));
  ShowClear(state == State::Clear && isCurrent);
  lockObj->SetActive(state != State::Ready && !isCurrent);
}

// Goes through all items, so the mark leaves the old row in the same pass that gives it to the new
// one.
void YsolaMissionScrollView::SetSelect(int missionID) {
  for (auto& item : GetItem()) if (item) item->selectObj->SetActive(item->Info->missionID == missionID);
}
void YsolaMissionScrollView::UpdateUI() {
  for (auto& item : GetItem()) if (item) item->UpdateUI();
}

// The list -----------------------------------------------------------------------------------------

void YsolaMissionListBox::Start() {
  auto& events = Managers::Server().Events();
  scrollView->OnItemClick.Subscribe(this, [this](auto* item) {
    // A click on the row already chosen does nothing, or she would start the same talk again.
    if (item->Info->missionID != curMissionID_) Select(item->Info->missionID);
  });
  ysolaChatBox->allClearBtn->clicked.Subscribe(this, [this] {
    // Gathers the rows that their last UpdateUI found collectable, so one request claims them
    // together. With none ready nothing is sent.
    auto ready = List<std::int32_t>::Empty();
    for (auto& item : scrollView->GetItem()) if (item && item->IsClearAble()) ready.push_back(item->Info->missionID);
    if (!ready.empty()) asked_.Send(ClearMissionListReq(ready));
  });
  events.OnClearMissionAck.Subscribe(this, [this](int id) { Cleared(id); });
  events.OnChangeYsolaSpecialMissionAck.Subscribe(this, [this](int) {
    constexpr int Begun = 30187;
    ShowPush(Begun);
    // The new state changes the sort order, so the whole list is built again. The choice is kept
    // by mission ID and follows its row to the new place.
    UpdateUI();
  });
  Managers::Popup().OnClosePopupSubject.Subscribe(this, [this](bool) {  // she begins again with what was said last
    // Popups close on other screens too, and a hidden list must not make her talk.
    if (!node().Active()) return;
    scrollView->UpdateUI();
    if (curMissionID_ != -1) ysolaChatBox->Init(curMissionID_, false);
  });
}

void YsolaMissionListBox::Init(MissionType type) {
  missionType_ = type;
  // Forgets the choice of the former kind, so that UpdateUI falls back to the first row of the new
  // one.
  curMissionID_ = -1;
  UpdateUI();
}

void YsolaMissionListBox::UpdateUI() {
  auto rows = MissionsToShow(missionType_);
  scrollView->SetItemList(rows);
  // The first row is taken only when nothing is chosen. If there are no rows either, the ID stays
  // -1 and the chat box is left alone.
  if (curMissionID_ == -1 && !rows.empty()) curMissionID_ = rows[0]->missionID;
  if (curMissionID_ != -1) Select(curMissionID_);
}
void YsolaMissionListBox::Select(int missionID, bool allAtOnce) {
  curMissionID_ = missionID;
  scrollView->SetSelect(missionID);
  ysolaChatBox->Init(missionID, allAtOnce);
}

// A challenge gives way to the next one of its group.
void YsolaMissionListBox::Cleared(int missionID) {
  if (missionType_ == MissionType::YsolaMissionDay || missionType_ == MissionType::YsolaMissionWeek) {
    // Daily and weekly missions keep their rows when claimed, so refreshing them in place is
    // enough and her talk isn't restarted.
    scrollView->UpdateUI();
    return ysolaChatBox->UpdateUI();
  }
  if (missionType_ != MissionType::YsolaMission) return UpdateUI();
  auto rows = MissionsToShow(missionType_);
  scrollView->SetItemList(rows);
  // The group is worked out from the old choice before Select replaces it. If no row of that group
  // is left, the old mission stays chosen. Passing true shows her lines at once instead of typing
  // them.
  auto next =
      Find(rows, [group = YsolaGroupOf(curMissionID_)](auto& row) { return YsolaGroupOf(row.missionID) == group; });
  Select(next ? next->missionID : curMissionID_, true);
}

// These objects register the classes by name when they are constructed. Being static, they can
// have short names that other files use as well.
static const Registered<YsolaMissionScrollViewItem> item("YsolaMissionScrollViewItem");
static const Registered<YsolaMissionScrollView> list("YsolaMissionScrollView");
static const Registered<YsolaMissionListBox> box("YsolaMissionListBox");
