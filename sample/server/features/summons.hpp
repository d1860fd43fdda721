#pragma once
// What summoning brings, for the page that tells its odds.
#include "../visit.hpp"

namespace sample {

struct Chance { std::int64_t itemType; double share; };
Ref<GachaResultData> DrawForNothing(Visit& my);          // from the banner that is always there
// The rarest first; what players choose themselves isn't favoured.
std::vector<Chance> ChancesOf(const GachaInfoScript& banner);

}  // namespace sample
