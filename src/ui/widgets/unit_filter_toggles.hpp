#pragma once
// The toggles that narrow a list of units by region, class and kind of damage. They are a part of a popup's class:
//
//   UnitFilterToggles filter{this};
//   filter.Wire([this] { list->SetItemList(CharacterFilter2::GetFilteringList(filter.Bits(), units)); });
#include "ui/widgets/toggle_filter.hpp"

class UnitFilterToggles {
 public:
  explicit UnitFilterToggles(Component* owner) : owner_(owner) {}

 private:
  Component* owner_;

 public:
  Link<Toggle> regionAllBtn{owner_, "regionAllBtn"}, regionRegularBtn{owner_, "regionRegularBtn"},
      regionFamilyBtn{owner_, "regionFamilyBtn"}, regionVORNBtn{owner_, "regionVORNBtn"},
      regionFreedomBtn{owner_, "regionFreedomBtn"};
  Link<Toggle> classAllBtn{owner_, "classAllBtn"}, classRevavovezBtn{owner_, "classRevavovezBtn"},
      classSpearBearerBtn{owner_, "classSpearBearerBtn"}, classLightBearerBtn{owner_, "classLightBearerBtn"},
      classScoutBtn{owner_, "classScoutBtn"}, classWaveControllerBtn{owner_, "classWaveControllerBtn"};
  Link<Toggle> damageAllBtn{owner_, "damageAllBtn"}, damagePhysicalBtn{owner_, "damagePhysicalBtn"},
      damageMagicalBtn{owner_, "damageMagicalBtn"};

  ToggleFilter regions{regionAllBtn,
                       {{&regionRegularBtn, 1}, {&regionFamilyBtn, 2}, {&regionVORNBtn, 3}, {&regionFreedomBtn, 4}}};

  void Wire(std::function<void()> changed) { for (auto& group : Groups()) group.toggles->Wire(owner_, changed); }
  // The value of CharacterFilter2
  int Bits() {
    int bits = 0;
    for (auto& [toggles, firstBit, everything] : Groups()) {
      if (toggles->NarrowsNothing()) bits |= everything << firstBit;
      else for (auto& value : toggles->Values()) bits |= int((*value).isOn.Get()) << (firstBit + value.value);
    }
    return bits;
  }
  void Restore(int bits) {
    for (auto& [toggles, firstBit, everything] : Groups())
      toggles->Choose([&](int value) { return bits >> (firstBit + value) & 1; });
  }

 private:
  struct Group {
    ToggleFilter* toggles;
    int firstBit, everything;                                // also the bits that have no toggle
  };
  std::array<Group, 3> Groups() { return {{{&damages_, 0, 0b11}, {&classes_, 8, 0b11111}, {&regions, 16, 0b11111}}}; }
  ToggleFilter classes_{classAllBtn,
                        {{&classRevavovezBtn, 0},
                         {&classSpearBearerBtn, 1},
                         {&classLightBearerBtn, 2},
                         {&classScoutBtn, 3},
                         {&classWaveControllerBtn, 4}}};
  ToggleFilter damages_{damageAllBtn, {{&damagePhysicalBtn, 0}, {&damageMagicalBtn, 1}}};
};
