#pragma once
// What the player has collected and done so far, counted by the picture book's screens.
#include "core/managers.hpp"

class CollectionManager {
 public:
  virtual std::int64_t GetCollectionValue(Defines::CollectionType type, int subType) const = 0;
  virtual std::int64_t GetCollectionExpeditionAllCompleteCount() const = 0;
  virtual std::int64_t GetCollectionExpeditionCompleteCount(Defines::ExpeditionGradeType grade) const = 0;
  virtual std::int64_t GetCollectionGachaTotalCount() const = 0;
  virtual std::int64_t GetCollectionSummonUnitGachaByRarity(Defines::ItemRarity rarity) const = 0;
  virtual std::int64_t GetCollectionSummonIgnitionGachaByRarity(Defines::ItemRarity rarity) const = 0;

 protected:
  ~CollectionManager() = default;
};

namespace Managers {
inline CollectionManager& Collection() { return Get<CollectionManager>(); }
}  // namespace Managers
