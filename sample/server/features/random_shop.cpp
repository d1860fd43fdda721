// The random shop: each day the same eight goods for everybody, with a stock that all players share.
#include "../answer.hpp"
#include "model/rules/numbered.hpp"

namespace sample {
namespace {

// Slots count from 1 to 8 in these four lists, in step with slotGroup in the table.
constexpr auto indexes = NUMBERED(LimitedRandomShopInfo, slotIndex, 8);
constexpr auto costTypes = NUMBERED(LimitedRandomShopInfo, costType, 8);
// Copies sold to all players; the next list holds those of one player.
constexpr auto sold = NUMBERED(LimitedRandomShopInfo, buyCount, 8);
constexpr auto bought = NUMBERED(LimitedRandomShopInfo, userBuyCount, 8);

// A slot stores only the index of its goods; the slot number and that index together name the row.
Ref<LimitedShopItemInfoScript> Goods(const LimitedRandomShopInfo& shop, int slot) {
  return Find(Tables().LimitedShopItemInfo.Rows(), &LimitedShopItemInfoScript::slotGroup, slot,
              &LimitedShopItemInfoScript::slotIndex, indexes.Get(shop, slot));
}

// What is on sale today, until the next day opens with other goods; its counts are those of all players.
Ref<LimitedRandomShopInfo> Today(Visit& my) {
  auto& known = my.hub.players.world.All<LimitedRandomShopInfo>();
  // The remainder brings the last day round again: a seasonState of 6 gives day 0.
  auto day = DayOfWeek((my.Season(SeasonType::Week)->seasonState + 1) % 7);
  if (auto shop =
          Find(known, &LimitedRandomShopInfo::weeklySeasonCount, my.Week(), &LimitedRandomShopInfo::openDay, day))
    return shop;
  // Only one day is kept, so opening a new one drops the old shop and its stock.
  known = {};
  auto shop = New<LimitedRandomShopInfo>();
  shop->weeklySeasonCount = my.Week();
  shop->openDay = day;
  // One article is drawn for each slot, weighted by frequency. A slot without rows gets nothing,
  // and Goods is asked about it only when someone buys.
  for (int slot = 1; slot <= indexes.size(); ++slot)
    if (auto goods = my.Draw(Tables().LimitedShopItemInfo.All(&LimitedShopItemInfoScript::slotGroup, slot),
                             &LimitedShopItemInfoScript::frequency)) {
      *indexes.Find(*shop, slot) = goods->slotIndex;
      *costTypes.Find(*shop, slot) = goods->shopCostType;
    }
  known.push_back(shop);
  return shop;
}
// The same with what this player has bought of it.
Ref<LimitedRandomShopInfo> Own(Visit& my) {
  auto shared = Today(my);
  auto& known = my.All<LimitedRandomShopInfo>();
  auto old = Find(known, &LimitedRandomShopInfo::weeklySeasonCount, shared->weeklySeasonCount,
                  &LimitedRandomShopInfo::openDay, shared->openDay);
  // Starts from the shared shop, so the copy shows the present stock; only the player's own counts
  // are carried over, and only within the same day.
  auto own = New<LimitedRandomShopInfo>(*shared);
  own->accountID = my.Id();
  if (old) for (auto count : bought) (*own).*count = (*old).*count;
  known = {own};
  return own;
}

ANSWER(GetLimitedRandomShopInfo) { my.changes->limitedRandomShopInfo = Own(my); }

ANSWER(BuyLimitedRandomShopItem) {
  my.Running(TimeEventType::LimitedRandomShop);
  auto own = Own(my);
  // Goods change with the day, so a request made from yesterday's list must not buy what now lies
  // in that slot.
  if (ask.weeklySeasonCount != own->weeklySeasonCount || ask.openDay != own->openDay)
    Refuse(E_BuyLimitedRandomShopItem_LimitedRandomShopRefresh);
  auto goods = Need(Goods(*own, ask.slotGroup));
  auto& ownCount = *bought.Find(*own, ask.slotGroup);
  // Taken from the shared shop, since own is a copy and a change there would not reach other
  // players.
  auto& stock = *sold.Find(*Today(my), ask.slotGroup);
  bool pass = Has(my->items, [](auto& item) {
    return ExtendedHelper::GetItemType(item.ItemType) == ItemType::LimitedRandomShopPass && item.ItemCount > 0;
  });
  // Of 5 allowed with 3 bought, at most 2 more pass.
  Need(ask.buyCount > 0 && ask.buyCount <= goods->userItemCount - ownCount);
  // A pass lifts the limit of the stock but not the personal one. Its purchases still count below
  // and leave less for the others.
  Need(pass || ask.buyCount <= goods->buyItemCount - stock);
  auto currency = goods->shopCostType == RandomShopCostType::Gold ? Gold : Extension::ToID(ItemCashType::Cash);
  // currency is Cash for free goods too, but they skip the payment.
  if (goods->shopCostType != RandomShopCostType::Free) my.Pay(currency, goods->cost * ask.buyCount);
  my.Gain(goods->itemType, std::int64_t(goods->rewardCount) * ask.buyCount);
  ownCount += ask.buyCount;
  stock += ask.buyCount;
  // ownCount and stock refer into the stored records, so building the copy again brings both new
  // counts into the answer.
  my.changes->limitedRandomShopInfo = Own(my);
}

}  // namespace
}  // namespace sample
