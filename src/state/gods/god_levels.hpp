#pragma once
// Levels of the god inventory, by collected items and by enhancement, and the stats of god water.
#include "client.hpp"

namespace DataManager {

// Collection
inline auto GetGodInventoryGroupInfo(Defines::GodInventoryCategory category) {
  return Tables().GodInventoryCategoryInfo.All(&GodInventoryCategoryInfoScript::godInventoryCategory, category);
}
Ref<GodInventoryCategoryInfoScript> GetGodInventoryGroupMaxLevel(Defines::GodInventoryCategory category);
std::int32_t GetGodInventoryGroupLevel(Defines::GodInventoryCategory category, std::int32_t collected);
// The row of the level that so many items reach
Ref<GodInventoryCategoryInfoScript> GetGodInventoryCategoryInfo(Defines::GodInventoryCategory category,
                                                                std::int32_t collected);

struct LevelProgress {
  std::string text;  // "3/10", or that there is no next level
  float percent;     // 0 to 1
};
LevelProgress GetGodInventoryGroupLevelUpProgressCount(Defines::GodInventoryCategory category,
                                                       std::int32_t level, std::int32_t collected);

// Enhancement
inline auto GetGodInventoryEnhanceInfo(Defines::GodInventoryCategory category) {
  return Tables().GodInventoryEnhanceInfo.All(&GodInventoryEnhanceInfoScript::godInventoryCategory, category);
}
Ref<GodInventoryEnhanceInfoScript> GetGodInventoryEnhanceInfo(Defines::GodInventoryCategory category,
                                                              std::int32_t level);
Ref<GodInventoryEnhanceInfoScript> GetGodInventoryEnhanceInfoMaxLevel(Defines::GodInventoryCategory category);
std::int32_t GetGodInventoryEnhanceInfoLevel(Defines::GodInventoryCategory category, std::int64_t exp);

// God water
std::int64_t GetGodWaterStat(Defines::EStatType stat, std::int32_t level);
std::pair<Defines::EStatType, std::int64_t> GetGodWaterStat(Defines::GodWarterEnhanceType type,
                                                            std::int32_t slot, std::int32_t level);

}  // namespace DataManager
