// Small pieces that layouts of tutorials are made of.
#include "core/device_manager.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/item_icon.hpp"

// Starts at 1, so an event whose arg1 is 0 names no part.
enum class ETUTORIAL_ACTIVE_UI_TYPE {
  BATTLE_BTN = 1,
  AUTO_BTN,
  ACTIVE_SKILL,
  ULTIMATE_SKILL,
  METAMORPHOSIS_SKILL,
  JOYSTICK_INDECATE
};
// The index of a name is its enum value, so the empty first entry fills the unused 0; AUTO_BTN is
// 2 and has its name at [2].
constexpr auto EnumNames(ETUTORIAL_ACTIVE_UI_TYPE) {
  return std::to_array<std::string_view>(
      {"", "BATTLE_BTN", "AUTO_BTN", "ACTIVE_SKILL", "ULTIMATE_SKILL", "METAMORPHOSIS_SKILL", "JOYSTICK_INDECATE"});
}

namespace {

// Part of the battle's screen that tutorials show and hide.
class TutorialOnOffUI final : public Component {
 public:
  Link<Node> obj{this, "obj"};
  Setting<ETUTORIAL_ACTIVE_UI_TYPE> uiType{this, "uiType"};
  Setting<int> TurnOffJoystickUI{this, "TurnOffJoystickUI", 1};  // an event with this hides the whole part

 private:
  void Awake() override {
    // arg1 picks the part for both event types. ActiveUI acts on obj alone, while InActiveUI can
    // also switch off this component's own node.
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      bool meant = event.arg1 == int(uiType.value);
      if (event.tutorialEventType == TutorialEventType::ActiveUI && meant && !NeedsNoStick()) obj->SetActive(true);
      if (event.tutorialEventType != TutorialEventType::InActiveUI) return;
      if (meant) obj->SetActive(false);
      // Checked apart from arg1: with arg1 = 2 and arg2 = 1, the AUTO_BTN part hides its obj, and
      // each part whose setting is 1 hides its whole node.
      if (event.arg2 == TurnOffJoystickUI) node().SetActive(false);
    });
  }
  // Keeps the joystick hint from being turned on for Google Play Games on PC; InActiveUI doesn't
  // ask this and still hides it.
  bool NeedsNoStick() const {
    return uiType == ETUTORIAL_ACTIVE_UI_TYPE::JOYSTICK_INDECATE && Managers::Device().IsOnPCForGooglePlayGames();
  }
};

class TutorialImageSetter final : public Component {             // shows a picture a second later
 public:
  Link<Node> guideImg{this, "guideImg"};

 private:
  void Start() override { Run(SetGuideImage()); }
  Task<> SetGuideImage() {
    co_await Seconds(1);
    guideImg->SetActive(true);
  }
};

class TutorialUIRebuilder final : public Component {  // places texts that fit themselves before they are drawn
 public:
  Link<RectTransform> rectToRebuild{this, "rectToRebuild"};

 private:
  void Start() override {
    // The change is marked first, so that Settle has this rect to work on.
    Layout::Changed(rectToRebuild->node());
    Layout::Settle();
  }
};

class TutorialGetProfileIcon final : public Component {          // the player's own portrait
 public:
  Link<ResourceIconUI> resourceIconUI{this, "resourceIconUI"};

 private:
  void Start() override {
    // Needs accountInfo to be loaded before this widget starts.
    resourceIconUI->Init(Extension::ToID(Defines::ProfileType::ProfileImage, ZKUserInfo::my.accountInfo->profileUnit));
  }
};

const Registered<TutorialOnOffUI> onOff("TutorialOnOffUI");
const Registered<TutorialImageSetter> imageSetter("TutorialImageSetter");
const Registered<TutorialUIRebuilder> rebuilder("TutorialUIRebuilder");
const Registered<TutorialGetProfileIcon> profileIcon("TutorialGetProfileIcon");

}  // namespace
