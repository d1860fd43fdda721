// Duels between players: their rules, and both wars from the challenge to the lobby.
#include "../battle/arena.hpp"
#include "../state/make.hpp"
#include "../state/recorders.hpp"
#include "arena_fight.hpp"
#include "battle/hud/sides.hpp"
#include "scenes/duel/duel_rules.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/arena/series.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// Tests duels on two levels. DuelRules moves the rules by hand in steps of this many seconds, with
// recorders in place of the popup, string and server managers, so a duel of 70 seconds needs no
// scene and no real time. Duels goes the whole way instead, from the sign-in over the list of
// rivals and the challenge to the result or the lobby. Both cut a fight short where its course
// doesn't matter, by setting a unit to DIE or by CheatResult.
constexpr float Step = 0.02f;

struct DuelRules : Arena {
  RecordedPopups popups;
  NumberedStrings strings;
  RecordedServer server;
  RankerWarLocalBattleinfo& duel = root.AddChild("duel").Add<RankerWarLocalBattleinfo>();
  UnitLogic &hero = Unit(us), &rival = Unit(them);

  // The managers are replaced before Init, so that the rules meet only the recorders. The last
  // loop runs the opening until the state is BATTLE, which means that the caller starts with a
  // fight in progress. Without phases the duel has no buffs that grow with time.
  void Begin(List<Ref<ArenaInfoScript>> phases = {}) {
    Managers::Set<PopupManager>(&popups);
    Managers::Set<StringManager>(&strings);
    Managers::Set<GameConnection>(&server);
    scene.mode.content = ECONTENT_TYPE::RANKER_WAR;
    scene.BattleInfo = &duel;
    duel.gameData = &scene;
    for (auto* unit : {&hero, &rival}) unit->nodeGraph = New<StateManagerGraph>();
    // CheckWinner is asked with these numbers: 1 is our side, 2 the rival's.
    us.playerData.accountID = 1;
    them.playerData.accountID = 2;
    duel.Init({}, us, them, phases);
    duel.JoinPlayers({&us, &them});
    duel.UnitOrderByAtkSpeed();
    while (duel.battleStat.Get() != EBATTLE_STATE::BATTLE) duel.FrameMove(Step);
  }
  // Runs by the duel's own time and may go one step past it. It stops early when the battle ends,
  // so a large second just means "to the end".
  void Until(float second) { while (duel.data.currentTime < second && !duel.IsBattleEnd()) duel.FrameMove(Step); }
  static Ref<ArenaInfoScript> Phase(int number, int ends, int value) {
    return Make<ArenaInfoScript>(
        [=](auto& row) { row.phase = number, row.playTime = ends, row.buffType = 51, row.buffVal = value; });
  }
};

}  // namespace

// The phases add up on top of 100: 20 gives 120 at second 5, another 30 gives 150 at second 15,
// and another 50 gives 200 at second 60. The ends 10 and 20 lie between these looks, and the 0 of
// the last phase lets it go on to the end.
TEST_F(DuelRules, PhasesChangeBothSidesMoreAndMore) {
  Begin({Phase(0, 10, 20), Phase(1, 20, 30), Phase(2, 0, 50)});
  for (auto [second, percent, buffs] : {std::tuple(5, 120, 1), {15, 150, 2}, {60, 200, 3}}) {
    Until(float(second));
    EXPECT_EQ(duel.GetSystemBuffVal(1), percent) << second;
    for (auto* unit : {&hero, &rival}) EXPECT_EQ(int(unit->effects.listBuff.size()), buffs) << second;
  }
  EXPECT_TRUE(duel.GetSystemBuffType(1));
  EXPECT_FALSE(duel.GetSystemBuffType(2));
  EXPECT_EQ(popups.notices.size(), 3u);
  // The ticket is paid once for the whole duel and not with each phase.
  EXPECT_EQ(server.sent, Strings{"RankerArenaTicketConsumeReq"});
}

TEST_F(DuelRules, WhoHasNotWonInTimeHasLost) {
  Begin();
  Until(200);
  // The limit is 70 seconds; the tolerance leaves room for one step of 0.02. Time running out
  // makes neither side the winner.
  EXPECT_NEAR(duel.data.currentTime, 70, 0.03);
  EXPECT_FALSE(duel.CheckWinner(1));
  EXPECT_FALSE(duel.CheckWinner(2));
}

TEST_F(DuelRules, TheLastOneStandingWins) {
  Begin();
  rival.SetChangeStateDirect(EUNIT_STATE::DIE);
  Until(1);
  EXPECT_TRUE(duel.IsBattleEnd());
  EXPECT_TRUE(duel.CheckWinner(1));
  EXPECT_FALSE(duel.CheckWinner(2));
}

TEST_F(DuelRules, WhoeverIsCalledInFallsWithTheOthers) {
  Begin();
  auto& decoy = Unit(us);
  // Taken out of the list again, so that AddUnitObject brings it into a running fight as a
  // summoned unit and not as a member from the start.
  std::erase(us.listUnit, UnitRef(&decoy));
  decoy.nodeGraph = New<StateManagerGraph>();
  decoy.movement = std::make_unique<UnitLogicDecoy>();
  decoy.initial = true;
  decoy.stat.SetCustomStat(EStatType::LIFE, 1000);
  us.AddUnitObject(decoy);
  Until(0.1f);
  // The decoy's second begins at about 0.1, when the hero falls as well. It keeps the side
  // standing until its own time is up, so the duel ends near 0.1 + 1 = 1.1 and not at once.
  decoy.lifeTime = 1;
  hero.SetChangeStateDirect(EUNIT_STATE::DIE);
  Until(5);
  EXPECT_TRUE(duel.IsBattleEnd());
  EXPECT_NEAR(duel.data.currentTime, 1.1f, 0.1f);
}

// A whole duel --------------------------------------------------------------------------------------

namespace {
struct Duels : InArena {
  LocalTempArena& Duel() { return EnsureChosen<LocalTempArena>(); }
};
}  // namespace

TEST_F(Duels, AWonDuelBringsTheBetterRank) {
  SignIn(PartyType::RankerWar);
  auto& war = *ZKUserInfo::my.rankWarData;
  ASSERT_EQ(Asks(GetRankerWarDataReq()), Errors::S_OK);
  ASSERT_EQ(Asks(GetRankerWarMatchingDataReq()), Errors::S_OK);
  auto rival = war.rankerWarmatchUsers[0];
  int before = war.rankerWarPlayData->warRank;
  // A smaller number is the better rank. The rival has to stand above us, or a win would change
  // nothing.
  ASSERT_LT(rival->matchRank, before);
  Duel().myRank = before;
  Duel().enemyRank = rival->matchRank;
  Enter(RankerWarChallengeDataReq(rival->matchIndex, rival->accountID, 0));
  // The cast to a reference throws if the scene has made other rules, which fails the test here
  // and not later on.
  auto& duel = dynamic_cast<RankerWarLocalBattleinfo&>(Rules());
  ASSERT_TRUE(Happens([&] { return duel.battleStat.Get() == EBATTLE_STATE::BATTLE; }));
  EXPECT_TRUE(Happens([] { return ZKUserInfo::my.gameProgressInfo->dailyRankerWarFreeTicket == 1; }));
  EXPECT_EQ(duel.GetAnotherTeamPlayer()->nick, rival->playData->NickName);
  EXPECT_EQ(duel.GetAnotherTeamPlayer()->listUnit.size(), rival->playData->partyUnitInfo.size());
  EXPECT_TRUE(Happens([] { return Scene::FindNode("skillIconImage"); }));  // what the rival's party does is seen
  EXPECT_TRUE(IsFriendly(*duel.GetLocalPlayer()));                 // as its bars and notices show
  EXPECT_FALSE(IsFriendly(*duel.GetAnotherTeamPlayer()));
  duel.CheatResult(true);
  // Set before the frames that send the report. Once the duel has ended, the server listens again
  // and all connections are cut, so the result can only come from a report that was sent a second
  // time.
  world.server.game.ignore = {"ResultRankerWarChallengeDataReq"};  // the report gets lost,
  ASSERT_TRUE(Happens([&] { return duel.isEnd; }));
  world.server.game.ignore.clear();
  world.server.game.CutAll();                                      // and is sent again
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupRankerWarResult));
  EXPECT_EQ(war.rankerWarPlayData->warRank, rival->matchRank);
  EXPECT_TRUE(Duel().isRankeChange);
  EXPECT_TRUE(Duel().listBattleLog[0].isWin);
}

TEST_F(Duels, ARefusedReportLeadsHome) {
  SignIn(PartyType::WordRankerArena);
  War().selectRankTier = WorldRankArenaTier::Tier2;
  auto& war = *ZKUserInfo::my.rankWarData;
  // Sent without waiting for its answer; the wait below looks for the list itself to be filled.
  Managers::Server().Send(GetWorldRankerArenaDataReq(WorldRankArenaTier::Tier2));
  ASSERT_TRUE(Happens([&] { return war.CheckTotalRankerwarUser(); }));
  ASSERT_EQ(Asks(GetWorldRankerArenaMatchingDataReq(WorldRankArenaTier::Tier2)), Errors::S_OK);
  auto rival = war.totalRankerWarmatchUsers[0];
  Enter(WorldRankerArenaChallengeDataReq(WorldRankArenaTier::Tier2, rival->matchIndex, rival->accountID, 0));
  // Stands before CheatResult, because the report follows the end of the duel by itself.
  world.server.game.refuse["ResultWorldRankerArenaChallengeDataReq"] = Errors(9);
  auto& duel = dynamic_cast<RankerWarLocalBattleinfo&>(Rules());
  ASSERT_TRUE(Happens([&] { return duel.battleStat.Get() == EBATTLE_STATE::BATTLE; }));
  duel.CheatResult(false);
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupConfirm));
  Managers::Get<PopupStack>().CloseAllPopupBox();                  // once he has read it
  EXPECT_TRUE(Reaches("AFKTrainingScene"));
}
