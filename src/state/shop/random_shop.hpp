#pragma once
// The limited random shop with its eight slots, and how much of any goods the player can buy at once.
#include <algorithm>

#include "client.hpp"

namespace ZKUserInfo {

int GetRandomShopServerPurchasedCount(int slot);        // by all players; slots count from 1
int GetRandomShopUserPurchedCount(int slot);            // by the player
std::vector<std::pair<int, int>> GetRandomShopIndex();  // each slot and the product in it

// Up to scriptMaxCount, or the general limit when that is negative. Below 0 when too much was bought already.
std::int64_t GetBuyableCountByShopInfo(const ShopInfo& goods, int scriptMaxCount);

}  // namespace ZKUserInfo

// Whole days until it changes, besides what is left of today; days count from Monday, 0.
constexpr int RandomShopDaysLeft(int openDay, int today) {
  return openDay > today ? openDay - today - 1 : std::max(0, 6 + openDay - today);
}
