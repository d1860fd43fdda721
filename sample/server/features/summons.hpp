#pragma once
// What summoning brings, for the page that tells its odds.
#include "../visit.hpp"

namespace sample {

struct Chance { std::int64_t itemType; double share; };
Ref<GachaResultData> DrawForNothing(Visit& my);          // from the banner that is always there
std::vector<Chance> ChancesOf(const GachaInfoScript& banner);  // the rarest first; what players choose themselves isn't favoured

}  // namespace sample
