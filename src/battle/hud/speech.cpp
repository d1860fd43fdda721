/*
 * Each Speak goes through its lines in order, waiting for Say to finish one before the next, and
 * then destroys the bubble, whose OnDestroy calls onComplete. Say loads the face, starts the
 * typing and waits until the line's time is over.
 */
#include "battle/hud/speech.hpp"

#include "engine/random_looks.hpp"
#include "state/icons.hpp"

Task<> SpeechTextNoticeUI::Say(int profileID, int descID, float typing, float seconds) {
  auto end = Clock::Game() + seconds;        // the face may take a part of it
  co_await Icons::LoadResourceIconAsync(profile, profileID, Icons::Scale::Medium);
  descText->SetTextTyping(descID, typing);
  co_await Until([=]() mutable {             // a popup would hide the words
    // Moves the end along with the clock, so a line with 2 seconds left still has about 2 when the
    // popup closes.
    if (Managers::Popup().IsShowPopup()) end += Clock::Delta();
    return Clock::Game() >= end;
  });
}

Task<> SpeechTextNoticeUI::Speak(std::vector<SpeechTriggerInfo> lines, float seconds) {
  constexpr float Typing = 0.5f;
  for (auto& line : lines) {
    nameText->SetStringID(line.nameID);
    co_await Say(line.profileID, line.descID, Typing, seconds);
  }
  node().Destroy();
}
Task<> SpeechTextNoticeUI::Speak(std::vector<SpeechTimeTriggerInfo> lines) {
  constexpr float Quick = 0.1f, LongestShake = 0.4f;
  Vec3 punch{12, Random::ForLooks(-3, 4), 0};
  Tween shake;
  nameText->node().SetActive(!nameText->text()->text->empty());  // mostly the face tells who speaks
  for (auto& line : lines) {
    // A line of 0.2 seconds shakes for 0.2, one of 3 only for 0.4.
    if (line.textSpeed <= Quick && !shake.Active())
      shake = Tween::PunchPosition(node(), punch, std::min(LongestShake, line.durationTime), 8, 1);
    co_await Say(line.profileID, line.descID, line.textSpeed, line.durationTime);
  }
  node().Destroy();
}

static const Registered<SpeechTextNoticeUI> registered("SpeechTextNoticeUI");
