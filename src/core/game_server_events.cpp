#include "core/game_server_events.hpp"

void LogAnnouncement(const char* event, bool heard) { LogDebug("{}{}", event, heard ? "" : ", which nobody hears"); }
