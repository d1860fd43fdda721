/*
 * Reads the numbered slot fields of the player's limited random shop through one helper. Slots run
 * from 1 to 8.
 */
#include "state/shop/random_shop.hpp"

#include "model/rules/numbered.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

static constexpr auto products = NUMBERED(LimitedRandomShopInfo, slotIndex, 8);
static constexpr auto sold = NUMBERED(LimitedRandomShopInfo, buyCount, 8);
static constexpr auto bought = NUMBERED(LimitedRandomShopInfo, userBuyCount, 8);

static int Slot(const auto& fields, int slot) {
  // Gives 0 as long as there is no shop record, so callers needn't check for it.
  return my.limitedRandomShopInfo ? fields.Get(*my.limitedRandomShopInfo, slot) : 0;
}
int GetRandomShopServerPurchasedCount(int slot) { return Slot(sold, slot); }
int GetRandomShopUserPurchedCount(int slot) { return Slot(bought, slot); }
std::vector<std::pair<int, int>> GetRandomShopIndex() {
  std::vector<std::pair<int, int>> slots;
  // Starts at 1 and includes the last number; without a shop record it still gives all slots, each
  // with product 0.
  for (int slot = 1; slot <= products.size(); ++slot) slots.emplace_back(slot, Slot(products, slot));
  return slots;
}

}  // namespace ZKUserInfo
