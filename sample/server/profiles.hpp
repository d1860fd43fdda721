#pragma once
// All that others can see of a player: who he is, and the party with which he fights in a mode.
#include "player.hpp"

namespace sample {

Ref<Party> PartyOf(Player& player, Defines::PartyType type);  // a copy; of the story's when he has none of that type
Ref<UserFullData> ProfileOf(Player& player, const Party& party);
inline Ref<UserFullData> ProfileOf(Player& player, Defines::PartyType type) {
  return ProfileOf(player, *PartyOf(player, type));
}
std::int64_t PowerOf(Player& player, const Party& party);

}  // namespace sample
