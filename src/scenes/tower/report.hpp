#pragma once
// What a run in a tower waits for: it goes on with the answer, and the player sees that this is awaited.
#include "core/game_connection.hpp"
#include "core/screen_covers.hpp"

template <class Packet>
Task<Reply<Packet>> ReportRun(Request<Packet> request) {
  auto sign = ShowWaitSoon();
  co_return co_await SendUntilAnswered(request);
}
