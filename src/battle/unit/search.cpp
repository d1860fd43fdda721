/*
 * Answers questions about units: which of them fit a condition, and which one is nearest,
 * farthest, highest or lowest. Lists are filtered by Those, whole sides by ThoseOf, and Extreme
 * picks a single unit; the public functions mostly combine these three with a small predicate or
 * measure. The units are read and not changed, and each filter builds a new list. A search for one
 * unit gives null when nobody fits, so callers must test the result.
 */
#include "battle/unit/operations.hpp"

namespace UnitLogicExtension {

namespace {

// Keeps the order of the input. Empty entries are dropped before match runs, so a predicate gets a
// real unit and needs no null test.
template <class Match>
UnitList Those(const UnitList& units, Match&& match) {
  UnitList found;
  for (auto& unit : units) if (unit && match(*unit)) found.push_back(unit);
  return found;
}

// Of all units of the sides, in their order.
template <class Match>
UnitList ThoseOf(const Sides& sides, Match&& match) {
  UnitList found;
  for (auto& side : sides)
    if (side) for (auto& unit : side->listUnit) if (unit && match(*unit)) found.push_back(unit);
  return found;
}
// With isTeam the unit itself is among the candidates, since it shares its own team. The team is
// tested first, so match runs just for units of the wanted side.
template <class Match>
UnitList ThoseOfTeam(const UnitLogic& unit, const Sides& sides, bool isTeam, Match&& match) {
  return ThoseOf(sides, [&](auto& other) { return unit.CheckSameTeam(other) == isTeam && match(other); });
}

// The first of those for which nobody else does better.
template <class Measure>
UnitLogic* Extreme(const UnitList& units, bool highest, Measure&& measure) {
  UnitLogic* best = nullptr;
  // The zero put here is no candidate: while best is null the first unit is taken whatever its
  // value. The decltype doesn't evaluate its operand, so the null best is not dereferenced.
  decltype(measure(*best)) bestValue{};
  for (auto& unit : units) {
    if (!unit) continue;
    auto value = measure(*unit);
    // The strict comparison keeps the earlier unit on a tie. Looking for the lowest of 50, 30, 30:
    // 50 is taken first, the first 30 replaces it, and the second 30 is passed over.
    if (best && !(highest ? value > bestValue : value < bestValue)) continue;
    best = unit.get();
    bestValue = value;
  }
  return best;
}
// The distance includes height. If the unit is in the list itself it measures 0, which nobody can
// undercut, so callers who want somebody else must take it out first.
UnitLogic* Nearest(const UnitLogic& unit, const UnitList& units) {
  return Extreme(units, false, [&](auto& other) { return (unit.Position() - other.Position()).Length(); });
}

// Captures the type by value, because the predicate outlives this call. A unit without a catalogue
// entry belongs to no class, and likewise to no element below.
auto IsOfClass(EUNIT_CLASS_TYPE type) {
  return [=](const UnitLogic& unit) { return unit.unitInfoScript && unit.unitInfoScript->classType == type; };
}
auto IsOfElement(EUNIT_ELEMENT_TYPE type) {
  return [=](const UnitLogic& unit) { return unit.unitInfoScript && unit.unitInfoScript->elementalType == type; };
}
// Needs no test of the catalogue entry: GetUnitRegion falls back to the spawn record.
auto IsOfRegion(UnitRegionType type) {
  return [=](const UnitLogic& unit) { return unit.GetUnitRegion() == type; };
}

}  // namespace

UnitList GetMyTeam(const UnitLogic& unit, const UnitList& candidates) {
  return Those(candidates, [&](auto& other) { return unit.CheckSameTeam(other); });
}
// Hidden opponents are left out, while GetMyTeam keeps hidden allies.
UnitList GetOtherTeam(const UnitLogic& unit, const UnitList& candidates) {
  return Those(candidates, [&](auto& other) { return !unit.CheckSameTeam(other) && !other.IsHide(); });
}
// Decoys are left out here and in the search for the dead, so the two lists together hold just the
// units of type UNIT.
UnitList GetCheckAliveStateUnits(const Sides& sides) {
  return ThoseOf(sides, [](auto& unit) { return unit.unitPlayType == UnitPlayType::UNIT && !unit.IsDie(); });
}
UnitList GetCheckDieStateUnits(const Sides& sides) {
  return ThoseOf(sides, [](auto& unit) { return unit.unitPlayType == UnitPlayType::UNIT && unit.IsDie(); });
}
FoundUnits SearchUnitAround(const UnitLogic& unit, float distance) {
  return SearchUnitRectRange(unit, distance, unit.Position());
}
FoundUnits SearchUnitRectRange(const UnitLogic& unit, float length, Vec3 position) {
  return unit.owner->battleInfo->SearchUnit(&unit, position, length);
}

// Compares strictly against the unit's own values, so the unit itself passes under None alone. For
// a unit with 50 of 100 HP, another with 80 of 200 passes CompareHighHP (80 > 50) but not
// CompareRatioHighHP (0.4 < 0.5).
UnitList CheckTargetCompareHpState(const UnitLogic& unit, const UnitList& all, Define::TargetCompareHPState state) {
  using enum Define::TargetCompareHPState;
  return Those(all, [&](auto& other) {
    switch (state) {
      case None: return true;
      case CompareHighHP: return other.hp > unit.hp;
      case CompareLowHP: return other.hp < unit.hp;
      case CompareHighFullHP: return other.numbers.GetFullHp() > unit.numbers.GetFullHp();
      case CompareLowFullHP: return other.numbers.GetFullHp() < unit.numbers.GetFullHp();
      case CompareRatioHighHP: return other.GetHpRatio() > unit.GetHpRatio();
      case CompareRatioLowHP: return other.GetHpRatio() < unit.GetHpRatio();
    }
    return false;
  });
}

UnitLogic* CompareUnitPosition(const UnitLogic& unit, const UnitList& all, Define::TargetPositionState state) {
  using enum Define::TargetPositionState;
  // Without a rule the first entry is returned as it is, even if it is the unit itself.
  if (state == None) return all.empty() ? nullptr : all[0].get();
  if (state != FarthestObject && state != NearObject) return nullptr;
  // The unit has to go first, or it would win every search for the nearest with its distance of 0.
  auto others = Those(all, [&](auto& other) { return &other != &unit; });
  return Extreme(others, state == FarthestObject,
                 [&](auto& other) { return (unit.Position() - other.Position()).Length(); });
}
UnitLogic* CompareUnitClassType(const UnitLogic& unit, const UnitList& all, EUNIT_CLASS_TYPE type) {
  return Nearest(unit, Those(all, IsOfClass(type)));
}
UnitLogic* CompareUnitElementType(const UnitLogic& unit, const UnitList& all, EUNIT_ELEMENT_TYPE type) {
  return Nearest(unit, Those(all, IsOfElement(type)));
}
UnitLogic* CompareUnitRegionType(const UnitLogic& unit, const UnitList& all, UnitRegionType type) {
  return Nearest(unit, Those(all, IsOfRegion(type)));
}
UnitList CompareUnitsClassType(const UnitList& all, EUNIT_CLASS_TYPE type) { return Those(all, IsOfClass(type)); }
UnitList CompareUnitsElementType(const UnitList& all, EUNIT_ELEMENT_TYPE type) { return Those(all, IsOfElement(type)); }
UnitList CompareUnitsRegionType(const UnitList& all, UnitRegionType type) { return Those(all, IsOfRegion(type)); }

UnitLogic* CompareUnitStatType(const UnitList& all, Define::EUNIT_COMPARE_STAT stat, bool highest) {
  using enum Define::EUNIT_COMPARE_STAT;
  switch (stat) {
    case ATK: return Extreme(all, highest, [](auto& unit) { return unit.numbers.GetAtk(); });
    case CURRENT_HP: return Extreme(all, highest, [](auto& unit) { return unit.hp; });
    case MAX_HP: return Extreme(all, highest, [](auto& unit) { return unit.numbers.GetFullHp(); });
  }
  return nullptr;
}
// The current HP is the one rate handled; another value gives null, the same answer as an empty
// list.
UnitLogic* CompareUnitRateConditionType(const UnitList& all, Define::EUNIT_COMPARE_STAT_PER rate, bool highest) {
  if (rate != Define::EUNIT_COMPARE_STAT_PER::CURRENT_HP) return nullptr;
  return Extreme(all, highest, [](auto& unit) { return unit.GetHpRatio(); });
}
// Keeps a unit if some friendship row names it on either side. With zubUnitID 7 and a row of
// unitID 7 and friendshipUnit 9, the units 7 and 9 both stay; isAll lets the rows of other owners
// count too.
UnitList CompareUnitsFriendShip(const UnitList& all, std::int32_t zubUnitID, bool isAll) {
  return Those(all, [&](auto& unit) {
    return bool(Tables().FriendshipUnit.Find([&](const FriendshipUnitScript& row) {
      return (isAll || row.unitID == zubUnitID) && (row.friendshipUnit == unit.UnitID() || row.unitID == unit.UnitID());
    }));
  });
}

// Who suffers or enjoys something -------------------------------------------------------------------

namespace {

template <class Effect, class T>
bool HasType(const std::vector<Ref<Effect>>& effects, T Effect::*field, T type) {
  return std::ranges::any_of(effects, [&](auto& effect) { return (*effect).*field == type; });
}
// Effects that last without limit don't count, so a unit with nothing but endless buffs fails
// BUFF_ANY although it passes BUFF for their type.
template <class Effect>
bool HasLimited(const std::vector<Ref<Effect>>& effects, float Effect::*time) {
  return std::ranges::any_of(effects, [&](auto& effect) { return (*effect).*time != Unlimited; });
}

}  // namespace

// Crowd control is compared with the current one alone, whereas buffs, debuffs and damage over
// time are looked up in their whole lists. DOT_ANY ignores durations, unlike BUFF_ANY and
// DEBUFF_ANY.
bool MeetsCondition(const UnitLogic& unit, const UnitCondition& condition) {
  using enum Define::ESEARCH_CONDITION_BUFF_TYPE;
  switch (condition.conditionBuffType) {
    case BUFF: return HasType(unit.effects.listBuff, &BuffInfo::buffType, condition.buff);
    case DEBUFF: return HasType(unit.effects.listDebuff, &DeBuffInfo::debuffType, condition.debuff);
    case CC: return unit.effects.CurrentCc() == condition.cc;
    case DOT: return HasType(unit.effects.listDot, &DotDamage::type, condition.dot);
    case BUFF_ANY: return HasLimited(unit.effects.listBuff, &BuffInfo::buffTime);
    case DEBUFF_ANY: return HasLimited(unit.effects.listDebuff, &DeBuffInfo::debuffTime);
    case CC_ANY: return unit.effects.CurrentCc() != CcType::NONE;
    case DOT_ANY: return !unit.effects.listDot.empty();
    case HP_SHIELD: return unit.effects.GetHpShieldRatio() > 0;
  }
  return false;
}
UnitList GetCheckUnits(const UnitLogic& unit, const Sides& sides, const UnitCondition& condition, bool isTeam) {
  return ThoseOfTeam(unit, sides, isTeam, [&](auto& other) { return MeetsCondition(other, condition); });
}

// The value is a percentage while GetHpRatio gives a fraction, hence the factor of 100: 300 of
// 1000 HP becomes 30, which passes HP_LOWER with 50 and fails HP_UPPER. Apart from NONE and DEAD,
// a dead unit matches nothing. BUFF and DEBUFF count endless effects as well.
bool CompareSkillTargetType(const UnitLogic& unit, ESKILL_TARGET_TYPE type, std::int32_t value) {
  using enum ESKILL_TARGET_TYPE;
  switch (type) {
    case NONE: return true;
    case BUFF: return !unit.IsDie() && !unit.effects.listBuff.empty();
    case DEBUFF: return !unit.IsDie() && !unit.effects.listDebuff.empty();
    case HP_UPPER: return !unit.IsDie() && unit.GetHpRatio() * 100 >= float(value);
    case HP_LOWER: return !unit.IsDie() && unit.GetHpRatio() * 100 <= float(value);
    case DEAD: return unit.IsDie();
  }
  return false;
}
// Measures along X alone, and the limit itself is outside: with range 2 and the unit at X 1, a
// target at 2.5 is in reach and one at 3 is not. No target counts as in reach.
bool CheckTargetInboundPosition(const UnitLogic& unit, const UnitLogic* target) {
  return !target || std::abs(unit.X() - target->X()) < unit.skills.GetUseAbleSkillType().range;
}

}  // namespace UnitLogicExtension
