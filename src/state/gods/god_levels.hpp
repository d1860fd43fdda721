#pragma once
// Levels of the god inventory, by collected items and by enhancement.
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

}  // namespace DataManager
