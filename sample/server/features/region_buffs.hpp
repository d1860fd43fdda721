#pragma once
// What a party gains because several of its units come from one region. Protagonists don't count.
#include "../answer.hpp"

namespace sample {

void CountRegions(Visit& my);  // after a change of his parties, or of where a unit is at home

}  // namespace sample
