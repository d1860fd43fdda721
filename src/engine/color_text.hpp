#pragma once
// Colours as texts write them: #RGB, #RGBA, #RRGGBB, #RRGGBBAA, or one of some twenty names.
#include <optional>
#include <string_view>

#include "engine/math.hpp"

namespace engine {

std::optional<Color> ReadColor(std::string_view text);

}  // namespace engine
