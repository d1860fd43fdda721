#pragma once
// The house on screen, a copy of what it was when it was shown.
#include "client.hpp"
#include "state/chosen.hpp"

struct ShownHouse {
  Ref<AgitData> agitData;
  List<Ref<AgitArrangement>> agitArrangements;
  List<Ref<AgitRelic>> agitRelic;
  bool agitSkinChange = false;  // the player has just given it another skin

  bool CheckMyAgit() const;
};

void ShowOwnHouse();
