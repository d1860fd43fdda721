#pragma once
// What belongs to one week: a screen shows how long it still lasts, and closes when the next one has begun.
//
//   WeekSeason week_{*this};
//   week_.Watch(remainTimeText);
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/countdown.hpp"

class WeekSeason {
 public:
  explicit WeekSeason(PopupBase& screen) : screen_(screen), countdown_(&screen) {}
  void Watch();                              // without a clock
  void Watch(const Link<ZWTMPro>& left);

 private:
  void Show(const Link<ZWTMPro>& left);
  void Follow(int seasonCount);
  PopupBase& screen_;
  Countdown countdown_;
  int seasonCount_ = 0;
  bool changed_ = false;
};
