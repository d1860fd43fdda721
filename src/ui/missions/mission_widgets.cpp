/*
 * Draws one mission with its progress, first reward and claim button, and sends the claim to the
 * server. Each derived class finds its own table row, lets Show draw the common part and then sets
 * the state of its button. Changes of the player's data lead back to UpdateUI. The daily one also
 * watches for the end of its season and fetches the next season and mission list. A further
 * component leads from a button to a tutorial page.
 */
#include "ui/missions/mission_widgets.hpp"

#include "state/clock.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/seasons.hpp"
#include "state/story/tutorials.hpp"
#include "ui/popup/popup_stack.hpp"

void SingleMission::Start() {
  // Mission() is read at the press, so a number set later by Init is the one that is claimed.
  missionClearBtn->clicked.SubscribeFirst(0.5, this, [this] { asked_.Send(ClearMissionReq(Mission())); });
  ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { UpdateUI(); });  // the fight behind it goes on
  UpdateUI();
}
void SingleMission::Show(const MissionInfoScript& mission) {
  auto progress = ProgressOf(mission.missionID);
  missionTitle->SetStringID(mission.missionString);
  progressCountText->SetPlain(progress.Text());
  progressGauge->fillAmount = progress.Share();
  auto rewards = DataManager::GetMissionRewards(mission.missionID);
  rewardUI->node().SetActive(!rewards.empty());
  // Only the first reward has a place here; with none, the cell is hidden and rewards[0] is not
  // touched.
  if (!rewards.empty()) rewardUI->Init(rewards[0]->rewardType, rewards[0]->rewardVal);
}

void AlwaysMission::UpdateUI() {
  auto row = DataManager::GetAlwaysMission(Mission());
  auto live = Managers::Mission().GetMission(Mission());
  if (!row || !live) return node().SetActive(false);
  Show(*row);
  auto progress = ProgressOf(*live);
  missionClearBtn->interactable = progress.IsComplete();
  // A goal of 0 shows 0 instead of being divided by.
  descMissionText->SetText(progress.needed ? progress.count / progress.needed : 0);
}

void DailyMission::Start() {
  // Without a mission number it neither subscribes nor draws nor starts the timer.
  if (MissionID <= 0) return;
  SingleMission::Start();
  CheckDaySeason();
  Every(60, this, [this] { CheckDaySeason(); });
}
void DailyMission::UpdateUI() {
  auto row = DataManager::GetDailyMission(MissionID);
  if (!row) return node().SetActive(false);
  Show(*row);
  bool ready = Managers::Mission().IsCollectable(MissionID);
  completeObj->SetActive(Managers::Mission().IsClearMission(MissionID));
  missionClearBtn->interactable = ready;
  missionClearBtn->node().SetActive(ready || rewardBtnView);
}
void DailyMission::CheckDaySeason() {
  auto day = ZKUserInfo::GetSeasonData(Defines::SeasonType::Day);
  // The exchange comes last, so the flag rises only once the day is over. It returns the old
  // value: a check during a running renewal gets true and starts no second one.
  if (day && day->endTime < ZKUserInfo::GetTime(Define::TimeType::UTC) && !std::exchange(renewing_, true)) Run(Renew());
}
Task<> DailyMission::Renew() {
  // The list is requested after the season call has finished, and the flag falls after both, so
  // the minute checks in between stay quiet.
  co_await ZKUserInfo::NextSeason(Defines::SeasonType::Day);
  co_await Managers::Server().Send(MissionListReq());
  renewing_ = false;
}

// Opens a tutorial's page, and tells the server once that it was seen.
class GuideBtn final : public Component {
 public:
  Setting<int> tutorialID{this, "tutorialID", -1}, subClearID{this, "subClearID", -1};

 private:
  void Start() override {
    auto* button = node().Get<Button>();
    if (!button) return;
    button->clicked.Subscribe(this, [this] {
      // The number goes in as a parameter because a coroutine copies its parameters into its
      // frame; a capture would vanish with this temporary lambda at the first suspension.
      engine::Start(
          [](int id) -> Task<> { co_await Managers::Get<PopupStack>().TutorialShowPopupBox(id); }(tutorialID));
      // -1 means there is nothing to report.
      if (subClearID != -1 && !ZKUserInfo::CheckTutorialClearList(subClearID))
        Managers::Server().Send(SetCheckTutorialDataReq(subClearID));
    });
  }
};

static const Registered<AlwaysMission> always("AlwaysMission");
static const Registered<DailyMission> daily("DailyMission");
static const Registered<GuideBtn> guide("GuideBtn");
