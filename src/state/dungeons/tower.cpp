#include "state/dungeons/tower.hpp"

#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

namespace ZKUserInfo {

bool HasRicePotAccelerator() { return GetResourceValue(RicePotAccelerator) >= 1; }
bool CanAccelerateRicePot() {
  return HasRicePotAccelerator() && GetResourceValue(RicePotTicket) >= DataManager::GetConstValue(Defines::ConstDefType::TowerAcceleratorTicket);
}
Ref<RicePotPlayData> RicePotRecord() { return my.ricePotPlayData ? my.ricePotPlayData : New<RicePotPlayData>(); }
bool IsNewRicePotFloor() { return RicePotRecord()->lastFloorID > RicePotRecord()->completeFloorID; }

}  // namespace ZKUserInfo
