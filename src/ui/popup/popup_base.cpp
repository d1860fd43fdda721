/*
 * Ties a popup to the PopupStack: it joins the focus order when enabled, leaves it when closed,
 * and answers the back key while it is in front. A derived class that overrides OnEnable or
 * OnClosePopup has to call the one here, or this bookkeeping is skipped.
 */
#include "ui/popup/popup_base.hpp"

#include "core/sound_manager.hpp"
#include "engine/ui/input.hpp"
#include "ui/popup/popup_stack.hpp"

// Here, so that it is compiled once and not in every screen.
PopupBase::PopupBase() = default;

namespace {
PopupStack& Stack() { return Managers::Get<PopupStack>(); }
}  // namespace

void PopupBase::OnEnable() {
  Stack().AddFocus(*this);
  // Enabling can happen again while the subscription still lives. A second one would handle the
  // same key twice.
  if (backKey_.Live()) return;
  backKey_ = BackKey::Subscribe(this, [this] {
    if (!IsFocus() || Stack().IsOpenPopupTutorialContents()) return false;
    PressBackButton();
    return true;
  });
}
void PopupBase::OnClosePopup() {
  Stack().RemoveFocus(*this);
  Input::ResetFrame();  // the key that closed this popup doesn't reach the one below
  if (auto* music = node().Get<PopupBgmController>()) music->StopBgm();
}
void PopupBase::Close() { Stack().ClosePopupBox(this); }
bool PopupBase::IsFocus() const { return Stack().IsFocus(*this); }

void WarnOfOtherArg(const Ref<PopupArg>& given, const std::type_info& wanted) {
  if (!given) return;
  auto& record = *given;
  // A plain PopupArg is passed over in silence. Only a record of some other derived type is
  // logged.
  if (typeid(record) != typeid(PopupArg))
    LogWarning("A popup that takes {} was opened with {}", wanted.name(), typeid(record).name());
}

// Drawing and touch are switched apart, so a popup can stay visible while out of reach. Its music
// starts only when it is in reach.
void PopupBase::Show(bool seen, bool inReach) {
  if (auto* canvas = node().Get<Canvas>()) canvas->SetEnabled(seen);
  if (auto* touches = node().Get<TouchReceiver>()) touches->SetEnabled(inReach);
  if (auto* music = node().Get<PopupBgmController>(); music && inReach) music->Play();
}
void PopupBase::PlayAlarm() {
  if (alarmAudioSource.value) Managers::Sound().Play(alarmAudioSource.value, Define::Sound::Effect);
}

void PopupBgmController::PlayNow() {
  Managers::Sound().Play(bgm.value, Define::Sound::AnotherBgm);
  Managers::Sound().SetFocusAnotherBgm(true);
}
void PopupBgmController::StopBgm() { Managers::Sound().SetFocusAnotherBgm(false); }

static const Registered<PopupBgmController> registered("PopupBgmController");
