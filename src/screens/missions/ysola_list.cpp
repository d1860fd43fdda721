#include "screens/missions/ysola_list.hpp"

#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/missions/mission_progress.hpp"
#include "tables/ordered_map.hpp"

using namespace Defines;
using State = MissionClearStateType;

namespace {

using Rows = std::vector<Ref<MissionInfoScript>>;

MissionManager& Missions() { return Managers::Mission(); }
bool IsCleared(const Ref<MissionInfoScript>& row) { return Missions().IsClearMission(row->missionID); }
State StateOf(const Ref<MissionInfoScript>& row) { return Missions().GetMission(row->missionID)->clearState; }

int GroupOf(int missionID) {                       // one without a group is a group of its own
  auto row = Tables().YsolaMission.Find(&YsolaMissionScript::missionID, missionID);
  return row ? row->groupID : -missionID;
}
// Of each group the first that is still to be done, or its last one.
Rows OneOfEachGroup(const Rows& missions) {
  OrderedMap<int, Rows> groups;
  for (auto& row : missions) groups[GroupOf(row->missionID)].push_back(row);
  Rows shown;
  for (auto& [group, rows] : groups) {
    auto open = std::ranges::find_if_not(rows, IsCleared);
    shown.push_back(open == rows.end() ? rows.back() : *open);
  }
  return shown;
}

Rows MissionsToShow(MissionType type) {
  Rows rows;
  if (type == MissionType::YsolaMissionSpecial) {
    for (auto& row : DataManager::FindYsolaSpecialMission()) rows.push_back(row);
    std::ranges::stable_sort(rows, {}, [](auto& row) { return std::pair(StateOf(row) == State::Clear, StateOf(row) != State::Going); });
    return rows;
  }
  for (auto& row : DataManager::GetYsolaMission(type))
    if (Missions().GetMission(row->missionID) || IsCleared(row)) rows.push_back(row);
  if (type == MissionType::YsolaMission) rows = OneOfEachGroup(rows);
  std::ranges::stable_sort(rows, {}, [](auto& row) { return std::pair(IsCleared(row), !Missions().IsCollectable(row->missionID)); });
  return rows;
}

}  // namespace

// A mission ----------------------------------------------------------------------------------------

void YsolaMissionScrollViewItem::UpdateUI() {
  auto progress = ProgressOf(Info->missionID);
  missionTitleText->SetStringID(Info->Desc);
  progressCountText->SetPlain(progress.Text());
  progressGauge->fillAmount = progress.Share();
  lockObj->SetActive(false);
  if (Info->missionType == MissionType::YsolaMissionSpecial) return YsolaSpecialMission();
  auto live = Missions().GetMission(Info->missionID);
  isClearAble_ = live && live->clearState == State::Going && Missions().IsCollectable(Info->missionID);
  alarmObj->SetActive(isClearAble_);
  clearObj->SetActive(IsCleared(Info));
}

// Only one is open once it was chosen.
void YsolaMissionScrollViewItem::YsolaSpecialMission() {
  auto [state, current] = DataManager::YsolaSpecialMissionState();
  bool isCurrent = current->missionID == Info->missionID;
  alarmObj->SetActive(state == State::Going && StateOf(Info) == State::Going && Missions().IsCollectable(Info->missionID));
  clearObj->SetActive(state == State::Clear && isCurrent);
  lockObj->SetActive(state != State::Ready && !isCurrent);
}

void YsolaMissionScrollView::SetSelect(int missionID) {
  for (auto& item : GetItem()) if (item) item->selectObj->SetActive(item->Info->missionID == missionID);
}
void YsolaMissionScrollView::UpdateUI() {
  for (auto& item : GetItem()) if (item) item->UpdateUI();
}

// The list -----------------------------------------------------------------------------------------

void YsolaMissionListBox::Start() {
  auto& events = Managers::Server().Events();
  scrollView->OnItemClick.Subscribe(this, [this](auto* item) { if (item->Info->missionID != curMissionID_) Select(item->Info->missionID); });
  ysolaChatBox->allClearBtn->clicked.Subscribe(this, [this] {
    auto ready = List<std::int32_t>::Empty();
    for (auto& item : scrollView->GetItem()) if (item && item->IsClearAble()) ready.push_back(item->Info->missionID);
    if (!ready.empty()) asked_.Send(ClearMissionListReq(ready));
  });
  events.OnClearMissionAck.Subscribe(this, [this](int id) { Cleared(id); });
  events.OnChangeYsolaSpecialMissionAck.Subscribe(this, [this](int) {
    constexpr int Begun = 30187;
    ShowPush(Begun);
    UpdateUI();
  });
  Managers::Popup().OnClosePopupSubject.Subscribe(this, [this](bool) {  // she begins again with what was said last
    if (!node().Active()) return;
    scrollView->UpdateUI();
    if (curMissionID_ != -1) ysolaChatBox->Init(curMissionID_, false);
  });
}

void YsolaMissionListBox::Init(MissionType type) {
  missionType_ = type;
  curMissionID_ = -1;
  UpdateUI();
}

void YsolaMissionListBox::UpdateUI() {
  auto rows = MissionsToShow(missionType_);
  scrollView->SetItemList(rows);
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
    scrollView->UpdateUI();
    return ysolaChatBox->UpdateUI();
  }
  if (missionType_ != MissionType::YsolaMission) return UpdateUI();
  auto rows = MissionsToShow(missionType_);
  scrollView->SetItemList(rows);
  auto next = std::ranges::find(rows, GroupOf(curMissionID_), [](auto& row) { return GroupOf(row->missionID); });
  Select(next == rows.end() ? curMissionID_ : (*next)->missionID, true);
}

static const Registered<YsolaMissionScrollViewItem> item("YsolaMissionScrollViewItem");
static const Registered<YsolaMissionScrollView> list("YsolaMissionScrollView");
static const Registered<YsolaMissionListBox> box("YsolaMissionListBox");
