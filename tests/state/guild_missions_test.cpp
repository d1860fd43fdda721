/*
 * Checks the state of a guild mission whose goal rises in steps, worked out from the mission row,
 * the guild's counter and the number of steps the member has cleared.
 */
#include "state/guild/guild_missions.hpp"

#include <gtest/gtest.h>

using Defines::GuildMissionClearType;

TEST(GuildMissions, CountFromTheirStartStepByStep) {
  GuildMissionScript mission;
  mission.guildMissionType = GuildMissionClearType::GuildDonation;
  mission.endClearCount = 3;
  mission.missionValue1 = 5, mission.missionValue2 = 10, mission.missionValue3 = 20;
  struct Case {
    int count, cleared, goal, percent;
    bool reached, finished;
  };
  // Progress is the guild's count less its start of 100, measured against the goal of the current
  // step: 103 gives 3 of 5, or 60 percent. The count isn't reset between steps, so 112 is 12 of
  // 10, capped at 100, and after clearing 12 of 20. With all 3 steps cleared the last goal stays.
  for (auto [count, cleared, goal, percent, reached, finished] : {Case{103, 0, 5, 60, false, false},
                                                                  {107, 1, 10, 70, false, false},
                                                                  {112, 1, 10, 100, true, false},
                                                                  {112, 2, 20, 60, false, false},
                                                                  {130, 3, 20, 100, true, true}}) {
    GuildInfo guild;
    GuildMemberInfo member;
    guild.typeStartCnt2 = 100, guild.typeCnt2 = count;
    member.typeClearCnt2 = cleared;
    auto state = StateOf(mission, guild, member);
    EXPECT_EQ(state.goal, goal) << count;
    EXPECT_EQ(state.Percent(), percent) << count;
    EXPECT_EQ(state.Reached(), reached) << count;
    EXPECT_EQ(state.finished, finished) << count;
  }
}
