#pragma once
// Prices as the shop's buttons show them, in money or in items, and one line of what goods bring.
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

// One of the two objects is seen: the price as a text, or so many of an item.
class ShopBuyButton final : public Component {
 public:
  Link<ZWTMPro> buyCountText{this, "buyCountText", Optional};  // how many are left
  Link<Node> textPriceObj{this, "textPriceObj"}, resourcePriceObj{this, "resourcePriceObj"};
  Link<Label> textPrice{this, "textPrice"};
  Link<ZWTMPro> resourcePriceText{this, "resourcePriceText"};
  Link<ResourceIconUI> resourceIcon{this, "resourceIcon"};

  void SetTextPrice(const std::string& price);
  void SetResoucePrice(std::int64_t itemType, std::int64_t amount);
};

// The same with the regular price beside that of a sale.
class ShopBuySalesButton final : public Component {
 public:
  Link<Node> textPriceObj{this, "textPriceObj"}, resourcePriceObj{this, "resourcePriceObj"};
  Link<Label> textPrice{this, "textPrice"}, textPrice2{this, "textPrice2"};
  Link<ZWTMPro> resourcePriceText{this, "resourcePriceText"};
  Link<ResourceIconUI> resourceIcon{this, "resourceIcon"};

  void SetTextPrice(const std::string& sale, const std::string& regular);
  void SetResoucePrice(std::int64_t itemType, std::int64_t amount);
};

class ProductReward final : public Component {
 public:
  Link<ResourceIconUI> icon{this, "icon"};
  Link<ZWTMPro> nameText{this, "nameText"}, countText{this, "countText"};

  void Set(std::int64_t itemType, std::int64_t count);       // keeps what it shows when the catalogue lacks the item
};
