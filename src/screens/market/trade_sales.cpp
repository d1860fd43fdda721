// What the player sells: the things in his bag that can be traded, and his listings.
#include "core/cool_down.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/market.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "screens/market/trade.hpp"
#include "state/clock.hpp"
#include "state/equipment/equipment.hpp"
#include "state/equipment/forge.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Listing = Ref<TradeItemData>;

constexpr int OnSaleSoon = 25773, AskTakeBack = 25883;

namespace {

// The bag -----------------------------------------------------------------------------------------

enum Shelf { EQUIP, ACCESSORY, ETC };

// Worn and locked accessories are offered, too; the server refuses them.
bool IsOn(Shelf shelf, const ItemData& item) {
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  // Holds for all three shelves: the thing must be in the table, not bound, and have at least one
  // piece available.
  if (!row || item.bindType == ItemBindType::Bind || ExtendedHelper::GetAvailableCount(item) <= 0) return false;
  auto category = row->tradeItemCategory;
  // Both ends are included. This leans on the order of TradeItemCategory, so a category put
  // between two others lands on the shelf around it.
  auto within = [&](TradeItemCategory first, TradeItemCategory last) { return first <= category && category <= last; };
  bool piece = ExtendedHelper::GetItemType(item.ItemType) == ItemType::Equipment;
  switch (shelf) {
    case EQUIP:
      // Only this shelf leaves out pieces that are locked, worn or have reached the limit of
      // trades.
      return piece && within(TradeItemCategory::Weapon, TradeItemCategory::Boots) && !item.lockItem &&
             item.tradeCount != DataManager::GetConstValue(ConstDefType::MaxTradeCount) &&
             !ZKUserInfo::IsCheckEquipedItem(ExtendedHelper::GetItemEquipType(item.ItemType), item.ItemUID);
    case ACCESSORY: return piece && within(TradeItemCategory::Neckless, TradeItemCategory::Ring);
    case ETC: return within(TradeItemCategory::MaterialGradeUp, TradeItemCategory::Etc);
  }
  // Reached only by a value that is none of the three shelves, which then stays empty.
  return false;
}

class TradeBagItem final : public Component {
 public:
  Link<EquipItemUI> item{this, "item"};
  Link<Button> itemBtn{this, "itemBtn"};
};
class TradeBagScrollView final : public BaseRecycleAbleScrollView<TradeBagItem, Ref<ItemData>> {
  void SetItem(TradeBagItem& cell, int index) override { cell.item->Init(itemDataList[std::size_t(index)]); }
  void CreatePoolItem(TradeBagItem& cell) override {
    cell.itemBtn->clicked.Subscribe(&cell, [this, &cell] { OnItemClick.Fire(&cell); });
  }
};

// The listings ------------------------------------------------------------------------------------

class TradeItemSalesScrollViewItem final : public BaseScrollViewItem<Listing> {
 public:
  Link<TradeItemLine> line{this, "line"};
  Link<ZWTMPro> priceText{this, "priceText"}, remainTimeText{this, "remainTimeText"},
      proceedsText{this, "proceedsText"};
  Link<Button> cancelBtn{this, "cancelBtn"}, expiredBtn{this, "expiredBtn"}, soldBtn{this, "soldBtn"};
  Link<Node> soldObj{this, "soldObj"};

  void Init(const Listing& listing, int) override {
    data_ = listing;
    line->Init(listing);
    priceText->SetText(Extension::ValueToString(listing->tradeCost));
    soldObj->SetActive(listing->saleState == TradeItemSaleState::Sold);
    proceedsText->SetText(Extension::ValueToString(Trade::Proceeds(listing->tradeCost)));
    // Called at once, so that a row filled with another listing doesn't show the old time and
    // buttons until the next tick.
    ShowTimeLeft();
  }

 private:
  void Start() override {
    // The tick reads data_ without a check, so the row must have been given its listing before the
    // first one.
    Every(1, this, [this] { ShowTimeLeft(); });
    cancelBtn->clicked.Subscribe(this, [this] { Run(Cancel()); });
    // Taking back an expired listing needs no question, while cancelBtn asks first, as that
    // listing could still be sold.
    expiredBtn->clicked.Subscribe(this, [this] { Run(AskFor(CancelTradeItemReq(data_->tradeUID))); });
    soldBtn->clicked.Subscribe(this, [this] { Run(AskFor(CollectTradeItemReq(data_->tradeUID))); });
  }
  void ShowTimeLeft() {
    auto now = ZKUserInfo::GetTime(Define::TimeType::UTC);
    // A listing whose closeTime is exactly now is already over. For one on sale this swaps
    // cancelBtn and the time for expiredBtn; a sold one shows none of them.
    bool onSale = data_->saleState == TradeItemSaleState::Sale, over = data_->closeTime <= now;
    cancelBtn->node().SetActive(onSale && !over);
    expiredBtn->node().SetActive(onSale && over);
    remainTimeText->node().SetActive(onSale && !over);
    if (data_->openTime > now) remainTimeText->SetStringID(OnSaleSoon);
    else remainTimeText->SetPlain(ZKUserInfo::GetLeftTimeString(data_->closeTime - now));
  }
  // Where the answer is no, somebody has bought it meanwhile: the listings are asked for anew.
  template <class Packet>
  Task<> AskFor(Request<Packet> request) {
    // After a yes nothing is asked for here, because the page's own handlers for these answers
    // load bag and listings again.
    if (co_await asked_.Send(request) != Errors::S_OK) SendUntilAnswered(GetTradeItemMyDataReq());
  }
  Task<> Cancel() {
    // Taken before the question, since the row may be given another listing while the player is
    // thinking, and the wrong one would be cancelled.
    auto tradeUID = data_->tradeUID;
    if (co_await Ask(AskTakeBack) == Answer::Yes) co_await AskFor(CancelTradeItemReq(tradeUID));
  }
  Listing data_;
  RequestGuard asked_{cancelBtn, expiredBtn, soldBtn};
};
class TradeItemSalesScrollView final : public BaseRemindScrollView<TradeItemSalesScrollViewItem, Listing> {};

// The page ----------------------------------------------------------------------------------------

class TradeSalesUI final : public TradeUI {
 public:
  Links<Toggle> shelves{this, "shelves"};
  Link<TradeBagScrollView> itemScrollView{this, "itemScrollView"};
  Link<TradeItemSalesScrollView> salesScrollView{this, "salesScrollView"};
  Link<Node> bagEmptyObj{this, "bagEmptyObj"}, emptyObj{this, "emptyObj"};
  Link<ZWTMPro> salesCountText{this, "salesCountText"};
  Link<Button> refreshBtn{this, "refreshBtn"};

  void Init() override {
    itemScrollView->OnItemClick.Subscribe(this, [this](auto* cell) { Sell(*cell->item->info); });
    refreshBtn->clicked.Subscribe(this, [this] {
      if (!rest_.Ready()) return;
      rest_.Start(double(DataManager::GetConstValue(ConstDefType::TradeRefreshTime)));
      SendUntilAnswered(GetTradeItemMyDataReq());
    });
    auto& events = Managers::Server().Events();
    // Takes any arguments, so the same handler serves all three answers. The bag is drawn again as
    // well, because each of them can change what lies in it.
    auto changed = [this](auto&&...) {
      ShowBag(true);
      SendUntilAnswered(GetTradeItemMyDataReq());
    };
    events.OnRegistTradeItemAck.Subscribe(this, changed);
    events.OnCancelTradeItemAck.Subscribe(this, changed);
    events.OnCollectTradeItemAck.Subscribe(this, changed);
    events.OnEquipEnhanceAck.SubscribeMerged(this, [this](auto&&...) { ShowBag(true); });
    events.OnGetTradeItemMyDataAck.Subscribe(this, [this](const List<Listing>& listings) { ShowListings(listings); });
    std::vector<TabChoice<Shelf>> tabs;
    // The place of a toggle decides its shelf, so they have to stand in the order EQUIP,
    // ACCESSORY, ETC.
    for (std::size_t i = 0; i < shelves.size(); ++i) tabs.push_back({shelves[i], Shelf(i)});
    // shelf_ is set first, as ShowBag filters by it. A change of shelf starts at the top of the
    // list.
    FollowChoice(this, tabs, EQUIP, [this](Shelf shelf) { shelf_ = shelf, ShowBag(); });
  }
  void Show() override {                             // it is seen when the listings have come
    wanted_ = true;
    ShowBag();                                       // with what was bought meanwhile
    SendUntilAnswered(GetTradeItemMyDataReq());
  }
  void Close() override {
    // Keeps an answer that is still on its way from opening the page again after it was closed.
    wanted_ = false;
    TradeUI::Close();
  }

 private:
  void ShowBag(bool again = false) {                 // the player goes on where he was
    auto items = FindAll(ZKUserInfo::my.Items, [this](auto& item) { return IsOn(shelf_, item); });
    itemScrollView->SetItemList(SortedByKey(items, [](auto& item) {
      // The values are negated so that the highest come first: rarity, then awakening, then
      // enhancement. Among equal rarities awakening 3 with enhancement 10 stands before awakening
      // 2 with enhancement 20.
      return std::tuple(-int(DataManager::GetItemRarityEnum(item.ItemType)), -item.awake, -item.enhance);
    }));
    again ? itemScrollView->GetScrollRect().Refresh() : itemScrollView->ReloadData();
    bagEmptyObj->SetActive(items.empty());
  }
  void ShowListings(const List<Listing>& listings) {
    // The page opens here and not in Show. Listings also arrive after a sale or a refresh, so
    // wanted_ tells whether the player still has it open.
    if (wanted_) TradeUI::Show();
    // Kept for Sell, which hands it to the popup. Sold and expired listings count as long as the
    // server sends them.
    count_ = int(listings.size());
    salesCountText->SetText(count_, DataManager::GetConstValue(ConstDefType::RegistTradeItemMaxCount));
    salesScrollView->SetItemList(listings);
    salesScrollView->SetContentPos();
    emptyObj->SetActive(listings.empty());
  }
  void Sell(const ItemData& item) {
    auto offer = New<TradeItemData>();
    if (auto forged = ZKUserInfo::GetForgeDataByItemUID(item.ItemUID)) Trade::CopyStats(*forged, *offer);
    // Nothing is on sale yet, so the offer has no tradeUID of its own and carries the ItemUID of
    // the thing in the bag.
    offer->tradeUID = item.ItemUID;
    offer->itemType = item.ItemType;
    // Offers what is available, which can be less than the bag holds; IsOn has made sure that it
    // was more than 0 when the bag was drawn.
    offer->itemCount = ExtendedHelper::GetAvailableCount(item);
    offer->awake = item.awake;
    offer->enhance = item.enhance;
    offer->tradeCount = item.tradeCount;
    auto arg = New<PBTradeSaleItemArg>();
    arg->ItemData = offer;
    arg->curSalesCount = count_;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupTradeSalesItem, arg);
  }

  Shelf shelf_ = EQUIP;
  int count_ = 0;                                    // of the player's listings
  bool wanted_ = false;
  CoolDown rest_;
};

const Registered<TradeBagItem> bagItem("TradeBagItem");
const Registered<TradeBagScrollView> bag("TradeBagScrollView");
const Registered<TradeItemSalesScrollViewItem> sale("TradeItemSalesScrollViewItem");
const Registered<TradeItemSalesScrollView> sales("TradeItemSalesScrollView");
const Registered<TradeSalesUI> page("TradeSalesUI");

}  // namespace
