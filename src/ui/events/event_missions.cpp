#include "ui/events/event_missions.hpp"

#include "core/game_server_events.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/user_info.hpp"

using Defines::MissionAchieveType;

void EventMissionScrollViewItem::Init(const Ref<MissionInfoScript>& mission, int) {
  Info = mission;
  titleText->SetStringID(mission->Desc);
  rewards_.Clear();
  for (auto& reward : DataManager::GetMissionRewards(mission->missionID)) rewards_.Add().Init(reward->rewardType, reward->rewardVal);
  UpdateUI();
}

void EventMissionScrollViewItem::UpdateUI() {
  constexpr int TimesReached = 40281;
  if (!Info) return;
  auto& missions = Managers::Mission();
  bool rewarded = missions.IsClearMission(Info->missionID);
  auto progress = ProgressInList(Info->missionID);
  ready_ = missions.IsCollectable(Info->missionID);
  progressClearCount->SetPlain(progress.Text());
  gaugeRect->fillAmount = progress.Share();
  missionClearBtn->node().SetActive(ready_);
  if (Info->achieveType == MissionAchieveType::Repeat) {
    missionClearBtnText->SetStringID(TimesReached);
    missionClearBtnText->SetText(progress.needed ? progress.count / progress.needed : 0);
  }
  shortCutBtn->node().SetActive(!ready_ && !rewarded);
  completeBtn->SetActive(rewarded);
  for (auto& mark : clearObjList) if (mark) mark->SetActive(ready_);
}

void EventMissionScrollViewItem::Start() {
  missionClearBtn->clicked.SubscribeFirst(1, this, [this] { if (Info) asked_.Send(ClearMissionReq(Info->missionID)); });
  shortCutBtn->clicked.SubscribeFirst(1, this, [this] { if (Info) LeadToMission(Info->shortcut); });
  Managers::Server().Events().OnClearMissionAck.Subscribe(this, [this](int) { UpdateUI(); });
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [this](auto&&...) { UpdateUI(); });
}

static const Registered<EventMissionScrollViewItem> item("EventMissionScrollViewItem");
static const Registered<EventMissionScrollView> list("EventMissionScrollView");
