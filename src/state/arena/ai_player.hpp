#pragma once
// Opponents that the program plays.
#include "client.hpp"

namespace DataManager {

// A bot in the form of another player's full data; none when the tables lack the bot or its party.
Ref<UserFullData> GetAiPlayerData(std::int64_t botID, Defines::PartyType partyType);

}  // namespace DataManager
