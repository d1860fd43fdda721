// An event's own shop: what its coins buy.
#include <set>

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/events/base_event_form.hpp"
#include "ui/extension/goods_price.hpp"
#include "ui/lists/copies.hpp"
#include "ui/shop/price_buttons.hpp"
#include "ui/shop/purchase_popup.hpp"
#include "ui/widgets/resource_bars.hpp"

namespace {

class ExchangeProductItem final : public Component {
 public:
  Link<Button> purchaseBtn{this, "purchaseBtn"};
  Link<ZWTMPro> txt_title{this, "txt_title"}, txt_prodectCount{this, "txt_prodectCount"}, txt_lockText{this, "txt_lockText"};
  Link<ResourceIconUI> productImage{this, "productImage"};
  Link<ShopBuyButton> price{this, "price"};                  // with what is left of the limit
  Link<Node> lockObj{this, "lockObj"};

  void Init(const Ref<ShopInfo>& goods) {
    info_ = goods;
    auto script = DataManager::GetShopInfoScript(goods->goodsID);
    auto reward = Tables().GoodsRewardGroup.Find(&GoodsRewardGroupScript::goodsID, goods->goodsID);
    txt_title->SetStringID(script ? script->title : -1);
    productImage->node().SetActive(bool(reward));
    if (reward) productImage->Init(reward->rewardType);
    txt_prodectCount->SetText(reward ? reward->rewardCount : 0);
    UpdateUI();
  }

 private:
  void Start() override {
    purchaseBtn->clicked.SubscribeFirst(0.5, this, [this] { AskPurchase(*info_); });
    Managers::Server().Events().OnBuyShopItemAck.Subscribe(this, [this](auto&) { UpdateUI(); });
  }
  void UpdateUI() {
    DataManager::SetGoodsPriceButton(*price, *info_);
    auto error = ZKUserInfo::my.shopData->CheckGoodsOpenCondition(*info_);
    bool open = error == Define::GoodsOpenError::None;
    lockObj->SetActive(!open);
    purchaseBtn->interactable = open;
    if (!open) txt_lockText->SetPlain(DataManager::GetGoodsOpenErrorString(*info_, error));
  }
  Ref<ShopInfo> info_;
};

class ExchangeEventForm final : public BaseEventForm {
 public:
  Link<UserResourceInfoUI> materialOrigin{this, "materialOrigin"};  // what the player has of each coin
  Link<ExchangeProductItem> productItemOrigin{this, "productItemOrigin"};

  void SetEventForm(const Ref<UserTimeEvent>& event) override {
    BaseEventForm::SetEventForm(event);
    items_.Clear();
    materials_.Clear();
    std::set<std::int64_t> coins;
    for (auto& goods : ZKUserInfo::my.shopData->GetShopListByType(Defines::ShopType::EventShop)) {
      if (goods->shopOpenCondition != event->eventSubID) continue;
      items_.Add().Init(goods);
      for (auto& cost : Tables().GoodsInGameCost.All(&GoodsInGameCostScript::buyIngameCodeID, goods->costID))
        if (coins.insert(cost->costType).second) materials_.Add().Init(cost->costType);
    }
  }

 private:
  Copies<UserResourceInfoUI> materials_{materialOrigin};
  Copies<ExchangeProductItem> items_{productItemOrigin};
};

const Registered<ExchangeProductItem> item("ExchangeProductItem");
const Registered<ExchangeEventForm> form("ExchangeEventForm");

}  // namespace
