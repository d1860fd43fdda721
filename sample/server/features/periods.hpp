#pragma once
// An event runs for a while and then begins anew, with another UUID. Records that name it go with the old one; a
// feature that keeps more of an event says what is to happen to it:
//
//   static const WhenOver stories(TimeEventType::EventDungeon, [](Visit& my, auto& over) { ... });
#include "../answer.hpp"

namespace sample {

struct WhenOver {
  using Ending = void (*)(Visit& my, const UserTimeEvent& over);
  WhenOver(TimeEventType type, Ending end) { All().emplace_back(type, end); }
  static std::vector<std::pair<TimeEventType, Ending>>& All();
};

}  // namespace sample
