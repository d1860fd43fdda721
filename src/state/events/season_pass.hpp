#pragma once
// How far the player has come in a season pass, known by its event's sub id.
#include "client.hpp"

namespace ZKUserInfo {

std::int64_t GetSeasonPassAllPoint(std::int64_t eventSubID);
int GetSeasonPassLevel(std::int64_t eventSubID);  // the number of the last reward reached, 0 before the first
bool isAncientSeasonPassReward(int eventSubID);   // a reward waits

Ref<SeasonPassData> GetSeasonPassData(std::int64_t subEventID);

}  // namespace ZKUserInfo

namespace DataManager {

Defines::SeasonPassFormType GetSeasonpassFormType(std::int32_t eventSubID);
Ref<EventInfoScript> GetSeasonpassEventInfo(std::int32_t eventSubID);

}  // namespace DataManager
