// New units and ignition weapons, a card for each. A tap leads on, but not before the card was seen.
#include "core/sound_manager.hpp"
#include "core/tutorial.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/popups/summon.hpp"
#include "screens/summon/unit_reveal.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using Define::Sound;

namespace {

void NextStep() {
  Managers::Get<PlayingTutorial>().OnDispatchTutorial.Fire({.tutorialEventType = TutorialEventType::NextStep});
}

// The shared half of both popups. A subclass's Reveal calls ShowCard and then awaits Tap for each
// card, while the handler that the subclass puts on closeBtn in its Start decides which presses
// count and sets tapped_.
template <class Arg>
class PopupGetNew : public PopupOf<Arg> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Links<Node> effectList{this, "effectList", Optional};                // seen with each card
  Link<CanvasGroup> canvasGroup{this, "canvasGroup"};
  Setting<float> waitTime{this, "waitTime", 3};              // seconds in which no tap counts

 protected:
  void PressBackButton() override {}                         // the cards must be seen
  // The callback is taken out of the argument before it is called, so it runs at most once, even
  // if it leads to another close with the same argument. The base class closes first.
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (auto next = std::exchange(this->arg->onClose, {})) next();
  }

  void ShowCard(const Setting<Ref<AudioClip>>& sound) {
    if (sound.value) Managers::Sound().Play(sound, Sound::Effect);
    Tweens::FadeIn(canvasGroup->node(), 0.5f);
    ShowEffects(true);
    // A tap that came before this card, say during a skill movie, must not skip it. One that comes
    // while the card still unveils is kept, and Tap then returns without a further press.
    tapped_ = false;
  }
  Task<> Tap() {
    co_await Until([this] { return tapped_; });
    co_await EndOfFrame();
    ShowEffects(false);
  }
  void ShowEffects(bool shown) { for (auto& effect : effectList) effect->SetActive(shown); }

  // Set by the subclass's button handler, cleared by ShowCard, awaited by Tap.
  bool tapped_ = false;
};

class PopupGetNewUnit final : public PopupGetNew<PBGetNewUnit> {
 public:
  UnitReveal card{this};
  Setting<Ref<AudioClip>> sfx_NewUnit{this, "sfx_NewUnit"};

 private:
  void Start() override {
    // The lambda is mutable because it keeps the time of the next valid tap in itself, and each
    // accepted tap starts the wait again. With waitTime 3 and the popup opened at second 10, a tap
    // at 12 is ignored, one at 14 counts, and the next can count from 17 on.
    closeBtn->clicked.Subscribe(this, [this, next = Clock::Real() + waitTime]() mutable {
      if (Clock::Real() < next) return;
      next = Clock::Real() + waitTime;
      tapped_ = true;
    });
    card.Start();
    Run(Reveal());
  }
  Task<> Reveal() {
    constexpr float Shadow = 2;
    for (int unitID : arg->newUnitList) {
      auto unit = DataManager::GetUnitInfo(unitID);
      // A unit without data ends the run: those after it are not shown, and the popup closes.
      if (!unit) break;
      co_await card.PlaySkill(unit);
      ShowCard(sfx_NewUnit);
      co_await card.Unveil(unit, Shadow);
      if (!card.IsAncient(*unit)) card.Speak(*unit);         // he spoke while he showed his skill
      co_await Tap();
    }
    Close();
  }
};

class PopupGetNewWeapon final : public PopupGetNew<PBGetNewWeapon> {
 public:
  Link<Image> weaponIamge{this, "weaponIamge"};
  Link<ZWTMPro> titleText{this, "titleText"}, weaponNameText{this, "weaponNameText"},
      weaponTypeText{this, "weaponTypeText"};
  Setting<Ref<AudioClip>> sfx_NewWeapon{this, "sfx_NewWeapon"};
  Setting<bool> isTutorial{this, "isTutorial"};              // a step of a tutorial shows the weapon of its template

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this, opened = Clock::Real()] {
      if (Clock::Real() - opened < waitTime) return;
      tapped_ = true;
      if (isTutorial) NextStep();
    });
    // In a tutorial Reveal doesn't run, so newWeaponList is not read and the popup doesn't close
    // by itself. Each tap after the wait only reports NextStep.
    if (isTutorial) return void(sfx_NewWeapon.value && Managers::Sound().Play(sfx_NewWeapon, Sound::Effect));
    weaponTypeText->node().SetActive(false);
    Run(Reveal());
  }
  void OnClosePopup() override {
    // Dropped before the base class can call it, so in a tutorial nothing but the tutorial itself
    // leads on from here.
    if (isTutorial) arg->onClose = {};
    PopupGetNew::OnClosePopup();
  }
  Task<> Reveal() {
    for (auto weapon : arg->newWeaponList) {
      auto item = DataManager::GetItemInfoScriptData(weapon);
      if (!item || !Tables().IgnitionWeaponInfo.Find(&IgnitionWeaponInfoScript::itemType, weapon)) break;
      // The icon loads beside the card; neither the sound nor the fade waits for it.
      Run(Icons::LoadResourceIconAsync(weaponIamge, weapon, Icons::Scale::Large));
      weaponNameText->SetStringID(item->nameID);
      ShowCard(sfx_NewWeapon);
      co_await Tap();
    }
    Close();
  }
};

// The one unit that a tutorial shows; it says itself when to close it.
class PopupTutorialGetNewUnit final : public PopupBase {
 public:
  Setting<int> tutorialUnitID{this, "tutorialUnitID", -1};
  Setting<float> waitTime{this, "waitTime", 3};
  UnitCard card{this};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void PressBackButton() override {}
  void Start() override {
    // Without unit data the card stays as the template has it, but the button below still works,
    // so the tutorial can go on.
    if (auto unit = DataManager::GetUnitInfo(tutorialUnitID)) Run(card.Load(unit));
    closeBtn->clicked.Subscribe(this, [this, opened = Clock::Real()] {
      if (Clock::Real() - opened >= waitTime) NextStep();
    });
  }
};

static const RegisteredPopup<PopupGetNewUnit> units("PopupGetNewUnit", {
    .staysCurrent = true,
    .example = Examples::Of<PBGetNewUnit>([](auto& arg) { arg.newUnitList = {Examples::Aren, Examples::Mir}; })});
static const RegisteredPopup<PopupGetNewWeapon> weapons("PopupGetNewWeapon", {
    .staysCurrent = true,
    .example = Examples::Of<PBGetNewWeapon>([](auto& arg) { arg.newWeaponList = {3'009'002, 3'009'003}; })});
static const RegisteredPopup<PopupTutorialGetNewUnit> tutorialUnit("PopupTutorialGetNewUnit");

}  // namespace
