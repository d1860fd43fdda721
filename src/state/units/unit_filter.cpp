/*
 * Keeps the shared filter value and applies it to unit lists.
 */
#include "state/units/unit_filter.hpp"

#include "model/lists.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"

void CharacterFilter2::Subscribe(std::function<void()> handler, Component* owner) {
  // This has to be asked before subscribing: afterwards there is a subscriber, and the old filter
  // would stay.
  if (!OnCharecterFilterChange.HasSubscribers()) filterValue = 0;
  OnCharecterFilterChange.Subscribe(owner, std::move(handler));
}

CharacterFilter2::Units CharacterFilter2::GetFilteringList(int filter, const Units& units) {
  if (filter == 0) return units.Present() ? units : Units::Empty();
  return FindAll(units, [&](auto& unit) {
    // A unit without a catalogue row fails every filter but 0.
    auto row = DataManager::GetUnitInfo(unit.UnitID);
    return row && IsSettingFilterValue(filter, row->DamageType) && IsSettingFilterValue(filter, row->classType) &&
           IsSettingFilterValue(filter, DataManagerExtension::GetUnitRegion(*row));
  });
}
