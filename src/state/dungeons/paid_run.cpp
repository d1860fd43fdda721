/*
 * Sends a request that costs something, and after a lost connection repeats it only if held()
 * shows that nothing was paid. PayRun lets one run begin at a time; StartPaidRun is for callers
 * that don't wait for its result.
 */
#include "state/dungeons/paid_run.hpp"

Task<Errors> PayRun(RequestData request, std::function<std::int64_t()> held, std::function<void()> answered) {
  constexpr int MostTries = 5;             // on lines that break: it is as good as refused
  static bool underWay = false;
  if (underWay || Managers::Scene().MoveScene()) co_return Errors::E_Client_Unknown;  // one begins already
  underWay = true;
  // Clears the flag on every way out, also when the coroutine is destroyed while it waits;
  // otherwise no further run could begin.
  struct End { ~End() { underWay = false; } } end;
  auto& server = Managers::Server();
  auto visit = server.Visit();
  for (int tries = 0; tries < MostTries; ++tries) {
    auto before = held();
    auto asked = server.Ask(request);
    co_await Until([=] { return asked.Over(); });
    if (asked.Result().over) co_return asked.Result().error;
    if (server.IsConnected()) break;       // left without an answer once more
    co_await Until([&] { return visit.Cancelled() || server.IsConnected(); });
    if (visit.Cancelled()) break;
    // With 3 held before, still 3 means nothing was taken, so it asks again; 2 means the payment
    // went through and only the answer was lost.
    if (held() >= before) continue;
    answered();
    co_return Errors::S_OK;
  }
  co_return Errors::E_Client_ConnectFailedServer;
}

void StartPaidRun(RequestData request, std::function<std::int64_t()> held, std::function<void()> answered) {
  // Passed as parameters, the values live in the coroutine's frame; captures would die with the
  // temporary lambda.
  Start([](auto request, auto held, auto answered) -> Task<> {
    co_await PayRun(std::move(request), std::move(held), std::move(answered));
  }(std::move(request), std::move(held), std::move(answered)));
}
