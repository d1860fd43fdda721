/*
 * Measures a guild's missions against what one member has already been rewarded for. StateOf joins
 * the guild's progress, the member's cleared steps and the goal of the next step, and
 * GuildMissionWaits uses it to find a reward that can be claimed. The helpers at the end read a
 * step's goal and reward from numbered table columns.
 */
#include "state/guild/guild_missions.hpp"

#include "model/rules/numbered.hpp"
#include "model/rules/progress.hpp"
#include "state/guild/guild.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;

GuildMissionState StateOf(const GuildMissionScript& mission, const GuildInfo& guild, const GuildMemberInfo& member) {
  GuildMissionState state;
  bool total = mission.guildMissionType ==
               GuildMissionClearType::GuildMissionClear;  // it counts the steps of the others
  state.done = total ? ExtendedHelper::GetMissionTotalClearCount(member)
                     : ExtendedHelper::GetMissionProgressCount(guild, mission.guildMissionType);
  state.cleared = int(ExtendedHelper::GetMissionMyClearCount(member, mission.guildMissionType));
  state.finished = state.cleared == mission.endClearCount;
  // Stays on the last step when all are rewarded: with five steps, 2 cleared shows step 2, while 5
  // cleared shows step 4, counted from 0. The goal below depends on it.
  state.step = std::min(state.cleared, mission.endClearCount - 1);
  state.goal = DataManagerExtension::GetMissionClearableTotalCount(mission, state.step);
  return state;
}

bool GuildDonationWaits() {
  auto& own = *ZKUserInfo::my.guildData->myGuilmemberInfo;
  // donationCount belongs to the day in updateDaySeason; on a later day it is out of date and
  // counts as 0.
  int today = own.updateDaySeason == ZKUserInfo::SeasonCount(SeasonType::Day) ? own.donationCount : 0;
  return today < DataManager::GetConstValue(ConstDefType::GuildDonationCountMax);
}
bool GuildMissionWaits() {
  auto& guild = *ZKUserInfo::my.guildData;
  return bool(Tables().GuildMission.Find([&](const GuildMissionScript& mission) {
    // The mission that counts the others is left out here, so its reward alone does not make this
    // true.
    return mission.guildMissionType != GuildMissionClearType::GuildMissionClear &&
           StateOf(mission, *guild.guildInfo, *guild.myGuilmemberInfo).Claimable();
  }));
}

namespace DataManagerExtension {

std::int64_t GetRewardCount(const GuildMissionScript& mission, std::int32_t repeatCount) {
  // Steps count from 0 but columns from 1: repeatCount 0 reads column 1, and 4 reads column 5, the
  // last.
  return NUMBERED(GuildMissionScript, rewardCount, 5).Get(mission, repeatCount + 1);
}
std::int64_t GetMissionClearableRequireValue(const GuildMissionScript& mission, std::int32_t repeatCount) {
  return NUMBERED(GuildMissionScript, missionValue, 5).Get(mission, repeatCount + 1);
}
std::int64_t GetMissionClearableTotalCount(const GuildMissionScript& mission, std::int32_t repeatCount) {
  return GetMissionClearableRequireValue(mission, repeatCount);
}

}  // namespace DataManagerExtension
