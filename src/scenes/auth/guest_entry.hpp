#pragma once
// Goes through sign-in as a guest without anybody at the screen, for pictures and trials.
#include "client.hpp"

Task<> EnterAsGuest();
