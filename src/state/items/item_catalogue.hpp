#pragma once
// The catalogue of items, and what can be made of one: the next rarity, the parts it decomposes into,
// the materials that enhance it by a fixed step.
#include "client.hpp"

namespace DataManager {

Ref<ItemInfoScript> GetItemInfoScriptData(std::int64_t itemType);
Ref<EquipMainStatScript> GetMainStat(std::int64_t itemType);
bool CheckItemGrade(std::int64_t itemType, std::int32_t grade);
std::int32_t GetItemRarity(std::int64_t itemType);  // 0 when the catalogue lacks the item
Defines::ItemRarity GetItemRarityEnum(std::int64_t itemType);
std::int32_t GetItemName(std::int64_t itemType);  // a string id, or 0
std::int32_t GetUnitGrade(std::int32_t unitID);

Defines::ItemRarity GetRarity(const Ref<ItemData>& item);
struct RarityTier {
  Defines::ItemRarity rarity{};
  Defines::ItemTier tier{};
  bool operator==(const RarityTier&) const = default;
};
RarityTier GetRarityTier(const Ref<ItemData>& item);

std::int64_t GetOvercomeEquipItem(std::int64_t itemType);  // the same equipment one rarity higher, or 0
Ref<EquipfixEnhanceInfoScript> TryGetFixEnhanceInfo(const ItemData& material);
Ref<EquipFixAwakenInfoScript> TryGetFixAwakenInfo(const ItemData& material);
List<Ref<EquipDecompFixRewardScript>> TryGetDecompositionInfo(std::int32_t rarity, Defines::ItemEquipType slot);
List<Ref<EquipDecompRatioRewardScript>> TryGetDecompositionRarioRewardInfo(std::int32_t rarity,
                                                                           Defines::ItemEquipType slot);

List<Ref<GachaInfoScript>> GetListGachaResultItemType(Defines::GachaResultItemType type);

// What every rank of the ranker war gets while the tax stands at that sum.
List<Ref<RankerWarRewardData>> GetCurrentRankerWarRewardDatas(std::int64_t currentTax);

}  // namespace DataManager
