#pragma once
// Sets of equipment that the player has saved.
#include "client.hpp"

namespace ZKUserInfo {

Ref<EquipPresetData> GetEquipPreset(int presetID);
bool IsSavedEquipPreset(int presetID);

}  // namespace ZKUserInfo
