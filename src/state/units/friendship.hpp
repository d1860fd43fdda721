#pragma once
// The friendship between the protagonist units and their partners.
#include "client.hpp"

namespace ZKUserInfo {

int GetFriendShipLevel(int unitID);  // 0 for a unit that the player doesn't own, like the grade
int GetFriendShipGrade(int unitID);
std::int64_t GetFriendShipTotalPoint(int zubUnitID);  // of all its partners
bool IsFriendShipUnitOwnZub(int friendUnitID);        // the player owns the protagonists of its story

// How far the points have come in the unit's present grade
bool IsFriendshipPointMax(int unitID);
float GetUnitFriendshipPercent(int unitID);  // -1 for a protagonist
List<int> GetFriendshipPointMaxUnit();       // units in the house that are at the end of their grade

// Claimed rewards for points
Ref<FriendshipTotalPointReward> GetFriendShipInfo(int zubUnitID);
void SetFriendshipTotalPointReward(const Ref<FriendshipTotalPointReward>& reward);

}  // namespace ZKUserInfo
