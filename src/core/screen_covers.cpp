/*
 * Shows the wait sign once a second has passed with the line up throughout; it never ends by
 * itself.
 */
#include "core/screen_covers.hpp"

#include "core/game_connection.hpp"

Task<> ShowWaitSoon() {
  constexpr double Moment = 1;
  std::optional<WaitSign> sign;
  for (auto since = Clock::Real();; co_await NextFrame()) {
    if (!Managers::Server().IsConnected()) since = Clock::Real();
    if (Clock::Real() - since < Moment) sign.reset();
    else if (!sign) sign.emplace();
  }
}
