#pragma once
// Growing something with a risk.
#include "../answer.hpp"

namespace sample {

// Success, decline or failure, by parts per million. State is one of the enumerations that have all three.
template <class State>
State Try(Visit& my, std::int64_t success, std::int64_t decline) {
  auto drawn = my.Luck() * 1'000'000;
  return drawn < double(success) ? State::Success : drawn < double(success + decline) ? State::Decline : State::Fail;
}
template <class State>
int Step(int level, State result) {
  return result == State::Success ? level + 1 : result == State::Decline ? std::max(level - 1, 0) : level;
}

}  // namespace sample
