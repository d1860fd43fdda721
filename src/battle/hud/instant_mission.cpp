// The mission of the place where the party is: what is to be done, how far it has come, and how long there is. A tap
// lets the party go on by itself, or no longer.
#include "battle/hud/sides.hpp"
#include "battle/map/mission.hpp"
#include "engine/ui/canvas.hpp"
#include "model/popups/story.hpp"
#include "state/user_info.hpp"
#include "ui/text/zw_tmpro.hpp"

// Once the scene has loaded, Refresh looks at the current mission five times a second and shows or
// hides the canvas accordingly. Texts are set only if the mission or its progress differs from
// what was shown last.
class InstantMissionInfoUI final : public Component {
 public:
  Link<ZWTMPro> missionTitle{this, "missionTitle"}, missionDesc{this, "missionDesc"},
      missionProgress{this, "missionProgress"};
  Link<ZWTMPro> missionLeftTimeText{this, "missionLeftTimeText", Optional};
  Link<Node> leftTimeObj{this, "leftTimeObj", Optional};
  Link<Node> autoBtn{this, "autoBtn"};                       // seen while the party goes on by itself
  Link<Button> missionMoveBtn{this, "missionMoveBtn"};       // to the stories

 private:
  void Start() override {
    // Hidden until the first Refresh finds a mission.
    node().Get<Canvas>()->SetEnabled(false);
    missionMoveBtn->clicked.Subscribe(this, OpenStories);
    scene_ = CurrentScene<IGameData>();
    if (!scene_) return;
    scene_->OnLoadingComplete.Subscribe(this, [this](bool) {
      // Without an agent neither the tap nor the refresh is set up, and the display stays hidden.
      if (!scene_->Agent) return;
      if (auto* button = node().Get<Button>())
        button->clicked.Subscribe(this, [this] { ToggleAuto(SideOf(*scene_, -1)); });
      Every(0.2, this, [this] { Refresh(); }, FirstTick::AtOnce);
    });
  }
  static void OpenStories() {
    auto stories = Tables().Substoryinfo.Rows();
    auto now = ZKUserInfo::my.gameProgressInfo->currentStoryUID;
    // The first row is taken as the earliest story: before it there is nothing to open.
    if (stories.empty() || now < stories[0]->subStoryUID) return;
    auto place = New<PBScenarioUI>();
    place->value = now;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupScenarioUI, place);
  }

  void Refresh() {
    // The battle, like its mission, may be absent; both cases hide the display.
    auto* mission = scene_->BattleInfo ? scene_->BattleInfo->currentMissionCollision.get() : nullptr;
    node().Get<Canvas>()->SetEnabled(mission);
    if (!mission) return;
    auto* side = SideOf(*scene_, -1);
    autoBtn->SetActive(side && side->autoData.isAutoMoveAndUltimateSkill);
    auto& info = mission->missionInfo;
    // Comes before the comparison, as time runs on while the texts stay the same.
    ShowTime(info);
    Shown now{info.MissionTitle, info.MissionDesc, info.GetInstantMissionProgres(),
              info.GetInstantMissionMaxProgress()};
    if (std::exchange(shown_, now) == now) return;
    missionTitle->SetStringID(now.title);
    missionDesc->SetStringID(now.text);
    missionProgress->SetText(now.done, now.all);
  }
  void ShowTime(const InstantMissionInfo& mission) {
    if (!leftTimeObj || !missionLeftTimeText) return;
    MonsterTrigger* fight = nullptr;
    // The first goal that is a fight against monsters supplies the time; other goals are passed
    // over.
    for (auto& goal : mission.listEventMission) if (!fight) fight = dynamic_cast<MonsterTrigger*>(goal.get());
    // Time is shown only for a fight that has a limit and has been joined.
    bool limited = fight && fight->useTimeOut && fight->isJoin;
    leftTimeObj->SetActive(limited);
    // Without a limit the text is set to zero behind the hidden node; 95 seconds give 1 : 35.
    int left = limited ? int(fight->timeOut) : 0;
    missionLeftTimeText->SetText(fmt::format("{} : {}", left / 60, left % 60));
  }

  Face<IGameData> scene_;
  // What the texts were last made from. The values start at -1, so that the first real mission
  // counts as a change.
  struct Shown {
    int title = -1, text = -1, done = -1, all = -1;
    bool operator==(const Shown&) const = default;
  } shown_;
};

static const Registered<InstantMissionInfoUI> registered("InstantMissionInfoUI");
