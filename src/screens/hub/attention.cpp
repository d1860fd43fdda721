/*
 * Answers whether something waits for the player, each time worked out anew from his state, the
 * script tables and the mission manager. No result is kept here, so an answer holds only for the
 * moment it is asked. Most questions stand alone, but the achievements' mark first asks whether
 * the server keeps them open, and the talks' mark goes from road slot to unit to conversation.
 */
#include "screens/hub/attention.hpp"

#include "core/missions.hpp"
#include "model/rules/one_of.hpp"
#include "model/rules/progress.hpp"
#include "state/content_open.hpp"
#include "state/guild/guild.hpp"
#include "state/guild/guild_missions.hpp"
#include "state/missions/achievements.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/missions/ysola_missions.hpp"
#include "state/red_dots.hpp"
#include "state/server_events.hpp"
#include "state/social/friends.hpp"
#include "state/units/revolution_road.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using ZKUserInfo::my;

bool GuildNeedsPlayer() {
  auto& guild = *my.guildData;
  // A guildUID of zero ends it before donations, missions or joins are looked at. The guild data
  // and its member info must be loaded by now, as both are followed untested.
  if (!guild.myGuilmemberInfo->guildUID) return false;
  return GuildDonationWaits() || GuildMissionWaits() || guild.IsRemainJoinCount();
}

bool FriendsWait() {
  return !ZKUserInfo::GetReceiveFriendList().empty() || ZKUserInfo::GetRecieveAbleGiftFriendCount() > 0;
}

bool AttendanceWaits() {
  constexpr int Days = 10;
  auto& days = my.BaseAttendanceData;
  // With rewardDay 3 and attendanceDay 4 a reward is due, with 10 and 10 none. From attendanceDay
  // 11 on it is true whatever was taken. Missing data counts as nothing waiting.
  return days && (days->rewardDay < days->attendanceDay || days->attendanceDay > Days);
}

bool HouseWaits() {
  using Define::Scene;
  return !IsOneOf(Managers::Scene().CurrentSceneType(), Scene::RicePotLocalScene, Scene::Agit) &&
         ZKUserInfo::CheckContentOpen(ContentsOpenType::Agit) && ZKUserInfo::CheckRedDot({ContentsType::Agit});
}

bool AchievementsOpen() { return ZKUserInfo::GetClientLockEvent(ServerEventType::AchievementLock).empty(); }
bool AchievementsWait() {
  return AchievementsOpen() && bool(Tables().AchievementInfo.Find([](auto& level) {
    // A group without a mission of its own falls back on the group's red dot. The search ends at
    // the first row that has something.
    auto mission = ExtendedHelper::GetAchievementMission(level.uid);
    auto current = mission ? GetCurrentAchievement(level.group, mission) : nullptr;
    return mission ? current && ConfirmClearAchievementInfo(*current) : IsAchievementGroupRedDot(level.group);
  }));
}

bool YsolaWaits() { return CheckYsolaMissionAlarm(); }

// Its conversation is open, and wasn't read yet.
static bool HasWritten(int unitID) {
  auto& missions = Managers::Mission();
  auto talk = Tables().PocketTalk.Find(&PocketTalkScript::unitID, unitID);
  if (!talk || !DataManager::GetPocketTalkMission(talk->pocketTalkMissionID) ||
      !missions.IsClearMission(talk->pocketTalkMissionID))
    return false;
  // Reading is recorded as a cleared mission, so a talk without a read line can't count as unread.
  auto read = DataManager::ReadLineOf(*talk);
  return read && !missions.IsClearMission(read->readMissionID);
}
bool TalksWait() {
  return bool(Tables().MemberRevolutionSlotInfo.Find([](auto& row) {
    auto slot = my.memberRevolutionRoadData->GetSlotData(row.memberRevolutionRoadSlot);
    return slot && HasWritten(slot->unitID);
  }));
}
