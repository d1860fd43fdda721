#pragma once
// What the server has counted of the player's deeds, as the player state holds it. 0 for what it never counted.
#include "core/collection_counts.hpp"

class CollectionCounters final : public CollectionManager {
 public:
  std::int64_t GetCollectionValue(Defines::CollectionType type, int counter) const override;  // from 1
  std::int64_t GetCollectionExpeditionAllCompleteCount() const override;
  std::int64_t GetCollectionExpeditionCompleteCount(Defines::ExpeditionGradeType grade) const override;
  std::int64_t GetCollectionGachaTotalCount() const override;
  std::int64_t GetCollectionSummonUnitGachaByRarity(Defines::ItemRarity rarity) const override;
  std::int64_t GetCollectionSummonIgnitionGachaByRarity(Defines::ItemRarity rarity) const override;

 private:
  std::int64_t Summons(Defines::GachaCollectionType kind) const;
};
