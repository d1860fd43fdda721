#pragma once
// Deeds that the server counts for missions: each kind of goal has its counter in the player's collection records.
#include "client.hpp"

// What counts of a total: all of it, what came since the mission began, or what of that no reward used up.
enum class Since { Ever, Start, Reward };
struct Total {
  Since since;
  std::int64_t value;

  std::int64_t Counts(std::int64_t start, std::int64_t rewarded) const {
    return since == Since::Ever ? value : value - start - (since == Since::Reward ? rewarded : 0);
  }
};

// None when the goal isn't a matter of deeds. `counted` gives the value of a counter.
std::optional<Total> TotalOfDeeds(
    Defines::MissionClearType type, std::int64_t condition,
    const std::function<std::int64_t(Defines::CollectionType, std::int64_t counter)>& counted);

// What the count has to reach. Goals that are a place, a thing or a level are met or not.
std::int64_t GetMissionCompleteCount(Defines::MissionClearType type, std::int64_t goal);
