/*
 * Settles who won an arena bet, whose data to show, and what a stake is worth.
 */
#include "state/arena/bets.hpp"

namespace Bets {

Side WinnerByRank(int left, int right) {
  if (left == right) return Side::Draw;
  // Rank 0 means unranked and loses to any rank: 3 against 5 gives Left, 0 against 5 Right.
  return left == 0 || (right != 0 && right < left) ? Side::Right : Side::Left;
}
Side Winner(const WorldRankerArenaBettingData& match) {
  auto rank = [](const Ref<WorldRankerArenaPlayAccountData>& player) { return player ? player->warRank : 0; };
  return WinnerByRank(rank(match.targetAccountData1), rank(match.targetAccountData2));
}
Ref<AccountSimpleData> PlayerOn(const WorldRankerArenaBettingData& match, Side side) {
  auto& player = side == Side::Right ? match.targetAccountData2 : match.targetAccountData1;
  return player ? player->playData : nullptr;
}
std::int64_t StakeOn(const WorldRankerArenaBettingData& match, Side side) {
  return match.myBetAccountID == (side == Side::Right ? match.accountID2 : match.accountID1) ? match.myBettingCoin : 0;
}
// Multiplied before dividing, and fractions are dropped: 7 on the right gives 8.
std::int64_t Expected(std::int64_t stake, Side side) { return side == Side::Right ? stake * 12 / 10 : stake; }

}  // namespace Bets
