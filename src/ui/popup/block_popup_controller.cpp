/*
 * Mutes the master sound while its node is enabled and closes the cover and the wait display on
 * request. ClosePopup() only posts a flag, and the next Update() acts on it.
 */
#include "ui/popup/block_popup_controller.hpp"

#include "core/option.hpp"
#include "core/sound_manager.hpp"
#include "ui/popup/popup_stack.hpp"

void BlockPopupController::ClosePopup() {
  Loop::Post([] {
    if (auto* controller = Scene::FindFirst<BlockPopupController>(Hidden::Include)) controller->close_ = true;
  });
}
void BlockPopupController::OnEnable() {
  // A request left from an earlier showing must not close this one.
  close_ = false;
  Managers::Sound().SetSound(Define::Sound::Master, 0);
}
void BlockPopupController::OnDisable() {
  // The volume follows the player's option, not the value before muting.
  bool silent = Managers::Option().GetGamePlayOption(Defines::GamePlayOption::Sound, 0) == 0;
  Managers::Sound().SetSound(Define::Sound::Master, silent ? 0 : 100);
}
void BlockPopupController::Update() {
  if (!std::exchange(close_, false)) return;
  auto& popups = Managers::Get<PopupStack>();
  popups.CloseBlackUI();
  popups.CloseWait();
}

static const Registered<BlockPopupController> registered("BlockPopupController");
