/*
 * Adds sounds, particles, notices and state displays to buttons and toggles. Most of the
 * components hook onto a control in Start, or get the pointer events themselves, and play their
 * clips through Sound, which skips an unwanted or unset one. ButtonExtension and AdvButton also
 * answer presses on a control that is off, the first behind a time guard. TouchEffectUI belongs to
 * no control and polls the pointer in every Update.
 */
#include "ui/widgets/buttons.hpp"

#include "core/notices.hpp"
#include "core/sound_manager.hpp"
#include "engine/ui/input.hpp"

static const Registered<UIButtonExtension> uiButtonExtension("UIButtonExtension");
static const Registered<ButtonExtension> buttonExtension("ButtonExtension");
static const Registered<ButtonSound> buttonSound("ButtonSound");
static const Registered<AdvButton> advButton("AdvButton");
static const Registered<UIToggleExtension> uiToggleExtension("UIToggleExtension");
static const Registered<TogglesControlToggle> togglesControlToggle("TogglesControlToggle");
static const Registered<TouchEffectUI> touchEffectUI("TouchEffectUI");

namespace {

void Sound(bool wanted, const ClipSetting& clip) {
  if (wanted && clip.value) Managers::Sound().Play(clip.value, Define::Sound::Effect);
}

}  // namespace

// Buttons ---------------------------------------------------------------------------------------

void UIButtonExtension::Start() {
  auto* button = node().Get<Button>();
  if (!button) return;
  // Particle and sound are subscribed apart, so each has its own three seconds. The link is tested
  // again at the click, since the particles may be gone by then.
  if (onParticle) button->clicked.SubscribeFirst(3, this, [this] { if (onParticle) Run(PlayParticle()); });
  if (onClickSound.value) button->clicked.SubscribeFirst(3, this, [this] { Sound(true, onClickSound); });
}
Task<> UIButtonExtension::PlayParticle() {
  onParticle->node().SetActive(true);
  onParticle->Play();
  // Keep this wait within the three seconds between accepted clicks: at 5, the run of a click at
  // second 0 would hide the particles of a click at second 3 after only two seconds.
  co_await Seconds(deactiveParticleSystemInTime);
  if (onParticle) onParticle->node().SetActive(false);
}

bool ButtonExtension::CheckDelay() {
  if (Guarding()) return true;
  // The setting is in milliseconds and the clock in seconds, so 500 guards for 0.5. The call that
  // starts the guard still returns false, which lets the first notice through.
  if (useDelay && delayTime > 0) guardEnd_ = Clock::Game() + delayTime / 1000.0;
  return false;
}
void ButtonExtension::CancelDelay() { if (useDelay) guardEnd_ = 0; }

void ButtonExtension::OnPointerDown(PointerEvent& event) {
  if (event.button != 0) return;
  Sound(useDownSound, downButtonSound);
  if (!button) return;
  // If the press at 10.0 switches the button off, a second tap at 10.3 falls before 10.4 and shows
  // no notice. This guard works without useDelay too.
  if (button->interactable) guardEnd_ = Clock::Game() + 0.4;  // the second tap of a double one asks for no reason
  else if (!CheckDelay() && usePushWhenPress)
    ShowPush(otherReason ? otherReason : strDescPush.value, 2, pushStyle, posWhenPress);
}
void ButtonExtension::OnPointerUp(PointerEvent& event) {
  if (event.button == 0) Sound(useUpSound, upButtonSound);
}

void TellWhyOff(const Button& button, int text) {
  if (auto* extension = button.node().Get<ButtonExtension>()) extension->otherReason = text;
}

// Sounds for every pointer button, where ButtonExtension takes only button 0.
void ButtonSound::OnPointerDown(PointerEvent&) { Sound(bUseDownSound, downButtonSound); }
void ButtonSound::OnPointerUp(PointerEvent&) { Sound(bUseUpSound, upButtonSound); }

void AdvButton::OnPointerDown(PointerEvent& event) {
  if (IsInteractable()) {
    Button::OnPointerDown(event);
    return Sound(useSound, downButtonAudioClip);
  }
  // The base class never sees a press while the button is off. The callback runs first, and the
  // popup and the push notice don't exclude each other.
  if (triggerDownInactive) triggerDownInactive();
  if (usePopupConfirm) {
    auto arg = New<PBConfirm>();
    arg->strTitleID = strDescTitle;
    arg->strDescID = strDescConfirm;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupConfirm, arg);
  }
  if (usePopupPush) ShowPush(strDescPush, pushStyle);
}
void AdvButton::OnPointerUp(PointerEvent& event) {
  // The state is read anew at the release, so a press and its release can take different branches.
  if (IsInteractable()) {
    Button::OnPointerUp(event);
    Sound(useUpSound, upButtonAudioClip);
  } else if (triggerUpInactive) {
    triggerUpInactive();
  }
}

// Toggles ---------------------------------------------------------------------------------------

void UIToggleExtension::Start() {
  auto* toggle = node().Get<Toggle>();
  if (!toggle) return;
  toggle->isOn.Watch(this, [this](bool on) { Show(on); });
  // Whether the toggle is usable is polled, and the two markers show opposite answers.
  if (lockImage)
    WatchPolled(
        this, [toggle] { return !toggle->interactable; }, [this](bool off) { lockImage->SetActive(off); });
  if (lockOffImage)
    WatchPolled(
        this, [toggle] { return toggle->interactable.value; },
        [this](bool usable) { lockOffImage->SetActive(usable); });
  // The particles follow the state turning on, whoever changes it, while the sound follows clicks,
  // in both directions.
  if (onParticle) toggle->isOn.Watch(this, [this](bool on) { if (on) ClientEffect(); });
  if (onClickSound.value) toggle->clicked.Subscribe(this, [this] { Sound(true, onClickSound); });
}
void UIToggleExtension::Show(bool on) {
  for (auto& shown : visibleObj) {
    if (!shown) continue;
    shown->SetActive(on);
    // Only what appears is animated, and it has to be active first; hiding is immediate.
    if (on && bCheckmarkAni) Grow(*shown);
  }
  for (auto& shown : invisibleObj) if (shown) shown->SetActive(!on);
  for (auto& graphic : colorObject) if (graphic) graphic->color = on ? onColor.value : offColor.value;
}
void UIToggleExtension::Grow(Node& shown) const {
  bool wide = direction == UIToggleExtension_EDIRECTION::RIGHT || direction == UIToggleExtension_EDIRECTION::LEFT;
  // Flattens one axis to zero and leaves the other at 1, so the tween has a single axis to
  // restore. RIGHT and LEFT act alike, as do UP and DOWN.
  shown.scale = wide ? Vec3{0, 1, 1} : Vec3{1, 0, 1};
  (wide ? Tween::ScaleX(shown, 1, aniDuration) : Tween::ScaleY(shown, 1, aniDuration)).SetEase(Ease::OutCirc);
}
void UIToggleExtension::SetText(int stringID) {
  // Hidden texts are included because one of the two markers is normally hidden when this is
  // called.
  for (auto& marker : {lockImage.get(), lockOffImage.get()})
    if (auto* text = marker ? marker->GetInChildren<ZWTMPro>(Hidden::Include) : nullptr) text->SetStringID(stringID);
}
void UIToggleExtension::OffVisibleObj() {
  for (auto& shown : visibleObj) if (shown) shown->SetActive(false);
}

void TogglesControlToggle::Start() {
  Handle<Toggle> all = node().Get<Toggle>();
  if (!all) return;
  all->isOn.Watch(this, [this](bool on) {
    // Acts on switching on only. One toggle going off switches this one off, and passing that on
    // would switch off all the others.
    if (on) for (auto& toggle : isOnToggle) if (toggle) toggle->isOn = true;
  });
  // Missing links are skipped and don't count as off, so an empty list leaves this true and the
  // toggle starts on.
  bool allOn = true;
  for (auto& toggle : isOnToggle) {
    if (!toggle) continue;
    allOn &= toggle->isOn;
    toggle->isOn.Watch(this, [all](bool on) { if (!on && all) all->isOn = false; });
  }
  if (allOn) all->isOn = true;
}

void TouchEffectUI::Update() {
  auto play = [this](Particles* effect) {
    if (!effect) return;
    // The pointer is turned into a point on this object's plane and then into world space, where
    // the effect is placed before it plays.
    auto at = FromScreen(node(), Input::PointerPosition());
    effect->node().SetWorldPosition(node().ToWorld({at.x, at.y, 0}));
    effect->node().SetActive(true);          // hidden until the first touch
    effect->Play();
  };
  if (Input::PointerDown()) play(particleStart.get());
  if (Input::PointerUp()) play(particleEnd.get());
}
