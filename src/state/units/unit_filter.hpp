#pragma once
// The one unit filter that all unit lists share.
//
// Its value is a set of bits: damage types from bit 0, classes from bit 8, regions from bit 16. A unit
// passes when its bit is set in all three groups; 0 lets everything pass.
#include "client.hpp"

struct CharacterFilter2 : engine::Shared {
  using Units = List<Ref<UnitData>>;

  int filterValue = 0;
  Event<> OnCharecterFilterChange;

  // A list that is the first to listen starts without a filter.
  void Subscribe(std::function<void()> handler, Component* owner);
  void OnNext() { OnCharecterFilterChange.Fire(); }

  Units GetFilteredList(const Units& units) const { return GetFilteringList(filterValue, units); }
  static Units GetFilteringList(int filter, const Units& units);  // the very list when there is no filter

  static bool IsSettingFilterValue(int filter, Defines::DamageType type) { return Bit(filter, 0, int(type)); }
  static bool IsSettingFilterValue(int filter, Defines::EUNIT_CLASS_TYPE type) { return Bit(filter, 8, int(type)); }
  static bool IsSettingFilterValue(int filter, Defines::UnitRegionType region) { return Bit(filter, 16, int(region)); }

 private:
  static bool Bit(int filter, int first, int value) { return value >= 0 && value < 8 && filter >> (first + value) & 1; }
};
