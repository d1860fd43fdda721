/*
 * Gathers the checks that features register for their content and lists for a player the content
 * where one holds.
 */
#include "red_dots.hpp"

#include "../answer.hpp"

namespace sample {

// A function static exists before the first registration, whichever feature's globals are built
// first.
std::vector<std::pair<ContentsType, WaitsFor::Check>>& WaitsFor::All() {
  static std::vector<std::pair<ContentsType, Check>> all;
  return all;
}

ANSWER(CheckReward) {
  for (auto& [content, waits] : WaitsFor::All())
    if (waits(my)) say.contentsList.push_back(content);
}

}  // namespace sample
