/*
 * Tests how a boss takes damage, chooses skills, goes berserk and dies. Time passes only through
 * FrameMove, so each test decides the exact seconds.
 */
#include <nlohmann/json.hpp>

#include "arena.hpp"
#include "battle/unit/boss.hpp"

namespace {

struct Boss : Arena {
  BossUnitLogic& boss = Unit<BossUnitLogic>(them);
  UnitLogic& hero = Unit(us, {-1, 0, 0});
};

// What AddHp returns is cut to the 1000 hit points there are, while the attacker's log takes the
// full 400 + 5000.
TEST_F(Boss, DamageCountsButNeverKills) {
  EXPECT_EQ(boss.AddHp(&hero, -400), -400);
  EXPECT_EQ(boss.AddHp(&hero, -5000), -1000);
  EXPECT_EQ(boss.hp, 1000);
  EXPECT_FALSE(boss.IsDie());
  EXPECT_EQ(hero.damageLog, -5400);
}

// After two seconds the first two skills are both ready and the later one wins. Using it restarts
// its clock, which leaves the first, until its cooldown is changed too. The third entry isn't
// offered at any of these points, though it stands last.
TEST_F(Boss, OffersItsLastReadySkillAndRestartsItsClock) {
  boss.skillPeriod.value = {{.state = EUNIT_STATE::BOSS_ATTACK1, .skillCoolTime = 1},
                            {.state = EUNIT_STATE::BOSS_ATTACK2, .skillCoolTime = 2},
                            {.state = EUNIT_STATE::BOSS_ATTACK3, .period = -2}};
  auto pass = [&](float seconds) { boss.FrameMove(seconds, {}, false); };
  EXPECT_EQ(boss.GetUseableSkill(), EUNIT_STATE::IDLE);
  pass(1);
  EXPECT_EQ(boss.GetUseableSkill(), EUNIT_STATE::BOSS_ATTACK1);
  pass(1);
  EXPECT_EQ(boss.GetUseableSkill(), EUNIT_STATE::BOSS_ATTACK2);
  boss.SetState(EUNIT_STATE::BOSS_ATTACK2);
  EXPECT_EQ(boss.GetUseableSkill(), EUNIT_STATE::BOSS_ATTACK1);
  boss.ChangeCooldown(EUNIT_STATE::BOSS_ATTACK1, 10);
  EXPECT_EQ(boss.GetUseableSkill(), EUNIT_STATE::IDLE);
}

TEST_F(Boss, GoesBerserkAndThenRunsFaster) {
  boss.berserkTime = 1.0f;
  boss.berserkSpeedRate = 2.0f;
  boss.skillPeriod.value = {{}};
  boss.FrameMove(1, {}, false);
  EXPECT_TRUE(boss.IsBerserk());
  boss.FrameMove(1, {}, false);
  // One second at normal speed and one at double speed: 1 + 1 * 2 = 3.
  EXPECT_EQ(boss.skillPeriod->front().currentCoolTime, 3);
}

// Killed by a mode or a graph, it dies by its own graph like everybody.
TEST_F(Boss, DiesByItsGraph) {
  boss.initial = true;
  boss.deathGraph = StateGraph::Read(Json::parse(R"({"nodes": [{"type": "EntryNode", "output": "fall"},
      {"name": "fall", "type": "WaitNode", "limitTime": 0.1, "output": "gone"}, {"name": "gone", "type": "SetUnitStateNode", "state": "DESTORY"}]})"),
                                     "test");
  // Set directly, since damage doesn't bring a boss down.
  boss.SetState(EUNIT_STATE::DIE);
  EXPECT_EQ(boss.state, EUNIT_STATE::DIE);
  // 0.3 seconds against a wait of 0.1, which leaves frames for the steps between nodes.
  for (int i = 0; i < 3; ++i) boss.FrameMove(0.1f, {}, false);
  EXPECT_EQ(boss.state, EUNIT_STATE::DESTORY);
}

}  // namespace
