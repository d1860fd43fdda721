/*
 * Works out the day, the free entries and the levels of daily dungeons from the server's time, the
 * tables and the player's counters.
 */
#include "state/dungeons/daily_dungeons.hpp"

#include "state/clock.hpp"
#include "state/missions/collection_counters.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

namespace DailyDungeons {

int Today() { return ZKUserInfo::GetTime(Define::TimeType::ServerUTC).DayOfWeek(); }
// The record counts entries already used: with 3 allowed and 2 used, 1 is left.
int FreeEntries() {
  return int(DataManager::GetConstValue(Defines::ConstDefType::DailyDungeonFreeTicketMax)) -
         ZKUserInfo::my.gameProgressInfo->weeklyDungeonFreeTicket;
}
int ClearedLevel(Defines::DailyDungeonType type) {
  return int(Managers::Collection().GetCollectionValue(Defines::CollectionType::DailyDungeonClearLevel, int(type)));
}
int NextLevel(Defines::DailyDungeonType type) {
  int last = 0;
  for (auto& row : Tables().DailydungeonLevelInfo.All(&DailydungeonLevelInfoScript::dungeonType, type))
    last = std::max(last, row->dungeonLevel);
  // With 10 levels, 4 cleared gives 5 and 10 cleared stays at 10; a type without rows gives 0.
  return std::min(last, ClearedLevel(type) + 1);
}

}  // namespace DailyDungeons
