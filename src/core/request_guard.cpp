#include "core/request_guard.hpp"

#include "core/notices.hpp"
#include "core/screen_covers.hpp"

RequestGuard::RequestGuard(ButtonLinks buttons) : buttons_(std::move(buttons)) {}
RequestGuard::~RequestGuard() = default;

static Task<> ShowWaitFor(Awaited answer, bool isStep) {
  constexpr int NoAnswer = 700052;
  {
    auto sign = ShowWaitSoon();
    co_await Until([=] { return answer.Over(); });
  }
  bool unanswered = answer.Result().error == Errors::E_Client_ConnectFailedServer;
  // Else the line tells, and of a step the connection does.
  if (unanswered && !isStep && Managers::Server().IsConnected()) ShowPush(NoAnswer, PushState::DOWN, false);
}

Awaited RequestGuard::Ask(const RequestData& request) {
  if (Waiting()) return {};
  auto answer = Managers::Server().Ask(request);
  // What it waits for keeps the sign, which goes with the screen.
  asked_ = {std::make_shared<Awaited::Turn>(),
            [=, sign = std::make_shared<Task<>>(ShowWaitFor(answer, request.step))] { return answer.Over(); }};
  for (auto* link : buttons_)
    if (auto* button = dynamic_cast<Selectable*>(link->Target()))
      button->LockUntil([=] { return answer.Over(); });
  return answer;
}
