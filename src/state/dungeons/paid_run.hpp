#pragma once
// The start of a run that costs something, which can't be taken back.
#include "core/game_connection.hpp"

// Asks until it is known whether the run was paid, and pays once. Where only the answer was lost, signing in again
// tells that less is `held`; `answered` then does what the answer's handler would have done.
Task<Errors> PayRun(RequestData request, std::function<std::int64_t()> held, std::function<void()> answered);
// On its own: the answer's handler does all that follows.
void StartPaidRun(RequestData request, std::function<std::int64_t()> held, std::function<void()> answered);
