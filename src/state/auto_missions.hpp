#pragma once
// Missions that only count something are cleared by the client as soon as the count can't grow any more.
#include "client.hpp"

namespace ZKUserInfo {

void CheckFriendshipMissionAutoClear();    // after a gift: once every unit is at its highest friendship
void CheckGuildDungeonMissionAutoClear();  // after the guild dungeon's data came

}  // namespace ZKUserInfo
