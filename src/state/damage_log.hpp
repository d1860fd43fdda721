#pragma once
// What units did in a fight, as its result and the tables of damage show it.
#include <cstdint>
#include <vector>

struct DamageLog {
  int unitID = 0;
  std::int64_t damage = 0, defense = 0, heal = 0;
  float hpRatio = 0;
};
using DamageLogs = std::vector<DamageLog>;

struct LocalTempUnitBattleLog {  // as shares of what its side did
  int unitID = 0;
  float hpRate = 0, damageRate = 0, defenseRate = 0, healRate = 0;
};
using UnitBattleLogs = std::vector<LocalTempUnitBattleLog>;
