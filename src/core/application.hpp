#pragma once
// Makes the managers, in the order in which they may rely on each other, and clears them for a scene change.
#include "core/managers.hpp"

namespace Managers {
void Clear();
}
