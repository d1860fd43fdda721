// A shop of eight goods that changes on some days of the week. Each has a stock for all players together and a limit
// for each of them; a pass opens the stock.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "model/popups/shop.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "screens/shop/goods_cells.hpp"
#include "screens/shop/random_shop_price.hpp"
#include "state/clock.hpp"
#include "state/events/time_events.hpp"
#include "state/icons.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/shop/random_shop.hpp"
#include "state/user_info.hpp"
#include "ui/extension/purchase_limits.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/shop/shop_keeper.hpp"
#include "ui/widgets/unit_profile.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// Shows the goods of the running shop and leads a click on one to the popup that asks about the
// purchase. PopupRandomShop::Start sets two timers and listens to the server's answers; each
// answer with new shop info, and each purchase made here, rebuilds the cells from ZKUserInfo. A
// cell checks the player's own limit before the stock, since a pass lifts only the stock. The
// three functions for currency, price and greatest count stand outside the unnamed namespace, so
// other files can link to them.
constexpr int SoldOut = 56380, PassOwned = 57115, NoPass = 57116, ToShop = 56381;

// Prices ----------------------------------------------------------------------------------------

std::int64_t RandomShopCurrency(const LimitedShopItemInfoScript& goods) {
  // 0 stands for goods that cost neither gold nor cash. ShowRandomShopPrice then writes the text
  // for free goods, and MostRandomShopGoods leaves the player's money out of account.
  if (goods.shopCostType == RandomShopCostType::Gold) return Extension::ToID(ItemCoinType::Gold);
  return goods.shopCostType == RandomShopCostType::Cash ? Extension::ToID(ItemCashType::Cash) : 0;
}
// The icon may be null for callers that have none. The price is for all pieces together: cost 50
// and count 3 show 150.
void ShowRandomShopPrice(const LimitedShopItemInfoScript& goods, int count, ResourceIconUI* icon, ZWTMPro& text) {
  constexpr int Free = 57243;
  auto currency = RandomShopCurrency(goods);
  if (icon) icon->node().SetActive(currency != 0);
  if (!currency) return text.SetStringID(Free);
  if (icon) icon->Init(currency);
  text.SetPlain(Extension::ValueToString(goods.cost * count));
}
// The smallest of several bounds. With 5 left for the player, 10 allowed at once, a stock of 3 and
// 900 held at a cost of 200, the money is enough for 4: without a pass the result is 3, with one
// it is 4.
std::int64_t MostRandomShopGoods(const LimitedShopItemInfoScript& goods) {
  std::int64_t most =
      std::min(ExtendedHelper::GetRandomShopRemainUserPurchasedCount(goods), goods.multiplePurchaseCount);
  if (!ZKUserInfo::HasLimitedRandomShopPass())
    most = std::min<std::int64_t>(most, ExtendedHelper::GetRandomShopRemainServerPurchasedCount(goods));
  auto currency = RandomShopCurrency(goods);
  auto held = currency ? ZKUserInfo::GetResourceValue(currency) : 0;
  // Whole pieces only: 150 held at a cost of 200 gives 0. The test of the cost keeps a price of 0
  // from being divided by.
  if (held) most = std::min(most, goods.cost > 0 ? held / goods.cost : 0);  // who has nothing is told when he buys
  return most;
}
namespace {

void OpenTicketShop() {
  auto shop = New<PBShopData>();
  shop->selectSubType = ShopSubTab::RandomShopTicket;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShop, shop);
}
// Used by the cells and by the form of the pass when the stock is gone; a yes leads to the shop's
// tab for tickets.
void OfferTicket() {
  auto ask = New<PBYesNo>();
  ask->strDesc = Managers::String().GetString(SoldOut);
  ask->strYesBtn = ToShop;
  ask->subjectYes = OpenTicketShop;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupYesNo, ask);
}
// Closes both kinds, so callers need not know which one the goods opened.
void ClosePurchases() {
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupRandomShopPurchase);
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupRandomShopSliderPurchase);
}

// A cell does not watch for changes. UpdateUI throws all cells away and makes new ones, while
// OnPurchase asks for the counts afresh at the click.
class RandomShopProductItem final : public Component {
 public:
  Link<Button> purchaseBtn{this, "purchaseBtn"};
  Link<Image> rarityImage{this, "rarityImage"};
  Link<ResourceIconUI> productImage{this, "productImage"}, resourceIcon{this, "resourceIcon"};
  Link<ZWTMPro> nameText{this, "nameText"}, rewardCountText{this, "rewardCountText"},
      buyCountText{this, "buyCountText"};
  Link<ZWTMPro> resourcePriceText{this, "resourcePriceText"}, serverPurchaseCountText{this, "serverPurchaseCountText"};
  Link<Node> lockObj{this, "lockObj"}, serverSoldOutObj{this, "serverSoldOutObj"};
  Setting<Color> availableColor{this, "availableColor", {0.36f, 0.75f, 0.54f, 1}},
      soldOutColor{this, "soldOutColor", {0.89f, 0.4f, 0.31f, 1}};

  void Init(const Ref<LimitedShopItemInfoScript>& goods, bool useTicket) {
    // Set before the rest, because Available reads goods_ and not the parameter.
    goods_ = goods;
    useTicket_ = useTicket;
    if (auto item = DataManager::GetItemInfoScriptData(goods->itemType)) {
      nameText->SetStringID(item->nameID);
      // The picture's number is the rarity less one, at most 4: rarity 3 takes box 2, and from 5
      // on it is box 4.
      Run(Icons::Show(rarityImage.get(), {"ui/scene/randomshop",
                                          fmt::format("randomShop_grade_bx_{}", std::min(4, int(item->rarity) - 1))}));
    }
    rewardCountText->SetText(Extension::ValueToString(goods->rewardCount));
    productImage->Init(goods->itemType);
    bool open = ExtendedHelper::IsRandomShopRemainUserPurchasedCount(*goods);
    lockObj->SetActive(!open);
    // Only the player's own limit locks the button. A cell whose stock is gone can still be
    // pressed, so that OnPurchase can offer the ticket or say why not.
    purchaseBtn->interactable = open;
    // Held at 0 for display, should the remainder fall below it.
    int stock = std::max(0, ExtendedHelper::GetRandomShopRemainServerPurchasedCount(*goods));
    serverPurchaseCountText->SetText(stock, goods->buyItemCount);
    serverPurchaseCountText->SetColor(stock < 1 ? soldOutColor : availableColor);
    // Goes by Available and not by the number above. With a pass a cell can show a stock of 0 in
    // the sold out colour and still have no sold out sign.
    serverSoldOutObj->SetActive(!Available());
    ShowRandomShopPrice(*goods, 1, resourceIcon.get(), *resourcePriceText);
    buyCountText->SetText(ExtendedHelper::GetRandomShopRemainUserPurchasedCount(*goods), goods->userItemCount);
  }

 private:
  // Subscribed in Awake, so the goods may not be set yet; a click before Init does nothing.
  void Awake() override { purchaseBtn->clicked.SubscribeFirst(0.5, this, [this] { if (goods_) OnPurchase(); }); }
  bool Available() const {
    return ExtendedHelper::GetRandomShopRemainServerPurchasedCount(*goods_) > 0 ||
           ZKUserInfo::HasLimitedRandomShopPass();
  }
  void OnPurchase() {
    // Comes before the stock, because a pass would not help a player who has used up his own
    // limit.
    if (!ExtendedHelper::IsRandomShopRemainUserPurchasedCount(*goods_)) return ShowPush(57113, PushState::DOWN);
    if (!Available()) return useTicket_ ? OfferTicket() : ShowPush(57173, PushState::DOWN);
    auto ask = New<PBRandomShopPurchase>();
    ask->info = goods_;
    // Goods that can be bought several at a time get the popup with a slider; a count of 1 gets
    // the plain question.
    Managers::Popup().ShowPopupBox(goods_->multiplePurchaseCount > 1 ? EPOPUP_TYPE::PopupRandomShopSliderPurchase
                                                                     : EPOPUP_TYPE::PopupRandomShopPurchase,
                                   ask);
  }
  Ref<LimitedShopItemInfoScript> goods_;
  // Whether a click on goods without stock offers the ticket or only shows a message.
  bool useTicket_ = false;
};

// The pass, as the main shop sells it. The template tells its stock, and whether there is one at all.
class RandomShopProductForm final : public BaseProduct {
 public:
  Link<ZWTMPro> rewardCountText{this, "rewardCountText"}, serverPurchaseCountText{this, "serverPurchaseCountText"};
  Link<Node> serverCountParentObj{this, "serverCountParentObj"}, serverSoldOutObj{this, "serverSoldOutObj"};
  Setting<Color> availableColor{this, "availableColor", {0.36f, 0.75f, 0.54f, 1}},
      soldOutColor{this, "soldOutColor", {0.89f, 0.4f, 0.31f, 1}};
  Setting<bool> bServerCountAffected{this, "bServerCountAffected", true};
  Setting<int> serverMaxCount{this, "serverMaxCount", 300}, serverpurcahasedCount{this, "serverpurcahasedCount", 0};
  Setting<std::int64_t> ticketItmeType{this, "ticketItmeType", 15'014'000};  // who has one buys beyond the stock

  // SetProduct comes last, after picture and reward count. If Take refuses the goods, nothing more
  // is filled in.
  void Init(const Ref<ShopInfo>& goods) override {
    if (!Take(goods)) return;
    ShowPicture("ui/scene/randomshop", fmt::format("shop_randomShopgoods_{}", goods->goodsID));
    auto reward = Tables().GoodsRewardGroup.Find(&GoodsRewardGroupScript::goodsID, goods->goodsID);
    if (!reward) return;
    rewardCountText->SetPlain(Extension::ValueToString(reward->rewardCount));
    SetProduct();
  }

 private:
  // Worked out from the two settings alone: 300 and 0 give a stock of 300.
  int Stock() const { return serverMaxCount - serverpurcahasedCount; }
  void SetProduct() override {
    BaseProduct::SetProduct();
    serverCountParentObj->SetActive(bServerCountAffected);
    serverPurchaseCountText->SetText(Stock(), serverMaxCount.value);
    serverPurchaseCountText->SetColor(Stock() < 1 ? soldOutColor : availableColor);
    serverSoldOutObj->SetActive(bServerCountAffected && Stock() < 1);
  }
  // The ticket is offered only when the stock is gone and the player has none available. With a
  // stock of 0 and one ticket in hand the purchase goes on in the base class.
  void OnPurchase() override {
    auto ticket = ZKUserInfo::GetItemDataByItemType(ticketItmeType);
    if (Stock() < 1 && (!ticket || ExtendedHelper::GetAvailableCount(*ticket) < 1)) OfferTicket();
    else BaseProduct::OnPurchase();
  }
};

// Holds no goods of its own: what is shown is read from ZKUserInfo each time. Answers that change
// it have to end in UpdateUI for the cells to follow.
class PopupRandomShop final : public PopupBase {
 public:
  Link<Button> backBtn{this, "backBtn"}, ticketBuyBtn{this, "ticketBuyBtn"};
  Link<ShopKeeper> npcAni{this, "npcAni"};
  Link<RandomShopProductItem> productOrigin{this, "productOrigin"};
  Link<ZWTMPro> remainText{this, "remainText"}, ticketNameText{this, "ticketNameText"}, ticketText{this, "ticketText"};
  // The first serves twice: as the time between two checks of the season, and as the value handed
  // to NextSeason.
  Setting<float> seasonCheckTime{this, "seasonCheckTime", 60}, remainingUpdateTime{this, "remainingUpdateTime", 1};
  Setting<bool> useTicket{this, "useTicket", true};
  Link<Node> ticketParent{this, "ticketParent"};
  Setting<Color> availavbleColor{this, "availavbleColor", {0.36f, 0.75f, 0.54f, 1}},
      noneColor{this, "noneColor", {0.52f, 0.6f, 0.68f, 1}};

 private:
  void Start() override {
    backBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    ticketBuyBtn->clicked.SubscribeFirst(0.5, this, OpenTicketShop);
    // Both timers tick at once, so the remaining time does not wait a second to appear, and a week
    // that is already over is noticed on opening.
    Every(seasonCheckTime, this, [this] { Run(CheckSeason()); }, FirstTick::AtOnce, Ticks::Real);
    Every(remainingUpdateTime, this, [this] { CountDown(); }, FirstTick::AtOnce, Ticks::Real);
    auto& events = Managers::Server().Events();
    // Takes any arguments, so that one function fits events that pass different ones.
    auto renew = [](auto&&...) { Managers::Server().Send(GetLimitedRandomShopInfoReq()); };
    events.OnCashPurchaseRewardAck.Subscribe(this, renew);     // maybe a pass
    events.OnBuyShopItemAck.Subscribe(this, renew);
    GameServerEvents::OnSignUserAck.Subscribe(this, renew);    // what was bought, if that answer was lost
    // Asks for the shop only if the week that week_ has seen is over. renew is copied into the
    // handler, as the local variable is gone when Start returns.
    events.OnGetSeasonDataAck.Subscribe(this, [=, this](Errors error) { if (week_.IsOver()) renew(error); });
    events.OnGetLimitedRandomShopInfoAck.Subscribe(this, [this](bool turned) { Renewed(turned); });
    events.OnBuyLimitedRandomShopItemAck.Subscribe(this, [this] {
      npcAni->Say(Define::RandomShopNpcState::PURCHASE);
      UpdateUI();
    });
    // The open question is closed on any error, but only the one for a refreshed shop asks for the
    // new goods. When that answer comes, Renewed finds no question to close unless one was opened
    // again meanwhile.
    events.OnBuyLimitedRandomShopItemAck_Errors.Subscribe(this, [](Errors error) {
      ClosePurchases();
      if (error == Errors::E_BuyLimitedRandomShopItem_LimitedRandomShopRefresh)
        Managers::Server().Send(GetLimitedRandomShopInfoReq());
    });
    npcAni->Enter();
    ticketParent->SetActive(useTicket);
    UpdateUI();
  }
  void UpdateUI() {
    products_.Clear();
    // Each pair of slot and index picks the row where both match: slot 2 with index 1 finds
    // slotGroup 2 and slotIndex 1. A pair without a row gets no cell.
    for (auto [slot, index] : ZKUserInfo::GetRandomShopIndex())
      if (auto goods = ::Find(Tables().LimitedShopItemInfo.Rows(), &LimitedShopItemInfoScript::slotGroup, slot,
                              &LimitedShopItemInfoScript::slotIndex, index))
        products_.Add().Init(goods, useTicket);
    bool pass = ZKUserInfo::HasLimitedRandomShopPass();
    ticketText->SetStringID(pass ? PassOwned : NoPass);
    for (auto* text : {ticketText.get(), ticketNameText.get()}) text->SetColor(pass ? availavbleColor : noneColor);
  }
  void Renewed(bool turned) {
    auto open = [](EPOPUP_TYPE popup) { return Managers::Popup().IsPopupActive(popup); };
    // When the goods have changed, an open question still asks about the old ones, so it is closed
    // and the player is told. If they have not, the question stays and only the cells are renewed.
    if (turned && (open(EPOPUP_TYPE::PopupRandomShopPurchase) || open(EPOPUP_TYPE::PopupRandomShopSliderPurchase))) {
      ClosePurchases();
      ShowPush(57242, PushState::DOWN);
    }
    UpdateUI();
  }

  // The week's state tells the day; when it is over the server has other goods.
  Task<> CheckSeason() {
    // Either time being past is enough, so the end of a single state within the week also asks for
    // new data.
    auto over = [](auto& season) { return season.endTime < Clock::Utc() || season.stateTime < Clock::Utc(); };
    auto week = ZKUserInfo::GetSeasonData(SeasonType::Week);
    if (!week || !over(*week) || checking_) co_return;
    // Set before the wait, because the timer goes on ticking meanwhile; a tick that finds it set
    // leaves without starting a second wait.
    checking_ = true;
    co_await ZKUserInfo::NextSeason(SeasonType::Week, seasonCheckTime);
    checking_ = false;
  }
  void CountDown() {
    // The shop exists only as long as its event. Once none is active, the player is told and this
    // popup is ended, and nothing below is read.
    if (ZKUserInfo::GetActiveUserTimeEvents(TimeEventType::LimitedRandomShop).empty()) {
      ShowPush(30540, PushState::DOWN);
      return Managers::Get<PopupStack>().End(*this);
    }
    auto season = ZKUserInfo::GetSeasonData(SeasonType::Week);
    auto& shop = ZKUserInfo::my.limitedRandomShopInfo;
    // Without season data or shop info the text stays as it is until a later tick.
    if (!season || !shop) return;
    // The time to the end of the present state plus the full days after it. If the state ends in 5
    // hours and 20 minutes and 2 more days follow, the text gets 2, 5 and 20.
    auto left = season->stateTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC) +
                TimeSpan::Days(RandomShopDaysLeft(int(shop->openDay), season->seasonState));
    if (left.TotalHours() <= 0) left = left + TimeSpan::Minutes(1);
    // The state's end can pass before new season data has arrived; the text then shows no time
    // left instead of a negative one.
    left = std::max(left, TimeSpan());
    remainText->SetText(left.Days(), left.Hours(), left.Minutes());
  }

  Copies<RandomShopProductItem> products_{productOrigin};
  ZKUserInfo::SeenSeason week_{SeasonType::Week};
  bool checking_ = false;
};

}  // namespace

static const Registered<RandomShopProductItem> product("RandomShopProductItem");
static const Registered<RandomShopProductForm> form("RandomShopProductForm");
static const RegisteredPopup<PopupRandomShop> registered(
    "PopupRandomShop", {.content = ContentsOpenType::RandomShop,
                        .example = Examples::Of<PopupArg>([](auto&) {
                          auto shop = ZKUserInfo::my.limitedRandomShopInfo = New<LimitedRandomShopInfo>();
                          // Each of the eight slots gets index 1, which gives UpdateUI pairs to
                          // look up.
                          for (auto slot : NUMBERED(LimitedRandomShopInfo, slotIndex, 8)) (*shop).*slot = 1;
                          // Without an active event of this type the first tick of CountDown would
                          // end the example at once.
                          auto open = New<UserTimeEvent>();
                          open->eventType = TimeEventType::LimitedRandomShop;
                          open->endTime = Clock::Utc() + TimeSpan::Days(3);
                          ZKUserInfo::my.userTimeEventList.push_back(open);
                        })});
