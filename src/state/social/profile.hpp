#pragma once
// What players show of themselves: their units, backgrounds and names.
#include "client.hpp"

namespace ZKUserInfo {

// The main profile (0) and four others
int GetProfileUnitID(int index);
int GetProfileBackUID(int index);
bool IsMultiProfile();

bool IsNicknameFree();  // the name that a newcomer was given may be changed without a ticket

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
