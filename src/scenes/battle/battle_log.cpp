/*
 * Gives each unit's damage, defense and heal as a share of the side's sum.
 */
#include "scenes/battle/battle_log.hpp"

UnitBattleLogs BattleLogOf(const DungeonPlayerInfo& side) {
  auto log = side.GetLog();
  auto share = [&](std::int64_t DamageLog::* what, const DamageLog& one) {
    std::int64_t all = 0;
    for (auto& entry : log) all += entry.*what;
    // Integer division cuts to whole percent: 1 of 3 gives 33, so 0.33. A zero sum gives 0.
    return all ? float(one.*what * 100 / all) * 0.01f : 0;
  };
  UnitBattleLogs shares;
  for (auto& one : log)
    shares.push_back({one.unitID, one.hpRatio, share(&DamageLog::damage, one), share(&DamageLog::defense, one),
                      share(&DamageLog::heal, one)});
  return shares;
}
