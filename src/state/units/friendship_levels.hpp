#pragma once
// The friendship of units: its levels, the skills that it teaches and the gifts that raise it.
#include "client.hpp"
#include "state/tables/indexes.hpp"

namespace DataManager {

// Levels: the points of a unit reach one, its grade limits it.
Ref<FriendshipLevelScript> GetFriendShipLevelScriptInfo(std::int64_t points, Defines::ItemRarity rarity);
std::int32_t GetFriendShipLevel(std::int32_t grade, Defines::ItemRarity rarity, std::int64_t points);
std::int32_t GetFriendShipLevel(const UnitData& unit);
// The reward index reached, or 0.
std::int32_t GetFriendshipAllGrade(std::int64_t points, std::int32_t unitID);
std::int32_t GetFriendshipMaxLevel();
// Every unit is owned and at the highest level.
bool GetFriendshipAllClearLevel();

// Skills that friendship teaches
std::vector<std::int32_t> GetSeasonalFriendShipZubIDs(bool abs);
bool CheckFriendShipSkill(std::int32_t unitID);
List<Ref<SkillinfoScript>> GetFriendShipSkillInfo(std::int32_t unitID, Defines::SkillType type);
bool CheckLearnedFriendshipSkillBook(std::int32_t skillID);
std::vector<std::int64_t> GetLearnedFirendshipSkillBooks();  // as item numbers
std::vector<std::pair<Defines::SkillType, List<Ref<UnitSkillArgScript>>>> GetFriendShipSkillArg(std::int32_t unitID);

// Gifts
std::int64_t GetFriendShipGiftBonus(const ItemData& gift, const UnitInfoScript& unit);  // per thousand
bool CheckFriendShipGiftBonus(const ItemData& gift, const Ref<UnitInfoScript>& unit);

}  // namespace DataManager
