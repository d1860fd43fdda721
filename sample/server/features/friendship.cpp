// Gifts to units, and the stories that they tell their friends.
#include "../answer.hpp"
#include "state/units/friendship_gifts.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/friendship_progress.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"

namespace sample {
namespace {

// Each level strengthens units of the account; what is taken back does so no longer.
void ChangeStats(Visit& my, const UnitData& unit, int from, int to) {
  // Handles the levels between the two, without the lower one. From 2 to 4 adds the rows of levels
  // 3 and 4; from 4 to 2 takes the same rows off again, so a way up and back leaves the totals as
  // they were. With equal levels nothing happens.
  for (auto& row : Tables().FriendshipStat.All(&FriendshipStatScript::unitID, unit.UnitID)) {
    if (row->friendshipLevel <= std::min(from, to) || row->friendshipLevel > std::max(from, to)) continue;
    // A first entry below 1 is kept under -1 and still gets its record. In the other three, 0
    // means that there is nobody and is skipped.
    for (auto affected :
         {row->AffectUnitID < 1 ? -1 : row->AffectUnitID, row->AffectUnitID2, row->AffectUnitID3, row->AffectUnitID4}) {
      if (!affected) continue;
      auto stat =
          my.Record(&AccountUnitStatData::accountStatType, AccountStatType::FriendShip,
                    &AccountUnitStatData::affectUnitID, affected, &AccountUnitStatData::statType, row->statType);
      // Added and not set, because several units and levels can feed the same record.
      stat->totalVal += to > from ? row->statVal : -row->statVal;
      my.Tell(stat);
    }
  }
}

ANSWER(UnitFriendshipGift) {
  auto unit = Need(my.Unit(ask.unitID), E_UnitFriendshipGift_NoneUnit);
  auto info = Need(DataManager::GetUnitInfo(ask.unitID), E_UnitFriendshipGift_NoneUnit);
  Need(!info->isMaster, E_UnitFriendshipGift_isZub);
  Need(DataManager::GetUnitRarity(ask.unitID) != ItemRarity::Ancient || unit->regionType != UnitRegionType::None,
       E_UnitFriendshipGift_NoneUnitRegionType);
  FriendshipProgress progress(*unit);
  Need(progress.grade, E_UnitFriendshipGift_GetFriendshipGradeScript);
  Need(!progress.Full(), E_UnitFriendshipGift_MaxLevel);
  std::vector<Price> gifts;
  std::int64_t points = 0, count = 0;
  // Only collects and checks. Nothing is taken until the whole list has passed, and then all gifts
  // are paid at once.
  for (auto& gift : ask.giftList) {
    Need(gift && gift->UsedCount > 0 && ExtendedHelper::GetItemType(gift) == ItemType::FriendshipGift,
         E_UnitFriendshipGift_NotGiftItem);
    // A gift that is worth no points to this unit is refused rather than used up.
    points += Need(DataManager::GetGiftPoint(*gift, *info), E_UnitFriendshipGift_NotGiftItem) * gift->UsedCount;
    count += gift->UsedCount;
    gifts.push_back({gift->ItemType, gift->UsedCount});
  }
  Need(count, E_UnitFriendshipGift_NoneGiftItem);
  my.Pay(gifts, E_UnitFriendshipGift_NoneGiftItem);
  // The level follows from the points, so the old one has to be read before they change.
  auto before = DataManager::GetFriendShipLevel(*unit);
  // Points stop at the end of the present grade. At 90 of 100, gifts worth 30 give 100; all of
  // them are used up and the other 20 points are lost.
  unit->friendshipPoint = std::min(unit->friendshipPoint + points, progress.end);
  ChangeStats(my, *unit, before, DataManager::GetFriendShipLevel(*unit));
  say.unitData = unit;
  my.Count(CollectionType::UnitCollection, 5, count);
}

ANSWER(UnitFriendshipGradeUp) {
  auto unit = Need(my.Unit(ask.unitID), E_UnitFriendshipGradeUp_NoneUnit);
  auto row = Need(Tables().FriendshipGrade.Find(&FriendshipGradeScript::friendshipGrade, unit->friendshipGrade),
                  E_UnitFriendshipGradeUp_GetFriendshipGradeScript);
  // The highest grade is the one without a row after it.
  Need(Tables().FriendshipGrade.Find(&FriendshipGradeScript::friendshipGrade, unit->friendshipGrade + 1),
       E_UnitFriendshipGradeUp_MaxGrade);
  // Needs both enough awakening and all the points of the present grade. The points stay when the
  // grade goes up; only what they are measured against changes.
  Need(unit->awake >= row->unitAwake && FriendshipProgress(*unit).Full(), E_UnitFriendshipGradeUp_EnoughtUnitAwake);
  my.Pay({{Extension::ToID(ItemMaterialType::FriendshipGradeUp), row->costMaterial}, {Gold, row->costGold}},
         E_UnitFriendshipGradeUp_CostMaterial);
  ++unit->friendshipGrade;
  say.success = true;
  say.unitData = unit;
}

// The points that a unit got in its present grade, in gifts that are worth them: the best ones first.
Items RefundOf(const UnitData& unit) {
  FriendshipProgress progress(unit);
  Need(progress.Refundable(), E_FriendShipPointRefund_FriendshipPointRarePoint);
  std::vector<std::pair<std::int64_t, std::int64_t>> gifts;  // worth and kind
  // Kinds that are worth 0 to this unit are left out, which also keeps the division below from
  // dividing by zero.
  for (auto& row : Tables().ItemInfo)
    if (ExtendedHelper::GetItemType(row->ItemType) == ItemType::FriendshipGift)
      if (auto worth = DataManager::GetGiftPoint(*ItemOf(row->ItemType, 1), *DataManager::GetUnitInfo(unit.UnitID)))
        gifts.emplace_back(worth, row->ItemType);
  std::ranges::sort(gifts, std::greater());
  auto refund = Items::Empty();
  // Only what was gained since the present grade began; the points of earlier grades stay with the
  // unit.
  auto left = progress.points - progress.begin;
  // Takes as many of the best gift as fit and goes on with the rest. For 130 points and gifts
  // worth 50 and 20 it is two and one; the 10 left over are not given back.
  for (auto [worth, gift] : gifts) {
    if (left >= worth) refund.push_back(ItemOf(gift, left / worth));
    left %= worth;
  }
  return refund;
}
ANSWER(FriendShipPointRefundItemViewer) {
  // Uses the same reckoning as the refund itself, so what is shown is what will be given. Nothing
  // is changed or paid.
  say.refundItemList = RefundOf(*Need(my.Unit(ask.unitID), E_FriendShipPointRefund_NoneUnit));
}
ANSWER(FriendShipPointRefund) {
  auto unit = Need(my.Unit(ask.unitID), E_FriendShipPointRefund_NoneUnit);
  // Must be reckoned before the points are reset, since it is made from them.
  auto refund = RefundOf(*unit);
  auto cost = Need(Tables().FriendshipPointRefund.Find(&FriendshipPointRefundScript::unitRarity,
                                                       DataManager::GetUnitRarity(unit->UnitID)),
                   E_FriendShipPointRefund_RefundScript);
  // A row without a material means that the refund costs nothing.
  if (cost->materialType) my.Pay(cost->materialType, cost->materialCount, E_FriendShipPointRefund_CostMaterial);
  my.Gain(refund);
  auto before = DataManager::GetFriendShipLevel(*unit);
  // Back to the beginning of the grade, not to 0. The level can fall with it, and ChangeStats then
  // takes off what those levels had added.
  unit->friendshipPoint = FriendshipProgress(*unit).begin;
  ChangeStats(my, *unit, before, DataManager::GetFriendShipLevel(*unit));
  my.Tell(unit);
  say.unitData = unit;
}

// The points of all partners of a protagonist, rung by rung. They count before he comes.
AT(SignIn) {
  // Each protagonist gets a record whether or not the player has him, so that
  // RewardFriendshipTotalPoint finds one.
  for (auto zub : DataManager::GetZubList()) my.Record(&FriendshipTotalPointReward::masterUnitID, zub);
}
ANSWER(RewardFriendshipTotalPoint) {
  say.rewardInfo = Need(
      Find(my.All<FriendshipTotalPointReward>(), &FriendshipTotalPointReward::masterUnitID, ask.unitID));
  // Only the next rung can be taken: after rewardIndex 2 it is row 3. After the last one there is
  // no row, and the request is refused.
  auto row = Need(Tables().FriendshipReward.Find(&FriendshipRewardScript::unitID, ask.unitID, [&](auto& row) {
    return row.rewardIndex == say.rewardInfo->rewardIndex + 1;
  }));
  std::int64_t points = 0;
  // Partners whom the player doesn't have add nothing. The points are only compared and never
  // spent, so each rung asks for a total and not for new points.
  for (auto& pair : Tables().FriendshipUnit.All(&FriendshipUnitScript::unitID, ask.unitID))
    if (auto partner = my.Unit(pair->friendshipUnit)) points += partner->friendshipPoint;
  Need(points >= row->totalFriendshipPoint);
  ++say.rewardInfo->rewardIndex;
  say.rewards = my.Gain({ItemOf(row->rewardType, row->rewardCount)});
}

Ref<FriendShipStoryInfoScript> Story(Visit& my, int unitID, int storyID) {
  // Both story requests go through this check: the story must belong to the unit, and the unit's
  // grade must have opened it.
  auto row = Need(Tables().FriendShipStoryInfo.Find(&FriendShipStoryInfoScript::storyID, storyID),
                  E_StoryFriendShip_FriendShipStoryInfoScript);
  auto unit = Need(my.Unit(unitID), E_StoryFriendShip_NoneUnitData);
  Need(row->unitID == unitID && unit->friendshipGrade >= row->openValue,
       E_StoryFriendShip_CheckFriendShipStoryOpenType);
  return row;
}
ANSWER(StoryFriendShipStart) { Story(my, ask.unitID, ask.storyID); }
ANSWER(StoryFriendShipStartClear) {
  auto story = Story(my, ask.unitID, ask.storyID);
  auto unit = my.Unit(ask.unitID);
  // Keeps the furthest stage: reading stage 2 again after stage 5 leaves 5.
  unit->friendShipStoryClear = std::max(unit->friendShipStoryClear, story->stage);
  my.Tell(unit);
}

}  // namespace
}  // namespace sample
