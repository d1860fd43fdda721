#pragma once
// Questions that take a record of the player and a table: memberships, returning players, the rice-pot tower.
#include "client.hpp"

namespace ZKUserInfo {

bool CheckAdPassMembership();                              // rewards for adverts come without the advert
Ref<CombackUserData> GetComeBackUserData(int eventSubID);  // an open one before one that is closed
Ref<CombackUserData> GetFirstComeBackUserData();           // that is open

bool CheckRicePotFloorOpenCondition(int floor);
bool CheckRicePotHardOpenCondition(int floor);
Ref<RicePotHardImmediatelyData> GetRicepotHardImmediatelyData(int areaGroup);

}  // namespace ZKUserInfo
