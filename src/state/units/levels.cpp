/*
 * Feeds the account's summed experience from `my` into the level curves, adding a unit's awake and
 * overcome steps where needed.
 */
#include "state/units/levels.hpp"

#include "state/units/level_curves.hpp"
#include "state/user_info.hpp"

namespace ZKUserInfo {

int GetUserLevel() { return DataManagerExtension::GetUserLevel(*my.gameProgressInfo); }
int GetUnitLevel(const UnitData& unit) {
  return DataManagerExtension::GetUnitLevel(my.gameProgressInfo->unitLevelExp, unit.awake, unit.overcome);
}

}  // namespace ZKUserInfo
