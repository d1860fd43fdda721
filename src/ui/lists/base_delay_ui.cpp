#include "ui/lists/base_delay_ui.hpp"

#include "engine/ui/input.hpp"

void DelayUI::Start() {
  delayButtonExtension_ = delayButton->node().Get<ButtonExtension>();
  delayButton->clicked.SubscribeFirst(EffectSeconds(), this, [this] { Press(); });
  TriggerWhenClosePopupEquipResult = [self = Handle<DelayUI>(this)] { if (self) self->ReactiveUI(); };
}

void DelayUI::Press() {
  if (CheckErrorWhenPressButton()) return;
  delayButton->interactable = false;
  effect_.Renew();
  activeDelayTrigger_ = true;
  Managers::Popup().OpenBlockInputUI();
  *answered_ = true;
  answered_ = std::make_shared<bool>(false);
  engine::Start(GiveUpWaiting(this, answered_));
  ActionAfterClickButton();
}

// Outlives the panel: a closed one must not leave the input blocked.
Task<> DelayUI::GiveUpWaiting(Handle<DelayUI> panel, std::shared_ptr<bool> answered) {
  co_await Seconds(5);
  if (*answered) co_return;
  Managers::Popup().CloseBlockInputUI();
  if (!panel) co_return;
  panel->ShowEffects(false);
  if (panel->delayButtonExtension_) panel->delayButtonExtension_->usePushWhenPress = true;
}

Task<> DelayUI::PlayEffect() {
  auto cancel = effect_.Token();
  ShowEffects(true);
  if (delayButtonExtension_) delayButtonExtension_->usePushWhenPress = false;
  double end = Clock::Game() + EffectSeconds();
  co_await Until([=] { return cancel.Cancelled() || Clock::Game() >= end; });
  if (!cancel.Cancelled()) activeDelayTrigger_ = false;
}

void DelayUI::Update() {
  if (!activeDelayTrigger_ || !Input::PointerHeld()) return;
  activeDelayTrigger_ = false;
  effect_.Cancel();
}

void DelayUI::ReactiveUI() {
  *answered_ = true;
  if (delayButtonExtension_) delayButtonExtension_->usePushWhenPress = true;
  ShowEffects(false);
  UpdateUI();
  Managers::Popup().CloseBlockInputUI();
}

void DelayUI::ShowEffects(bool shown) {
  for (auto& effect : {enchanceEffect.get(), enchanceBGEffect.get()}) if (effect) effect->node().SetActive(shown);
}
