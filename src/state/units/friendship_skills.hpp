#pragma once
// The skills that friendship teaches.
#include "client.hpp"

namespace DataManager {

std::vector<std::int32_t> GetSeasonalFriendShipZubIDs(bool abs);
bool CheckFriendShipSkill(std::int32_t unitID);
List<Ref<SkillinfoScript>> GetFriendShipSkillInfo(std::int32_t unitID, Defines::SkillType type);
std::vector<std::pair<Defines::SkillType, List<Ref<UnitSkillArgScript>>>> GetFriendShipSkillArg(std::int32_t unitID);
std::int32_t GetFriendShipSkillMaxLevel(Defines::ItemRarity rarity, std::int32_t grade,
                                        Defines::SkillType skill);   // -1: the grade teaches none
std::int32_t GetFriendShipUnitGradeBySkillID(std::int32_t skillID);  // of the player's unit that teaches it
bool CheckLearnedFriendshipSkillBook(std::int32_t skillID);
std::vector<std::int64_t> GetLearnedFirendshipSkillBooks();          // as item numbers

}  // namespace DataManager
