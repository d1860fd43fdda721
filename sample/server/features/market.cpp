// The player market: whoever has too much offers it, and others buy. The people who live here trade, too.
#include "../answer.hpp"
#include "../gifts.hpp"
#include "../residents.hpp"
#include "gear.hpp"
#include "model/rules/records.hpp"

namespace sample {
namespace {

using Listing = Ref<TradeItemData>;
using Listings = List<Listing>;
constexpr auto TradeCoin = Given(ItemCoinType::TradeCoin);

// The listings of all sellers lie together in the world. Who owns one is told by sellAccountID
// alone.
Listings& All(Visit& my) { return my.hub.players.world.All<TradeItemData>(); }
// The opening moment counts as open and the closing moment does not. A listing may be up for Sale
// and still be closed, because its time has not come or is past.
bool IsOpen(const TradeItemData& one) {
  auto now = Clock::Utc();
  return one.saleState == TradeItemSaleState::Sale && one.openTime <= now && now < one.closeTime;
}
// tradeCost is the price of the whole lot. A count of 0 is taken as 1, so that nothing is divided
// by zero.
double UnitPrice(const TradeItemData& one) {
  return double(one.tradeCost) / double(std::max<std::int64_t>(1, one.itemCount));
}

// Makes a listing and puts it on the market. It does not take the item from the seller;
// RegistTradeItem does that, while the residents' goods are made for the purpose.
Listing Offer(Visit& my, Player& seller, const ItemData& item, std::int64_t count, std::int64_t price) {
  auto offer = New<TradeItemData>();
  // The copy comes first, so that the fields set below win over whatever it brought along.
  CopySame(item, *offer);
  offer->tradeUID = ++my.hub.players.world.Number("lastTrade");
  offer->sellAccountID = seller.Id();
  offer->channel = seller.data->accountInfo->Channel;
  offer->channelGroup = seller.data->accountInfo->ChannelGroup;
  offer->itemType = item.ItemType;
  offer->itemCount = count;
  offer->tradeCost = price;
  offer->openTime = Clock::Utc() + TimeSpan::Hours(double(GetConstValue(ConstDefType::TradeItemOpenTime)));
  // The closing time counts from the opening and not from now, so the waiting time does not
  // shorten the sale.
  offer->closeTime = offer->openTime + TimeSpan::Hours(double(GetConstValue(ConstDefType::TradeItemCloseTime)));
  offer->saleState = TradeItemSaleState::Sale;
  All(my).push_back(offer);
  return offer;
}

// What the residents take for one, and never pay more: nobody gets rich by selling them what they have sold.
std::int64_t Worth(const ItemInfoScript& row, int enhance) {
  // An equipment of rarity 3 and enhance 4 is worth 20 + 135 + 48 = 203. Other goods of rarity 3
  // without enhance come to 155 / 10, which is 15 in whole numbers.
  auto piece = 20 + 15 * std::int64_t(row.rarity) * std::int64_t(row.rarity) + 12 * enhance;
  return ExtendedHelper::GetItemType(row.ItemType) == ItemType::Equipment ? piece : piece / 10;
}

// The residents keep some of everything on sale, the later ones a little dearer.
void Trade(Visit& my) {
  auto residents = Residents(my);
  // Expired listings of residents, or of sellers who cannot be found, are dropped. Those of other
  // players stay, for the goods are inside and come back through CancelTradeItem.
  RemoveAll(All(my), [&](auto& one) {            // what nobody wanted
    auto* seller = my.hub.players.Find(one.sellAccountID);
    return one.closeTime <= Clock::Utc() && (!seller || LivesHere(*seller));
  });
  std::size_t turn = 0;
  for (auto& row : Tables().ItemInfo) {
    // Of the goods that may be traded, two are kept and the third is left out, and so on. The
    // order of the two tests matters: goods that may not be traded do not move the turn.
    if (row->tradeItemCategory == TradeItemCategory::NotTrade || turn++ % 3 == 2) continue;
    // An open listing of the same goods is enough to add nothing, even if a player has put it
    // there.
    if (Has(All(my), &TradeItemData::itemType, row->ItemType, IsOpen)) continue;
    bool piece = ExtendedHelper::GetItemType(row->ItemType) == ItemType::Equipment;
    for (int i = 0; i < 3; ++i) {
      auto item = ItemOf(row->ItemType, 1);
      // The turn varies the pieces: where it leaves 1 after division by 4, the three offers have
      // enhance 0, 2 and 4. Other goods have no such levels and differ in count: 10, 20 and 30.
      item->enhance = piece ? 2 * i * int(turn % 4) : 0;
      item->awake = piece ? i * int(turn % 2) : 0;
      auto count = piece ? 1 : 10 * (i + 1);
      // The price per piece rises by two percent from one offer to the next. Goods worth 15 cost
      // 150 for ten, 306 for twenty and 468 for thirty. The seller is picked modulo the number of
      // residents, so there must be at least one.
      Offer(my, *residents[(turn + std::size_t(i)) % residents.size()], *item, count,
            Worth(*row, item->enhance) * count * (50 + i) / 50);
    }
  }
}

// The sale is copied into an entry of its own, so the price averages and the players' history
// outlive the listing.
void Log(Visit& my, const TradeItemData& sold, std::int64_t buyer) {
  auto entry = New<TradeItemLog>();
  CopySame(sold, *entry);
  entry->buyAccountID = buyer;
  entry->buyTime = Clock::Utc();
  my.hub.players.world.All<TradeItemLog>().push_back(entry);
}
void BuyFrom(Visit& my) {  // somebody takes what the player has had on sale for a while
  auto residents = Residents(my);
  for (auto& one : All(my)) {
    auto row = Tables().ItemInfo.Find(&ItemInfoScript::ItemType, one->itemType);
    // The three minutes run from the opening of the sale, not from the moment of registration.
    bool waited = Clock::Utc() - one->openTime > TimeSpan::Minutes(3);
    // The price per piece is compared with Worth. Ten goods worth 15 each are taken at 150 and
    // left at 151.
    if (one->sellAccountID != my.Id() || !IsOpen(*one) || !waited || !row ||
        UnitPrice(*one) > double(Worth(*row, one->enhance)))
      continue;
    // No coins move here. The listing waits as Sold until its owner calls CollectTradeItem.
    one->saleState = TradeItemSaleState::Sold;
    // The listing's number picks the buyer, so no chance is involved.
    Log(my, *one, residents[std::size_t(one->tradeUID) % residents.size()]->Id());
  }
}

// The catalogue ------------------------------------------------------------------------------------

List<Ref<TradeItemCatalogInfo>> Catalogue(Visit& my, auto wanted) {
  // Sums up the open listings that the filter wants, in one entry per kind of goods, with the
  // number of listings and the lowest price per piece.
  auto entries = List<Ref<TradeItemCatalogInfo>>::Empty();
  for (auto& one : All(my)) {
    if (!IsOpen(*one) || !wanted(*one)) continue;
    auto entry = Find(entries, &TradeItemCatalogInfo::itemType, one->itemType);
    if (!entry) {
      entry = New<TradeItemCatalogInfo>();
      entry->itemType = one->itemType;
      entry->channelGroup = one->channelGroup;
      // The first listing sets the minimum. A fresh entry has no price of its own that the
      // comparison below could start from.
      entry->minimumCost = UnitPrice(*one);
      entries.push_back(entry);
    }
    // Listings are counted here, not pieces: thirty pieces in one lot add 1.
    ++entry->itemTypeCount;
    entry->minimumCost = std::min(entry->minimumCost, UnitPrice(*one));
  }
  return entries;
}
TradeItemCategory CategoryOf(std::int64_t itemType) {
  auto row = Tables().ItemInfo.Find(&ItemInfoScript::ItemType, itemType);
  // Goods without a row count as not for trade, and so RegistTradeItem refuses them.
  return row ? row->tradeItemCategory : TradeItemCategory::NotTrade;
}

ANSWER(GetTradeItemTapType) {
  // The residents fill the gaps before the list is made, so that their new offers can be in it if
  // they are already open.
  Trade(my);
  say.tradeItems = Catalogue(my, [&](auto& one) { return int(CategoryOf(one.itemType)) == ask.tapType; });
}
ANSWER(GetTradeItemTapGroupType) {
  Trade(my);
  say.tradeItems = Catalogue(my, [&](auto& one) {
    // The way goes from the goods to their category, from there to the tab, and from the tab to
    // its group. A category without a tab is left out.
    auto tab = Tables().TradeTapType.Find(&TradeTapTypeScript::tradeItemCategory, CategoryOf(one.itemType));
    return tab && tab->tapGroup == ask.tapGroupType;
  });
}
ANSWER(GetTradeItemItemType) {
  Trade(my);
  say.tradeItems = FindAll(All(my), &TradeItemData::itemType, ask.itemType, IsOpen);
}
ANSWER(GetTradeItemQuote) {
  auto entries = Catalogue(my, [&](auto& one) { return one.itemType == ask.itemType; });
  // Weighs the prices by pieces: 10 sold for 100 and 30 for 600 make 700 / 40 = 17.5, and not the
  // mean of 10 and 20. Without sales the answer is 0.
  auto average = [&](double from, double to) {  // days ago; today is 0
    double sum = 0, count = 0;
    for (auto& log : my.hub.players.world.All<TradeItemLog>()) {
      // Both times are cut to the date, so a sale late last night is one day old this morning.
      auto age = (Clock::Utc().Date() - log->buyTime.Date()).TotalDays();
      if (log->itemType == ask.itemType && age >= from && age < to)
        sum += double(log->tradeCost), count += double(log->itemCount);
    }
    return count > 0 ? sum / count : 0;
  };
  say.quote->itemType = ask.itemType;
  // The filter lets one kind of goods through, so there is at most one entry to copy.
  if (!entries.empty()) CopySame(*entries[0], *say.quote);
  say.quote->yesterdayAverage = average(1, 2);
  // The upper end is left out: these are today and the six days before it.
  say.quote->lastWeekAverage = average(0, 7);
}

bool Marked(Visit& my, std::int64_t itemType) {
  return Has(my.All<BookmarkData>(), &BookmarkData::bookmarkType, BookmarkType::TradeItem, &BookmarkData::bookmarkID,
             itemType);
}
ANSWER(GetBookMarkTradeItems) {
  say.quote = Catalogue(my, [&](auto& one) { return Marked(my, one.itemType); });
  // Marked goods that nobody sells now get an entry as well, with their type alone, so that the
  // mark stays visible.
  for (auto& mark : my.All<BookmarkData>()) {
    if (mark->bookmarkType != BookmarkType::TradeItem ||
        Has(say.quote, &TradeItemCatalogInfo::itemType, mark->bookmarkID))
      continue;
    auto entry = New<TradeItemCatalogInfo>();
    entry->itemType = mark->bookmarkID;
    say.quote.push_back(entry);
  }
}
ANSWER(BookMarkTradeItem) {
  auto marks = CountOf(my.All<BookmarkData>(), &BookmarkData::bookmarkType, BookmarkType::TradeItem);
  // The limit counts when a mark is set. Taking one away is possible even when the list is full.
  Need(!ask.bookMark || marks < GetConstValue(ConstDefType::BookMarkTradeItemCount),
       E_BookMarkTradeItem_BookMarkTradeItemCount);
  // The record is fetched before it may be removed below, so the answer has one to show in both
  // cases.
  say.bookMarkData =
      my.Record(&BookmarkData::bookmarkType, BookmarkType::TradeItem, &BookmarkData::bookmarkID, ask.itemType);
  if (!ask.bookMark)
    RemoveFirst(my.All<BookmarkData>(), &BookmarkData::bookmarkType, BookmarkType::TradeItem, &BookmarkData::bookmarkID,
                ask.itemType);
}

// Selling ------------------------------------------------------------------------------------------

std::int64_t Share(std::int64_t price, int perMille) {
  // The wide type holds the product before the division, and the fraction is cut off: 50 per mille
  // of 1999 are 99.
  return std::int64_t(__int128(price) * perMille / 1000);  // nobody keeps sellers from absurd prices
}

// The tests come before the first payment, from the item itself to the number of listings. Then
// the fee is paid, the listing made and the item taken, in this order.
ANSWER(RegistTradeItem) {
  auto item = Need(my.Item(ask.itemUID), E_RegistTradeItem_GetItemDataUID);
  bool piece = ExtendedHelper::GetItemType(item) == ItemType::Equipment;
  Need(CategoryOf(item->ItemType) != TradeItemCategory::NotTrade, E_RegistTradeItem_NotTrade);
  Need(item->bindType != ItemBindType::Bind, E_RegistTradeItem_Bind);
  Need(!item->lockItem, E_RegistTradeItem_LockItem);
  Need(!IsWorn(my, item->ItemUID), E_ItemDecomposition_Equip);  // it has no code of its own for that
  Need(item->tradeCount < GetConstValue(ConstDefType::MaxTradeCount), E_RegistTradeItem_MaxTradeCount);
  Need(ask.count > 0 && ExtendedHelper::CheckUsedCountItem(*item, ask.count), E_RegistTradeItem_GetAvailableCount);
  Need(ask.sellValue >= GetConstValue(ConstDefType::TradeItemMinTradeCost), E_RegistTradeItem_TradeItemMinTradeCost);
  // Sold listings that wait for collection and expired ones count, too. They hold their place
  // until they are collected or cancelled.
  auto own = CountOf(All(my), &TradeItemData::sellAccountID, my.Id());
  Need(own < GetConstValue(ConstDefType::RegistTradeItemMaxCount), E_RegistTradeItem_RegistTradeItemMaxCount);
  // The fee falls due for offering, whether anybody buys or not; CancelTradeItem gives back the
  // goods alone.
  my.Pay(Gold, Share(ask.sellValue, GetConstValue(ConstDefType::TradeItemGoldComission1000)),
         E_RegistTradeItem_CheckUsedGold);
  // The listing copies from the item, so it has to be made while the seller still has it.
  say.registItem = Offer(my, *my.player, *item, ask.count, ask.sellValue);
  // The forged stats lie in a record beside the item. They travel inside the listing, and Give
  // makes a record of them again.
  if (auto forged = Find(my.All<EquipmentForgeData>(), &EquipmentForgeData::equipItemUID, item->ItemUID))
    CopySame(*forged, *say.registItem);
  // Equipment is removed as this very piece. Other goods are paid by type, so the count may be
  // part of a larger stock.
  if (piece) my.UseUp(item);
  else my.Pay(item->ItemType, ask.count);
}
ANSWER(GetTradeItemMyData) {
  BuyFrom(my);
  say.tradeItems = FindAll(All(my), &TradeItemData::sellAccountID, my.Id());
}

// What was on sale goes into somebody's bag, as it was.
Ref<ItemData> Give(Visit& my, const TradeItemData& from, int trades) {
  auto item = ItemOf(from.itemType, from.itemCount);
  item->awake = from.awake;
  item->enhance = from.enhance;
  // A sale adds 1 and a cancelled offer adds 0. RegistTradeItem refuses the piece once this
  // reaches the maximum.
  item->tradeCount = std::int32_t(from.tradeCount + trades);
  auto given = my.Gain(*item);
  // The new record needs the number of the item as Gain returned it, for the number that the item
  // had with its seller is not used again. A first stat of NONE means that there is nothing to
  // carry over.
  if (from.statType1 != EStatType::NONE) {
    auto forged = my.Record(&EquipmentForgeData::equipItemUID, given->ItemUID);
    CopySame(from, *forged);
    my.Tell(forged);
  }
  return item;
}
// The errors are passed in, so that cancelling and collecting can answer with codes of their own.
Listing Own(Visit& my, std::int64_t tradeUID, Errors unknown, Errors another) {
  auto listing = Need(Find(All(my), &TradeItemData::tradeUID, tradeUID), unknown);
  Need(listing->sellAccountID == my.Id(), another);
  return listing;
}
ANSWER(CancelTradeItem) {
  auto listing = Own(my, ask.tradeUID, E_CancelTradeItem_SelectTradeItemData, E_CancelTradeItem_SellAccountID);
  // An expired listing is still in the state Sale, and this is how its owner gets the goods back.
  Need(listing->saleState == TradeItemSaleState::Sale, E_CancelTradeItem_Sold);
  Give(my, *listing, 0);
  RemoveFirst(All(my), &TradeItemData::tradeUID, ask.tradeUID);
}
ANSWER(CollectTradeItem) {
  auto listing = Own(my, ask.tradeUID, E_CollectTradeItem_SelectTradeItemData, E_CollectTradeItem_SellAccountID);
  Need(listing->saleState == TradeItemSaleState::Sold, E_CollectTradeItem_Sold);
  // The seller's share is what the commission leaves: at 50 per mille a price of 1000 brings 950.
  // The fraction is cut off here, too.
  my.Gain(TradeCoin, Share(listing->tradeCost, 1000 - GetConstValue(ConstDefType::TradeItemCoinComission1000)));
  RemoveFirst(All(my), &TradeItemData::tradeUID, ask.tradeUID);
}

// Buying -------------------------------------------------------------------------------------------

Ref<ItemData> Buy(Visit& my, TradeItemData& listing) {
  // The buyer pays the full price. The commission is taken later, when the seller collects.
  my.Pay(TradeCoin, listing.tradeCost, E_BuyTradeItem_CheckUsedCountItem);
  listing.saleState = TradeItemSaleState::Sold;
  Log(my, listing, my.Id());
  auto* seller = my.hub.players.Find(listing.sellAccountID);
  // A player's listing has to stay as Sold, since it is his claim to the coins. A resident's can
  // go as soon as Give has read it.
  bool resident = !seller || LivesHere(*seller);
  auto item = Give(my, listing, 1);
  // Nobody fetches the money.
  if (resident) RemoveFirst(All(my), &TradeItemData::tradeUID, std::int64_t(listing.tradeUID));
  return item;
}
ANSWER(BuyTradeItem) {
  auto listing = Need(Find(All(my), &TradeItemData::tradeUID, ask.tradeUID), E_BuyTradeItem_SelectTradeItemData);
  Need(listing->sellAccountID != my.Id(), E_BuyTradeItem_SellAccountID);
  // This one code also answers for listings that have not opened yet or have run out.
  Need(IsOpen(*listing), E_BuyTradeItem_Sold);
  Buy(my, *listing);
}
ANSWER(BuyTradeItems) {
  Listings wanted;
  std::vector<Price> prices;
  // Numbers that are unknown, closed, the player's own or named twice are dropped without an
  // error, and the rest is bought.
  for (auto uid : ask.tradeUIDs)
    if (auto one = Find(All(my), &TradeItemData::tradeUID, uid, IsOpen);
        one && one->sellAccountID != my.Id() && !Has(wanted, &TradeItemData::tradeUID, uid)) {
      wanted.push_back(one);
      prices.push_back({TradeCoin, one->tradeCost});
    }
  // The whole basket is tested before the first purchase, so that the money does not run out
  // halfway.
  Need(my.CanPay(prices), E_BuyTradeItem_CheckUsedCountItem);
  for (auto& one : wanted) {
    say.rewards.push_back(Buy(my, *one));
    say.suceessTradeData.push_back(one);
  }
}
ANSWER(GetTradeItemLog) {
  auto& all = my.hub.players.world.All<TradeItemLog>();
  auto own = FindAll(all, [&](auto& log) { return log.sellAccountID == my.Id() || log.buyAccountID == my.Id(); });
  // Log adds at the end, so walking backwards gives the latest trades first, and the limit cuts
  // off the oldest.
  for (std::size_t i = own.size();
       i-- > 0 && std::int64_t(say.tradeItemLogs.size()) < GetConstValue(ConstDefType::TradeItemLogMaxCount);)
    say.tradeItemLogs.push_back(own[i]);
}

AT(NewPlayer) { my.Gain(TradeCoin, 800); }

}  // namespace
}  // namespace sample
