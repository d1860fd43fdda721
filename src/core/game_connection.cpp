#include "core/game_connection.hpp"

static Task<> Insist(RequestData request, std::shared_ptr<Awaited::Turn> answer, CancelToken visit) {
  while (!visit.Cancelled()) {
    auto asked = Managers::Server().Ask(request);
    co_await Until([=] { return asked.Over(); });
    auto result = asked.Result();
    if (result.over) {
      *answer = result;
      co_return;
    }
    co_await RealSeconds(1);
    co_await Until([=] { return visit.Cancelled() || Managers::Server().IsConnected(); });
  }
}

Awaited AskUntilAnswered(const RequestData& request) {
  auto answer = std::make_shared<Awaited::Turn>();
  auto visit = Managers::Server().Visit();
  Start(Insist(request, answer, visit));
  return {answer, [visit] { return visit.Cancelled(); }};
}
