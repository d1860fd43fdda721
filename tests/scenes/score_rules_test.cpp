// How fights for a score run: their phases, their clocks and what counts.
#include "../battle/arena.hpp"
#include "../state/make.hpp"
#include "battle/effects/timed.hpp"
#include "battle/graph/state_graph.hpp"
#include "battle/unit/boss.hpp"
#include "scenes/boss/boss_score_rules.hpp"
#include "scenes/boss/data_world_rules.hpp"
#include "scenes/boss/event_score_rules.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/bosses/data_world.hpp"
#include "state/dungeons/idle_training.hpp"

namespace {

using Defines::BossScoreDungeonType;
constexpr float Step = 0.02f;

// A fight for a score between one hero and one boss. The tests move it by hand with FrameMove, in
// steps of 0.02 s, so its clock can be checked to a fraction of a second.
template <class Rules, class Boss = UnitLogic>
struct ScoreFight : Arena {
  Rules& fight = root.AddChild("fight").template Add<Rules>();
  UnitLogic& hero = Unit(us);
  Boss& boss = Unit<Boss>(them);

  ScoreFight() {
    scene.BattleInfo = &fight;
    boss.unitInfoScript->MonsterGrade = 4;
    // Far more than the blows of these tests add up to, so that the boss outlives them.
    boss.hp = boss.stat.life = 1'000'000;
    for (UnitLogic* unit : std::initializer_list<UnitLogic*>{&hero, &boss}) unit->nodeGraph = New<StateManagerGraph>();
  }
  void Join() { fight.JoinPlayers({&us, &them}); }
  // Gives up after 200 s, so a state that never comes fails the checks that follow and doesn't
  // hang the run.
  void Until(EBATTLE_STATE state) {
    for (float seconds = 0; fight.battleStat.Get() != state && seconds < 200; seconds += Step) fight.FrameMove(Step);
  }
  // Goes by the fight's own clock, which has to be running: call it after Until has reached the
  // battle. It stops early if the fight ends.
  void Pass(float until) {
    while (fight.scoreDungeonData.currentTime < until && !fight.IsBattleEnd()) fight.FrameMove(Step);
  }
  // What one blow of the hero adds to the score, which shows the rate that holds at the moment.
  std::int64_t Scores(std::int64_t damage) {
    auto before = fight.scoreDungeonData.score;
    boss.AddHp(&hero, -damage);
    return fight.scoreDungeonData.score - before;
  }
};

// The boss of the week -------------------------------------------------------------------------------

struct BossScore : ScoreFight<BossScoreDungeonLocalBattleInfo, BossUnitLogic> {
  static constexpr auto type = BossScoreDungeonType::RodUzorAri;

  // Four phases of 20 s open at floors 0, 10, 20 and 30: floor 35 opens them all, floor 15 only
  // phases 0 and 1. The tables, the chosen boss and the floor must be there before Init, which
  // isn't given them.
  void Begin(int floor) {
    auto rows = List<Ref<BossScorePhaseInfoScript>>::Empty();
    for (int phase = 0; phase < 4; ++phase)
      rows.push_back(Make<BossScorePhaseInfoScript>(
          [&](auto& row) { row.bossType = type, row.phase = phase, row.limit = 20, row.openFloor = phase * 10; }));
    Tables().BossScorePhaseInfo.Replace(rows);
    Chosen<BossScoreFight> = {type};
    ZKUserInfo::my.traningData = New<AfkData>();
    ZKUserInfo::my.traningData->data = Make<AFKTraningData>([&](auto& data) { data.floor = floor; });
    fight.Init({}, us, them);
    Join();
    Until(EBATTLE_STATE::BATTLE);
  }
  // The table is shared, so the rows are taken out again for the tests that follow.
  ~BossScore() { Tables().BossScorePhaseInfo.Replace(List<Ref<BossScorePhaseInfoScript>>::Empty()); }
};

TEST_F(BossScore, EachPhaseBringsTimeAndMakesDamageCountForMore) {
  Begin(35);
  EXPECT_EQ(fight.maxPhase, 3);
  EXPECT_EQ(Scores(1001), 1001);
  // From phase 0 straight to 3: the limit grows from 20 s to 40 s, by the time of one phase and
  // not of three.
  boss.BossPhaseUp(3);
  fight.FrameMove(Step);
  EXPECT_EQ(fight.scoreDungeonData.limitTime, 40);  // the phases between bring nothing
  // At phase 3 damage counts 1.3 times: 1001 gives 1301.3, and the fraction is dropped.
  EXPECT_EQ(Scores(1001), 1301);
}
TEST_F(BossScore, ItEndsWithTheTimeOfTheLastPhaseThatIsOpen) {
  Begin(15);
  EXPECT_EQ(fight.maxPhase, 1);
  Pass(30);  // the time of the first phase doesn't end it
  EXPECT_FALSE(fight.IsBattleEnd());
  boss.BossPhaseUp(1);
  fight.FrameMove(Step);
  // The phase comes at 30 s and brings its 20 s from there, so the limit is 50 and not 40.
  EXPECT_NEAR(fight.scoreDungeonData.limitTime, 50, 0.1);  // a late phase has its whole time
  Until(EBATTLE_STATE::END);
  // This fight ends about a second before its limit.
  EXPECT_NEAR(fight.scoreDungeonData.currentTime, 49, 0.1);
}
TEST_F(BossScore, ItIsOverWhenTheBossGrowsBeyondWhatIsOpen) {
  Begin(0);
  // At floor 0 only phase 0 is open, so the next one is already too much.
  boss.BossPhaseUp(1);
  fight.FrameMove(Step);
  fight.FrameMove(Step);
  EXPECT_TRUE(fight.IsBattleEnd());
}
TEST_F(BossScore, WithoutTimeNothingSlowsHim) {
  Begin(35);
  auto slow = [&] {
    return std::ranges::count_if(boss.effects.listDebuff, [](auto& one) {
      return one->debuffType == EDEBUFF_TYPE::ATK_SPEED_DOWN_PER && !one->IsEnd();
    });
  };
  boss.effects.SetDirectDebuff(&hero, EDEBUFF_TYPE::ATK_SPEED_DOWN_PER, 10, 100, EUNIT_STATE::TEMP1);
  // The first 20 s are the limit here, as no phase has come: the debuff still holds at 18 s and is
  // gone at 21 s.
  Pass(18);
  EXPECT_EQ(slow(), 1);
  Pass(21);
  EXPECT_EQ(slow(), 0);
}

TEST_F(BossScore, AManOfStrawKeepsNobodyOfTheReserveOut) {
  // With the hero they are seven. The last becomes the reserve, and of the six who stay one is
  // marked as summoned. He must not take up the place for which the reserve waits.
  for (int others = 0; others < 6; ++others) Unit(us).nodeGraph = New<StateManagerGraph>();
  auto reserve = us.listUnit.back();
  us.listUnit.pop_back();
  us.listUnit.back()->isSummoned = true;
  us.AddWaitParty(*reserve);
  Begin(0);
  Pass(1);
  EXPECT_EQ(us.listUnit.back(), reserve);
}

// The newcomers' event -------------------------------------------------------------------------------

struct EventScore : ScoreFight<EventScoreDungeonLocalBattleInfo> {
  // Phases are numbered from 1, and each score is the one at which its phase begins. The fight
  // lasts 90 s.
  void Begin(std::vector<std::int64_t> scores) {
    scene.mode.invincibleBoss = true;
    auto phases = EventScoreDungeonLocalBattleInfo::Phases::Empty();
    for (int phase = 1; auto score : scores)
      phases.push_back(
          Make<EventScorePhaseInfoScript>([&](auto& row) { row.phase = phase++, row.phaseScore = score; }));
    fight.Init({}, us, them, *Make<EventScoreDungeonInfoScript>([](auto& row) { row.limitTime = 90; }),
               phases, EventScoreDungeonLocalBattleInfo::Entries::Empty());
    Join();
    Until(EBATTLE_STATE::BATTLE);
  }
  // Runs one frame before it reads the phase, so every call is also a chance to climb.
  int Phase() { return fight.FrameMove(Step), fight.scoreDungeonData.phase; }
};

TEST_F(EventScore, AGreatBlowClimbsAPhaseAtATime) {
  Begin({0, 1000, 5000});
  Scores(900);
  EXPECT_EQ(Phase(), 1);
  EXPECT_EQ(fight.Show().toNextPhase, 100);
  // 900 + 5100 = 6000 is past both 1000 and 5000, yet each frame climbs one phase only.
  Scores(5100);
  EXPECT_EQ(Phase(), 2);
  EXPECT_EQ(Phase(), 3);
  // The frame that reaches the last phase still has a next one to show; a frame later there is
  // none.
  EXPECT_TRUE(fight.Show().toNextPhase);
  EXPECT_EQ(Phase(), 3);
  EXPECT_FALSE(fight.Show().toNextPhase);
  Until(EBATTLE_STATE::END);
  EXPECT_EQ(fight.scoreDungeonData.currentTime, 90);
}

// The data world -------------------------------------------------------------------------------------

struct DataWorldFight : ScoreFight<DataWorldDungeonLocalBattleinfo> {
  // An area with buff 0 has no buff type either. The blessing is given to each, but only counts
  // for areas in randomBuffAreaList.
  static Ref<DataWorldAreaInfoScript> Area(int index, int buff, int blessed) {
    return Make<DataWorldAreaInfoScript>([&](auto& row) {
      row.index = index, row.phaseGroup = 7, row.buffType = buff ? 31 : 0, row.buffVal = buff,
      row.blessbuffType = 31, row.blessbuffVal = blessed;
    });
  }
  // Three phases with limits at 30, 60 and 90 s, found through the group the areas share.
  DataWorldFight() {
    ZKUserInfo::my.dataWorldInfo = New<DataWorldInfo>();
    auto phases = List<Ref<DataWorldAreaPhaseInfoScript>>::Empty();
    for (int phase = 0; phase < 3; ++phase)
      phases.push_back(Make<DataWorldAreaPhaseInfoScript>(
          [&](auto& row) { row.phaseGroup = 7, row.phase = phase, row.limit = 30 * (phase + 1); }));
    Tables().DataWorldAreaPhaseInfo.Replace(phases);
  }
  ~DataWorldFight() { Tables().DataWorldAreaPhaseInfo.Replace(List<Ref<DataWorldAreaPhaseInfoScript>>::Empty()); }
};

TEST_F(DataWorldFight, HeldAreasHelpAndTheClockRaisesTheRate) {
  ZKUserInfo::my.dataWorldInfo->randomBuffAreaList.push_back(
      Make<DataWorldRandomArea>([](auto& area) { area.dungeonIndex = 2; }));
  // The fight is for area 1, while 2, 3 and 4 are held. Area 2 is blessed and gives 50 in place of
  // 5, area 3 gives its plain 7, and area 4 has nothing to give, as its 80 would need a blessing.
  fight.Init({}, us, them, Area(1, 0, 0), {Area(2, 5, 50), Area(3, 7, 70), Area(4, 0, 80)});
  Join();
  Until(EBATTLE_STATE::BATTLE);
  std::vector<float> held;
  for (auto& buff : hero.effects.listBuff) held.push_back(buff->buffValue);
  EXPECT_EQ(held, (std::vector<float>{50, 7}));  // of the blessed one the blessing, of the last nothing
  constexpr struct {
    float until;
    int phase, score;
  } course[] = {{29, 0, 1000}, {30.1f, 1, 1100}, {60.1f, 2, 1200}, {90.1f, 3, 1300}, {119, 3, 1300}};
  // Each limit that passes adds a tenth to the rate: 1000 damage scores 1100 after 30 s and 1300
  // after 90 s, and it stays there until the end at 120 s.
  for (auto& at : course) {
    Pass(at.until);
    EXPECT_EQ(fight.scoreDungeonData.phase, at.phase) << at.until;
    EXPECT_EQ(Scores(1000), at.score) << at.until;
  }
  Until(EBATTLE_STATE::END);
  EXPECT_EQ(fight.scoreDungeonData.currentTime, 120);
}

}  // namespace
