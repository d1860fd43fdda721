#pragma once
// The frame. One call of Frame is one turn of everything, the same with a window and without:
//
//   messages      what servers sent, and what other threads posted
//   fixed steps   as many as game time owes: fixed hooks, overlaps, waits for a fixed step
//   input         pointers and keys become clicks
//   updates       first Start of what is new, then Update, then the frame streams
//   tweens
//   tasks         waits that are over; what they begin starts, so that nothing is drawn before it has
//   late updates
//   layout        of what changed, without what was destroyed
//   end of frame  waits for it
//   drawing
//   clean-up      what was destroyed is freed, and scenes change
#include <functional>

namespace engine::Loop {

enum class Phase { Messages, Overlaps, Input, Tweens, Layout, Draw };
void Add(Phase phase, std::function<void()> work);  // for the platform's own parts; lasts for ever

void Frame(double realSeconds);                     // how long the frame took
void Frames(int count, double realSeconds = 1.0 / 60);
void Post(std::function<void()> work);              // from any thread; runs first in the next frame
void AtExit(std::function<void()> work);            // saves what must not be lost
void Quit();
bool QuitAsked();
void Exit();                                        // runs the AtExit work and destroys all scenes

}  // namespace engine::Loop
