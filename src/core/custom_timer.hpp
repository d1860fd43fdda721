#pragma once
// A countdown that its owner advances, each frame or step.
#include <functional>
#include <utility>

class CustomTimer {
 public:
  CustomTimer(float seconds, std::function<void()> onComplete) : onComplete(std::move(onComplete)), time(seconds) {}

  std::function<void()> onComplete;
  float time;
  float currentTime = 0;
  bool isRepeat = false;  // may still be set in onComplete
  bool isEnd = false;     // a timer that doesn't repeat has completed, for good

  void Update(float delta) {  // completes once at most; time beyond the period is dropped
    if (isEnd) return;
    currentTime += delta;
    if (currentTime < time) return;
    if (onComplete) onComplete();
    currentTime = 0;
    if (!isRepeat) isEnd = true;
  }
  void Reset() { currentTime = 0; }
};
