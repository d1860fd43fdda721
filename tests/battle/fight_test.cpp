/*
 * Plays fights of the sample world and looks at what a small test with made-up units would miss:
 * repeatability, changes of form, decoys, revival and the skills of the companions. Each test
 * builds a Fight, often gives units so much life that nobody dies too early, and moves on with
 * Run, whose limit is an absolute step count. Most waits are bounded by steps, so that something
 * that fails to happen ends in a failed expectation.
 */
#include <nlohmann/json.hpp>

#include "fight.hpp"

TEST(Fights, TheSameSeedGivesTheSameFightToTheLastHitPoint) {
  // Each call makes a Fight and takes it down again, so anything one fight leaves behind in the
  // global managers would show as a difference between the two with seed 7.
  auto fight = [](std::uint64_t seed) {
    Fight fight(seed);
    fight.Run(50 * 300);
    EXPECT_TRUE(fight.Over()) << fight.Result();
    return fight.Result();
  };
  auto first = fight(7);
  EXPECT_EQ(fight(7), first);
  EXPECT_NE(fight(8), first);
}

TEST(Fights, AWeaponOfItsOwnGivesAUnitAnotherForm) {
  Fight fight(1, {2}, {301});
  auto &hero = *fight.us.listUnit[0], &enemy = *fight.them.listUnit[0];
  EXPECT_TRUE(hero.effects.elementalShield);  // by a passive of the weapon
  for (auto* one : {&hero, &enemy}) one->stat.life = one->hp = 1'000'000;
  hero.skills.ChargeSkillCoolTime(ESKILL_RESERVE_TYPE::ULTIMATE_SKILL);
  std::vector<EUNIT_STATE> states;
  // Notes a state only when it differs from the one before, so a state that lasts many steps is
  // entered once. The state waited for isn't noted here, since the loop ends on reaching it.
  auto until = [&](EUNIT_STATE last) {
    for (int step = 0; step < 50 * 15 && hero.state != last; ++step) {
      if (states.empty() || states.back() != hero.state) states.push_back(hero.state);
      fight.Run(fight.steps + 1);
    }
    return hero.state == last;
  };
  ASSERT_TRUE(until(EUNIT_STATE::SPECIAL_NORMAL_ATTACK)) << fight.Result();
  EXPECT_EQ(std::ranges::count(states, EUNIT_STATE::ULTIMATE_SKILL), 1);
  EXPECT_EQ(std::ranges::count(states, EUNIT_STATE::METAMORPHOSIS_SKILL), 1);
  EXPECT_EQ(fight.us.autoData.sp, 0);
  EXPECT_GT(hero.skills.metamorphosisTime, 0);
  // Taken as the special attack begins, so that only what this attack does is measured.
  auto before = enemy.hp;
  ASSERT_TRUE(until(EUNIT_STATE::IDLE));
  EXPECT_LT(enemy.hp, before);
  EXPECT_TRUE(until(EUNIT_STATE::NORMAL_ATTACK)) << "it should end";
}

TEST(Fights, ABarThatWasHiddenIsSeenInTheNextFight) {
  Fight fight(1, {2}, {301});
  auto& enemy = *fight.them.listUnit[0];
  // The bar may come some frames after the unit, so it gets up to 100 of them.
  for (int i = 0; i < 100 && !enemy.looks.hpBarUI; ++i) Loop::Frame(0.02);
  ASSERT_TRUE(enemy.looks.hpBarUI);
  auto* bar = enemy.looks.hpBarUI->node().Find("Bar");
  ASSERT_TRUE(bar && bar->Active());
  enemy.looks.InvisibleOnlyHpBar();
  enemy.looks.InvisibleHpBar();
  // Init on the same unit is what a unit used again goes through; it has to undo both ways of
  // hiding.
  enemy.Init(enemy.unitBaseData, 0, fight.them, UnitPlayType::UNIT, int(Unlimited));
  EXPECT_TRUE(bar->Active());
}

TEST(Fights, AManOfStrawStandsInForItsMasterForAWhile) {
  Fight fight(1, {106}, {301});
  auto &archer = *fight.us.listUnit[0], &enemy = *fight.them.listUnit[0];
  for (auto* one : {&archer, &enemy}) one->stat.life = one->hp = 1'000'000;
  fight.Run(50 * 20);
  // In the first 1000 steps he must still be alone, or the wait below would prove nothing.
  ASSERT_EQ(fight.us.listUnit.size(), 1u) << fight.Result();
  while (fight.us.listUnit.size() == 1 && fight.steps < 50 * 60) fight.Run(fight.steps + 1);
  ASSERT_EQ(fight.us.listUnit.size(), 2u);
  // This reference doesn't keep the unit alive; it turns empty when the unit is gone, which is
  // asked further down.
  UnitRef straw = fight.us.listUnit[1];
  EXPECT_EQ(straw->unitPlayType, UnitPlayType::DECOY);
  fight.Run(fight.steps + 2);
  EXPECT_EQ(fight.us.autoData.damageLog.at(0).damage, archer.damageLog);  // its own is nobody's
  // With the decoy in front, a search that takes the first unit with number 106 would find the
  // wrong one.
  std::ranges::reverse(fight.us.listUnit);
  EXPECT_EQ(fight.us.GetUnitFromID(106), &archer) << "it has his number, but isn't he";
  fight.Run(fight.steps + 50 * 8);
  EXPECT_FALSE(straw);                       // and no pool keeps it
  EXPECT_EQ(fight.us.GetLog().size(), 1u) << "the result tells of him alone";
}

TEST(Fights, TheFallenRiseWithAPartOfTheirLifeAndFightOn) {
  Fight fight(1, {2, 104}, {301});
  auto &healer = *fight.us.listUnit[0], &fallen = *fight.us.listUnit[1];
  auto& enemy = *fight.them.listUnit[0];
  enemy.stat.life = enemy.hp = 1'000'000'000;
  // Five steps are enough for a unit without life to get into DIE, the state in which the skill is
  // to find him.
  fallen.hp = 0;
  fight.Run(5);
  ASSERT_EQ(fallen.state, EUNIT_STATE::DIE);
  // The search gives the team's dead to the revival, and a life of 50 means half of the full hit
  // points.
  auto skill = StateGraph::Read(ReadJson(R"({"nodes": [{"type": "EntryNode", "output": "rise"},
    {"name": "rise", "type": "ExecuteReviveUnitNode", "life": 50, "targets": "dead"},
    {"name": "dead", "type": "SearchTargetsFromTeamNode", "isTeam": true, "isDie": true}]})"), "test");
  // A number nobody would reach by chance in these few steps, to see that the revival leaves the
  // log alone.
  fallen.damageLog = -700;
  healer.RunOnce(*skill, EUNIT_STATE::ACTIVE_SKILL);
  EXPECT_EQ(fallen.hp, fallen.numbers.GetFullHp() / 2);
  EXPECT_EQ(fallen.damageLog, -700) << "what he did before still counts";
  bool strikes = false;
  while (!strikes && fight.steps < 50 * 20) {
    fight.Run(fight.steps + 1);
    strikes = fallen.skills.normalAttackUseCount > 0;
  }
  EXPECT_TRUE(strikes);

  fallen.SetState(EUNIT_STATE::DIE);
  fallen.SetState(EUNIT_STATE::DESTORY);
  fallen.FrameMove(0.02f, {}, false);        // its last step, in which the healer follows
  healer.RunOnce(*skill, EUNIT_STATE::ACTIVE_SKILL);
  fight.Run(fight.steps + 1);
  // He may neither drop out of the list nor stand in it twice.
  EXPECT_EQ(fight.us.listUnit.size(), 2u);
}

// What its graph asks for must stand in the tables, too.
TEST(Fights, EverySkillOfEveryCompanionDoesSomething) {
  // The loop reads the tables before the first Fight is there to load them.
  LoadSampleWorld();
  for (auto& row : Tables().UnitInfo) {
    if (!row->isUser) continue;
    for (auto skill : {EUNIT_STATE::ACTIVE_SKILL, EUNIT_STATE::ACTIVE_SKILL2, EUNIT_STATE::ULTIMATE_SKILL}) {
      // A new fight for each skill, so that no buff or cool-down of the one before gets in the
      // way.
      Fight fight(1, {row->unitID, 201}, {401});
      auto &unit = *fight.us.listUnit[0], &friendly = *fight.us.listUnit[1], &enemy = *fight.them.listUnit[0];
      enemy.stat.life = enemy.hp = 1'000'000;
      enemy.stat.avoid = 0;
      fight.Run(50 * 3);
      while (unit.state != EUNIT_STATE::IDLE && fight.steps < 50 * 10) fight.Run(fight.steps + 1);
      // A wounded friend gives healing skills something to do, and the emptied logs leave only
      // what the skill adds.
      friendly.hp = 1;
      unit.damageLog = unit.healLog = 0;
      unit.SetState(skill);
      // Damage goes into the log as a negative number and healing as a positive one. One trace of
      // any kind is enough, because the skills differ in what they do.
      auto works = [&] {
        return unit.damageLog < 0 || unit.healLog > 0 || !friendly.effects.listHeal.empty() ||
               friendly.effects.dotShield || enemy.effects.CurrentCc() == CcType::TAUNT ||
               std::ranges::any_of(friendly.effects.listBuff, [&](auto& buff) { return buff->buffOwner == &unit; });
      };
      constexpr int Late = 12;                  // steps until a hit area stands and strikes
      // The count grows only in steps after which the unit is out of the skill's state, so a long
      // skill has all its time and then 12 steps more.
      for (int after = 0; !works() && after < Late; after += unit.state != skill) fight.Run(fight.steps + 1);
      EXPECT_TRUE(works()) << row->prefabName.str() << " " << EnumName(skill);
    }
  }
}
