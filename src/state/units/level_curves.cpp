/*
 * Turns experience into levels and progress bars, and holds the rules for skills and equipment
 * that depend on levels. Each curve is a table of thresholds, where the level is that of the last
 * row the experience reaches. The bars take their start from a level's row and their end from the
 * next one, and the percentages are shares of them. Skill improvements follow fixed awakening
 * steps, which several functions must list alike.
 */
#include "state/units/level_curves.hpp"

#include "model/rules/items.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;

namespace DataManager {

// Needs the table in ascending order of experience. Below the first threshold the first row still
// applies.
Ref<UnitLevelScript> GetLevelScriptInfo(std::int64_t exp) {
  return LastBeforeOrFirst(Tables().UnitLevel, [&](auto& row) { return row.unitExp > exp; });
}
Ref<AccessorySlotEnhanceScript> GetEquipSlotAccessoryLevelScript(std::int64_t exp) {
  return LastBeforeOrFirst(Tables().AccessorySlotEnhance, [&](auto& row) { return row.Exp > exp; });
}
Ref<IgnitionWeaponSlotEnhanceScript> GetEquipSlotIgnitionLevelScript(std::int64_t exp) {
  return LastBeforeOrFirst(Tables().IgnitionWeaponSlotEnhance, [&](auto& row) { return row.Exp > exp; });
}
std::int32_t GetUserLevel(std::int64_t exp) {
  auto row = GetLevelScriptInfo(exp);
  return row ? row->unitlevel : 0;
}
// Unlike GetUserLevel, this looks at every row, so order doesn't matter, and it gives 1 even for
// an empty table.
std::int32_t GetUnitExpLevel(std::int64_t exp) {
  std::int32_t reached = 1;
  for (auto& row : Tables().UnitLevel)
    if (row->unitExp <= exp) reached = std::max(reached, row->unitlevel);
  return reached;
}
std::int32_t GetEquipSlotAccessoryLevel(std::int64_t exp) {
  auto row = GetEquipSlotAccessoryLevelScript(exp);
  return row ? row->Level : 0;
}
std::int32_t GetEquipSlotIgnitionLevel(std::int64_t exp) {
  auto row = GetEquipSlotIgnitionLevelScript(exp);
  return row ? row->Level : 0;
}

// Level 1 has no predecessor, so the table isn't searched for level 0.
Ref<UnitLevelScript> GetPrevLevelScriptInfo(const UnitLevelScript& row) {
  return row.unitlevel > 1 ? Tables().UnitLevel.Find(&UnitLevelScript::unitlevel, row.unitlevel - 1)
                           : nullptr;
}
Ref<UnitLevelScript> GetNextLevelScriptInfo(const UnitLevelScript& row) {
  return Tables().UnitLevel.Find(&UnitLevelScript::unitlevel, row.unitlevel + 1);
}
Ref<AccessorySlotEnhanceScript> GetNextLevelStatScriptInfo(const AccessorySlotEnhanceScript& row) {
  return Tables().AccessorySlotEnhance.Find(&AccessorySlotEnhanceScript::Level, row.Level + 1);
}
Ref<IgnitionWeaponSlotEnhanceScript> GetNextLevelStatScriptInfo(const IgnitionWeaponSlotEnhanceScript& row) {
  return Tables().IgnitionWeaponSlotEnhance.Find(&IgnitionWeaponSlotEnhanceScript::Level, row.Level + 1);
}

}  // namespace DataManager

namespace DataManagerExtension {

std::int32_t GetLevel(std::int64_t exp) {
  return std::min(std::int32_t(DataManager::GetConstValue(ConstDefType::UnitMaxLevel)),
                  DataManager::GetUserLevel(exp));
}
// The second parameter has no effect. Overcome levels are added after the cap: with a maximum of
// 100, 3 of them can give 103.
std::int32_t GetUnitLevel(std::int64_t exp, std::int32_t, std::int32_t overcome) {
  return overcome + GetLevel(exp);
}

// Experience bars -------------------------------------------------------------------------------

namespace {

struct Bar {
  std::int64_t start = 0, end = 0;
  std::int64_t Span() const { return end - start; }
};
Bar BarOf(std::int32_t level) {  // the last level has none: its bar is empty
  auto row = Tables().UnitLevel.Find(&UnitLevelScript::unitlevel, level);
  if (!row) return {};
  auto next = NextLevelScript(*row);
  // Without a next row both ends are equal, which makes the span 0.
  return {row->unitExp, next ? next->unitExp : row->unitExp};
}
bool IsTopLevel(std::int32_t level) {
  return level == DataManager::GetConstValue(ConstDefType::UnitMaxLevel);
}

Bar BarOfPlayers(std::int64_t exp) {  // an account at its top level fills no further bar
  auto level = DataManager::GetUserLevel(exp);
  auto bar = BarOf(level);
  // Collapsing the bar matters when the table goes on beyond the maximum level, as BarOf would
  // then find a next row.
  return IsTopLevel(level) ? Bar{bar.start, bar.start} : bar;
}

// Requires gameProgressInfo to be set, as it is dereferenced without a check.
std::int64_t PlayerExp() { return ZKUserInfo::my.gameProgressInfo->unitLevelExp; }
// An empty span can't be divided by, so the caller says what it counts as: 100 for a full bar, 0
// for nothing left to fill.
double Share(std::int64_t exp, std::int64_t span, double ofNothing) {
  return span ? double(exp * 100) / double(span) : ofNothing;
}

}  // namespace

double GetExpPercent(std::int64_t gain, std::int32_t level, std::int64_t exp) {
  auto bar = BarOf(level);
  // At the top level the gain can't lead any further, so it stays within that bar.
  auto reached = IsTopLevel(level) ? level : DataManager::GetUserLevel(exp + gain);
  if (reached == level) return Share(gain, bar.Span(), 100);
  auto last = BarOf(reached);
  // Adds the rest of the first bar, the filled part of the last, and 100 for each level between.
  // If levels 5 to 8 start at 1000, 1200, 1500 and 2000, a gain of 600 from 1100 gives 50 + 40 +
  // 100 = 190.
  return Share(bar.end - exp, bar.Span(), 0) + Share(exp + gain - last.start, last.Span(), 100) +
         (reached - level - 1) * 100;
}
double GetExpPercent(std::int64_t gain) {
  return GetExpPercent(gain, DataManager::GetUserLevel(PlayerExp()), PlayerExp());
}

// Measures the gain against the present bar alone, so a gain of 300 in a bar of 200 reads 150.00,
// without regard to levels crossed.
std::string GetExpPer(std::int64_t gain) {
  return Format("{0:N2}", Share(gain, BarOfPlayers(PlayerExp()).Span(), 100));
}

float GetCurrentExpPer(std::int64_t exp) {
  auto bar = BarOfPlayers(exp);
  // An empty bar shows as full, which is what a player at the top level sees.
  return bar.Span() ? float(exp - bar.start) * 100 / float(bar.Span()) : 100;
}
std::string GetCurrentExpPerDecimal(std::int64_t exp) { return Format("{0:N2}", GetCurrentExpPer(exp)); }

// Skills ----------------------------------------------------------------------------------------

bool IsSkillAddEffect(std::int32_t awake, SkillType type) {
  // Awakenings 1, 2, 3 and 6 each add an effect and keep it afterwards. These steps must match
  // GetAwakeSkillType.
  switch (type) {
    case SkillType::GodsWarter1: return awake > 0;
    case SkillType::GodsWarter2: return awake > 1;
    case SkillType::Passive: return awake > 2;
    case SkillType::UltimateSkill: return awake > 5;
    default: return false;
  }
}
bool IsSkillAddAbilityPower(std::int32_t awake, SkillType type) {
  // Awakenings 4 and 5 are the remaining two steps and raise power instead.
  return (type == SkillType::GodsWarter1 && awake > 3) || (type == SkillType::GodsWarter2 && awake > 4);
}
bool IsFriendShipSkill(SkillType type) {
  return IsOneOf(type, SkillType::FriendShip, SkillType::FriendShipPassive);
}
bool IsSpacialSkill(SkillType type) { return type == SkillType::UltimateSkill || IsFriendShipSkill(type); }
bool IsSkillCanLevelUp(SkillType type) {
  return IsSpacialSkill(type) || IsOneOf(type, SkillType::GodsWarter1, SkillType::GodsWarter2,
                                         SkillType::Passive, SkillType::Metamorphosis);
}
SkillType GetAwakeSkillType(std::int32_t awake) {
  static constexpr SkillType improved[] = {SkillType::GodsWarter1, SkillType::GodsWarter2,
                                           SkillType::Passive,     SkillType::GodsWarter1,
                                           SkillType::GodsWarter2, SkillType::UltimateSkill};
  // The first awakening is at index 0, so awakening 4 yields GodsWarter1 for the second time.
  // Values outside 1 to 6 improve nothing.
  return awake >= 1 && awake <= 6 ? improved[awake - 1] : SkillType::None;
}

// Equipment -------------------------------------------------------------------------------------

std::int32_t GetLevel(const ItemData& item) {
  // The truth value becomes the level: 1 for equipment, 0 for artifacts and for items outside the
  // equipment groups.
  return !IsOneOf(ExtendedHelper::GetItemEquipGroupType(item), ItemEquipGroupType::None,
                  ItemEquipGroupType::Artifact);
}
std::int64_t GetEquipExp(const GodWaterData& data, ItemEquipType slot) {
  // Relies on the enumeration keeping the slots from Weapon to Boots together. They all share one
  // level, and other slots have 0.
  return slot >= ItemEquipType::Weapon && slot <= ItemEquipType::Boots ? data.godWaterlevel : 0;
}
std::int32_t GetGrade(const GodWaterData& data, ItemEquipType slot) {
  return std::int32_t(GetEquipExp(data, slot));
}

}  // namespace DataManagerExtension
