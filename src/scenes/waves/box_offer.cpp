/*
 * Picks the boxes for an offer by weighted chance and carries out the effect of one on a side's
 * units. BoxOffer::Draw first asks DrawBoxGroups for the slots, then DrawBox for one row in each
 * slot's group; ApplyBox comes in later, when a box is taken.
 */
#include "scenes/waves/box_offer.hpp"

#include "battle/side.hpp"
#include "scenes/battle/spawning.hpp"

// The draw is a little kinder to the first ones: what was passed counts, also if it was taken before.
std::vector<int> DrawBoxGroups(const std::array<int, 5>& weights) {
  std::vector<int> picked;
  auto isPicked = [&](int slot) { return std::ranges::count(picked, slot) > 0; };
  for (int pass = 0; pass < 3; ++pass) {
    int total = 0;
    for (int slot = 0; slot < 5; ++slot) if (!isPicked(slot)) total += weights[std::size_t(slot)];
    // With no weight left among the unpicked slots the draw ends early, so fewer than three may
    // come back.
    if (total == 0) break;
    int left = Random::Range(0, total);
    for (int slot = 0; slot < 5; ++slot) {
      int weight = weights[std::size_t(slot)];
      // Weights 10, 20, 30, 0, 0 with slot 0 taken: the total is 50, and a draw of 15 is 5 after
      // slot 0, so slot 1 wins. Taken slots can push left to zero or below, where a weight of 0
      // would match without its own test.
      if (!isPicked(slot) && weight != 0 && left <= weight) {
        picked.push_back(slot);
        break;
      }
      left -= weight;
    }
  }
  return picked;
}
std::size_t DrawBox(const std::vector<int>& weights) {
  int total = 0;
  for (int weight : weights) total += weight;
  int left = Random::Range(0, total);
  for (std::size_t i = 0; i < weights.size(); ++i) {
    // With weights 30 and 70, a draw of 30 takes the first; 31 leaves 1 and takes the second.
    if (weights[i] >= left) return i;
    left -= weights[i];
  }
  return weights.size();
}

void ApplyBox(const BoxEffect& box, const DungeonPlayerInfo& own, const DungeonPlayerInfo& enemies) {
  auto each = [](const DungeonPlayerInfo& side, auto&& act) {
    for (auto& unit : UnitList(side.listUnit))
      if (unit) act(*unit);
  };
  float seconds = float(box.duration), value = float(box.value);
  switch (box.kind) {
    case BoxKind::ALLOW_BUFF:
      return each(own, [&](auto& unit) {
        unit.effects.SetDirectBuff({EBUFF_TYPE(box.type)}, value, seconds, nullptr, EUNIT_STATE::TEMP1,
                                   EBUFF_CONDITION::NORMAL);
      });
    case BoxKind::ENEMY_DEBUFF:
      return each(enemies, [&](auto& unit) {
        unit.effects.SetDirectDebuff(nullptr, EDEBUFF_TYPE(box.type), value, seconds, EUNIT_STATE::TEMP1);
      });
    case BoxKind::ENEMY_CC:
      return each(enemies, [&](auto& unit) {
        unit.effects.SetDirectCCType(nullptr, CcType(box.type), seconds,
                                     {unit.Position(), 0, CC_KNOCKBACK_DIRECTION::BOTH});
      });
    case BoxKind::ALLOW_HEAL:
      // The value is a percentage here: 25 is passed as 0.25.
      return each(own, [&](auto& unit) { unit.Heal(&unit, HealEffectType::TargetFullHP, value * 0.01f); });
    default: return;
  }
}
