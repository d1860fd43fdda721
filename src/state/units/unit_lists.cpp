/*
 * Builds lists of units for display by filtering and sorting my.Units. Smaller keys come first, so
 * rarity is negated to bring the rarest to the front. Where a list also wants units that the
 * player doesn't own, dummy records stand in for them.
 */
#include "state/units/unit_lists.hpp"

#include "core/option.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/server_events.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

namespace ZKUserInfo {

static int Rarity(const UnitData& unit) {  // 0 for a unit that the catalogue lacks
  return DataManager::GetItemRarity(ExtendedHelper::GetUnitItemTypeNum(unit));
}
static bool IsZub(const UnitData& unit) { return DataManager::IsZub(unit.UnitID); }
static Units RarestFirst(const Units& units) {
  return SortedByKey(units, [](auto& unit) { return -Rarity(unit); });
}

Units GetUnitListData() { return RarestFirst(FindAll(my.Units, std::not_fn(IsZub))); }
Units GetUnitRarityOrderByDescending() {
  // As false sorts before true, protagonists lead whatever their rarity: the key (false, -3) comes
  // before (true, -5).
  return SortedByKey(my.Units, [](auto& unit) { return std::pair(!IsZub(unit), -Rarity(unit)); });
}
Units GetUnitsWithUnowned() {
  auto units = GetUnitRarityOrderByDescending();
  // Any value but 0 leaves the unowned units out, whatever the option's name suggests.
  if (Managers::Option().GetGamePlayOption(Defines::GamePlayOption::InGame, int(Defines::InGame::ShowUnownedUnits)) !=
      0)
    return units;
  auto locked = GetUnitLockList();
  auto others = GetUnitDatasByUnitInfoScript(Tables().UnitInfo.All([&](auto& row) {
    return row.onList == 1 && !CheckOwnUnit(row.unitID) && !std::ranges::count(locked, row.unitID);
  }));
  // These are sorted apart from the owned units, so even an unowned protagonist follows all owned
  // ones.
  for (auto& unit : SortedByKey(others, [](auto& unit) { return std::pair(!IsZub(unit), -Rarity(unit)); }))
    units.push_back(unit);
  return units;
}
Units GetLegendUnits() {
  return FindAll(GetUnitRarityOrderByDescending(),
                 [](auto& unit) { return Rarity(unit) >= int(Defines::ItemRarity::Legend); });
}
Units GetRarityUnits(int rarity) {
  return FindAll(my.Units, [=](auto& unit) { return Rarity(unit) == rarity; });
}
Units GetZubListData() {
  auto zubs = RarestFirst(FindAll(my.Units, IsZub));
  for (int id : DataManager::GetZubList())
    if (!CheckOwnUnit(id)) zubs.push_back(DataManager::GetDummyUnitData(id));
  return zubs;
}
Units GetUnitDatasByUnitInfoScript(const List<Ref<UnitInfoScript>>& rows) {
  // One unit comes out per row, in the order of the rows, so positions in both lists match.
  auto units = Units::Empty();
  for (auto& row : rows) {
    auto own = GetUnitInfo(row->unitID);
    units.push_back(own ? own : DataManager::GetDummyUnitData(row->unitID));
  }
  return units;
}

}  // namespace ZKUserInfo
