#pragma once
// Daily dungeons: what they bring today, how far the player came, and what he can still enter with.
#include "client.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/chosen.hpp"

struct DailyDungeonFight {
  Defines::DailyDungeonType type{};
  int level = 0;
};

namespace DailyDungeons {

inline constexpr auto Ticket = Extension::ToID(Defines::ItemTicketType::DailyDungeon);

int FreeEntries();                                         // left of this week's
int ClearedLevel(Defines::DailyDungeonType type);
int NextLevel(Defines::DailyDungeonType type);             // or the last one
int Today();                                               // Sunday is 0

template <class Row>
List<Ref<Row>> TodaysOf(const Table<Row>& rewards, Defines::DailyDungeonType type, int level) {
  List<Ref<Row>> today;
  for (auto& row : rewards)
    if (row->dungeonType == type && row->dungeonLevel == level && row->dayOfWeek == Today()) today.push_back(row);
  return today;
}

}  // namespace DailyDungeons
