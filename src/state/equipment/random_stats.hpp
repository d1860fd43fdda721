#pragma once
// The random stats of forged equipment and of artifacts. Screens don't show the weighted rows but one
// line for each slot and stat with the range of all its values.
#include "client.hpp"

namespace DataManager {

// Forge
bool CheckPossibleForgeItem(std::int64_t itemType);
std::int32_t GetEquipForgeSlotCount(Defines::ItemEquipGroupType group, Defines::ItemRarity rarity,
                                    Defines::ItemTier tier);
// -1: no such value.
std::int32_t GetEquipForgeStatGrade(Defines::ItemEquipGroupType group, Defines::EStatType stat, std::int64_t value);
List<Ref<EquipForgeRandStatScript>> GetEquipForgeRandStatListByGroup(Defines::ItemEquipGroupType group);
List<Ref<EquipForgeRandStatScript>> GetForgeRandStatOrderListByGroup(Defines::ItemEquipGroupType group);

// Artifacts
bool CheckPossibleArtifactItem(std::int64_t itemType);
std::int32_t GetEquipArtifactSlotCount(Defines::ItemRarity rarity);
std::int32_t GetEquipArtifactCurrentSlotCount(const Ref<ArtifactData>& artifact);  // filled from the first on
std::int32_t GetEquipArtifactStatGrade(Defines::EStatType stat, std::int64_t value);  // -1: no such value
const std::vector<Ref<EquipArtifactRandStatScript>>& GetArtifactRandStatOrderList();  // one line for each value
List<Ref<EquipArtifactRandStatScript>> GetArtifdactRandStatTypeOrderList();    // one line for each stat

// Steps of the load
void SetForgeRandStatOrderList();
void SetArtifactRandStatOrderList();
void SetGuildDungeonLastStage();

}  // namespace DataManager
