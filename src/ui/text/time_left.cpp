/*
 * Sets the text number before the values, since SetText fills the text of the present number;
 * negative time counts as zero.
 */
#include "ui/text/time_left.hpp"

void ShowTimeLeft(ZWTMPro& text, TimeSpan left) {
  constexpr int DaysHoursMinutes = 21370;
  left = std::max(left, TimeSpan());
  text.SetStringID(DaysHoursMinutes);
  text.SetText(left.Days(), left.Hours(), left.Minutes());
}

void ShowHours(ZWTMPro& text, int hours) {
  constexpr int OneHour = 51776, SeveralHours = 51775;
  text.SetStringID(hours == 1 ? OneHour : SeveralHours);
  text.SetText(hours);
}
