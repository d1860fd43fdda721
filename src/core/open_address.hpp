#pragma once
#include <string>

// Opens a web page outside the program: only http and https addresses, and "/page" on the game's own host. False for
// others.
bool OpenAddress(std::string address);
