/*
 * Shows the guide missions as one long list and keeps the current one in sight. GuideMissionList
 * finds that mission, hands it to the scroll view, which redraws its cells, and scrolls to its
 * place when it has changed. Only the current mission's cell offers a shortcut or a reward.
 * Claiming sends a request, and the change in the player's data then brings the next mission
 * through UpdateUI.
 */
#include "screens/missions/guide_list.hpp"

#include "core/notices.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/user_info.hpp"

using Defines::ShortCut;

void GuideMissionScrollViewItem::Init(const Ref<MissionInfoScript>& mission, const Ref<MissionData>& current) {
  missionID_ = mission->missionID;
  auto place = Tables().GuideMission.Find(&GuideMissionScript::missionID, missionID_);
  // A mission without a row in this table has no shortcut, so its button stays hidden.
  shortcutType_ = place ? place->shortcut : ShortCut::None;
  bool isCurrent = current && current->missionID == missionID_;
  auto progress = ProgressInList(missionID_);
  progress.grouped = false;
  bool ready = isCurrent && progress.IsComplete();
  countText->SetText(missionID_);
  descText->SetStringID(mission->Desc);
  clearCountText->SetText(progress.Text());
  shortcutBtn->node().SetActive(isCurrent && !ready && shortcutType_ != ShortCut::None);
  getRewardBtn->node().SetActive(ready);
  for (auto* mark : {&checkbox, &symbolWhenClear}) (*mark)->SetActive(Managers::Mission().IsClearMission(missionID_));
  auto reward = DataManager::GetMissionReward(missionID_);
  rewardUI->node().SetActive(bool(reward));
  if (reward) rewardUI->Init(reward->rewardType, reward->rewardVal);
}

void GuideMissionScrollViewItem::Start() {
  shortcutBtn->clicked.SubscribeFirst(1, this, [this] { LeadToMission(shortcutType_); });
  getRewardBtn->clicked.SubscribeFirst(1, this, [this] { asked_.Send(ClearMissionReq(missionID_)); });
}

void GuideMissionScrollView::Show(const Ref<MissionData>& current) {
  // Set before the refresh, so that whatever reads it while redrawing finds the new mission.
  current_ = current;
  GetScrollRect().Refresh();
}

void GuideMissionScrollView::AnimationMove(int index) {
  if (index < 0 || index >= GetItemCount()) return;
  auto& view = GetScrollRect();
  auto before = std::exchange(targetIndex_, index);
  // Long ways are shortened by jumping near the goal first. With a jumpIndex of 5, going from 40
  // to 10 jumps to 15 and from 10 to 40 to 35; only the rest is animated.
  if (index < before - jumpIndex) view.ShowItem(std::min(index + jumpIndex, before));
  if (index > before + jumpIndex) view.ShowItem(index - jumpIndex);
  view.StopMovement();
  auto from = view.content->AnchoredPosition();
  // The list is moved to the goal just to read its position, then put back so that the tween can
  // start from there. One item is left above the goal, except at the top.
  view.ShowItem(std::max(0, index - 1));
  auto to = view.content->AnchoredPosition();
  view.MoveContent(from);
  Tweens::Anchored(*view.content, to, animationSpeed);
}

void GuideMissionList::Start() {
  returnCurrentMission->clicked.SubscribeFirst(1, this, [this] { Return(); });
  auto& missions = DataManager::GetGuideMission();
  // If the two tables differ in length, the list stays empty and never follows the player's
  // progress.
  if (missions.size() != Tables().GuideMission.Rows().size())
    return LogError("{} guide missions have {} places", missions.size(), Tables().GuideMission.Rows().size());
  itemScrollView->SetItemList(missions);
  itemScrollView->ReloadData();
  itemScrollView->OnItemListReplace.Subscribe(this, [this](int) { itemScrollView->Show(CurrentGuideMission()); });
  Run(ShowCurrent());
}

Task<> GuideMissionList::ShowCurrent() {
  co_await Seconds(0.5);                                     // the list can move now
  UpdateUI();
  // Subscribed after the wait, so that no change can move the list too early.
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });
}

static int PlaceOf(const Ref<MissionData>& mission) {
  auto& missions = DataManager::GetGuideMission();
  // A mission that isn't found gives the list's size, one past the last index.
  return int(std::ranges::find(missions, mission->missionID, [](auto& row) { return row->missionID; }) -
             missions.begin());
}
void GuideMissionList::UpdateUI() {                          // whatever else changes leaves the list where he looks
  auto current = CurrentGuideMission();
  itemScrollView->Show(current);
  // The list moves only when the ID differs from the last one shown: 12 then 13 scrolls, 13 again
  // doesn't.
  if (current && std::exchange(shownID_, current->missionID) != current->missionID)
    itemScrollView->AnimationMove(PlaceOf(current));
}
void GuideMissionList::Return() {
  constexpr int AllDone = 41439;
  if (auto current = CurrentGuideMission()) return itemScrollView->AnimationMove(PlaceOf(current));
  ShowPush(AllDone, 1);
}

static const Registered<GuideMissionScrollViewItem> item("GuideMissionScrollViewItem");
static const Registered<GuideMissionScrollView> view("GuideMissionScrollView");
static const Registered<GuideMissionList> list("GuideMissionList");
