#pragma once
// The seabirds that guard the house.
#include "engine/world/figure.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace Guardians {

Ref<SeafishLevelInfoScript> LevelRow(int guardian);  // of the player's own; the first one of another
void ShowGifts(ZWTMPro& text, const SeafishLevelInfoScript& row);
Task<> ShowFigure(Handle<Figure> figure, Ref<SeafishInfoScript> row);

}  // namespace Guardians
