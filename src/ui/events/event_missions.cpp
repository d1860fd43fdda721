#include "ui/events/event_missions.hpp"

#include "core/game_server_events.hpp"
#include "model/rules/numbers.hpp"
#include "state/user_info.hpp"

using Defines::MissionAchieveType;

void EventMissionScrollViewItem::Init(const Ref<MissionInfoScript>& mission, int) {
  Info = mission;
  UpdateUI();
}

void EventMissionScrollViewItem::UpdateUI() {
  if (!Info) return;
  auto face = FaceOf(*Info);
  if (!face.shown) node().SetActive(false);                  // the list shows it again when it is filled
  ready_ = face.ready;
  titleText->SetStringID(Info->Desc);
  titleText->SetText(Extension::ValueToString(face.goal));   // some name it
  ShowRewards(face);
  progressClearCount->SetPlain(face.progress.Text());
  gaugeRect->fillAmount = face.progress.Share();
  missionClearBtn->node().SetActive(ready_);
  NameButton(face.progress);
  shortCutBtn->node().SetActive(face.leads);
  completeBtn->SetActive(face.rewarded);
  for (auto& mark : clearObjList) if (mark) mark->SetActive(ready_);
}
// One that can be done again and again says how often it was; the next mission in this line may be another one.
void EventMissionScrollViewItem::NameButton(const Progress& progress) {
  constexpr int TimesReached = 40281;
  if (Info->achieveType != MissionAchieveType::Repeat) {
    if (usualName_) missionClearBtnText->SetStringID(*usualName_);
    return;
  }
  if (!usualName_) usualName_ = missionClearBtnText->stringID;
  missionClearBtnText->SetStringID(TimesReached);
  missionClearBtnText->SetText(progress.needed ? progress.count / progress.needed : 0);
}
// Made anew only when they are others: with another mission, or its next step.
void EventMissionScrollViewItem::ShowRewards(const MissionFace& face) {
  if (face.rewards == shown_) return;
  shown_ = face.rewards;
  rewards_.Clear();
  for (auto [item, count] : face.rewards) rewards_.Add().Init(item, count);
}

void EventMissionScrollViewItem::Start() {
  missionClearBtn->clicked.SubscribeFirst(1, this, [this] { if (Info) asked_.Send(ClearMissionReq(Info->missionID)); });
  shortCutBtn->clicked.SubscribeFirst(1, this, [this] { if (Info) LeadToMission(Info->shortcut); });
  Managers::Server().Events().OnClearMissionAck.Subscribe(this, [this](int) { UpdateUI(); });
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [this](auto&&...) { UpdateUI(); });
}

static const Registered<EventMissionScrollViewItem> item("EventMissionScrollViewItem");
static const Registered<EventMissionScrollView> list("EventMissionScrollView");
