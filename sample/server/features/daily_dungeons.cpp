// Daily dungeons: three kinds, each with levels that open one after the other. What they bring depends on the day of
// the week.
#include "../answer.hpp"

namespace sample {
namespace {

// Lets a player enter, finish or skip daily dungeons and pays out the rewards of the current UTC
// weekday. Starting only sets the number "dailyRun"; the entry is paid at the end, together with
// the rewards, and skipping does both at once for several runs. The highest cleared level of each
// kind lies in one collection record and decides which levels are open.
constexpr auto Ticket = Extension::ToID(ItemTicketType::DailyDungeon);

int Cleared(Visit& my, DailyDungeonType type) {
  auto deeds = my.Record(&CollectionData::collectionType, CollectionType::DailyDungeonClearLevel);
  return int(type == DailyDungeonType::CrownGame        ? deeds->collectionValue1
             : type == DailyDungeonType::PelinrasFlower ? deeds->collectionValue2
                                                        : deeds->collectionValue3);
}
AT(NewWeek) { my->gameProgressInfo->weeklyDungeonFreeTicket = 0; }
// The field counts entries used, not those left: with a maximum of 3 and 1 used, 2 remain.
std::int64_t FreeEntries(Visit& my) {
  return GetConstValue(ConstDefType::DailyDungeonFreeTicketMax) - my->gameProgressInfo->weeklyDungeonFreeTicket;
}
void PayEntry(Visit& my, Errors otherwise = S_OK) {   // free ones first
  if (FreeEntries(my) > 0) ++my->gameProgressInfo->weeklyDungeonFreeTicket;
  else my.Pay(Ticket, 1, otherwise);
}
void GiveRewards(Visit& my, DailyDungeonType type, int level) {
  int today = int(Clock::Utc().DayOfWeek());
  auto counts = [&](auto& row) {
    return row->dayOfWeek == today && row->dungeonType == type && row->dungeonLevel == level;
  };
  for (auto& row : Tables().DailyFixRewardInfo) if (counts(row)) my.Gain(row->RewardType, row->rewardValue);
  for (auto& row : Tables().DailyViewReward)
    if (counts(row)) my.Gain(row->RewardType, my.Draw(row->countMin, row->countMax));
}

ANSWER(StartDailyDungeon) {
  Need(ask.level >= 1 && ask.level <= Cleared(my, ask.type) + 1);
  my.Number("dailyRun") = 1;
}

ANSWER(EndDailyDungeon) {
  Need(ask.clear, E_EndDailyDungeon_Fail);
  if (!std::exchange(my.Number("dailyRun"), 0)) return;      // who missed the answer asks again
  int cleared = Cleared(my, ask.type);
  Need(ask.level >= 1 && ask.level <= cleared + 1);
  PayEntry(my);
  GiveRewards(my, ask.type, ask.level);
  // Adds only the difference, so the record ends at this level and a repeated one adds nothing.
  if (ask.level > cleared) my.Count(CollectionType::DailyDungeonClearLevel, int(ask.type), ask.level - cleared);
}

ANSWER(SkipPlayDailyDungeon) {
  Need(ask.count >= 1);
  Need(ask.level >= 1 && ask.level <= Cleared(my, ask.type), E_SkipPlayDailyDungeon_Level);
  // Checked for the whole count beforehand, so that no run in the loop finds the player without an
  // entry.
  Need(my.Held(Ticket) + FreeEntries(my) >= ask.count, E_SkipPlayDailyDungeon_DailyDungeonTicket);
  for (int run = 0; run < ask.count; ++run) {
    // Each run collects its changes in an object of its own, so the answer can list them run by
    // run. The outer changes are put back afterwards.
    auto all = std::exchange(my.changes, New<ResultData>());
    PayEntry(my);
    GiveRewards(my, ask.type, ask.level);
    my.player->Complete(*my.changes);
    say.changeData.push_back(std::exchange(my.changes, all));
  }
}

}  // namespace
}  // namespace sample
