// The floors of the challenge, and what the chosen one brings.
#include "core/game_connection.hpp"
#include "model/rules/sequences.hpp"
#include "scenes/challenge/floor_rewards.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/icons.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

// Lets the player pick a floor of the challenge, shows its missions and condition, and starts the
// fight there. One value, selectChallengeFloor_, ties it together: a tapped icon sets it, the
// icons watch it to move their mark, and the popup watches it to change the details. Starting
// stores it in Chosen before the scene is loaded. The stars run on their own.
class ChallengeFloorIconUI final : public Component {
 public:
  Setting<int> floor{this, "floor"};
  Link<Button> iconBtn{this, "iconBtn"};
  Link<Image> mapImage{this, "mapImage"};
  Link<ZWTMPro> titleOnText{this, "titleOnText"};
  Link<Node> selectObj{this, "selectObj"};

  void Init(Value<int>& chosen) {
    auto info = Tables().FOCInfo.Find(&FOCInfoScript::floorNumber, floor.value);
    node().SetActive(bool(info));
    // A floor missing from the table hides its icon and subscribes to nothing.
    if (!info) return;
    titleOnText->SetStringID(info->floorNameString);
    Run(Icons::Show(mapImage, Icons::Named("ui/scene/challenge", "challenge_floor_{}", floor.value)));
    // Held by reference: the value belongs to the popup and must live as long as this icon
    // listens.
    iconBtn->clicked.Subscribe(this, [this, &chosen] { chosen.Set(floor); });
    chosen.Watch(this, [this](int now) { selectObj->SetActive(now == floor); });
  }
};

// Stars behind the map that shine one after the other, each once before any does again
class StarUIEffectManager final : public Component {
 public:
  Links<Image> uiEffects{this, "uiEffects"};

 private:
  void Start() override {
    for (auto& star : uiEffects) if (star) star->color.value.a = 0;
    Run(Shine());
  }
  Task<> Shine() {
    constexpr float FadeSeconds = 0.5f;
    std::vector<Handle<Image>> stars;
    for (auto& star : uiEffects) if (star) stars.push_back(star.get());
    Handle<Image> before;
    // One star alone could not take turns, so with fewer than two the loop is never entered and
    // the stars stay at alpha 0.
    while (stars.size() > 1) {
      Extension::Shuffle(stars);
      for (auto& star : stars) {
        // Empty only for the very first star. Each turn lasts 0.5 + 2 + 3 = 5.5 seconds, so four
        // stars need 22 for a round.
        if (before) Tweens::Fade(*before, 0, FadeSeconds);
        Tweens::Fade(*star, 1, FadeSeconds);
        before = star;
        co_await Seconds(FadeSeconds + 2);
        Tween::PunchScale(star->node(), {0.8f, 0.8f, 0}, 1, 2, 0.5f);
        co_await Seconds(3);
      }
    }
  }
};

class PopupChallengeDungeonSelect final : public PopupBase {
 public:
  Link<Button> startBtn{this, "startBtn"}, closeBtn{this, "closeBtn"};
  Link<Node> mapUI{this, "mapUI"};
  Link<IngameChallengeMissionInfoUI> missionInfoUI{this, "missionInfoUI"};
  Link<ZWTMPro> clearConditionText{this, "clearConditionText"};

 private:
  void Start() override {
    startBtn->clicked.Subscribe(this, [this] {
      Chosen<ChallengeFight> = {.floor = selectChallengeFloor_};
      Managers::Scene().LoadScene(Define::Scene::Challenge);
    });
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // Hidden icons are included, because Init is what decides whether an icon is active.
    for (auto* icon : mapUI->GetAllInChildren<ChallengeFloorIconUI>(Hidden::Include)) icon->Init(selectChallengeFloor_);
    selectChallengeFloor_.Watch(this, [this](int floor) {
      missionInfoUI->Init(floor);
      if (auto info = Tables().FOCInfo.Find(&FOCInfoScript::floorNumber, floor))
        clearConditionText->SetText(Managers::String().GetString(info->clearConditionString));
    });
    Run(Refresh());
  }
  Task<> Refresh() {                           // what was found on earlier runs
    // Uses the floor chosen when the answer arrives, which may differ from the one at the time of
    // asking.
    if (co_await SendUntilAnswered(GetFloorOfChallengeDataReq()) == Errors::S_OK)
      missionInfoUI->Init(selectChallengeFloor_);
  }
  Value<int> selectChallengeFloor_{1};
};

}  // namespace
static const Registered<ChallengeFloorIconUI> icon("ChallengeFloorIconUI");
static const Registered<StarUIEffectManager> stars("StarUIEffectManager");
static const RegisteredPopup<PopupChallengeDungeonSelect> lobby("PopupChallengeDungeonSelect");
