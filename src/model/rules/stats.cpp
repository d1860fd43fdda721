/*
 * Classifies stat, skill and effect types, and sums stat values into lists that hold one entry for
 * each key. The classifiers test enum values against ranges or short lists, so they depend on the
 * order in which the enums are declared. The adders go through FindOrAdd, which returns the entry
 * inside the list, and then change its value in place. SkillLevelUPCount reads such a list of sums
 * to find by how many levels a skill is raised.
 */
#include "model/rules/stats.hpp"

#include "model/rules/numbered.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/one_of.hpp"

using Defines::EStatType;
using Defines::SkillType;

namespace ExtendedHelper {
namespace {

// Both ends belong to the range, so a single value is written as {X, X}.
template <class E>
struct Range {
  E first, last;
};
// Values are compared by their number: an enumerator inserted between `first` and `last` joins the
// range without any change here.
template <class E, std::size_t N>
constexpr bool IsIn(const Range<E> (&ranges)[N], E value) {
  for (auto& range : ranges)
    if (value >= range.first && value <= range.last) return true;
  return false;
}

constexpr auto forgeTypes = NUMBERED(EquipmentForgeData, statType, 3);
constexpr auto forgeValues = NUMBERED(EquipmentForgeData, statValue, 3);
// One column for each level from 1 to 30; a table with more levels needs this number raised.
constexpr auto skillLevels = NUMBERED(UnitSkillArgScript, Lv, 30);

// The entry that matches, made by `make` when there is none.
template <class T, class Match, class Make>
Ref<T> FindOrAdd(List<Ref<T>>& list, Match match, Make make) {
  // `make` must set all the fields that `match` compares, or the next call would miss the entry
  // and add another. Entries must not be null, and a new one starts from what New gives it.
  for (auto& entry : list)
    if (match(*entry)) return entry;
  auto entry = New<T>();
  make(*entry);
  list.push_back(entry);
  return entry;
}

}  // namespace

bool IsPercentageStat(EStatType type) {
  using enum EStatType;
  // These are the exceptions inside the span from ATK to RICEPOT_START_FIXED_CRITICAL, where a
  // stat is otherwise a plain number.
  static constexpr Range<EStatType> percentages[] = {
      {PENETRATION, PENETRATION},
      {ATK_ENHANCE, REDEUCE_CRITICAL_DAMAGE},
      {REVAVOVEZ_ATK_SPEED, REVAVOVEZ_ATK_SPEED},
      {REVAVOVEZ_CIRITICAL_DAMAGE, REVAVOVEZ_CIRITICAL_DAMAGE},
      {SPEAR_BEARER_ATK_SPEED, SPEAR_BEARER_ATK_SPEED},
      {SPEAR_BEARER_CIRITICAL_DAMAGE, SPEAR_BEARER_CIRITICAL_DAMAGE},
      {LIGHT_BEARER_ATK_SPEED, LIGHT_BEARER_ATK_SPEED},
      {LIGHT_BEARER_CIRITICAL_DAMAGE, LIGHT_BEARER_CIRITICAL_DAMAGE},
      {SCOUT_ATK_SPEED, SCOUT_ATK_SPEED},
      {SCOUT_CIRITICAL_DAMAGE, SCOUT_CIRITICAL_DAMAGE},
      {WAVE_CONTROLLER_ATK_SPEED, WAVE_CONTROLLER_ATK_SPEED},
      {WAVE_CONTROLLER_CIRITICAL_DAMAGE, WAVE_CONTROLLER_CIRITICAL_DAMAGE},
      {ATK_SPEED, PASSIVE},
      {PHYSICAL_DAMAGE_UP, DELETE16},
      {REVAVOVEZ_DAMAGE_UP, AFTER_NORMAL_3_DAMAGE_UP_5_SEC},
      {AFTER_HIT_10_DAMAGE_DOWN_3_SEC, ALWAYS_DAMAGE_UP},
      {RATE_3_NORMAL_ATK_SPEED_UP_5_SEC, PVE_AFFECTED_ENEMY_REDUCE_DAMAGE},
      {SKILL_DAMAGE_REDUCE, SKILL_DAMAGE_REDUCE},
      {INCREASE_STAT_ATK_VALUE, GET_HP_SHIELD_INCREASE_DAMAGE_UP},
      {TAKE_REDUCE_DAMAGE, HIT_RATE_UP}};
  // This goes first, so that neither the span nor the table can claim it. Outside the span
  // everything else is a percentage, including an enumerator added after its end.
  if (type == AddMaxInventory) return false;
  return type < ATK || type > RICEPOT_START_FIXED_CRITICAL || IsIn(percentages, type);
}
bool IsConditionStat(EStatType type) {
  return IsOneOf(type, EStatType::AFFECTED_ENEMY_REDUCE_DAMAGE, EStatType::PVE_AFFECTED_ENEMY_REDUCE_DAMAGE,
                 EStatType::AFFECTED_ENEMY_IGNORE_CC);
}
bool IsSkillLevelUpStat(EStatType type) {
  return (type >= EStatType::ACTIVE_SKILL1_LEVELUP && type <= EStatType::PASSIVE_SKILL_LEVELUP) ||
         IsOneOf(type, EStatType::TR_SKILL_LEVELUP, EStatType::ALL_SKILL_LEVELUP);
}
bool IsPercentageArg(Define::ESKILL_EFFECT_TYPE type) {
  using enum Define::ESKILL_EFFECT_TYPE;
  // The list names the exceptions, so a new effect type counts as a percentage until it is added
  // here. The buff, debuff and unit effect versions work the other way round and name the
  // percentages.
  return !IsOneOf(type, FIXED, BUFF_FIXED, DEBUFF_FIXED, ACCOUNT_RATE);
}
bool IsPercentageArg(Define::EBUFF_TYPE type) {
  using enum Define::EBUFF_TYPE;
  static constexpr Range<Define::EBUFF_TYPE> percentages[] = {{LINK, LINK},
                                                              {DAMAGE_DOWN, REFELECT},
                                                              {ATK_SPEED_UP, HIT_RATE_UP},
                                                              {WEAK_DAMAEG_UP, DAMAGE_UP},
                                                              {DEF_UP_PER, DEF_UP_PER},
                                                              {REGULAR_DAMAGE_UP, FREEDOM_DAMAGE_UP},
                                                              {SYSTEM_DAMAGE_UP_DOWN, DEBUFF_DURATION_DOWN},
                                                              {STACK_PHYSICAL_DAMAGE_UP, STACK_PHYSICAL_DAMAGE_UP},
                                                              {ORIGIN_ATK_UP, BUFF_HIT_RATE_UP_PER}};
  return IsIn(percentages, type);
}
bool IsPercentageArg(Define::EDEBUFF_TYPE type) {
  return IsOneOf(type, Define::EDEBUFF_TYPE::CRITICAL_DAMAGE_DOWN_PER, Define::EDEBUFF_TYPE::DEF_DOWN_PER);
}
bool IsPercentageArg(Define::EUNIT_EFFECT_TYPE type) {
  using enum Define::EUNIT_EFFECT_TYPE;
  return IsOneOf(type, HP_STEAL, DOT_HEAL, SHIELD, SHIELD_REMOVE);
}
bool IsUseArg(Define::EBUFF_TYPE type) {
  using enum Define::EBUFF_TYPE;
  // Buffs that take no argument; one that is in none of these ranges is said to use its argument.
  static constexpr Range<Define::EBUFF_TYPE> without[] = {{NONE, IGNORE_DAMAGE},
                                                          {IMMOTAL, HIDE},
                                                          {CRITICAL_100PER, CRITICAL_100PER},
                                                          {IGNORE_SELECTED_DEBUFF, IGNORE_SELECTED_DEBUFF}};
  return !IsIn(without, type);
}

void AddStatData(List<Ref<StatData>>& stats, EStatType type, std::int32_t value) {
  // A zero value adds no entry, but an entry can still sink to zero: 5 and then -5 leave it in the
  // list with 0.
  if (type == EStatType::PASSIVE || !value) return;
  FindOrAdd(
      stats, [=](auto& entry) { return entry.stat == type; }, [=](auto& entry) { entry.stat = type; })
      ->val += value;
}
void AddConditionStatData(List<Ref<ConditionStatData>>& stats, EStatType type, std::int64_t value,
                          Defines::UnitRegionType limitRegion, Defines::EUNIT_CLASS_TYPE limitUnitClass,
                          std::int32_t limitUnitID) {
  if (!IsConditionStat(type) || !value) return;
  // The limits are part of the key. The same stat with 100 for unit 5 and 100 for unit 6 stays two
  // entries, and 50 more for unit 5 makes the first one 150.
  auto same = [=](auto& entry) {
    return entry.stat == type && entry.limitRegion == limitRegion && entry.limitUnitClass == limitUnitClass &&
           entry.limitUnitID == limitUnitID;
  };
  auto fill = [=](auto& entry) {
    entry.stat = type;
    entry.limitRegion = limitRegion;
    entry.limitUnitClass = limitUnitClass;
    entry.limitUnitID = limitUnitID;
  };
  FindOrAdd(stats, same, fill)->val += value;
}
void GetForgeStats(const EquipmentForgeData& forge, List<Ref<StatData>>& stats) {
  // Lines without a type are skipped here because AddStatData would accept NONE. Two lines of the
  // same type are summed, so 3 and 4 give one entry of 7, on top of what `stats` held before.
  for (int line = 1; line <= forgeTypes.size(); ++line)
    if (auto type = forgeTypes.Get(forge, line); type != EStatType::NONE)
      AddStatData(stats, type, std::int32_t(forgeValues.Get(forge, line)));
}
void GetForgeStats(const List<Ref<EquipmentForgeData>>& forges, List<Ref<StatData>>& stats) {
  for (auto& forge : forges) GetForgeStats(*forge, stats);
}

std::array<StatPair, 2> GetCollectionStatList(const AgitCollectionStatScript& collection) {
  // Both pairs are returned without a test, so the caller has to deal with one that is not filled.
  return {{{collection.reward1statType, collection.reward1statVal},
           {collection.reward2statType, collection.reward2statVal}}};
}

Ref<AccountStatData> GetAccountStatData(List<Ref<AccountStatData>>& stats, Defines::AccountStatType source,
                                        EStatType type) {
  // Looking up is enough to add an entry, so the list may grow even when the caller only wants to
  // read. The source is part of the key: one stat from two sources has two entries.
  return FindOrAdd(
      stats, [=](auto& entry) { return entry.accountStatType == source && entry.statType == type; },
      [=](auto& entry) { entry.accountStatType = source, entry.statType = type; });
}
Ref<AccountStatData> AddAccountStatData(List<Ref<AccountStatData>>& stats, Defines::AccountStatType source,
                                        EStatType type, std::int64_t value) {
  // Unlike AddStatData, a value of 0 is not turned away and still leaves an entry behind.
  auto entry = GetAccountStatData(stats, source, type);
  entry->totalVal += value;
  return entry;
}
Ref<AccountStatData> AddAccountStatData(List<Ref<AccountStatData>>& stats, const AccountStatData& add) {
  return AddAccountStatData(stats, add.accountStatType, add.statType, add.totalVal);
}
Ref<AccountStatData> SetAccountStatData(List<Ref<AccountStatData>>& stats, Defines::AccountStatType source,
                                        EStatType type, std::int64_t value) {
  // Replaces where Add sums: with a total of 10, setting 5 gives 5 and adding 5 gives 15.
  auto entry = GetAccountStatData(stats, source, type);
  entry->totalVal = value;
  return entry;
}
Ref<AccountStatData> SetAccountStatData(List<Ref<AccountStatData>>& stats, const AccountStatData& set) {
  return SetAccountStatData(stats, set.accountStatType, set.statType, set.totalVal);
}

std::int64_t GetSkillValue(const UnitSkillArgScript& arg, std::int32_t level) {
  return skillLevels.Get(arg, level, arg.Lv1);
}
SkillType GetSkillType(Defines::ZubEquipSkillSlot slot) {
  return IsOneOf(slot, Defines::ZubEquipSkillSlot::passiveSkill1, Defines::ZubEquipSkillSlot::passiveSkill2)
             ? SkillType::FriendShipPassive
             : SkillType::FriendShip;
}

std::int32_t SkillLevelUPCount(const List<Ref<StatData>>& stats, SkillType skill) {
  // `own` is the stat that raises this skill alone, and `withAll` says whether ALL_SKILL_LEVELUP
  // raises it too. With TR_SKILL_LEVELUP at 2 and ALL_SKILL_LEVELUP at 3, Metamorphosis gets 2. A
  // skill that is not listed gets 0.
  static constexpr struct {
    SkillType skill;
    EStatType own;
    bool withAll;
  } raised[] = {{SkillType::GodsWarter1, EStatType::ACTIVE_SKILL1_LEVELUP, true},
                {SkillType::GodsWarter2, EStatType::ACTIVE_SKILL2_LEVELUP, true},
                {SkillType::UltimateSkill, EStatType::ULTIMATE_SKILL_LEVELUP, true},
                {SkillType::Passive, EStatType::PASSIVE_SKILL_LEVELUP, true},
                {SkillType::Metamorphosis, EStatType::TR_SKILL_LEVELUP, false},
                {SkillType::SpecialNormalAttack, EStatType::TR_SKILL_LEVELUP, false}};
  std::int32_t levels = 0;
  for (auto& entry : raised)
    if (entry.skill == skill)
      for (auto& stat : stats)
        if (stat->stat == entry.own || (entry.withAll && stat->stat == EStatType::ALL_SKILL_LEVELUP))
          levels += stat->val;
  // The limit applies to the sum, not to each stat: 8 from its own and 3 from all make 11, which
  // comes back as 10.
  return std::min(levels, 10);
}

double GetMembershipBuffValue(const MembershipBuffScript& buff) {
  if (!IsOneOf(buff.buffType, Defines::BuffType::AddItemDropChance, Defines::BuffType::AddItemCountRate))
    return double(buff.buffValue);
  // Turning the value into a double first keeps the fraction in the division: 125'000 becomes 12.5
  // before rounding.
  return Extension::DecimalRound(double(buff.buffValue) * 100 / 1'000'000, Define::DECIMALROUND::Round, 1);
}

}  // namespace ExtendedHelper

int Extension::SkillTypeOrder(SkillType type) {
  // The position in this list is the sort key, so UltimateSkill gives 5. A type that is not
  // listed, such as SpecialNormalAttack, gives 9 and sorts after all the others.
  static constexpr SkillType order[] = {
      SkillType::None,          SkillType::GodsWarter1,  SkillType::GodsWarter2,
      SkillType::Passive,       SkillType::NormalAttack, SkillType::UltimateSkill,
      SkillType::Metamorphosis, SkillType::FriendShip,   SkillType::FriendShipPassive};
  return int(std::find(std::begin(order), std::end(order), type) - std::begin(order));
}
