#pragma once
// What friendship points and grades are worth, the partners of a unit, and their albums and stories.
#include "client.hpp"

namespace DataManager {

// Levels: the highest one that the points reach, as far as the grade allows
std::int32_t GetUnitFriendshipLevel(Defines::ItemRarity rarity, std::int32_t grade, std::int64_t points);
Ref<FriendshipLevelScript> GetUnitFriendshipLevelInfo(Defines::ItemRarity rarity, std::int32_t level);
std::pair<Defines::EStatType, std::int64_t> GetUnitFriendshipStat(std::int32_t unitID, std::int32_t level);
std::int32_t GetFriendShipSkillMaxLevel(Defines::ItemRarity rarity, std::int32_t grade,
                                        Defines::SkillType skill);   // -1: the grade teaches none
std::int32_t GetFriendShipUnitGradeBySkillID(std::int32_t skillID);  // of the player's unit that teaches it
inline auto GetFriendshipGradeScript(std::int32_t grade) {
  return Tables().FriendshipGrade.Find(&FriendshipGradeScript::friendshipGrade, grade);
}

// Partners. Seasonal variants of a protagonist carry its id with a minus.
bool CheckFriendShipUnit(std::int32_t zubUnitID, std::int32_t partnerID, bool includeSeasonal);
bool CheckFriendShipUnit(std::int32_t partnerID);  // of any protagonist
bool GainsFriendship(std::int32_t unitID);         // such a partner, and no protagonist itself
bool CheckUnitMaster(std::int32_t unitID);

inline auto GetFriendShipAlbumInfoByUnitID(std::int32_t partnerID) {
  return Tables().FriendshipAlbum.All(&FriendshipAlbumScript::friendshipUnit, partnerID);
}
List<Ref<FriendShipStoryInfoScript>> GetFriendShipStoryInfoList(std::int32_t unitID);  // by stage
std::int64_t GetFriendShipGiftItemPointMinValue();

}  // namespace DataManager
