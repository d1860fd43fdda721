/*
 * Finds the UtilInfo row of an effect by its kind, then by value for IGNORE_DEBUFF_TYPE and by
 * type otherwise.
 */
#include "state/units/effect_texts.hpp"

namespace DataManager {

Ref<UtilInfoScript> GetUtilInfoScript(Defines::EUTIL_TYPE kind, std::int32_t type, float value) {
  return Tables().UtilInfo.Find(&UtilInfoScript::utilType, kind, [=](auto& row) {
    return kind == Defines::EUTIL_TYPE::IGNORE_DEBUFF_TYPE ? float(row.enumType) == value : row.enumType == type;
  });
}

}  // namespace DataManager
