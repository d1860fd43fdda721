#pragma once
// The account's level, which all units share but for their own steps.
#include "client.hpp"

namespace ZKUserInfo {

int GetUserLevel();
int GetUnitLevel(const UnitData& unit);

}  // namespace ZKUserInfo
