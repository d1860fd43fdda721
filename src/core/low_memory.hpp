#pragma once
// While the machine is short of memory, assets that nobody uses go at once, and from then on sooner.
#include "core/managers.hpp"

namespace LowMemory {
void Watch(Component& owner);                    // as long as it lives
bool IsShort(const std::string& memory);         // what /proc/meminfo tells: less than a twentieth is left
void LetGo();
}  // namespace LowMemory
