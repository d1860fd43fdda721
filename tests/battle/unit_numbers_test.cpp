/*
 * Checks how rows of account stats become the sheet of a unit, and how unit.numbers joins that
 * sheet with buffs. Bring turns pairs into rows and has stat.Set read them, with a flag that tells
 * a duel from other battles. The last test skips the rows and writes stat and buff fields
 * directly; there stats count 10'000 to the percent, while most buffs are in plain percent.
 */
#include "arena.hpp"

struct UnitSheet : Arena {
  UnitLogic& unit = Unit(us);
  // May be called again: the new rows replace the old and Set starts over, so nothing adds up from
  // one call to the next.
  void Bring(std::vector<std::pair<EStatType, std::int64_t>> stats, bool duel = false) {
    List<Ref<MonsterAccountStatScript>> rows;
    for (auto [type, value] : stats) {
      auto row = New<MonsterAccountStatScript>();
      row->statType = type;
      row->totalVal = value;
      rows.push_back(row);
    }
    unit.unitBaseData.monsterStat = rows;
    unit.stat.Set(unit.unitBaseData, *unit.unitInfoScript, us, {.duel = duel});
  }
};

TEST_F(UnitSheet, SomeStatsCountInDuelsOnlyAndSomeNever) {
  using enum EStatType;
  std::vector<std::pair<EStatType, std::int64_t>> brought{{ATK, 1000},
                                                          {PVE_ATK, 500},
                                                          {PVP_SKILL_DAMAGEUP, 30},
                                                          {SKILL_DAMAGEUP, 1},
                                                          {ALL_SKILL_LEVELUP, 2},
                                                          {TR_SKILL_LEVELUP, 1},
                                                          {AFFECTED_ENEMY_REDUCE_DAMAGE, 5},
                                                          {AFFECTED_ENEMY_REDUCE_DAMAGE, 6},
                                                          {PVE_AFFECTED_ENEMY_REDUCE_DAMAGE, 7},
                                                          {AFFECTED_ENEMY_IGNORE_CC, 0}};
  Bring(brought);
  // 1000 and the 500 that do not count in a duel. Below, a duel drops the 500 but adds 30 to the
  // skill damage of 1.
  EXPECT_EQ(unit.stat.atk, 1500);
  EXPECT_EQ(unit.stat.skillDamageUp, 1);
  EXPECT_EQ(unit.stat.passive_LevelUp, 2);
  EXPECT_EQ(unit.stat.tr_skill_LevelUp, 1);
  EXPECT_EQ(unit.stat.condition_enemy_reduce_damage.size(), 1u);
  Bring(brought, true);
  EXPECT_EQ(unit.stat.atk, 1000);
  EXPECT_EQ(unit.stat.skillDamageUp, 31);
  ASSERT_EQ(unit.stat.condition_enemy_reduce_damage.size(), 2u);
  // The rows of 5 and 6 have the same type and are joined into one entry of 11. A row with the
  // value 0 makes no entry.
  EXPECT_EQ(unit.stat.condition_enemy_reduce_damage[0]->val, 11);
  EXPECT_EQ(unit.stat.condition_enemy_ignore_cc.size(), 0u);
}

TEST_F(UnitSheet, LifeGivenByTheModeStays) {
  // Must come before Bring: the value set by hand then holds against both rows of 100.
  unit.stat.SetCustomStat(EStatType::LIFE, 5'000'000);
  Bring({{EStatType::LIFE, 100}, {EStatType::SCOUT_LIFE, 100}});
  EXPECT_EQ(unit.stat.life, 5'000'000);
  EXPECT_TRUE(unit.stat.IsStartUsableStat(EStatType::RICEPOT_START_FIXED_CRITICAL));
}

TEST_F(UnitSheet, NumbersComeFromTheSheetAndItsBuffs) {
  unit.stat.life = 1000;
  unit.stat.lifeRate = 100'000;
  unit.stat.Increase_stat_hp_value = 50'000;
  unit.buff.origin_hp_up = 10;
  // The shares are added before they are applied: 10, 5 and 10 percent of 1000 make 1250.
  EXPECT_EQ(unit.numbers.GetFullHp(), 1250);
  unit.stat.def = 100;
  // Defence stays between half and double the sheet's 100: -80 percent would give 20 and is held
  // at 50, 150 percent would give 250 and is held at 200.
  for (auto [rate, defence] : {std::pair(-80.f, 50.f), {150.f, 200.f}}) {
    unit.buff.defRatePer = rate;
    EXPECT_FLOAT_EQ(unit.numbers.GetDef(), defence);
  }
  unit.buff.atkSpeedPer = -500;
  // A tenth of the speed is the floor. With speedorigin set, the buff is passed over and the speed
  // is 1.
  EXPECT_FLOAT_EQ(unit.numbers.GetAtkSpeedPer(), 0.1f);
  unit.speedorigin.value = true;
  EXPECT_EQ(unit.numbers.GetAtkSpeedPer(), 1);
  unit.stat.damage_up = 200'000;
  unit.buff.damageUp = 30;
  unit.buff.debuff_damage_down = 5;
  EXPECT_FLOAT_EQ(unit.numbers.GetOriginalDamageUp(), 0.2f);
  // 20 percent from the sheet, 30 from the buff, less 5 from the debuff.
  EXPECT_FLOAT_EQ(unit.numbers.GetDamageUp(), 0.45f);
  unit.stat.avoid = 10;
  unit.buff.debuff_avoid_down = 15;
  EXPECT_EQ(unit.numbers.GetOriginalEvasion(), -5);
  // The original may fall below zero, 10 - 15 = -5, but what the battle uses stops at 0.
  EXPECT_EQ(unit.numbers.GetEvasion(), 0);
  // 12.5 and 37.5: to the even one.
  for (auto [rate, percent] : {std::pair(0.015625f, 2), {0.125f, 12}, {0.375f, 38}}) {
    // This buff is a fraction, and the three rates are exact in binary, so the halves are true
    // halves. The first, 1.5625, simply rounds to 2.
    unit.buff.hitRateUpPer = rate;
    EXPECT_EQ(unit.numbers.GetHitRateUp(), percent);
  }
}
