#pragma once
// What the shop shows under a tab: a list of goods, banners, or one large offer.
#include "model/popups/shop.hpp"
#include "screens/shop/goods_cells.hpp"
#include "state/shop/shop.hpp"

class BaseShop : public Component {
 public:
  Setting<Defines::ShopType> mainType{this, "mainType"};
  Setting<Defines::ShopSubTab> subType{this, "subType"};
  Link<Node> empty{this, "empty", Optional};                 // says that there is nothing
  Link<ProductScrollView> scrollView{this, "scrollView", Optional};

  virtual void Init(const ShopData::Goods& goods) { listShopInfo = goods; }  // hidden still
  virtual void UpdateUI() = 0;
  bool Serves(Defines::ShopType main, Defines::ShopSubTab sub) const { return mainType == main && subType == sub; }

 protected:
  void Start() override;
  void ShowList();                                           // or that there is nothing
  virtual std::vector<Ref<ShopInfo>> Shown();                // what can be bought first; of each chain one step

  ShopData::Goods listShopInfo;

 private:
  void Bought(const List<Ref<UserPurchaseInfo>>& purchases);
  Define::GoodsOpenError StateOf(const ShopInfo& goods);
  std::map<std::int64_t, Define::GoodsOpenError> cache_;     // by ShopUID
};
