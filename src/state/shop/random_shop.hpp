#pragma once
// The limited random shop with its eight slots.
#include <algorithm>

#include "client.hpp"

namespace ZKUserInfo {

int GetRandomShopServerPurchasedCount(int slot);        // by all players; slots count from 1
int GetRandomShopUserPurchedCount(int slot);            // by the player
std::vector<std::pair<int, int>> GetRandomShopIndex();  // each slot and the product in it

}  // namespace ZKUserInfo

// Whole days until it changes, besides what is left of today; days count from Monday, 0.
constexpr int RandomShopDaysLeft(int openDay, int today) {
  return openDay > today ? openDay - today - 1 : std::max(0, 6 + openDay - today);
}
