#pragma once
// What all screens of the data world say about an area.
#include "client.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "state/bosses/data_world.hpp"

namespace DataWorlds {

using Area = Ref<DataWorldAreaInfoScript>;

DataWorldInfo& World();
Ref<SeasonData> Season();  // none while nobody knows of one: then all is closed
int Day();                 // of the season; -1 without one
bool IsResultDay();
bool IsDayOver();  // the server has begun another one
inline bool IsOpen(const DataWorldAreaInfoScript& area) { return Day() >= area.dungeonOpenState; }

Area AreaOf(int index);
std::string NameOf(int index);
bool IsHidden(int index);                           // nobody is told the ranks
std::string RankOf(int index, int rank);            // or that it is hidden
int BuffText(const DataWorldAreaInfoScript& area);  // of its blessing while it has one; 0: none
void ShowBuff(ZWTMPro& text, const DataWorldAreaInfoScript& area);
bool CanFight();  // a free fight of today is left, or a ticket
BossRank PlaceOf(const DataWorldRankingInfo& entry, bool ofGuild);

}  // namespace DataWorlds
