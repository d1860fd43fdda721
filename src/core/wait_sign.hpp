#pragma once
// The sign that an answer is awaited, seen while one of these lives. A task that holds it takes it along when it ends,
// also with its popup:
//
//   std::optional<WaitSign> sign(std::in_place);
//   auto answer = co_await Managers::Server().Send(...);
//   sign.reset();
#include "core/managers.hpp"

class WaitSign {
 public:
  WaitSign() { if (!shown_++) Managers::Popup().ShowWait(); }
  ~WaitSign() { if (!--shown_ && Managers::Has<PopupManager>()) Managers::Popup().CloseWait(); }
  WaitSign(const WaitSign&) = delete;

 private:
  inline static int shown_ = 0;
};
