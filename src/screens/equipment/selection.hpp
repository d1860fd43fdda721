#pragma once
// What the panels of the equipment screen share: one thing, one unit, a tab of the bag, and what is being done.
#include "core/managers.hpp"
#include "engine/event.hpp"
#include "state/equipment/bag.hpp"

// Most popups that begin here are about one thing.
template <class Arg>
void OpenFor(Define::EPOPUP_TYPE popup, const Ref<ItemData>& item) {
  auto arg = New<Arg>();
  arg->itemData = item;
  Managers::Popup().ShowPopupBox(popup, arg);
}

struct EquipSelection {
  Value<EquipMode> state;
  Value<EquipTab> filter = EquipTab::EQUIP;
  Value<Ref<ItemData>> currentItem;
  Value<Ref<UnitData>> currentUnit;

  bool growing = false;          // its result isn't seen yet: all stays as it is
  Event<> Changed;               // the server has changed the thing or the bag: read both again
  void Refresh();                // both from the player's state; watchers hear of it in any case
};
