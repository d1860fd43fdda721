#include "scenes/battle/map_setting.hpp"

#include "engine/draw/screen.hpp"

float MapSettingData::ScreenFactor() {
  constexpr float wide = 1.7f;
  auto screen = Screen::Size();
  return 1 + std::max(0.f, wide - screen.x / screen.y);
}

static const Registered<MapSettingData> settings("MapSettingData");
