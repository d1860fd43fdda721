/*
 * Copies chosen fields between the player's records and plain value structs, both ways. Each
 * mirror names its record type as Model and has one generic Copy, so the same assignments serve
 * Mirrored, which fills a mirror from a record, and Unmirrored, which fills a new record from a
 * mirror. A new field must be declared in the mirror and assigned in Copy; if the assignment is
 * forgotten, the code still compiles and the field keeps its default. The list versions call the
 * single ones and keep order and length.
 */
#pragma once
// Slim copies of the player's records, with what a fight needs of them: they can be handed on without the rest.
//
//   auto worn = Mirrored<ItemDataMirror>(side.equipItems);
//   List<Ref<ItemData>> items = Unmirrored(worn);        // what was left out has its defaults
#include <vector>

#include "client.hpp"

struct AccountStatDataMirror {
  using Model = AccountStatData;
  Defines::AccountStatType accountStatType{};
  std::int32_t groupType = 0;
  Defines::EStatType statType{};
  std::int64_t totalVal = 0;
  // Relies on equal member names in mirror and model; renaming one in the model alone breaks
  // compilation where Copy is used.
  static void Copy(auto& to, const auto& from) {  // in both directions
    to.accountStatType = from.accountStatType;
    to.groupType = from.groupType;
    to.statType = from.statType;
    to.totalVal = from.totalVal;
  }
};
struct EquipmentForgeMirror {
  using Model = EquipmentForgeData;
  std::int64_t equipItemUID = 0;
  Defines::EStatType statType1{};
  std::int64_t statValue1 = 0;
  Defines::EStatType statType2{};
  std::int64_t statValue2 = 0;
  Defines::EStatType statType3{};
  std::int64_t statValue3 = 0;
  static void Copy(auto& to, const auto& from) {
    to.equipItemUID = from.equipItemUID;
    to.statType1 = from.statType1;
    to.statValue1 = from.statValue1;
    to.statType2 = from.statType2;
    to.statValue2 = from.statValue2;
    to.statType3 = from.statType3;
    to.statValue3 = from.statValue3;
  }
};
struct ZubEquipSkillMirror {
  using Model = ZubEquipSkill;
  std::int32_t unitID = 0, passiveID1 = 0, passiveID2 = 0, skillID1 = 0, skillID2 = 0, skillID3 = 0, skillID4 = 0,
               skillID5 = 0;
  static void Copy(auto& to, const auto& from) {
    to.unitID = from.unitID;
    to.passiveID1 = from.passiveID1;
    to.passiveID2 = from.passiveID2;
    to.skillID1 = from.skillID1;
    to.skillID2 = from.skillID2;
    to.skillID3 = from.skillID3;
    to.skillID4 = from.skillID4;
    to.skillID5 = from.skillID5;
  }
};
struct SkillDataMirror {
  using Model = SkillData;
  std::int32_t skillID = 0, skillLevel = 0;
  static void Copy(auto& to, const auto& from) {
    to.skillID = from.skillID;
    to.skillLevel = from.skillLevel;
  }
};
struct ItemDataMirror {
  using Model = ItemData;
  std::int64_t ItemUID = 0, ItemType = 0;
  std::int32_t awake = 0, enhance = 0;
  static void Copy(auto& to, const auto& from) {
    to.ItemUID = from.ItemUID;
    to.ItemType = from.ItemType;
    to.awake = from.awake;
    to.enhance = from.enhance;
  }
};
struct PetJewelDataMirror {
  using Model = PetJewelData;
  std::int64_t jewelUid = 0;
  Defines::EUNIT_CLASS_TYPE limitUnitClass{};
  Defines::UnitRegionType limitRegion{};
  std::int32_t limitUnitID = 0;
  static void Copy(auto& to, const auto& from) {
    to.jewelUid = from.jewelUid;
    to.limitUnitClass = from.limitUnitClass;
    to.limitRegion = from.limitRegion;
    to.limitUnitID = from.limitUnitID;
  }
};
struct PetEquipJewelDataMirror {
  using Model = PetEquipJewelData;
  // A mirror made from an empty reference keeps this -1, since Mirrored then skips Copy.
  std::int32_t petID = -1;                   // of nobody
  std::int64_t heroSlot = 0, legendSlot = 0;
  static void Copy(auto& to, const auto& from) {
    to.petID = from.petID;
    to.heroSlot = from.heroSlot;
    to.legendSlot = from.legendSlot;
  }
};

template <class Mirror>
Mirror Mirrored(const Ref<typename Mirror::Model>& record) {
  Mirror mirror;
  if (record) Mirror::Copy(mirror, *record);
  return mirror;
}
template <class Mirror>
std::vector<Mirror> Mirrored(const List<Ref<typename Mirror::Model>>& records) {
  std::vector<Mirror> mirrors;
  // An empty reference still takes its place, so positions stay aligned: three records with the
  // second one null give three mirrors, the second with defaults only.
  for (auto& record : records) mirrors.push_back(Mirrored<Mirror>(record));
  return mirrors;
}

template <class Mirror>
Ref<typename Mirror::Model> Unmirrored(const Mirror& mirror) {
  // The result is a separate record, so changes to it don't reach the one that was mirrored.
  auto record = New<typename Mirror::Model>();
  Mirror::Copy(*record, mirror);
  return record;
}
template <class Mirror>
List<Ref<typename Mirror::Model>> Unmirrored(const std::vector<Mirror>& mirrors) {
  auto records = List<Ref<typename Mirror::Model>>::Empty();
  // Null doesn't survive the round trip: an entry that was null comes back as a record holding the
  // mirror's defaults.
  for (auto& mirror : mirrors) records.push_back(Unmirrored(mirror));
  return records;
}
