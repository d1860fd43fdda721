/*
 * Sends one request and keeps its buttons locked until the outcome is known. Beside the request
 * runs a task for the wait sign and, where the server may have acted on it, one that waits for the
 * player to be signed in again after a lost answer. Buttons and guard ask the same condition, so
 * they open together.
 */
#include "core/request_guard.hpp"

#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/screen_covers.hpp"

RequestGuard::RequestGuard(ButtonLinks buttons) : buttons_(std::move(buttons)) {}
RequestGuard::~RequestGuard() = default;

static bool IsLost(const Awaited& answer) { return answer.Result().error == Errors::E_Client_ConnectFailedServer; }
static Task<> ShowSign(Awaited answer) {
  // The sign's task never ends by itself; leaving this scope ends it.
  auto sign = ShowWaitSoon();
  co_await Until([=] { return answer.Over(); });
}
// It goes on when the popup that asked is gone: those below it may show what was before, too.
static Task<> RenewOnceBack(Awaited answer, Handle<Node> asker, std::shared_ptr<bool> renewed) {
  constexpr int NoAnswer = 700052;
  auto visit = Managers::Server().Visit();
  co_await Until([=] { return answer.Over(); });
  bool lost = IsLost(answer) && !visit.Cancelled();
  if (lost && Managers::Server().IsConnected()) ShowPush(NoAnswer, PushState::DOWN);
  else if (lost) {
    // One acknowledgement isn't enough if the line is down again by the time this resumes.
    do co_await NextOf(GameServerEvents::OnSignUserAck);
    while (!visit.Cancelled() && !Managers::Server().IsConnected());  // it was lost again meanwhile
    if (!visit.Cancelled()) Managers::Popup().Renew(asker.get());
  }
  *renewed = true;
}

Handle<Node> RequestGuard::Asker() const {
  if (owner_) return &owner_->node();
  auto* button = buttons_.empty() ? nullptr : dynamic_cast<Component*>(buttons_[0]->Target());
  return button ? &button->node() : nullptr;
}

Awaited RequestGuard::Ask(const RequestData& request) {
  if (Waiting()) return {};
  auto answer = Managers::Server().Ask(request);
  bool mayBeDone = !request.step && Managers::Server().IsConnected();  // of a step the connection tells
  auto renewed = std::make_shared<bool>(!mayBeDone);
  if (mayBeDone) Start(RenewOnceBack(answer, Asker(), renewed));
  sign_ = std::make_shared<Task<>>(ShowSign(answer));
  // It holds copies only, as a button may ask it after the guard is gone.
  auto over = [=] { return answer.Over() && (!IsLost(answer) || *renewed); };
  asked_ = {std::make_shared<Awaited::Turn>(), over};
  for (auto* link : buttons_)
    if (auto* button = dynamic_cast<Selectable*>(link->Target())) button->LockUntil(over);
  return answer;
}
