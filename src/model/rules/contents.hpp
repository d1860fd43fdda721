#pragma once
// What the kinds of battles have in common.
#include "client.hpp"

namespace ExtendedHelper {

bool IsPvpContens(Define::ECONTENT_TYPE content);
bool UseIngameExitBtn(Define::ECONTENT_TYPE content);

}  // namespace ExtendedHelper

namespace Extension {

bool CheckUnitUltimateSkillEffect(Define::ECONTENT_TYPE content);  // skills may slow time down

}  // namespace Extension
