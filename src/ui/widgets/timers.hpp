#pragma once
// Countdowns. They tell the time left once a second; whoever shows it words it.
#include "ui/text/zw_tmpro.hpp"

// Runs on real time, whatever the game's time scale.
class DownScaleTimer final : public Component {
 public:
  Setting<float> notificationCycleTime{this, "notificationCycleTime", 1};
  Event<TimeSpan> OnTimerCount;                  // the time left

  // onComplete runs once at the end. Time that passes while the timer is hidden counts, unless countHidden is off.
  void Init(DateTime end, std::function<void()> onComplete = {}, bool countHidden = true);
  void ImmediatelyUpdate() { atOnce_ = true; }   // tells the time left in the next frame, too
  void OnPause() { paused_ = true; }
  void OnResume() { paused_ = false; }
  void OnStop() { stopped_ = true; }
  void ReStart() { paused_ = stopped_ = false; }

 private:
  void OnEnable() override;
  void Update() override;

  DateTime now_, read_, end_;  // its own time, which stands still in a pause; the clock when it was last read
  std::function<void()> onComplete_;
  float sinceTold_ = 0;
  bool started_ = false, paused_ = false, stopped_ = false, atOnce_ = false, countHidden_ = true;
};

// The time until a resource refills, in two styles that take turns, or that it is full.
class ResetTimeUI final : public Component {
 public:
  Link<ZWTMPro> textFull{this, "textFull"};
  Link<ZWTMPro> textTimer{this, "textTimer"};    // minutes and seconds
  Link<ZWTMPro> timerEffect{this, "timerEffect"};

  bool isTicketFull = false;                     // the resource can't refill any further

  void SetResetTime(int resetSecond, DateTime lastReset, bool full);
  Event<>& OnResetTimerUI() { return ranOut_; }  // at most once a second while the time has run out

 private:
  void Start() override;
  void UpdateText();
  void VisibleObject();
  void Hide() const;

  DateTime next_;
  bool isFullTime_ = false;
  Event<> ranOut_;
  double told_ = -1;
};
