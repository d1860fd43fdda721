#pragma once
// Where frames are seen: a window, or a picture in memory. The same code draws into both.
#include <string>

#include "engine/assets/sprite.hpp"
#include "engine/math.hpp"

namespace engine {

namespace Window {

// Each frame is drawn in it from then on; its size becomes the screen's. False when there is no display.
bool Open(const std::string& title, Vec2 size = {1280, 720}, bool fullScreen = false);
void Close();
bool IsOpen();
// tells the input what the player did; asks the loop to quit when it was closed
void Pump();
// Draws at most so many lines and shows them larger; 0: as many as the window has. They are the screen's size.
void SetLines(int lines);

}  // namespace Window

// The screen as it is now, drawn into memory: works without a window, at any time.
Ref<Picture> Screenshot();
bool SaveScreenshot(const std::string& path);  // as PNG

}  // namespace engine
