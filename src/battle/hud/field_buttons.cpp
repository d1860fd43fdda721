// Over a field that the player explores: where the story goes on, what the leader can do at his place, and whether the
// party is safe there.
#include "battle/mode.hpp"
#include "battle/hud/sides.hpp"
#include "battle/map/zones.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/popups/common.hpp"
#include "state/icons.hpp"
#include "state/story/story_places.hpp"
#include "state/story/story_run.hpp"
#include "state/user_info.hpp"
#include "ui/text/zw_tmpro.hpp"

using Define::EPOPUP_TYPE;

class IngameFieldInfoBtn final : public Component {
 public:
  Link<Image> fieldImage{this, "fieldImage"};

 private:
  void Start() override {
    node().Get<Button>()->clicked.Subscribe(this, [] {
      auto choice = New<PBBool>();
      choice->isBool = true;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupFieldUI, choice);
    });
    // The picture is chosen by number: a fieldID of 3 asks for mainmission_field_s_3.
    Run(Icons::Show(fieldImage, Icons::Named("ui/scene/mainmission", "mainmission_field_s_{}",
                                             EnsureChosen<SharedField>().fieldID)));
  }
};

class IngameFieldStoryInfoBtn final : public Component {
 public:
  Link<ZWTMPro> stageText{this, "stageText"}, descText{this, "descText"};

 private:
  void Start() override {
    node().Get<Button>()->clicked.Subscribe(this, [this] { GoOn(); });
    // Progress can change while the field is open, so the button is worked out again after each
    // change, and once at the start.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { Show(); });
    Show();
  }
  void Show() {
    completed_ = ZKUserInfo::my.gameProgressInfo->completeStoryUID;
    event_ = DataManager::GetNextSubStoryEvent(completed_);
    // Without a following event the button disappears. GoOn relies on this, as it follows event_
    // without a test.
    node().SetActive(bool(event_));
    if (!event_) return;
    if (auto stage = DataManager::GetSubStoryInfo(event_->Difficult, event_->Chapter, event_->Stage))
      stageText->SetStringID(stage->title);
    descText->SetStringID(event_->DescID);
  }
  void GoOn() {
    // The save point belongs to the stage completed last, so it is passed on only if the next
    // event lies in that same stage. After chapter 2, stage 3, an event in 2-3 continues from the
    // save point, while one in 2-4 starts at 0.
    bool sameStage = DataManagerExtension::GetChapter(completed_) == event_->Chapter &&
                     DataManagerExtension::GetStage(completed_) == event_->Stage;
    Chosen<StoryRun> = {event_->Chapter, event_->Stage, sameStage ? DataManagerExtension::GetSavePoint(completed_) : 0};
    Managers::Scene().LoadScene(Define::Scene::GameScene);
  }

  std::int64_t completed_ = 0;
  Ref<SubScenarioEventInfo> event_;          // what follows it
};

class IngameInteractionBtn final : public Component {
 public:
  Link<Button> interactionBtn{this, "interactionBtn"};

 private:
  void Start() override {
    interactionBtn->node().SetActive(false);
    auto scene = CurrentScene<IGameData>();
    if (!scene || !scene->Mode().interacts) return node().SetActive(false);
    // Looked up at each use and not kept, so a change of leader is followed. It gives null while
    // there is no side.
    auto leader = [=] {
      auto* side = SideOf(*scene, -1);
      return side ? side->GetLeader() : nullptr;
    };
    interactionBtn->clicked.Subscribe(this, [=] {
      auto* unit = leader();
      // Asks for the first interaction again, because the list may have emptied since the button
      // was last refreshed, up to a tenth of a second ago.
      if (auto* first = unit ? unit->interactions.First() : nullptr) first->Interaction(*unit);
    });
    // The polling starts when loading completes; until then the button stays hidden.
    scene->OnLoadingComplete.Subscribe(this, [=, this](bool) {
      Every(0.1, this, [=, this] {
        auto* unit = leader();
        interactionBtn->node().SetActive(unit && unit->interactions.Count() > 0);
      });
    });
  }
};

// A short message that appears for one kind of zone event and fades by itself. The derived classes
// differ only in the event they pass.
class ZoneToast : public Component {
 protected:
  using Zone = FieldSavePointTrigger::EEVENT;
  explicit ZoneToast(Zone shownOn) : shownOn_(shownOn) {}

 private:
  void Start() override {
    FieldSavePointTrigger::OnEvent.Subscribe(this, [this](Zone zone) {
      // Hides first, whatever the event. That ends a Show still running, so the same event starts
      // it afresh, and the opposite event removes this toast while the other one appears.
      node().SetActive(false);
      if (zone != shownOn_) return;
      node().SetActive(true);
      RunWhileActive(Show());
    });
    node().SetActive(false);
  }
  Task<> Show() {
    auto& group = node().GetOrAdd<CanvasGroup>();
    // A fade left from an interrupted showing would go on lowering alpha, so it is stopped before
    // alpha is set back to 1.
    Tween::Kill(group);
    group.alpha = 1;
    // Half a second in full and half a second of fading make one second in all.
    co_await Seconds(0.5);
    co_await Tweens::Fade(group, 0, 0.5f).Ended();
    node().SetActive(false);
  }
  Zone shownOn_;
};
class IngameJoinSafetyZoneToast final : public ZoneToast {
 public:
  // Entering the zone of a save point trigger counts as reaching safety, and leaving it, below, as
  // going back to battle.
  IngameJoinSafetyZoneToast() : ZoneToast(Zone::ENTER) {}
};
class IngameJoinBattleZoneToast final : public ZoneToast {
 public:
  IngameJoinBattleZoneToast() : ZoneToast(Zone::EXIT) {}
};

static const Registered<IngameFieldInfoBtn> fieldInfo("IngameFieldInfoBtn");
static const Registered<IngameFieldStoryInfoBtn> story("IngameFieldStoryInfoBtn");
static const Registered<IngameInteractionBtn> interaction("IngameInteractionBtn");
static const Registered<IngameJoinSafetyZoneToast> safe("IngameJoinSafetyZoneToast");
static const Registered<IngameJoinBattleZoneToast> danger("IngameJoinBattleZoneToast");
