/*
 * Holds the screen's size and safe area and fires Changed when one takes a different value; a new
 * size resets the safe area before listeners hear of it.
 */
#include "engine/draw/screen.hpp"

namespace engine::Screen {

namespace {
Vec2 size{1280, 720};
Rect safe{0, 0, 1280, 720};
}  // namespace

Vec2 Size() { return size; }
void SetSize(Vec2 pixels) {
  // Zero, negative and NaN sizes all become 1.
  pixels = {std::fmax(pixels.x, 1.f), std::fmax(pixels.y, 1.f)};
  if (pixels == size) return;
  size = pixels;
  safe = {0, 0, size.x, size.y};
  Changed().Fire();
}
Rect SafeArea() { return safe; }
void SetSafeArea(Rect pixels) {
  if (pixels == safe) return;
  safe = pixels;
  Changed().Fire();
}
Event<>& Changed() {
  static auto& changed = *new Event<>;
  return changed;
}
Event<>& Left() {
  static auto& left = *new Event<>;
  return left;
}

}  // namespace engine::Screen
