// The hard tower: a ticket for each run, drops for each of its monsters, and the best dungeon of a map to be swept.
#include "boosts.hpp"
#include "../gifts.hpp"
#include "state/dungeons/hard_tower.hpp"

namespace sample {
namespace {

// Runs the hard tower in two ways: wave by wave after a paid start, or as a sweep of dungeons up
// to the best one cleared in their group. Both pass Open for the entry conditions, PayRuns for the
// tickets and DropsOf for the drops. The player's numbers hardTower and hardTowerWave hold the
// current run, and finishing its last wave raises the record that allows sweeps.
constexpr auto Ticket = Extension::ToID(ItemTicketType::RicePotHard),
               FreeTicket = Given(ItemTicketType::RicePotHardFree);

// New ones each day
AT(NewDay) {
  // Filled up, not added: with a maximum of 3 and 1 left over, 2 are given.
  auto missing = GetConstValue(ConstDefType::RicePotHardTicketMax) - my.Held(FreeTicket);
  if (missing > 0) my.Gain(FreeTicket, missing);
}
void PayRuns(Visit& my, std::int64_t runs) {
  // Both kinds are checked together before either is paid, so a refusal takes nothing. Free ones
  // go first: 5 runs with 2 free cost 2 free and 3 others.
  Need(runs > 0 && my.Held(Ticket) + my.Held(FreeTicket) >= runs, E_RicePotHardDungeonStart_CheckUsedCountItem);
  auto free = std::min(runs, my.Held(FreeTicket));
  if (free) my.Pay(FreeTicket, free);
  if (runs > free) my.Pay(Ticket, runs - free);
  my.Count(CollectionType::ContentsPlayCollection, int(ContentsPlayCollectionType::RicePotHardPlayCount), runs);
}

Ref<RicepotHardDungeonScript> Open(Visit& my, int dungeonID) {
  auto dungeon =
      Need(DataManager::GetRicepotHardDungeonInfoByDungeonID(dungeonID), E_RicePotHardDungeonStart_RicePotHardScript);
  Need(my->afkTraningData->floor >= dungeon->RequireClearAFKFloor, E_RicePotHardDungeonStart_RicePotClearCondition);
  return dungeon;
}

List<Ref<AFKTraningRewardData>> DropsOf(Visit& my, const RicepotHardMonsterScript& monster) {
  List<Ref<AFKTraningRewardData>> drops;
  auto rows = Tables().RicepotHardDropReward.All(&RicepotHardDropRewardScript::dropGroup, monster.dropGroup);
  // An empty group gives no drops, which also keeps the draw below from a range of 0 to -1. The
  // same row may be drawn again.
  for (int left = rows.empty() ? 0 : my.Draw(monster.dropCountMin, monster.dropCountMax); left > 0; --left) {
    auto& row = rows[std::size_t(my.Draw(0, int(rows.size()) - 1))];
    auto drop = New<AFKTraningRewardData>();
    drop->accountID = my.Id();
    drop->itemType = row->itemType;
    drop->itemCount = row->itemCount * WeeklyTimes(my, ContentsType::TowerOfChallenge, row->itemType);
    drop->dropTier = row->dropTier;
    drops.push_back(drop);
    // Given here already, so callers use the returned list only to tell about it.
    my.Gain(row->itemType, drop->itemCount);
  }
  return drops;
}

ANSWER(RicePotHardDungeonStart) {
  Open(my, ask.dungeonID);
  PayRuns(my, 1);
  // A new start replaces a run that is still open, whose waves are then refused.
  my.Number("hardTower") = ask.dungeonID;
  my.Number("hardTowerWave") = 0;
}

ANSWER(RicePotHardDungeonClearWave) {
  auto waves = DataManager::GetRicepotHardDungeonMonsterList(ask.dungeonID);
  auto& next = my.Number("hardTowerWave");
  Need(my.Number("hardTower") == ask.dungeonID && ask.wave >= 0 && ask.wave < int(waves.size()),
       E_RicePotHardDungeonClearWave_MaxOverWave);
  say.clear = ask.wave;
  // With wave 3 next, asking for 2 is confirmed without drops, 3 is played, and 1 or 4 is refused.
  if (ask.wave == next - 1) return;        // who missed the answer asks again
  Need(ask.wave == next, E_RicePotHardDungeonClearWave_MaxOverWave);
  ++next;
  say.dropList = DropsOf(my, *waves[std::size_t(ask.wave)]);
  if (next < std::int64_t(waves.size())) return;
  auto dungeon = DataManager::GetRicepotHardDungeonInfoByDungeonID(ask.dungeonID);
  auto best = my.Record(&RicePotHardImmediatelyData::areaGroup, dungeon->Group);
  // A lower dungeon does not reduce the record.
  best->dungeonID = std::max(best->dungeonID, ask.dungeonID);
  my.changes->ricePotHardImmediatelyDataList = my->ricePotHardImmediatelyDataList;
}

ANSWER(RicePotHardImmediatelyDungeonClear) {
  auto dungeon = Open(my, ask.dungeonID);
  // Any dungeon of the group up to the best number may be swept, not just the best one.
  Need(my.Record(&RicePotHardImmediatelyData::areaGroup, dungeon->Group)->dungeonID >= ask.dungeonID,
       E_RicePotHardDungeonStart_RicePotClearCondition);
  // All runs are paid before the first drop, and a count of zero or less is refused there.
  PayRuns(my, ask.clearCount);
  for (int run = 0; run < ask.clearCount; ++run)
    for (auto& monster : DataManager::GetRicepotHardDungeonMonsterList(ask.dungeonID))
      for (auto& drop : DropsOf(my, *monster))
        ExtendedHelper::AddItem(say.dropList, *ItemOf(drop->itemType, drop->itemCount));
}

}  // namespace
}  // namespace sample
