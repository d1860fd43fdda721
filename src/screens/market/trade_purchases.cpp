// What others sell: browsed by kind or found by name, then bought singly or several at once.
#include "core/cool_down.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "engine/ui/input_field.hpp"
#include "model/lists.hpp"
#include "model/popups/items.hpp"
#include "model/popups/market.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/numbers.hpp"
#include "screens/market/trade_categories.hpp"
#include "screens/market/trade_filter.hpp"
#include "state/bookmarks.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/shop/market.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/items/shortcuts.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Listing = Ref<TradeItemData>;
using Entry = Ref<TradeItemCatalogInfo>;
using Entries = List<Entry>;

constexpr int TickFirst = 25887;

namespace {

// The catalogue -----------------------------------------------------------------------------------

class TradeItemGroupScrollViewItem final : public Component {
 public:
  Link<TradeItemLine> line{this, "line"};
  Link<Button> groupBtn{this, "groupBtn"}, saleListBtn{this, "saleListBtn"}, bookMarkBtn{this, "bookMarkBtn"};
  Link<Node> bookMarkOnObj{this, "bookMarkOnObj"}, bookMarkOffObj{this, "bookMarkOffObj"}, priceObj{this, "priceObj"};
  Link<ZWTMPro> minimumPriceText{this, "minimumPriceText"}, salesCountText{this, "salesCountText"};
  // Null until the first Init, and changed whenever the row is used for another entry.
  Entry data;

  // Rows are used again for other entries, so each part is set both ways, for sold and unsold.
  // Without a minimumCost the entry counts as unsold: both buttons are dead, the price is hidden
  // and the count is 0.
  void Init(const Entry& entry) {
    data = entry;
    bool sold = entry->minimumCost > 0;
    // The line can draw only a listing, so one is made up from the entry, as a single piece.
    auto shown = New<TradeItemData>();
    shown->itemType = entry->itemType;
    shown->itemCount = 1;
    shown->tradeCount = -1;
    line->Init(shown);
    for (auto* button : {groupBtn.get(), saleListBtn.get()}) button->interactable = sold;
    priceObj->SetActive(sold);
    salesCountText->SetText(sold ? entry->itemTypeCount : 0);
    minimumPriceText->SetText(sold ? Extension::ValueToString(entry->minimumCost) : "-");
    ShowMark(ZKUserInfo::IsBookMarkTradeItem(entry->itemType));
  }

 private:
  void Start() override {
    // Asks for the opposite of the mark now shown. The mark itself changes only when the answer
    // comes.
    bookMarkBtn->clicked.Subscribe(this, [this] { asked_.Send(BookMarkTradeItemReq(data->itemType, !marked_)); });
    // The answer is compared with the entry the row holds at that moment, so a row that has since
    // been given another thing leaves its mark alone.
    Managers::Server().Events().OnBookMarkTradeItemAck.Subscribe(this, [this](bool marked, std::int64_t item) {
      if (data && item == data->itemType) ShowMark(marked);
    });
  }
  void ShowMark(bool marked) {
    marked_ = marked;
    bookMarkOnObj->SetActive(marked);
    bookMarkOffObj->SetActive(!marked);
  }
  bool marked_ = false;
  RequestGuard asked_{bookMarkBtn};
};

class TradeItemGroupScrollView final : public BaseRecycleAbleScrollView<TradeItemGroupScrollViewItem, Entry> {
  void SetItem(TradeItemGroupScrollViewItem& row, int index) override { row.Init(itemDataList[std::size_t(index)]); }
  void CreatePoolItem(TradeItemGroupScrollViewItem& row) override {
    // Subscribed once when the row is made, not in SetItem, which runs again for each entry and
    // would pile up handlers. The entry is read from the row at the click.
    for (auto* button : {row.groupBtn.get(), row.saleListBtn.get()})
      button->clicked.Subscribe(&row, [this, &row] { OnItemClick.Fire(&row); });
  }
};

// What is on sale first, then by rarity; equal ones stay as they came
Entries Sorted(const Entries& entries) {
  return SortedByKey(entries, [](auto& entry) {
    auto row = DataManager::GetItemInfoScriptData(entry.itemType);
    // False sorts before true, so a thing on sale with rarity 3, (false, -3), comes before an
    // unsold one with rarity 5, (true, -5). A thing without a table row is placed like rarity 1.
    return std::pair(entry.itemTypeCount <= 0, row ? -int(row->rarity) : -1);
  });
}

// The listings ------------------------------------------------------------------------------------

class TradeItemScrollViewItem final : public Component {
 public:
  Link<TradeItemLine> line{this, "line"};
  Link<Button> itemBtn{this, "itemBtn"};
  Link<Toggle> checkMark{this, "checkMark"};
  Link<Node> blockObj{this, "blockObj"};
  Link<ZWTMPro> forge1Text{this, "forge1Text"}, forge2Text{this, "forge2Text"}, forge3Text{this, "forge3Text"};
  Link<ZWTMPro> priceText{this, "priceText"}, tradeCountText{this, "tradeCountText"};
  Listing data;

  void Init(const Listing& listing, bool marked) {
    static constexpr auto types = NUMBERED(TradeItemData, statType, 3);
    static constexpr auto values = NUMBERED(TradeItemData, statValue, 3);
    data = listing;
    line->Init(listing);
    // The player's own listings are shown but can't be opened or ticked; blockObj covers them
    // instead.
    bool own = listing->sellAccountID == ZKUserInfo::GetAccountID();
    itemBtn->interactable = !own;
    checkMark->interactable = !own;
    checkMark->node().SetActive(!own);
    blockObj->SetActive(own);
    checkMark->isOn.Set(marked);
    bool piece = ExtendedHelper::GetItemType(listing->itemType) == ItemType::Equipment;
    tradeCountText->node().SetActive(piece);
    // Shows how many trades are left: with a limit of 10 and a tradeCount of 3 it is 7. Only
    // equipment shows it.
    tradeCountText->SetText(DataManager::GetConstValue(ConstDefType::MaxTradeCount) - listing->tradeCount);
    int number = 0;
    for (auto* text : {forge1Text.get(), forge2Text.get(), forge3Text.get()}) {
      // The number is raised before it is used, so it runs from 1 to 3, and the value below is
      // read with the same number as its type.
      auto type = types.Get(*listing, ++number);
      text->node().SetActive(piece && type != EStatType::NONE);
      if (type != EStatType::NONE)
        text->SetText(GameTexts::GetStatTypeString(type),
                      GameTexts::GetStatValueToString(type, values.Get(*listing, number)));
    }
    // A stack shows the price of the whole and, in brackets, the price by which ShowListings
    // sorts.
    if (listing->itemCount > 1)
      priceText->SetPlain(
          fmt::format("{}({})", listing->tradeCost, Extension::ValueToString(Trade::UnitPrice(*listing))));
    else priceText->SetPlain(Extension::ValueToString(listing->tradeCost));
  }
};

class TradeItemScrollView final : public BaseRecycleAbleScrollView<TradeItemScrollViewItem, Listing> {
 public:
  // Has to be set before the first row is filled, since calling an empty std::function throws. The
  // page does so in its Init.
  std::function<bool(const Listing&)> IsMarked;
  Event<TradeItemScrollViewItem*> OnMark;            // its tick was pressed
  // The ticks are only a picture of what IsMarked says, so whoever changes the marks from outside
  // has to call this.
  void ShowMarks() { for (auto& row : items) row->checkMark->isOn.Set(IsMarked(row->data)); }

 private:
  void SetItem(TradeItemScrollViewItem& row, int index) override {
    auto& listing = itemDataList[std::size_t(index)];
    row.Init(listing, IsMarked(listing));
  }
  void CreatePoolItem(TradeItemScrollViewItem& row) override {
    row.itemBtn->clicked.Subscribe(&row, [this, &row] { OnItemClick.Fire(&row); });
    row.checkMark->clicked.Subscribe(&row, [this, &row] {
      constexpr double Rest = 0.3;                   // seconds in which another tick only shows what holds
      // One time is kept for all rows: after a tick at 10.0 a tick on another row at 10.2 is
      // ignored, and one at 10.4 counts. Ignored ticks don't lengthen the wait.
      if (Clock::Real() - marked_ > Rest) marked_ = Clock::Real(), OnMark.Fire(&row);
      // The press may have changed the toggle itself. It is set back to what holds, so a tick that
      // came too early or went over the limit vanishes again.
      row.checkMark->isOn.Set(IsMarked(row.data));
    });
  }
  // Starts below zero so that the first tick counts even if the clock has only just begun.
  double marked_ = -1;
};

// The page ----------------------------------------------------------------------------------------

class TradePurchasesUI final : public TradeUI {
 public:
  Link<InputField> searchInput{this, "searchInput"};
  Link<Button> searchBtn{this, "searchBtn"}, refreshBtn{this, "refreshBtn"}, filterBtn{this, "filterBtn"};
  Link<Button> returnGroupBtn{this, "returnGroupBtn"}, multipleBtn{this, "multipleBtn"};
  Link<ZWTMPro> multipleText{this, "multipleText"};
  Link<TradeCategories> categories{this, "categories"};  // none is chosen after a search
  Link<Node> tradeItemNoneObj{this, "tradeItemNoneObj"};
  Link<TradeItemGroupScrollView> tradeGroupScroll{this, "tradeGroupScroll"};
  Link<TradeItemScrollView> tradeItemScroll{this, "tradeItemScroll"};
  Link<TradeFilterUI> filterUI{this, "filterUI"};
  Link<TradePurchaseItemUI> purchaseItemUI{this, "purchaseItemUI"};

  void Init() override;
  void Show() override {
    TradeUI::Show();
    // The exchange gives back the old value, so the group is chosen at the first showing only.
    // Later the page comes back with the choice and the lists it had.
    if (!std::exchange(shown_, true)) categories->Choose(TradeItemGroup::Weapon);
  }
  bool Back() override {
    // Closes one panel at a time, the filter before the listing. False tells the caller that
    // neither was open.
    for (TradeUI* panel : std::initializer_list<TradeUI*>{filterUI.get(), purchaseItemUI.get()})
      if (panel->node().Active()) return panel->Close(), true;
    return false;
  }

 private:
  void ChangePanel(std::int64_t item);
  void Fill(auto& list, const auto& entries, std::int64_t item, bool again);
  void FillCatalogue(const Entries& entries);
  void ShowCatalogue(const Entries& entries, const List<std::int64_t>& known);
  void ShowListings(const List<Listing>& listings);
  void Refresh();
  void AskCategory();
  void Search();
  void Mark(const Listing& listing);
  void ShowMarkCount() { multipleText->SetText(marked_.size(), MostMarked()); }
  void BuyMarked();
  static std::size_t MostMarked() {
    return std::size_t(DataManager::GetConstValue(ConstDefType::TradeItemMultipleBuyMaxCount));
  }
  // Compares by tradeUID, so two objects for the same listing count as one.
  bool IsMarked(const Listing& listing) const { return Has(marked_, &TradeItemData::tradeUID, listing->tradeUID); }

  std::int64_t item_ = 0;                            // whose listings are seen; 0: the catalogue is
  bool outdated_ = false;                            // is the catalogue, which was asked for before them
  // Remembered from the last fill, and compared with the present choice to tell whether the same
  // catalogue has come again.
  std::pair<std::optional<TradeItemGroup>, TradeItemCategory> category_;  // in the catalogue
  TradeFilter filter_;
  List<Listing> marked_ = List<Listing>::Empty();       // shared with the popup that buys them all
  CoolDown rest_;
  bool shown_ = false;
};

void TradePurchasesUI::Init() {
  filterUI->Init();
  filterUI->Close();
  purchaseItemUI->Init();
  purchaseItemUI->Close();
  ChangePanel(0);
  // Has to follow ChangePanel, which has just turned it on because the catalogue is still empty.
  tradeItemNoneObj->SetActive(false);                // nobody has asked yet
  constexpr int Bookmarks = 918000;
  categories->Init(Bookmarks);
  categories->OnChosen.Subscribe(this, [this] {
    searchInput->text.Set("");
    AskCategory();
  });

  filterUI->applied.Subscribe(this, [this](auto& filter) {
    filter_ = filter;
    // Needed because the item or category stays the same: Fill would take the answer for the same
    // list and leave the player in the middle of it.
    tradeGroupScroll->GetScrollRect().ShowItem(0);   // others come now
    tradeItemScroll->GetScrollRect().ShowItem(0);
    Refresh();
  });
  tradeItemScroll->IsMarked = [this](auto& listing) { return IsMarked(listing); };
  tradeGroupScroll->OnItemClick.Subscribe(this, [](auto* row) {
    // What nobody sells has no offers to ask for, and a row that was never filled has no data.
    if (row->data && row->data->itemTypeCount > 0) ItemShortcuts::AskOffers(row->data->itemType);
  });
  tradeItemScroll->OnItemClick.Subscribe(this, [this](auto* row) { purchaseItemUI->SetItem(row->data); });
  tradeItemScroll->OnMark.Subscribe(this, [this](auto* row) { Mark(row->data); });
  Managers::Popup().OnClosePopupSubject.Subscribe(this, [this](bool) {  // a listing can be taken out before buying
    ShowMarkCount();
    tradeItemScroll->ShowMarks();
  });
  searchBtn->clicked.Subscribe(this, [this] { Search(); });
  refreshBtn->clicked.Subscribe(this, [this] {
    // Presses during the rest do nothing. Only this button is held back; refreshing after a
    // purchase or a new filter isn't.
    if (!rest_.Ready()) return;
    rest_.Start(double(DataManager::GetConstValue(ConstDefType::TradeRefreshTime)));
    Refresh();
  });
  filterBtn->clicked.Subscribe(this, [this] { filterUI->Show(); });
  returnGroupBtn->clicked.Subscribe(this, [this] {
    // The old catalogue is shown at once, and a newer one is asked for only if the listings have
    // been loaded again since it was left.
    ChangePanel(0);
    if (outdated_) AskCategory();
  });
  multipleBtn->clicked.Subscribe(this, [this] { BuyMarked(); });

  auto& events = Managers::Server().Events();
  events.OnGetBookMarkTradeItemsAck.Subscribe(this, [this](const Entries& entries) { FillCatalogue(entries); });
  events.OnGetTradeItemTapGroupTypeAck.Subscribe(this, [this](const Entries& entries) {
    auto known = List<std::int64_t>::Empty();
    // After a search no group is chosen. Then known stays empty, and the catalogue shows just what
    // the server sent.
    if (auto* group = categories->Group() ? DataManager::GetTradeGroup(*categories->Group()) : nullptr)
      for (auto& [category, items] : *group) for (auto item : items) known.push_back(item);
    ShowCatalogue(entries, known);
  });
  events.OnGetTradeItemTapTypeAck.Subscribe(this, [this](const Entries& entries) {
    auto* items = DataManager::GetTradeCategory(categories->Category());
    ShowCatalogue(entries, items ? List(*items) : List<std::int64_t>::Empty());
  });
  events.OnGetTradeItemItemTypeAck.Subscribe(this, [this](const List<Listing>& listings) { ShowListings(listings); });
  events.OnBuyTradeItemAck.Subscribe(this, [this](auto&) { Refresh(); });
  events.OnBuyTradeItemsAck.Subscribe(this, [this](auto&) { Refresh(); });
}

void TradePurchasesUI::ChangePanel(std::int64_t item) {
  item_ = item;
  bool listings = item != 0;
  // Judged by the list that is about to be seen, so a new list must be set before this is called,
  // as Fill does.
  tradeItemNoneObj->SetActive(listings ? tradeItemScroll->GetItemDataList().empty()
                                       : tradeGroupScroll->GetItemDataList().empty());
  tradeGroupScroll->node().SetActive(!listings);
  for (auto* part : {&tradeItemScroll->node(), &returnGroupBtn->node(), &multipleBtn->node()})
    part->SetActive(listings);
}
void TradePurchasesUI::Fill(auto& list, const auto& entries, std::int64_t item, bool again) {
  // The order matters: ChangePanel looks at the new entries to tell whether there are none, and it
  // switches the list on before it is scrolled or drawn.
  list.SetItemList(entries);
  ChangePanel(item);
  again ? list.GetScrollRect().Refresh() : list.ReloadData();  // the player stays where he looks
}
void TradePurchasesUI::FillCatalogue(const Entries& entries) {
  auto category = std::pair(categories->Group(), categories->Category());
  // The exchange stores the present choice and gives back the last one. If both are equal, the
  // same catalogue has come again and the scroll position is kept; a change of group or category
  // starts at the top.
  Fill(*tradeGroupScroll, Sorted(entries), 0, std::exchange(category_, category) == category);
}

// Choosing ----------------------------------------------------------------------------------------

void TradePurchasesUI::AskCategory() {
  auto group = categories->Group();
  // None is chosen after a search, so going back to the catalogue then asks for nothing.
  if (!group) return;
  // A category goes first. NotTrade means the whole group, and the bookmarks have a request of
  // their own.
  if (categories->Category() != TradeItemCategory::NotTrade)
    SendUntilAnswered(GetTradeItemTapTypeReq(int(categories->Category())));
  else if (*group == TradeItemGroup::BookMark) SendUntilAnswered(GetBookMarkTradeItemsReq());
  else SendUntilAnswered(GetTradeItemTapGroupTypeReq(int(*group)));
}
// Asks again for what is on view: the listings of item_ or, where it is 0, the chosen category.
void TradePurchasesUI::Refresh() { item_ ? ItemShortcuts::AskOffers(item_) : AskCategory(); }

void TradePurchasesUI::Search() {
  auto arg = New<PBItemSearchArg>();
  arg->type = Define::ITEM_SEARCH_TYPE::TRADE;
  arg->callback = std::make_shared<Event<Text, List<std::int64_t>>>();
  arg->callback->Subscribe(this, [this](const Text& name, const List<std::int64_t>& items) {
    searchInput->text.Set(name.str());
    categories->Clear();
    // Only the first of the items found is asked for, so the popup has to hand over at least one.
    // The choice of category is cleared before, as the listings no longer belong to it.
    ItemShortcuts::AskOffers(items[0]);
  });
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupItemSearch, arg);
}

// Showing -----------------------------------------------------------------------------------------

// What nobody sells right now is in the catalogue, too.
void TradePurchasesUI::ShowCatalogue(const Entries& entries, const List<std::int64_t>& known) {
  auto shown = FindAll(entries, [this](auto& entry) { return filter_.PassesGrade(entry.itemType); });
  for (auto item : known) {
    // Looking in shown, which grows in this loop, keeps out what the server has sent as well as a
    // thing that known names twice. If the server sends 2 of 5 known things, 3 rows are added.
    if (!filter_.PassesGrade(item) || Has(shown, &TradeItemCatalogInfo::itemType, item)) continue;
    auto entry = New<TradeItemCatalogInfo>();
    entry->itemType = item;
    shown.push_back(entry);
  }
  FillCatalogue(shown);
}
void TradePurchasesUI::ShowListings(const List<Listing>& listings) {
  // Has to be read before Fill changes item_. Coming from the catalogue item_ is 0 and the
  // catalogue still counts as fresh; when listings were already on view it counts as outdated, and
  // returnGroupBtn asks for it again.
  outdated_ = item_ != 0;                            // they came anew: something was bought, or filtered
  auto passing = FindAll(listings, [this](auto& listing) { return filter_.Passes(listing); });
  // A new list is made instead of emptying the old one, which the popup may share. It has to be in
  // place before Fill, since rows ask IsMarked while they are filled.
  marked_ = List<Listing>::Empty();                  // the popup keeps those that it buys
  ShowMarkCount();
  auto item = ItemShortcuts::AskedOffers();
  // The cheapest by unit price come first. Whether the item is the same as before is worked out
  // here, ahead of the call, because Fill overwrites item_.
  Fill(*tradeItemScroll, SortedByKey(passing, [](auto& listing) { return Trade::UnitPrice(listing); }), item,
       item_ == item);
}

// Several at once ---------------------------------------------------------------------------------

void TradePurchasesUI::Mark(const Listing& listing) {
  // A second tick takes the mark away. At the limit a new one is dropped without a message, and
  // the row then shows itself unticked.
  if (IsMarked(listing)) RemoveFirst(marked_, &TradeItemData::tradeUID, listing->tradeUID);
  else if (marked_.size() < MostMarked()) marked_.push_back(listing);
  ShowMarkCount();
}
void TradePurchasesUI::BuyMarked() {
  if (marked_.empty()) return ShowPush(TickFirst, 1);
  auto arg = New<PBTradeMultiplePurchaseArg>();
  // The popup gets this very list, not a copy, so what it takes out is gone from the marks here,
  // too. The handler for closed popups then draws count and ticks again.
  arg->datas = marked_;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupTradeMultiplePurchase, arg);
}

const Registered<TradeItemGroupScrollViewItem> entry("TradeItemGroupScrollViewItem");
const Registered<TradeItemGroupScrollView> catalogue("TradeItemGroupScrollView");
const Registered<TradeItemScrollViewItem> listing("TradeItemScrollViewItem");
const Registered<TradeItemScrollView> listings("TradeItemScrollView");
const Registered<TradePurchasesUI> page("TradePurchasesUI");

}  // namespace
