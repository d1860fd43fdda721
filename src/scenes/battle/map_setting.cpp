/*
 * Fits a map's camera distances to the shape of the screen and picks targets for a side that is
 * led by hand.
 */
#include "scenes/battle/map_setting.hpp"

#include "battle/unit/operations.hpp"
#include "engine/draw/screen.hpp"

float MapSettingData::ScreenFactor() {
  constexpr float wide = 1.7f;
  auto screen = Screen::Size();
  // A ratio of 1.5 gives 1.2, so a distance of 10 becomes 12; from 1.7 upwards the factor stays 1.
  return 1 + std::max(0.f, wide - screen.x / screen.y);
}

void DevJoystick::Start() { logic_ = node().Get<DungeonPlayerInfo>(); }
void DevJoystick::SetAttackTarget(UnitLogic& unit, float length) {
  float nearest = Infinity;
  for (auto* other : UnitLogicExtension::SearchUnitRectRange(unit, length, unit.Position())) {
    float distance = (other->Position() - unit.Position()).Length();
    // Without an enemy in range the unit keeps its former target.
    if (unit.CheckSameTeam(*other) || distance >= nearest) continue;
    nearest = distance;
    unit.aggro.target = other;
  }
}

static const Registered<MapSettingData> settings("MapSettingData");
static const Registered<DevJoystick> devJoystick("DevJoystick");
