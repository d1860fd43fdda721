// Challenge floors. What is done on one is paid once.
#include "../answer.hpp"
#include "model/rules/rewards.hpp"

namespace sample {
namespace {

// What a player has to do there, with its state in his record and its columns in the reward table
template <class State>
struct Deed {
  State FloorOfChallengeData::* state;
  std::int64_t FOCRewardScript::* type;
  std::int64_t FOCRewardScript::* count;
};
using Row = FOCRewardScript;
using Floor = FloorOfChallengeData;
constexpr Deed<FOCMissionStateType> missions[] = {
    {&Floor::clearedMission01, &Row::mission01Type, &Row::mission01Count},
    {&Floor::clearedMission02, &Row::mission02Type, &Row::mission02Count},
    {&Floor::clearedMission03, &Row::mission03Type, &Row::mission03Count}};
constexpr Deed<FOCHiddenStateType> hidden[] = {{&Floor::clearedHiddenMission, &Row::hiddenType, &Row::hiddenCount}};
constexpr Deed<FOCTreasureStateType> treasures[] = {{&Floor::treasure01, &Row::treasure01Type, &Row::treasure01Count},
                                                    {&Floor::treasure02, &Row::treasure02Type, &Row::treasure02Count},
                                                    {&Floor::treasure03, &Row::treasure03Type, &Row::treasure03Count},
                                                    {&Floor::treasure04, &Row::treasure04Type, &Row::treasure04Count},
                                                    {&Floor::treasure05, &Row::treasure05Type, &Row::treasure05Count}};

// The client tells only whether the floor was cleared. Each time it is, one more of these is found done.
template <class State, std::size_t count>
bool DoNext(const Deed<State> (&deeds)[count], const Row& rewards, const Floor& known, Floor& now) {
  auto* next =
      std::ranges::find_if(deeds, [&](auto& deed) { return rewards.*deed.type && known.*deed.state == State(); });
  if (next == std::end(deeds)) return false;
  now.*next->state = State::Cleared;
  return true;
}

template <class State>
bool FirstTime(State& known, State now) { return now != State() && std::exchange(known, now) == State(); }

ANSWER(GetFloorOfChallengeData) { say.floorOfChallengeDatas = my.All<FloorOfChallengeData>(); }

ANSWER(EndFloorOfChallengeData) {
  auto told = Need(ask.modifiedFloorOfChallengeData);
  auto rewards = Need(Tables().FOCReward.Find(&FOCRewardScript::floorNumber, told->floorNumber));
  auto record = my.Record(&FloorOfChallengeData::floorNumber, told->floorNumber);
  auto done = New<FloorOfChallengeData>();
  say.changeFloorOfChallengeData->data = New<FloorOfChallengeData>(*record);
  if (told->clearedFloor == FloorOfChallengeStateType::Cleared) {
    done->clearedFloor = FloorOfChallengeStateType::Cleared;
    DoNext(treasures, *rewards, *record, *done);
    if (!DoNext(missions, *rewards, *record, *done)) DoNext(hidden, *rewards, *record, *done);
  }
  if (FirstTime(record->clearedFloor, done->clearedFloor))
    for (auto& reward : ExtendedHelper::ClearRewardList(*rewards)) my.Gain(reward.itemType, reward.count);
  auto pay = [&](auto& deeds) {
    for (auto& deed : deeds)
      if (FirstTime((*record).*deed.state, (*done).*deed.state) && (*rewards).*deed.type)
        my.Gain((*rewards).*deed.type, (*rewards).*deed.count);
  };
  pay(missions);
  pay(hidden);
  pay(treasures);
  // How this run went is what its result shows
  say.changeFloorOfChallengeData->changeData = New<FloorOfChallengeData>(*record);
  say.changeFloorOfChallengeData->changeData->clearedFloor = done->clearedFloor;
}

}  // namespace
}  // namespace sample
