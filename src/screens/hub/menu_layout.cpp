// Parts of the field's display that aren't everywhere: each decides when it starts whether it is there at all.
#include "battle/mode.hpp"
#include "battle/scene.hpp"
#include "state/story/lessons.hpp"
#include "state/story/story.hpp"
#include "ui/widgets/animations.hpp"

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

// A menu that slides in, with the way to the roads.
class MainMenuUI final : public Component {
 public:
  Link<UIOpenAni> uiOpenAni{this, "uiOpenAni"};
  Link<Button> closeBtn{this, "closeBtn"}, RevolutionBtn{this, "RevolutionBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Run(uiOpenAni->SetFadeOut()); });
    RevolutionBtn->clicked.SubscribeFirst(3, this, [] {
      Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupRevolutionRoad);
    });
  }
};

static const Registered<IngameSubMenuUI> subMenu("IngameSubMenuUI");
static const Registered<IngameLeftTopMenuUI> leftTop("IngameLeftTopMenuUI");
static const Registered<IngameMenuLayerContentsUI> contents("IngameMenuLayerContentsUI");
static const Registered<IngameMainBtnOnOffBtn> onOff("IngameMainBtnOnOffBtn");
static const Registered<MainMenuUI> menu("MainMenuUI");
