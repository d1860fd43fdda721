#pragma once
// What the game's buttons and toggles do beside their work: they sound, sparkle, and say why they are off.
#include "core/managers.hpp"
#include "engine/audio/clip.hpp"
#include "engine/ui/controls.hpp"
#include "engine/world/particles.hpp"
#include "model/popups/common.hpp"
#include "ui/text/zw_tmpro.hpp"

using ClipSetting = Setting<Ref<AudioClip>>;

// A particle and a sound for each click, but not more than one in three seconds.
class UIButtonExtension final : public Component {
 public:
  ClipSetting onClickSound{this, "onClickSound"};
  Link<Particles> onParticle{this, "onParticle"};
  Setting<float> deactiveParticleSystemInTime{this, "deactiveParticleSystemInTime", 3};

 private:
  void Start() override;
  Task<> PlayParticle();
};

// Sounds of press and release; pressed while it is off, the button can show a notice, which a guard keeps from
// repeating.
class ButtonExtension final : public Component, public PressHandler {
 public:
  Link<Button> button{this, "button", Optional};             // the one on the same object when there is none
  Setting<int> delayTime{this, "delayTime", 1000};           // milliseconds of the guard
  Setting<bool> useDelay{this, "useDelay", false};
  Setting<bool> useDownSound{this, "useDownSound", false}, useUpSound{this, "useUpSound", false};
  ClipSetting downButtonSound{this, "downButtonSound"}, upButtonSound{this, "upButtonSound"};
  Setting<bool> usePushWhenPress{this, "usePushWhenPress", false};
  Setting<int> strDescPush{this, "strDescPush", -1};
  Setting<Defines::PopupPush_STATE> pushStyle{this, "pushStyle"};
  Setting<Defines::PopupPush_POSITION_STATE> posWhenPress{this, "posWhenPress"};
  int otherReason = 0;                                       // told in place of strDescPush

  bool CheckDelay();                                         // true while the guard runs; else it begins
  void CancelDelay();
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;

 private:
  void Start() override { if (!button) button.Set(node().Get<Button>()); }
  bool Guarding() const { return Clock::Game() < guardEnd_; }
  double guardEnd_ = 0;
};

// Why a button is off now, where there can be other reasons than its usual one; 0: that one.
void TellWhyOff(const Button& button, int text);

class ButtonSound final : public Component, public PressHandler {
 public:
  Setting<bool> bUseDownSound{this, "bUseDownSound", false}, bUseUpSound{this, "bUseUpSound", false};
  ClipSetting downButtonSound{this, "downButtonSound"}, upButtonSound{this, "upButtonSound"};
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
};

// A button that explains itself when it is pressed while it is off.
class AdvButton final : public Button {
 public:
  Setting<bool> useSound{this, "useSound", false}, useUpSound{this, "useUpSound", false};
  ClipSetting downButtonAudioClip{this, "downButtonAudioClip"}, upButtonAudioClip{this, "upButtonAudioClip"};
  Setting<bool> usePopupPush{this, "usePopupPush", false}, usePopupConfirm{this, "usePopupConfirm", false};
  Setting<int> strDescPush{this, "strDescPush", -1}, strDescTitle{this, "strDescTitle", -1},
      strDescConfirm{this, "strDescConfirm", -1};
  Setting<Defines::PopupPush_STATE> pushStyle{this, "pushStyle"};
  std::function<void()> triggerDownInactive, triggerUpInactive;

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
};

enum class UIToggleExtension_EDIRECTION { UP, RIGHT, LEFT, DOWN };

// What a toggle shows in each of its states.
class UIToggleExtension final : public Component {
 public:
  Links<Node> visibleObj{this, "visibleObj"}, invisibleObj{this, "invisibleObj"};  // while it is on, while it is off
  Link<Node> lockImage{this, "lockImage"}, lockOffImage{this, "lockOffImage"};  // while it can't be used, while it can
  Setting<Color> onColor{this, "onColor"}, offColor{this, "offColor"};
  Links<Graphic> colorObject{this, "colorObject"};
  ClipSetting onClickSound{this, "onClickSound"};
  Link<Particles> onParticle{this, "onParticle"};
  Setting<bool> bCheckmarkAni{this, "bCheckmarkAni", false};                       // the objects grow in
  Setting<UIToggleExtension_EDIRECTION> direction{this, "direction"};
  Setting<float> aniDuration{this, "aniDuration", 0.3f};

  void SetText(int stringID);                                                      // on both lock markers
  void OffVisibleObj();
  void ClientEffect() { if (onParticle) onParticle->Play(); }

 private:
  void Start() override;
  void Show(bool on);
  void Grow(Node& shown) const;
};

// Switches all its toggles on, and is on itself while all of them are.
class TogglesControlToggle final : public Component {
 public:
  Links<Toggle> isOnToggle{this, "isOnToggle"};

 private:
  void Start() override;
};

// Sparks where the screen is touched and let go.
class TouchEffectUI final : public Component {
 public:
  Link<Particles> particleStart{this, "particleStart"}, particleEnd{this, "particleEnd"};

 private:
  void Update() override;
};
