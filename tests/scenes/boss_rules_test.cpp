/*
 * Runs the rules of a world boss fight frame by frame, with a hero on one side and a boss and a
 * lesser monster on the other. BossRules prepares the units, Begin gives the rules their rows and
 * both sides, and Until moves the fight on to a wanted state and tells how long that took. Begin
 * has to come before the other steps. The last test also fills the shared boss table and the
 * player's records, from which the rules take further buffs.
 */
#include "../battle/arena.hpp"
#include "../state/make.hpp"
#include "battle/graph/state_graph.hpp"
#include "scenes/boss/world_boss_rules.hpp"
#include "state/bosses/world_boss.hpp"

namespace {

using Defines::WorldBossDungeonType;
constexpr float Step = 0.02f;

struct BossRules : Arena {
  WorldBossLocalBattleinfo& fight = root.AddChild("fight").Add<WorldBossLocalBattleinfo>();
  UnitLogic &hero = Unit(us), &boss = Unit(them), &monster = Unit(them);

  BossRules() {
    scene.mode.invincibleBoss = true;
    scene.BattleInfo = &fight;
    // Both stand on the same side; the grade is what sets the boss apart from the ordinary monster
    // here.
    boss.unitInfoScript->MonsterGrade = 4;
    monster.unitInfoScript->MonsterGrade = 1;
    for (auto* unit : {&hero, &boss, &monster}) unit->nodeGraph = New<StateManagerGraph>();
  }
  void Begin(WorldBossDungeonType type, WorldBossLocalBattleinfo::Buffs buffs = {},
             WorldBossLocalBattleinfo::Sections sections = {}) {
    fight.Init({}, us, them,
               Make<WorldBossInfoScript>([&](auto& row) { row.BossType = type, row.buffType = 31, row.buffVal = 10; }),
               buffs, sections);
    fight.JoinPlayers({&us, &them});
  }
  float Until(EBATTLE_STATE state) {         // seconds until then
    float seconds = 0;
    // The limit of 200 seconds ends the loop if the state doesn't come; the longest wait that is
    // expected is 120.
    for (; fight.battleStat.Get() != state && seconds < 200; seconds += Step) fight.FrameMove(Step);
    return seconds;
  }
  static std::vector<float> Held(const UnitLogic& unit) {
    std::vector<float> values;
    for (auto& buff : unit.effects.listBuff) values.push_back(buff->buffValue);
    return values;
  }
};

TEST_F(BossRules, WhoStandsRestsTwoSecondsAndThenTheClockRuns) {
  Begin(WorldBossDungeonType::VivAzo);
  EXPECT_NEAR(Until(EBATTLE_STATE::SORT), 2, 0.03);
  // Until counts from zero with each call, so the three durations follow one another and are not
  // measured from the start.
  EXPECT_LE(Until(EBATTLE_STATE::BATTLE), 5.03);
  EXPECT_EQ(fight.scoreDungeonData.currentTime, 0);
  EXPECT_NEAR(Until(EBATTLE_STATE::END), 120, 0.1);
  EXPECT_EQ(fight.scoreDungeonData.currentTime, 120);
}

TEST_F(BossRules, OnlyTheBossScoresAndItNeverFalls) {
  Begin(WorldBossDungeonType::VivAzo);
  boss.hp = boss.stat.life = 1000;
  boss.AddHp(&hero, -300);
  boss.AddHp(&hero, -1050);
  monster.AddHp(&hero, -100);
  // 300 + 1050 = 1350: the second blow counts in full although it exceeds the 1000 hit points, and
  // the monster's 100 are left out.
  EXPECT_EQ(fight.scoreDungeonData.score, 1350);
  EXPECT_EQ(boss.hp, 1000);
}

TEST_F(BossRules, BeatenBossesHelpAndPhasesStrengthenTheLastOne) {
  Tables().WorldBossInfo.Replace(List<Ref<WorldBossInfoScript>>{
      Make<WorldBossInfoScript>([](auto& row) {
        // The recorded damage of 100 lies exactly between the two rows. It reaches the 100 of this
        // boss, which lends the hero its 5, but misses the 101 of the next one, whose 7 must not
        // appear.
        row.BossType = WorldBossDungeonType::VivAzo, row.maxHP = 100, row.clearBuff = 31, row.clearBuffVal = 5;
      }),
      Make<WorldBossInfoScript>([](auto& row) {
        row.BossType = WorldBossDungeonType::VivAzoHard, row.maxHP = 101, row.clearBuff = 31, row.clearBuffVal = 7;
      })});
  auto& records = *(ZKUserInfo::my.worldBossDungeonInfo = New<WorldBossDungeonInfo>());
  for (auto type : {WorldBossDungeonType::VivAzo, WorldBossDungeonType::VivAzoHard})
    records.bossDataList.push_back(
        Make<WorldBossDungeonData>([&](auto& data) { data.bossType = type, data.totalBossDeal = 100; }));
  auto phase = [](int number) {
    return Make<WorldBossBuffGroupScript>(
        [&](auto& row) { row.phase = number, row.buffType = 33, row.buffVal = number; });
  };
  Begin(WorldBossDungeonType::Tolvak, {phase(1), phase(2)},
        {Make<WorldBossSectionRewardScript>([](auto& row) { row.buffType = 15, row.buffVal = 20; }),
         New<WorldBossSectionRewardScript>()});
  Until(EBATTLE_STATE::BATTLE);
  // The 10 comes from the row in Begin, the 5 from the beaten boss.
  EXPECT_EQ(Held(hero), (std::vector<float>{10, 5}));
  EXPECT_EQ(Held(boss), std::vector<float>{20});
  fight.FrameMove(Step);
  // The first phase takes hold with the first frame of the battle, the second by 30 seconds.
  // Earlier buffs stay, so the values pile up behind the 20 of the section.
  EXPECT_EQ(Held(boss), (std::vector<float>{20, 1}));
  while (fight.scoreDungeonData.currentTime < 30) fight.FrameMove(Step);
  EXPECT_EQ(fight.scoreDungeonData.phase, 2);
  EXPECT_EQ(Held(boss), (std::vector<float>{20, 1, 2}));
  Tables().WorldBossInfo.Replace(List<Ref<WorldBossInfoScript>>::Empty());
}

}  // namespace
