/*
 * Finds a saved equipment preset by its id in the player's own data; an absent result means none
 * is saved.
 */
#include "state/equipment/presets.hpp"

#include "model/lists.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

Ref<EquipPresetData> GetEquipPreset(int presetID) {
  return Find(my.equipPresetData, &EquipPresetData::presetID, presetID);
}
bool IsSavedEquipPreset(int presetID) { return bool(GetEquipPreset(presetID)); }

}  // namespace ZKUserInfo
