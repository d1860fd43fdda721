#pragma once
// The score dungeons of events.
#include "client.hpp"

struct EventScoreDungeonInfo : engine::Shared {
  List<Ref<EventScoreDungeonData>> eventScoreDungeonDatas = List<Ref<EventScoreDungeonData>>::Empty();
};
