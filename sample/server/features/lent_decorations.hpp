#pragma once
#include "../answer.hpp"

namespace sample {

void TakeBackLentDecorations(Visit& my);  // whose time is over; they are gone from the house, too

}  // namespace sample
