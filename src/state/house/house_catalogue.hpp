#pragma once
// The player's house: its floors and rooms, its collections, and the relics on its shelves.
#include "client.hpp"
#include "state/units/unit_catalogue.hpp"

namespace DataManager {

// Levels and rooms
Ref<AgitLevelInfoScript> GetAgitLevelUpScript(std::int32_t level);
Ref<AgitSpaceExpandScript> GetAgitSpaceExpandScript(std::int32_t level, std::int32_t floor);  // floors 1 to 3
std::int32_t GetAgitFloorOpenLevel(std::int32_t floor);                                       // -1: never
// How many companions and citizens may live there
std::int32_t GetAgitUnitCount(std::int32_t level);
std::int32_t GetAgitCitizenCount(std::int32_t level);

// Collections
Define::EAGIT_COLLECTION_TAB GetAgitCollectionTabType(std::int64_t itemType);
List<Ref<AgitCollectionStatScript>> GetAgitCollectionInfoByCategory(Define::EAGIT_COLLECTION_TAB tab);
Ref<AgitCollectionStatScript> GetAgitCollectionStatScript(std::int32_t collectionID);
Ref<CitizenCollectionInfoScript> GetCitizenCollectionInfoScript(std::int32_t collectionID);
Ref<SeafishLevelInfoScript> GetSeafishLevelInfo(std::int32_t seafishID, std::int32_t level);
std::int64_t CheckAgitCompleteExpeditionCount(Defines::CheckCompleteExpeditionGradeType grade);

// Relics
// The last slot for relics that is open at that level
Ref<AgitRelicSlotInfoScript> GetAgitSlotInfo(std::int32_t level);
std::int32_t GetRelicSlotType(std::int64_t itemType);
// The stats that the player's relics give.
std::vector<StatValue> GetRelicStatData();
// With the lowest rarity of each set.
List<Ref<RericSetCount>> GetRericSetCount(const List<Ref<ItemData>>& relics);
Ref<RelicSetStatScript> GetAgitRelicSetStat(const RericSetCount& set);
Ref<AgitRelicStatScript> GetAgitRelicStat(std::int64_t itemType);

}  // namespace DataManager
