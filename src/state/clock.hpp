#pragma once
// The current time in the three views that time-limited things are judged by.
#include "client.hpp"

namespace ZKUserInfo {

DateTime GetTime(Define::TimeType type);  // UTC and Local are the device's clock, ServerUTC the server's
void SetCurrentTime(DateTime server);     // what the server's clock says now
std::string GetTimeToString();            // 12/31/2024 23:59:59, the device's UTC

}  // namespace ZKUserInfo
