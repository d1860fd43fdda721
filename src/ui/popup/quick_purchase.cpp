/*
 * Finds the shop offer behind an item type and opens the popup that sells it: a plain purchase for
 * coins and tickets, a slider for season points. The offer comes first, then its goods, then
 * whether any can still be bought. A refusal shows a client error and gives false, while an item
 * without an offer gives false silently.
 */
#include "model/popups/shop.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/events/season_pass.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/popup/warnings.hpp"

using Define::EPOPUP_TYPE, Defines::ItemType;

namespace {

// Gives false so that a caller can report and leave in one statement.
bool Refuse(Errors why) {
  Managers::Popup().ShowClientError(why);
  return false;
}

bool OfferResource(const GoodsDirectBuyScript& offer) {
  auto purchase = New<PBPurchaseResource>();
  purchase->shopUid = offer.ShopUID;
  purchase->buyTargetItemType = offer.ItemType;
  purchase->titleString = offer.TitleID;
  purchase->descString = offer.DescID;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupResourcePurchase, purchase);
  return true;
}

// As many as the season's last reward still needs
bool OfferSeasonPoints(const GoodsDirectBuyScript& offer, const ShopInfo& goods) {
  auto pass = Tables().SeasonpassInfo.Find(&SeasonpassInfoScript::seasonPassPointItemType, offer.ItemType);
  int season = pass ? pass->subEventID : -1;
  std::int64_t top = 0, points = ZKUserInfo::GetSeasonPassAllPoint(season);
  // Takes the highest threshold of the season, so the order of the rewards in the table doesn't
  // matter.
  for (auto& reward : Tables().SeasonpassRewardInfo.All(&SeasonpassRewardInfoScript::subEventID, season))
    top = std::max<std::int64_t>(top, reward->rewardPoint);
  // Past this line at least one point is missing, so the maximum worked out below is 1 or more
  // whenever the content is known.
  if (points >= top) return Refuse(Errors::E_Client_Error_GoodsSoldOut);

  auto content = Tables().GoodsRewardGroup.Find(&GoodsRewardGroupScript::goodsID, goods.goodsID);
  auto purchase = New<PBShopSliderPurchase>();
  purchase->shopUid = offer.ShopUID;
  // Rounds up, so that the last purchase may overshoot but never fall short. With 1000 points on
  // top, 730 held and 100 in each purchase, 270 are missing and (270 + 99) / 100 gives 3. Without
  // content, or with a count below 1, it is -1, which also avoids dividing by zero.
  purchase->maxCount =
      content && content->rewardCount >= 1 ? int((top - points + content->rewardCount - 1) / content->rewardCount) : -1;
  purchase->showNoticeText = false;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShopSliderPurchase, purchase);
  return true;
}

}  // namespace

bool ShowResourcePurchasePopup(std::int64_t itemType) {
  auto offer = DataManager::GetDirectBuyScript(itemType);
  // A ShopUID of -1 is treated just like a missing offer.
  if (!offer || offer->ShopUID == -1) return false;
  auto& shop = *ZKUserInfo::my.shopData;
  auto goods = shop.TryGetShopInfoByUID(offer->ShopUID);
  if (!goods) return Refuse(Errors::E_Client_Error_EmptyShopInfo);
  if (shop.GetOnceBuyableCount(offer->ShopUID) == 0) return Refuse(Errors::E_Client_Error_GoodsSoldOut);
  switch (ExtendedHelper::GetItemType(itemType)) {
    case ItemType::Coin:
    case ItemType::Ticket: return OfferResource(*offer);
    case ItemType::GachaMileage: return OfferSeasonPoints(*offer, *goods);
    default: return true;
  }
}
