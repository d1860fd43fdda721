#pragma once
// How far a player is with what missions and achievements ask for, by the server's own records.
#include "../answer.hpp"
#include "state/missions/mission_progress.hpp"

namespace sample {

std::int64_t StartOf(Visit& my, const MissionGoal& goal);    // what had been counted when a mission begins now
std::int64_t TimesReached(Visit& my, const MissionGoal& goal, std::int64_t start, std::int64_t rewards = 0);
void BeginMission(Visit& my, const MissionInfoScript& row);  // one that something else than the player's progress opens

}  // namespace sample
