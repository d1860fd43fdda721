/*
 * Asks the player whether to skip the running cutscene, or skips it at once when the stored number
 * equals the current seasonCount. AskToSkipScenario hands Skip to the popup as its yes answer; the
 * popup calls it while closing, then stores whether to stay silent.
 */
#include "scenes/scenario/skip.hpp"

#include "engine/prefs.hpp"
#include "model/popups/common.hpp"
#include "scenes/scenario/director.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

constexpr auto SilentDay = "scenario_skip_today_key";

std::optional<int> Today() {
  auto& days = ZKUserInfo::my.AttendanceData;
  return days ? std::optional(int(days->seasonCount)) : std::nullopt;
}
void Skip() { if (auto* director = ScenarioDirector::Current()) director->SkipScenario(); }

}  // namespace

void AskToSkipScenario() {
  if (Today() && Prefs::Has(SilentDay) && Prefs::GetInt(SilentDay) == *Today()) return Skip();
  auto question = New<PBYesNo>();
  question->subjectYes = Skip;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupScenarioSkip, question);
}

class PopupScenarioSkip final : public PopupOf<PBYesNo> {
 public:
  Link<Button> OkBtn{this, "OkBtn"}, CancelBtn{this, "CancelBtn"};
  Link<Toggle> todayToggle{this, "todayToggle"};  // no more questions today

 private:
  void Start() override {
    OkBtn->clicked.Subscribe(this, [this] { clickYes_ = true; Close(); });
    CancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
  }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (auto& answer = clickYes_ ? arg->subjectYes : arg->subjectNo) answer();
    // With seasonCount 12 and the toggle on, 12 is stored and AskToSkipScenario skips without
    // asking; with it off, 11 is stored, so the two differ and the question comes again.
    if (clickYes_ && Today()) Prefs::SetInt(SilentDay, *Today() - !todayToggle->isOn);
  }
  bool clickYes_ = false;
};

static const RegisteredPopup<PopupScenarioSkip> registered("PopupScenarioSkip");
