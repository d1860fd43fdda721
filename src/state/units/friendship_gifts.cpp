/*
 * Works out what a gift is worth to a unit: base points by the gift's rarity, raised by bonuses
 * for a matching region and a matching unit. Both the yes-or-no check and the amount go through
 * MatchGift, so they agree on what matches.
 */
#include "state/units/friendship_gifts.hpp"

#include <cmath>

#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/regions.hpp"
#include "tables/constants.hpp"

using namespace Defines;

namespace DataManager {

struct GiftMatch {
  bool region = false, unit = false;
};
static GiftMatch MatchGift(const ItemData& gift, const UnitInfoScript& unit) {
  auto bonus = Tables().FriendshipGiftBonusInfo.Find(&FriendshipGiftBonusInfoScript::giftID,
                                                     ExtendedHelper::GetItemType3ID(gift));
  if (!bonus) return {};
  auto region = DataManagerExtension::GetUnitRegion(unit);
  // A unit without a region must not match a bonus row whose region is None as well.
  return {region != UnitRegionType::None && bonus->bonusResionType == region, bonus->unitID == unit.unitID};
}
std::int64_t GetFriendShipGiftBonus(const ItemData& gift, const UnitInfoScript& unit) {
  auto match = MatchGift(gift, unit);
  // The two bonuses add up when both match.
  return (match.region ? GetConstValue(ConstDefType::GiftPointBonusResion) : 0) +
         (match.unit ? GetConstValue(ConstDefType::GiftPointBonusUnit) : 0);
}
bool CheckFriendShipGiftBonus(const ItemData& gift, const Ref<UnitInfoScript>& unit) {
  if (!unit) return false;
  auto match = MatchGift(gift, *unit);
  return match.region || match.unit;
}
std::int64_t GetGiftPoint(const ItemData& gift, const UnitInfoScript& unit) {
  auto row = Tables().FriendshipGiftItemPoint.Find(&FriendshipGiftItemPointScript::rarity,
                                                   GetItemRarityEnum(gift.ItemType));
  if (!row) return 0;
  // For instance, 100 base points with bonuses of 200 and 100 give 30 more, so the gift is worth
  // 130.
  auto bonus = float(row->giftPoint * GetFriendShipGiftBonus(gift, unit)) * 0.001f;  // per thousand
  return row->giftPoint + std::llrint(bonus);  // halves go to the even number
}
std::int64_t GetFriendShipGiftItemPointMinValue() {
  // Takes the base points of the Rare row, without any bonus, as the minimum.
  auto row = Tables().FriendshipGiftItemPoint.Find(&FriendshipGiftItemPointScript::rarity, ItemRarity::Rare);
  return row ? row->giftPoint : 0;
}

}  // namespace DataManager
