/*
 * Looks up the player's units and skills by id in `my`; a null result means that the player has
 * none with that id.
 */
#include "state/units/units.hpp"

#include "model/lists.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_stats.hpp"
#include "state/user_info.hpp"

using Defines::ItemRarity;

namespace ZKUserInfo {

Ref<UnitData> GetUnitInfo(int unitID) { return Find(my.Units, &UnitData::UnitID, unitID); }
bool CheckOwnUnit(int unitID) { return Has(my.Units, &UnitData::UnitID, unitID); }
bool HasSecondPicture(int unitID) {
  // The unit must be known first, as its ignition weapon is read from it.
  auto unit = GetUnitInfo(unitID);
  return unit && DataManager::GetUnitRarity(unitID) >= ItemRarity::Legend &&
         DataManager::GetRarity(GetItemInfo(unit->ignitionWeapon)) >= ItemRarity::Legend;
}
Ref<SkillData> GetSkillDataInfo(int skillID) { return Find(my.SkillDatas, &SkillData::skillID, skillID); }

}  // namespace ZKUserInfo
