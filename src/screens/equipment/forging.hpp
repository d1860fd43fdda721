#pragma once
// What the screens that forge have in common.
#include "model/popups/equipment.hpp"

std::vector<int> KeptLines(const PBAutoForge& run);          // of the stats that it must not change
// A stat of the highest grade that isn't kept would be gone. Then the player is asked first.
Task<bool> MayForge(Ref<ItemData> item, std::vector<int> kept);
