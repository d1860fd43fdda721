#pragma once
// People and things on a map that speak to the player when his party comes.
#include "battle/hud/speech.hpp"
#include "battle/map/trigger.hpp"

// A bubble over the display. It speaks for the component that runs it.
class MapSpeech {
 public:
  // Goes on as soon as the bubble is seen.
  Task<> Say(std::vector<SpeechTriggerInfo> lines, std::function<void()> onEnd = {});
  Task<> Say(std::vector<SpeechTimeTriggerInfo> lines);
  void Remove() { if (bubble_) bubble_->node().Destroy(); }

 private:
  Task<SpeechTextNoticeUI*> Open();
  Handle<SpeechTextNoticeUI> bubble_;
};

class SpeakingZone : public BaseTrigger {    // speaks once, to the leader
 public:
  void RemoveSpeech() { speech.Remove(); }
  Task<> Load() override;                    // it hears him from then on
  void Enter(UnitLogic& unit) override;

 protected:
  virtual Task<> Speak() = 0;
  MapSpeech speech;

 private:
  Task<> SpeakOnce();
  bool speaks_ = false;
};

class SpeechTrigger final : public SpeakingZone {
 public:
  Setting<std::vector<SpeechTriggerInfo>> listSpeech{this, "listSpeech", {{}}};

 private:
  Task<> Speak() override { return speech.Say(listSpeech); }
};
class SpeechTimeTrigger final : public SpeakingZone {  // each line has its own pace
 public:
  Setting<std::vector<SpeechTimeTriggerInfo>> listSpeech{this, "listSpeech", {{}}};
  Setting<float> startDelay{this, "startDelay"};

 private:
  Task<> Speak() override;
};
