#include "core/request_guard.hpp"

RequestGuard::RequestGuard(ButtonLinks buttons) : buttons_(std::move(buttons)) {}
RequestGuard::~RequestGuard() = default;

Awaited RequestGuard::Ask(const RequestData& request) {
  if (Waiting()) return {};
  asked_ = Managers::Server().Ask(request);
  for (auto* link : buttons_)
    if (auto* button = dynamic_cast<Selectable*>(link->Target()))
      button->LockUntil([asked = asked_] { return asked.Over(); });
  return asked_;
}
