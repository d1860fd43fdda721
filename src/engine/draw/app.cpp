/*
 * Runs the frame loop: each turn measures the time since the last one, pumps the window, runs a
 * frame and sleeps out the rest. Afterwards come the screenshot, the exit work and the closing of
 * the window, in that order.
 */
#include "engine/draw/app.hpp"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/draw/screen.hpp"
#include "engine/draw/window.hpp"
#include "engine/log.hpp"
#include "engine/loop.hpp"

namespace engine {

static double frameRate = 60;
void SetFrameRate(int perSecond) { frameRate = std::max(1, perSecond); }

int RunApp(const AppOptions& options) {
  using Time = std::chrono::steady_clock;
  constexpr double frame = 1.0 / 60, longest = 0.25;  // a longer stall does not count
  Screen::SetSize(options.size);
  if (!options.headless && !Window::Open(options.title, options.size, options.fullScreen)) {
    LogError("there is no window; --headless runs without one");
    return 1;
  }
  auto last = Time::now();
  bool ready = !options.ready;
  // A turn counts only once ready: with frames at 3 and readiness in the tenth turn, 12 turns run.
  for (int done = 0; !Loop::QuitAsked() && (options.frames <= 0 || done < options.frames); done += ready) {
    if (!ready) ready = options.ready();
    bool hurry = ready && options.hurry && options.hurry();
    auto start = Time::now();
    double passed = std::chrono::duration<double>(start - std::exchange(last, start)).count();
    Window::Pump();
    Loop::Frame(hurry ? frame : std::min(longest, passed));
    // The wait is reckoned from the frame's start, so its work is included: at 60 per second, 5 ms
    // of work leave about 11.7 ms of sleep.
    if (!hurry)
      std::this_thread::sleep_until(
          start + std::chrono::duration_cast<Time::duration>(std::chrono::duration<double>(1 / frameRate)));
  }
  bool saved = options.screenshot.empty() || SaveScreenshot(options.screenshot);
  if (!saved) LogError("{} can't be written", options.screenshot);
  Loop::Exit();
  Window::Close();
  return saved ? 0 : 1;
}

}  // namespace engine
