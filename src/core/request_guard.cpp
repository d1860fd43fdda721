#include "core/request_guard.hpp"

#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/screen_covers.hpp"

RequestGuard::RequestGuard(ButtonLinks buttons) : buttons_(std::move(buttons)) {}
RequestGuard::~RequestGuard() = default;

static bool IsLost(const Awaited& answer) { return answer.Result().error == Errors::E_Client_ConnectFailedServer; }
static Task<> Follow(Awaited answer, bool isStep, Handle<Node> asker) {
  constexpr int NoAnswer = 700052;
  {
    auto sign = ShowWaitSoon();
    co_await Until([=] { return answer.Over(); });
  }
  if (!IsLost(answer) || isStep) co_return;  // of a step the connection tells
  if (Managers::Server().IsConnected()) co_return ShowPush(NoAnswer, PushState::DOWN);
  co_await NextOf(GameServerEvents::OnSignUserAck);
  if (asker) Managers::Popup().Renew(*asker);
}

Handle<Node> RequestGuard::Asker() const {
  if (owner_) return &owner_->node();
  auto* button = buttons_.empty() ? nullptr : dynamic_cast<Component*>(buttons_[0]->Target());
  return button ? &button->node() : nullptr;
}

Awaited RequestGuard::Ask(const RequestData& request) {
  if (Waiting()) return {};
  auto answer = Managers::Server().Ask(request);
  // What it waits for keeps the sign of that, which goes with the screen.
  auto follows = std::make_shared<Task<>>(Follow(answer, request.step, Asker()));
  auto over = [=] { return answer.Over() && (!IsLost(answer) || follows->Done()); };
  asked_ = {std::make_shared<Awaited::Turn>(), over};
  for (auto* link : buttons_)
    if (auto* button = dynamic_cast<Selectable*>(link->Target())) button->LockUntil(over);
  return answer;
}
