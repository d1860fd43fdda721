#pragma once
#include "client.hpp"

// Whether the event window marks this event: something can be collected or done in it now.
bool HasEventBadge(const UserTimeEvent& event);
