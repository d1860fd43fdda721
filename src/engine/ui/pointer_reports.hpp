#pragma once
// What the input phase tells the widgets.
#include "engine/math.hpp"

namespace engine::PointerReports {

void Moved(int id, Vec2 position);
void Pressed(int id, int button, Vec2 position);
void Released(int id, int button, Vec2 position, bool leaves);  // leaves: a finger is lifted
void Wheel(Vec2 position, Vec2 delta);
void Look();                              // widgets may have come or gone under a resting mouse

}  // namespace engine::PointerReports
