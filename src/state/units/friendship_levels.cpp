#include "state/units/friendship_levels.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/items/items.hpp"
#include "state/server_events.hpp"
#include "state/units/regions.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "tables/constants.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;

namespace DataManager {

// Levels ----------------------------------------------------------------------------------------

Ref<FriendshipLevelScript> GetFriendShipLevelScriptInfo(std::int64_t points, ItemRarity rarity) {
  auto rows = Tables().FriendshipLevel.All(&FriendshipLevelScript::unitRarity, rarity);
  auto reached = LastBefore(rows, [&](auto& row) { return row.friendshipPoint > points; });
  return reached ? reached : Tables().FriendshipLevel.Find([](auto&) { return true; });
}
std::int32_t GetFriendShipLevel(std::int32_t grade, ItemRarity rarity, std::int64_t points) {
  auto limit = Tables().FriendshipGrade.Find(&FriendshipGradeScript::friendshipGrade, grade);
  auto reached = GetFriendShipLevelScriptInfo(points, rarity);
  return limit && reached ? std::min(limit->friendshipLevel, reached->friendshipLevel) : 0;
}
std::int32_t GetFriendShipLevel(const UnitData& unit) {
  return GetFriendShipLevel(unit.friendshipGrade, GetUnitRarity(unit.UnitID), unit.friendshipPoint);
}
std::int32_t GetFriendshipAllGrade(std::int64_t points, std::int32_t unitID) {
  auto reached = LastBefore(Tables().FriendshipReward.All(&FriendshipRewardScript::unitID, unitID),
                            [&](auto& row) { return row.totalFriendshipPoint > points; });
  return reached ? reached->rewardIndex : 0;
}
std::int32_t GetFriendshipMaxLevel() {
  std::int32_t highest = 0;
  for (auto& row : Tables().FriendshipStat) highest = std::max(highest, row->friendshipLevel);
  return highest;
}
bool GetFriendshipAllClearLevel() {
  auto highest = GetFriendshipMaxLevel();
  for (auto& row : Tables().FriendshipStat) {
    auto unit = ZKUserInfo::GetUnitInfo(row->unitID);
    if (!unit || GetFriendShipLevel(*unit) < highest) return false;
  }
  return true;
}

// Skills ----------------------------------------------------------------------------------------

static std::int64_t SkillBook(std::int32_t skillID) {
  return ExtendedHelper::GetItemTypeNum(ItemType::SkillBook, 0, skillID);
}

static List<Ref<SkillinfoScript>> SkillsOfFriendship(std::int32_t unitID) {
  auto skills = List<Ref<SkillinfoScript>>::Empty();
  for (auto& row : Tables().FriendshipUnit.All(&FriendshipUnitScript::unitID, unitID))
    if (auto skill = Tables().Skillinfo.Find(&SkillinfoScript::skillID, row->friendShipSkillID))
      skills.push_back(skill);
  return skills;
}

std::vector<std::int32_t> GetSeasonalFriendShipZubIDs(bool abs) {  // seasonal entries have negative ids
  std::vector<std::int32_t> units;
  for (auto& row : Tables().FriendshipUnit)
    if (auto id = abs ? -row->unitID : row->unitID;
        row->unitID < 0 && std::find(units.begin(), units.end(), id) == units.end())
      units.push_back(id);
  return units;
}
bool CheckFriendShipSkill(std::int32_t unitID) {
  return bool(Tables().FriendshipUnit.Find(&FriendshipUnitScript::unitID, unitID));
}

List<Ref<SkillinfoScript>> GetFriendShipSkillInfo(std::int32_t unitID, SkillType type) {
  auto skills = SkillsOfFriendship(unitID);
  std::erase_if(skills.Make(), [&](auto& skill) { return skill->skillType != type; });
  DropLocked(skills);
  return skills;
}
bool CheckLearnedFriendshipSkillBook(std::int32_t skillID) {
  if (ZKUserInfo::GetResourceValue(SkillBook(skillID)) > 0) return true;
  auto skill = ZKUserInfo::GetSkillDataInfo(skillID);
  return skill && skill->skillLevel != 0;
}
std::vector<std::int64_t> GetLearnedFirendshipSkillBooks() {
  std::vector<std::int64_t> books;
  for (auto unitID : indexes.zubList)
    for (auto type : {SkillType::FriendShip, SkillType::FriendShipPassive})
      for (auto& skill : GetFriendShipSkillInfo(unitID, type))
        if (CheckLearnedFriendshipSkillBook(skill->skillID)) books.push_back(SkillBook(skill->skillID));
  return books;
}
std::vector<std::pair<SkillType, List<Ref<UnitSkillArgScript>>>> GetFriendShipSkillArg(std::int32_t unitID) {
  std::vector<std::pair<SkillType, List<Ref<UnitSkillArgScript>>>> all;
  for (auto& skill : SkillsOfFriendship(unitID))
    all.emplace_back(skill->skillType, Tables().UnitSkillArg.All(&UnitSkillArgScript::skillID, skill->skillID));
  return all;
}

// Gifts -----------------------------------------------------------------------------------------

struct GiftMatch {
  bool region = false, unit = false;
};
static GiftMatch MatchGift(const ItemData& gift, const UnitInfoScript& unit) {
  auto bonus = Tables().FriendshipGiftBonusInfo.Find(&FriendshipGiftBonusInfoScript::giftID,
                                                     ExtendedHelper::GetItemType3ID(gift));
  if (!bonus) return {};
  auto region = DataManagerExtension::GetUnitRegion(unit);
  return {region != UnitRegionType::None && bonus->bonusResionType == region, bonus->unitID == unit.unitID};
}
std::int64_t GetFriendShipGiftBonus(const ItemData& gift, const UnitInfoScript& unit) {
  auto match = MatchGift(gift, unit);
  return (match.region ? GetConstValue(ConstDefType::GiftPointBonusResion) : 0) +
         (match.unit ? GetConstValue(ConstDefType::GiftPointBonusUnit) : 0);
}
bool CheckFriendShipGiftBonus(const ItemData& gift, const Ref<UnitInfoScript>& unit) {
  if (!unit) return false;
  auto match = MatchGift(gift, *unit);
  return match.region || match.unit;
}

}  // namespace DataManager
