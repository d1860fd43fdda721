/*
 * Puts buffs, debuffs, wounds, heals and crowd control on a unit and checks the numbers and the
 * times they leave. Effects are given through unit.effects, or built by hand and started with
 * Init, and are then stepped with FrameMove, so that time passes only as a test wants. The rules
 * in DataManager::damage are static and shared, which is why the fixture resets them before each
 * test.
 */
#include "arena.hpp"
#include "state/tables/indexes.hpp"

struct EffectsOnUnits : Arena {
  UnitLogic &unit = Unit(us), &enemy = Unit(them, {3, 0, 0});
  static constexpr float Step = 0.02f;
  EffectsOnUnits() { DataManager::damage = {}; }

  template <class Effect>
  void Run(Effect& effect, float seconds) {
    // The half rounds to the nearest count of steps: 9 seconds are 450 steps even if the division
    // falls just short. An effect that ends sooner stops the loop.
    for (int i = 0; i < int(seconds / Step + 0.5f) && !effect.IsEnd(); ++i) effect.FrameMove(Step);
  }
  void Control(CcType type, float duration, const CrowdControlAim& aim = {}) {
    unit.effects.SetDirectCCType(&enemy, type, duration, aim);
  }
  // Steps the control for at most 500 * 0.02 = 10 seconds, so one that never ends cannot hang the
  // test. Remove comes before the reference is dropped, since it undoes what the control did to
  // the unit.
  void EndControl() {
    for (int i = 0; i < 500 && !unit.effects.crowdControlInfo->IsEnd(); ++i)
      unit.effects.crowdControlInfo->FrameMove(Step);
    unit.effects.crowdControlInfo->Remove(unit);
    unit.effects.crowdControlInfo = {};
  }
};

TEST_F(EffectsOnUnits, EveryEffectTakesBackWhatItGave) {
  scene.mode.startsCritical = true;
  unit.unitBaseData.regionType = UnitRegionType::Family;
  auto untouched = unit.buff;
  // Counts the types that change the sheet. Without the lower bound of 63 the test would also pass
  // if buffs did nothing at all.
  int counted = 0;
  for (auto& [type, name] : NamesOf(EBUFF_TYPE()).members) {
    unit.effects.TakeBuff(EBUFF_TYPE(type), 4, 5, &enemy, EUNIT_STATE::ACTIVE_SKILL);
    counted += unit.buff != untouched;
    // The second call brings 7 instead of 4, so Drop has to take back the value in force; taking
    // back the old one, or both, would leave a trace.
    unit.effects.TakeBuff(EBUFF_TYPE(type), 7, 5, &enemy, EUNIT_STATE::ACTIVE_SKILL);  // refreshed
    unit.effects.Drop();
    EXPECT_EQ(unit.buff, untouched) << name;
  }
  EXPECT_GE(counted, 63);
  EXPECT_FALSE(unit.effects.linker);
  for (int type = 1; type <= int(EDEBUFF_TYPE::DEBUFF_AVOID_DOWN_PER); ++type)
    unit.effects.SetDirectDebuff(&enemy, EDEBUFF_TYPE(type), 3, 5, {});
  // The same 3 is kept with a minus sign in a field that adds up, and as it is in a field made for
  // debuffs.
  EXPECT_EQ(unit.buff.atkValueFixed, -3);
  EXPECT_EQ(unit.buff.debuff_avoid_down, 3);
  unit.effects.Drop();
  EXPECT_EQ(unit.buff, untouched);
  EXPECT_THROW(unit.buff.AddDebuffValue(EDEBUFF_TYPE(27), 1, 1), std::out_of_range);
}

TEST_F(EffectsOnUnits, WoundsHurtAfterAWhileAndHealsComeAtOnce) {
  unit.hp = 500;
  DotDamage wound(&enemy, EDOT_DAMAGE_TYPE::BURN, 10, 3, 1);
  wound.Init(unit);
  // Value 10, duration 3, interval 1. The wound hurts after one and two seconds and is over at the
  // third: 500 - 20 = 480.
  Run(wound, 9);
  EXPECT_EQ(unit.hp, 480);
  DotHeal heal(&enemy, HealEffectType::Fixing, 10, 3, 1);
  heal.Init(unit);
  // The heal starts at once and comes three times: 480 + 30 = 510.
  Run(heal, 9);
  EXPECT_EQ(unit.hp, 510);
  DotDamage fast(&enemy, EDOT_DAMAGE_TYPE::BURN, 1, 1, 0.005f);  // several in one step
  fast.Init(unit);
  fast.FrameMove(Step);
  fast.FrameMove(Step);
  EXPECT_EQ(unit.hp, 506);
  // An interval of zero does no harm and must not loop forever.
  DotDamage never(&enemy, EDOT_DAMAGE_TYPE::BURN, 1, 1, 0);
  never.Init(unit);
  Run(never, 9);
  EXPECT_EQ(unit.hp, 506);
}

TEST_F(EffectsOnUnits, StacksKeepTheirClockAndStopAtTwenty) {
  for (int i = 0; i < 25; ++i) {
    unit.effects.TakeBuff(EBUFF_TYPE::STACK_PHYSICAL_DAMAGE_UP, 2, 5, &enemy, EUNIT_STATE::ACTIVE_SKILL);
    unit.effects.listBuff[0]->FrameMove(0.1f);
  }
  ASSERT_EQ(unit.effects.listBuff.size(), 1u);
  // 25 calls of 2 would give 50; twenty stacks hold it at 40. The timer runs on through 25 steps
  // of 0.1 to 2.5, where a restart with each stack would leave it near 0.1.
  EXPECT_EQ(unit.buff.physicalDamageUp, 40);
  EXPECT_NEAR(unit.effects.listBuff[0]->timer, 2.5f, 0.01f);
}

TEST_F(EffectsOnUnits, HowLongADebuffLasts) {
  auto last = [&](float duration) {
    unit.effects.TakeDeBuff(&enemy, EDEBUFF_TYPE::HIT_RATE_DOWN, 1, duration, {});
    return unit.effects.listDebuff.back()->debuffTime;
  };
  unit.buff.systemDebuffDurationdown = 20;
  unit.buff.debuffDurationdown = 50;
  // The system value lengthens here and the buff shortens: 10 * 1.2 * 0.5 = 6. The giver's own 50
  // percent then makes 9 of it.
  EXPECT_FLOAT_EQ(last(10), 6);
  EXPECT_EQ(last(Unlimited), Unlimited);
  enemy.effects.SetDirectBuff({EBUFF_TYPE::TARGET_DEBUFF_DURATION_UP}, 50, Unlimited, nullptr, {}, {});
  EXPECT_FLOAT_EQ(last(10), 9);
  auto count = unit.effects.listDebuff.size();
  // The value of this buff is the number of the debuff type it wards off. Of the entries 6,
  // unlimited and 9 it removes the 6, and then keeps new ones away.
  unit.effects.SetDirectBuff({EBUFF_TYPE::IGNORE_SELECTED_DEBUFF}, float(EDEBUFF_TYPE::HIT_RATE_DOWN), 5, &unit, {},
                             {});
  EXPECT_EQ(unit.effects.listDebuff.size(), count - 1);  // the first limited one
  unit.effects.TakeDeBuff(&enemy, EDEBUFF_TYPE::HIT_RATE_DOWN, 1, 10, {});
  EXPECT_EQ(unit.effects.listDebuff.size(), count - 1);
  // Takes one debuff, passing over the unlimited one. It is marked as ended and still in the list.
  unit.effects.RemoveDeBuff(1);
  EXPECT_FALSE(unit.effects.listDebuff[0]->IsEnd());  // unlimited
  EXPECT_TRUE(unit.effects.listDebuff[1]->IsEnd());
}

TEST_F(EffectsOnUnits, SomeWoundsGiveWay) {
  // Twelve wounds with durations from 20 down to 9 live side by side.
  for (int i = 0; i < 12; ++i) unit.effects.AddDotDamage(&enemy, EDOT_DAMAGE_TYPE::BLEED, 1, float(20 - i), 1);
  EXPECT_EQ(std::ranges::count_if(unit.effects.listDot, [](auto& dot) { return dot->IsEnd(); }), 0);
  unit.effects.AddDotDamage(&enemy, EDOT_DAMAGE_TYPE::BLEED, 1, 99, 1);
  // The thirteenth ends the one of 10 seconds; the one of 9, added last before it, and the new one
  // go on.
  EXPECT_TRUE(unit.effects.listDot[10]->IsEnd());
  EXPECT_FALSE(unit.effects.listDot[11]->IsEnd() || unit.effects.listDot[12]->IsEnd());
}

TEST_F(EffectsOnUnits, ResistanceHoldsThreeInFourAtMost) {
  auto& rules = DataManager::damage;
  rules.DamageCalcStatusEffectRateMax = rules.DamageCalcStatusEffectGapMax = 1;
  rules.DamageCalcStatusEffectVariable = 1;
  unit.stat.status_effect_resist = 1'000'000;
  auto resisted = [&] {
    int count = 0;
    for (int i = 0; i < 2000; ++i) count += unit.effects.Resists(&enemy, unit.numbers.GetStatusEffectCCRegist());
    return count;
  };
  // Three quarters of 2000 tries are 1500. Chance spreads the count by about 19, so a margin of 80
  // is some four times that.
  EXPECT_NEAR(resisted(), 1500, 80);
  enemy.stat.status_effect_hit = 100'000'000;
  EXPECT_EQ(resisted(), 0);
  unit.stat.status_effect_resist = enemy.stat.status_effect_hit = 0;
  EXPECT_EQ(resisted(), 0);
}

TEST_F(EffectsOnUnits, ImmunityAgainstControl) {
  auto lands = [&] {
    // The last control is cleared first, so that the answer tells of the new one alone.
    unit.effects.crowdControlInfo = {};
    unit.effects.SetCcType(&enemy, CcType::SILENCE, 4, {});
    return bool(unit.effects.crowdControlInfo);
  };
  auto condition = New<ConditionStatData>();
  // The value is a number of uses: two controls are turned away and the third lands.
  condition->val = 2;
  unit.stat.condition_enemy_ignore_cc.push_back(condition);
  EXPECT_FALSE(lands());
  EXPECT_FALSE(lands());
  EXPECT_TRUE(lands());
  unit.buff.systemCCDurationdown = -50;
  EXPECT_TRUE(lands());
  // Here minus 50 percent shortens: 4 seconds become 2.
  EXPECT_EQ(unit.effects.crowdControlInfo->duration, 2);
  unit.buff.ignoreAll = 1;
  EXPECT_FALSE(lands());
}

TEST_F(EffectsOnUnits, WhatControlDoesToAUnit) {
  unit.place.SetUnitPosition({0, 0, 0});
  unit.state = EUNIT_STATE::NORMAL_ATTACK;
  Control(CcType::PULL, 1, {.position = {2, 0, 1}});
  EndControl();
  EXPECT_NEAR(unit.X(), 2, 0.01f);
  EXPECT_EQ(unit.state, EUNIT_STATE::IDLE);

  Control(CcType::KNOCKBACK, 1, {.position = unit.Position(), .movement = 3});  // from where it stands: to the left
  EndControl();
  // Pushed by 3 from x = 2, away from the enemy at 3.
  EXPECT_NEAR(unit.X(), -1, 0.1f);
  EXPECT_THROW(Control(CcType(3), 1), std::out_of_range);

  Control(CcType::TAUNT, 5);
  unit.effects.crowdControlInfo->FrameMove(Step);
  EXPECT_EQ(unit.aggro.target.get(), &enemy);
  EXPECT_FALSE(unit.effects.crowdControlInfo->IsEnd());
  // The taunt ends with its giver, long before its 5 seconds are up.
  enemy.hp = 0;
  unit.effects.crowdControlInfo->FrameMove(Step);
  EXPECT_TRUE(unit.effects.crowdControlInfo->IsEnd());

  unit.state = EUNIT_STATE::NORMAL_ATTACK;
  Control(CcType::SILENCE, 1);                       // ends the taunt
  EXPECT_EQ(unit.state, EUNIT_STATE::IDLE);
  // An attack begun during the silence is not broken off when the silence ends; only its landing
  // does that.
  unit.state = EUNIT_STATE::NORMAL_ATTACK;
  EndControl();
  EXPECT_EQ(unit.state, EUNIT_STATE::NORMAL_ATTACK);
}
