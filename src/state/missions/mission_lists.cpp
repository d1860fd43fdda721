/*
 * Picks missions by kind, event, id or step out of the lists in `indexes` and the tables, and
 * matches some of them with the player's progress in Managers::Mission() and ZKUserInfo. Filters
 * go through MissionsOf, which builds a new list in the order of its source and leaves the index
 * as it was. The lists in `indexes` have to be filled by the load before these lookups can find
 * anything.
 */
#include "state/missions/mission_lists.hpp"

#include "core/missions.hpp"
#include "state/events/time_events.hpp"
#include "state/server_events.hpp"

using namespace Defines;

namespace DataManager {
namespace {

// Find gives a pointer to the entry, or null for an unknown id; this turns both into a Ref that
// callers can test.
Ref<MissionInfoScript> Entry(const OrderedMap<std::int32_t, Ref<MissionInfoScript>>& missions, std::int32_t missionID) {
  auto* mission = missions.Find(missionID);
  return mission ? *mission : nullptr;
}

// An awakening event has a mission for each step of a unit or weapon, and others beside them.
bool IsStep(const MissionInfoScript& mission) { return mission.openType == MissionOpenType::AwakenEventMission; }
using Rows = TableIndexes::Missions;
// Steps and OtherThanSteps use the same test, one of them negated, so each mission of the list
// lands in exactly one of the two.
Missions Steps(const Rows& missions) { return MissionsOf(missions, IsStep); }
Missions OtherThanSteps(const Rows& missions) { return MissionsOf(missions, std::not_fn(IsStep)); }
// In a step, openConditionType holds the unit or item type and openValue the part. IsStep is
// tested too, so that another mission with the same two numbers isn't taken for a step. The first
// match wins.
Ref<MissionInfoScript> Step(const Rows& missions, std::int64_t of, std::int32_t part) {
  for (auto& mission : missions)
    if (IsStep(*mission) && mission->openConditionType == of && mission->openValue == part) return mission;
  return {};
}

}  // namespace

Ref<MissionInfoScript> GetContentGuideMissionDict(std::int32_t missionID) {
  return Entry(indexes.contentMissionList, missionID);
}
Ref<MissionInfoScript> GetDailyOpenMissionDict(std::int32_t missionID) {
  return Entry(indexes.dailyOpenMissionDict, missionID);
}

Missions GetMissionInfoListByAchieveType(MissionAchieveType type) {
  return Tables().MissionInfo.All(&MissionInfoScript::achieveType, type);
}
Missions GetPocketTalkMission(MissionType type) {
  return MissionsOf(GetPocketTalkMission(), [=](auto& mission) { return mission.missionType == type; });
}

Missions GetYsolaMission(MissionType type, std::int32_t eventSubID) {
  return MissionsOf(GetYsolaMission(),
                    [=](auto& mission) { return mission.missionType == type && mission.eventsubID == eventSubID; });
}
Missions GetYsolaMission(MissionType type) {
  // Only these two types depend on an event that runs for the player. Any other is looked up under
  // event 0.
  if (type != MissionType::YsolaMission && type != MissionType::YsolaMissionSpecial) return GetYsolaMission(type, 0);
  auto event = ZKUserInfo::GetUserTimeEvent(type == MissionType::YsolaMission ? TimeEventType::YsolaMissionAchieve
                                                                              : TimeEventType::YsolaMissionSpecial);
  // If the event's eventSubID is 7, the missions with eventsubID 7 are returned. Without an event
  // the list is empty, not absent, so it can be looped over.
  return event ? GetYsolaMission(type, event->eventSubID) : Missions::Empty();
}

Missions FindYsolaSpecialMission() {
  auto& running = Managers::Mission().missionList;
  // Matches by id and returns the table rows, not the player's own mission data, so callers have
  // to fetch the state separately.
  return MissionsOf(GetYsolaMission(MissionType::YsolaMissionSpecial), [&](auto& mission) {
    return std::any_of(running.begin(), running.end(), [&](auto& own) { return own->missionID == mission.missionID; });
  });
}
SpecialMission YsolaSpecialMissionState() {
  for (auto& mission : FindYsolaSpecialMission()) {
    // The result of GetMission is used without a null test because FindYsolaSpecialMission lets
    // through only ids that are in the running list. Loosening that filter would break this line.
    auto state = Managers::Mission().GetMission(mission->missionID)->clearState;
    // The first mission in table order that is going or done decides. If the first is neither and
    // the second is going, the second is returned.
    if (state == MissionClearStateType::Going) return {state, mission};
    // A mission counts as done by its state or by the record of cleared missions; both are
    // reported as Clear.
    if (state == MissionClearStateType::Clear || Managers::Mission().IsClearMission(mission->missionID))
      return {MissionClearStateType::Clear, mission};
  }
  // The default has the state Ready and a blank info object, so `info` isn't null even here.
  return {};
}

Missions GetAwakenEventPartMissionList() { return Steps(indexes.awakenEventMissionList); }
Missions GetAwakenEventMissionList() { return OtherThanSteps(indexes.awakenEventMissionList); }
Ref<MissionInfoScript> GetAwakenEventPartMission(std::int32_t unitID, std::int32_t partID) {
  return Step(indexes.awakenEventMissionList, unitID, partID);
}
Missions GetIgnitionAwakenEventPartMissionList() { return Steps(indexes.IgnitionAwakenEventMissionList); }
Missions GetIgnitionAwakenEventMissionList() { return OtherThanSteps(indexes.IgnitionAwakenEventMissionList); }
Ref<MissionInfoScript> GetIgnitionAwakenEventPartMission(std::int64_t itemType, std::int32_t partID) {
  return Step(indexes.IgnitionAwakenEventMissionList, itemType, partID);
}

std::vector<std::int32_t> GetLevelEventMissionIDList(std::int32_t eventSubID) {
  std::vector<std::int32_t> ids;
  for (auto& row : Tables().LevelEvtMission.All(&LevelEvtMissionScript::eventSubID, eventSubID))
    ids.push_back(row->missionID);
  return ids;
}
Missions GetLevelEventMissionList(std::int32_t eventSubID) {
  auto missions = Missions::Empty();
  // Ids that the level event list doesn't know are skipped, so the result can be shorter than the
  // list of ids.
  for (auto id : GetLevelEventMissionIDList(eventSubID))
    if (auto mission = GetLevelEventMission(id)) missions.push_back(mission);
  return missions;
}
std::int32_t GetLevelEventLevelLimitBySubID(std::int32_t eventSubID) {
  auto row = Tables().LevelEvent.Find(&LevelEventScript::eventSubID, eventSubID);
  // 0 also stands for an event that has no row.
  return row ? row->levelLimit : 0;
}

static std::vector<std::int32_t> ClearedOf(const Missions& missions) {
  std::vector<std::int32_t> cleared;
  // Looping over the cleared ids, and not over the missions, is what keeps the order in which they
  // were cleared.
  for (auto id : Managers::Mission().clearMissionIDs)
    if (MissionOf(missions, id)) cleared.push_back(id);
  return cleared;
}
std::vector<std::int32_t> GetClearedPocketTalkMission() { return ClearedOf(GetPocketTalkMission()); }
std::vector<std::int32_t> GetClearedPocketTalkReadMission() { return ClearedOf(GetPocketTalkReadMission()); }
Ref<PocketTalkInfoScript> ReadLineOf(const PocketTalkScript& talk) {
  // A readMissionID of -1 marks a line that has no mission to record the reading.
  return Tables().PocketTalkInfo.Find(&PocketTalkInfoScript::dialogGroupID, talk.dialogGroupID,
                                      [](auto& line) { return line.readMissionID != -1; });
}

std::vector<std::int64_t> CheckProfileBackImageMission() {
  auto runs = [](const MissionInfoScript& row) {
    // A row with an eventsubID of 0 or less belongs to no event, so there is no opening time to
    // check.
    auto event = row.eventsubID > 0 ? ZKUserInfo::GetUserTimeEvent(TimeEventType::mission, row.eventsubID) : nullptr;
    return !event || ZKUserInfo::CheckOpenUserTimeEvent(event);
  };
  std::vector<std::int64_t> ready;
  for (auto& mission : Managers::Mission().missionList) {
    auto row = GetBackImgMission(mission->missionID);
    // `row` is null for missions that have nothing to do with backgrounds, so it must be tested
    // before runs(*row).
    if (row && runs(*row) && mission->clearState == MissionClearStateType::Going &&
        Managers::Mission().ConfirmClearMission(*mission))
      ready.push_back(mission->missionID);
  }
  return ready;
}

Ref<MissionInfoScript> GetMissionInfoScript(std::int32_t missionID) {
  return Tables().MissionInfo.Find(&MissionInfoScript::missionID, missionID);
}
Missions GetMissionInfoScripts(MissionOpenType type) {
  // An empty table gives an absent list, while a filled one without this type gives what All
  // finds.
  return Tables().MissionInfo.Count() ? Tables().MissionInfo.All(&MissionInfoScript::openType, type) : Missions();
}

List<Ref<MissionRewardScript>> GetMissionRewards(std::int32_t missionID) {
  // The locked items are fetched once, before the rows are filtered. With rewards of type 5 and 9
  // and 9 locked, only 5 remains; if all are locked, a mission shows no rewards.
  auto locked = ZKUserInfo::GetLockItemList();
  return Tables().MissionReward.All(&MissionRewardScript::missionID, missionID, [&](auto& row) {
    return std::find(locked.begin(), locked.end(), row.rewardType) == locked.end();
  });
}

}  // namespace DataManager
