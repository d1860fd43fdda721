#pragma once
// What the player shows: profile units, bought voices, the picture book. And who may take the members' road.
#include "client.hpp"

namespace ZKUserInfo {

// The main profile (0) and four others
int GetProfileUnitID(int index);
int GetProfileBackUID(int index);
bool IsMultiProfile();

bool IsNicknameFree();  // the name that a newcomer was given may be changed without a ticket

// The voice that a unit celebrates with at this time of the year; `bought` says whether it is the player's
struct CelebrationVoice {
  Ref<UnitCelebrationVoiceListScript> voice;
  bool bought = false;
};
CelebrationVoice IsCelebrationVoiceMode(int unitID);
void SetUnitCelebrationVoice(const Ref<UserBuyUnitCelebrationVoice>& voice);
Ref<UserBuyUnitCelebrationVoice> GetUnitCelebrationVoice(int voiceID);

// Story videos that are open and not seen yet: of a season, else of a chapter, else one of them; -1 for none
bool CheckPictureBookRedDot(int season, int chapterID, int index);
void SetPictureBookRedDot(int index);  // seen

List<Ref<UnitData>> GetMemberRevolutionUnitList();
bool CheckRevolutionUnitSelectable();  // one of them is neither on the road nor at its end

}  // namespace ZKUserInfo

namespace DataManager {

std::int32_t GetUnitIDByProfileID(std::int32_t profileImgID);  // 2 when there is none

}  // namespace DataManager

namespace DataManagerExtension {

// What a list of players shows of them
Ref<AccountSimpleData> GetUserSimpleData(const FriendAccountData& player);
Ref<AccountSimpleData> GetUserSimpleData(const GuildMemberAccountInfo& player);
Ref<AccountSimpleData> GetUserSimpleData(const ApplyGuildAccountInfo& player);

}  // namespace DataManagerExtension
