#pragma once
// Tells when the machine's memory runs short, so that what can be loaded again is let go.
#include <string_view>

#include "engine/event.hpp"

namespace engine::Memory {

inline Event<> low;                        // once for each time that it runs short
void Watch();                              // from now on, every few seconds

// From the system's report: less than a twentieth is left, or, once that was so, less than a tenth.
bool IsShort(std::string_view report, bool before);

}  // namespace engine::Memory
