/*
 * Tests the damage rules from single factors up to chains of hits. The fixture sets up two
 * opponents with round numbers, so that a plain hit costs 850 and each expected value can be
 * worked out by hand. Most tests strike through TakeDamage and read the hit points; others call
 * AddHp, where shields, immortality and rebirth come in, or count the outcomes of thousands of
 * random hits. The last ones let passives answer a hit.
 */
#include <nlohmann/json.hpp>

#include "arena.hpp"
#include "battle/graph/shapes.hpp"
#include "battle/unit/boss.hpp"
#include "state/tables/indexes.hpp"

using Base = EDAMAGE_BASE_TYPE;
constexpr auto Physical = EDAMAGE_TYPE::PHYSICAL, Magical = EDAMAGE_TYPE::MAGICAL;

struct Damage : Arena {
  UnitLogic &unit = Unit(us), &enemy = Unit(them, {1, 0, 0});
  Damage() {
    // The rules are shared by the whole program, so they are wiped for each test; one test below
    // changes them further.
    DataManager::damage = {};
    DataManager::damage.LevelAdjust = 0.5f;
    DataManager::damage.DamageCalcLevelAdjustGapMax = 2;
    DataManager::damage.DefRate = DataManager::damage.DamageCalcDefRateMultiply =
        DataManager::damage.DamageCalcDefArmorRate = 1;
    DataManager::damage.StatusMaxmumPen = 0.5f;
    DataManager::damage.RegionTypeDamageUpRate = 0.5f;
    for (auto* one : {&unit, &enemy}) {
      one->hp = one->stat.life = 100'000;
      one->stat.atk = one->stat.def = 1000;
      one->buff.criticalFixed = 1;  // always, and worth 1.7
      one->unitInfoScript->onList = 1;
    }
  }
};

// 1000 of attack against as much defence: half of it, times 1.7.
TEST_F(Damage, EachNumberHasItsShareInAHit) {
  // Each row changes one thing about a plain hit and names the hit points it should cost. Stats in
  // millionths and buffs in percent both appear: 1'000'000 and 100 each mean the whole.
  struct Case {
    const char* what;
    std::function<void(UnitLogic& attacker, UnitLogic& target)> with;
    std::int64_t loss;
    EDAMAGE_TYPE type = Physical;
  };
  // Most rows are a factor on 850: 20 percent more gives 1020, a reduction capped at half gives
  // 425, one capped at eight tenths 170. Penetration stops at 0.5 and leaves 500 of the defence:
  // 1000 * 1000 / 1500 * 1.7 = 1133. The level gap stops at 2, each level halving the hit: 850 / 4
  // = 212.
  for (auto& [what, with, loss, type] : std::vector<Case>{
           {"nothing", [](auto&, auto&) {}, 850},
           {"more damage", [](auto& a, auto&) { a.buff.damageUp = 20; }, 1020},
           {"the other kind of damage", [](auto& a, auto&) { a.buff.magicalDamageUp = 100; }, 850},
           {"its own kind", [](auto& a, auto&) { a.buff.magicalDamageUp = 100; }, 1700, Magical},
           {"a reduction counts for half at most", [](auto&, auto& t) { t.stat.reduce_damage = 900'000; }, 425},
           {"and an awakening for eight tenths", [](auto&, auto& t) { t.stat.awake_reduce_damage = 950'000; }, 170},
           {"penetration, up to its limit", [](auto& a, auto&) { a.stat.penetration = 1'000'000; }, 1133},
           {"a level too low, up to the gap", [](auto&, auto& t) { t.defLevel = 9; }, 212},
           {"bosses", [](auto& a, auto& t) { t.unitInfoScript->onList = 0; t.unitInfoScript->MonsterGrade = 3; a.buff.bossTargetDamageUp = 100; }, 1700},
           {"are no ordinary monsters", [](auto& a, auto& t) { t.unitInfoScript->onList = 0; t.unitInfoScript->MonsterGrade = 3; a.stat.always_normal_damage_up = 1'000'000; }, 850},
           {"a better region", [](auto& a, auto& t) { a.unitBaseData.regionType = UnitRegionType::Family; t.unitBaseData.regionType = UnitRegionType::Regular;
                                                      // The two bonuses multiply: 1.5 for the region and 2
                                                      // for the stat make 3 * 850.
                                                      a.stat.damage_increase_when_region_advantage = 1'000'000; }, 2550},
           {"shields", [](auto&, auto& t) { t.effects.AddElementalShield(10, 0.5f, 5); t.effects.AddDotShield(0.5f, 0.5f, 5); }, 212},
           {"two kinds of wounds", [](auto& a, auto& t) { a.stat.damage_increase_to_target_with_dot_damage = 500'000;
    // Two burns count as one kind, so burn and bleed add 50 percent each and double the hit.
    for (auto kind : {EDOT_DAMAGE_TYPE::BURN, EDOT_DAMAGE_TYPE::BURN, EDOT_DAMAGE_TYPE::BLEED})
      t.effects.listDot.push_back(New<DotDamage>(&a, kind, 1, 5, 1)); }, 1700},
           {"a passive for every burn", [](auto& a, auto& t) { t.effects.listDot = {New<DotDamage>(&a, EDOT_DAMAGE_TYPE::BURN, 1, 5, 1)};
                                                               // With one burn on the target, the value 3 triples
                                                               // the hit.
                                                               t.effects.AddPassiveEffect(EPASSIVE_EFFECT::DAMAGE_UP_PER_BURN, 3); }, 2550},
           {"immunity", [](auto&, auto& t) { t.buff.ignorePhysicalDamage = 1; }, 0},
           {"blindness", [](auto& a, auto&) { a.effects.SetDirectDebuff(nullptr, EDEBUFF_TYPE::BLIND, 1, 5, {}); }, 0}}) {
    // New units for each row, so no shield, wound or debuff carries over. They take their numbers
    // from enemy, since the fixture prepares only its own two.
    auto &attacker = Unit(us), &target = Unit(them);
    for (auto* one : {&attacker, &target}) {
      one->stat = enemy.stat;
      one->buff = enemy.buff;
      one->hp = enemy.hp;
      one->unitInfoScript->onList = 1;
    }
    with(attacker, target);
    auto result = target.TakeDamage(type, Base::ATK, attacker, 1);
    // The tolerance of 1 allows for lost fractions, as in 212.5.
    EXPECT_NEAR(double(100'000 - target.hp), double(loss), 1) << what;
    // The reported change is negative and must match the hit points exactly.
    EXPECT_EQ(std::int64_t(result.change), target.hp - 100'000) << what;
  }
}

TEST_F(Damage, ChancesHaveLimits) {
  // Enough life to outlast all 4000 hits.
  enemy.stat.life = enemy.hp = 1'000'000'000;
  enemy.buff.avoid_per = 1000;
  unit.buff.criticalFixed = 0;
  int missed = 0, critical = 0;
  for (int i = 0; i < 4000; ++i) {
    auto hit = enemy.TakeDamage(Physical, Base::ATK, unit, 1);
    missed += hit.isAvoid;
    critical += hit.isCritical;
  }
  // However high the rating, evasion stops at three quarters. The margin is more than four
  // standard deviations, so chance alone hardly fails the test.
  EXPECT_NEAR(missed, 3000, 120);
  EXPECT_NEAR(critical, 100, 40);  // a tenth of the rest
  // Evaded hits count as well.
  EXPECT_EQ(enemy.damagedCount, 4000u);
}

// Equal ratings of 50 come to 2 (the logarithm of their sum) times 0.2; a level that is too high halves the other's.
TEST_F(Damage, ChancesFollowTheRatings) {
  auto& rules = DataManager::damage;
  // High enough that the limits don't cut the chances expected here.
  rules.EvasionRateMax = rules.CriticalRateMax = 10;
  rules.EvasionGapMax = rules.CriticalGapMax = 2;
  rules.DamageCalcAvoidVariable = rules.DamageCalcCriticalVariable = 0.5f;
  enemy.stat.life = enemy.hp = 1'000'000'000;
  enemy.stat.avoid = enemy.stat.critical_regist = unit.stat.hit_rate = unit.stat.critical = 50;
  unit.buff.criticalFixed = 0;
  // One level more for the attacker halves evasion from 0.4 to 0.2 and leaves criticals alone; one
  // more for the defender halves the criticals instead.
  for (auto [attack, defence, evades, strikes] : {std::tuple(1, 1, 0.4, 0.4), {2, 1, 0.2, 0.4}, {1, 2, 0.4, 0.2}}) {
    unit.attackLevel = float(attack);
    enemy.defLevel = float(defence);
    double missed = 0, critical = 0;
    for (int i = 0; i < 10'000; ++i) {
      auto hit = enemy.CalcDamage(Physical, Base::ATK, unit, 1);
      missed += hit.isAvoid;
      critical += hit.isCritical;
    }
    EXPECT_NEAR(missed / 10'000, evades, 0.02) << attack << defence;
    // Measured against the hits that landed, because an evaded one can't be critical.
    EXPECT_NEAR(critical / (10'000 - missed), strikes, 0.02) << attack << defence;
  }
}

// Both sides reflect and both share half of their damage with the same friend, so one hit could go
// back and forth without end. The exact sums show where it stops: 99,363 left for the unit and
// 98,938 for the enemy.
TEST_F(Damage, LinkedAndReflectedHitsStopThere) {
  auto& friendly = Unit(us);
  for (auto* one : {&unit, &enemy}) {
    one->buff.reflect = 0.001f;
    one->effects.SetLinker(&friendly, 0.5f);
  }
  enemy.TakeDamage(Physical, Base::ATK, unit, 1);
  EXPECT_EQ(unit.hp, 100'000 - 425 - 212);           // half of its own hit, and half of what the other half sent back
  EXPECT_EQ(enemy.hp, 100'000 - 425 - 425 - 212);  // the other half, what that first half sent back, and the last rest
}

TEST_F(Damage, HitPointsChangeInOnePlace) {
  unit.stat.life = 1000;
  unit.hp = 500;
  EXPECT_EQ(unit.AddHp(&enemy, 9000), 500);          // not above the full
  // A tenth of the 1000 life, so the shield holds 100. The first 60 leave 40 in it and don't touch
  // the hit points; of the second 60, 20 get through.
  unit.effects.AddHpShield(0.1f, 5);
  std::int64_t heard = 0;
  unit.OnDamageEvent.Subscribe(&unit, [&](std::int64_t loss) { heard += loss; });
  EXPECT_EQ(unit.AddHp(&enemy, -60), -60);
  EXPECT_EQ(unit.hp, 1000);
  EXPECT_FALSE(unit.lastAttacker);
  EXPECT_EQ(unit.AddHp(&enemy, -60), -60);           // 40 of it to the shield
  EXPECT_EQ(unit.hp, 980);
  // Listeners, the damage log and lastAttacker learn only of what passed the shield.
  EXPECT_EQ(heard, -20);
  EXPECT_EQ(enemy.damageLog, -20);
  EXPECT_EQ(unit.lastAttacker.get(), &enemy);

  unit.buff.immotal = 1;
  // An immortal unit keeps one hit point, so 979 of its 980 are taken.
  EXPECT_EQ(unit.AddHp(&enemy, -5000), -979);
  EXPECT_EQ(unit.hp, 1);
  unit.buff.immotal = 0;
  // Two rebirths wait, one unlimited and one for 60 seconds. The deadly hit brings the unit back
  // with its full 1000 and leaves the first switched off and the second at its end.
  unit.effects.SetDirectBuff({EBUFF_TYPE::REBIRTH}, 1, Unlimited, &unit, {}, {});
  unit.effects.SetDirectBuff({EBUFF_TYPE::REBIRTH, 1}, 1, 60, &unit, {}, {});
  unit.AddHp(&enemy, -5000);
  EXPECT_EQ(unit.hp, 1000);
  EXPECT_FALSE(unit.effects.listBuff[0]->use);
  EXPECT_TRUE(unit.effects.listBuff[1]->use && unit.effects.listBuff[1]->IsEnd());
  // Cleared by hand so that the next hit kills; the result is cut to the 1000 there were.
  unit.buff.rebirth = 0;
  EXPECT_EQ(unit.AddHp(&enemy, -5000), -1000);
  EXPECT_TRUE(unit.IsDie());
}

TEST_F(Damage, OnlyTheFallOfOneOfThePartyIsTold) {
  int told = 0;
  rules.dieEvent.Subscribe(&rules, [&](int, int, int, int) { ++told; });
  for (bool straw : {false, true}) {
    auto& target = Unit(them);
    target.isSummoned = straw;
    // A factor of 1 on the current hit points takes all of them, so both targets die, yet the
    // summoned one raises no event.
    target.TakeDamage(Physical, Base::ATK_CURRENT_HP_PERCENT, unit, 1);
    EXPECT_TRUE(target.IsDie());
  }
  EXPECT_EQ(told, 1);
}

// The boss loses nothing, neither to AddHp nor to a hit for half its life, but the attacker's log
// still gets the 500, which a score can be made of. The boss's own hits work as usual: a quarter
// of 100,000 is 25,000.
TEST_F(Damage, NothingTakesTheBossOfAScoreFightDown) {
  scene.mode.invincibleBoss = true;
  enemy.unitInfoScript->MonsterGrade = 4;
  enemy.AddHp(&unit, -500);
  EXPECT_EQ(enemy.hp, 100'000);
  EXPECT_EQ(unit.damageLog, -500);
  EXPECT_EQ(enemy.TakeDamage(Physical, Base::ATK_MAX_HP_PERCENT, unit, 0.5f).change, 0);
  EXPECT_EQ(unit.TakeDamage(Physical, Base::ATK_MAX_HP_PERCENT, enemy, 0.25f).change, -25'000);
}

TEST_F(Damage, LittleLifeHealsOnceAndTheFifthHitToughens) {
  unit.stat.less_life30per_to_heal = 500'000;
  unit.stat.after_hit_5_damage_down_3_sec = 100'000;
  unit.hp = 1000;
  unit.TakeDamage(Physical, Base::ATK, enemy, 1);
  // 1000 - 850 leaves 150, below 30 percent of the life, and half of the 100,000 is healed on top.
  EXPECT_EQ(unit.hp, 50'150);
  // Halving 50,150 four times ends near 3,100. The unit falls below 30 percent again on the way,
  // and a second heal would have lifted it over 50,000. These four and the first hit make the five
  // that bring the damage reduction.
  for (int i = 0; i < 4; ++i) unit.TakeDamage(Physical, Base::ATK_CURRENT_HP_PERCENT, enemy, 0.5f);
  EXPECT_LT(unit.hp, 10'000);
  EXPECT_EQ(unit.buff.damageDown, 10);
}

namespace {

// Hits whoever struck last. It needs a lastAttacker, so it belongs in a graph that starts on being
// attacked.
struct StrikeBackNode final : ActNode {
  void Act(UnitLogic& unit) override { unit.lastAttacker->TakeDamage(Physical, Base::ATK, unit, 1); }
};
// The name by which the graph below asks for the node.
const RegisteredNode<StrikeBackNode> strikeBackNode("StrikeBackNode");

}  // namespace

// The enemy hits, the unit strikes back, and the enemy answers that. The unit's passive is still
// at work then and doesn't start again, so the unit has lost 2 * 850 and the enemy 850.
TEST_F(Damage, TwoWhoStrikeBackStrikeOnceEach) {
  for (auto* one : {&unit, &enemy}) {
    auto graph = StateGraph::Read(
        ReadJson(R"({"nodes": [{"type": "PassiveNode", "allTimePassive": false, "startCondition": "ATTACKED"},
                                                         {"type": "EntryNode", "output": "strike"}, {"name": "strike", "type": "StrikeBackNode"}]})"),
        "passive");
    one->skills.passiveList = {New<UnitPassiveLogic>()};
    one->skills.passiveList[0]->Init(EUNIT_STATE::PASSIVE, graph->Copy(), *one);
  }
  unit.TakeDamage(Physical, Base::ATK, enemy, 1);
  EXPECT_EQ(unit.hp, 100'000 - 2 * 850);
  EXPECT_EQ(enemy.hp, 100'000 - 850);
  unit.TakeDamage(Physical, Base::ATK, enemy, 1);    // and again the next time
  EXPECT_EQ(enemy.hp, 100'000 - 2 * 850);
  EXPECT_EQ(unit.skills.passiveList[0]->passiveSkillUseCount, 3u);
}
