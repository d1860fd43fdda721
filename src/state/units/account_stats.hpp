#pragma once
// The stats that an account earns from its collections and ranks, worked out anew from its records. Each
// adds to `stats`, one entry for each source and stat.
#include "client.hpp"

namespace AccountStats {

using Stats = List<Ref<AccountStatData>>;

// God inventory: a group counts once all its items are in it; complete groups raise their category
// The slots of a group that were filled, a bit for each
std::int64_t GetCollectedGodInventory(const List<Ref<GodInventoryData>>& progress, std::int32_t groupID);
bool CheckCompleteCollectionGodInventoryData(std::int32_t groupID, std::int64_t collected);
bool CheckCompleteCollectionGodInventoryEventData(std::int32_t eventID, std::int64_t collected);
void GetGodInventoryStat(const List<Ref<GodInventoryData>>& progress, Stats& stats);
void GetGodInventoryStat(Defines::GodInventoryCategory category, const List<Ref<GodInventoryData>>& progress,
                         Stats& stats);
void GetGodInventoryGroupStat(Defines::GodInventoryCategory category, std::int32_t complete, Stats& stats);
void GetGodInventoryEventStat(const List<Ref<GodInventoryEventData>>& progress, Stats& stats);
std::int32_t GetEnhancedGodInventoryItemCountData(const List<Ref<GodInventoryEnhanceItemData>>& items,
                                                  Defines::GodInventoryCategory category, std::int32_t item);

// House
void GetAgitCollectionStat(const List<Ref<AgitCollectionData>>& collections, Stats& stats);
void GetAgitEventCollectionStat(const List<Ref<AgitCollectionEventData>>& collections, Stats& stats);
// Sets count within a kind of slot.
void GetAgitRelicStat(const List<Ref<AgitRelic>>& slots, const List<Ref<ItemData>>& relics, Stats& stats);
void GetAgitRelicStat(const List<Ref<ItemData>>& relics, Stats& stats);
void GetAgitCitizenCollectionStat(const List<Ref<AgitCitizenCollectionData>>& collections, Stats& stats);
void GetAgitSeafishStat(const List<Ref<AgitSeafishData>>& seafish, Stats& stats);

// The rest
void GetGodWaterStat(const List<Ref<GodWaterData>>& godWater, Stats& stats);
void GetIgnitionWeaponAccountStat(const List<Ref<ItemData>>& weapons, Stats& stats);
void GetGuildLevelAccountStats(std::int64_t guildExp, Stats& stats);
void GetRankingAccountStats(const AccountSimpleData& account, Stats& stats);
void GetPetAccountStat(const List<Ref<ItemData>>& pets, Stats& stats);

}  // namespace AccountStats
