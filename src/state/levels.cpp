/*
 * Derives levels from the player's progress; units share one unitLevelExp and differ by their
 * awake and overcome.
 */
#include "state/levels.hpp"

#include "state/user_info.hpp"
#include "tables/queries/levels.hpp"

namespace ZKUserInfo {

int GetUserLevel() { return DataManagerExtension::GetUserLevel(*my.gameProgressInfo); }
int GetUnitLevel(const UnitData& unit) {
  return DataManagerExtension::GetUnitLevel(my.gameProgressInfo->unitLevelExp, unit.awake, unit.overcome);
}

}  // namespace ZKUserInfo
