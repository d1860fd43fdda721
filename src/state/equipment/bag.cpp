/*
 * Lists the player's items for a tab of the bag and the work to be done with them, and picks the
 * best equipment for a unit. For the list, BelongsTo filters by tab and TakesPart by mode, and
 * GetBag sorts what is left. For a unit, AutoEquipped asks BestItem slot by slot, which ranks the
 * candidates by LeadingStat and GetItemPower. All of it reads the player's items as they are now,
 * and the changes are made to a copy of the unit.
 */
#include "state/equipment/bag.hpp"

#include "model/lists.hpp"
#include "model/operations.hpp"
#include "model/rules/items.hpp"
#include "model/rules/records.hpp"
#include "model/rules/stats.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/equipment.hpp"
#include "state/equipment/forge.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/items.hpp"
#include "state/units/battle_power.hpp"
#include "state/units/regions.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using ExtendedHelper::GetAvailableCount, ExtendedHelper::GetItemEquipType;

namespace ZKUserInfo {

// What is listed --------------------------------------------------------------------------------

EquipTab TabOf(ItemEquipType slot) {
  // These ranges rely on the order of the enum: a new slot placed between Weapon and Boots, or
  // between Necklace and Earring, lands in that tab by itself.
  if (slot >= ItemEquipType::Weapon && slot <= ItemEquipType::Boots) return EquipTab::EQUIP;
  if (slot >= ItemEquipType::Necklace && slot <= ItemEquipType::Earring) return EquipTab::ACCESSORY;
  if (slot == ItemEquipType::IgnitionWeapon) return EquipTab::IGNITIONWEAPON;
  return slot == ItemEquipType::Artifact ? EquipTab::ARTIFACT : EquipTab::ETC;
}
bool BelongsTo(EquipTab tab, std::int64_t itemType) {
  auto category = ExtendedHelper::GetItemType(itemType);
  // The ETC tab goes by the item's category and needs a table row. The other tabs take equipment
  // only and go by its slot.
  if (tab == EquipTab::ETC)
    return ExtendedHelper::IsEtcTypeItem(category) && DataManager::GetItemInfoScriptData(itemType);
  return category == ItemType::Equipment && TabOf(GetItemEquipType(itemType)) == tab;
}

static bool TakesPart(EquipMode mode, const Ref<ItemData>& item) {
  using DataManager::IsItemFunLock;
  switch (mode) {
    case EquipMode::ENHANCE:
    case EquipMode::ARTIFACT_ENHANCE:
      return !IsItemFunLock(item, ItemFunLock::Enhance) && !DataManager::IsMaxEquipEnhance(item);
    case EquipMode::AWAKE:                                   // ignition weapons have steps of their own
      return !IsItemFunLock(item, ItemFunLock::Awake) &&
             (GetItemEquipType(item->ItemType) == ItemEquipType::IgnitionWeapon ? !DataManager::IsMaxEquipAwake(item)
                                                                                : DataManager::IsAbleToAwake(item));
    case EquipMode::PROMOTE:
      // Promotion needs a fully enhanced item, while enhancing needs one that isn't, so no item is
      // listed for both.
      return IsItemFunLock(item) < 1 && !DataManager::IsHighestItemAccRarity(item) &&
             DataManager::IsMaxEquipEnhance(item);
    // An item that is worn or locked by the player must not turn up here, whatever its function
    // locks say.
    case EquipMode::DECOMPOSITION:
      return !IsItemFunLock(item, ItemFunLock::Decomposion) && !item->lockItem &&
             IsUnequipItemFromItemUID(item->ItemUID);
    case EquipMode::FORGE:
      return !IsItemFunLock(item, ItemFunLock::Forge) && DataManager::CheckPossibleForgeItem(item->ItemType);
    case EquipMode::ARTIFACT_AWAKE:
      return !IsItemFunLock(item, ItemFunLock::Enhance) &&
             DataManager::GetItemRarityEnum(item->ItemType) < ItemRarity::Legend;
    // Rarity and enhancement aren't asked for here; IsOptionChangeableArtifact has those
    // conditions.
    case EquipMode::ARTIFACT_OPTION: return !IsItemFunLock(item, ItemFunLock::Enhance);
    default: return true;
  }
}
static bool IsBox(const ItemData& item) {
  return ExtendedHelper::IsBoxTypeItem(ExtendedHelper::GetItemType(item.ItemType));
}

List<Ref<ItemData>> GetBag(EquipTab tab, EquipMode mode) {
  auto listed = List<Ref<ItemData>>::Empty();
  for (auto& item : my.Items)
    if (item && BelongsTo(tab, item->ItemType) && TakesPart(mode, item) && GetAvailableCount(*item) > 0)
      listed.push_back(item);
  auto sorted = SortedByKey(listed, [](const ItemData& item) {
    // False sorts before true, which puts boxes first, and the minus signs put high values first.
    // Within one rarity, awake 2 with enhance 0 comes before awake 1 with enhance 10. Slot and
    // type settle what is still equal.
    return std::tuple(!IsBox(item), -DataManager::GetItemRarity(item.ItemType), -item.awake, -item.enhance,
                      int(GetItemEquipType(item.ItemType)), std::int64_t(item.ItemType));
  });
  if (tab != EquipTab::ETC || mode != EquipMode::DEFAULT) return sorted;
  // Boxes that were opened ahead of their delivery come first.
  auto all = FindAll(my.Items, [](auto& item) {
    return ExtendedHelper::GetItemType(item.ItemType) == ItemType::GachaBox && GetAvailableCount(item) < 0;
  });
  // The sorted items have counts above 0 and the ones found here counts below 0, so none is listed
  // twice.
  for (auto& item : sorted) all.push_back(item);
  return all;
}
bool OwnsBox() { return Has(my.Items, [](auto& item) { return IsBox(item) && GetAvailableCount(item) > 0; }); }

// The best for a unit ---------------------------------------------------------------------------

std::int64_t GetItemPower(const ItemData& item, const UnitInfoScript& unit) {
  // The power is the worth of the item's own and forged stats, plus that of the unit's skills at
  // the levels they would have with it. The skills' own levels add the same amount for every item,
  // so the result is for comparing items on one unit.
  auto stats = DataManager::StatSheet::Empty();
  DataManager::GetEquipStat(stats, item, unit.unitID, 0);
  DataManager::GetEquipForgeStat(stats, item, my.forgeData);
  auto region = DataManagerExtension::GetUnitRegion(unit);
  // This has to come before both sums, since the skill levels below are raised from the same
  // sheet.
  RemoveAll(stats, [&](auto& entry) { return !DataManager::CountsFor(entry.stat, unit.classType, region); });
  std::int64_t power = 0;
  for (auto& entry : stats) power += DataManager::CalcStatBattlePoint(entry->stat, unit.classType, region, entry->val);

  constexpr int OfSkills = 7, OfUltimate = 8;
  for (auto& skill : DataManager::GetSkillList(unit.unitID)) {
    auto learnt = GetSkillDataInfo(skill->skillID);
    bool ultimate = skill->skillType == SkillType::UltimateSkill;
    // Only learnt skills of types 1 to 3 and the ultimate add to the power.
    if (!learnt || !(ultimate || (int(skill->skillType) >= 1 && int(skill->skillType) <= 3))) continue;
    auto worth =
        Tables().OtherBattlePointInfo.Find(&OtherBattlePointInfoScript::battleType, ultimate ? OfUltimate : OfSkills);
    // A skill of level 5 that the item raises by 2, at 100 points a level, adds 700. The cast
    // comes before the multiplication, so the product is formed in 64 bits.
    if (worth)
      power += std::int64_t(learnt->skillLevel + ExtendedHelper::SkillLevelUPCount(stats, skill->skillType)) *
               worth->battlePoint;
  }
  return power;
}

// The stat that tells for which kind of damage a weapon or accessory is made
static EStatType LeadingStat(const ItemData& item) {
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  if (!row) return EStatType::NONE;
  // Accessories are told apart by the stat of their set, weapons by the first of their options, so
  // the order of the options matters.
  if (TabOf(GetItemEquipType(item.ItemType)) == EquipTab::ACCESSORY) {
    auto set = Tables().EquipSetStat.Find(&EquipSetStatScript::setID, row->setID);
    return set ? set->statType : EStatType::NONE;
  }
  auto options = DataManager::GetItemOptionStat(item.ItemType, item.awake);
  return options.empty() ? EStatType::NONE : options[0].stat;
}

static std::int64_t BestItem(ItemEquipType slot, const UnitInfoScript& unit) {
  auto wanted = int(unit.DamageType) == 0 ? EStatType::PHYSICAL_DAMAGE_UP : EStatType::MAGICAL_DAMAGE_UP;
  // For other slots the first half of the pair is false throughout, and power alone decides.
  bool choosy = slot == ItemEquipType::Weapon || TabOf(slot) == EquipTab::ACCESSORY;
  std::pair<bool, std::int64_t> best{false, INT64_MIN};
  std::int64_t uid = 0;
  for (auto& item : my.Items) {
    if (!item || !ExtendedHelper::IsEquipItem(item) || GetItemEquipType(item->ItemType) != slot ||
        DataManager::IsSelectUnitEquipItem(item))
      continue;
    // Pairs compare their first half first: a weapon with the wanted stat and power 100 beats one
    // without it and power 900.
    std::pair worth{choosy && LeadingStat(*item) == wanted, GetItemPower(*item, unit)};
    // The first candidate is taken whatever its worth, and on a tie the earlier item stays. If
    // there is no candidate, the result is 0.
    if (uid == 0 || worth > best) best = worth, uid = item->ItemUID;
  }
  return uid;
}

Ref<UnitData> AutoEquipped(const UnitData& unit) {
  auto equipped = CopyInstance(unit);
  // Each slot from Weapon to Earring is written, with 0 where BestItem finds nothing. A unit
  // without a table row comes back as a plain copy.
  if (auto row = DataManager::GetUnitInfo(unit.UnitID))
    for (int slot = int(ItemEquipType::Weapon); slot <= int(ItemEquipType::Earring); ++slot)
      ExtendedHelper::SetUnitEquipItem(*equipped, ItemEquipType(slot), BestItem(ItemEquipType(slot), *row));
  return equipped;
}

bool CheckAbleToEquip(const UnitData& unit, EquipTab tab) {
  // One item of the tab whose slot is still empty on the unit is enough. Better items for filled
  // slots don't count.
  return Has(my.Items, [&](auto& item) {
    auto slot = GetItemEquipType(item.ItemType);
    return slot <= ItemEquipType::Earring && TabOf(slot) == tab && ExtendedHelper::GetEquipItemUID(unit, slot) == 0;
  });
}

}  // namespace ZKUserInfo
