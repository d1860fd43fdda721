#pragma once
// The levels of a friendship. Its points reach one; its grade, which rises apart from them, limits it.
#include "client.hpp"

namespace DataManager {

Ref<FriendshipLevelScript> GetFriendShipLevelScriptInfo(std::int64_t points, Defines::ItemRarity rarity);
std::int32_t GetFriendShipLevel(std::int32_t grade, Defines::ItemRarity rarity, std::int64_t points);
std::int32_t GetFriendShipLevel(const UnitData& unit);
std::int32_t GetUnitFriendshipLevel(Defines::ItemRarity rarity, std::int32_t grade, std::int64_t points);  // 1 at least
Ref<FriendshipLevelScript> GetUnitFriendshipLevelInfo(Defines::ItemRarity rarity, std::int32_t level);
std::pair<Defines::EStatType, std::int64_t> GetUnitFriendshipStat(std::int32_t unitID, std::int32_t level);
inline auto GetFriendshipGradeScript(std::int32_t grade) {
  return Tables().FriendshipGrade.Find(&FriendshipGradeScript::friendshipGrade, grade);
}
// The reward index reached, or 0.
std::int32_t GetFriendshipAllGrade(std::int64_t points, std::int32_t unitID);
std::int32_t GetFriendshipMaxLevel();
// Every unit is owned and at the highest level.
bool GetFriendshipAllClearLevel();

}  // namespace DataManager

namespace ZKUserInfo {

int GetFriendShipLevel(int unitID);  // 0 for a unit that the player doesn't own, like the grade
int GetFriendShipGrade(int unitID);

// How far the points have come in the unit's present grade
bool IsFriendshipPointMax(int unitID);
float GetUnitFriendshipPercent(int unitID);  // -1 for a protagonist
List<int> GetFriendshipPointMaxUnit();       // units in the house that are at the end of their grade

}  // namespace ZKUserInfo
