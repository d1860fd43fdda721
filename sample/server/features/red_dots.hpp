#pragma once
// Where something waits for a player, the client shows a red dot. A feature says so for its own content:
//
//   static const WaitsFor dataWorld(ContentsType::DataWorld, [](Visit& my) { return !Due(my).empty(); });
#include "../visit.hpp"

namespace sample {

struct WaitsFor {
  using Check = bool (*)(Visit& my);
  WaitsFor(Defines::ContentsType content, Check waits) { All().emplace_back(content, waits); }
  static std::vector<std::pair<Defines::ContentsType, Check>>& All();
};

}  // namespace sample
