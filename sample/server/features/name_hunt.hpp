#pragma once
// The hunt for the main world boss, as other features see it.
#include "../answer.hpp"

namespace sample {

int NameHuntRank(Visit& my);                     // the player's place this season; 0 if he has none

}  // namespace sample
