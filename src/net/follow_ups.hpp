#pragma once
// What follows some answers of the server: missions that need no counting any more, and news for others.
#include "client.hpp"

namespace ZKUserInfo {

void CheckFriendshipMissionAutoClear();  // once no friendship can grow any more
void CheckGuildDungeonMissionAutoClear();
void RankerEnterPush(int tier);  // tells the chat that the player won the world ranker arena
void OpenOtherBossrPush();       // or opened a boss that others may attack

}  // namespace ZKUserInfo
