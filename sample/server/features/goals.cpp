/*
 * Works out how far a player has come towards a mission goal. A goal is first looked up among the
 * counters of deeds; if it isn't one of those, it is read from what the player is and has at the
 * moment. Either way the result is a total with a mark that says from when it counts. A caller
 * takes StartOf when a mission begins, keeps that number, and hands it back to TimesReached
 * together with the rewards already taken.
 */
#include "goals.hpp"

#include "model/rules/numbered.hpp"
#include "state/events/awakening.hpp"
#include "state/missions/deeds.hpp"

namespace sample {
namespace {

using Type = MissionClearType;

// A counter without a record yet counts as 0, so a new player needs no preparation.
std::int64_t Counter(Visit& my, CollectionType deeds, std::int64_t number) {
  auto record = Find(my->collections, &CollectionData::collectionType, deeds);
  return record ? NUMBERED(CollectionData, collectionValue, 10).Get(*record, int(number)) : 0;
}

bool HasDone(Visit& my, const AwakenPart& part) {
  return std::ranges::all_of(part.Missions(),
                             [&](auto& row) { return std::ranges::count(my->clearedMissionIDs, row->missionID) > 0; });
}

// What the player is and has
Total Standing(Visit& my, const MissionGoal& of) {
  // For what simply holds or doesn't, whenever it came about; yes and no become 1 and 0.
  auto now = [](std::int64_t value) { return Total{Since::Ever, value}; };
  auto item = Find(my->items, &ItemData::ItemType, of.clearCondition);
  switch (of.clearType) {
    case Type::Check: return now(1);
    case Type::AccountLevel: return now(my.Level());
    case Type::GetUnit: return now(bool(my.Unit(of.goal)));
    case Type::ScenarioClear: return now(my->gameProgressInfo->completeStoryUID >= of.goal);
    case Type::AFKfloorClear: return now(my->afkTraningData->floor >= of.goal);
    case Type::RicePotClear: return now(my.One<RicePotPlayData>()->completeFloorID >= of.goal);
    case Type::GuildJoin: return now(bool(my.player->guild));
    case Type::EventStoryClear: {
      auto story = Find(my->eventDungeonDatas, &EventDungeonData::eventSubID, of.clearCondition);
      return now(story && story->clearDungeonID >= of.goal);
    }
    case Type::UnitCount: return {Since::Start, std::int64_t(my->units.size())};
    // Since::Reward goes with amounts from which the rewards already taken are set off, as
    // TimesReached passes them on.
    case Type::Attendance: return {Since::Reward, my->attendanceInfo->rewardAttendance};
    case Type::ItemCoin: return {Since::Reward, item ? item->UsedCount : 0};
    case Type::ItemCoinCollect:
    case Type::GetCountItem: return {Since::Reward, item ? item->ItemCount : 0};
    case Type::UnitIDAwakenCount:
    case Type::CharacterAwaken: {
      auto unit = my.Unit(of.clearCondition);
      return now(unit ? unit->awake : 0);
    }
    case Type::MissionAllClear:
      return now(CountOf(Tables().MissionAllClear.All(&MissionAllClearScript::missionID, int(of.clearCondition)),
                         [&](auto& row) { return std::ranges::count(my->clearedMissionIDs, row.clearMissionID) > 0; }));
    case Type::AwakenPartMission: return now(HasDone(my, AwakenPart{Awakening::Unit, of.clearCondition, int(of.goal)}));
    case Type::IgnitionAwakenPartMission:
      return now(HasDone(my, AwakenPart{Awakening::Weapon, of.clearCondition, int(of.goal)}));
    // A kind of goal that isn't known here is never reached, rather than being an error.
    default: return now(0);
  }
}
Total Reached(Visit& my, const MissionGoal& of) {
  // Deeds come first; Standing is asked only if the kind of goal has no counter.
  auto deeds =
      TotalOfDeeds(of.clearType, of.clearCondition, [&](auto type, auto number) { return Counter(my, type, number); });
  return deeds ? *deeds : Standing(my, of);
}

}  // namespace

std::int64_t StartOf(Visit& my, const MissionGoal& goal) {
  auto total = Reached(my, goal);
  // What counts from ever needs no start, so a mission can be done the moment it begins.
  return total.since == Since::Ever ? 0 : total.value;
}
std::int64_t TimesReached(Visit& my, const MissionGoal& goal, std::int64_t start, std::int64_t rewards) {
  // Done when the player says so: a conversation that he has read.
  if (goal.clearType == MissionClearType::None) return 1;
  // At least 1, as it is a divisor.
  auto needed = std::max<std::int64_t>(1, GetMissionCompleteCount(goal.clearType, goal.goal));
  // Whole times only: 7 counted with 3 needed are 2. A count below zero gives 0.
  return std::max<std::int64_t>(0, Reached(my, goal).Counts(start, rewards * goal.goal) / needed);
}

}  // namespace sample
