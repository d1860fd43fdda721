#pragma once
// How far a guild is with a mission, and how many of its steps a member has been rewarded for.
#include "client.hpp"

struct GuildMissionState {
  std::int64_t done = 0, goal = 0;  // of the step that comes next, or of the last one
  int cleared = 0, step = 0;        // steps that were rewarded; the place of the one that is shown
  bool Reached() const { return done >= goal; }
  bool finished = false;
  bool Claimable() const { return Reached() && !finished; }  // the next step's reward
  int Percent() const { return goal > 0 ? int(std::min(done, goal) * 100 / goal) : 0; }
};
GuildMissionState StateOf(const GuildMissionScript& mission, const GuildInfo& guild, const GuildMemberInfo& member);

// What the player can still do for his guild today
bool GuildDonationWaits();
bool GuildMissionWaits();

namespace DataManagerExtension {

// A repeatable mission, by how often it was done
std::int64_t GetRewardCount(const GuildMissionScript& mission, std::int32_t repeatCount);
std::int64_t GetMissionClearableRequireValue(const GuildMissionScript& mission, std::int32_t repeatCount);
std::int64_t GetMissionClearableTotalCount(const GuildMissionScript& mission, std::int32_t repeatCount);

}  // namespace DataManagerExtension
