/*
 * Repeats a request in a task of its own until it is answered, has failed too often or the player
 * signs out. Task and caller share the answer's slot, so the task needs nobody to wait for it.
 */
#include "core/game_connection.hpp"

static Task<> Insist(RequestData request, std::shared_ptr<Awaited::Turn> answer, CancelToken visit) {
  constexpr int Tries = 5;  // that fail although the line holds: as good as refused
  for (int failed = 0; !visit.Cancelled();) {
    auto asked = Managers::Server().Ask(request);
    co_await Until([=] { return asked.Over(); });
    auto result = asked.Result();
    // Only failures in a row on a standing line count; a lost connection starts again at 0, and
    // the fifth failure ends it with an error.
    failed = Managers::Server().IsConnected() ? failed + 1 : 0;
    if (!result.over && failed == Tries) result = {.over = true, .error = Errors::E_Client_Unknown};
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
