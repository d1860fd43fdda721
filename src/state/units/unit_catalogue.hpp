#pragma once
// The catalogue of units and the stats that come with a unit's level and awakening.
#include "client.hpp"

namespace DataManager {

Ref<UnitInfoScript> GetUnitInfo(std::int32_t unitID);
List<Ref<UnitInfoScript>> GetLegendUnitPieceInfoList();  // of Legend rarity and above
bool CheckLegendPieceUseUnit(std::int32_t unitID);
// Stands for a unit that the player doesn't own: account -1.
Ref<UnitData> GetDummyUnitData(std::int32_t unitID);

Ref<AwakeStatScript> GetAwakeStat(Defines::ItemRarity rarity, std::int32_t awake);
// The levels that a step of awakening adds to a skill
std::int32_t GetAwakeStatSkillUp(Defines::SkillType skill, std::int32_t awake, Defines::ItemRarity rarity);

// Adds the base stats of a level, of the player's units when isUser is 1.
void GetLevelStat(std::int32_t level, std::int32_t isUser, List<Ref<StatData>>& stats);

using StatValue = std::pair<std::int32_t, std::int64_t>;  // an EStatType and its value
void GetFriendShipAllLevelStat(const UnitInfoScript& unit, std::vector<StatValue>& stats);
// The units that its friendship strengthens.
std::vector<std::int32_t> GetFriendShipStatWithUnitID(std::int32_t unitID);
Defines::EStatType GetGodWaterStatType(Defines::GodWarterEnhanceType enhanceType, std::int32_t slot);

bool IsZub(std::int32_t unitID);  // a protagonist
const std::vector<std::int32_t>& GetZubList();

}  // namespace DataManager
