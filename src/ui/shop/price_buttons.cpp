/*
 * Fills the price parts of shop buttons and the reward lines of a product. A button shows either a
 * ready text or an icon with an amount, and each setter switches to its own kind, so the last call
 * decides.
 */
#include "ui/shop/price_buttons.hpp"

#include "model/rules/numbers.hpp"
#include "state/items/item_catalogue.hpp"

namespace {

// Takes either button by the names of its fields.
template <class Button>
void ShowText(Button& button, bool text) {
  if (button.resourcePriceObj) button.resourcePriceObj->SetActive(!text);
  button.textPriceObj->SetActive(text);
}
template <class Button>
void ShowItems(Button& button, std::int64_t itemType, std::int64_t amount) {
  ShowText(button, false);
  // Without this part there is no icon or amount to fill; the text has been hidden all the same.
  if (!button.resourcePriceObj) return;
  button.resourceIcon->Init(itemType);
  button.resourcePriceText->SetPlain(Extension::ValueToString(amount));
}

}  // namespace

void ShopBuyButton::SetTextPrice(const std::string& price) {
  ShowText(*this, true);
  textPrice->text = price;
}
void ShopBuyButton::SetResoucePrice(std::int64_t itemType, std::int64_t amount) { ShowItems(*this, itemType, amount); }

void ShopBuySalesButton::SetTextPrice(const std::string& sale, const std::string& regular) {
  ShowText(*this, true);
  textPrice->text = sale;
  textPrice2->text = "<s>" + regular + "</s>";
}
void ShopBuySalesButton::SetResoucePrice(std::int64_t itemType, std::int64_t amount) {
  ShowItems(*this, itemType, amount);
}

void ProductReward::Set(std::int64_t itemType, std::int64_t count) {
  auto row = DataManager::GetItemInfoScriptData(itemType);
  // An unknown item leaves the line wholly as it was, never half filled.
  if (!row) return;
  icon->Init(itemType);
  nameText->SetStringID(row->nameID);
  countText->SetPlain(Extension::ValueToString(count));
}

static const Registered<ShopBuyButton> buyButton("ShopBuyButton");
static const Registered<ShopBuySalesButton> salesButton("ShopBuySalesButton");
static const Registered<ProductReward> reward("ProductReward");
