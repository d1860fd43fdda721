#pragma once
// The tabs of the training field's menu, for whoever leads the player to one of them.
#include "client.hpp"

enum class EMainMenu { MAIN, AFK, CHANLLENGE, REVOLUTIONROAD };
inline Event<EMainMenu> SetMainMenuState;
inline bool isMainTab = false;  // the player's own screen covers the field
