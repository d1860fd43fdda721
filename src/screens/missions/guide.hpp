#pragma once
// The missions that guide a newcomer: one after another, and those of two boards, page by page.
#include "state/missions/mission_progress.hpp"

// The one that the player works on; none when all are done.
Ref<MissionData> CurrentGuideMission();

struct GuideMission {
  Ref<GuideMissionNewScript> place;
  Ref<MissionInfoScript> mission;

  bool IsClear() const;                                      // its reward was taken
  bool IsLocked() const;                                     // the server hasn't opened it yet
  bool IsReady() const;                                      // its reward can be taken
  bool IsMain() const { return place->index == 0; }          // it rewards the whole page
};
using GuidePages = std::map<int, std::vector<GuideMission>>; // by number; the first mission of each is the main one

GuidePages GuidePagesOf(Defines::MissionType type);
bool AnyReady(const GuidePages& pages);
