#pragma once
// Where the player stands with bosses, revolutions and event presents.
#include "client.hpp"

namespace DataManagerExtension {

// Bosses
bool IsGuildBossDie(const GuildDungeonBossInfoScript& boss);
bool IsWorldBossDie(const WorldBossInfoScript& boss);
// Its hit points of this period are used up.
bool IsMainWorldBossCurrentSeason(const WorldBossInfoScript& boss);
bool IsMainWorldBossDie(const WorldBossInfoScript& boss);  // that, and a new season has begun
bool IsWorldSubBossEnd();                                  // the season belongs to the main boss
Ref<ItemData> GuildDungeonRewardConvert(const GuildDungeonRewardScript& reward);
std::string GetStringGuildDungeonSeason(Defines::GuildDungeonType type);
std::string GetOpenStateDayString(const DataWorldAreaInfoScript& area);

// Revolutions
std::int32_t GetMemeberRevolutionFinalStep(std::int32_t unitID);  // 0: the unit has no road
bool CheckRevolutionComplete(std::int32_t unitID);
Define::RevolutionState GetUnitRevolutionState(const Ref<UnitData>& unit);

// The presents of the cookie event
struct PresentProgress {
  std::int32_t delivered, needed;
  bool operator==(const PresentProgress&) const = default;
};
bool IsAlreadyData(const EventCookiePresentData& data, std::int32_t present, std::int32_t item);
PresentProgress GetPresentProgress(const EventCookiePresentData& data, std::int32_t present,
                                   const EventCookiePresentScript& row);

List<Ref<ChangeItemData>> GetChangeDataListByItemType(const List<Ref<ChangeItemData>>& changes,
                                                      Defines::ItemType category);
Ref<SkillinfoScript> AncientSkillinfoConvert(const AncientSkillinfoScript& skill, bool skillIDNegative);

}  // namespace DataManagerExtension
