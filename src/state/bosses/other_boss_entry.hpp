#pragma once
// The way into a fight for scores against the other bosses.
#include "client.hpp"

namespace ZKUserInfo {

// Before a battle against the other boss: it takes a ticket and units that have not fought yet this week.
// `send` gets the party's units; else the player is told what is missing.
void CheckOtherBossDungeonEnter(Defines::PartyType party, const std::function<void(const std::vector<int>&)>& send);

}  // namespace ZKUserInfo
