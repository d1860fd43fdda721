#pragma once
#include <string>

// Opens a web page outside the program. Only http and https addresses are opened; false for others.
bool OpenAddress(const std::string& address);
