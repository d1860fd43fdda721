/*
 * Finds which units can befriend the protagonists, lists them for the player and decides when one
 * deserves a mark. Table lookups at the top feed the player's side below, which joins them with
 * the units in `my` and with flags kept in Prefs. A story passes several gates on its way to the
 * player: grade, stages already cleared, buff lock, content lock and ownership of its
 * protagonists. FriendshipWaits gathers these signals into one answer.
 */
#include "state/units/partners.hpp"

#include "model/lists.hpp"
#include "state/content_open.hpp"
#include "state/server_events.hpp"
#include "state/units/constellations.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace DataManager {

bool CheckFriendShipUnit(std::int32_t zubUnitID, std::int32_t partnerID, bool includeSeasonal) {
  return bool(Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendshipUnit, partnerID, [=](auto& row) {
    // A row with unitID -7 counts for protagonist 7 only when seasonal variants are included,
    // since std::abs drops the minus.
    return (includeSeasonal ? std::abs(row.unitID) : row.unitID) == zubUnitID;
  }));
}
bool CheckFriendShipUnit(std::int32_t partnerID) {
  auto& zubs = GetZubList();
  return std::any_of(zubs.begin(), zubs.end(), [=](auto zub) { return CheckFriendShipUnit(zub, partnerID, true); });
}
bool GainsFriendship(std::int32_t unitID) { return !IsZub(unitID) && CheckFriendShipUnit(unitID); }
bool CheckUnitMaster(std::int32_t unitID) {
  auto unit = GetUnitInfo(unitID);
  return unit && unit->isMaster;
}

List<Ref<FriendShipStoryInfoScript>> GetFriendShipStoryInfoList(std::int32_t unitID) {
  return SortedBy(&FriendShipStoryInfoScript::stage,
                  Tables().FriendShipStoryInfo.All(&FriendShipStoryInfoScript::unitID, unitID));
}

}  // namespace DataManager

namespace ZKUserInfo {

// The key carries the AccountID, so accounts on one device keep separate marks. Without a table
// row or account info it is empty, and MarkNewFriend then writes nothing.
static std::string NewKey(int unitID) {
  auto row = DataManager::GetUnitInfo(unitID);
  return row && my.accountInfo ? "NewOwn_" + row->prefabName.str() + std::to_string(my.accountInfo->AccountID) : "";
}
void MarkNewFriend(int unitID) {
  if (auto key = NewKey(unitID); !key.empty()) Prefs::SetInt(key, 1);
}
bool IsNewFriend(int unitID) { return Prefs::GetInt(NewKey(unitID)) == 1; }
void SeeFriend(int unitID) {
  if (CheckOwnUnit(unitID)) Prefs::Delete(NewKey(unitID));
}
bool CheckFriendShipSubStoryOpen(const FriendShipStoryInfoScript& story) {
  // Another openType leaves the unit null, just as a missing unit does, and the story stays
  // closed.
  auto unit = story.openType == FriendShipStoryOpenType::friendshipGrade ? GetUnitInfo(story.unitID) : nullptr;
  return unit && unit->friendshipGrade >= story.openValue;
}
bool CheckFriendShipStoryAlarm(int unitID) {
  auto unit = GetUnitInfo(unitID);
  return unit && !IsUnitFriendShipBuffLock(unitID) &&
         Has(DataManager::GetFriendShipStoryInfoList(unitID), [&](auto& story) {
           // With stage 2 cleared and grade 4, a stage 3 story whose openValue is 4 raises the
           // alarm, while stages 1 and 2 no longer do.
           return CheckFriendShipSubStoryOpen(story) && story.stage > unit->friendShipStoryClear;
         });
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
  // While this content is closed, constellation rewards stay silent too.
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
    // UnitID as the last key settles ties, so the reversal below mirrors the order exactly. Lacked
    // units are sorted apart and appended after it, which keeps them last in both directions.
    std::ranges::stable_sort(owned, {}, [&](auto& unit) {
      return std::tuple(DataManager::GetFriendShipLevel(*unit), unit->friendshipGrade, rarity(unit), unit->UnitID);
    });
    if (order == FriendOrder::HighestLevel) std::ranges::reverse(owned);
    std::ranges::stable_sort(others, std::greater(), rarity);
    owned.insert(owned.end(), others.begin(), others.end());
    return owned;
  }
  enum Group { Ancient = 1, Legend, Season, Collabo, Hero };
  // The enumerators' values are the sort order. A Legend unit with UnitUseType 1 lands in Season
  // (3), with 2 in Collabo (4); one that is neither Ancient nor Legend becomes Hero (5) whatever
  // its use type.
  auto group = [&](auto& unit) {
    auto row = DataManager::GetUnitInfo(unit->UnitID);
    if (rarity(unit) == int(ItemRarity::Ancient)) return Ancient;
    if (rarity(unit) != int(ItemRarity::Legend)) return Hero;
    return row && row->UnitUseType == 1 ? Season : row && row->UnitUseType == 2 ? Collabo : Legend;
  };
  owned.insert(owned.end(), others.begin(), others.end());
  std::ranges::stable_sort(owned, {}, [&](auto& unit) { return std::pair(group(unit), unit->UnitID); });
  // Owned and lacked units are already mixed here, and the reversal also makes the IDs within a
  // group descend.
  if (order == FriendOrder::RarityReversed) std::ranges::reverse(owned);
  return owned;
}

std::int64_t GetFriendShipTotalPoint(int zubUnitID) {
  // A partner tied to the protagonist by a seasonal row alone adds nothing to the sum.
  return SumOf(&UnitData::friendshipPoint, my.Units,
               [&](auto& unit) { return DataManager::CheckFriendShipUnit(zubUnitID, unit.UnitID, false); });
}
bool IsFriendShipUnitOwnZub(int friendUnitID) {
  auto story = Tables().FriendShipStoryInfo.Find(&FriendShipStoryInfoScript::unitID, friendUnitID);
  // A zubID2 of -1 stands for a story with one protagonist. A unit without a story row gives
  // false.
  return story && CheckOwnUnit(story->zubID) && (story->zubID2 == -1 || CheckOwnUnit(story->zubID2));
}

Ref<FriendshipTotalPointReward> GetFriendShipInfo(int zubUnitID) {
  return Find(my.friendshipTotalPointRewards, &FriendshipTotalPointReward::masterUnitID, zubUnitID);
}
void SetFriendshipTotalPointReward(const Ref<FriendshipTotalPointReward>& reward) {
  MoveToEnd(my.friendshipTotalPointRewards, reward, &FriendshipTotalPointReward::accountID,
            &FriendshipTotalPointReward::masterUnitID);
}

}  // namespace ZKUserInfo
