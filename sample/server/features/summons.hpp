#pragma once
// What summoning brings, for the page that tells its odds.
#include "../visit.hpp"

namespace sample {

struct Chance {
  std::int64_t itemType;  // 0: what the player chose
  double share;
};
Ref<GachaResultData> DrawForNothing(Visit& my);          // from the banner that is always there
// The rarest first
std::vector<Chance> ChancesOf(const GachaInfoScript& banner);

}  // namespace sample
