// What units wear: putting on, taking off, presets.
#include "gear.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/equipment/ignition.hpp"
#include "state/units/unit_catalogue.hpp"

namespace sample {

// Walks the ignition weapon table for rows that name one unit and equips each such unit the player
// has, as long as its ignition slot is empty. The result lists only weapons gained in this call;
// one that was already held is put on but not returned.
List<Ref<ItemData>> GiveOwnWeapon(Visit& my) {
  auto given = List<Ref<ItemData>>::Empty();
  for (auto& row : Tables().IgnitionWeaponInfo) {
    auto unit = row->targetType == EquipLimitTargetType::UnitID && DataManager::IsZub(row->targetID)
                    ? my.Unit(row->targetID)
                    : nullptr;
    if (!unit || unit->ignitionWeapon) continue;
    // Looking among the held items first keeps the player from gaining a second copy. A later run
    // skips the unit, since ignitionWeapon is then set.
    auto held = Find(my->items, &ItemData::ItemType, row->itemType);
    if (!held) given.push_back(held = my.Gain(row->itemType));
    unit->ignitionWeapon = held->ItemUID;
    my.Tell(unit);
  }
  return given;
}

namespace {

AT(RichStart) { GiveOwnWeapon(my); }

using ExtendedHelper::GetEquipItemUID;

// Artifacts depend on the unit alone, ignition weapons on the unit's row and the item type. Any
// other slot passes, even when the unit has no row in UnitInfo.
bool MayWear(const UnitData& unit, const ItemData& item) {
  auto slot = GetItemEquipType(item);
  if (slot == ItemEquipType::Artifact) return ZKUserInfo::CheckArtifactUnlock(unit);
  auto row = Tables().UnitInfo.Find(&UnitInfoScript::unitID, unit.UnitID);
  return slot != ItemEquipType::IgnitionWeapon || (row && DataManager::MayWearIgnitionWeapon(*row, item.ItemType));
}

// An artifact has one wearer; anything else is worn by as many as like.
void PutOn(Visit& my, const Ref<UnitData>& unit, ItemEquipType slot, std::int64_t uid) {
  // A uid of 0 means taking off, so there is no item to check and only the releasing below takes
  // effect.
  if (uid) {
    auto item = Need(my.Item(uid), E_Equip_NoneItem);
    Need(GetItemEquipType(item) == slot, E_Equip_NotEquipSlot);
    Need(MayWear(*unit, *item), slot == ItemEquipType::Artifact ? E_Equip_RelicUnitRarity : E_Equip_IgnitionWeaponUnit);
  }
  if (slot == ItemEquipType::Artifact) {
    // The old artifact is found through unit->artifact, so this must run before SetUnitEquipItem
    // overwrites that field at the end.
    if (auto old = Find(my->artifactDatas, &ArtifactData::itemUID, unit->artifact)) old->equipUnitID = 0, my.Tell(old);
    if (auto artifact = uid ? my.Record(&ArtifactData::itemUID, uid) : nullptr) {
      // Unit and artifact point at each other. The former wearer has to let go before equipUnitID
      // names the new one, or two units would claim the same artifact.
      if (auto former = my.Unit(artifact->equipUnitID); former && former != unit) former->artifact = 0, my.Tell(former);
      artifact->equipUnitID = unit->UnitID;
      my.Tell(artifact);
    }
  }
  ExtendedHelper::SetUnitEquipItem(*unit, slot, uid);
}

ANSWER(UnitItemMount) {
  say.unitData = Need(my.Unit(ask.unitID), E_Equip_NoneUnit);
  Need(ask.equipSlot >= ItemEquipType::Weapon && ask.equipSlot < ItemEquipType::Max, E_Equip_NotEquipSlot);
  PutOn(my, say.unitData, ask.equipSlot, ask.itemUID);
}

// Artifact and IgnitionWeapon are left out, so mounting a whole set or a preset leaves those two
// slots as they are.
constexpr ItemEquipType plainSlots[] = {ItemEquipType::Weapon, ItemEquipType::Helmet, ItemEquipType::Armor,
                                        ItemEquipType::Gloves, ItemEquipType::Boots,  ItemEquipType::Necklace,
                                        ItemEquipType::Ring,   ItemEquipType::Earring};
ANSWER(UnitItemMounts) {
  // The unit in the request only supplies item numbers. Changes go to the player's own unit, found
  // by its UnitID.
  auto unit = Need(my.Unit(Need(ask.unitData)->UnitID), E_Equip_NoneUnit);
  // Every slot is checked before the first one is set, so a bad item in the last slot cannot leave
  // the unit half changed. A uid of 0 passes and empties its slot.
  for (auto slot : plainSlots) {
    auto uid = GetEquipItemUID(*ask.unitData, slot);
    Need(!uid || (my.Item(uid) && GetItemEquipType(my.Item(uid)) == slot), E_Equip_NoneItem);
  }
  for (auto slot : plainSlots) ExtendedHelper::SetUnitEquipItem(*unit, slot, GetEquipItemUID(*ask.unitData, slot));
  say.unitData = unit;
}

// Units that may not wear the item are passed over without an error; the ones that changed are
// appended to the list of the answer.
void PutOnAll(Visit& my, const List<Ref<UnitData>>& units, std::int64_t uid, List<Ref<UnitData>>& changed) {
  auto item = Gear(my, uid, E_Equip_NoneItem);
  for (auto& unit : units)
    if (MayWear(*unit, *item)) {
      ExtendedHelper::SetUnitEquipItem(*unit, GetItemEquipType(item), uid);
      changed.push_back(unit);
      my.Tell(unit);
    }
}
ANSWER(EquipMountAll) { PutOnAll(my, my->units, ask.itemUID, say.unitDatas); }
ANSWER(EquipMountTargetUnit) {
  PutOnAll(my, FindAll(my->units, [&](auto& unit) { return std::ranges::count(ask.UnitIDs, unit.UnitID) > 0; }),
           ask.itemUID, say.unitDatas);
}
ANSWER(EquipReleaseAll) {
  auto slot = GetItemEquipType(Gear(my, ask.equipUID, E_Equip_NoneItem));
  for (auto& unit : my->units)
    if (GetEquipItemUID(*unit, slot) == ask.equipUID) {
      // Going through PutOn with 0 also clears equipUnitID of an artifact, which setting the
      // unit's slot alone would not do.
      PutOn(my, unit, slot, 0);
      say.unitDatas.push_back(unit);
      my.Tell(unit);
    }
}

// int(slot) picks the field, so the order here has to follow the numbers of ItemEquipType.
constexpr Numbered presetFields{&EquipPresetData::weapon, &EquipPresetData::helmet, &EquipPresetData::armor,
                                &EquipPresetData::gloves, &EquipPresetData::boots,  &EquipPresetData::necklace,
                                &EquipPresetData::ring,   &EquipPresetData::earring};
ANSWER(SetEquipPresetData) {
  Need(ask.presetID >= 1 && ask.presetID <= GetConstValue(ConstDefType::MaxEquipPresetCount),
       E_SetEquipPresetData_InvalidPresetID);
  // A negative unitID only renames a preset, which must exist by then. Otherwise the unit's
  // present gear is stored and the name stays untouched.
  if (ask.unitID < 0) {
    auto preset =
        Need(Find(my->equipPresetData, &EquipPresetData::presetID, ask.presetID), E_SetEquipPresetData_NoneItemData);
    preset->presetName = ask.presetName;
    return my.Tell(preset);
  }
  auto unit = Need(my.Unit(ask.unitID), E_Equip_NoneUnit);
  auto preset = my.Record(&EquipPresetData::presetID, ask.presetID);
  for (auto slot : plainSlots) *presetFields.Find(*preset, int(slot)) = GetEquipItemUID(*unit, slot);
  my.Tell(preset);
}
ANSWER(UnitItemEquipPresetMount) {
  say.unitData = Need(my.Unit(ask.unitID), E_Equip_NoneUnit);
  auto preset = Need(Find(my->equipPresetData, &EquipPresetData::presetID, ask.presetID));
  for (auto slot : plainSlots) {
    auto uid = presetFields.Get(*preset, int(slot));
    // An item may have been taken apart since the preset was saved. Its slot is then emptied
    // instead of pointing at an item that is gone.
    ExtendedHelper::SetUnitEquipItem(*say.unitData, slot, my.Item(uid) ? uid : 0);
  }
}

ANSWER(SetLockItemData) {
  say.itemData = Need(my.Item(ask.itemUID), E_SetLockItemData_NoneItemData);
  // This toggles: the same request sent twice ends where it began.
  say.itemData->lockItem = !say.itemData->lockItem;
}
ANSWER(SelectEquipUnitStat) {
  say.equipData = Gear(my, ask.itemUID, E_Equip_NoneItem);
  Need(Tables().EquipSubStat.Find(&EquipSubStatScript::equipID, say.equipData->ItemType,
                                  [](auto& row) { return row.unitOnly; }));
  // The choice is made once per item; a record that is already there makes a second one fail.
  Need(my.Unit(ask.selectedUnitID) && !Has(my->equipmentUnitStats, &EquipmentUnitStat::equipItemUID, ask.itemUID));
  auto stat = my.Record(&EquipmentUnitStat::equipItemUID, ask.itemUID);
  stat->unitID = ask.selectedUnitID;
  my.Tell(stat);
}

}  // namespace
}  // namespace sample
