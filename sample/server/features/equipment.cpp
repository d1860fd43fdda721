// What units wear: putting on, enhancing, awakening, forging, taking apart.
#include "../answer.hpp"
#include "account_stats.hpp"
#include "model/rules/items.hpp"
#include "odds.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/growth_costs.hpp"
#include "state/equipment/growth_needs.hpp"
#include "state/equipment/ignition.hpp"
#include "state/equipment/random_stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/account_stats.hpp"

namespace sample {
namespace {

using ExtendedHelper::GetItemEquipGroupType, ExtendedHelper::GetItemEquipType, ExtendedHelper::GetEquipItemUID;
using DataManager::GetItemRarityEnum;

bool IsWorn(Visit& my, std::int64_t uid) {
  for (auto& unit : my->units)
    for (auto worn : ExtendedHelper::equipFields<UnitData>)
      if ((*unit).*worn == uid) return true;
  return false;
}
Ref<ItemData> Gear(Visit& my, std::int64_t uid, Errors otherwise, ItemFunLock use = ItemFunLock::None) {
  auto item = Need(my.Item(uid), otherwise);
  Need(ExtendedHelper::IsEquipItem(item), otherwise);
  if (use != ItemFunLock::None) Need(!DataManager::IsItemFunLock(item, use), otherwise);
  return item;
}
Ref<ItemData> Spare(Visit& my, std::int64_t uid, Errors otherwise) {  // that may be used up
  auto item = Gear(my, uid, otherwise);
  Need(!item->lockItem && !IsWorn(my, uid), otherwise);
  return item;
}

// Wearing ---------------------------------------------------------------------------------------

bool MayWear(const UnitData& unit, const ItemData& item) {
  auto slot = GetItemEquipType(item);
  if (slot == ItemEquipType::Artifact) return unit.revolution > 0 || GetItemRarityEnum(ExtendedHelper::GetUnitItemTypeNum(unit)) > ItemRarity::Legend;
  auto row = Tables().UnitInfo.Find(&UnitInfoScript::unitID, unit.UnitID);
  return slot != ItemEquipType::IgnitionWeapon || (row && DataManager::MayWearIgnitionWeapon(*row, item.ItemType));
}

// An artifact has one wearer; anything else is worn by as many as like.
void PutOn(Visit& my, const Ref<UnitData>& unit, ItemEquipType slot, std::int64_t uid) {
  if (uid) {
    auto item = Need(my.Item(uid), E_Equip_NoneItem);
    Need(GetItemEquipType(item) == slot, E_Equip_NotEquipSlot);
    Need(MayWear(*unit, *item), slot == ItemEquipType::Artifact ? E_Equip_RelicUnitRarity : E_Equip_IgnitionWeaponUnit);
  }
  if (slot == ItemEquipType::Artifact) {
    if (auto old = Find(my->artifactDatas, &ArtifactData::itemUID, unit->artifact)) old->equipUnitID = 0, my.Tell(old);
    if (auto artifact = uid ? my.Record(&ArtifactData::itemUID, uid) : nullptr) {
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

constexpr ItemEquipType plainSlots[] = {ItemEquipType::Weapon, ItemEquipType::Helmet,   ItemEquipType::Armor, ItemEquipType::Gloves,
                                        ItemEquipType::Boots,  ItemEquipType::Necklace, ItemEquipType::Ring,  ItemEquipType::Earring};
ANSWER(UnitItemMounts) {
  auto unit = Need(my.Unit(Need(ask.unitData)->UnitID), E_Equip_NoneUnit);
  for (auto slot : plainSlots) {
    auto uid = GetEquipItemUID(*ask.unitData, slot);
    Need(!uid || (my.Item(uid) && GetItemEquipType(my.Item(uid)) == slot), E_Equip_NoneItem);
  }
  for (auto slot : plainSlots) ExtendedHelper::SetUnitEquipItem(*unit, slot, GetEquipItemUID(*ask.unitData, slot));
  say.unitData = unit;
}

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
  PutOnAll(my, FindAll(my->units, [&](auto& unit) { return std::ranges::count(ask.UnitIDs, unit.UnitID) > 0; }), ask.itemUID, say.unitDatas);
}
ANSWER(EquipReleaseAll) {
  auto slot = GetItemEquipType(Gear(my, ask.equipUID, E_Equip_NoneItem));
  for (auto& unit : my->units)
    if (GetEquipItemUID(*unit, slot) == ask.equipUID) {
      PutOn(my, unit, slot, 0);
      say.unitDatas.push_back(unit);
      my.Tell(unit);
    }
}

constexpr Numbered presetFields{&EquipPresetData::weapon, &EquipPresetData::helmet,   &EquipPresetData::armor, &EquipPresetData::gloves,
                                &EquipPresetData::boots,  &EquipPresetData::necklace, &EquipPresetData::ring,  &EquipPresetData::earring};
ANSWER(SetEquipPresetData) {
  Need(ask.presetID >= 1 && ask.presetID <= GetConstValue(ConstDefType::MaxEquipPresetCount), E_SetEquipPresetData_InvalidPresetID);
  if (ask.unitID < 0) {
    auto preset = Need(Find(my->equipPresetData, &EquipPresetData::presetID, ask.presetID), E_SetEquipPresetData_NoneItemData);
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
    ExtendedHelper::SetUnitEquipItem(*say.unitData, slot, my.Item(uid) ? uid : 0);
  }
}

ANSWER(SetLockItemData) {
  say.itemData = Need(my.Item(ask.itemUID), E_SetLockItemData_NoneItemData);
  say.itemData->lockItem = !say.itemData->lockItem;
}
ANSWER(SelectEquipUnitStat) {
  say.equipData = Gear(my, ask.itemUID, E_Equip_NoneItem);
  Need(Tables().EquipSubStat.Find(&EquipSubStatScript::equipID, say.equipData->ItemType, [](auto& row) { return row.unitOnly; }));
  Need(my.Unit(ask.selectedUnitID) && !Has(my->equipmentUnitStats, &EquipmentUnitStat::equipItemUID, ask.itemUID));
  auto stat = my.Record(&EquipmentUnitStat::equipItemUID, ask.itemUID);
  stat->unitID = ask.selectedUnitID;
  my.Tell(stat);
}

// Enhancing -------------------------------------------------------------------------------------

// The rows from the present step up to the goal, none of them missing.
List<Ref<EquipEnhanceInfoScript>> StepsTo(const ItemData& item, int goal, Errors otherwise) {
  Need(goal > item.enhance && goal <= DataManager::GetEquipMaxEnhance(item), otherwise);
  auto steps = FindAll(DataManager::GetAllEnhanceScriptInfo(item), [&](auto& row) { return row.enhance >= item.enhance && row.enhance < goal; });
  Need(int(steps.size()) == goal - item.enhance, otherwise);
  return steps;
}

void CountEnhancing(Visit& my, const ItemData& item, EquipEnhanceState result) {
  auto group = GetItemEquipGroupType(item);
  auto rarity = int(GetItemRarityEnum(item.ItemType));
  bool success = result == EquipEnhanceState::Success;
  if (group == ItemEquipGroupType::Accessory) my.Count(CollectionType::EquipCollection, 10);
  else my.Count(CollectionType::EquipCollection, 1);
  if (result == EquipEnhanceState::Fail) my.Count(CollectionType::EquipCollection, 3);
  if (result == EquipEnhanceState::Decline) my.Count(CollectionType::EquipCollection, 4);
  my.Count(CollectionType::EquipCollection2, group == ItemEquipGroupType::IngnitionWeapon ? 1 : 3);
  if (!success) return;
  if (group == ItemEquipGroupType::IngnitionWeapon) my.Count(CollectionType::EquipCollection2, 5);
  my.Count(CollectionType::EquipRarityEnhanceSuccess, rarity);
  my.Count(CollectionType::EquipRarityEnhanceAchieved, rarity);
}

ANSWER(EquipEnhance) {
  auto item = Gear(my, ask.itemUID, E_EquipEnhance_GetItemDataUID, ItemFunLock::Enhance);
  auto row = *StepsTo(*item, item->enhance + 1, E_EquipEnhance_MaxEnhance).begin();
  my.Pay(DataManager::GetEnhanceCost(*row).All(), E_EquipEnhance_CheckMaterialCount);
  auto odds = row->successRatio1000000;
  if (row->material2Type) {                      // each failure makes the next try more likely
    auto record = my.Record(&EquipCellingEnhanceFailCount::itemUID, ask.itemUID);
    for (auto& rung : Tables().EquipEnhanceCellingRatio) if (rung->count <= record->failCount) odds = rung->ratio1000000;
  }
  say.success = Try<EquipEnhanceState>(my, odds, row->declineRatio1000000);
  item->enhance = Step(item->enhance, say.success);
  if (row->material2Type) {
    auto record = my.Record(&EquipCellingEnhanceFailCount::itemUID, ask.itemUID);
    record->failCount = say.success == EquipEnhanceState::Success ? 0 : record->failCount + 1;
    my.Tell(record);
  }
  if (say.success != EquipEnhanceState::Success) my.Gain(Tarnvel, row->failRewardCount);
  CountEnhancing(my, *item, say.success);
  say.resultItem = item;
  my.Tell(item);
}
ANSWER(AccessoryEnhance) {
  auto item = Gear(my, ask.targetItemUID, E_AccessoryEnhance_NoneAccessory, ItemFunLock::Enhance);
  auto steps = StepsTo(*item, ask.enhanceGoalLevel, E_AccessoryEnhance_MaxEnhance);
  StepCost all;
  for (auto& row : steps) {
    Need(row->successRatio1000000 >= 1'000'000, E_AccessoryEnhance_DontEnhance);
    all.Add(DataManager::GetEnhanceCost(*row));
  }
  my.Pay(all.All(), E_AccessoryEnhance_DontEnhance);
  item->enhance = ask.enhanceGoalLevel;
  for ([[maybe_unused]] auto& row : steps) CountEnhancing(my, *item, EquipEnhanceState::Success);
  say.resultAccessory = item;
  my.Tell(item);
}
ANSWER(EquipFixEnhance) {
  auto item = Gear(my, ask.targetItemUID, E_EquipFixEnhance_GetItemDataUID, ItemFunLock::Enhance);
  auto row = Need(Tables().EquipfixEnhanceInfo.Find(&EquipfixEnhanceInfoScript::materialItemType, ask.materialItemType, [&](auto& row) {
    return row.equipGroup == GetItemEquipGroupType(item) && row.rarity == GetItemRarityEnum(item->ItemType);
  }), E_EquipFixEnhance_GetEquipfixEnhanceInfoScript);
  Need(row->fixLevel > item->enhance, E_EquipFixEnhance_Enhance);
  my.Pay(ask.materialItemType, 1, E_EquipFixEnhance_CheckUsedCountItem);
  item->enhance = row->fixLevel;
  say.resultEquip = item;
  my.Tell(item);
}

// Awakening -------------------------------------------------------------------------------------

void CountAwakening(Visit& my, const ItemData& item, int steps) {
  my.Count(CollectionType::EquipCollection, 2, steps);
  my.Count(CollectionType::EquipCollection2, GetItemEquipGroupType(item) == ItemEquipGroupType::IngnitionWeapon ? 2 : 4, steps);
  my.Count(CollectionType::EquipRarityAwaken, int(GetItemRarityEnum(item.ItemType)), steps);
  my.Count(CollectionType::EquipRarityAwakenAchieved, int(GetItemRarityEnum(item.ItemType)), steps);
}

Ref<EquipAwakeInfoScript> AwakeRow(const ItemData& item, int awake) {
  return Tables().EquipAwakeInfo.Find(&EquipAwakeInfoScript::awake, awake, [&](auto& row) {
    return row.equipGroup == GetItemEquipGroupType(item) && row.rarity == GetItemRarityEnum(item.ItemType);
  });
}
ANSWER(EquipAwaken) {
  auto item = Gear(my, ask.itemUID, E_EquipAwaken_GetItemDataUID, ItemFunLock::Awake);
  auto tier = Need(DataManager::GetItemInfoScriptData(item->ItemType))->itemTier;
  Need(ask.awakeGoalLevel > item->awake, E_EquipAwaken_MaxAwaken);
  StepCost all;
  for (int awake = item->awake; awake < ask.awakeGoalLevel; ++awake) {
    auto row = Need(AwakeRow(*item, awake), E_EquipAwaken_MaxAwaken);
    Need(item->enhance >= row->enhanceCondition, E_EquipAwaken_EnhanceCondition);
    all.Add(DataManager::GetAwakenCost(*row, tier));
  }
  my.Pay(all.All(), E_EquipAwaken_MaterialCount);
  CountAwakening(my, *item, ask.awakeGoalLevel - item->awake);
  item->awake = ask.awakeGoalLevel;
  say.success = EquipAwakenState::Success;
  say.resultItem = item;
  my.Tell(item);
}
ANSWER(EquipFixAwaken) {
  auto item = Gear(my, ask.targetItemUID, E_EquipFixAwaken_GetItemDataUID, ItemFunLock::Awake);
  auto row = Need(Tables().EquipFixAwakenInfo.Find(&EquipFixAwakenInfoScript::materialItemType, ask.materialItemType, [&](auto& row) {
    return row.equipGroup == GetItemEquipGroupType(item) && row.rarity == GetItemRarityEnum(item->ItemType);
  }), E_EquipFixAwaken_GetEquipfixAwakenInfoScript);
  Need(row->fixAwakeLevel > item->awake, E_EquipFixAwaken_Awaken);
  Need(item->enhance >= Need(AwakeRow(*item, row->fixAwakeLevel - 1), E_EquipFixAwaken_GetEquipAwakeInfo)->enhanceCondition, E_EquipFixAwaken_EnhanceCondition);
  my.Pay(ask.materialItemType, 1, E_EquipFixAwaken_CheckUsedCountItem);
  item->awake = row->fixAwakeLevel;
  say.resultEquip = item;
  my.Tell(item);
}

// Ignition weapons grow by pieces of their own; a legend without any takes those for all.
ANSWER(EquipIgnitionWeaponAwaken) {
  auto item = Gear(my, ask.itemUID, E_EquipIgnitionWeaponAwaken_GetItemDataUID, ItemFunLock::Awake);
  auto row = Need(DataManager::GetIgnitionAwakeInfo(GetItemRarityEnum(item->ItemType), item->awake), E_EquipIgnitionWeaponAwaken_MaxAwaken);
  Need(item->enhance >= row->enhanceCondition, E_EquipIgnitionWeaponAwaken_EnhanceCondition);
  auto piece = Extension::ToID(ItemPieceType::IgnitionWeapon, ExtendedHelper::GetItemType3ID(item));
  if (!my.Held(piece) && row->useLegendIngnitionWeaponPiece && GetItemRarityEnum(item->ItemType) == ItemRarity::Legend &&
      !DataManager::IsCollaboIgnitionWeapon(item->ItemType))
    piece = Extension::ToID(ItemMaterialType::LegendIgnitionWeaponPiece);
  my.Pay({{piece, row->ingnitionMaterialCount}, {Tarnvel, row->tarnvelCount}, {Gold, row->gold}}, E_EquipIgnitionWeaponAwaken_MaterialCount);
  ++item->awake;
  CountAwakening(my, *item, 1);
  say.resultItem = item;
  my.Tell(item);
}

// Taking apart, and making one of several -------------------------------------------------------

ANSWER(EquipDecomposition) {
  Items items;
  for (auto uid : std::set<std::int64_t>(ask.decompositionItem.begin(), ask.decompositionItem.end())) {
    items.push_back(Spare(my, uid, E_EquipDecomposition_LockItem));
    Gear(my, uid, E_EquipDecomposition_ItemFunLock, ItemFunLock::Decomposion);
  }
  Need(!items.empty(), E_EquipDecomposition_NoneEquip);
  say.addFixResultItem = DataManager::GetDecompositionReturns(items);
  std::map<std::int64_t, std::int64_t> lucky;
  for (auto& item : items) {
    for (auto& row : Tables().EquipDecompRatioReward)
      if (row->equipGroup == GetItemEquipGroupType(item) && row->equipRarity == GetItemRarityEnum(item->ItemType) && my.Chance(row->ratio1000000))
        lucky[row->rewardType] += row->rewardCount;
    my.UseUp(item);
  }
  for (auto [itemType, count] : lucky) say.addRatioResultItem.push_back(ItemOf(itemType, count));
  my.Gain(say.addFixResultItem);
  my.Gain(say.addRatioResultItem);
  my.Count(CollectionType::EquipCollection, 8, std::int64_t(items.size()));
}

ANSWER(AccessoryFusion) {
  auto item = Gear(my, ask.targetItemUID, E_AccessoryFusion_NoneAccessory);
  Need(item->enhance >= DataManager::GetEquipMaxEnhance(*item), E_AccessoryFusion_MaterialEnhance);
  Need(int(GetItemRarityEnum(item->ItemType)) < GetConstValue(ConstDefType::AccRarityMax), E_AccessoryFusion_MaterialItemRarity);
  auto set = Need(DataManager::GetItemInfoScriptData(item->ItemType))->setID;
  auto price = Need(Tables().AccessoryFusionMaterial.Find(&AccessoryFusionMaterialScript::accessorySetID, set), E_AccessoryFusion_GetAccessoryFusionMaterialScript);
  auto result = Need(Tables().AccessoryFusionResult.Find(&AccessoryFusionResultScript::accessoryItemType, item->ItemType), E_AccessoryFusion_GetAccessoryFusionResultScript);
  my.Pay({{price->materialType, price->materialCount}, {price->materialType2, price->materialCount2}, {Gold, price->gold}}, E_AccessoryFusion_Cost);
  item->ItemType = result->resultAccessoryItemType;
  my.Count(CollectionType::EquipCollection, 9);
  say.resultAccessory = item;
  my.Tell(item);
}

// Pieces of four weapons of one rarity make another weapon. One that the player has comes as a piece of it.
AT(AfterAnswer) {                                // a collection of ignition weapons strengthens the account
  auto ignition = [](auto& item) { return GetItemEquipType(item) == ItemEquipType::IgnitionWeapon; };
  if (std::ranges::none_of(my.changes->changeItems, [&](auto& change) { return ignition(*change->data); })) return;
  auto stats = List<Ref<AccountStatData>>::Empty();
  AccountStats::GetIgnitionWeaponAccountStat(FindAll(my->items, ignition), stats);
  SetAccountStats(my, AccountStatType::IgnitionWeaponCollection, stats);
}
ANSWER(FusionIgnitionWeapon) {
  Need(!ask.material.empty() && ask.material.size() % 4 == 0 && std::int64_t(ask.material.size()) <= 4 * GetConstValue(ConstDefType::ignitionWeaponFusionMaxCount),
       E_FusionIgnitionWeapon_MaterialCount);
  auto weaponOf = [](ItemNumber piece) { return Extension::ToID(ItemEquipType::IgnitionWeapon, ExtendedHelper::GetItemType3ID(piece)); };
  auto rarity = GetItemRarityEnum(weaponOf(Need(ask.material[0])));
  Need(int(rarity) <= GetConstValue(ConstDefType::ignitionFusionMaterialMaxRarity), E_FusionIgnitionWeapon_Rarity);
  std::vector<Price> pieces;
  for (auto& piece : ask.material) {
    Need(ExtendedHelper::GetItemType(piece) == ItemType::Piece, E_FusionIgnitionWeapon_NotIgnitionWeaponPiece);
    Need(GetItemRarityEnum(weaponOf(piece)) == rarity, E_FusionIgnitionWeapon_Rarity);
    pieces.push_back({piece->ItemType, 1});
  }
  auto odds = Need(Tables().IgnitionFusionInfo.Find(&IgnitionFusionInfoScript::ignitionRarity, rarity), E_FusionIgnitionWeapon_GetIgnitionFusionInfoScript);
  Need(Tables().IgnitionFusionResult.Find(&IgnitionFusionResultScript::ignitionRarity, rarity), E_FusionIgnitionWeapon_GetIgnitionFusionResultScript);
  my.Pay(pieces, E_FusionIgnitionWeapon_MaterialCount);
  for (std::size_t i = 0; i < pieces.size(); i += 4) {
    auto result = New<FusionResult>();
    auto better = Tables().IgnitionFusionResult.All(&IgnitionFusionResultScript::ignitionRarity, int(rarity) + 1);
    result->success = !better.empty() && my.Chance(std::int64_t(odds->successRatio1000000));
    auto drawn = my.Draw(result->success ? better : Tables().IgnitionFusionResult.All(&IgnitionFusionResultScript::ignitionRarity, rarity), &IgnitionFusionResultScript::frequency);
    result->resultItem = my.Gain(drawn->ignitionWeaponID);
    say.result.push_back(result);
    my.Count(CollectionType::EquipCollection, 7);
    my.Count(CollectionType::IgnitionFusionCollection, int(rarity));
  }
}

// Forging ---------------------------------------------------------------------------------------

constexpr auto forgeTypes = NUMBERED(EquipmentForgeData, statType, 3);
constexpr auto forgeValues = NUMBERED(EquipmentForgeData, statValue, 3);
constexpr auto wantedTypes = NUMBERED(ForgeOption, StatType, 10);
constexpr auto wantedGrades = NUMBERED(ForgeOption, forgeGrade, 10);
constexpr int LegendGrade = 3;

struct Forging {
  Visit& my;
  Ref<ItemData> item;
  ItemEquipGroupType group = GetItemEquipGroupType(item);
  Ref<EquipmentForgeData> stats = my.Record(&EquipmentForgeData::equipItemUID, item->ItemUID);
  int slots = DataManager::GetEquipForgeSlotCount(group, GetItemRarityEnum(item->ItemType), DataManager::GetItemInfoScriptData(item->ItemType)->itemTier);

  bool IsFull() const {
    for (int slot = 1; slot <= slots; ++slot) if (!int(forgeTypes.Get(*stats, slot))) return false;
    return slots > 0;
  }
  void Roll(int slot) {
    auto rows = Tables().EquipForgeRandStat.All(&EquipForgeRandStatScript::equipGroup, group, [&](auto& row) { return row.statIndex == slot; });
    auto row = Need(my.Draw(rows, &EquipForgeRandStatScript::frequency), E_CheckEquipForgeOption_NoneForgeRandStatScript);
    auto range = std::max<std::int64_t>(row->statValueMax - row->statValueMin, 1);
    *forgeTypes.Find(*stats, slot) = row->statType;
    *forgeValues.Find(*stats, slot) = (row->statValueMin + std::int64_t(my.Luck() * double(range))) * row->multiflyStatValue;
  }
  int Grade(int slot) const { return DataManager::GetEquipForgeStatGrade(group, forgeTypes.Get(*stats, slot), forgeValues.Get(*stats, slot)); }
  bool IsWanted(int slot) const {
    auto option = Find(my->forgeOptions, &ForgeOption::equipType, GetItemEquipType(item), &ForgeOption::forgeIndex, slot);
    for (int i = 1; option && i <= wantedTypes.size(); ++i)
      if (int(wantedTypes.Get(*option, i)) && wantedTypes.Get(*option, i) == forgeTypes.Get(*stats, slot) && Grade(slot) >= wantedGrades.Get(*option, i)) return true;
    return false;
  }
  // What a run of the automatic forge ends with; S_OK: it goes on.
  Errors Reached(const List<std::int32_t>& kept = {}) const {
    int wanted = 0, count = 0;
    for (auto& option : my->forgeOptions) if (option->equipType == GetItemEquipType(item)) count = std::max(count, option->optionCount);
    for (int slot = 1; slot <= slots; ++slot) wanted += IsWanted(slot);
    if (count && wanted >= count) return E_CheckEquipForgeOption_AchieveForgeGoal;
    for (int slot = 1; slot <= slots; ++slot)
      if (Grade(slot) >= LegendGrade && !std::ranges::count(kept, slot)) return E_CheckEquipForgeOption_AchieveForgeLegend;
    return S_OK;
  }
};
Ref<EquipForgeCostScript> ForgeCost(const Ref<ItemData>& item, std::int64_t stone, Errors otherwise) {
  return Need(Tables().EquipForgeCost.Find(&EquipForgeCostScript::materialItemType, stone, [&](auto& row) {
    return row.equipGroup == GetItemEquipGroupType(item) && row.rarity == GetItemRarityEnum(item->ItemType);
  }), otherwise);
}

ANSWER(EquipmentForge) {
  auto item = Gear(my, ask.itemUID, E_EquipmentForge_GetItemDataUID, ItemFunLock::Forge);
  auto cost = ForgeCost(item, Extension::ToID(ItemMaterialType::WeaponForgeStone), E_EquipmentForge_GetEquipForgeCostScript);
  Forging forging{my, item};
  say.forgeData = forging.stats;
  my.Tell(forging.stats);
  if (ask.autoForge && (my.code = forging.Reached()) != S_OK) return;  // the step before has done it
  my.Pay({{cost->materialItemType, cost->costMaterialVal}, {Tarnvel, cost->tarnvelCount}, {Gold, cost->gold}}, E_EquipmentForge_CheckUsedCountItem);
  bool full = forging.IsFull();
  for (int slot = 1; slot <= forging.slots; ++slot) if (full || !int(forgeTypes.Get(*forging.stats, slot))) forging.Roll(slot);
  if (ask.autoForge) my.code = forging.Reached();
}
ANSWER(EquipmentSelectStatForge) {
  auto item = Gear(my, ask.itemUID, E_EquipmentSelectStatForge_GetItemDataUID, ItemFunLock::Forge);
  auto cost = ForgeCost(item, Extension::ToID(ItemMaterialType::ProtectForgeStone), E_EquipmentSelectStatForge_GetEquipForgeCostScript);
  Forging forging{my, item};
  Need(forging.IsFull(), E_EquipmentSelectStatForge_equipmentForgeData);
  say.forgeData = forging.stats;
  my.Tell(forging.stats);
  auto& kept = ask.lockForgeIndexList;
  if (ask.autoForge && (my.code = forging.Reached(kept)) != S_OK) return;
  auto times = std::max<std::int64_t>(std::int64_t(kept.size()), 1);
  my.Pay({{cost->materialItemType, cost->costMaterialVal * times}, {Tarnvel, cost->tarnvelCount * times}, {Gold, cost->gold * times}},
         E_EquipmentSelectStatForge_CheckUsedCountItem);
  for (int slot = 1; slot <= forging.slots; ++slot) if (!std::ranges::count(kept, slot)) forging.Roll(slot);
  if (ask.autoForge) my.code = forging.Reached(kept);
}
ANSWER(SetForgeOption) {
  for (auto& option : ask.changeOptions) {
    auto own = New<ForgeOption>(*option);
    own->accountID = my.Id();
    Replace(my->forgeOptions, own, &ForgeOption::equipType, &ForgeOption::forgeIndex);
  }
}

}  // namespace
}  // namespace sample
