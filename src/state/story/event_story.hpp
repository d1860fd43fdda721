#pragma once
// A story beside the story: of an event, of a friend, or on a road that units walk to grow.
#include "core/define.hpp"
#include "state/chosen.hpp"

struct EventStoryFight {
  Define::ECONTENT_TYPE content{};
  std::int64_t dungeonID = 0;
  int road = 0;  // which one, or how far the member is on his
  bool won = false;
};
