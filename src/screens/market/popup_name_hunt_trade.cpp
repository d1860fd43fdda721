// The loot of a season's world boss goes to who bids most: what is on offer, what the player has won or gets back, and
// all of his bids.
#include "core/cool_down.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/market.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/one_of.hpp"
#include "screens/market/trade.hpp"
#include "screens/market/trade_categories.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/clock.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/seasons.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;
using enum WorldBossTradeBid;
using Define::EPOPUP_TYPE;
using Lot = Ref<WorldBossTradeInfoData>;
using Lots = List<Lot>;

constexpr int NothingToFetch = 45298;

namespace {

// Can be null, so IsOpen, ShowSeason and Goods test it before they use it.
Ref<SeasonData> Season() { return ZKUserInfo::GetSeasonData(SeasonType::WorldBossDungeon); }
// Bids can be placed only in this state of the season; the rows use it for the bid button, the
// coin and the state text.
bool IsOpen() { return Season() && Season()->seasonState == int(WorldBossDungeonSeasonState::ResultAndTrade); }
// A lot carries only its index, while the thing on offer and its amount stand in the table. The
// result is null for an index that the table lacks.
Ref<WorldBossTradeScript> RowOf(const WorldBossTradeInfoData& lot) {
  return Tables().WorldBossTrade.Find(&WorldBossTradeScript::index, lot.index);
}

// Rows --------------------------------------------------------------------------------------------

enum class Page { Goods, Rewards, Log };

// One kind of entry serves the three pages. Init decides by page which price, date and buttons are
// shown.
class NameHuntTradeItemScrollViewItem final : public BaseScrollViewItem<Lot> {
 public:
  Link<TradeItemLine> line{this, "line"};
  Link<ZWTMPro> countText{this, "countText"}, priceText{this, "priceText"}, myBidText{this, "myBidText"},
      stateText{this, "stateText"};
  Link<ResourceIconUI> coinIcon{this, "coinIcon"};
  Link<Label> dateText{this, "dateText"};
  Link<Button> bidBtn{this, "bidBtn"}, collectBtn{this, "collectBtn"};
  // Copied from the list by InitFirstItem.
  Page page = Page::Goods;
  Lot data;

  void Init(const Lot& lot, int) override {
    constexpr int Free = 918130, Closed = 918131, Leads = 918132, Won = 918133, Lost = 918134;
    data = lot;
    auto row = RowOf(*lot);
    if (!row) return;
    auto thing = New<TradeItemData>();
    thing->itemType = row->ItemType1;
    thing->itemCount = row->ItemCount1;
    line->Init(thing);
    countText->SetText(row->ItemCount1);
    // A state other than None means that the player has, or had, a bid on this lot.
    bool goods = page == Page::Goods, bid = lot->bidState != None;
    // The goods page shows the highest bid, the other two pages show what the player himself has
    // bid.
    priceText->SetText(Extension::ValueToString(goods ? lot->topPrice : lot->myPrice));
    coinIcon->Init(Extension::ToID(ItemCoinType::WorldBossTradeCoin));
    coinIcon->node().SetActive(goods && bid && IsOpen());
    myBidText->node().SetActive(goods && bid);
    myBidText->SetText(Extension::ValueToString(lot->myPrice));
    dateText->node().SetActive(!goods);
    dateText->text = ZKUserInfo::GetCorrectTimeFromUTC0(lot->bidTime).Format("yyyy.MM.dd HH:mm");
    bool won = IsOneOf(lot->bidState, Success, SuccessGet), lost = IsOneOf(lot->bidState, Failed, FailedGet);
    // Won and lost are tested first, whether or not the result has been fetched. A lot in state
    // None reads Free while the market is open and Closed afterwards.
    stateText->SetStringID(won ? Won : lost ? Lost : lot->bidState == Bidding ? Leads : IsOpen() ? Free : Closed);
    // A bid is possible where the player has none or has already fetched a lost one back. While
    // the state is Failed the collect button stands there instead, so the old bid has to be
    // fetched first.
    bidBtn->node().SetActive(goods && IsOpen() && IsOneOf(lot->bidState, None, FailedGet));
    // On the rewards page the button needs no test of the state, since Decided lists only lots
    // that are Failed or Success.
    collectBtn->node().SetActive(goods ? lot->bidState == Failed : page == Page::Rewards);
  }

 private:
  void Start() override {
    bidBtn->clicked.Subscribe(this, [this] {
      auto arg = New<PBNameHuntTradeBiddingItem>();
      arg->Data = data;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupNameHuntTradeBiddingItem, arg);
    });
    // The request takes a list, so a single lot goes out as a list of one; CollectAll sends many
    // with the same request.
    collectBtn->clicked.SubscribeFirst(1, this, [this] { asked_.Send(GetWorldBossTradeBidReq({data})); });
  }
  RequestGuard asked_{collectBtn};
};
class NameHuntTradeItemScrollView final : public BaseScrollView<NameHuntTradeItemScrollViewItem, Lot> {
 public:
  Page page = Page::Goods;

 private:
  // The page must be set on the list before its entries are made, or they would show themselves as
  // goods.
  void InitFirstItem(NameHuntTradeItemScrollViewItem& item) override { item.page = page; }
};

// One of each kind of thing
class NameHuntTradeItemGroupScrollViewItem final : public BaseScrollViewItem<Ref<WorldBossTradeScript>> {
 public:
  Link<Button> groupBtn{this, "groupBtn"}, saleListBtn{this, "saleListBtn"};
  Link<TradeItemLine> line{this, "line"};
  std::int64_t itemType = 0;
  void Init(const Ref<WorldBossTradeScript>& row, int) override {
    auto thing = New<TradeItemData>();
    // Kept in the entry because the popup reads it from there when the entry is pressed.
    itemType = thing->itemType = row->ItemType1;
    // The entry stands for a kind of thing and not for one lot, so the amount of the lot is not
    // shown.
    thing->itemCount = 1;
    line->Init(thing);
  }
};
class NameHuntTradeItemGroupScrollView final
    : public BaseScrollView<NameHuntTradeItemGroupScrollViewItem, Ref<WorldBossTradeScript>> {
  void InitFirstItem(NameHuntTradeItemGroupScrollViewItem& item) override {
    // Both buttons raise the same event, so pressing either one opens the lots of that kind.
    for (auto* button : {&item.groupBtn, &item.saleListBtn})
      (*button)->clicked.Subscribe(&item, [this, &item] { OnItemClick.Fire(&item); });
  }
};

// The market --------------------------------------------------------------------------------------

class PopupNameHuntTrade final : public PopupOf<PBNameHuntTrade> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, refreshBtn{this, "refreshBtn"}, returnGroupBtn{this, "returnGroupBtn"},
      collectAllBtn{this, "collectAllBtn"};
  Link<ZWTMPro> seasonText{this, "seasonText"};
  Links<Toggle> menu{this, "menu"};                  // as Page has them
  Link<TradeCategories> categories{this, "categories"};
  Link<Node> emptyObj{this, "emptyObj"};
  Link<NameHuntTradeItemGroupScrollView> groupScroll{this, "groupScroll"};
  Link<NameHuntTradeItemScrollView> itemScroll{this, "itemScroll"}, rewardScroll{this, "rewardScroll"},
      logScroll{this, "logScroll"};
  // Limits the size of one request in CollectAll.
  Setting<int> maxCount{this, "maxCount", 99};       // bids that are collected at once

 private:
  // What is visible follows from page_, itemType_, the chosen category and the two lists in arg.
  // The handlers below change one of these and then call UpdateUI, which works the rest out anew.
  void Start() override {
    // Set before a list is filled, because InitFirstItem passes the page on to the entries.
    // itemScroll keeps its default, Goods.
    rewardScroll->page = Page::Rewards;
    logScroll->page = Page::Log;
    closeBtn->clicked.SubscribeFirst(3, this, [this] { Close(); });
    for (int i = 0; i < int(menu.size()); ++i)
      menu[std::size_t(i)]->isOn.Changed().Subscribe(this, [this, i](bool on) {
        // Only the toggle that goes on counts, and its position in menu is taken as the Page.
        if (on) page_ = Page(i), UpdateUI();
      });
    constexpr int Everything = 901046;
    categories->Init(Everything);
    // The chosen kind is dropped together with the old category, otherwise Goods would go on
    // listing that kind, whatever category was picked.
    categories->OnChosen.Subscribe(this, [this] { itemType_ = 0, UpdateUI(); });
    groupScroll->OnItemClick.Subscribe(this, [this](auto* row) { itemType_ = row->itemType, UpdateUI(); });
    returnGroupBtn->clicked.Subscribe(this, [this] { itemType_ = 0, UpdateUI(); });
    refreshBtn->clicked.Subscribe(this, [this] {
      // A press during the rest is dropped. The rest starts before the request is sent, so it runs
      // however long the answer takes.
      if (!rest_.Ready()) return;
      rest_.Start(double(DataManager::GetConstValue(ConstDefType::TradeRefreshTime)));
      loading_.Send(GetWorldBossTradeDataReq());
    });
    collectAllBtn->clicked.SubscribeFirst(1, this, [this] { CollectAll(); });

    auto& events = Managers::Server().Events();
    events.OnGetSeasonDataAck.Subscribe(this, [this](auto&&...) {
      // Goods shows only lots of the present season, so a change of season needs a fresh list.
      if (season_.IsOver()) loading_.Send(GetWorldBossTradeDataReq());  // other lots
      ShowSeason();
    });
    events.OnGetWorldBossTradeDataAck.Subscribe(this, [this](const Lots& lots, const Lots& mine) {
      // The lists in arg are the popup's store: the answers write there, and the pages read from
      // there.
      arg->datas = lots;
      arg->logs = mine;
      UpdateUI();
    });
    events.OnWorldBossTradeBiddingAck.Subscribe(this, [this](const Lot& lot) {
      Take(arg->datas, lot);
      // A lot that comes back in state None brings its present data but no bid of the player, so
      // it is updated among the goods and not entered in the log.
      if (lot && lot->bidState != None) Take(arg->logs, lot);
      UpdateUI();
    });
    events.OnGetWorldBossTradeBidAck.Subscribe(this, [this](const Lots& lots) {
      // With their new state the collected lots no longer pass the test in Decided and so leave
      // the rewards page.
      for (auto& lot : lots) Take(arg->datas, lot);
      UpdateUI();
    });
    // Sent after the subscriptions above, so that the answer finds its handler.
    loading_.Send(GetWorldBossTradeDataReq());
    Run(ZKUserInfo::FollowSeason(SeasonType::WorldBossDungeon, EndOfWorldBossPhase, 1));
    // The first tick comes at once, as the season text would otherwise wait for a whole interval.
    Every(60, this, [this] { ShowSeason(); }, FirstTick::AtOnce, Ticks::Real);
    // Comes last, when the handlers are in place. The popup opens on the goods with the BookMark
    // group, which IsChosen takes as everything.
    menu[0]->isOn.Set(true);
    categories->Choose(TradeItemGroup::BookMark);
  }
  // A lot is known by its index and its season together: index 5 of season 2 must not overwrite
  // index 5 of season 3.
  static void Take(Lots& lots, const Lot& lot) {
    Replace(lots, lot, &WorldBossTradeInfoData::index, &WorldBossTradeInfoData::seasonCount);
  }

  void ShowSeason() {
    // Indexed by seasonState, so the range test below has to match the length of this array: four
    // texts for the states 0 to 3.
    static constexpr int texts[] = {45291, 45992, 46034, 46035};
    auto season = Season();
    if (!season || season->seasonState < 0 || season->seasonState > 3) return;
    // The text is chosen before SetText, because the time left is a value that goes into it.
    seasonText->stringID = texts[season->seasonState];
    seasonText->SetText(
        ZKUserInfo::GetLeftTimeString(season->stateTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC)));
  }

  void UpdateUI() {
    bool goods = page_ == Page::Goods;
    categories->node().SetActive(goods);
    refreshBtn->node().SetActive(goods);
    // The way back is offered only while the lots of one kind are listed. The next lines show
    // either the kinds or the lots, never both.
    returnGroupBtn->node().SetActive(goods && itemType_);
    collectAllBtn->node().SetActive(page_ == Page::Rewards);
    groupScroll->node().SetActive(goods && !itemType_);
    itemScroll->node().SetActive(goods && itemType_);
    rewardScroll->node().SetActive(page_ == Page::Rewards);
    logScroll->node().SetActive(page_ == Page::Log);
    int shown = 0;
    // The ticks are negated so that a later bid has the smaller key: bids at 100 and 200 get -100
    // and -200.
    auto latest = [](auto& lot) { return -lot.bidTime.ticks; };
    // Only the visible list is filled. The lots of one kind are sorted by a pair whose first part
    // is false where the player has a bid. So (false, -3) is a smaller key than (true, -9), and
    // among equals a higher index gives the smaller key.
    if (page_ == Page::Rewards) shown = Fill(*rewardScroll, Decided());
    else if (page_ == Page::Log) shown = Fill(*logScroll, SortedByKey(arg->logs, latest));
    else if (itemType_)
      shown = Fill(*itemScroll,
                   SortedByKey(Goods(), [](auto& lot) { return std::pair(lot.bidState == None, -lot.index); }));
    else shown = Fill(*groupScroll, Kinds());
    emptyObj->SetActive(shown == 0);
  }
  // Gives back the number of entries, from which UpdateUI decides whether to show emptyObj.
  static int Fill(auto& list, const auto& entries) {
    list.SetItemList(entries);
    return int(entries.size());
  }

  // Of this season and the chosen category, and of one kind if that is chosen
  Lots Goods() const {
    // Looked up once for the whole filter. Without a season no lot passes, and neither does a lot
    // of another season or one without a row in the table.
    auto season = Season();
    return FindAll(arg->datas, [&](auto& lot) {
      auto row = RowOf(lot);
      if (!row || !season || lot.seasonCount != season->seasonCount) return false;
      // Once a kind is chosen the category is not asked again.
      return itemType_ ? row->ItemType1 == itemType_ : IsChosen(row->ItemType1);
    });
  }
  bool IsChosen(std::int64_t itemType) const {       // everything, a group, or a category of it
    auto group = categories->Group();
    // No group and the BookMark group both let everything through.
    if (!group || *group == TradeItemGroup::BookMark) return true;
    auto item = DataManager::GetItemInfoScriptData(itemType);
    // An item that is unknown or marked NotTrade counts as Etc, so it can still be found under a
    // category although it is not an ordinary trade item.
    auto kind = item && item->tradeItemCategory != TradeItemCategory::NotTrade ? item->tradeItemCategory
                                                                               : TradeItemCategory::Etc;
    auto place = Tables().TradeTapType.Find(&TradeTapTypeScript::tradeItemCategory, kind);
    // The item's category must belong to the chosen group. NotTrade as the chosen category stands
    // for the whole group; with another one only items of exactly that category pass.
    return place && place->tapGroup == int(*group) &&
           IsOneOf(categories->Category(), TradeItemCategory::NotTrade, kind);
  }
  List<Ref<WorldBossTradeScript>> Kinds() const {
    // Takes the first row met for each ItemType1, so lots for A, A, B give two entries. The row
    // needs no null test here because Goods has already left out lots without one.
    auto kinds = List<Ref<WorldBossTradeScript>>::Empty();
    for (auto& lot : Goods())
      if (auto row = RowOf(*lot); !Has(kinds, &WorldBossTradeScript::ItemType1, row->ItemType1)) kinds.push_back(row);
    return SortedByKey(kinds, [](auto& row) { return -row.index; });
  }
  Lots Decided() const {
    // Only results that still wait to be fetched: SuccessGet and FailedGet are left out. Unlike
    // Goods this does not ask for the season, so an unfetched result of an earlier one is listed
    // too if the server sent it.
    auto decided = FindAll(arg->datas, [](auto& lot) { return lot.myBid && IsOneOf(lot.bidState, Failed, Success); });
    return SortedByKey(decided, [](auto& lot) { return -lot.bidTime.ticks; });
  }
  void CollectAll() {
    auto decided = Decided();
    // With nothing to fetch the player gets a notice and no request is sent.
    if (decided.empty()) return ShowPush(NothingToFetch, PushState::DOWN);
    // With 120 results and a limit of 99 the first 99 in the order of Decided are sent, and the
    // other 21 wait for another press.
    if (int(decided.size()) > maxCount) decided.Make().resize(std::size_t(maxCount.value));
    collecting_.Send(GetWorldBossTradeBidReq(decided));
  }

  Page page_ = Page::Goods;
  std::int64_t itemType_ = 0;                        // whose lots are shown; 0: one of each kind
  // Asked when season data arrives, to tell a change of season from a mere update of the same one.
  ZKUserInfo::SeenSeason season_{SeasonType::WorldBossDungeon};
  CoolDown rest_;
  // loading_ also sends the requests from Start and after a change of season, not only those of
  // refreshBtn.
  RequestGuard loading_{refreshBtn}, collecting_{collectAllBtn};
};

const Registered<NameHuntTradeItemScrollViewItem> lot("NameHuntTradeItemScrollViewItem");
const Registered<NameHuntTradeItemScrollView> lots("NameHuntTradeItemScrollView");
const Registered<NameHuntTradeItemGroupScrollViewItem> kind("NameHuntTradeItemGroupScrollViewItem");
const Registered<NameHuntTradeItemGroupScrollView> kinds("NameHuntTradeItemGroupScrollView");
const RegisteredPopup<PopupNameHuntTrade> popup("PopupNameHuntTrade", {.onlyOnce = true});

}  // namespace
