/*
 * Guards a button whose press starts a request. Press disables the button, blocks input, starts a
 * timeout and hands over to the subclass's ActionAfterClickButton. PlayEffect then runs until its
 * time is up or a touch cancels it, and ReactiveUI lifts the block and refreshes the panel.
 */
#include "ui/lists/base_delay_ui.hpp"

#include "engine/ui/input.hpp"

void BaseDelayUI::Start() {
  delayButtonExtension_ = delayButton->node().Get<ButtonExtension>();
  delayButton->clicked.SubscribeFirst(EffectSeconds(), this, [this] { Press(); });
  TriggerWhenClosePopupEquipResult = [self = Handle<BaseDelayUI>(this)] { if (self) self->ReactiveUI(); };
}

void BaseDelayUI::Press() {
  if (CheckErrorWhenPressButton()) return;
  delayButton->interactable = false;
  // Renewed for each press, so a touch that cut the last effect short doesn't cancel the next.
  effect_.Renew();
  activeDelayTrigger_ = true;
  block_.emplace();
  Run(GiveUpWaiting(++press_));
  ActionAfterClickButton();
}

Task<> BaseDelayUI::GiveUpWaiting(int press) {
  co_await Seconds(5);
  // BeReady also raises press_, which makes older timers void: press 1 that has been answered
  // leaves press_ at 2, and its timer does nothing.
  if (press == press_) BeReady();
}
void BaseDelayUI::BeReady() {
  ++press_;
  block_.reset();
  ShowEffects(false);
  if (delayButtonExtension_) delayButtonExtension_->usePushWhenPress = true;
}

Task<> BaseDelayUI::PlayEffect() {
  auto cancel = effect_.Token();
  ShowEffects(true);
  if (delayButtonExtension_) delayButtonExtension_->usePushWhenPress = false;
  double end = Clock::Game() + EffectSeconds();
  co_await Until([=] { return cancel.Cancelled() || Clock::Game() >= end; });
  if (!cancel.Cancelled()) activeDelayTrigger_ = false;
}

void BaseDelayUI::Update() {
  // The flag limits the cancelling to the time between a press and the end of its effect.
  if (!activeDelayTrigger_ || !Input::PointerHeld()) return;
  activeDelayTrigger_ = false;
  effect_.Cancel();
}

void BaseDelayUI::ReactiveUI() {
  BeReady();
  UpdateUI();
}

void BaseDelayUI::ShowEffects(bool shown) {
  for (auto& effect : {enchanceEffect.get(), enchanceBGEffect.get()}) if (effect) effect->node().SetActive(shown);
}
