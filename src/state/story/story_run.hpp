#pragma once
// The stage of the story, or of the hard story, that the player is sent to.
#include "state/chosen.hpp"

struct StoryRun {
  int chapter = 0, stage = 0;
  int savePoint = 0;  // of the last mission that he has finished there; -1: none
};

// The field that he explores with others.
struct SharedField {
  int fieldID = 0;
};
