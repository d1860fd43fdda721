#pragma once
// The program's main loop.
#include <functional>
#include <string>

#include "engine/math.hpp"

namespace engine {

struct AppOptions {
  std::string title;
  Vec2 size{1280, 720};
  bool headless = false;                  // no window; frames are drawn only for the screenshot
  bool fullScreen = false;
  std::function<bool()> hurry;            // frames don't wait for the clock: each counts a 60th of a second
  int frames = 0;                         // ends after so many; 0: when the player quits
  std::function<bool()> ready;            // frames count, and hurry, from when it says so
  std::string screenshot;                 // saved at the end
};

void SetFrameRate(int perSecond);         // at most; 60 from the start

// Runs frames until it is time to quit, then the exit work. Gives the program's exit code.
int RunApp(const AppOptions& options);

}  // namespace engine
