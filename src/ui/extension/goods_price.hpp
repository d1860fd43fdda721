#pragma once
// The buy button of the shop's goods: how many the player may still buy, and the price. And why goods are
// locked.
#include "client.hpp"

namespace DataManager {

struct PurchaseCount {
  int stringID = 0;  // of the line; 0 keeps the one it has
  std::int64_t left = 0, limit = 0;
};
std::optional<PurchaseCount> PurchaseCountOf(const ShopInfo& goods);  // none: the goods have no limit to show

struct GoodsPrice {
  std::optional<std::string> text;  // free, or in money
  Ref<ItemData> item;               // or so many of an item; without both the price stays as it stands
};
GoodsPrice PriceOf(const ShopInfo& goods);
GoodsPrice PriceOf(const ShopInfo& sale, const ShopInfo& normal);  // the kind follows the normal goods

// Any button with buyCountText (a ZWTMPro or none), SetTextPrice and SetResoucePrice.
template <class Button>
void SetGoodsPriceButton(Button& button, const ShopInfo& goods) {
  auto count = button.buyCountText ? PurchaseCountOf(goods) : std::nullopt;
  if (button.buyCountText) button.buyCountText->node().SetActive(bool(count));
  if (count) {
    if (count->stringID) button.buyCountText->SetStringID(count->stringID);
    button.buyCountText->SetText(count->left, count->limit);
  }
  button.node().SetActive(true);
  auto price = PriceOf(goods);
  if (price.text) button.SetTextPrice(*price.text);
  if (price.item) button.SetResoucePrice(price.item->ItemType, price.item->ItemCount);
}
// A button that shows the normal price beside that of a sale.
template <class Button>
void SetGoodsPriceButton(Button& button, const ShopInfo& sale, const ShopInfo& normal) {
  button.node().SetActive(true);
  auto price = PriceOf(sale, normal);
  if (price.text) button.SetTextPrice(*price.text, PriceOf(normal).text.value_or(""));
  if (price.item) button.SetResoucePrice(price.item->ItemType, price.item->ItemCount);
}

std::string GetGoodsOpenErrorString(const ShopInfo& goods,
                                    Define::GoodsOpenError error);  // "" when there is nothing to say

}  // namespace DataManager
