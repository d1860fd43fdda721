#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/operations.hpp"

namespace UnitLogicExtension {

UnitList CheckTeam(const UnitLogic& unit, const UnitList& candidates, bool sameTeam) { NotBuiltYet(); }
UnitList GetCheckAliveStateUnits(const Sides& sides) { NotBuiltYet(); }
UnitList GetCheckDieStateUnits(const Sides& sides) { NotBuiltYet(); }
FoundUnits SearchUnitAround(const UnitLogic& unit, float distance) { NotBuiltYet(); }
FoundUnits SearchUnitRectRange(const UnitLogic& unit, float length, Vec3 position) { NotBuiltYet(); }
UnitList CheckTargetCompareHpState(const UnitLogic& unit, const UnitList& all, Define::TargetCompareHPState state) { NotBuiltYet(); }
UnitLogic* CompareUnitPosition(const UnitLogic& unit, const UnitList& all, Define::TargetPositionState state) { NotBuiltYet(); }
UnitLogic* CompareUnitClassType(const UnitLogic& unit, const UnitList& all, EUNIT_CLASS_TYPE type) { NotBuiltYet(); }
UnitLogic* CompareUnitElementType(const UnitLogic& unit, const UnitList& all, EUNIT_ELEMENT_TYPE type) { NotBuiltYet(); }
UnitLogic* CompareUnitRegionType(const UnitLogic& unit, const UnitList& all, UnitRegionType type) { NotBuiltYet(); }
UnitList CompareUnitsClassType(const UnitList& all, EUNIT_CLASS_TYPE type) { NotBuiltYet(); }
UnitList CompareUnitsElementType(const UnitList& all, EUNIT_ELEMENT_TYPE type) { NotBuiltYet(); }
UnitList CompareUnitsRegionType(const UnitList& all, UnitRegionType type) { NotBuiltYet(); }
UnitLogic* CompareUnitStatType(const UnitList& all, Define::EUNIT_COMPARE_STAT stat, bool highest) { NotBuiltYet(); }
UnitLogic* CompareUnitRateConditionType(const UnitList& all, Define::EUNIT_COMPARE_STAT_PER rate, bool highest) { NotBuiltYet(); }
UnitList CompareUnitsFriendShip(const UnitList& all, std::int32_t zubUnitID, bool isAll) { NotBuiltYet(); }
UnitList GetCheckBuffUnits(const UnitLogic& unit, const Sides& sides, EBUFF_TYPE type, bool isTeam) { NotBuiltYet(); }
UnitList GetCheckDeBuffUnits(const UnitLogic& unit, const Sides& sides, EDEBUFF_TYPE type, bool isTeam) { NotBuiltYet(); }
UnitList GetCheckCCUnits(const UnitLogic& unit, const Sides& sides, CcType type, bool isTeam) { NotBuiltYet(); }
UnitList GetCheckDotUnits(const UnitLogic& unit, const Sides& sides, EDOT_DAMAGE_TYPE type, bool isTeam) { NotBuiltYet(); }
UnitList GetCheckHpShieldUnits(const UnitLogic& unit, const Sides& sides, bool isTeam) { NotBuiltYet(); }
UnitList GetCheckAnyCondition(const UnitLogic& unit, const Sides& sides, Define::ESEARCH_CONDITION_BUFF_TYPE type, bool isTeam) { NotBuiltYet(); }
bool CompareSkillTargetType(const UnitLogic& unit, ESKILL_TARGET_TYPE type, std::int32_t value) { NotBuiltYet(); }
bool CheckTargetInboundPosition(const UnitLogic& unit, const UnitLogic* target) { NotBuiltYet(); }

}  // namespace UnitLogicExtension
