#pragma once
// What a formation is called, and how it is shown: its level, name and picture.
#include "ui/text/zw_tmpro.hpp"

int FormationNameID(Defines::PartyFormation formation);  // 0: unknown

// Nothing is seen without a formation.
void ShowFormation(Defines::PartyFormation formation, int level, ZWTMPro& levelText, ZWTMPro& nameText,
                   Handle<Image> picture);
