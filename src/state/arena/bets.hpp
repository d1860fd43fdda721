#pragma once
// Bets on pairs of duellists: who is on which side, who wins, and what a stake may bring.
#include "client.hpp"

namespace Bets {

enum class Side { Left = 1, Right = 2, Draw = 99 };
inline Side Other(Side side) { return side == Side::Left ? Side::Right : Side::Left; }

Side WinnerByRank(int left, int right);      // the better one; 0 is no rank
Side Winner(const WorldRankerArenaBettingData& match);
Ref<AccountSimpleData> PlayerOn(const WorldRankerArenaBettingData& match, Side side);
std::int64_t StakeOn(const WorldRankerArenaBettingData& match, Side side);  // the player's own
std::int64_t Expected(std::int64_t stake, Side side);  // until the server tells more

}  // namespace Bets
