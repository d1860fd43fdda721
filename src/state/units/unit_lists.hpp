#pragma once
// The player's units in the orders that screens show them in. Equal ones keep the order of my.Units.
#include "client.hpp"

namespace ZKUserInfo {

using Units = List<Ref<UnitData>>;

Units GetUnitListData();                 // without the protagonists, the rarest first
Units GetUnitRarityOrderByDescending();  // the protagonists first, then the rarest
Units GetUnitsWithUnowned();             // and after them, unless an option leaves them out, all that can be had
Units GetLegendUnits();                  // of these, those of legend rarity and above
Units GetRarityUnits(int rarity);
Units GetZubListData();  // the protagonists; those not owned come last, as empty records
Units GetUnitDatasByUnitInfoScript(const List<Ref<UnitInfoScript>>& rows);  // unowned ones with account -1

}  // namespace ZKUserInfo
