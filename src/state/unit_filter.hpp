#pragma once
// The one unit filter that all unit lists share.
#include "client.hpp"

struct CharacterFilter2 : engine::Shared {
  int filterValue = 0;  // 0 filters nothing
  Event<> OnCharecterFilterChange;
};
