#pragma once
// Says what went wrong where no popup can, and offers the two ways on: again, or out. Its texts stand in the program
// itself, for there may be no others yet.
#include "client.hpp"

namespace FailurePanel {
enum class What { Service, Content, SignIn, Training, NextScene, Download, Storage };
enum class Otherwise { Quit, GoBack, NotNow };
// Whether to try again. `details` are for who is asked for help.
Task<bool> Ask(What what, Otherwise otherwise, std::string details = {});
Task<bool> AskRetry(What what, std::string details = {});  // false: the player quits
bool Asks();                                               // waits for the player
}
