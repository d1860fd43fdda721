#pragma once
#include "ui/text/zw_tmpro.hpp"

// How long an event still lasts, in days, hours and minutes.
void ShowTimeLeft(ZWTMPro& text, TimeSpan left);

// For how many hours a reward pays at once.
void ShowHours(ZWTMPro& text, int hours);
