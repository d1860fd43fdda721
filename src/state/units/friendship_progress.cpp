#include "state/units/friendship_progress.hpp"

#include <cmath>

#include "state/content_open.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/constellations.hpp"
#include "state/units/friendship.hpp"
#include "state/units/friendship_grades.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;

FriendshipProgress::FriendshipProgress(const UnitData& unit)
    : points(unit.friendshipPoint), grade_(unit.friendshipGrade), rarity_(DataManager::GetUnitRarity(unit.UnitID)) {
  auto lastOf = [](int grade) {
    auto row = DataManager::GetFriendshipGradeScript(grade);
    return row ? row->friendshipLevel : 0;
  };
  int shown = std::max(grade_, 1);
  grade = DataManager::GetFriendshipGradeScript(shown);
  before = shown > 1 ? lastOf(shown - 1) : 0;
  last = lastOf(shown);
  top = lastOf(int(DataManager::GetConstValue(ConstDefType::FriendshipMaxGrade)));
  begin = PointsOf(before);
  end = PointsOf(last);
}
bool FriendshipProgress::Refundable() const {
  return points - begin >= std::max<std::int64_t>(1, DataManager::GetFriendShipGiftItemPointMinValue());
}
std::int64_t FriendshipProgress::PointsOf(int level) const {
  auto row = DataManager::GetUnitFriendshipLevelInfo(rarity_, level);
  return row ? row->friendshipPoint : 0;
}
int FriendshipProgress::Level(std::int64_t points) const {
  return DataManager::GetFriendShipLevel(grade_, rarity_, points);
}
float FriendshipProgress::Share(std::int64_t points) const {
  constexpr float Fifth = 0.2f;
  int level = Level(points);
  if (level < 1) return 0;
  float share = float(level - before) * Fifth;
  auto from = PointsOf(level), step = level < last ? PointsOf(level + 1) - from : 0;
  return step > 0 ? share + float(std::max<std::int64_t>(0, points - from)) * Fifth / float(step) : share;
}
std::int64_t FriendshipProgress::Fitting(std::int64_t count, std::int64_t each, std::int64_t chosen) const {
  if (Full()) return 0;
  auto room = end - points - chosen;
  if (room <= 0 || each < 1) return room > 0 ? count + 1 : count;
  return count + (room + each - 1) / each;
}

namespace DataManager {

std::int64_t GetGiftPoint(const ItemData& gift, const UnitInfoScript& unit) {
  auto row = Tables().FriendshipGiftItemPoint.Find(&FriendshipGiftItemPointScript::rarity,
                                                   GetItemRarityEnum(gift.ItemType));
  if (!row) return 0;
  auto bonus = float(row->giftPoint * GetFriendShipGiftBonus(gift, unit)) * 0.001f;  // per thousand
  return row->giftPoint + std::llrint(bonus);  // halves go to the even number
}

}  // namespace DataManager

namespace ZKUserInfo {

static std::string NewKey(int unitID) {
  auto row = DataManager::GetUnitInfo(unitID);
  return row && my.accountInfo ? "NewOwn_" + row->prefabName.str() + std::to_string(my.accountInfo->AccountID) : "";
}
bool IsNewFriend(int unitID) { return Prefs::GetInt(NewKey(unitID)) == 1; }
void SeeFriend(int unitID) {
  if (CheckOwnUnit(unitID)) Prefs::Delete(NewKey(unitID));
}
bool HasFriendshipStory(int unitID) {
  return CheckFriendShipStoryAlarm(unitID) && CheckContentOpen(ContentsOpenType::FriendShipSubStory) &&
         IsFriendShipUnitOwnZub(unitID);
}
bool HasConstellationReward() {
  auto groups = DataManager::GetConstellationGroupInfos();
  auto rewards = DataManager::GetConstellationRewards(groups);
  return std::ranges::any_of(rewards, [&](auto& reward) {
    return DataManager::IsReddotConstellation(groups, rewards, reward->constellationID);
  });
}
bool FriendshipWaits() {
  if (!CheckContentOpen(ContentsOpenType::RelationSkill)) return false;
  return std::ranges::any_of(
             GetUnitListData(),
             [](auto& unit) { return IsNewFriend(unit->UnitID) || HasFriendshipStory(unit->UnitID); }) ||
         HasConstellationReward();
}

std::vector<Ref<UnitData>> GetFriends(FriendOrder order) {
  std::vector<Ref<UnitData>> owned, others;
  for (auto& unit : GetUnitListData()) owned.push_back(unit);
  auto lacked = Tables().UnitInfo.All([](auto& row) {
    return row.onList == 1 && !CheckOwnUnit(row.unitID) && !DataManager::IsZub(row.unitID);
  });
  for (auto& unit : GetUnitDatasByUnitInfoScript(lacked)) others.push_back(unit);
  auto rarity = [](auto& unit) { return int(DataManager::GetUnitRarity(unit->UnitID)); };

  if (order == FriendOrder::HighestLevel ||
      order == FriendOrder::LowestLevel) {  // those who aren't there come last
    std::ranges::stable_sort(owned, {}, [&](auto& unit) {
      return std::tuple(DataManager::GetFriendShipLevel(*unit), unit->friendshipGrade, rarity(unit), unit->UnitID);
    });
    if (order == FriendOrder::HighestLevel) std::ranges::reverse(owned);
    std::ranges::stable_sort(others, std::greater(), rarity);
    owned.insert(owned.end(), others.begin(), others.end());
    return owned;
  }
  enum Group { Ancient = 1, Legend, Season, Collabo, Hero };
  auto group = [&](auto& unit) {
    auto row = DataManager::GetUnitInfo(unit->UnitID);
    if (rarity(unit) == int(ItemRarity::Ancient)) return Ancient;
    if (rarity(unit) != int(ItemRarity::Legend)) return Hero;
    return row && row->UnitUseType == 1 ? Season : row && row->UnitUseType == 2 ? Collabo : Legend;
  };
  owned.insert(owned.end(), others.begin(), others.end());
  std::ranges::stable_sort(owned, {}, [&](auto& unit) { return std::pair(group(unit), unit->UnitID); });
  if (order == FriendOrder::RarityReversed) std::ranges::reverse(owned);
  return owned;
}

}  // namespace ZKUserInfo
