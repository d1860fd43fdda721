#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/unit.hpp"

bool ICrownGame::CheckCrownUnit(const UnitLogic& unit) const { return crownOwner.get() == &unit; }
