#pragma once
// Says what went wrong where no popup can, and offers the two ways on: again, or out.
#include "client.hpp"

namespace FailurePanel {
Task<bool> AskRetry(std::string what);                     // false: the player quits
// Whether to try again; otherwise is what the other button says.
Task<bool> Ask(std::string what, std::string otherwise);
bool Asks();                                               // waits for the player
}
