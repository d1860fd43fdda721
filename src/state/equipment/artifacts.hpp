#pragma once
// Artifacts have random stats as options: up to eight, counted from 1.
#include "client.hpp"

namespace DataManager {

// What options there can be
bool CheckPossibleArtifactItem(std::int64_t itemType);
std::int32_t GetEquipArtifactSlotCount(Defines::ItemRarity rarity);
std::int32_t GetEquipArtifactStatGrade(Defines::EStatType stat, std::int64_t value);  // -1: no such value
// As screens show them, with the range of all values
const std::vector<Ref<EquipArtifactRandStatScript>>& GetArtifactRandStatOrderList();  // one row for each value
List<Ref<EquipArtifactRandStatScript>> GetArtifdactRandStatTypeOrderList();           // one row for each stat

// Options change on artifacts of legend rarity that are fully enhanced.
bool IsOptionChangeableArtifact(const Ref<ItemData>& item, bool checkEnhance);
List<Ref<ItemData>> GetOptionChangeableArtifactList(const Ref<ItemData>& except);  // of the player's

std::int32_t GetEquipArtifactCurrentSlotCount(const Ref<ArtifactData>& artifact);  // filled from the first on

}  // namespace DataManager

namespace ZKUserInfo {

Ref<ArtifactData> GetArtifactDataByItemUID(std::int64_t itemUID);
Ref<ArtifactData> GetArtifactDatByUnitID(int unitID);
bool CheckArtifactUnlock(const UnitData& unit);  // it may wear one

using ArtifactStat = std::pair<Defines::EStatType, std::int64_t>;
std::vector<ArtifactStat> GetArtifactStats(const ArtifactData& artifact);  // with those of empty options
ArtifactStat GetArtifactOptionStat(const ArtifactData& artifact, int option);
int GetDifferentArtifactOptionIndex(const ArtifactData& before, const ArtifactData& after);  // 0 when they are alike
int GetArtifactEnhanceCurCount(int grade);  // failed tries with grade 1 or 2

}  // namespace ZKUserInfo
