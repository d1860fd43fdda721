/*
 * Finds the text row that describes a buff or debuff and writes its strength as a short string.
 * The two are separate steps: a caller takes the wording from InfoOf, which may find nothing, and
 * the number from ValueOf.
 */
#pragma once
// Effects in words: "Attack", "+15%".
#include "battle/effects/timed.hpp"
#include "model/rules/stats.hpp"
#include "state/units/effect_texts.hpp"

namespace EffectTexts {

inline Ref<UtilInfoScript> InfoOf(const BuffInfo& buff) {
  // The value takes part in the lookup, so one buff type may have different texts; a debuff is
  // found by its type alone.
  return DataManager::GetUtilInfoScript(DataManagerExtension::GetUtilType(buff.buffType), int(buff.buffType),
                                        buff.buffValue);
}
inline Ref<UtilInfoScript> InfoOf(const DeBuffInfo& debuff) {
  return Tables().UtilInfo.Find([&](auto& row) {
    return row.utilType == Defines::EUTIL_TYPE::DEBUFF_TYPE && row.enumType == int(debuff.debuffType);
  });
}

inline std::string ValueOf(const BuffInfo& buff) {
  auto sign = buff.buffValue >= 0 ? "+" : "-";
  // The sign is written apart, so the number goes in without its own: -15 gives \"-15\" and not
  // \"--15\". A percentage of 12.5 becomes \"+12.5%\", and zero counts as positive.
  return sign + Format(ExtendedHelper::IsPercentageArg(buff.buffType) ? "{0:0.##}%" : "{0}", std::abs(buff.buffValue));
}
inline std::string ValueOf(const DeBuffInfo& debuff) {
  using enum EDEBUFF_TYPE;
  // Two types are shares and get a percent sign with up to two decimals. No sign is put in front
  // of a debuff.
  bool share = debuff.debuffType == CRITICAL_DAMAGE_DOWN_PER || debuff.debuffType == DEF_DOWN_PER;
  return Format(share ? "{0:0.##}%" : "{0}", debuff.debuffValue);
}

}  // namespace EffectTexts
