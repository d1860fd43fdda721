#pragma once
// What the player's deeds tell everybody in the chat.
#include "client.hpp"

namespace ZKUserInfo {

void RankerEnterPush(int tier);  // the winner of the world ranker arena is here, unless the player keeps that private
void OpenOtherBossrPush();       // the player opened a boss of the other world, to those that he chose

}  // namespace ZKUserInfo
