/*
 * Decides when Ysola's missions call for the player and which challenge of each group is shown.
 * CheckYsolaMissionAlarm joins two sources: missions that can be collected, with the challenges
 * narrowed by OneOfEachYsolaGroup, and the special missions, which SpecialMissionsWait judges
 * together. Two time events gate the challenges and the special missions. No state is kept here,
 * so the answers are worked out anew at each call.
 */
#include "state/missions/ysola_missions.hpp"

#include "core/missions.hpp"
#include "model/lists.hpp"
#include "state/events/time_events.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "tables/ordered_map.hpp"

using namespace Defines;

static bool IsCleared(const MissionInfoScript& row) { return Managers::Mission().IsClearMission(row.missionID); }

// The negated ID keeps missions without a group apart from one another: 12 and 13 give -12 and
// -13.
int YsolaGroupOf(int missionID) {
  auto place = Tables().YsolaMission.Find(&YsolaMissionScript::missionID, missionID);
  return place ? place->groupID : -missionID;
}
// The order within a group is that of the list passed in. With A cleared and B and C open, B is
// shown; with all three cleared, C. A group comes into being with its first row, so back() has
// something to return.
List<Ref<MissionInfoScript>> OneOfEachYsolaGroup(const List<Ref<MissionInfoScript>>& missions) {
  OrderedMap<int, DataManager::Missions> groups;
  for (auto& row : missions) groups[YsolaGroupOf(row->missionID)].push_back(row);
  auto shown = DataManager::Missions::Empty();
  for (auto& [group, rows] : groups) {
    auto open = Find(rows, std::not_fn(IsCleared));
    shown.push_back(open ? open : rows.back());
  }
  return shown;
}

// The special missions ask for the player while all are still to be chosen, or done but not renewed.
static bool SpecialMissionsWait() {
  // Missions without a record are skipped, and if none has one the answer is false. Three that are
  // Ready give true, but one of them in progress makes it false, unless some mission can be
  // collected, which settles it at once.
  bool any = false, allDone = true;
  for (auto& row :
       FindAll(DataManager::GetYsolaMission(), &MissionInfoScript::missionType, MissionType::YsolaMissionSpecial)) {
    auto mission = Managers::Mission().GetMission(row->missionID);
    if (!mission) continue;
    any = true;
    if (mission->clearState == MissionClearStateType::Ready) continue;
    if (Managers::Mission().IsCollectable(row->missionID)) return true;
    allDone &= mission->clearState == MissionClearStateType::Clear && !IsCleared(*row);
  }
  return any && allDone;
}

bool CheckYsolaMissionAlarm(MissionType type) {
  using enum MissionType;
  bool achieve = bool(ZKUserInfo::GetUserTimeEvent(TimeEventType::YsolaMissionAchieve));
  bool special = bool(ZKUserInfo::GetUserTimeEvent(TimeEventType::YsolaMissionSpecial));
  auto asked = [=](MissionType kind) { return type == None || type == kind; };
  auto shown = OneOfEachYsolaGroup(DataManager::GetYsolaMission(YsolaMission));
  bool collectable = Has(DataManager::GetYsolaMission(), [&](auto& row) {
    if (row.missionType == YsolaMissionSpecial || !asked(row.missionType)) return false;
    // A challenge hidden behind an earlier one of its group must not raise the alarm, so it has to
    // be among those shown, and the event has to be there.
    if (row.missionType == YsolaMission && !(achieve && Has(shown, &MissionInfoScript::missionID, row.missionID)))
      return false;
    return Managers::Mission().IsCollectable(row.missionID);
  });
  return collectable || (special && asked(YsolaMissionSpecial) && SpecialMissionsWait());
}

bool CheckYsolaDailyMissionNoticeAlaram() {
  return Has(DataManager::GetYsolaMission(MissionType::YsolaMissionDay), std::not_fn(IsCleared));
}
// Never below 0: with a limit of 3 and 5 already used, the result is 0 and not -2.
int YsolaSpecialMissionRemainCount() {
  auto most = DataManager::GetConstValue(ConstDefType::YsolaSpecialMissionResetCount);
  return int(std::max<std::int64_t>(0, most - ZKUserInfo::my.gameProgressInfo->dailyYsolaSpecialMissionCount));
}
bool YsolaSpecialMissionInitCheck() {
  return !Has(DataManager::FindYsolaSpecialMission(), [](auto& row) {
    return Managers::Mission().GetMission(row.missionID)->clearState != MissionClearStateType::Ready;
  });
}
