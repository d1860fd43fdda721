#include "model/rules/stats.hpp"

#include "model/rules/numbered.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/one_of.hpp"

using Defines::EStatType;
using Defines::SkillType;

namespace ExtendedHelper {
namespace {

struct Range {
  int first, last;
};
template <std::size_t N>
constexpr bool IsIn(const Range (&ranges)[N], int value) {
  for (auto& range : ranges)
    if (value >= range.first && value <= range.last) return true;
  return false;
}

// The numbers of EStatType and Define::EBUFF_TYPE, which are many.
constexpr Range percentageStats[] = {{2, 2},     {9, 20},    {24, 24},   {27, 27},   {33, 33},
                                     {36, 36},   {42, 42},   {45, 45},   {51, 51},   {54, 54},
                                     {60, 60},   {63, 63},   {66, 68},   {71, 90},   {161, 190},
                                     {193, 197}, {199, 234}, {236, 236}, {246, 251}, {254, 256}};
constexpr int firstStat = 1, lastStat = 257;  // whatever lies outside is a percentage, too
constexpr Range percentageBuffs[] = {{7, 7},   {10, 11}, {15, 24}, {26, 33}, {35, 35},
                                     {46, 49}, {51, 61}, {64, 64}, {66, 69}};
constexpr Range buffsWithoutArg[] = {{0, 5}, {8, 9}, {25, 25}, {72, 72}};

constexpr auto forgeTypes = NUMBERED(EquipmentForgeData, statType, 3);
constexpr auto forgeValues = NUMBERED(EquipmentForgeData, statValue, 3);
constexpr auto skillLevels = NUMBERED(UnitSkillArgScript, Lv, 30);

// The entry that matches, made by `make` when there is none.
template <class T, class Match, class Make>
Ref<T> FindOrAdd(List<Ref<T>>& list, Match match, Make make) {
  for (auto& entry : list)
    if (match(*entry)) return entry;
  auto entry = New<T>();
  make(*entry);
  list.push_back(entry);
  return entry;
}

}  // namespace

bool IsPercentageStat(EStatType type) {
  if (type == EStatType::AddMaxInventory) return false;
  return int(type) < firstStat || int(type) > lastStat || IsIn(percentageStats, int(type));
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
  return !IsOneOf(type, FIXED, BUFF_FIXED, DEBUFF_FIXED, ACCOUNT_RATE);
}
bool IsPercentageArg(Define::EBUFF_TYPE type) { return IsIn(percentageBuffs, int(type)); }
bool IsPercentageArg(Define::EDEBUFF_TYPE type) {
  return IsOneOf(type, Define::EDEBUFF_TYPE::CRITICAL_DAMAGE_DOWN_PER, Define::EDEBUFF_TYPE::DEF_DOWN_PER);
}
bool IsPercentageArg(Define::EUNIT_EFFECT_TYPE type) {
  using enum Define::EUNIT_EFFECT_TYPE;
  return IsOneOf(type, HP_STEAL, DOT_HEAL, SHIELD, SHIELD_REMOVE);
}
bool IsUseArg(Define::EBUFF_TYPE type) { return !IsIn(buffsWithoutArg, int(type)); }

void AddStatData(List<Ref<StatData>>& stats, EStatType type, std::int32_t value) {
  if (type == EStatType::PASSIVE || !value) return;
  FindOrAdd(
      stats, [=](auto& entry) { return entry.stat == type; }, [=](auto& entry) { entry.stat = type; })
      ->val += value;
}
void AddConditionStatData(List<Ref<ConditionStatData>>& stats, EStatType type, std::int64_t value,
                          Defines::UnitRegionType limitRegion, Defines::EUNIT_CLASS_TYPE limitUnitClass,
                          std::int32_t limitUnitID) {
  if (!IsConditionStat(type) || !value) return;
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
  for (int line = 1; line <= forgeTypes.size(); ++line)
    if (auto type = forgeTypes.Get(forge, line); type != EStatType::NONE)
      AddStatData(stats, type, std::int32_t(forgeValues.Get(forge, line)));
}
void GetForgeStats(const List<Ref<EquipmentForgeData>>& forges, List<Ref<StatData>>& stats) {
  for (auto& forge : forges) GetForgeStats(*forge, stats);
}

std::array<StatPair, 2> GetCollectionStatList(const AgitCollectionStatScript& collection) {
  return {{{collection.reward1statType, collection.reward1statVal},
           {collection.reward2statType, collection.reward2statVal}}};
}
std::int64_t GetCalculateStat(EStatType type, const std::vector<StatPair>& stats) {
  std::int64_t sum = 0;
  for (auto& [stat, value] : stats)
    if (stat == type) sum += value;
  return sum;
}

Ref<AccountStatData> GetAccountStatData(List<Ref<AccountStatData>>& stats, Defines::AccountStatType source,
                                        EStatType type) {
  return FindOrAdd(
      stats, [=](auto& entry) { return entry.accountStatType == source && entry.statType == type; },
      [=](auto& entry) { entry.accountStatType = source, entry.statType = type; });
}
Ref<AccountStatData> AddAccountStatData(List<Ref<AccountStatData>>& stats, Defines::AccountStatType source,
                                        EStatType type, std::int64_t value) {
  auto entry = GetAccountStatData(stats, source, type);
  entry->totalVal += value;
  return entry;
}
Ref<AccountStatData> AddAccountStatData(List<Ref<AccountStatData>>& stats, const AccountStatData& add) {
  return AddAccountStatData(stats, add.accountStatType, add.statType, add.totalVal);
}
Ref<AccountStatData> SetAccountStatData(List<Ref<AccountStatData>>& stats, Defines::AccountStatType source,
                                        EStatType type, std::int64_t value) {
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
  return std::min(levels, 10);
}

double GetMembershipBuffValue(const MembershipBuffScript& buff) {
  if (!IsOneOf(buff.buffType, Defines::BuffType::AddItemDropChance, Defines::BuffType::AddItemCountRate))
    return double(buff.buffValue);
  return Extension::DecimalRound(double(buff.buffValue) * 100 / 1'000'000, Define::DECIMALROUND::Round, 1);
}

}  // namespace ExtendedHelper

int Extension::SkillTypeOrder(SkillType type) {
  static constexpr SkillType order[] = {
      SkillType::None,          SkillType::GodsWarter1,  SkillType::GodsWarter2,
      SkillType::Passive,       SkillType::NormalAttack, SkillType::UltimateSkill,
      SkillType::Metamorphosis, SkillType::FriendShip,   SkillType::FriendShipPassive};
  return int(std::find(std::begin(order), std::end(order), type) - std::begin(order));
}
