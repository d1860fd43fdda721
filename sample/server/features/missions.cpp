// Missions: when they begin, what their rewards need, and when they begin anew. Deeds are counted by Visit::Count.
#include <unordered_set>

#include "boosts.hpp"
#include "goals.hpp"
#include "model/rules/one_of.hpp"
#include "state/guild/guild_dungeon.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/friendship_progress.hpp"
#include "tables/sorted.hpp"

namespace sample {
namespace {

using Mission = Ref<MissionData>;
using Row = MissionInfoScript;

// Decides for each player which rows of the mission table are under way, when their rewards can be
// taken, and when they start over. BeginAll makes a record for a row that is open and neither live
// nor cleared; Ready measures a deed counter against the start kept in that record; Clear pays,
// then either moves the record on or closes it. A closed mission keeps its record in my->missions
// and also has its ID in my->clearedMissionIDs. End has to wipe both, since BeginAll passes over
// whatever it finds in either.
Ref<Row> RowOf(int missionID) { return Tables().MissionInfo.Find(&Row::missionID, missionID); }
Mission LiveOf(Visit& my, int missionID) { return Find(my->missions, &MissionData::missionID, missionID); }
bool IsCleared(Visit& my, int missionID) { return std::ranges::count(my->clearedMissionIDs, missionID) > 0; }

MissionGoal GoalOf(const Row& row) { return {row.clearType, row.clearCondition, row.ClearVal}; }
// Missions that go up level by level keep the level that they are at where others count their rewards.
Ref<LevelMissionInfoScript> LevelAfter(int missionID, std::int64_t level) {
  // Sorting by clearCount makes the first match the nearest higher level. With levels 10, 20 and
  // 30, level 10 gives 20, and level 30 gives null, which Clear takes as the end of the mission.
  auto levels = DataManager::SortedBy(&LevelMissionInfoScript::clearCount,
                                      Tables().LevelMissionInfo.All(&LevelMissionInfoScript::missionID, missionID));
  return Find(levels, [=](auto& row) { return row.clearCount > level; });
}

// Beginning -----------------------------------------------------------------------------------------

// The event that brings missions of a type
const std::map<MissionType, TimeEventType> eventOf = {
    {MissionType::Event, TimeEventType::mission},
    {MissionType::SeasonPass, TimeEventType::SeasonPass},
    {MissionType::YsolaMission, TimeEventType::YsolaMissionAchieve},
    {MissionType::YsolaMissionSpecial, TimeEventType::YsolaMissionSpecial},
    {MissionType::EventDaily, TimeEventType::mission},
    {MissionType::AncientSeasonPass, TimeEventType::AncientSeasonPass},
    {MissionType::AncientSeasonPassDaily, TimeEventType::AncientSeasonPass},
    {MissionType::LevelEvent, TimeEventType::AutoAttendanceMission},
    {MissionType::AllRepeatMission, TimeEventType::AllRepeatMission},
    {MissionType::NewbieDailyMission, TimeEventType::EventNewbie},
    {MissionType::NewbieHlvMission, TimeEventType::EventNewbie},
    {MissionType::NewbieCollaboMission, TimeEventType::EventNewbie},
    {MissionType::AwakenEventMission, TimeEventType::AwakenEvent},
    {MissionType::IgnitionAwakenMission, TimeEventType::IgnitionAwakenEvent}};
bool IsOfEvent(const Row& row) { return eventOf.contains(row.missionType); }
// Ask IsOfEvent first: at() throws for a type that the map lacks. A row with eventsubID 0 accepts
// whichever event of its type comes first, any other row only the one with its own sub ID. Null
// means that no such event is there.
Ref<UserTimeEvent> EventOf(Visit& my, const Row& row) {
  return Find(my.Events(eventOf.at(row.missionType)),
              [&](auto& event) { return row.eventsubID == 0 || row.eventsubID == event.eventSubID; });
}

// Compares dates, not hours, and counts the day of registration as 1: who registered on the 3rd
// gets 3 on the 5th, at any hour.
int DaysPlayed(Visit& my) { return (Clock::Utc().Date() - my->accountInfo->RegTime.Date()).Days() + 1; }

// Checks the mission's type and event first, then its own condition. What openValue means depends
// on openType: a level, a number of days, a floor or the ID of another mission. Types without a
// case, MissionPackage among them, are open at once; for packages Ready holds back the reward
// instead.
bool IsOpen(Visit& my, const Row& row) {
  // Requests of their own begin these.
  if (IsOneOf(row.missionType, MissionType::AwakenEventMission, MissionType::IgnitionAwakenMission)) return false;
  // The day's change ends these missions on the same condition, so the two checks must stay alike.
  if (row.missionType == MissionType::BoostingMission && !IsBoosted(my)) return false;
  auto event = IsOfEvent(row) ? EventOf(my, row) : nullptr;
  if (IsOfEvent(row) && !event) return false;
  auto value = row.openValue;
  switch (row.openType) {
    case MissionOpenType::UserLevel: return my.Level() >= value;
    // An upper bound for beginning only. A mission that has begun isn't ended here when the player
    // outgrows the level.
    case MissionOpenType::UserLevelLimit: return my.Level() <= value;
    case MissionOpenType::CompleteStroy: return my->gameProgressInfo->completeStoryUID >= value;
    case MissionOpenType::JoinGuild: return bool(my.player->guild);
    case MissionOpenType::Attendance:
      // Both ways of counting start at 1. For an event that started on the 10th, a value of 3
      // opens the mission on the 12th.
      return event ? (Clock::Utc().Date() - event->startTime.Date()).Days() + 1 >= value : DaysPlayed(my) >= value;
    case MissionOpenType::DailyOpenMission: return DaysPlayed(my) >= value;
    // Here the value is the ID of the mission that must be cleared before this one, which makes
    // chains possible.
    case MissionOpenType::MissionClear: return IsCleared(my, value);
    case MissionOpenType::RicePotFloorClear: return my.One<RicePotPlayData>()->completeFloorID >= value;
    case MissionOpenType::AFKTraningClear: return my->afkTraningData->floor >= value;
    default: return true;
  }
}
void Begin(Visit& my, const Row& row) {
  auto mission = my.Record(&MissionData::missionID, row.missionID);
  // Special missions wait as Ready until the player chooses one. The function Ready gives 0 for
  // every state but Going, so an unchosen one can't be rewarded.
  mission->clearState =
      row.missionType == MissionType::YsolaMissionSpecial ? MissionClearStateType::Ready : MissionClearStateType::Going;
  mission->startTime = Clock::Utc();
  mission->updateSeasonCount = my.Today();
  // Achievements and level missions start from 0, so deeds done before they began count too. The
  // others start from the present count: if that is 40 and the goal is 5, an achievement is met at
  // once, a daily mission only at 45.
  bool ever = IsOneOf(row.achieveType, MissionAchieveType::Achieve, MissionAchieveType::BoostingLevel);
  mission->startMissionCount = ever ? 0 : StartOf(my, GoalOf(row));
  auto level = LevelAfter(row.missionID, 0);
  // This field has two meanings. For level missions it holds the clearCount of the level being
  // worked on, beginning with the lowest above 0; for the others it is the number of rewards
  // already taken.
  mission->rewardClearCount = row.achieveType == MissionAchieveType::BoostingLevel && level ? level->clearCount : 0;
  my.Tell(mission);
}
void BeginAll(Visit& my) {
  // Live and cleared IDs are gathered once, so each row costs one lookup instead of a search
  // through both lists.
  std::unordered_set<int> known(my->clearedMissionIDs.begin(), my->clearedMissionIDs.end());
  for (auto& mission : my->missions) known.insert(mission->missionID);
  for (auto& row : Tables().MissionInfo)
    if (!known.contains(row->missionID) && IsOpen(my, *row)) Begin(my, *row);
}
AT(SignIn) { BeginAll(my); }
// Whatever an answer changed, such as a level, a guild or a cleared mission, may open further
// missions, so the handlers needn't begin them themselves.
AT(AfterAnswer) { BeginAll(my); }

// Those of a day or a week begin anew with the next one, and those of an event with its next period.
void End(Visit& my, int missionID) {
  RemoveAll(my->missions, &MissionData::missionID, missionID);
  // Without this a mission that had been cleared would stay known to BeginAll and would not come
  // back.
  std::erase(my->clearedMissionIDs.Make(), missionID);
  my.changes->removeMissions.push_back(missionID);
}
void EndAll(Visit& my, auto&& ends) {
  // Walks the table and not the player's lists, because End removes entries from those lists
  // during the loop. The test is asked only for missions that the player has or has cleared.
  for (auto& row : Tables().MissionInfo)
    if ((LiveOf(my, row->missionID) || IsCleared(my, row->missionID)) && ends(*row)) End(my, row->missionID);
}
AT(NewDay) {
  using enum MissionType;
  my->gameProgressInfo->dailyYsolaSpecialMissionCount = 1;  // the first choice of a day counts, too
  EndAll(my, [&](auto& row) {
    auto event = IsOfEvent(row) ? EventOf(my, row) : nullptr;
    auto live = LiveOf(my, row.missionID);
    // Daily types end whatever their state. Event missions end when their event is gone, or when
    // the record is older than the event's present period: one begun on the 1st ends once the
    // event has a start on the 8th.
    return IsOneOf(row.missionType, DailyMission, YsolaMissionDay, NewbieDailyMission, AncientSeasonPassDaily,
                   EventDaily) ||
           (row.missionType == BoostingMission && !IsBoosted(my)) ||
           (IsOfEvent(row) && (!event || (live && live->startTime < event->startTime)));
  });
}
AT(NewWeek) {
  EndAll(my, [](auto& row) { return row.missionType == MissionType::YsolaMissionWeek; });
}

ANSWER(MissionList) {
  // Begins missions before the lists are copied, so that those which have just opened are already
  // in this answer.
  BeginAll(my);
  my.TellAll<MissionData>();
  say.goinMissions = my->missions;
  say.clearMissions = my->clearedMissionIDs;
}

// Rewards -------------------------------------------------------------------------------------------

// Those that are done round by round pay once in each.
std::int64_t RoundsLeft(Visit& my, const Row& row, const MissionData& mission) {
  // eventSubID2 is the number of rewards that the event allows so far: with 10 allowed and 4
  // taken, 6 are left. Without the event there are none.
  auto event = my.Event(TimeEventType::AllRepeatMission, row.eventsubID);
  return event ? event->eventSubID2 - mission.rewardClearCount : 0;
}
// How often the reward can be taken; once for most.
std::int64_t Ready(Visit& my, const Row& row, const MissionData& mission) {
  if (mission.clearState != MissionClearStateType::Going || IsCleared(my, row.missionID)) return 0;
  // The mission runs and counts without the package; only its reward waits for the purchase. An
  // openValue of 0 asks for no package.
  if (row.openType == MissionOpenType::MissionPackage && row.openValue > 0 &&
      !Has(my.All<MissionPackageData>(), &MissionPackageData::buyPackageID, row.openValue))
    return 0;
  auto goal = GoalOf(row);
  if (row.achieveType == MissionAchieveType::BoostingLevel) {
    // rewardClearCount names the present level, whose clearVal replaces the goal of the mission's
    // row. At most one level is ready at a time, even when the count would do for several.
    auto level = Tables().LevelMissionInfo.Find(&LevelMissionInfoScript::missionID, row.missionID, [&](auto& level) {
      return level.clearCount == mission.rewardClearCount;
    });
    if (!level) return 0;
    goal.goal = level->clearVal;
    return std::min<std::int64_t>(1, TimesReached(my, goal, mission.startMissionCount));
  }
  // The rewards already taken aren't passed on here, since Clear moves startMissionCount forward
  // for these missions. Subtracting them as well would count them twice.
  if (row.missionType == MissionType::AllRepeatMission)
    return std::min(TimesReached(my, goal, mission.startMissionCount), RoundsLeft(my, row, mission));
  // Here the start stays in place and the rewards taken are subtracted. With a goal of 5, a start
  // of 100 and a count of 117, three are reached; with one taken, a repeating mission has 2 ready,
  // and any other type is held to 1.
  auto times = TimesReached(my, goal, mission.startMissionCount, mission.rewardClearCount);
  return row.achieveType == MissionAchieveType::Repeat ? times : std::min<std::int64_t>(1, times);
}

// Reads the level from rewardClearCount, so it must run before Clear moves the mission on. Amounts
// are multiplied by times: 50 taken 3 times is one gain of 150.
void Reward(Visit& my, const Row& row, const MissionData& mission, std::int64_t times, Items& reward) {
  auto pay = [&](auto& what) { reward.push_back(my.Gain(what.rewardType, what.rewardVal * times)); };
  if (row.achieveType != MissionAchieveType::BoostingLevel) {
    for (auto& what : Tables().MissionReward.All(&MissionRewardScript::missionID, row.missionID)) pay(*what);
    // Who has bought the pass of the same sub event gets the premium rows together with the
    // ordinary ones.
    if (Has(my->seasonPassData, &SeasonPassData::subEventID, row.eventsubID, &SeasonPassData::buySeasonPass, true))
      for (auto& what : Tables().AncientPremiumReward.All(&AncientPremiumRewardScript::missionID, row.missionID))
        pay(*what);
  } else {
    for (auto& what : Tables().LevelMissionReward.All(&LevelMissionRewardScript::missionID, row.missionID))
      if (what->clearCount == mission.rewardClearCount) pay(*what);
  }
}

// Raises the counters that other missions have as their goal. One call counts one clear, however
// many times the reward was taken.
void CountClear(Visit& my, MissionType type) {
  constexpr int Weekly = 1, Daily = 2, ContentsGuide = 3, NewbieDaily = 5;
  if (type == MissionType::YsolaMissionWeek) my.Count(CollectionType::MissionClearCollection, Weekly);
  if (type == MissionType::YsolaMissionDay) my.Count(CollectionType::MissionClearCollection, Daily);
  if (type == MissionType::ContentsGuide) my.Count(CollectionType::MissionCustomCollection1, ContentsGuide);
  if (type == MissionType::NewbieDailyMission) my.Count(CollectionType::MaxLevelNewbie, NewbieDaily);
}

// Returns false and changes nothing if the mission is unknown, not live or not ready; the caller
// decides whether that is an error. Otherwise it pays, moves the record on and closes it if
// nothing more can follow.
bool Clear(Visit& my, int missionID, Items& reward) {
  auto row = RowOf(missionID);
  auto mission = LiveOf(my, missionID);
  auto times = row && mission ? Ready(my, *row, *mission) : 0;
  if (!times) return false;
  Reward(my, *row, *mission, times, reward);
  auto next = row->achieveType == MissionAchieveType::BoostingLevel ? LevelAfter(missionID, mission->rewardClearCount)
                                                                    : nullptr;
  if (next) {
    mission->rewardClearCount = next->clearCount;
  } else if (row->achieveType == MissionAchieveType::Repeat) {
    mission->rewardClearCount += times;
    // Takes the paid deeds out of the count and keeps the rest: with a ClearVal of 5 and 12 deeds,
    // 2 rewards are paid, the start moves up by 10, and 2 deeds remain for the next.
    if (row->missionType == MissionType::AllRepeatMission) mission->startMissionCount += times * row->ClearVal;
  }
  // Must come after rewardClearCount was raised, because RoundsLeft reads it.
  bool last = row->missionType == MissionType::AllRepeatMission && !RoundsLeft(my, *row, *mission);
  // A mission with a further level stays open, and so does a repeating one, unless it is an
  // AllRepeatMission that has used up its rounds.
  if (!next && (last || row->achieveType != MissionAchieveType::Repeat)) {
    mission->clearState = MissionClearStateType::Clear;
    my->clearedMissionIDs.push_back(missionID);
  }
  my.Tell(mission);
  CountClear(my, row->missionType);
  return true;
}

ANSWER(ClearMission) {
  if (auto row = RowOf(ask.missionID); row && IsOfEvent(*row)) Need(EventOf(my, *row), E_Client_CheckUserTimeEvent);
  // Clear says false both for a cleared mission and for an unfinished one; asking here first gives
  // each its own error.
  Need(!IsCleared(my, ask.missionID), E_ClearMission_MissionClearStateTypeClear);
  Need(Clear(my, ask.missionID, say.reward), E_ClearMission_NonRepeatCompleteCount);
  say.clearMissionID = ask.missionID;
}

// What isn't ready is left out. Missions that count others come last.
ANSWER(ClearMissionList) {
  // The first pass clears ordinary missions, which raises the counters read in the second. A
  // mission to clear three others can thus be taken in the same request as the third.
  for (bool counting : {false, true})
    for (int id : ask.missionID) {
      auto row = RowOf(id);
      bool counts = row && IsOneOf(row->clearType, MissionClearType::MissionAllClear,
                                   MissionClearType::DailyMissionCount, MissionClearType::WeeklyMissionCount);
      if (row && counts == counting && Clear(my, id, say.reward)) say.clearMissionIDs.push_back(id);
    }
}

ANSWER(ClearRepeatEventMission) {
  Items reward;
  for (auto& row : Tables().MissionInfo)
    if (row->missionType == MissionType::SeasonPass && row->achieveType == MissionAchieveType::Repeat)
      Clear(my, row->missionID, reward);
}

// Missions that can't be finished any more count as met: no friendship can grow, or the guild has beaten every stage.
bool CannotBeDone(Visit& my, MissionClearType deed) {
  // Each unit in the table must be owned and at its highest friendship; a single missing one
  // leaves the mission to be done.
  if (deed == MissionClearType::GiftCount)
    return std::ranges::all_of(Tables().FriendshipStat.All(), [&](auto& row) {
      auto unit = my.Unit(row->unitID);
      return unit && DataManager::GetFriendShipLevel(*unit) >= DataManager::GetFriendshipMaxLevel();
    });
  return deed == MissionClearType::GuildDungeonCount && my.player->guild &&
         Has(my.hub.players.world.All<GuildDungeonData>(), &GuildDungeonData::guildUID,
             my.player->guild->guildInfo->guildUID, &GuildDungeonData::seasonCount,
             my.Season(SeasonType::GuildDungeon)->seasonCount,
             [](auto& dungeon) { return dungeon.guildDungeonLevel > DataManager::GetGuildDungeonLastStage(); });
}
ANSWER(ClearAutoMission) {
  for (int id : ask.missionIDs) {
    auto row = RowOf(id);
    auto mission = LiveOf(my, id);
    // A mission that is already ready is left alone, since a new start would cut several waiting
    // rewards down to one.
    if (!row || !mission || Ready(my, *row, *mission) || !CannotBeDone(my, row->clearType)) continue;
    // Moves the start back so that exactly one more reward is due. With a count of 30, a ClearVal
    // of 10 and 2 rewards taken, the start becomes 0: three are reached, two are gone, one is
    // ready. The player then takes it by an ordinary clear.
    mission->startMissionCount = StartOf(my, GoalOf(*row)) - row->ClearVal * (mission->rewardClearCount + 1);
    my.Tell(mission);
  }
}

// Ysola's special missions: one at a time, and none after it was done until they are renewed --------

std::vector<Mission> Specials(Visit& my) {
  // Gathers the missions in a vector of its own, so that a caller can end them while looping over
  // it.
  std::vector<Mission> missions;
  for (auto& mission : my->missions)
    if (auto row = RowOf(mission->missionID); row && row->missionType == MissionType::YsolaMissionSpecial)
      missions.push_back(mission);
  return missions;
}
// Works because Clear leaves the record among the live missions; Specials would otherwise miss the
// cleared one.
bool AnyCleared(Visit& my) {
  return std::ranges::any_of(Specials(my), [&](auto& mission) { return IsCleared(my, mission->missionID); });
}

ANSWER(ChangeYsolaSpecialMission) {
  auto chosen = Need(LiveOf(my, ask.missionID), E_ChangeYsolaSpecialMission_NoneMissionData);
  auto row = Need(RowOf(ask.missionID), E_ChangeYsolaSpecialMission_GetMissionInfoScript);
  Need(row->missionType == MissionType::YsolaMissionSpecial, E_ChangeYsolaSpecialMission_GetYsolaMissionSpecial);
  my.Running(TimeEventType::YsolaMissionSpecial);
  Need(!AnyCleared(my), E_ChangeYsolaSpecialMission_CompleteMission);
  // Putting back whichever is going before the chosen one is set keeps at most one special mission
  // going.
  for (auto& mission : Specials(my))
    if (mission->clearState == MissionClearStateType::Going) {
      mission->clearState = MissionClearStateType::Ready;
      my.Tell(mission);
    }
  chosen->clearState = MissionClearStateType::Going;
  // Counting starts at the choice. Choosing the same mission again also starts it anew.
  chosen->startMissionCount = StartOf(my, GoalOf(*row));
  my.Tell(chosen);
}

ANSWER(ResetSpecialMission) {
  auto& renewed = my->gameProgressInfo->dailyYsolaSpecialMissionCount;
  Need(AnyCleared(my), E_ResetSpecialMission_ClearMission);
  // The day begins at 1, so a limit of 3 allows two renewals: 1 to 2, 2 to 3, then no more.
  Need(renewed < GetConstValue(ConstDefType::YsolaSpecialMissionResetCount),
       E_ResetSpecialMission_DailyYsolaSpecialMissionCount);
  ++renewed;
  for (auto& mission : Specials(my)) End(my, mission->missionID);
  BeginAll(my);
}

}  // namespace

// For other features, also for the types that IsOpen refuses. Neither IsOpen nor the cleared list
// is asked here, so the caller must have checked both.
void BeginMission(Visit& my, const MissionInfoScript& row) { Begin(my, row); }

}  // namespace sample
