#pragma once
// A popup with a tab and a page for each of some offers.
#include "state/shop/goods.hpp"
#include "ui/lists/tab_pages.hpp"
#include "ui/popup/popup_base.hpp"

template <class Page>
class OfferPages : public PopupBase {
 public:
  Link<Page> mainOrigin{this, "mainOrigin"};
  Link<TabButton> tabOrigin{this, "tabOrigin"};
  Link<Button> closeBtn{this, "closeBtn"};

 protected:
  void Awake() override { mainOrigin->node().SetActive(false); }  // an original never starts
  void Start() override { closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); }); }
  Page* Add(const ShopInfo& goods) {
    auto row = DataManager::GetShopInfoScript(goods.goodsID);
    return pages_.Add(*mainOrigin, row ? row->title : -1);
  }
  TabPages<Page> pages_{tabOrigin};
};
