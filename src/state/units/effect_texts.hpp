#pragma once
// The names and texts of battle effects, by their kind.
#include "client.hpp"

namespace DataManagerExtension {

// The kind of an effect, by the enumeration that it belongs to
template <class E>
constexpr Defines::EUTIL_TYPE GetUtilType(E effect) {
  using enum Defines::EUTIL_TYPE;
  if constexpr (std::is_same_v<E, Define::EBUFF_TYPE>)
    return effect == Define::EBUFF_TYPE::IGNORE_SELECTED_DEBUFF ? IGNORE_DEBUFF_TYPE : BUFF_TYPE;
  else if constexpr (std::is_same_v<E, Define::EDEBUFF_TYPE>) return DEBUFF_TYPE;
  else if constexpr (std::is_same_v<E, Define::CcType>) return CC_TYPE;
  else if constexpr (std::is_same_v<E, Define::EPASSIVE_EFFECT>) return PASSIVE_EFFECT_TYPE;
  else if constexpr (std::is_same_v<E, Define::EDOT_DAMAGE_TYPE>) return DOT_DAMAGE_TYPE;
  else if constexpr (std::is_same_v<E, Define::EUNIT_EFFECT_TYPE>) return UNIT_EFFECT_TYPE;
  else return NONE;
}

}  // namespace DataManagerExtension

namespace DataManager {

// Which debuff an effect ignores stands in its value, not in its type.
Ref<UtilInfoScript> GetUtilInfoScript(Defines::EUTIL_TYPE kind, std::int32_t type, float value);

}  // namespace DataManager
