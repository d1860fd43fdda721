#pragma once
// The limited random shop: each slot has a stock for everyone and a limit for the player.
#include "client.hpp"

namespace ExtendedHelper {

bool IsRandomShopRemainUserPurchasedCount(const LimitedShopItemInfoScript& item);
std::int32_t GetRandomShopRemainUserPurchasedCount(const LimitedShopItemInfoScript& item);
std::int32_t GetRandomShopRemainServerPurchasedCount(const LimitedShopItemInfoScript& item);

}  // namespace ExtendedHelper
