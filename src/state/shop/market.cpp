/*
 * Finds tradable item numbers in two steps: a category's table row names its group, and the group
 * holds the list. A missing step gives null.
 */
#include "state/shop/market.hpp"

#include "state/tables/indexes.hpp"

using namespace Defines;

namespace DataManager {

const TradeCategories* GetTradeGroup(TradeItemGroup group) { return indexes.dicTradeGroup.Find(group); }
const std::vector<std::int64_t>* GetTradeCategory(TradeItemCategory category) {
  auto tab = Tables().TradeTapType.Find(&TradeTapTypeScript::tradeItemCategory, category);
  auto* group = tab ? GetTradeGroup(TradeItemGroup(tab->tapGroup)) : nullptr;
  return group ? group->Find(category) : nullptr;
}

}  // namespace DataManager
