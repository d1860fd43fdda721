/*
 * Turns shop goods and summon events into the pages of two carousels. Each carousel collects table
 * rows and passes them to Fill, and a page sets its texts from its row while the picture loads in
 * a task. The goods come from a caller, whereas the summons are looked up when their carousel
 * starts.
 */
#include "screens/shop/shop_banners.hpp"

#include "state/events/time_events.hpp"
#include "state/icons.hpp"
#include "state/shop/goods.hpp"

void ShopGoodsBannerUI::Init(const Ref<ShopInfoScript>& goods, int) {
  Run(Icons::LoadShopBannerImage(bannerImage.get(), goods->goodsID, "a"));
  titleText->SetStringID(goods->title);
  descText->SetStringID(goods->subscript);
}
void ShopGoodsBanner::Init(const List<Ref<ShopInfo>>& goods) {
  std::vector<Ref<ShopInfoScript>> pages;
  // Goods without a table row get no page, so there may be fewer pages than goods.
  for (auto& one : goods)
    if (auto row = DataManager::GetShopInfoScript(one->goodsID)) pages.push_back(row);
  Fill(pages);
}

void ShopGachaBannerUI::Init(const Ref<GachaInfoScript>& summon, int) {
  Run(Icons::LoadShopBannerImage(bannerImage.get(), summon->gachaType, "b"));
  titleText->SetStringID(summon->title);
  if (summonBtn)
    summonBtn->clicked.Subscribe(this, [] { Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupGacha); });
}
void ShopGachaBanner::Start() {
  Carousel::Start();
  std::vector<Ref<GachaInfoScript>> pages;
  auto add = [&](int type) {
    if (auto row = Tables().GachaInfo.Find(&GachaInfoScript::gachaType, type)) pages.push_back(row);
  };
  for (auto& event : ZKUserInfo::GetListUserTimeEvent(Defines::TimeEventType::GachaEvent))
    if (ZKUserInfo::CheckOpenUserTimeEvent(event)) add(event->eventSubID);
  // With no open event, the summon of type 1 fills the carousel, provided that the table has it.
  if (pages.empty()) add(1);
  Fill(pages);
}

static const Registered<ShopGoodsBannerUI> goodsPage("ShopGoodsBannerUI");
static const Registered<ShopGoodsBanner> goodsBanner("ShopGoodsBanner");
static const Registered<ShopGachaBannerUI> gachaPage("ShopGachaBannerUI");
static const Registered<ShopGachaBanner> gachaBanner("ShopGachaBanner");
