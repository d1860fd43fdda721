/*
 * Declares two pairs of a page and its carousel, where a page draws one table row and the carousel
 * supplies the list of rows.
 */
#pragma once
// The banners of the shop: one for each piece of goods, or for each summon that runs.
#include "ui/lists/carousel.hpp"
#include "ui/text/zw_tmpro.hpp"

class ShopGoodsBannerUI final : public BaseScrollViewItem<Ref<ShopInfoScript>> {
 public:
  Link<Image> bannerImage{this, "bannerImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"};
  void Init(const Ref<ShopInfoScript>& goods, int) override;
};
class ShopGoodsBanner final : public Carousel<ShopGoodsBannerUI, Ref<ShopInfoScript>> {
 public:
  // Takes the goods of the shop, not the rows that the pages use; it looks those up itself.
  void Init(const List<Ref<ShopInfo>>& goods);
};

class ShopGachaBannerUI final : public BaseScrollViewItem<Ref<GachaInfoScript>> {
 public:
  Link<Image> bannerImage{this, "bannerImage"};
  Link<ZWTMPro> titleText{this, "titleText"};
  // May be absent from a layout, so it has to be tested before use.
  Link<Button> summonBtn{this, "summonBtn", Optional};
  void Init(const Ref<GachaInfoScript>& summon, int) override;
};
class ShopGachaBanner final : public Carousel<ShopGachaBannerUI, Ref<GachaInfoScript>> {
  // Needs no Init from outside, as it finds its summons itself.
  void Start() override;
};
