#pragma once
// All that others can see of a player: who he is, and the party with which he fights in a mode.
#include "player.hpp"

namespace sample {

Ref<UserFullData> ProfileOf(Player& player, Defines::PartyType party);  // with the story's when he has none of that type
std::int64_t PowerOf(Player& player, const Party& party);

}  // namespace sample
