#pragma once
// Small questions of the growth screens: artifact options, counters of failed tries, materials, pets.
#include "client.hpp"

namespace ZKUserInfo {

// The eight options of an artifact, counted from 1; empty ones are included
using ArtifactStat = std::pair<Defines::EStatType, std::int64_t>;
std::vector<ArtifactStat> GetArtifactStats(const ArtifactData& artifact);
ArtifactStat GetArtifactOptionStat(const ArtifactData& artifact, int option);
// 0 when they are alike.
int GetDifferentArtifactOptionIndex(const ArtifactData& before, const ArtifactData& after);
int GetArtifactEnhanceCurCount(int grade);  // of grades 1 and 2

int GetEquipCellingEnhanceFailCount(std::int64_t itemUID);
// Steps that the player can pay for.
std::int64_t GetAwake2MaterialVaildTotalCount(int unitID, int startAwake);

std::int64_t GetGodsInventoryPoint();
bool CheckGodInventoryUseHammert(const Ref<GodInventoryItemScript>& item, Defines::GodInventoryType type);

List<Ref<ItemData>> GetRarityPetItem(Defines::ItemRarity rarity);
// How many of each pet a screen may use: up to maxValue, or where that is 0 whole bundles of `denominator`.
std::vector<std::pair<Ref<ItemInfoScript>, int>> GetPetItemInfoDic(int denominator, int maxValue);

}  // namespace ZKUserInfo
