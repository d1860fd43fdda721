/*
 * Turns a battle effect into a line of name, description and icon. Init is one template for six
 * effect enumerations: the type picks at compile time how the value is written and which icon
 * loader runs. An effect without a text row hides the whole line.
 */
#include "ui/items/effect_line.hpp"

#include "model/rules/stats.hpp"
#include "state/icons.hpp"
#include "ui/text/game_texts.hpp"

using namespace Define;

template <class Effect>
void UnitBuffDesc::Init(Effect type, float duration, float value, int ratio) {
  auto info = DataManager::GetUtilInfoScript(DataManagerExtension::GetUtilType(type), int(type), value);
  node().SetActive(bool(info));
  if (!info) return;
  bool percent = false;
  // Debuffs count as percentages throughout; other types ask IsPercentageArg if it accepts them,
  // and are plain numbers otherwise.
  if constexpr (std::is_same_v<Effect, EDEBUFF_TYPE>) percent = true;
  else if constexpr (requires { ExtendedHelper::IsPercentageArg(type); })
    percent = ExtendedHelper::IsPercentageArg(type);
  buffName->SetStringID(info->nameStr);
  buffText->SetPlain(GameTexts::GetSkillBuffDesc(info->DescStr, duration, value, ratio, percent));
  if constexpr (std::is_same_v<Effect, EBUFF_TYPE>) Run(Icons::GetBuffIcon(buffImage, type));
  else if constexpr (std::is_same_v<Effect, EDEBUFF_TYPE>) Run(Icons::GetDeBuffIcon(buffImage, type));
  else if constexpr (std::is_same_v<Effect, CcType>) Run(Icons::GetCCIcon(buffImage, type));
  else if constexpr (std::is_same_v<Effect, EDOT_DAMAGE_TYPE>) Run(Icons::GetDotIcon(buffImage, type));
  else buffImage->node().SetActive(false);
}
// The header only declares the template, so each type that other sources use must be instantiated
// here, or linking fails.
template void UnitBuffDesc::Init(EBUFF_TYPE, float, float, int);
template void UnitBuffDesc::Init(EDEBUFF_TYPE, float, float, int);
template void UnitBuffDesc::Init(CcType, float, float, int);
template void UnitBuffDesc::Init(EPASSIVE_EFFECT, float, float, int);
template void UnitBuffDesc::Init(EDOT_DAMAGE_TYPE, float, float, int);
template void UnitBuffDesc::Init(EUNIT_EFFECT_TYPE, float, float, int);

static const Registered<UnitBuffDesc> registered("UnitBuffDesc");
