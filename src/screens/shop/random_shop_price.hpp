#pragma once
// What the goods of the random shop cost, and how many of them the player can buy at once.
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

std::int64_t RandomShopCurrency(const LimitedShopItemInfoScript& goods);  // 0: they are free
void ShowRandomShopPrice(const LimitedShopItemInfoScript& goods, int count, ResourceIconUI* icon, ZWTMPro& text);
std::int64_t MostRandomShopGoods(const LimitedShopItemInfoScript& goods);
