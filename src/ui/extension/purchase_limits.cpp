#include "ui/extension/purchase_limits.hpp"

#include "model/rules/numbered.hpp"
#include "state/user_info.hpp"

namespace ExtendedHelper {

using RandomShop = LimitedRandomShopInfo;
static constexpr auto userCounts = NUMBERED(RandomShop, userBuyCount, 8);
static constexpr auto serverCounts = NUMBERED(RandomShop, buyCount, 8);

static std::int32_t Remaining(const LimitedShopItemInfoScript& item, std::int32_t limit,
                              const decltype(userCounts)& counts) {
  auto& shop = ZKUserInfo::my.limitedRandomShopInfo;
  bool known = shop && item.slotGroup >= 1 && item.slotGroup <= counts.size();
  return known ? limit - counts.Get(*shop, item.slotGroup) : 0;
}
bool IsRandomShopRemainUserPurchasedCount(const LimitedShopItemInfoScript& item) {
  return GetRandomShopRemainUserPurchasedCount(item) > 0;
}
std::int32_t GetRandomShopRemainUserPurchasedCount(const LimitedShopItemInfoScript& item) {
  return Remaining(item, item.userItemCount, userCounts);
}
std::int32_t GetRandomShopRemainServerPurchasedCount(const LimitedShopItemInfoScript& item) {
  return Remaining(item, item.buyItemCount, serverCounts);
}

}  // namespace ExtendedHelper
