#include "core/request_guard.hpp"

Awaited RequestGuard::Ask(const RequestData& request) {
  if (Waiting()) return {};
  asked_ = Managers::Server().Ask(request);
  for (auto& button : buttons_) if (auto* one = button()) one->LockUntil([asked = asked_] { return asked.Over(); });
  return asked_;
}
