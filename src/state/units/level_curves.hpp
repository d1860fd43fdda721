#pragma once
// Levels from sums of experience, and how full a level's bar is. All units share the account's level;
// each adds its own overcome steps.
#include "client.hpp"

namespace DataManager {

Ref<UnitLevelScript> GetLevelScriptInfo(std::int64_t exp);
// May exceed the limit of accounts: see DataManagerExtension::GetLevel.
std::int32_t GetUserLevel(std::int64_t exp);
std::int32_t GetUnitExpLevel(std::int64_t exp);  // the same, but at least 1 and in whatever order the levels stand
Ref<AccessorySlotEnhanceScript> GetEquipSlotAccessoryLevelScript(std::int64_t exp);
std::int32_t GetEquipSlotAccessoryLevel(std::int64_t exp);
Ref<IgnitionWeaponSlotEnhanceScript> GetEquipSlotIgnitionLevelScript(std::int64_t exp);
std::int32_t GetEquipSlotIgnitionLevel(std::int64_t exp);

Ref<UnitLevelScript> GetPrevLevelScriptInfo(const UnitLevelScript& row);
Ref<UnitLevelScript> GetNextLevelScriptInfo(const UnitLevelScript& row);
Ref<AccessorySlotEnhanceScript> GetNextLevelStatScriptInfo(const AccessorySlotEnhanceScript& row);
Ref<IgnitionWeaponSlotEnhanceScript> GetNextLevelStatScriptInfo(const IgnitionWeaponSlotEnhanceScript& row);

}  // namespace DataManager

namespace DataManagerExtension {

std::int32_t GetLevel(std::int64_t exp);
std::int32_t GetUnitLevel(std::int64_t exp, std::int32_t awake, std::int32_t overcome);
inline std::int32_t GetUserLevel(const GameProgressInfo& progress) { return GetLevel(progress.unitLevelExp); }

inline auto NextLevelScript(const UnitLevelScript& row) { return DataManager::GetNextLevelScriptInfo(row); }
inline auto NextLevelScript(const AccessorySlotEnhanceScript& row) {
  return DataManager::GetNextLevelStatScriptInfo(row);
}
inline auto NextLevelScript(const IgnitionWeaponSlotEnhanceScript& row) {
  return DataManager::GetNextLevelStatScriptInfo(row);
}

// How many per cent of level bars a gain fills: 240 is the rest of one, a whole one and part of a third.
double GetExpPercent(std::int64_t gain, std::int32_t level, std::int64_t exp);
double GetExpPercent(std::int64_t gain);   // from where the player stands
std::string GetExpPer(std::int64_t gain);  // its share of the player's current bar: "12.34"
float GetCurrentExpPer(std::int64_t exp);  // how far that sum has filled its own level's bar
std::string GetCurrentExpPerDecimal(std::int64_t exp);

// Kinds of skills
bool IsSkillAddEffect(std::int32_t awake, Defines::SkillType type);
bool IsSkillAddAbilityPower(std::int32_t awake, Defines::SkillType type);
bool IsFriendShipSkill(Defines::SkillType type);
bool IsSkillCanLevelUp(Defines::SkillType type);
bool IsSpacialSkill(Defines::SkillType type);
Defines::SkillType GetAwakeSkillType(std::int32_t awake);  // the one that this step of awakening improves

// Equipment and god water
std::int32_t GetLevel(const ItemData& item);
std::int64_t GetEquipExp(const GodWaterData& data, Defines::ItemEquipType slot);
std::int32_t GetGrade(const GodWaterData& data, Defines::ItemEquipType slot);
inline std::int32_t GetEquipLevel(const GodWaterData&, Defines::ItemEquipType) { return 0; }  // it has grades only

}  // namespace DataManagerExtension
