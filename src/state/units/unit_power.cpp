/*
 * Works out what a unit of the player is worth in numbers. PlayerBuild gathers from `my` all that
 * decides the stats into one UnitBuild, DataManager::GetUnitStatData makes a sheet of it, and
 * GetUnitAllStatInfo prices the sheet entry by entry. GetBattlePoint runs this chain and adds the
 * learned skills, for which it hands on the skill-raising stats found on the way. GetTotalStat
 * starts from the same sheet but folds the class, region and rate stats into one number. No result
 * is kept here, so each call computes anew.
 */
#include "state/units/unit_power.hpp"

#include "model/lists.hpp"
#include "model/rules/items.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "model/rules/stats.hpp"
#include "state/clock.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/pets/pets.hpp"
#include "state/units/battle_power.hpp"
#include "state/units/levels.hpp"
#include "state/units/regions.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using DataManager::StatSheet;
using ZKUserInfo::my;

namespace DataManagerExtension {

// Equipment -------------------------------------------------------------------------------------

OrderedMap<std::int32_t, std::int32_t> GetUnitSetItemList(const UnitData& unit) {
  // Items without a record or a table row, and those whose setID is 0 or less, are left out.
  // DataManager::GetEquipSetCount differs: it counts items of no set as set 0.
  OrderedMap<std::int32_t, std::int32_t> sets;
  for (auto uid : GetUnitEquipItemList(unit)) {
    auto item = ZKUserInfo::GetItemInfo(uid);
    auto row = item ? DataManager::GetItemInfoScriptData(item->ItemType) : nullptr;
    if (row && row->setID > 0) ++sets[row->setID];
  }
  return sets;
}

// Protagonists ----------------------------------------------------------------------------------

std::int32_t GetPartyZubUnitID(const Ref<Party>& party) {
  // The order of the FriendshipUnit rows decides, not that of the party's slots, when more than
  // one of these units is in the party. A null party ends at -1 as well.
  if (party)
    for (auto& row : Tables().FriendshipUnit)
      if (ExtendedHelper::GetPartySlot(*party, row->unitID) != -1) return row->unitID;
  return -1;
}
std::int32_t GetZubEquipSkill(const Ref<ZubEquipSkill>& skills, ZubEquipSkillSlot slot) {
  if (!skills) return 0;
  // The two passive slots have fields of their own and must be sorted out first; what is left
  // serves as the number of one of the five skillID fields.
  if (slot == ZubEquipSkillSlot::passiveSkill1) return skills->passiveID1;
  if (slot == ZubEquipSkillSlot::passiveSkill2) return skills->passiveID2;
  return NUMBERED(ZubEquipSkill, skillID, 5).Get(*skills, int(slot));
}

// Stats of one class or region ------------------------------------------------------------------

namespace {

// One row of a lookup by arithmetic: the stat for index i is `first + i * apart`. This holds only
// as long as the members of EStatType keep their spacing, so a member put in between shifts the
// results without an error.
struct Special {
  EStatType stat, first;  // as it is called for the first class or region
  int apart;              // how many members further the next one's stands
};
// The two status effect rows step by 2 and the others by 9: class index 2 gives `first + 4` for
// the former and `first + 18` for the latter.
constexpr Special byClass[] = {{EStatType::ATK, EStatType::REVAVOVEZ_ATK, 9},
                               {EStatType::HIT_RATE, EStatType::REVAVOVEZ_HIT_RATE, 9},
                               {EStatType::LIFE, EStatType::REVAVOVEZ_LIFE, 9},
                               {EStatType::DEF, EStatType::REVAVOVEZ_DEF, 9},
                               {EStatType::AVOID, EStatType::REVAVOVEZ_AVOID, 9},
                               {EStatType::CRITICAL, EStatType::REVAVOVEZ_CRITICAL, 9},
                               {EStatType::CIRITICAL_DAMAGE_UP, EStatType::REVAVOVEZ_CIRITICAL_DAMAGE, 9},
                               {EStatType::STATUS_EFFECT_HIT, EStatType::REVAVOVEZ_STATUS_EFFECT_HIT, 2},
                               {EStatType::STATUS_EFFECT_RESIST, EStatType::REVAVOVEZ_STATUS_EFFECT_RESIST, 2}};
// All rows step by 9 here. CIRITICAL_DAMAGE_UP has no row, so asking for it by region gives NONE.
constexpr Special byRegion[] = {{EStatType::ATK, EStatType::REGION_REGULAR_ATK, 9},
                                {EStatType::HIT_RATE, EStatType::REGION_REGULAR_HIT_RATE, 9},
                                {EStatType::LIFE, EStatType::REGION_REGULAR_LIFE, 9},
                                {EStatType::DEF, EStatType::REGION_REGULAR_DEF, 9},
                                {EStatType::AVOID, EStatType::REGION_REGULAR_AVOID, 9},
                                {EStatType::CRITICAL, EStatType::REGION_REGULAR_CRITICAL, 9},
                                {EStatType::STATUS_EFFECT_HIT, EStatType::REGION_REGULAR_STATUS_EFFECT_HIT, 9},
                                {EStatType::STATUS_EFFECT_RESIST, EStatType::REGION_REGULAR_STATUS_EFFECT_RESIST, 9}};

// Takes an index that counts from 0. An unlisted stat or an index outside 0 to count - 1 gives
// NONE, so no enum value is computed from a bad index.
EStatType SpecialStat(std::span<const Special> stats, EStatType stat, int index, int count) {
  auto found = std::ranges::find(stats, stat, &Special::stat);
  return found == stats.end() || index < 0 || index >= count ? EStatType::NONE
                                                             : EStatType(int(found->first) + index * found->apart);
}

}  // namespace

EStatType GetAccountStatByClassType(EUNIT_CLASS_TYPE unitClass, EStatType stat) {
  // Classes count from 0 and serve as the index directly; Max itself is out of range.
  return SpecialStat(byClass, stat, int(unitClass), int(EUNIT_CLASS_TYPE::Max));
}
EStatType GetAccountStatByRegionType(UnitRegionType region, EStatType stat) {
  // Regions count from 1, so region 1 becomes index 0, and region 0 becomes -1 and gives NONE.
  // Freedom is the last region that has such stats, as its index is one below the count.
  return SpecialStat(byRegion, stat, int(region) - 1, int(UnitRegionType::Freedom));
}
EstatCategory GetStatCategory(EStatType stat) {
  auto row = DataManager::GetStatBattlePointType(stat);
  // A stat without a row in the price table is treated as one to hide.
  return row ? row->statCategory : EstatCategory::HIDE;
}

// Sheets ----------------------------------------------------------------------------------------

UnitBuild PlayerBuild(const UnitData& unit, const UnitInfoScript& row, std::int32_t petID) {
  // The ids are only a filter: `equips` follows the order of my.Items, not that of the slots, and
  // an id with no item there adds nothing. `regionPartyBuffs` stays absent, so a sheet made from
  // this build has no region buff of a party.
  auto worn = GetUnitEquipItemList(unit);
  UnitBuild build{.unitID = unit.UnitID,
                  .awake = unit.awake,
                  .level = ZKUserInfo::GetUnitLevel(unit),
                  .revolution = unit.revolution,
                  .overcome = unit.overcome,
                  .region = GetUnitRegion(row),
                  .accountStats = my.accountStatData,
                  .accountUnitStats = my.accountUnitStatData,
                  .equips = FindAll(my.Items, [&](auto& item) { return std::ranges::count(worn, item.ItemUID) > 0; }),
                  .forges = my.forgeData,
                  .equipUnitStats = my.equipmentUnitStats,
                  .artifact = ZKUserInfo::GetArtifactDataByItemUID(unit.artifact),
                  .petID = petID};
  if (auto pet = ZKUserInfo::GetPetEquipJewelData(petID)) {
    // Both pet slots are matched by uid, once among the jewel records and once among the items,
    // since the build carries both.
    auto inSlot = [&](std::int64_t uid) { return uid == pet->heroSlot || uid == pet->legendSlot; };
    build.petJewels = FindAll(my.petJewelData, [&](auto& jewel) { return inSlot(jewel.jewelUid); });
    build.petJewelItems = FindAll(my.Items, [&](auto& item) { return inSlot(item.ItemUID); });
    // The boost counts as long as its end lies later than the server's time in UTC.
    build.petBoost = pet->boostTime > ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
  }
  return build;
}

UnitPower GetUnitAllStatInfo(const UnitBuild& build, const UnitInfoScript& row) {
  auto [stats, passives] = DataManager::GetUnitStatData(build);
  UnitPower power{.passives = std::move(passives)};
  // `conditionStats` starts empty and has only this call to fill it, so the call must stay ahead
  // of the loops that price the entries.
  DataManager::CalcPetBattlePoint(stats, build, row.classType, build.region, power.conditionStats);
  auto price = [&](EStatType stat, std::int32_t value) {
    power.battlePoint += DataManager::CalcStatBattlePoint(stat, row.classType, build.region, value);
  };
  for (auto& entry : stats) {
    power.stats[entry->stat] = entry->val;
    // A stat that raises skills is priced like the others and also collected, because
    // GetBattlePoint needs it for the skill levels.
    if (ExtendedHelper::IsSkillLevelUpStat(entry->stat)) power.skillLevels.push_back(entry);
    price(entry->stat, entry->val);
  }
  // Condition stats add to the battle points but stay out of `power.stats`, as they don't hold for
  // every unit.
  for (auto& entry : power.conditionStats) price(entry->stat, std::int32_t(entry->val));
  return power;
}

std::int64_t GetTotalStat(const UnitData& unit, Define::ETOTAL_STATE kind) {
  auto row = DataManager::GetUnitInfo(unit.UnitID);
  if (!row) return 0;
  auto build = PlayerBuild(unit, *row);
  auto stats = DataManager::GetUnitStatData(build).stats;
  // A stat that has no entry in the sheet counts as 0. The sum is made in 64 bits, though the
  // sheet holds 32.
  auto value = [&](EStatType stat) {
    auto entry = Find(stats, &StatData::stat, stat);
    return entry ? std::int64_t(entry->val) : 0;
  };
  struct Shown {
    EStatType base, rate;
  };
  // Indexed by the value of `kind`, so the rows must keep the order of ETOTAL_STATE, and `kind`
  // must be 0, 1 or 2.
  static constexpr Shown shown[] = {{EStatType::ATK, EStatType::ATK_ENHANCE},
                                    {EStatType::LIFE, EStatType::LIFE_ENHANCE},
                                    {EStatType::DEF, EStatType::DEF_ENHANCE}};
  auto [base, rate] = shown[int(kind)];
  auto total = value(base) + value(GetAccountStatByClassType(row->classType, base)) +
               value(GetAccountStatByRegionType(build.region, base));
  // The rate works on the whole sum, class and region parts included, and its share is cut to a
  // whole number: a sum of 1302 at a rate of 0.25 gives 1302 + 325 = 1627.
  return total + std::int64_t(Extension::PPMToFloat(value(rate)) * float(total));
}

std::int64_t GetBattlePoint(const UnitData& unit, std::int32_t petID) {
  auto row = DataManager::GetUnitInfo(unit.UnitID);
  if (!row) return 0;
  auto power = GetUnitAllStatInfo(PlayerBuild(unit, *row, petID), *row);
  return power.battlePoint + GetSkillBattlePoint(unit.UnitID, my.SkillDatas, power.skillLevels);
}
std::int64_t GetSkillBattlePoint(std::int32_t unitID, const List<Ref<SkillData>>& learned, const StatSheet& raised) {
  std::int64_t total = 0;
  for (auto& skill : DataManager::GetSkillList(unitID)) {
    static constexpr int SkillLevel = 7, UltimateSkillLevel = 8;  // kinds of battle points
    auto own = Find(learned, &SkillData::skillID, skill->skillID);
    // Skills of other types get 0 and are skipped below, as are those the player hasn't learned.
    auto kind = skill->skillType == SkillType::UltimateSkill ? UltimateSkillLevel
                : IsOneOf(skill->skillType, SkillType::GodsWarter1, SkillType::GodsWarter2, SkillType::Passive)
                    ? SkillLevel
                    : 0;
    if (!own || !kind) continue;
    // The price is paid per level, raised levels included: at a price of 100, a skill of level 3
    // raised by 2 adds 100 * (3 + 2) = 500. Without a price row it adds nothing.
    if (auto price = Tables().OtherBattlePointInfo.Find(&OtherBattlePointInfoScript::battleType, kind))
      total += price->battlePoint * (own->skillLevel + ExtendedHelper::SkillLevelUPCount(raised, skill->skillType));
  }
  return total;
}

// Nothing is filtered by stat here, so the sheet may also hold stats that raise no skill.
StatSheet GetSkillLevelStat(const UnitData& unit) {
  auto stats = StatSheet::Empty();
  // Only Ancient units gain from overcoming, and the steps add up: at overcome 3, the rows for 1,
  // 2 and 3 all count.
  if (DataManager::GetUnitRarity(unit.UnitID) == ItemRarity::Ancient)
    for (auto& step : Tables().UnitOvercomeInfo.All(&UnitOvercomeInfoScript::unitRarity, ItemRarity::Ancient))
      if (step->overcome <= unit.overcome && step->statType > EStatType::NONE)
        ExtendedHelper::AddStatData(stats, step->statType, std::int32_t(step->statVal));
  DataManager::GetEquipArtifactStat(stats, ZKUserInfo::GetArtifactDataByItemUID(unit.artifact));
  return stats;
}

}  // namespace DataManagerExtension
