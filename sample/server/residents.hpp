#pragma once
// The people who live in the sample world, so that nobody is alone in it: accounts like all others, played by the
// server.
#include "visit.hpp"

namespace sample {

std::vector<Player*> Residents(Visit& my);       // they move in when somebody first looks for company
bool LivesHere(const Player& player);
bool IsAbout(const Player& player);              // a resident who isn't asleep: every second one

}  // namespace sample
