#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/stat_sheet.hpp"

void UnitLogicStat::Set(const UnitBaseData& data, const UnitInfoScript& unit, const DungeonPlayerInfo& side, ECONTENT_TYPE content) { NotBuiltYet(); }
void UnitLogicStat::Clear() { NotBuiltYet(); }
void UnitLogicStat::SetCustomStat(EStatType type, std::int64_t maxHp) { NotBuiltYet(); }
bool UnitLogicStat::CheckUseAbleStat(EStatType type) const { NotBuiltYet(); }
void UnitLogicStat::UseStat(EStatType type) { NotBuiltYet(); }
void UnitLogicStat::AddStartUsableStat(EStatType type) { NotBuiltYet(); }
bool UnitLogicStat::IsStartUsableStat(EStatType type) const { NotBuiltYet(); }
void UnitLogicStat::UseStartUsableStat(EStatType type) { NotBuiltYet(); }
void UnitLogicStat::SetSkillStack(Define::SkillStack kind, int count, bool force) { NotBuiltYet(); }
int UnitLogicStat::GetSkillStack(Define::SkillStack kind) const { NotBuiltYet(); }
void UnitLogicBuffStat::AddBuffValue(EBUFF_TYPE type, float value, int times, UnitRegionType region, ECONTENT_TYPE content) { NotBuiltYet(); }
void UnitLogicBuffStat::AddDebuffValue(EDEBUFF_TYPE type, float value, int times) { NotBuiltYet(); }
