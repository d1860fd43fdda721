/*
 * Builds the stat sheet of a unit by letting one source after another add to the same list: base
 * and level, growth, account, sets, items, forges, artifact and region buff. The local Add keeps
 * passive skills apart, whose values are ids and not amounts. The UnitBuild version of
 * GetUnitStatData runs through all sources and at the end drops the stats meant for other classes
 * or regions. The PartyUnitData version takes fewer sources, collects no passives and leaves that
 * filter out.
 */
#include "state/units/unit_stats.hpp"

#include "model/rules/items.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/stats.hpp"
#include "state/equipment/ignition.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/unit_catalogue.hpp"

using namespace Defines;

namespace DataManager {
namespace {

using Passives = std::vector<std::int64_t>;

// Sheets hold 32 bits. A passive skill is no stat: its value is the skill's id.
void Add(StatSheet& stats, EStatType stat, std::int64_t value, Passives* passives = nullptr) {
  // Ids must not be summed: passives 101 and 102 would turn into a stat of 203. Without a list to
  // put it in, the id is dropped.
  if (stat != EStatType::PASSIVE) ExtendedHelper::AddStatData(stats, stat, std::int32_t(value));
  else if (passives) passives->push_back(value);
}

void AddBaseAndLevel(StatSheet& stats, const UnitInfoScript& unit, ItemRarity rarity, std::int32_t level) {
  // The base row has to match both rarity and class. When there is none, the unit still gets its
  // level stats below.
  auto base = Tables().BaseStat.Find(
      [&](auto& row) { return row.rarity == rarity && row.unitClassType == unit.classType; });
  if (base) {
    Add(stats, EStatType::ATK, base->Atk);
    Add(stats, EStatType::LIFE, base->Life);
    Add(stats, EStatType::DEF, base->Def);
    Add(stats, EStatType::HIT_RATE, base->Hit_Rate);
    Add(stats, EStatType::AVOID, base->Avoid);
    Add(stats, EStatType::CRITICAL, base->Critical);
    Add(stats, EStatType::CRITICAL_REGIST, base->Critical_Regist);
  }
  GetLevelStat(level, unit.isUser, stats);
}
template <class Row>  // of an awakening or a revolution
void AddGrowth(StatSheet& stats, const Row& row) {
  Add(stats, EStatType::ATK, row.Atk);
  Add(stats, EStatType::LIFE, row.Life);
  Add(stats, EStatType::DEF, row.Def);
}

// An `affectUnitID` of -1 marks a stat that holds for all units of the account; otherwise it must
// be this unit's id.
void AddAccount(StatSheet& stats, const UnitBuild& build, std::int32_t unitID, Passives* passives = nullptr) {
  for (auto& stat : build.accountStats) Add(stats, stat->statType, stat->totalVal, passives);
  for (auto& stat : build.accountUnitStats)
    if (stat->affectUnitID == -1 || stat->affectUnitID == unitID) Add(stats, stat->statType, stat->totalVal, passives);
}
// A row counts only at exactly its number of items: with four items of a set worn, the row for two
// adds nothing.
void AddSets(StatSheet& stats, const UnitBuild& build, Passives* passives = nullptr) {
  for (auto& set : GetEquipSetCount(build.equips))
    for (auto& row : Tables().EquipSetStat.All(&EquipSetStatScript::setID, set.setID))
      if (row->count == set.count) Add(stats, row->statType, row->Value, passives);
}
// The result goes to GetEquipStat as `statUnitID`. The 0 for an item without an owner matches no
// real unit id, so its bound options don't count.
std::int32_t OwnerOfStats(const UnitBuild& build, const ItemData& item) {
  for (auto& owner : build.equipUnitStats)
    if (owner->equipItemUID == item.ItemUID) return owner->unitID;
  return 0;
}

}  // namespace

bool CountsFor(EStatType stat, EUNIT_CLASS_TYPE unitClass, UnitRegionType region) {
  auto row = GetStatBattlePointType(stat);
  return !row || AppliesTo(*row, unitClass, region);
}
bool AppliesTo(const StatBattlePointInfoScript& row, EUNIT_CLASS_TYPE unitClass, UnitRegionType region) {
  switch (row.StatCheckType) {
    case 0: return true;
    case 1: return row.classType == unitClass;
    case 2: return row.regionType == region;
    // A check type without a case applies to nobody, so stats with such a row drop out of the
    // sheet.
    default: return false;
  }
}

UnitStats GetUnitStatData(const UnitBuild& build) {
  UnitStats sheet;
  auto unit = GetUnitInfo(build.unitID);
  // An unknown unit gets an empty sheet that can still be walked through, not an absent one.
  if (!unit) return sheet;

  StatSheet stats;
  // These come first because entries keep the order in which they first came up.
  GetUnitStatData(stats, build.unitID, build.awake, build.level, build.revolution, build.overcome);
  AddAccount(stats, build, build.unitID, &sheet.passives);
  // The artifact hangs on this check too: with an absent list of equipment it adds nothing, while
  // with a present but empty list it still counts.
  if (build.equips.Present()) {
    AddSets(stats, build, &sheet.passives);
    for (auto& item : build.equips) {
      GetEquipStat(stats, *item, build.unitID, OwnerOfStats(build, *item), &sheet.passives);
      GetEquipForgeStat(stats, *item, build.forges);
    }
    GetEquipArtifactStat(stats, build.artifact);
  }
  GetRegionPartyBuff(stats, build.regionPartyBuffs, build.region);

  // The filter runs last because stats bound to a class or region can come from any of the sources
  // above. It looks at the stats only; the passives are kept as collected.
  for (auto& entry : stats)
    if (CountsFor(entry->stat, unit->classType, build.region)) sheet.stats.push_back(entry);
  return sheet;
}

// The unit's id and awakening come from the party entry, but its level, account stats and
// equipment from `build`.
StatSheet GetUnitStatData(const PartyUnitData& partyUnit, const UnitBuild& build) {
  auto stats = StatSheet::Empty();
  auto unit = GetUnitInfo(partyUnit.UnitID);
  if (!unit) return stats;
  auto rarity = GetUnitRarity(unit->unitID);
  AddBaseAndLevel(stats, *unit, rarity, build.level);
  // Only attack, life and defence are taken from the awakening here, not the damage reduction and
  // skill levels that the version below adds.
  if (auto row = GetAwakeStat(rarity, partyUnit.awake)) AddGrowth(stats, *row);
  AddAccount(stats, build, unit->unitID);
  AddSets(stats, build);
  // With no passives list given, passive skills and the extra lines of an ignition weapon are left
  // out.
  for (auto& item : build.equips) GetEquipStat(stats, *item, unit->unitID, OwnerOfStats(build, *item));
  return stats;
}

void GetUnitStatData(StatSheet& stats, std::int32_t unitID, std::int32_t awake, std::int32_t level,
                     std::int32_t revolution, std::int32_t overcome) {
  auto unit = GetUnitInfo(unitID);
  if (!unit) return;
  auto rarity = GetUnitRarity(unitID);
  AddBaseAndLevel(stats, *unit, rarity, level);

  if (auto row = GetAwakeStat(rarity, awake)) {
    AddGrowth(stats, *row);
    // Only positive values go in, so an awakening that raises no skill leaves no entries of 0 in
    // the sheet.
    for (auto [stat, value] :
         {std::pair<EStatType, std::int64_t>(EStatType::REDUCE_DAMAGE_AWAKE, row->Reduce_Damage_Awake),
          {EStatType::ACTIVE_SKILL1_LEVELUP, row->lvUp_1Skill},
          {EStatType::ACTIVE_SKILL2_LEVELUP, row->lvUp_2Skill},
          {EStatType::ULTIMATE_SKILL_LEVELUP, row->lvUp_EXSkill},
          {EStatType::PASSIVE_SKILL_LEVELUP, row->lvUp_PSkill},
          {EStatType::TR_SKILL_LEVELUP, row->lvUp_TRSkill}})
      if (value > 0) Add(stats, stat, value);
  }
  // A step without a stat is skipped.
  if (rarity == ItemRarity::Ancient)
    for (auto& step : Tables().UnitOvercomeInfo)  // every step that was taken adds its own
      if (step->unitRarity == rarity && step->overcome <= overcome && int(step->statType) > 0)
        Add(stats, step->statType, step->statVal);
  // Only the row of the stage reached is added, unlike the overcome steps, which add up. Stage 0
  // means no revolution and looks up nothing.
  if (revolution >= 1)
    if (auto row = GetRevolutionStat(rarity, revolution)) AddGrowth(stats, *row);
}

void GetEquipStat(StatSheet& stats, const ItemData& item, std::int32_t affectUnitID, std::int32_t statUnitID,
                  Passives* passives) {
  auto group = ExtendedHelper::GetItemEquipGroupType(item);
  auto row = GetItemInfoScriptData(item.ItemType);
  // An item without a table row is asked about with rarity and tier None.
  auto awakeBonus = [&](EStatType stat) {
    return GetEquipSubAddStatVal(item, group, row ? row->rarity : ItemRarity::None,
                                 row ? row->itemTier : ItemTier::None, stat);
  };
  // The bonus must not touch a passive skill, whose value is an id: 500 with a bonus of 20 would
  // name skill 520.
  auto add = [&](EStatType stat, std::int64_t value, std::int64_t bonus) {
    Add(stats, stat, stat == EStatType::PASSIVE ? value : value + bonus, passives);
  };

  if (auto main = GetMainStat(item.ItemType))
    add(main->statType, main->value, GetEquipMainAddStatVal(item, main->statType));
  if (group == ItemEquipGroupType::IngnitionWeapon && passives) {
    // This goes past `add`, so the value takes the bonus whatever its stat is.
    if (auto base = GetIgnitionBasePassive(item.ItemType))
      Add(stats, base->statType, base->value + awakeBonus(base->statType));
    // Opened lines add up: at awake 3, the lines that open at 1, 2 and 3 all count.
    for (auto& line : GetIgnitionAwakeStatList(item.ItemType))
      if (line->openAwake <= item.awake) Add(stats, line->statType, line->value);
  }
  for (auto& option : Tables().EquipSubStat.All(&EquipSubStatScript::equipID, item.ItemType))
    if (option->unitOnly < 1 || affectUnitID == statUnitID)
      add(option->statType, option->value, awakeBonus(option->statType));
}

void GetEquipForgeStat(StatSheet& stats, const ItemData& item, const List<Ref<EquipmentForgeData>>& forges) {
  // There is no stop at the first match: if an item has several forge records, they all add.
  for (auto& forge : forges)
    if (forge->equipItemUID == item.ItemUID) ExtendedHelper::GetForgeStats(*forge, stats);
}
void GetEquipArtifactStat(StatSheet& stats, const Ref<ArtifactData>& artifact) {
  static constexpr auto types = NUMBERED(ArtifactData, statType, 8);
  static constexpr auto values = NUMBERED(ArtifactData, statValue, 8);
  if (!artifact) return;
  // Lines count from 1, like the numbers in the field names. An empty line is skipped and doesn't
  // end the loop, so gaps between lines do no harm.
  for (int line = 1; line <= types.size(); ++line)
    if (auto type = types.Get(*artifact, line); type != EStatType::NONE) Add(stats, type, values.Get(*artifact, line));
}
void GetRegionPartyBuff(StatSheet& stats, const List<Ref<RegionPartyBuff>>& buffs, UnitRegionType region) {
  static constexpr auto types = NUMBERED(RegionPartyBuff, statType, 3);
  static constexpr auto values = NUMBERED(RegionPartyBuff, statVal, 3);
  // Only the first buff for the region counts, even if the list has more.
  auto buff = std::find_if(buffs.begin(), buffs.end(), [=](auto& entry) { return entry->regionType == region; });
  if (buff == buffs.end()) return;
  // Both the stat and its value must be above 0, so a buff can't lower a stat.
  for (int line = 1; line <= types.size(); ++line)
    if (auto type = types.Get(**buff, line); int(type) > 0 && values.Get(**buff, line) > 0)
      Add(stats, type, values.Get(**buff, line));
}

// Sets come out in the order in which they first appear: items of sets 5, 0 and 5 give {5, 2} and
// {0, 1}. Items without a table row are skipped.
std::vector<EquipSetCount> GetEquipSetCount(const List<Ref<ItemData>>& equips) {
  std::vector<EquipSetCount> sets;
  for (auto& item : equips) {
    auto row = GetItemInfoScriptData(item->ItemType);
    if (!row) continue;
    auto set = std::find_if(sets.begin(), sets.end(), [&](auto& entry) { return entry.setID == row->setID; });
    if (set == sets.end()) sets.push_back({row->setID, 1});
    else ++set->count;
  }
  return sets;
}

Ref<StatBattlePointInfoScript> GetStatBattlePointType(EStatType stat) {
  return Tables().StatBattlePointInfo.Find(&StatBattlePointInfoScript::statType, stat);
}
Ref<RevolutionStatScript> GetRevolutionStat(ItemRarity rarity, std::int32_t revolution) {
  return Tables().RevolutionStat.Find([=](auto& row) { return row.rarity == rarity && row.revolution == revolution; });
}
// The grade is cast as it is, so grades and ItemRarity must use the same numbers.
ItemRarity GetUnitRarity(std::int32_t unitID) { return ItemRarity(GetUnitGrade(unitID)); }
// One bound option among the item's rows is enough.
bool CheckExistUnitOnlyStat(std::int64_t itemType) {
  return bool(Tables().EquipSubStat.Find(&EquipSubStatScript::equipID, itemType,
                                         [](auto& row) { return row.unitOnly >= 1; }));
}

}  // namespace DataManager
