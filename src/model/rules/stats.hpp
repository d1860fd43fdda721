#pragma once
// Stats, buffs and skill effects: how their values are shown, how they add up, and what skills take
// from them.
#include "client.hpp"

namespace ExtendedHelper {

bool IsPercentageStat(Defines::EStatType type);
bool IsConditionStat(Defines::EStatType type);
bool IsSkillLevelUpStat(Defines::EStatType type);
constexpr bool IsStatValueNoView(Defines::EStatType type) { return type == Defines::EStatType::OPEN_PET_EQUIP_GEM; }
bool IsPercentageArg(Define::ESKILL_EFFECT_TYPE type);
bool IsPercentageArg(Define::EBUFF_TYPE type);
bool IsPercentageArg(Define::EDEBUFF_TYPE type);
bool IsPercentageArg(Define::EUNIT_EFFECT_TYPE type);
bool IsUseArg(Define::EBUFF_TYPE type);

// Sums keep one entry for each stat, in the order in which the stats first came up.
void AddStatData(List<Ref<StatData>>& stats, Defines::EStatType type, std::int32_t value);
void AddConditionStatData(List<Ref<ConditionStatData>>& stats, Defines::EStatType type, std::int64_t value,
                          Defines::UnitRegionType limitRegion, Defines::EUNIT_CLASS_TYPE limitUnitClass,
                          std::int32_t limitUnitID);
void GetForgeStats(const EquipmentForgeData& forge, List<Ref<StatData>>& stats);
void GetForgeStats(const List<Ref<EquipmentForgeData>>& forges, List<Ref<StatData>>& stats);

using StatPair = std::pair<Defines::EStatType, std::int64_t>;
std::array<StatPair, 2> GetCollectionStatList(const AgitCollectionStatScript& collection);

// Sums of the whole account; each gives the entry that it made or changed.
Ref<AccountStatData> GetAccountStatData(List<Ref<AccountStatData>>& stats, Defines::AccountStatType source,
                                        Defines::EStatType type);
Ref<AccountStatData> AddAccountStatData(List<Ref<AccountStatData>>& stats, Defines::AccountStatType source,
                                        Defines::EStatType type, std::int64_t value);
Ref<AccountStatData> AddAccountStatData(List<Ref<AccountStatData>>& stats, const AccountStatData& add);
Ref<AccountStatData> SetAccountStatData(List<Ref<AccountStatData>>& stats, Defines::AccountStatType source,
                                        Defines::EStatType type, std::int64_t value);
Ref<AccountStatData> SetAccountStatData(List<Ref<AccountStatData>>& stats, const AccountStatData& set);

// Skills
std::int64_t GetSkillValue(const UnitSkillArgScript& arg, std::int32_t level);
Defines::SkillType GetSkillType(Defines::ZubEquipSkillSlot slot);
std::int32_t SkillLevelUPCount(const List<Ref<StatData>>& stats, Defines::SkillType skill);  // 10 at most

double GetMembershipBuffValue(const MembershipBuffScript& buff);  // as players read it

}  // namespace ExtendedHelper

namespace Extension {

int SkillTypeOrder(Defines::SkillType type);  // in a unit's list of skills

}  // namespace Extension
