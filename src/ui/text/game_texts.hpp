#pragma once
// What the game's values are called in the player's language. Functions that end in ID, and those
// that say so, give the number of a text; all others the text itself.
#include "core/managers.hpp"

class ZWTMPro;

namespace GameTexts {

// One word each
std::string GetRegionTypeString(Defines::UnitRegionType region);
std::string GetUnitClassString(Defines::EUNIT_CLASS_TYPE unitClass);
std::string GetRoleString(Defines::UnitRole role);
std::string GetEquipSlotString(Defines::ItemEquipType slot);
std::string GetStatTypeEnglishColorString(Defines::EStatType type);        // attack, life and defence only
std::string GetRelicSetToString(int setID);
std::string GetExpeditionGradeToString(Defines::CheckCompleteExpeditionGradeType grade);
std::string GetDayOfWeekString(Defines::DayOfWeek day);
// Of up to three days; None stands for a day that isn't there.
std::string GetDayOfWeekString(Defines::DayOfWeek first, Defines::DayOfWeek second, Defines::DayOfWeek third);
std::string GetStringSignInAuth(Defines::AuthType provider, bool isSignIn);
std::string GetEquipItemRarityToString(int rarity, int tier);
Color GetEquipItemRarityToStringColor(int rarity);
std::string GetItemName(const ItemData& item);  // with a word for one that is bound, as at home
Color GetNameColor(Defines::ItemRarity rarity);                            // of a relic or jewel: usual ones are white
Color GetRelicSetColor(int setID);

// Numbers of texts
int GetEquipItemRarityStringID(int rarity, int tier);
int GetStringIDSignInAuth(Defines::AuthType provider, bool isSignIn);
int GetGodInventoryGroupTitleName(Defines::GodInventoryCategory category);
int GetPetStatTypeStringID(Defines::EPetStatType type);
int GetSystemBuffString(Define::EBUFF_TYPE buff);
int GetConstellationOpenString(Defines::ConstellationOpenType type);

// Stats. Whom one holds for stands before its name; unit -1 is everybody, 0 nobody in particular.
std::string GetStatTypeString(Defines::EStatType type, int region = 0, int unitClass = -1, int unitID = 0);
std::string GetStatTypeUnitStatString(Defines::EStatType type, int unitID);
std::string GetStatValueToString(Defines::EStatType type, std::int64_t value);
// A range, "from ~ to", with the end of its line.
std::string GetStatValueToString(Defines::EStatType type, std::int64_t from, std::int64_t to);

// Skills: their texts hold places like <ARG=1>
std::string GetSkillDesc(int stringID, const List<Ref<UnitSkillArgScript>>& args, int level, int additional,
                         std::string_view color = {});
std::string GetSkillBuffDesc(int stringID, double duration, double value, std::int64_t ratio, bool valuePer);
std::string GetSkillValueString(int unitID, const SkillinfoScript& skill);  // as the player's unit has it

std::string GetTitleString(const HardStoryClearConditionScript& condition);
void SetServerNameWithLimit(ZWTMPro& label, const ChannelInfo& channel);

// Notices that players send each other through the chat: numbers and names, worded by who reads them
std::string GetUserNoticeMsgToSend(Defines::UserNoticeType type, int tier, int dungeonLevel, int bossNameID);
std::string GetUserNoticeMsgRiceve(const ChatMessageAccountInfo& message);

}  // namespace GameTexts
