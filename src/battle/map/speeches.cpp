/*
 * Opens speech bubbles over the master canvas and lets zones on the map speak once to the leader.
 * A zone that isn't done starts to notice units when it is loaded; the leader's entry runs Speak
 * and then Done.
 */
#include "battle/map/speeches.hpp"

#include "core/resource_manager.hpp"
#include "ui/widgets/canvas_fit.hpp"

Task<SpeechTextNoticeUI*> MapSpeech::Open() {
  auto* canvas = UICanvas::MasterCanvas ? &UICanvas::MasterCanvas->node() : nullptr;
  auto made = co_await Managers::Resource().Instantiate("common", "SpeechTextNotice", canvas);
  if (!made) co_return nullptr;
  if (auto* rect = made->rect()) rect->Stretch();
  bubble_ = made->Get<SpeechTextNoticeUI>();
  co_return bubble_.get();
}
Task<> MapSpeech::Say(std::vector<SpeechTriggerInfo> lines, std::function<void()> onEnd) {
  auto* bubble = co_await Open();
  if (!bubble) {                             // nothing waits for words that can't be heard
    if (onEnd) onEnd();
    co_return;
  }
  bubble->onComplete = std::move(onEnd);
  bubble->Init(std::move(lines), 3);
}
Task<> MapSpeech::Say(std::vector<SpeechTimeTriggerInfo> lines) {
  if (auto* bubble = co_await Open()) bubble->Init(std::move(lines));
}

Task<> SpeakingZone::Load() {
  if (!isDone) Notice(true);
  co_return;
}
void SpeakingZone::Enter(UnitLogic& unit) {
  // The flag is set before any delay or loading, so walking in again meanwhile doesn't start a
  // second speech. Other units leave it unset.
  if (IsLocalLeader(unit) && !std::exchange(speaks_, true)) Run(SpeakOnce());
}
Task<> SpeakingZone::SpeakOnce() {
  co_await Speak();
  // Comes once the bubble has its lines or couldn't be made, not after the last line.
  Done();
}
Task<> SpeechTimeTrigger::Speak() {
  if (startDelay > 0) co_await Seconds(startDelay);
  co_await speech.Say(listSpeech);
}

static const Registered<SpeechTrigger> speech("SpeechTrigger");
static const Registered<SpeechTimeTrigger> timedSpeech("SpeechTimeTrigger");
