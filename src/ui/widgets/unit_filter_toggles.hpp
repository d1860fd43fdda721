/*
 * Sorts unit toggles into groups and packs their state into one integer, from which Restore can
 * set them again. Each group has its own stretch of bits: damage from bit 0, classes from 8,
 * regions from 16. A group that narrows nothing writes its whole mask, so all on and all off give
 * the same number.
 */
#pragma once
// Toggles that narrow a list by what units are. They are a part of a component's class: UnitFilterToggles filter{this};
#include "ui/widgets/toggle_filter.hpp"

// By region and class
class UnitKindToggles {
 public:
  explicit UnitKindToggles(Component* owner) : owner_(owner) {}

 protected:
  // Stands before the links because members are initialised in the order of declaration, and each
  // link takes owner_.
  Component* owner_;

 public:
  Link<Toggle> regionAllBtn{owner_, "regionAllBtn"}, regionRegularBtn{owner_, "regionRegularBtn"},
      regionFamilyBtn{owner_, "regionFamilyBtn"}, regionVORNBtn{owner_, "regionVORNBtn"},
      regionFreedomBtn{owner_, "regionFreedomBtn"};
  Link<Toggle> classAllBtn{owner_, "classAllBtn"}, classRevavovezBtn{owner_, "classRevavovezBtn"},
      classSpearBearerBtn{owner_, "classSpearBearerBtn"}, classLightBearerBtn{owner_, "classLightBearerBtn"},
      classScoutBtn{owner_, "classScoutBtn"}, classWaveControllerBtn{owner_, "classWaveControllerBtn"};

  ToggleFilter regions{regionAllBtn,
                       {{&regionRegularBtn, 1}, {&regionFamilyBtn, 2}, {&regionVORNBtn, 3}, {&regionFreedomBtn, 4}}};
  ToggleFilter classes{classAllBtn,
                       {{&classRevavovezBtn, 0},
                        {&classSpearBearerBtn, 1},
                        {&classLightBearerBtn, 2},
                        {&classScoutBtn, 3},
                        {&classWaveControllerBtn, 4}}};
};

// By the kind of damage, too:
//
//   filter.Wire([this] { list->SetItemList(CharacterFilter2::GetFilteringList(filter.Bits(), units)); });
class UnitFilterToggles : public UnitKindToggles {
 public:
  using UnitKindToggles::UnitKindToggles;
  Link<Toggle> damageAllBtn{owner_, "damageAllBtn"}, damagePhysicalBtn{owner_, "damagePhysicalBtn"},
      damageMagicalBtn{owner_, "damageMagicalBtn"};

  void Wire(std::function<void()> changed) { for (auto& group : Groups()) group.toggles->Wire(owner_, changed); }
  // The value of CharacterFilter2
  int Bits() {
    // With physical damage, no class and the family region on, this gives 1 + (0b11111 << 8) + (1
    // << 18) = 1 + 7936 + 262144 = 270081.
    int bits = 0;
    for (auto& [toggles, firstBit, everything] : Groups()) {
      if (toggles->NarrowsNothing()) bits |= everything << firstBit;
      else for (auto& value : toggles->Values()) bits |= int((*value).isOn.Get()) << (firstBit + value.value);
    }
    return bits;
  }
  void Restore(int bits) {
    // A group that was saved with no toggle on comes back with all of them on, which narrows just
    // as little.
    for (auto& [toggles, firstBit, everything] : Groups())
      toggles->Choose([&](int value) { return bits >> (firstBit + value) & 1; });
  }

 private:
  struct Group {
    ToggleFilter* toggles;
    int firstBit, everything;                                // also the bits that have no toggle
  };
  // Region values start at 1, so bit 16 has no toggle and is set only while the regions narrow
  // nothing.
  std::array<Group, 3> Groups() { return {{{&damages_, 0, 0b11}, {&classes, 8, 0b11111}, {&regions, 16, 0b11111}}}; }
  ToggleFilter damages_{damageAllBtn, {{&damagePhysicalBtn, 0}, {&damageMagicalBtn, 1}}};
};
