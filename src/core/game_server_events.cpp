/*
 * Writes an announcement's name to the debug log when it has subscribers.
 */
#include "core/game_server_events.hpp"

void LogAnnouncement(const char* event, bool heard) { if (heard) LogDebug("{}", event); }
