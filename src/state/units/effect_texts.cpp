#include "state/units/effect_texts.hpp"

#include "tables/sorted.hpp"

namespace DataManager {

Ref<UtilInfoScript> GetUtilInfoScript(Defines::EUTIL_TYPE kind, std::int32_t type, float value) {
  return Tables().UtilInfo.Find(&UtilInfoScript::utilType, kind, [=](auto& row) {
    return kind == Defines::EUTIL_TYPE::IGNORE_DEBUFF_TYPE ? float(row.enumType) == value : row.enumType == type;
  });
}

Define::GameVoiceType GetVoiceTypeBySpecialMode(Define::GameVoiceType voice, const UnitInfoScript& unit,
                                                bool specialMode) {
  using enum Define::GameVoiceType;
  if (!specialMode || voice < uDialogMain_01 || voice > uDialogMain_03) return voice;
  auto row = GetUnitVoiceByUnitID(unit.unitID);
  if (!row || row->mainVoice_ex01 < 0) return voice;
  return Define::GameVoiceType(int(voice) - int(uDialogMain_01) + int(uDialogMain_ex_01));
}
List<Ref<UnitCelebrationVoiceListScript>> GetUnitCelebrationVoiceListsByUnit(std::int32_t unitID) {
  using Row = UnitCelebrationVoiceListScript;
  if (!Tables().UnitCelebrationVoiceList.Count()) return {};
  return SortedBy(&Row::order, Tables().UnitCelebrationVoiceList.All(&Row::unitID, unitID));
}

}  // namespace DataManager
