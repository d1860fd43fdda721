#pragma once
// Says what went wrong where no popup can, and offers the two ways on: again, or out.
#include "client.hpp"

namespace FailurePanel {
Task<bool> AskRetry(std::string what);                     // false: the player quits
Task<bool> Ask(std::string what, std::string otherwise);   // whether to try again; otherwise is what the other button says
bool Asks();                                               // waits for the player
}
