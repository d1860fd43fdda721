#pragma once
// What every source of the battle starts with.
//
// Units, sides and rules are components of the scene and may go at any time, so they are kept as
// UnitRef and the like, which then read as none. Within a call they are passed as `UnitLogic&`, or as
// `UnitLogic*` where none is allowed.
//
// Times are seconds of battle time. Rates of tables and stat sheets are parts per million; the sums of
// buffs are percentages. A position without a place is Nowhere.
#include <limits>

#include "client.hpp"
#include "core/define.hpp"
#include "model/rules/numbers.hpp"

using Define::CcType, Define::CC_KNOCKBACK_DIRECTION, Define::EBATTLE_STATE, Define::EBUFF_CONDITION,
    Define::EBUFF_TYPE, Define::ECOLLIDER_TYPE, Define::ECONTENT_TYPE, Define::EDAMAGE_BASE_TYPE, Define::EDAMAGE_TYPE,
    Define::EDEBUFF_TYPE, Define::EDOT_DAMAGE_TYPE, Define::EDUNGEON_STATE, Define::EPASSIVE_EFFECT,
    Define::EPASSIVE_START_CONDITION, Define::ESKILL_EFFECT_TYPE, Define::ESKILL_RESERVE_TYPE,
    Define::ESKILL_TARGET_TYPE, Define::ESKILL_USE_CHECK, Define::EUNIT_EFFECT_TYPE, Define::EUNIT_STATE,
    Define::HealEffectType, Define::UnitPlayType;
using Defines::EStatType, Defines::EUNIT_CLASS_TYPE, Defines::EUNIT_ELEMENT_TYPE, Defines::UnitRegionType;

class DungeonBattleInfo;   // the rules of one battle: battle/rules.hpp
class DungeonPlayerInfo;   // one side: battle/side.hpp
class UnitLogic;           // one fighter: battle/unit/unit.hpp
class UnitCommander;       // a party as a token on a map: battle/map/commander.hpp
struct BattleMode;         // what is special about this way to fight: battle/mode.hpp
class BossUnitLogic;
class ProjectileLogic;     // the hit area of a skill: battle/effects/hit_area.hpp
class StateGraph;          // what a unit does in one state: battle/graph/state_graph.hpp
class StateManagerGraph;
class CameraExtension;     // the battle camera: battle/presentation/camera.hpp
class SkillMovie;          // a movie over the fight: battle/presentation/skill_movie.hpp

using UnitRef = Handle<UnitLogic>;
using UnitList = std::vector<UnitRef>;
using SideRef = Handle<DungeonPlayerInfo>;

inline constexpr float Infinity = std::numeric_limits<float>::infinity();
inline constexpr Vec3 Nowhere{Infinity, Infinity, Infinity};
inline bool IsNowhere(Vec3 position) { return position.x == Infinity; }

// An interface of a component that may be gone: the scene, seen as whatever it offers.
template <class I>
class Face {
 public:
  Face() = default;
  Face(std::nullptr_t) {}
  template <std::derived_from<Component> C>
  Face(C* component) : owner_(component), face_(dynamic_cast<I*>(component)) {}
  I* get() const { return owner_ ? face_ : nullptr; }
  I* operator->() const { I* face = get(); return face ? face : throw Absent(); }
  I& operator*() const { return *operator->(); }
  explicit operator bool() const { return get() != nullptr; }
  template <class Other>
  Face<Other> As() const { return owner_.get(); }

 private:
  Handle<Component> owner_;
  I* face_ = nullptr;
};

// A float as an integer: cut toward zero, held inside the range, and the smallest for +infinity.
std::int32_t ToInt32(double value);
std::int64_t ToInt64(double value);
