/*
 * Checks that each root canvas has at least its 1280 by 720 design units inside the safe area, and
 * that a window can draw fewer lines than it has.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "../../world.hpp"
#include "engine/draw/screen.hpp"
#include "engine/draw/window.hpp"
#include "engine/ui/canvas.hpp"

TEST(Screens, TheDesignFitsIntoEverySafeArea) {
  World world;
  world.application->Boot();
  ASSERT_TRUE(Reaches("StartScene"));
  struct Case { Vec2 screen; Rect safe; };
  for (auto& [screen, safe] : {Case{{1280, 720}, {0, 0, 1280, 720}}, Case{{2400, 1080}, {0, 40, 2400, 1040}},
                               Case{{2048, 1536}, {0, 0, 2048, 1536}}}) {
    Screen::SetSize(screen);
    Screen::SetSafeArea(safe);
    Loop::Frames(2, 0.05);
    for (auto* canvas : RootCanvases()) {
      // For 2400 by 1040 pixels the scale may be at most 1040 / 720 = 1.44, which leaves about
      // 1661 units across.
      auto units = Vec2{safe.width, safe.height} / canvas->Scale();
      EXPECT_GE(units.x, 1279.9f) << canvas->node().name << " " << screen.x;
      EXPECT_GE(units.y, 719.9f) << canvas->node().name << " " << screen.x;
    }
  }
  Screen::SetSize({1280, 720});
}

TEST(Screens, AWindowDrawsFewerLinesThanItHas) {
  // Must be set before the window opens, so that SDL needs no display.
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  ASSERT_TRUE(Window::Open("", {1920, 1080}));
  Window::SetLines(540);
  // The width keeps the window's shape: 540 * 1920 / 1080 = 960.
  EXPECT_EQ(Screen::Size(), (Vec2{960, 540}));
  Loop::Frames(2, 0.05);
  Window::SetLines(1080);
  EXPECT_EQ(Screen::Size(), (Vec2{1920, 1080}));
  Loop::Frames(2, 0.05);
  Window::Close();
  Screen::SetSize({1280, 720});
}
