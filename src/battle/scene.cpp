#include "battle/unit/unit.hpp"

bool ICrownGame::CheckCrownUnit(const UnitLogic& unit) const { return crownOwner.get() == &unit; }
