#pragma once
// The stats of a piece of equipment follow from its number, rarity, tier, enhancement and awakening.
#include "client.hpp"

namespace DataManager {

struct StatLine {
  Defines::EStatType stat{};  // PASSIVE: the value is the id of a passive skill
  std::int64_t value = 0;
  bool operator==(const StatLine&) const = default;
};
struct OptionLine : StatLine {
  std::int32_t unitOnly = 0;
  Defines::UnitRegionType region{};
  bool operator==(const OptionLine&) const = default;
};
using StatLines = std::vector<StatLine>;

// The main stat: its value, then what the enhancement adds to it, if anything.
void GetItemMainStat(const ItemInfoScript& item, StatLines& lines);
void GetItemMainAddStat(const ItemInfoScript& item, std::int32_t enhance, StatLines& lines);
StatLines GetItemBaseStat(const ItemData& item, std::int32_t enhance);
StatLines GetItemBaseStat(const ItemData& item);
StatLines GetItemInitBaseStat(const ItemData& item);  // without enhancement
std::int64_t StatCalculate(Defines::EStatType stat, const StatLines& lines);
std::optional<StatLine> CalculateAndGetItemBaseStat(const ItemData& item, std::int32_t enhance);
std::optional<std::int64_t> CalculateAndGetItemStat(const ItemData& item, std::int32_t enhance,
                                                    Defines::EStatType stat);

// The options with what the awakening adds to them
std::vector<OptionLine> GetItemOptionStat(std::int64_t itemType, std::int32_t awake);
List<Ref<EquipIgnitionSubStatScript>> GetIgnitionWeaponItemOptionStat(std::int64_t itemType);
StatLines GetItemStat(const ItemInfoScript& item);  // the two base stats of an ignition weapon
std::int32_t GetItemOptionValIndex(std::int32_t index, std::int32_t awake);

// What enhancement adds to a main stat.
std::int32_t GetEquipMainAddStatVal(const ItemData& item, Defines::EStatType stat);

// The row that tells what awakening adds to a stat. From tier 3 on the item's own tier is looked for
// first, then any lower one; below, tiers make no difference.
Ref<EquipSubAddStatScript> FindEquipSubAddStat(Defines::ItemEquipGroupType group, Defines::ItemRarity rarity,
                                               Defines::ItemTier tier, Defines::EStatType stat);
std::int32_t GetEquipSubAddStatVal(const ItemData& item, Defines::ItemEquipGroupType group, Defines::ItemRarity rarity,
                                   Defines::ItemTier tier, Defines::EStatType stat);

}  // namespace DataManager

namespace DataManagerExtension {

std::int64_t GetItemOptionVal(const EquipSubAddStatScript& row, std::int32_t awake);
std::int64_t GetEquipMainAddStat(const EquipMainAddStatScript& row, Defines::ItemRarity rarity);

}  // namespace DataManagerExtension
