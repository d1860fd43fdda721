#pragma once
// What waits for the player in his house.
#include "client.hpp"

namespace HouseAlarms {

bool UnitReward();  // of the day, from those who live there; so are the next two
bool CitizenReward();
bool GuardianReward();
bool ExpeditionBack();
bool RoomForCitizen();
bool RoomForUnit();
bool LevelUp();  // the material is there, whatever the gold
bool GuardianLevelUp();

bool ClaimedToday(int day);  // a reward's stored day
bool FriendLivesHere();      // whose friendship can grow

}  // namespace HouseAlarms
