/*
 * Turns a button off, waits for the given reply and turns the button on again, whether the wait
 * succeeded or threw.
 */
#include "ui/extension/button_lock.hpp"

#include "core/game_connection.hpp"

static Task<> Lock(Handle<Button> button, EPGameServer reply) {
  button->interactable = false;
  try {
    co_await Managers::Server().AwaitDelay(reply);
  } catch (...) {
    // The exception ends here, otherwise the button would stay off.
    LogFailure("waiting for a reply", std::current_exception());
  }
  if (button) button->interactable = true;  // its screen may be gone
}

void ExtendedHelper::LockUntilAck(Button& button, EPGameServer reply) { Start(Lock(&button, reply)); }
