// Whom and where: units, lists of units and places that other nodes ask for.
#include "battle/graph/short.hpp"
#include "battle/unit/operations.hpp"

namespace {

using namespace UnitLogicExtension;

// Filters both sides of the battle first, then keeps one side as seen from the unit. With isDie
// set the result comes from the die-state list instead of the living one; the two are never mixed.
UnitList TeamOf(const UnitLogic& unit, bool isTeam, bool isDie) {
  auto& sides = unit.battleInfo->listPlayer;
  auto units = isDie ? GetCheckDieStateUnits(sides) : GetCheckAliveStateUnits(sides);
  return isTeam ? GetMyTeam(unit, units) : GetOtherTeam(unit, units);
}

// Searches ------------------------------------------------------------------------------------------

class SearchTargetFromConditionNode final : public ValueNode<UnitRef> {
 public:
  // Narrows the battle down to one team with TeamOf and lets the condition choose how a single
  // unit is picked from it.
  UnitRef Get(UnitLogic& unit) override {
    auto team = TeamOf(unit, isTeam, isDie);
    using enum Define::ESEARCH_CONDITION;
    // A condition reads just the field that belongs to it, and the other fields are ignored. The
    // two stat cases have a field each, while the two rate cases share rateCondition and differ in
    // the last argument, which is true for the highest and false for the lowest.
    switch (condition) {
      case DISTANCE: return CompareUnitPosition(unit, team, distanceType);
      case CLASS: return CompareUnitClassType(unit, team, classType);
      case ELEMENT: return CompareUnitElementType(unit, team, elementType);
      case REGION: return CompareUnitRegionType(unit, team, regionType);
      case STAT_HIGHEST: return CompareUnitStatType(team, statHighest, true);
      case STAT_LOWEST: return CompareUnitStatType(team, statLowest, false);
      case RATE_HIGHEST: return CompareUnitRateConditionType(team, rateCondition, true);
      case RATE_LOWEST: return CompareUnitRateConditionType(team, rateCondition, false);
    }
    // Reached by a condition that has no case above; the result is then an empty UnitRef, so
    // whoever asks must be ready for no target.
    return {};
  }
  template <class V>
  void Fields(V& v) {
    v("isTeam", isTeam);
    v("isDie", isDie);
    v("condition", condition);
    v("distanceType", distanceType);
    v("classType", classType);
    v("elementType", elementType);
    v("regionType", regionType);
    v("statHighest", statHighest);
    v("statLowest", statLowest);
    v("rateCondition", rateCondition);
  }

 private:
  bool isTeam = false, isDie = false;
  Define::ESEARCH_CONDITION condition{};
  // Starts from a named value, while the enums around it start from their zero value.
  Define::TargetPositionState distanceType = Define::TargetPositionState::NearObject;
  EUNIT_CLASS_TYPE classType{};
  EUNIT_ELEMENT_TYPE elementType{};
  UnitRegionType regionType{};
  Define::EUNIT_COMPARE_STAT statHighest{}, statLowest{};
  Define::EUNIT_COMPARE_STAT_PER rateCondition{};
};
const RegisteredNode<SearchTargetFromConditionNode> fromCondition("SearchTargetFromConditionNode");

class SearchTargetsFromConditionNode final : public ValueNode<UnitList> {
 public:
  // The result is kept in the member targets and handed out as a copy. At most one of the three
  // tests holds, as they compare the same condition with different values. With DISTANCE, for
  // example, none assigns, and targets goes out as it stands.
  UnitList Get(UnitLogic& unit) override {
    // The last argument is fixed to false, so this node searches among the living; unlike the
    // search for one unit it has no isDie field.
    auto team = TeamOf(unit, isTeam, false);
    using enum Define::ESEARCH_CONDITION;
    if (condition == CLASS) targets = CompareUnitsClassType(team, classType);
    if (condition == ELEMENT) targets = CompareUnitsElementType(team, elementType);
    if (condition == REGION) targets = CompareUnitsRegionType(team, regionType);
    return targets;                          // other conditions don't search
  }
  template <class V>
  void Fields(V& v) {
    v("isTeam", isTeam);
    v("condition", condition);
    v("classType", classType);
    v("elementType", elementType);
    v("regionType", regionType);
  }

 private:
  bool isTeam = false;
  Define::ESEARCH_CONDITION condition{};
  EUNIT_CLASS_TYPE classType{};
  EUNIT_ELEMENT_TYPE elementType{};
  UnitRegionType regionType{};
  UnitList targets;
};
const RegisteredNode<SearchTargetsFromConditionNode> allFromCondition("SearchTargetsFromConditionNode");

class SearchTargetFromUnitBuffDebuffCC final : public ValueNode<UnitList> {
 public:
  // Hands over both sides unfiltered instead of going through TeamOf, so GetCheckUnits gets the
  // condition and isTeam together and has to choose the side too.
  UnitList Get(UnitLogic& unit) override { return GetCheckUnits(unit, unit.battleInfo->listPlayer, condition, isTeam); }
  // The condition lists its own fields on the same visitor, so they stand beside isTeam and not
  // under a name of their own. A new field here must not take a name that the condition uses.
  template <class V> void Fields(V& v) { condition.Fields(v); v("isTeam", isTeam); }

 private:
  UnitCondition condition;
  bool isTeam = false;
};
const RegisteredNode<SearchTargetFromUnitBuffDebuffCC> fromBuff("SearchTargetFromUnitBuffDebuffCC");

// The range search has no notion of sides, so they are sorted out here: a unit stays if being on
// the same team equals isTeam. With isTeam false that leaves the opponents. The order of the
// search is kept, which matters to a node that takes the first of the list.
UnitList Around(UnitLogic& unit, float range, Vec3 center, bool isTeam) {
  UnitList found;
  for (auto* other : SearchUnitRectRange(unit, range, center))
    if (unit.CheckSameTeam(*other) == isTeam) found.push_back(other);
  return found;
}
class SearchTargetsFromRectRangeNode final : public ValueNode<UnitList> {
 public:
  UnitList Get(UnitLogic& unit) override {
    // The direction is flat: its x moves the centre along x and its y along z, with the height
    // left alone. Where Mirrored leaves x as it is, a direction of (2, 1) from a unit at (5, 0, 3)
    // gives the centre (7, 0, 4). Only x goes through Mirrored.
    return Around(unit, width, unit.Position() + Vec3{Mirrored(direction.x), 0, direction.y}, isTeam);
  }
  template <class V> void Fields(V& v) { v("isTeam", isTeam); v("width", width); v("direction", direction); }

 private:
  bool isTeam = false;
  float width = 0;
  Vec2 direction;
};
const RegisteredNode<SearchTargetsFromRectRangeNode> fromRectRange("SearchTargetsFromRectRangeNode");

// The three nodes below search for opponents around the unit itself. They read the range at the
// moment they are asked, so nothing about it is stored in the node.
const RegisteredNode<
    Tells<[](auto& unit) { return Around(unit, unit.skills.GetNormalAttackRange(), unit.Position(), false); }>>
    inAttackRange("SearchTargetsFromInAttackRangeNode");
// The node's name counts skills from one and the array from zero, so skill 1 is entry 0. The entry
// must exist, as nothing here checks the size.
const RegisteredNode<
    Tells<[](auto& unit) { return Around(unit, unit.statSo->activeSkill[0].range, unit.Position(), false); }>>
    inActiveSkill1("SearchTargetsFromInActiveSkill1Node");
const RegisteredNode<
    Tells<[](auto& unit) { return Around(unit, unit.statSo->activeSkill[1].range, unit.Position(), false); }>>
    inActiveSkill2("SearchTargetsFromInActiveSkill2Node");
// The With entries stand in the order of the lambda's parameters after the unit, isAll first. The
// call below takes the same two values in the opposite order, so swapping either place alone would
// mix them up.
const RegisteredNode<Tells<[](auto& unit, bool isAll, int zubUnitID) {
  return CompareUnitsFriendShip(TeamOf(unit, true, false), zubUnitID, isAll);
},
                           With<"isAll", bool>, With<"zubUnitID">>>
    fromFriendship("SearchTargetsFromFriendshipNode");
// Gives graphs the whole filtered team of TeamOf, without a further choice among its units.
const RegisteredNode<Tells<[](auto& unit, bool isTeam, bool isDie) { return TeamOf(unit, isTeam, isDie); },
                           With<"isTeam", bool>, With<"isDie", bool>>>
    fromTeam("SearchTargetsFromTeamNode");

// Known ones ----------------------------------------------------------------------------------------

const RegisteredNode<Tells<[](auto& unit) { return unit.aggro.target; }>> attackTarget("GetAttackTargetNode");
const RegisteredNode<Tells<[](auto& unit) { return UnitRef(unit.owner->GetLeader()); }>> leader(
    "GetLeaderUnitLogicNode");
const RegisteredNode<Tells<[](auto& unit) { return UnitRef(&unit); }>> myself("GetMyUnitLogicNode");
// The id is looked up through the unit's owner, so the same node gives different units depending
// on which side's unit runs it.
const RegisteredNode<Tells<[](auto& unit, int id) { return UnitRef(unit.owner->GetUnitFromID(id)); }, With<"unitID">>>
    ofParty("GetPartyUnitLogicNode");
const RegisteredNode<Tells<[](auto& unit) { return unit.Position(); }>> position("GetPositionNode");

// From one value to another -------------------------------------------------------------------------

class UtilityRandomVector3 final : public ValueNode<Vec3> {
 public:
  // Each axis is drawn on its own, so the points fill a box between min and max, not a sphere. The
  // draws come in the order x, y, z; another order would give other points from the same random
  // sequence.
  Vec3 Get(UnitLogic&) override {
    float x = Random::Range(min.x, max.x), y = Random::Range(min.y, max.y);
    return {x, y, Random::Range(min.z, max.z)};
  }
  template <class V> void Fields(V& v) { v("min", min); v("max", max); }

 private:
  Vec3 min, max;
};
const RegisteredNode<UtilityRandomVector3> randomVector("UtilityRandomVector3");

class UtilityTargetsToFristTarget final : public ValueNode<UnitRef> {
 public:
  UnitRef Get(UnitLogic&) override {
    auto& all = Pull(targets);
    // The first is simply the head of the list, not the nearest or weakest unit, so its meaning
    // comes from the node that filled the list. The test for an empty list has to come before
    // all[0], which would read past the end.
    return all.empty() ? UnitRef() : all[0];
  }
  template <class V> void Fields(V& v) { v("targets", targets); }

 private:
  InPort<UnitList> targets;
};
const RegisteredNode<UtilityTargetsToFristTarget> firstTarget("UtilityTargetsToFristTarget");

class UtilityTargetToTargets final : public ValueNode<UnitList> {
 public:
  UnitList Get(UnitLogic&) override {
    auto& one = Pull(target);
    // An empty reference becomes an empty list and not a list with one empty entry, so those who
    // loop over the result don't meet a missing unit.
    return one ? UnitList{one} : UnitList();
  }
  template <class V> void Fields(V& v) { v("target", target); }

 private:
  InPort<UnitRef> target;
};
const RegisteredNode<UtilityTargetToTargets> asList("UtilityTargetToTargets");

class UtilityUnitLogicPos final : public ValueNode<Vec3> {
 public:
  Vec3 Get(UnitLogic&) override {
    auto& one = Pull(target);
    // Without a target the result is a default Vec3, which keeps the empty reference from being
    // followed.
    return one ? one->Position() : Vec3();
  }
  template <class V> void Fields(V& v) { v("target", target); }

 private:
  InPort<UnitRef> target;
};
const RegisteredNode<UtilityUnitLogicPos> targetPosition("UtilityUnitLogicPos");

class UtilityVector2Add final : public ValueNode<Vec3> {
 public:
  Vec3 Get(UnitLogic&) override {
    // Taken as a copy on purpose of the next line: Pull hands out a reference, and changing x
    // through it would alter the stored offset again at each call.
    auto by = Pull(offset);
    // An offset set on the node itself goes through Mirrored, while one that comes from another
    // node is added as it arrives. If Mirrored turns the sign, a fixed (2, 0, 0) is added as (-2,
    // 0, 0), but a connected (2, 0, 0) stays.
    if (!offset.Connected()) by.x = Mirrored(by.x);
    return Pull(pos) + by;
  }
  template <class V> void Fields(V& v) { v("pos", pos); v("offset", offset); }

 private:
  InPort<Vec3> pos, offset;
};
const RegisteredNode<UtilityVector2Add> add("UtilityVector2Add");

}  // namespace
