/*
 * Looks up what units and equipment need to grow, and filters the player's items by such rules.
 * Both questions about a unit's awakening material go through MaterialOf, so the item type and the
 * check that a step is valid read the same columns. Both transmission lookups go through
 * Materials, whose sorting by enhance the single lookup depends on.
 */
#include "state/equipment/growth_needs.hpp"

#include "model/rules/items.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/equipment.hpp"
#include "state/equipment/ignition.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/equipment/random_stats.hpp"
#include "state/items/items.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/regions.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace DataManager {

// Units -----------------------------------------------------------------------------------------

Ref<UnitLevelScript> GetNextGetLevelUpRewardScript(std::int32_t level) {
  // Levels without a reward are passed over, so the row found can lie several levels ahead; after
  // the last reward there is none.
  return Tables().UnitLevel.Find([=](auto& row) { return row.unitlevel > level && row.rewardType > 0; });
}
// The id is built from the rarity's own number, and only Hero to Ancient are let through. Other
// rarities give -1.
std::int64_t GetUnitOverComeItemType(ItemRarity rarity) {
  return rarity >= ItemRarity::Hero && rarity <= ItemRarity::Ancient
             ? Extension::ToID(ItemMaterialType::UnitOvercome, int(rarity))
             : -1;
}

// Awakening takes material of the unit's own rarity.
struct AwakeMaterial {
  std::int64_t type = 0, count = 0;
};
// Hero and Ancient share the hero columns, while Legend has its own. A missing step or another
// rarity gives type 0 and count 0, which makes the item type 0 and the step not valid.
static AwakeMaterial MaterialOf(const Ref<UnitAwakeInfoScript>& step, ItemRarity rarity) {
  if (!step) return {};
  if (rarity == ItemRarity::Hero || rarity == ItemRarity::Ancient) return {step->heroItemType1, step->heroItemVal1};
  if (rarity == ItemRarity::Legend) return {step->legendItemType1, step->legendItemVal1};
  return {};
}
std::int32_t GetUnitAwakeInfoItemType(const Ref<UnitAwakeInfoScript>& step, ItemRarity rarity) {
  return std::int32_t(MaterialOf(step, rarity).type);
}
// Goes by the count, not by the row: a step that is there but asks for 0 pieces isn't valid.
bool VaildUnitAwake2Info(const Ref<UnitAwakeInfoScript>& step, ItemRarity rarity) {
  return MaterialOf(step, rarity).count > 0;
}
Ref<UnitAwakeNameScript> GetUnitAwakeName(EUNIT_CLASS_TYPE unitClass, std::int32_t awake) {
  return Tables().UnitAwakeName.Find([=](auto& row) { return row.classType == unitClass && row.awake == awake; });
}

std::int32_t GetPartyMaxCount(PartyType type) {
  constexpr std::int32_t usual = 4;
  auto row = GetPartyConfigInfo(type);
  // A party type without a config row falls back to four.
  return row ? row->partyCount : usual;
}

// Equipment -------------------------------------------------------------------------------------

static constexpr auto forgeTypes = NUMBERED(EquipmentForgeData, statType, 3);
static constexpr auto forgeValues = NUMBERED(EquipmentForgeData, statValue, 3);

EStatType GetEquipmentForgeStat(const EquipmentForgeData& forge, std::int32_t line) {
  return forgeTypes.Get(forge, line);
}
ForgeStat GetEquipmentForgeStatValue(const EquipmentForgeData& forge, std::int32_t line) {
  return {forgeTypes.Get(forge, line), forgeValues.Get(forge, line)};
}
// The stat is searched line by line, and the overload by line then reads type and value under the
// same number.
ForgeStat GetEquipmentForgeStatValue(const EquipmentForgeData& forge, EStatType stat) {
  for (std::int32_t line = 1; line <= forgeTypes.size(); ++line)
    if (forgeTypes.Get(forge, line) == stat) return GetEquipmentForgeStatValue(forge, line);
  return {};
}
bool IsUnidentifiedForgeStat(const EquipmentForgeData& forge) {
  auto item = ZKUserInfo::GetItemInfo(forge.equipItemUID);
  auto row = item ? GetItemInfoScriptData(item->ItemType) : nullptr;
  if (!row) return false;
  // Room goes by group, rarity and tier. With 0 lines the loop doesn't run, so such an item never
  // counts as unidentified.
  auto lines = GetEquipForgeSlotCount(ExtendedHelper::GetItemEquipGroupType(item), row->rarity, row->itemTier);
  for (std::int32_t line = 1; line <= lines; ++line)
    if (GetEquipmentForgeStat(forge, line) == EStatType::NONE) return true;
  return false;
}
List<Ref<EquipForgeCostScript>> GetUseableForgeStone(ItemEquipGroupType group, ItemRarity rarity) {
  return Tables().EquipForgeCost.All([=](auto& row) { return row.equipGroup == group && row.rarity == rarity; });
}

// Slot, rarity and original tier must match, and fits then judges the row's enhance value, which
// is how the two callers ask for different ranges.
static TransmissionMaterials Materials(ItemEquipType slot, ItemRarity rarity, ItemTier tier, auto fits) {
  return SortedBy(&TransmissionMaterialScript::enhance, Tables().TransmissionMaterial.All([=](auto& row) {
    return row.equipType == slot && row.rarity == rarity && row.originTier == tier && fits(row.enhance);
  }));
}
Ref<TransmissionMaterialScript> GetTransMissionMaterialInfo(ItemEquipType slot, ItemRarity rarity,
                                                            ItemTier tier, std::int32_t enhance) {
  // Takes the nearest row at or above the enhance value: with rows for 5, 10 and 15, a value of 7
  // leaves 10 and 15 and gives 10. A value of 16 leaves none and gives null.
  auto rows = Materials(slot, rarity, tier, [=](auto of) { return of >= enhance; });
  return rows.empty() ? nullptr : rows[0];
}
TransmissionMaterials GetTransMissionMaterialInfoList(ItemEquipType slot, ItemRarity rarity, ItemTier tier) {
  // The constant bounds the enhance value of the rows shown; with 10, a row for 11 is left out.
  auto shown = GetConstValue(ConstDefType::TransmissionMaterialInfoDisplayCount);
  return Materials(slot, rarity, tier, [=](auto of) { return of <= shown; });
}

// Judges rarity and, on request, the enhance limit, but not the kind of item. Callers must see to
// it that they pass an artifact, as the list below does.
bool IsOptionChangeableArtifact(const Ref<ItemData>& item, bool checkEnhance) {
  return GetRarity(item) >= ItemRarity::Legend && (!checkEnhance || IsMaxEquipEnhance(item));
}
List<Ref<ItemData>> GetOptionChangeableArtifactList(const Ref<ItemData>& except) {
  auto artifacts = List<Ref<ItemData>>::Empty();
  // An artifact whose enhancing is locked is left out even at its limit. The exception goes by
  // UID, not by item type, so other copies of the same artifact stay in the list.
  for (auto& item : ZKUserInfo::my.Items)
    if (ExtendedHelper::GetItemEquipType(item) == ItemEquipType::Artifact &&
        !IsItemFunLock(item, ItemFunLock::Enhance) &&
        IsOptionChangeableArtifact(item, true) && !(except && except->ItemUID == item->ItemUID))
      artifacts.push_back(item);
  return artifacts;
}

// Units that items are for ----------------------------------------------------------------------

bool IsEquipUniqueIgnitionWeapon(const UnitInfoScript& unit, std::int64_t weapon) {
  auto row = Tables().IgnitionWeaponInfo.Find(&IgnitionWeaponInfoScript::itemType, weapon);
  if (!row) return false;
  // The target type decides how targetID is read, as a unit id or as a region's number, so the
  // type must be tested before the ids are compared. Other target types give false.
  if (row->targetType == EquipLimitTargetType::UnitID) return row->targetID == unit.unitID;
  if (row->targetType == EquipLimitTargetType::UnitRegion)
    return row->targetID == int(DataManagerExtension::GetUnitRegion(unit));
  return false;
}
bool IsSelectUnitEquipItem(const Ref<ItemData>& item) {
  auto group = item ? ExtendedHelper::GetItemEquipGroupType(item) : ItemEquipGroupType::None;
  if (group != ItemEquipGroupType::EquipArmor && group != ItemEquipGroupType::EquipWeapon) return false;
  auto [rarity, tier] = GetRarityTier(item);
  // Only Legend and above from tier 2 up can still need a unit, and a stat record under this UID
  // shows that one is already set.
  if (rarity < ItemRarity::Legend || tier < ItemTier::Tier2 || ZKUserInfo::GetEquipUnitStatByItemUID(item->ItemUID))
    return false;
  // Options are read for the item's present awake value, so the answer can change once it is
  // awakened.
  return std::ranges::any_of(GetItemOptionStat(item->ItemType, item->awake),
                             [](auto& option) { return option.unitOnly >= 1; });
}

// Small lists -----------------------------------------------------------------------------------

List<Ref<ItemInfoScript>> GetFilteredPetItemList(std::int32_t count) {
  if (GetpetItemList().empty()) return {};
  // count is the least amount held, not the length of the list: with 3, a pet that the player
  // holds 2 of is left out.
  auto pets = List<Ref<ItemInfoScript>>::Empty();
  for (auto& pet : GetpetItemList())
    if (ZKUserInfo::GetResourceValue(pet->ItemType) >= count) pets.push_back(pet);
  return pets;
}
List<Ref<ItemInfoScript>> GetItemInfoListFromDicByRarity(const ItemCounts& counts, ItemRarity rarity) {
  // An entry can be present with a count of 0, so being in the map isn't enough to be listed.
  auto items = List<Ref<ItemInfoScript>>::Empty();
  for (auto& [item, count] : counts)
    if (item->rarity == rarity && count > 0) items.push_back(item);
  return items;
}

}  // namespace DataManager
