// An event's own shop: what its coins buy.
#include <set>

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "screens/events/exchange_item.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/events/base_event_form.hpp"
#include "ui/extension/goods_price.hpp"
#include "ui/lists/copies.hpp"
#include "ui/shop/purchase_popup.hpp"
#include "ui/widgets/resource_bars.hpp"

using Defines::BuyInitType;

// The text that goes with the period after which a limit starts anew. Init leaves the text alone
// when this gives 0, so an unlisted period is no error.
static int LimitText(BuyInitType period) {                   // 0: the one that stands there
  switch (period) {
    case BuyInitType::Normal: return 71820;
    case BuyInitType::Daily: return 27367;
    case BuyInitType::Weekly: return 26189;
    case BuyInitType::Monthly: return 26190;
    case BuyInitType::Once: return 25864;
    case BuyInitType::ShopDayRewardPackage: return 28705;
    case BuyInitType::WorldRankerArena: return 41031;
    case BuyInitType::WorldBoss: return 45853;
    default: return 0;
  }
}

void ExchangeProductItem::Init(const Ref<ShopInfo>& goods, int) {
  info_ = goods;
  auto script = DataManager::GetShopInfoScript(goods->goodsID);
  // Only one row is looked up, so the picture and the count stand for a single reward. Without a
  // row the picture is hidden and the count is 0.
  auto reward = Tables().GoodsRewardGroup.Find(&GoodsRewardGroupScript::goodsID, goods->goodsID);
  txt_title->SetStringID(script ? script->title : -1);
  productImage->node().SetActive(bool(reward));
  if (reward) productImage->Init(reward->rewardType);
  txt_prodectCount->SetText(reward ? reward->rewardCount : 0);
  // The text has to be chosen before UpdateUI, which puts the numbers into it.
  if (int text = LimitText(goods->buyInitType)) txt_buyCountText->SetStringID(text);
  UpdateUI();
}
void ExchangeProductItem::Start() {
  purchaseBtn->clicked.SubscribeFirst(0.5, this, [this] {
    // Goods of this shop have a dialog of their own and skip the limit below. The form in this
    // file lists goods of the EventShop only.
    if (info_->shopType == Defines::ShopType::MaxLevelNewbieShop) return AskHowMany(*info_);
    // The most that one purchase may hold. It is passed on as the upper bound, and the count that
    // can really be bought is worked out from it.
    int most = info_->buyCountPerTime == Defines::MaxBuyCountPerTime::Count99 ? 99 : 999;
    AskPurchase(*info_, false, int(ZKUserInfo::GetBuyableCountByShopInfo(*info_, most)));
  });
  // The answer isn't compared with the goods shown here, so every item refreshes after any
  // purchase.
  Managers::Server().Events().OnBuyShopItemAck.Subscribe(this, [this](auto&) { UpdateUI(); });
}
// An item is either open, with its count and a live button, or locked, with the reason. Everything
// comes from the one error value, so the two looks can't mix.
void ExchangeProductItem::UpdateUI() {
  DataManager::SetGoodsPriceButton(*price, *info_);
  auto error = ZKUserInfo::my.shopData->CheckGoodsOpenCondition(*info_);
  bool open = error == Define::GoodsOpenError::None;
  lockObj->SetActive(!open);
  txt_buyCountText->node().SetActive(open);
  // What is left, then the limit: with a limit of 5 and 2 bought, the text gets 3 and 5.
  txt_buyCountText->SetText(info_->buyCount - ZKUserInfo::my.shopData->CalcCurrentBuyCount(info_->ShopUID),
                            info_->buyCount);
  purchaseBtn->interactable = open;
  if (!open) txt_lockText->SetPlain(DataManager::GetGoodsOpenErrorString(*info_, error));
}

namespace {

class ExchangeEventForm final : public BaseEventForm {
 public:
  Link<UserResourceInfoUI> materialOrigin{this, "materialOrigin"};  // what the player has of each coin
  Link<ExchangeProducts> products{this, "products"};

  // Runs each time the event's button is chosen, not just once, so it builds the coins and the
  // goods from nothing every time.
  void SetEventForm(const Ref<UserTimeEvent>& event) override {
    BaseEventForm::SetEventForm(event);
    // Without this the coins of the last call would stay and stand there twice.
    materials_.Clear();
    std::set<std::int64_t> coins;
    std::vector<Ref<ShopInfo>> offers;
    for (auto& goods : ZKUserInfo::my.shopData->GetShopListByType(Defines::ShopType::EventShop)) {
      // For these goods the open condition holds the sub ID of the event they belong to.
      if (goods->shopOpenCondition != event->eventSubID) continue;
      offers.push_back(goods);
      // A coin gets its display only the first time it goes into the set. If one item costs coin 7
      // and the next costs 7 and 8, two displays are made and not three.
      for (auto& cost : Tables().GoodsInGameCost.All(&GoodsInGameCostScript::buyIngameCodeID, goods->costID))
        if (coins.insert(cost->costType).second) materials_.Add().Init(cost->costType);
    }
    products->SetItemList(offers);
  }

 private:
  // Made from materialOrigin, so it must stay declared after it: members are set up in the order
  // of their declaration.
  Copies<UserResourceInfoUI> materials_{materialOrigin};
};

const Registered<ExchangeProductItem> item("ExchangeProductItem");
const Registered<ExchangeProducts> list("ExchangeProducts");
const Registered<ExchangeEventForm> form("ExchangeEventForm");

}  // namespace
