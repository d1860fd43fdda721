#pragma once
#include "model/popups/summon.hpp"

// Shows what was drawn, in place of the results of the draw before. If its cards can't be shown, a plain list tells as
// much: the player always sees what he got.
Task<> ShowSummonResults(Ref<PBGachaResult> results);
