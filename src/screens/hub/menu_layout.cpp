// Parts of the field's display that aren't everywhere: each decides when it starts whether it is there at all.
#include "battle/mode.hpp"
#include "battle/scene.hpp"
#include "engine/ui/scroll.hpp"
#include "state/events/event_red_dots.hpp"
#include "state/events/events.hpp"
#include "state/story/lessons.hpp"
#include "state/story/story.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/animations.hpp"

using Define::EPOPUP_TYPE;

// Where nobody fights, it is as the columns of the modes begin.
static BattleMode Mode() {
  auto scene = CurrentScene<IGameData>();
  return scene ? scene->Mode() : BattleMode();
}

class IngameSubMenuUI final : public Component {
  void Awake() override { if (!ZKUserInfo::IsPrologueCleared()) node().SetActive(false); }
  void Start() override { if (!Mode().sideMenu) node().SetActive(false); }
};

class IngameLeftTopMenuUI final : public Component {
 public:
  Link<Node> fieldUI{this, "fieldUI"};

 private:
  void Start() override { if (!ZKUserInfo::IsPrologueCleared()) fieldUI->SetActive(false); }
};

class IngameMenuLayerContentsUI final : public Component {
  void Start() override { node().SetActive(Mode().contentsMenu); }
};

class IngameMainBtnOnOffBtn final : public Component {
  void Start() override {
    if (Mode().home && ZKUserInfo::Learnt(ZKUserInfo::GuideMissions)) return;
    node().SetActive(false);
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      if (event.tutorialEventType == TutorialEventType::GuideMissionTapChange2) node().SetActive(true);
    });
  }
};

class MainMenuUI final : public Component {
 public:
  Link<UIOpenAni> uiOpenAni{this, "uiOpenAni"};
  Link<Button> closeBtn{this, "closeBtn"}, RevolutionBtn{this, "RevolutionBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Run(uiOpenAni->SetFadeOut()); });
    RevolutionBtn->clicked.SubscribeFirst(3, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRevolutionRoad); });
  }
};

// One page of the strip with the events that run. It can be dragged from here, too; a tap opens the event.
class IngameMainMenuEventBanner final : public Component, public DragHandler {
 public:
  Link<ScrollView> scrollRect{this, "scrollRect", Optional};
  Link<PageSnapper> snap{this, "snap", Optional};
  Link<Node> redDot{this, "redDot"};
  Link<Image> banngeImg{this, "banngeImg"};
  Link<Button> eventBannerBtn{this, "eventBannerBtn"};
  Link<ZWTMPro> titleTxt{this, "titleTxt"};

  void Init(Ref<UserTimeEvent> event) {
    event_ = std::move(event);
    Run(ZKUserInfo::GetShowEventUIImage(banngeImg, Defines::ShowEventUIType::BANNER, event_->eventType, event_->eventSubID));
    auto row = Tables().EventInfo.Find([&](auto& row) { return row.eventType == event_->eventType && row.eventSubID == event_->eventSubID; });
    if (row) titleTxt->SetStringID(row->titleStr);
    ShowRedDot();
  }

 private:
  void Start() override {
    Managers::Popup().OnClosePopupSubject.Subscribe(this, [this](bool) { if (event_) ShowRedDot(); });
    eventBannerBtn->clicked.SubscribeFirst(0.5, this, [this] { if (event_ && !dragging_) ZKUserInfo::ShowEventPopup(event_); });
  }
  void ShowRedDot() { redDot->SetActive(ZKUserInfo::GetEventRedDot(event_)); }

  void OnBeginDrag(PointerEvent& event) override { dragging_ = true, Forward(&DragHandler::OnBeginDrag, event); }
  void OnDrag(PointerEvent& event) override { Forward(&DragHandler::OnDrag, event); }
  void OnEndDrag(PointerEvent& event) override { Forward(&DragHandler::OnEndDrag, event), dragging_ = false; }
  void Forward(void (DragHandler::*call)(PointerEvent&), PointerEvent& event) {
    if (scrollRect) Pointers::Send(scrollRect->node(), call, event);
    if (snap && (!scrollRect || &snap->node() != &scrollRect->node())) Pointers::Send(snap->node(), call, event);
  }
  Ref<UserTimeEvent> event_;
  bool dragging_ = false;
};

static const Registered<IngameSubMenuUI> subMenu("IngameSubMenuUI");
static const Registered<IngameLeftTopMenuUI> leftTop("IngameLeftTopMenuUI");
static const Registered<IngameMenuLayerContentsUI> contents("IngameMenuLayerContentsUI");
static const Registered<IngameMainBtnOnOffBtn> onOff("IngameMainBtnOnOffBtn");
static const Registered<MainMenuUI> mainMenu("MainMenuUI");
static const Registered<IngameMainMenuEventBanner> banner("IngameMainMenuEventBanner");
