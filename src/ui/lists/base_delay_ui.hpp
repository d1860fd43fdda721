#pragma once
// A panel with one button that asks the server for a growth step: the input stays blocked until the
// answer's popup closes, and an effect plays before it, which a touch cuts short.
#include "core/managers.hpp"
#include "engine/ui/controls.hpp"
#include "engine/world/particles.hpp"
#include "ui/widgets/buttons.hpp"

class DelayUI : public Component {
 public:
  Link<Button> delayButton{this, "delayButton"};
  Link<Particles> enchanceEffect{this, "enchanceEffect"};
  Link<Particles> enchanceBGEffect{this, "enchanceBGEffect"};
  std::function<void()> TriggerWhenClosePopupEquipResult;    // for the popup that shows the result

  virtual void UpdateUI() {}                                 // also makes the button usable again
  Task<> PlayEffect();                                       // when the answer is there, before its popup opens
  virtual void ReactiveUI();                                 // the popup has closed, or the request failed

 protected:
  virtual bool CheckErrorWhenPressButton() { return false; }  // true refuses the press
  virtual void ActionAfterClickButton() = 0;                 // sends the request
  void Start() override;
  void Update() override;

 private:
  void Press();
  static Task<> GiveUpWaiting(Handle<DelayUI> panel, std::shared_ptr<bool> answered);
  void ShowEffects(bool shown);
  double EffectSeconds() const { return enchanceEffect ? enchanceEffect->duration : 0; }

  Handle<ButtonExtension> delayButtonExtension_;
  std::shared_ptr<bool> answered_ = std::make_shared<bool>(true);
  CancelSource effect_;
  bool activeDelayTrigger_ = false;
};

// T is what the panel shows.
template <class T>
class BaseDelayUI : public DelayUI {
 public:
  void Init(T info) { Info = std::move(info); UpdateUI(); }

 protected:
  T Info{};
};
