// The shop of the newcomers: a tab for each of its coins. A tab that wasn't looked at since the login has a red dot.
#include "model/lists.hpp"
#include "screens/events/exchange_item.hpp"
#include "state/clock.hpp"
#include "state/events/newbie_event.hpp"
#include "state/events/time_events.hpp"
#include "state/icons.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/resource_bars.hpp"
#include "ui/widgets/tab_choice.hpp"

namespace {

// Lists the goods of the shop tab that is chosen, together with that tab's texts, banner and coin.
// Start fetches and sorts the shop's goods once, shows the time left and hands the toggles to
// FollowChoice, which calls ShowTab with the chosen number. ShowTab joins the table rows of the
// tab with the fetched goods. The flags in ZKUserInfo::NewbieShop outlive the popup and decide
// which red dots are lit when it opens.
class PopupNewbieEventShop final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"}, remainText{this, "remainText"};
  Link<Image> bannerImg{this, "bannerImg"};                  // the tab's
  Links<Toggle> dicToggle{this, "dicToggle"};                // of tabs 1, 2, ...
  Links<Node> redDotList{this, "redDotList"};
  Link<UserResourceInfoUI> resourceInfo{this, "resourceInfo"};  // the tab's coin
  Link<ExchangeProducts> scrollView{this, "scrollView"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    goods_ = SortedByKey(ZKUserInfo::my.shopData->GetShopListByType(Defines::ShopType::MaxLevelNewbieShop),
                         [](auto& goods) { return goods.ShopIndex; });
    auto event = ZKUserInfo::GetUserTimeEvent(Defines::TimeEventType::EventNewbie);
    remainText->node().SetActive(bool(event));
    if (event) {
      // Worked out once at the opening; the text doesn't count down while the shop is open.
      auto left = event->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC);
      remainText->SetText(left.Days(), left.Hours(), left.Minutes());
    }
    std::vector<TabChoice<int>> tabs;
    // Tabs count from 1 and the links from 0, while the flags are indexed by the tab itself: tab 3
    // has dicToggle[2], redDotList[2] and NewbieShop[3].
    for (int tab = 1; tab <= int(dicToggle.size()); ++tab) {
      if (auto* dot = RedDot(tab)) dot->SetActive(!ZKUserInfo::NewbieShop[tab]);
      tabs.push_back({dicToggle[tab - 1], tab});
    }
    FollowChoice(this, tabs, 1, [this](int tab) { ShowTab(tab); });
  }
  // Null when the tab has no dot or no flag. The second test is strict because the flag's index is
  // the tab: an array of 4 flags serves tabs 1 to 3.
  Node* RedDot(int tab) const {
    return tab <= int(redDotList.size()) && tab < int(std::size(ZKUserInfo::NewbieShop)) ? redDotList[tab - 1].get()
                                                                                         : nullptr;
  }

  void ShowTab(int tab) {
    auto info = DataManager::GetNewbieShopInfo(tab);
    if (!info) {
      Managers::Popup().ShowClientError(Errors::E_Client_Unknown, true);
      return Close();
    }
    titleText->SetStringID(info->titleStr);
    descText->SetStringID(info->descStr);
    resourceInfo->Init(info->costResourceType);
    Run(Icons::Show(bannerImg, Icons::Named("ui/scene/event", "event_banner_{}", tab)));
    // The offers follow the order of the tab's table. A row whose goods aren't in the shop adds
    // nothing, and one goodsID may add several offers.
    std::vector<Ref<ShopInfo>> offers;
    for (auto& row : DataManager::GetNewbieShopGoodsList(tab))
      for (auto& goods : FindAll(goods_, &ShopInfo::goodsID, row->goodsID)) offers.push_back(goods);
    scrollView->SetItemList(offers);
    // A dot also proves that NewbieShop has a place for this tab, so the flag is written inside
    // this test.
    if (auto* dot = RedDot(tab)) {
      ZKUserInfo::NewbieShop[tab] = true;
      dot->SetActive(false);
    }
  }
  List<Ref<ShopInfo>> goods_;
};

const RegisteredPopup<PopupNewbieEventShop> popup("PopupNewbieEventShop");

}  // namespace
