/*
 * Answers how far a piece of equipment can grow and what taking it apart gives back. Enhance
 * limits come from constants chosen by equip group, rarity and tier, awakening limits from the
 * number of step rows. A step row carries the value that the item has before the step: for an item
 * at 3, rows below 3 are done and row 3 is next. SpentOn relies on that numbering to add up what
 * went in, and GetDecompositionReturns gives part of it back together with the certain rewards.
 */
#include "state/equipment/enhancing.hpp"

#include "model/lists.hpp"
#include "model/rules/flags.hpp"
#include "model/rules/items.hpp"
#include "model/rules/records.hpp"
#include "state/equipment/growth_costs.hpp"
#include "state/equipment/ignition.hpp"
#include "state/units/level_curves.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "tables/ordered_map.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace DataManager {

// A null item and one without a catalogue row both come out as null, so callers need a single
// test.
static Ref<ItemInfoScript> CatalogueRow(const Ref<ItemData>& item) {
  return item ? GetItemInfoScriptData(item->ItemType) : nullptr;
}

// Enhancing -------------------------------------------------------------------------------------

List<Ref<EquipEnhanceInfoScript>> GetAllEnhanceScriptInfo(const ItemData& item) {
  // Holds every step of the item's group and rarity, done or not. SpentOn and GetEnhancePlan cut
  // the list by the item's enhance value themselves.
  auto rarity = GetItemRarityEnum(item.ItemType);
  return Tables().EquipEnhanceInfo.All(&EquipEnhanceInfoScript::equipGroup, ExtendedHelper::GetItemEquipGroupType(item),
                                       [&](auto& row) { return row.equipRarity == rarity; });
}
Ref<EquipEnhanceInfoScript> GetEnhanceScriptInfo(const ItemData& item) {
  // Ignition weapons are looked up by enhance value alone, so they must branch off before the
  // search by group and rarity.
  if (ExtendedHelper::GetItemEquipGroupType(item) == ItemEquipGroupType::IngnitionWeapon)
    return GetIgnitionEnhanceInfo(item.enhance);
  for (auto& row : GetAllEnhanceScriptInfo(item))
    if (row->enhance == item.enhance) return row;
  // No row starts from the item's present value, as when it stands past the last step, so callers
  // must expect null.
  return {};
}
std::int64_t GetEnhanceOdds(const EquipEnhanceInfoScript& step, std::int64_t itemUID) {
  // A step without a second material has fixed odds; failures play no part.
  if (step.material2Type < 1) return step.successRatio1000000;
  int failures = ZKUserInfo::GetEquipCellingEnhanceFailCount(itemUID);
  // Failures beyond the table use its highest count: if that is 10, 14 failures look up min(14,
  // 10) = 10, and the odds change no further. An empty table leaves the step's own odds.
  auto last = Highest(&EquipEnhanceCellingRatioScript::count, Tables().EquipEnhanceCellingRatio);
  if (!last) return step.successRatio1000000;
  auto row =
      Tables().EquipEnhanceCellingRatio.Find(&EquipEnhanceCellingRatioScript::count, std::min(failures, last->count));
  return (row ? row : last)->ratio1000000;
}
std::int32_t GetEquipMaxLevel() { return std::int32_t(GetConstValue(ConstDefType::EquipLevelMax)); }

// Weapons and armor go by rarity and tier, accessories by rarity, the other groups by group alone.
// A group without a case gets 0, which an enhance value of 0 already reaches, so IsMaxEquipEnhance
// then says true.
std::int64_t GetEquipMaxEnhance(ItemEquipGroupType group, RarityTier item) {
  // Read with the rarity's number minus 1, so the order must follow ItemRarity from Normal to
  // Legend.
  static constexpr ConstDefType accessories[] = {
      ConstDefType::EquipNormalAccLevelMax, ConstDefType::EquipHigherAccLevelMax, ConstDefType::EquipRareAccLevelMax,
      ConstDefType::EquipHeroAccLevelMax, ConstDefType::EquipLegendAccLevelMax};
  switch (group) {
    case ItemEquipGroupType::EquipWeapon:
    case ItemEquipGroupType::EquipArmor:
      if (item == RarityTier{ItemRarity::Legend, ItemTier::Tier2})
        return GetConstValue(ConstDefType::EquipLegendEnhanceMax);
      if (item == RarityTier{ItemRarity::Legend, ItemTier::Tier3})
        return GetConstValue(ConstDefType::EquipLegendTier3EnhanceMax);
      return GetConstValue(ConstDefType::EquipEnhanceMax);
    case ItemEquipGroupType::Accessory:
      // Keeps the index within the five entries; a rarity outside them would read beyond the
      // array.
      if (item.rarity < ItemRarity::Normal || item.rarity > ItemRarity::Legend) return 0;
      return GetConstValue(accessories[int(item.rarity) - 1]);
    case ItemEquipGroupType::IngnitionWeapon: return GetConstValue(ConstDefType::EquipEnhanceMax);
    case ItemEquipGroupType::Artifact: return GetConstValue(ConstDefType::EquipArtifactEnhanceMax);
    default: return 0;
  }
}
std::int64_t GetEquipMaxEnhance(const ItemData& item) {
  auto row = GetItemInfoScriptData(item.ItemType);
  return GetEquipMaxEnhance(ExtendedHelper::GetItemEquipGroupType(item),
                            row ? RarityTier{row->rarity, row->itemTier} : RarityTier());
}
bool IsMaxEquipLevel(const ItemData& item) { return GetEquipMaxLevel() == DataManagerExtension::GetLevel(item); }
// Null gives false, so false alone doesn't mean that there is an item left to enhance.
bool IsMaxEquipEnhance(const Ref<ItemData>& item) { return item && item->enhance >= GetEquipMaxEnhance(*item); }

// Awakening -------------------------------------------------------------------------------------

std::int32_t GetEquipMaxAwake(const ItemInfoScript& row) {
  // The limit is the number of step rows, not a stored value: rows for awake 0 to 4 make it 5.
  // That holds only while the rows count up from 0 without gaps or duplicates.
  auto group = ExtendedHelper::GetItemEquipGroupType(row);
  auto steps =
      group == ItemEquipGroupType::IngnitionWeapon
          ? Tables().IgnitionWeaponAwakeInfo.All(&IgnitionWeaponAwakeInfoScript::rarity, row.rarity).size()
          : Tables()
                .EquipAwakeInfo.All([&](auto& step) { return step.rarity == row.rarity && step.equipGroup == group; })
                .size();
  return std::int32_t(steps);
}
bool IsMaxEquipAwake(const Ref<ItemData>& item) {
  auto row = CatalogueRow(item);
  return row && item->awake >= GetEquipMaxAwake(*row);
}
// The awake passed in picks the step row, while the limit is tested against the item's own value.
// The item must also have reached the step's enhance condition: if that is 10, an item at 9 is
// refused and one at 10 passes.
bool IsAbleToAwake(const Ref<ItemData>& item, std::int32_t awake) {
  auto row = CatalogueRow(item);
  if (!row || item->awake >= GetEquipMaxAwake(*row)) return false;
  auto group = ExtendedHelper::GetItemEquipGroupType(row);
  auto step = Tables().EquipAwakeInfo.Find(
      [&](auto& step) { return step.awake == awake && step.equipGroup == group && step.rarity == row->rarity; });
  return step && item->enhance >= step->enhanceCondition;
}
// The null test has to come first, because the item's own awake is read to make the call.
bool IsAbleToAwake(const Ref<ItemData>& item) { return item && IsAbleToAwake(item, item->awake); }

// Rarity and locks ------------------------------------------------------------------------------

ItemRarity GetHighestItemAccRarity() { return ItemRarity(GetConstValue(ConstDefType::AccRarityMax)); }
bool IsHighestItemAccRarity(const Ref<ItemData>& item) {
  auto row = CatalogueRow(item);
  return row && row->rarity == GetHighestItemAccRarity();
}
// Without a catalogue row no bit is set, so no function counts as locked.
std::int32_t IsItemFunLock(const Ref<ItemData>& item) {
  auto row = CatalogueRow(item);
  return row ? row->itemFunLock : 0;
}
bool IsItemFunLock(const Ref<ItemData>& item, ItemFunLock function) {
  return ExtendedHelper::CheckBitFlag(IsItemFunLock(item), int(function));
}

// Decomposition ---------------------------------------------------------------------------------

void GetDecompositionResultItem(const ItemData& item, List<Ref<ItemData>>& results) {
  // Appends without clearing, which lets GetDecompositionReturns gather the rewards of many items
  // in one list.
  for (auto& row : TryGetDecompositionInfo(GetItemRarity(item.ItemType), ExtendedHelper::GetItemEquipType(item)))
    results.push_back(ExtendedHelper::ItemOf(row->rewardItemType, row->fixRewardCount));
}
// All its steps
static StepCost SpentOn(const ItemData& item) {
  // Counts one payment for each step below the item's present values; failed tries aren't
  // included. An item at enhance 3 and awake 1 adds the enhance rows below 3 and the awake rows
  // below 1.
  StepCost spent;
  for (auto& step : GetAllEnhanceScriptInfo(item)) if (step->enhance < item.enhance) spent.Add(GetEnhanceCost(*step));
  auto row = GetItemInfoScriptData(item.ItemType);
  if (!row) return spent;
  for (auto& step :
       Tables().EquipAwakeInfo.All(&EquipAwakeInfoScript::equipGroup, ExtendedHelper::GetItemEquipGroupType(item)))
    if (step->awake < item.awake && step->rarity == row->rarity) spent.Add(GetAwakenCost(*step, row->itemTier));
  return spent;
}
// Refunds and certain rewards meet in one map, so a material that comes from both is listed once
// with the sum. Gold isn't returned, since only the materials of the cost are read.
List<Ref<ItemData>> GetDecompositionReturns(const List<Ref<ItemData>>& items) {
  OrderedMap<std::int64_t, std::int64_t> returned;
  auto sure = List<Ref<ItemData>>::Empty();
  for (auto& item : items) {
    auto rate = Tables().EquipDecompReturnRate.Find(
        &EquipDecompReturnRateScript::equipGroup, ExtendedHelper::GetItemEquipGroupType(*item),
        [&](auto& row) { return row.equipRarity == GetItemRarityEnum(item->ItemType); });
    // Each entry is cut to a whole number before it is added. At 0.8 an entry of 7 gives 5.6, kept
    // as 5, so two of them return 10, where cutting their sum of 11.2 would return 11. The refund
    // leaves out Tarnvel, and 0.8 serves where no rate row fits.
    for (auto& [material, count] : SpentOn(*item).materials)
      if (material != Extension::ToID(ItemMaterialType::Tarnvel))
        returned[material] += std::int64_t(float(count) * (rate ? rate->returnRate : 0.8f));
    GetDecompositionResultItem(*item, sure);
  }
  for (auto& reward : sure) returned[reward->ItemType] += reward->ItemCount;
  auto list = List<Ref<ItemData>>::Empty();
  // A refund can be cut down to 0, as a single piece at 0.8 is, and such entries are dropped.
  for (auto& [itemType, count] : returned)
    if (count > 0) list.push_back(ExtendedHelper::ItemOf(itemType, count));
  return list;
}
List<Ref<ItemData>> GetDecompositionRatioResultItem(const List<Ref<ItemData>>& items) {
  OrderedMap<std::int64_t, Ref<ItemData>> rewards;  // the first count met stands for an item
  for (auto& item : items)
    for (auto& row : TryGetDecompositionRarioRewardInfo(GetItemRarity(item->ItemType),
                                                        ExtendedHelper::GetItemEquipType(item)))
      if (auto& reward = rewards[row->rewardType]; !reward)
        reward = ExtendedHelper::ItemOf(row->rewardType, row->rewardCount);
  auto sorted = List<Ref<ItemData>>::Empty();
  for (auto& [itemType, reward] : rewards) sorted.push_back(reward);
  // The sort is stable so that items of equal rarity keep the map's order.
  std::stable_sort(sorted.begin(), sorted.end(),
                   [](auto& a, auto& b) { return GetItemRarity(a->ItemType) > GetItemRarity(b->ItemType); });
  return sorted;
}

// Texts and options are looked up separately: without a text row both ids stay 0, and the options
// are still filled.
IgnitionSkillDesc GetIgnitionSkillDesc(const ItemData& weapon) {
  IgnitionSkillDesc desc;
  if (auto row = Tables().IgnitionWeaponStatType.Find(&IgnitionWeaponStatTypeScript::ItemType, weapon.ItemType)) {
    desc.passive = row->PassiveDesc;
    desc.active = row->ActiveDesc;
  }
  desc.options = Tables().IgnitionWeaponTranscend.All(&IgnitionWeaponTranscendScript::ItemType, weapon.ItemType);
  return desc;
}

}  // namespace DataManager

namespace ZKUserInfo {

// No record means no failures so far, and GetEnhanceOdds then looks up count 0.
int GetEquipCellingEnhanceFailCount(std::int64_t itemUID) {
  auto record = Find(my.equipCellingEnhanceFailCountList, &EquipCellingEnhanceFailCount::itemUID, itemUID);
  return record ? record->failCount : 0;
}

}  // namespace ZKUserInfo
