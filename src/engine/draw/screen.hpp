#pragma once
// The screen, or the picture that stands for it when there is no window. Pixels count from the lower
// left corner.
#include "engine/event.hpp"
#include "engine/math.hpp"

namespace engine::Screen {

Vec2 Size();
void SetSize(Vec2 pixels);
Rect SafeArea();                  // without notches and round corners
void SetSafeArea(Rect pixels);    // lasts until the size changes
Event<>& Changed();
Event<>& Left();                  // the player put the window away

}  // namespace engine::Screen
