#pragma once
// What a unit did in a fight, as the tables of damage show it.
#include <cstdint>

struct DamageLog {
  int unitID = 0;
  std::int64_t damage = 0, defense = 0, heal = 0;
  float hpRatio = 0;
};
