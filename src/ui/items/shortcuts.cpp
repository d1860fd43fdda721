/*
 * Leads from an item to the crafting, shop and market popups by filling each popup's argument and
 * showing it. PrologueCleared and CraftOpen are separate checks that none of the openers calls, so
 * a caller that depends on them has to ask first. Shop chooses among the goods that Goods finds,
 * while Trade reopens the market and then requests the offers.
 */
#include "ui/items/shortcuts.hpp"

#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "model/popups/items.hpp"
#include "model/popups/shop.hpp"
#include "state/content_open.hpp"
#include "state/server_events.hpp"
#include "state/shop/shop.hpp"
#include "state/story/story.hpp"
#include "state/user_info.hpp"

using Define::EPOPUP_TYPE, Defines::ContentsOpenType, Defines::ServerEventType, Defines::ShopSubTab, Defines::ShopType;

namespace {

constexpr int AfterPrologue = 41400, CantGoNow = 70877, NotSold = 28924, ShopTabClosed = 71092;

// One value for the whole program, 0 until the first request; a later request replaces it.
std::int64_t offersOf = 0;

void Tell(int stringID) { ShowPush(stringID, 1); }

// Goods that bring the item, or else those that were named.
List<Ref<ShopInfo>> Goods(std::int64_t itemType, std::int64_t goodsID) {
  // The reward table decides which rule applies. If it lists the item, goods must bring it and
  // have a subTab above 0, and goodsID is ignored; if it lists nothing, only goodsID counts.
  auto found = List<Ref<ShopInfo>>::Empty();
  auto rewards = Tables().GoodsRewardGroup.All(&GoodsRewardGroupScript::rewardType, itemType);
  for (auto& [uid, goods] : ZKUserInfo::my.shopData->dicShopInfo) {
    bool brings = std::ranges::any_of(rewards, [&](auto& reward) { return reward->goodsID == goods->goodsID; });
    if (rewards.empty() ? goods->goodsID == goodsID : brings && goods->subTab > 0) found.push_back(goods);
  }
  return found;
}
// Tells whether the server has switched off the interface of the content that a coin tab belongs
// to.
bool TabClosed(const ShopInfo& goods) {
  auto content = [&] {
    switch (ShopSubTab(goods.subTab)) {
      case ShopSubTab::WorldRankerArenaCoinInGameGoods: return ServerEventType::TotalRankerwar;
      case ShopSubTab::NameHuntCoinInGameGoods: return ServerEventType::NameHuntLock;
      case ShopSubTab::DataWorldCoinInGameGoods: return ServerEventType::DataWorldArea;
      case ShopSubTab::GrindelCoinInGameGoods: return ServerEventType::GrindelContents;
      default: return ServerEventType();
    }
  }();
  return ZKUserInfo::GetClientLockEventSubID(content) == Define::ClientLockEventSubID::DeActiveUI;
}

}  // namespace

bool ItemShortcuts::PrologueCleared() {
  if (ZKUserInfo::IsPrologueCleared()) return true;
  Tell(AfterPrologue);
  return false;
}
bool ItemShortcuts::CraftOpen() {
  if (!ZKUserInfo::EnterContent(ContentsOpenType::Craft)) return false;
  if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupItemCraftResult)) return true;
  Tell(CantGoNow);
  return false;
}

void ItemShortcuts::Craft(std::int64_t itemType, std::function<void()> whenClosed) {
  auto recipe = New<PBItemCraft>();
  recipe->resultType = itemType;
  recipe->actionWhenClose = std::move(whenClosed);
  // Closing comes first so that a craft popup already on screen gives way to one with the new
  // recipe.
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupItemCraft);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupItemCraft, recipe);
}
void ItemShortcuts::WhereToMake(std::int64_t itemType, std::function<void()> whenClosed) {
  auto item = New<PBItemWhereToMake>();
  item->itemType = itemType;
  item->actionContainor = std::move(whenClosed);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupItemWhereToMake, item);
}

// Returns true only after asking for the shop popup. If one is already active it returns false
// without a notice; having no goods and having no open tab each show their own.
bool ItemShortcuts::Shop(std::int64_t itemType, std::int64_t goodsID) {
  auto& popups = Managers::Popup();
  if (popups.IsPopupActive(EPOPUP_TYPE::PopupShop)) return false;
  auto goods = Goods(itemType, goodsID);
  if (goods.empty()) {
    ShowPush(NotSold, PushState::NORMAL);
    return false;
  }
  Ref<ShopInfo> first;
  for (auto& candidate : goods) {
    bool byEvent =
        candidate->shopType == ShopType::EventShop && candidate->shopOpenType == Defines::ShopOpenType::Event;
    // Pairs compare by shop type first and by subTab only on a tie, so (2, 5) comes before (3, 1).
    // Since the comparison is strict, goods with an equal place don't replace the one found
    // earlier.
    auto place = [](const ShopInfo& info) { return std::pair(info.shopType, info.subTab); };
    // Event goods and closed tabs are skipped here and not in Goods, which lets the code below
    // tell "not sold" from "sold, but not reachable now".
    if (!byEvent && !TabClosed(*candidate) && (!first || place(*candidate) < place(*first))) first = candidate;
  }
  if (!first) {
    ShowPush(ShopTabClosed, PushState::NORMAL);
    return false;
  }
  auto shop = New<PBShopData>();
  // Goods of the WorldBossSpecial type are shown under ContentShop; other types open under their
  // own.
  shop->selectMainType = first->shopType == ShopType::WorldBossSpecial ? ShopType::ContentShop : first->shopType;
  shop->selectSubType = ShopSubTab(first->subTab);
  popups.ShowPopupBox(EPOPUP_TYPE::PopupShop, shop);
  return true;
}

Task<> ItemShortcuts::Trade(std::int64_t itemType) {
  constexpr auto market = EPOPUP_TYPE::PopupTrade;
  Managers::Popup().ClosePopupBox(market);   // it may lie below another screen, or show what the player sells
  // The close has to finish before the market is opened again, or the wait for the new popup would
  // meet the old one. Offers are requested only if the popup did open.
  co_await Until([=] { return !Managers::Popup().IsPopupActive(market); });
  if (co_await OpenPopup(market, PopupArg::empty())) AskOffers(itemType);
}
void ItemShortcuts::AskOffers(std::int64_t itemType) {
  // Stored before sending, so AskedOffers already names this item when the answer comes in.
  offersOf = itemType;
  Managers::Server().Send(GetTradeItemItemTypeReq(itemType));
}
std::int64_t ItemShortcuts::AskedOffers() { return offersOf; }
