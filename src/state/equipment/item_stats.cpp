/*
 * Works out the stats of equipment by combining table rows. A main stat is built as a list of
 * lines, the base value first and the enhancement bonus second, which StatCalculate then adds up.
 * Options take their base value from one table and the awakening bonus from another, found through
 * FindEquipSubAddStat. Missing rows lead to fewer lines, an empty result or 0, not to an error.
 */
#include "state/equipment/item_stats.hpp"

#include "model/rules/items.hpp"
#include "model/rules/numbered.hpp"
#include "state/items/item_catalogue.hpp"

using namespace Defines;

std::int64_t DataManagerExtension::GetItemOptionVal(const EquipSubAddStatScript& row, std::int32_t awake) {
  return NUMBERED(EquipSubAddStatScript, statAddValAwake, 6).Get(row, awake);
}
// The rarity's enum number picks the column, so the order of the columns has to follow the order
// of the enum.
std::int64_t DataManagerExtension::GetEquipMainAddStat(const EquipMainAddStatScript& row, ItemRarity rarity) {
  using Row = EquipMainAddStatScript;
  static constexpr Numbered values{&Row::rarity1Val, &Row::rarity2Val, &Row::rarity3Val,
                                   &Row::rarity4Val, &Row::rarity5Val, &Row::rarity6Val};
  return values.Get(row, int(rarity));
}

namespace DataManager {

static Ref<EquipMainAddStatScript> MainAddStat(EStatType stat, ItemEquipGroupType group, std::int32_t enhance) {
  return Tables().EquipMainAddStat.Find(&EquipMainAddStatScript::statType, stat, [&](auto& row) {
    return row.equipgroupType == group && row.enhance == enhance;
  });
}

// Main stat -------------------------------------------------------------------------------------

void GetItemMainStat(const ItemInfoScript& item, StatLines& lines) {
  if (auto main = GetMainStat(item.ItemType)) lines.push_back({main->statType, main->value});
}
// Appends a second line with the same stat instead of changing the first, so callers that want one
// number must sum the lines. Nothing is added without a main stat or without a bonus row for
// exactly this enhancement.
void GetItemMainAddStat(const ItemInfoScript& item, std::int32_t enhance, StatLines& lines) {
  auto main = GetMainStat(item.ItemType);
  if (!main) return;
  if (auto add = MainAddStat(main->statType, ExtendedHelper::GetItemEquipGroupType(item), enhance))
    lines.push_back({main->statType, DataManagerExtension::GetEquipMainAddStat(*add, item.rarity)});
}
StatLines GetItemBaseStat(const ItemData& item, std::int32_t enhance) {
  StatLines lines;
  if (auto row = GetItemInfoScriptData(item.ItemType)) {
    // The base value must go in first, since CalculateAndGetItemBaseStat takes the main stat from
    // the first line.
    GetItemMainStat(*row, lines);
    GetItemMainAddStat(*row, enhance, lines);
  }
  return lines;
}
StatLines GetItemBaseStat(const ItemData& item) { return GetItemBaseStat(item, item.enhance); }
StatLines GetItemInitBaseStat(const ItemData& item) { return GetItemBaseStat(item, 0); }

// Lines of other stats are skipped. With 100 from the item and 25 from its enhancement, the main
// stat gives 125; a stat that has no line gives 0.
std::int64_t StatCalculate(EStatType stat, const StatLines& lines) {
  std::int64_t sum = 0;
  for (auto& line : lines)
    if (line.stat == stat) sum += line.value;
  return sum;
}
std::optional<StatLine> CalculateAndGetItemBaseStat(const ItemData& item, std::int32_t enhance) {
  auto lines = GetItemBaseStat(item, enhance);
  if (lines.empty()) return {};
  return StatLine{lines[0].stat, StatCalculate(lines[0].stat, lines)};
}
// Empty means that the item has no main stat at all, while 0 means that it has one but not the
// stat asked for.
std::optional<std::int64_t> CalculateAndGetItemStat(const ItemData& item, std::int32_t enhance, EStatType stat) {
  auto lines = GetItemBaseStat(item, enhance);
  if (lines.empty()) return {};
  return StatCalculate(stat, lines);
}

// Options ---------------------------------------------------------------------------------------

Ref<EquipSubAddStatScript> FindEquipSubAddStat(ItemEquipGroupType group, ItemRarity rarity, ItemTier tier,
                                               EStatType stat) {
  // Stat, rarity and group must match in any case; the caller's test decides only about the tier.
  auto find = [&](auto tierFits) {
    return Tables().EquipSubAddStat.Find(&EquipSubAddStatScript::statType, stat, [&](auto& row) {
      return row.rarity == rarity && row.equipgroupType == group && tierFits(row.itemTier);
    });
  };
  if (tier < ItemTier::Tier3) return find([](ItemTier) { return true; });
  // Two passes are needed so that a lower tier can't win over the item's own. For Tier4 a Tier4
  // row is taken if there is one, otherwise a row below Tier4; rows of higher tiers are not used.
  auto own = find([&](ItemTier of) { return of == tier; });
  return own ? own : find([&](ItemTier of) { return of < tier; });
}

std::vector<OptionLine> GetItemOptionStat(std::int64_t itemType, std::int32_t awake) {
  std::vector<OptionLine> lines;
  auto item = GetItemInfoScriptData(itemType);
  if (!item) return lines;
  auto group = ExtendedHelper::GetItemEquipGroupType(*item);
  for (auto& option : Tables().EquipSubStat.All(&EquipSubStatScript::equipID, itemType)) {
    // A passive's value is an id, so no awakening bonus may be added to it. Any other option
    // appears only if a bonus row exists for it, even when the bonus itself would be 0.
    if (option->statType == EStatType::PASSIVE)
      lines.push_back({{EStatType::PASSIVE, option->value}, 0, option->regionType});
    else if (auto add = FindEquipSubAddStat(group, item->rarity, item->itemTier, option->statType))
      lines.push_back({{add->statType, option->value + DataManagerExtension::GetItemOptionVal(*add, awake)},
                       option->unitOnly,
                       option->regionType});
  }
  return lines;
}
List<Ref<EquipIgnitionSubStatScript>> GetIgnitionWeaponItemOptionStat(std::int64_t itemType) {
  return Tables().EquipIgnitionSubStat.All(&EquipIgnitionSubStatScript::equipID, itemType,
                                           [](auto& row) { return !row.basePassive; });
}

// Both rows are needed, one for the kinds of stat and one for their values. If either is missing
// the result is empty, not half filled.
StatLines GetItemStat(const ItemInfoScript& item) {
  if (ExtendedHelper::GetItemEquipType(item) != ItemEquipType::IgnitionWeapon) return {};
  auto type = Tables().IgnitionWeaponStatType.Find(&IgnitionWeaponStatTypeScript::ItemType, item.ItemType);
  auto value = Tables().IgnitionWeaponLevelStat.Find(&IgnitionWeaponLevelStatScript::ItemType, item.ItemType);
  if (!type || !value) return {};
  return {{EStatType(type->statType), value->ignitionBaseStat1},
          {EStatType(type->statType2), value->ignitionBaseStat2}};
}
// The three positions rotate as awakening rises. At awake 4, positions 1, 2 and 3 give 7 % 3 = 1,
// 6 % 3 = 0 and 5 % 3 = 2. Adding 4 before subtracting keeps the sum positive from awake 0 on. A
// position outside 1 to 3 gives 0, which is also a regular result.
std::int32_t GetItemOptionValIndex(std::int32_t index, std::int32_t awake) {
  return index >= 1 && index <= 3 ? (awake + 4 - index) % 3 : 0;
}

// For a unit's sheet ----------------------------------------------------------------------------

std::int32_t GetEquipMainAddStatVal(const ItemData& item, EStatType stat) {
  // The stat comes from the caller and isn't checked against the item's real main stat.
  auto add = MainAddStat(stat, ExtendedHelper::GetItemEquipGroupType(item), item.enhance);
  return add ? std::int32_t(DataManagerExtension::GetEquipMainAddStat(*add, GetItemRarityEnum(item.ItemType))) : 0;
}
std::int32_t GetEquipSubAddStatVal(const ItemData& item, ItemEquipGroupType group, ItemRarity rarity,
                                   ItemTier tier, EStatType stat) {
  // Only the awakening is read from the item; group, rarity and tier are taken as the caller gives
  // them.
  auto add = FindEquipSubAddStat(group, rarity, tier, stat);
  return add ? std::int32_t(DataManagerExtension::GetItemOptionVal(*add, item.awake)) : 0;
}

}  // namespace DataManager
