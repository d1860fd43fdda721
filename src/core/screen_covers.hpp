#pragma once
// What lies over the whole screen while one of these lives. Whoever holds it takes it along when he ends: a task with
// its popup, a panel with its screen.
//
//   std::optional<WaitSign> sign(std::in_place);
//   auto answer = co_await Managers::Server().Send(...);
//   sign.reset();
#include "core/managers.hpp"
#include "engine/task.hpp"

template <void (PopupManager::*Show)(), void (PopupManager::*Close)()>
class ScreenCover {
 public:
  ScreenCover() { if (!shown_++) (Managers::Popup().*Show)(); }
  ~ScreenCover() { if (!--shown_ && Managers::Has<PopupManager>()) (Managers::Popup().*Close)(); }
  ScreenCover(const ScreenCover&) = delete;

 private:
  inline static int shown_ = 0;
};

using WaitSign = ScreenCover<&PopupManager::ShowWait, &PopupManager::CloseWait>;  // an answer is awaited
// No touch arrives. A task that opens something with an answer holds one until then: it would lie over what the player
// opens meanwhile.
using InputBlock = ScreenCover<&PopupManager::OpenBlockInputUI, &PopupManager::CloseBlockInputUI>;

// As long as this task lives, the sign shows whenever it takes longer than a moment. About a broken line the player
// reads elsewhere.
Task<> ShowWaitSoon();
