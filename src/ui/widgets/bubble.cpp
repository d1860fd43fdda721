/*
 * Runs a speech bubble as a coroutine that grows it, types the text, waits and shrinks it, and
 * picks the lines that units say in it. Each run holds a token from turn_ and tests it after
 * waiting, so that a run overtaken by a newer one leaves the bubble alone. UnitVoiceUIHelper feeds
 * its list to the UnitVoiceUI on the same object, which must be there.
 */
#include "ui/widgets/bubble.hpp"

#include "state/units/voices.hpp"

// Here, so that it is compiled once and not in every screen.
Bubble::Bubble() = default;

using Define::GameVoiceType;

void Bubble::Silence() {
  turn_.Cancel();
  speaks_ = false;
  Tween::Kill(*rect);
  Tween::Kill(rect->node());
  aniObject->SetActive(false);
}
void Bubble::Say(int stringID, float seconds) {
  Silence();
  // Set before Speak shows the object, because Awake hides it while this is false.
  speaks_ = true;
  Run(Speak(stringID, seconds, turn_.Renew()));
}
Task<> Bubble::Speak(int stringID, float seconds, CancelToken turn) {
  aniObject->SetActive(true);
  rect->node().scale = {};
  Tween::Scale(rect->node(), {1, 1, 1}, duration).SetEase(Ease::InOutBounce);
  desc->SetTextTyping(stringID, typingDuration, Ease::Linear, duration);
  // The time counts from the start of the growth: with the defaults of 5 and 0.3 seconds, the
  // bubble stands at full size for 4.7.
  co_await Seconds(seconds);
  if (!turn.Cancelled()) co_await Shrink(turn);
}
Task<> Bubble::Shrink(CancelToken turn) {
  // Cleared as the shrinking starts, so CheckPlaying is already false while the bubble is still
  // visible, and another OffUI does nothing.
  speaks_ = false;
  co_await Tween::Scale(rect->node(), {}, duration).SetEase(Ease::OutCubic).Ended();
  if (!turn.Cancelled()) aniObject->SetActive(false);
}
void Bubble::OffUI() {
  if (speaks_) Run(Shrink(turn_.Renew()));
}

// Lines of units ------------------------------------------------------------------------------------------

int UnitVoiceUI::GetVoiceString(int unitID, GameVoiceType line) {
  using enum GameVoiceType;
  using Row = UnitVoiceScript;
  static constexpr struct { GameVoiceType line; std::int32_t Row::* text; std::int32_t Row::* otherwise;
  } texts[] = {{uDialogMain_01, &Row::mainVoice01, nullptr},
               {uDialogMain_02, &Row::mainVoice02, nullptr},
               {uDialogMain_03, &Row::mainVoice03, nullptr},
               {uDialogMain_ex_01, &Row::mainVoice_ex01, &Row::mainVoice01},
               {uDialogMain_ex_02, &Row::mainVoice_ex02, &Row::mainVoice02},
               {uDialogMain_ex_03, &Row::mainVoice_ex03, &Row::mainVoice03},
               {uAgitDialog_01, &Row::agitVoice01, nullptr},
               {uAgitDialog_02, &Row::agitVoice02, nullptr},
               {uAgitDialog_03, &Row::agitVoice03, nullptr},
               {uExpeditionStart, &Row::expeditionstart, nullptr},
               {uExpeditionEnd, &Row::expeditionend, nullptr},
               {uAwaken, &Row::awaken, nullptr},
               {uSignature, &Row::signature, nullptr}};
  auto voices = DataManager::GetUnitVoiceByUnitID(unitID);
  auto known = std::ranges::find(texts, line, [](auto& one) { return one.line; });
  if (!voices || known == std::end(texts)) return -1;
  int text = (*voices).*known->text;
  // Only a negative text falls back to the plain line: -1 in mainVoice_ex01 and 120 in mainVoice01
  // give 120, but a 0 stays 0.
  return text < 0 && known->otherwise ? (*voices).*known->otherwise : text;
}
void UnitVoiceUI::AddNotice(int unitID, GameVoiceType line) {
  // Comes before the lookup, so the previous line goes away even when the unit has no text for
  // this one.
  Silence();
  if (int text = GetVoiceString(unitID, line); text > 0) Say(text);
}

void UnitVoiceUIHelper::Start() {
  if (touchButton) touchButton->clicked.SubscribeFirst(1, this, [this] { Next(); });
  Next();
}
void UnitVoiceUIHelper::Init(std::vector<int> lines) {
  lisStringID = std::move(lines);
  waited_ = 0;
  Next();
}
void UnitVoiceUIHelper::Update() {
  if ((waited_ += Clock::Delta()) <= maxDelayTime) return;
  waited_ = 0;
  Next();
}
void UnitVoiceUIHelper::Next() {
  auto& lines = lisStringID.value;
  if (lines.empty()) return;
  // Checked before the read, as Init may have brought a shorter list; three lines go 0, 1, 2, 0.
  if (crtIndex_ >= lines.size()) crtIndex_ = 0;
  node().Get<UnitVoiceUI>()->AddNotice(lines[crtIndex_++]);
}

static const Registered<UnitVoiceUI> voice("UnitVoiceUI");
static const Registered<UnitVoiceUIHelper> helper("UnitVoiceUIHelper");
