#pragma once
// A panel with one button that asks the server for a growth step: the input stays blocked until the
// answer's popup closes, and an effect plays before it, which a touch cuts short.
#include "core/screen_covers.hpp"
#include "engine/ui/controls.hpp"
#include "engine/world/particles.hpp"
#include "ui/widgets/buttons.hpp"

class BaseDelayUI : public Component {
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
  void UnblockInput() { block_.reset(); }                    // earlier than by itself, say for a question

 private:
  void Press();
  Task<> GiveUpWaiting(int press);
  void BeReady();
  void ShowEffects(bool shown);
  double EffectSeconds() const { return enchanceEffect ? enchanceEffect->duration.value : 0.f; }

  Handle<ButtonExtension> delayButtonExtension_;
  std::optional<InputBlock> block_;
  int press_ = 0;                                            // whose answer is awaited
  CancelSource effect_;
  bool activeDelayTrigger_ = false;
};
