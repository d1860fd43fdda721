#pragma once
// What players can trade with each other.
#include "client.hpp"
#include "tables/ordered_map.hpp"

namespace DataManager {

// Item numbers by category; none when nothing of it is traded.
using TradeCategories = OrderedMap<Defines::TradeItemCategory, std::vector<std::int64_t>>;
const TradeCategories* GetTradeGroup(Defines::TradeItemGroup group);
const std::vector<std::int64_t>* GetTradeCategory(Defines::TradeItemCategory category);

}  // namespace DataManager
