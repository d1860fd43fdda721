/*
 * Works out how many more of a limited random shop item can be bought. The player's count and the
 * server's share one helper and differ in the limit and the counter passed to it.
 */
#include "ui/extension/purchase_limits.hpp"

#include "state/shop/random_shop.hpp"
#include "state/user_info.hpp"

namespace ExtendedHelper {

static std::int32_t Remaining(const LimitedShopItemInfoScript& item, std::int32_t limit, int (*bought)(int slot)) {
  constexpr int Slots = 8;
  bool known = ZKUserInfo::my.limitedRandomShopInfo && item.slotGroup >= 1 && item.slotGroup <= Slots;
  // A limit of 5 with 2 bought leaves 3; missing shop data or a slot group outside 1 to 8 gives 0.
  return known ? limit - bought(item.slotGroup) : 0;
}
bool IsRandomShopRemainUserPurchasedCount(const LimitedShopItemInfoScript& item) {
  return GetRandomShopRemainUserPurchasedCount(item) > 0;
}
std::int32_t GetRandomShopRemainUserPurchasedCount(const LimitedShopItemInfoScript& item) {
  return Remaining(item, item.userItemCount, ZKUserInfo::GetRandomShopUserPurchedCount);
}
std::int32_t GetRandomShopRemainServerPurchasedCount(const LimitedShopItemInfoScript& item) {
  return Remaining(item, item.buyItemCount, ZKUserInfo::GetRandomShopServerPurchasedCount);
}

}  // namespace ExtendedHelper
