#pragma once
// The random stats of forged equipment and of artifacts, as screens show them: not the weighted rows but one line for
// each slot and stat, with the range of all its values. The load makes these lists once.
#include "client.hpp"

namespace DataManager {

// Steps of the load
void SetForgeRandStatOrderList();
void SetArtifactRandStatOrderList();

}  // namespace DataManager
