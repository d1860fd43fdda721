// Bosses that players open for each other, and the week's trials, from their windows to what the server keeps of them.
#include "../../sample/visitor.hpp"
#include "../../state/make.hpp"
#include "../guest.hpp"
#include "scenes/boss/boss_rules.hpp"
#include "scenes/boss/boss_scene.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/social/friends.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/damage_table.hpp"

using namespace Defines;

namespace {

// Goes through two kinds of boss fights, those opened for friends and the week's trials with their
// last boss, from the selection window to the server's records. Fights waits for a new scene after
// each start and keeps it in scene, which later steps use to leave. A Visitor plays the friend by
// sending requests straight to the server, and Befriend must come before them, since it sets me
// and mateID. Much is changed behind the client's back; then OnChangeResult, a request or the
// clock has to tell it.
struct OtherBosses : Guest {
  void SetUp() override {
    world.server.game.rich = true;
    Guest::SetUp();
    Open(EPOPUP_TYPE::PopupOtherBossSelect);
  }
  // The scene of the last fight may still be found for a while, so it is told apart by its
  // address. Gives null if no other fight begins in time; the party can't fall in the one it
  // returns.
  BossBattleInfo* Fights() {                 // another fight than the one before, as soon as blows count
    // Kept as a handle, not a bare pointer, because that scene may be gone while this waits.
    Handle<BossSceneBase> before = scene;
    bool ready = Happens([&] {
      scene = Scene::FindFirst<BossSceneBase>();
      return scene && scene.get() != before.get() && scene->BattleInfo &&
             scene->BattleInfo->battleStat.Get() == EBATTLE_STATE::BATTLE;
    });
    if (!ready) return nullptr;
    scene->BattleInfo->testGodModeType = Define::GodModeType::Player;
    return dynamic_cast<BossBattleInfo*>(scene->BattleInfo.get());
  }
  // Empty until the first fight; Fights compares the next scene with it.
  Handle<BossSceneBase> scene;
  std::int64_t me = 0, mateID = 0;

  // The friend asks and the player accepts through his own client, so both the server and
  // ZKUserInfo know of it. The wait is for the client's side.
  void Befriend(Visitor& mate) {
    mateID = mate.SignIn("Una")->AccountID;
    me = ZKUserInfo::GetAccountID();
    mate.Ask("SendFriend", {{"FriendID", me}});
    Managers::Server().Send(AcceptFriendReq(mateID));
    ASSERT_TRUE(Happens([this] { return ZKUserInfo::GetFriendState(mateID) == FriendStateType::Friend; }));
  }
  // Found first, as only a part that is there can be asked whether it takes clicks.
  bool CanPress(std::string_view member) {
    return Happens([&] { return Find(member) && Part(member).interactable; });
  }
  // Server and client each have their own items, and both must agree that nothing is left: with 5
  // owned, 5 are now used. No window hears of it from here.
  void SpendAll() {
    for (auto* items :
         {&world.server.players.Find(ZKUserInfo::GetAccountID())->All<ItemData>(), &ZKUserInfo::my.Items})
      for (auto& item : *items) item->UsedCount = item->ItemCount;
  }
};

TEST_F(OtherBosses, FriendsBringDownABossTogether) {
  Visitor mate(world.server);
  Befriend(mate);
  world.server.game.luck = {0};              // the first boss of all
  Click("otherBossBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossSelectUI));
  Click("otherBossOpenBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossOpen));
  Click("friendToggleBtn");
  Click("confirmBtn");
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupOtherBossOpen); }));

  // Half of the boss's 400,000, so friend and player each bring down one half.
  constexpr int Half = 200'000;
  auto boss = ZKUserInfo::my.otherBossInfo->GetMyDungeonDataList()[0];
  // A player opens one boss after another, so it takes the opener and his running count to name
  // one.
  Json which{{"openAccountID", me}, {"bossCreateCount", boss->bossCreateCount}};
  mate.Ask("StartOtherWorldBoss", which);
  // A copy, as which has no score and serves the start request.
  auto end = which;
  end["endScore"] = Half;
  auto ranking = mate.Ask("EndOtherWorldBoss", end)["dungeonRankDatas"];
  EXPECT_EQ(ranking[0]["accountID"], mateID);
  // Told again, as after a lost answer.
  EXPECT_EQ(mate.Ask("EndOtherWorldBoss", end)["dungeonRankDatas"][0]["bossDeal"], Half);

  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossSelectUI));
  ASSERT_TRUE(CanPress("challengeBtn"));
  Picture("hunt");
  Click("challengeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossEntrance));
  EXPECT_EQ(Words("rankers/valueText"), "200,000");
  EXPECT_EQ(Words("monsterInfoUI/hpText"), "200,000/400,000");
  Picture("entrance");
  Click("startBtn");
  auto* fight = Fights();
  ASSERT_TRUE(fight);
  // Turns the lookups to the display of the fight, which is no popup. The table may still be
  // hidden, so hidden ones are searched as well.
  popup = Scene::FindFirst<DamageTable>(Hidden::Include)->node().Parent();
  Click("damageInfoBtn");
  EXPECT_TRUE(Happens([&] { return Find("damageInfoUI/nameText"); }));
  Picture("fight");
  Pass(10);
  EXPECT_TRUE(Happens([&] {                  // whoever dealt more stands above, once they have overtaken each other
    // Both numbers are negated: sorted by the first, the rows run from top to bottom, and the
    // second then has to rise. Rows at 0 and -50 with 900 and 300 damage give (0, -900) and (50,
    // -300), which is in order.
    std::vector<std::pair<float, std::int64_t>> dealt;
    for (auto* row : popup->GetAllInChildren<DamageUnitInfoUI>())
      dealt.emplace_back(-row->node().rect()->AnchoredPosition().y, -row->damageText->TargetScore());
    std::ranges::sort(dealt);
    // An empty list would count as sorted, so all five rows are asked for.
    return dealt.size() == 5 && std::ranges::is_sorted(dealt, {}, [](auto& row) { return row.second; });
  }));
  EXPECT_LE(fight->boss->hp, Half);          // what his friend left of it
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossResult));
  Pass(1.5);
  Picture("result");
  // The result shows the whole last blow, even what went beyond the boss's health: 203,000 would
  // pass, 198,000 would not.
  EXPECT_TRUE(Words("scoreText").starts_with("20")) << Words("scoreText");
  Click("confirm");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossSelectUI));
  ASSERT_TRUE(CanPress("getRewardBtn"));
  Click("getRewardBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossEntrance));
  EXPECT_EQ(Words("rankers/valueText"), "200,000");  // the last blow counts as far as there was something to hit
  Click("rewardBtn");
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupOtherBossEntrance); }));
  EXPECT_FALSE(ZKUserInfo::my.otherBossInfo->IsOpenMyOtherBoss());  // he may open the next one
}

TEST_F(OtherBosses, EachDayBringsTickets) {
  SpendAll();
  Click("otherBossBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossSelectUI));
  EXPECT_EQ(Words("resourceValue/textCount"), "0");
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  // The window stays open and has to follow the clock without being asked.
  EXPECT_TRUE(Happens([this] { return Words("resourceValue/textCount") == "2"; }));
}

TEST_F(OtherBosses, StayWhereThePlayerHasScrolledThem) {
  Click("otherBossBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossSelectUI));
  auto& row = *Tables().OtherDungeonBossInfo.Rows()[0];
  // Eleven rows, enough to make the list longer than its window.
  for (int opener = 1; opener < 12; ++opener)
    ZKUserInfo::my.otherBossInfo->myDungeonDatas.push_back(Make<OtherBossDungeonInfo>([&](auto& boss) {
      boss.openAccountID = opener, boss.otherBoss = row.bossPosition, boss.dungeonLevel = row.dungeonLevel;
      boss.openTime = Clock::Utc();
    }));
  // The rows were put straight into the client's data, so the window has to be told.
  ZKUserInfo::my.OnChangeResult.Fire();
  Pass();
  auto& list = *popup->GetInChildren<ScrollView>();
  list.MoveContent({-300, 0});
  Pass();
  // Builds the list once more, which must not take it back to its beginning.
  ZKUserInfo::my.OnChangeResult.Fire();      // he has bought something
  EXPECT_EQ(list.content->AnchoredPosition().x, -300);
}

TEST_F(OtherBosses, AFriendsBossIsFoughtOnce) {
  Visitor mate(world.server);
  Befriend(mate);
  // Opened for friends, so it shows up in the player's list without his doing.
  mate.Ask("OpenOtherWorldBoss", {{"broadCastType", int(BroadCastType::OtherWorldBossFriend)}});
  Click("otherBossBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossSelectUI));
  ASSERT_TRUE(CanPress("challengeBtn"));
  Click("challengeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossEntrance));
  Click("startBtn");
  auto* fight = Fights();
  ASSERT_TRUE(fight);
  Pass(3);
  // Ends the fight with the boss still standing; even so it pays, and counts as the player's one
  // attempt.
  fight->SetStop();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossResult));
  EXPECT_TRUE(Find("rewards/textCount"));
  Click("confirm");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossSelectUI));
  ASSERT_TRUE(Happens([&] { return Find("completeObj"); }));
  EXPECT_FALSE(Find("challengeBtn"));
  Picture("fought");
  Click("backBtn");
  EXPECT_TRUE(Reaches("AFKTrainingScene"));
}

TEST_F(OtherBosses, ABossThatGotAwayIsCalledBackOnce) {
  auto now = Clock::Utc();
  // Read anew each time, since answers may replace the list and what is in it.
  auto open = [&] { return ZKUserInfo::my.otherBossInfo->GetMyDungeonDataList()[0]; };
  // The button differs with the state of the boss, but each leads to the same entrance.
  auto enter = [&](const char* button) {
    Click("otherBossBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossSelectUI));
    ASSERT_TRUE(CanPress(button));
    Click(button);
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossEntrance));
  };
  auto leaves = [&] {                        // nobody has fought it
    // Three hours are more than the boss stays. Closing all windows first makes the list start
    // afresh with the new time.
    Clock::SetUtc(Clock::Utc() + TimeSpan::Hours(3));
    Stack().CloseAllPopupBox();
    Pass(1);
    Open(EPOPUP_TYPE::PopupOtherBossSelect);
    enter("getRewardBtn");
  };
  Managers::Server().Send(OpenOtherWorldBossReq(BroadCastType::None));
  ASSERT_TRUE(Happens([] { return ZKUserInfo::my.otherBossInfo->IsOpenMyOtherBoss(); }));
  leaves();
  SpendAll();
  // SpendAll changes the items silently; this makes the open window count them again.
  ZKUserInfo::my.OnChangeResult.Fire();
  EXPECT_FALSE(Part("reopenBtn").IsInteractable());
  // The new day brings tickets, and with them the way to call the boss back.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  ASSERT_TRUE(Happens([this] { return Part("reopenBtn").IsInteractable(); }));
  Click("reopenBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  // The count comes with the answer and is what rules out a second time.
  ASSERT_TRUE(Happens([&] { return open()->respawnCount == 1; }));
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossEntrance));
  EXPECT_TRUE(CanPress("startBtn"));
  leaves();
  // Once called back and gone again, he can only be given up for his reward.
  EXPECT_FALSE(Find("reopenBtn"));
  Click("rewardBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  // The subscription is held in cut, so that it is still there when the request comes.
  auto cut = world.server.game.asked.Subscribe([&](auto& request, auto&) {
    if (request == "GetOtherWorldBossRewardReq") world.server.game.CutAll();  // it is done, but nobody hears of it
  });
  Click("OkBtn");
  // The answer is lost, so the client has to learn in some other way that the boss is gone, and
  // close the window too.
  EXPECT_TRUE(Happens([] { return !ZKUserInfo::my.otherBossInfo->IsOpenMyOtherBoss(); }));
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupOtherBossEntrance); }));
  Clock::SetUtc(now);
}

TEST_F(OtherBosses, PayAgainOnANewDay) {
  Click("otherBossBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossSelectUI));
  auto left = [this] { return Words("remainDailyRewardCountText"); };
  auto all = left();
  // Written into the server's record alone; the request below brings it to the client.
  world.server.game.players.Find(ZKUserInfo::GetAccountID())->One<OtherBossDungeonReward>()->rewardCount = 1;
  Managers::Server().Send(GetOtherWorldBossUserDataReq());
  ASSERT_TRUE(Happens([&] { return left() != all; }));
  auto now = Clock::Utc();
  Clock::SetUtc(now + TimeSpan::Days(1));
  // Nothing is asked for here: the full number returns with the day.
  EXPECT_TRUE(Happens([&] { return left() == all; }));
  Clock::SetUtc(now);
}

TEST_F(OtherBosses, ATrialGoesOnWhereItStopped) {
  auto& scores = *ZKUserInfo::my.otherBossScoreInfo;
  Click("otherBossScoreBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossTrialSelectUI));
  Click("enterBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossTrialEntrance));
  ASSERT_TRUE(CanPress("startBtn"));
  Pass(1);
  Click("startBtn");
  auto* fight = Fights();
  ASSERT_TRUE(fight);
  Picture("trial");
  fight->CheatMonsterDie();
  // The next boss takes the place of the fallen one, so the wave has to have begun before his
  // health means anything.
  ASSERT_TRUE(Happens([&] { return fight->Show().wave == 2 && fight->battleStat.Get() == EBATTLE_STATE::BATTLE; }));
  // Waits until the second boss is wounded, so that there is something to carry over.
  ASSERT_TRUE(Happens([&] { return fight->boss->hp < 120'000; }));
  fight->boss->AddHp(nullptr, -fight->boss->hp);  // he falls too late to be beaten
  // In the same frame as the fall, so the second wave isn't counted and one cleared wave remains.
  fight->SetStop();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossTrialDungeonResult));
  Picture("trialResult");
  ASSERT_TRUE(CanPress("confirmBtn"));
  Click("confirmBtn");
  // The request gets no answer, and the connection is cut while the client still waits. It has to
  // connect and save again before the button takes clicks.
  world.server.game.ignore = {"OtherBossScoreEndReq"};
  Click("saveBtn");
  Pass(1);
  world.server.game.ignore.clear();
  world.server.game.CutAll();                // it is saved all the same
  ASSERT_TRUE(CanPress("rewardResultCloseBtn"));
  EXPECT_EQ(scores.GetClearWave(OtherScoreBossType::Boss1), 1);
  EXPECT_LT(scores.GetOtherBossHP(OtherScoreBossType::Boss1), 120'000);
  Picture("trialReward");
  // Which doesn't save once more.
  Stack().GetActivePopupBox(EPOPUP_TYPE::PopupOtherBossTrialDungeonResult)->PressBackButton();

  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossTrialSelectUI));
  // Taken before the next fight, to compare it with the health the boss begins with.
  auto wounded = scores.GetOtherBossHP(OtherScoreBossType::Boss1);
  Click("enterBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossTrialEntrance));
  Pass(1);
  Click("startBtn");
  fight = Fights();
  ASSERT_TRUE(fight);
  EXPECT_EQ(fight->Show().wave, 2);
  // Not exactly equal, since blows may have fallen by the time the fight is seen.
  EXPECT_LE(fight->boss->hp, wounded);
  // Kills whatever boss stands there in each round, until no wave is left and the result opens.
  ASSERT_TRUE(Happens([&] { return fight->CheatMonsterDie(), IsOpen(EPOPUP_TYPE::PopupOtherBossTrialDungeonResult); }));
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossTrialDungeonResult));
  EXPECT_EQ(Words("currentWaveText"), "Waves cleared: 3");
  ASSERT_TRUE(CanPress("confirmBtn"));
  Click("confirmBtn");
  // Closed instead of saved: three waves were cleared, but the record stays at one.
  Click("closeBtn");                         // it shall not count
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossTrialSelectUI));
  EXPECT_EQ(scores.GetClearWave(OtherScoreBossType::Boss1), 1);
  Click("closeBtn");
  EXPECT_TRUE(Reaches("AFKTrainingScene"));
}

TEST_F(OtherBosses, ATrialThatIsGivenUpStandsStill) {
  Click("otherBossScoreBtn");
  auto start = [&] {
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossTrialSelectUI));
    Click("enterBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossTrialEntrance));
    ASSERT_TRUE(CanPress("startBtn"));
    Pass(1);
    Click("startBtn");
  };
  // Ten seconds give the fight every chance to go on behind the lobby. The scene stays, so its
  // state can still be read.
  auto giveUp = [&] {
    scene->Leave();
    Pass(10);
    EXPECT_EQ(scene->BattleInfo->battleStat.Get(), EBATTLE_STATE::STOP);
  };
  start();
  // Fights would wait for the battle itself; here the loaded scene is enough, and it is kept so
  // that the next Fights looks for another.
  ASSERT_TRUE(Happens([&] { return (scene = Scene::FindFirst<BossSceneBase>()) && scene->OnLoadingComplete.Last(); }));
  giveUp();                                  // before anybody has moved
  start();
  auto* fight = Fights();
  ASSERT_TRUE(fight);
  fight->CheatMonsterDie();
  // Given up right after the fall, when the next wave is due but must not begin.
  ASSERT_TRUE(Happens([&] { return fight->boss->IsDie(); }));
  giveUp();                                  // between two waves
  // Ends the lobby's window itself, as the end of the week would.
  Stack().End(*Stack().GetActivePopupBox(EPOPUP_TYPE::PopupOtherBossTrialSelectUI));
  EXPECT_TRUE(Reaches("AFKTrainingScene"));  // when the week of the lobby is over, nothing is left there
}

TEST_F(OtherBosses, TheLastBossComesAfterTheTrials) {
  // The server's own record, so the checks below see what was really saved, not what the client
  // believes.
  auto& score = *world.server.players.Find(ZKUserInfo::GetAccountID())->data->otherBossScoreData;
  // With three waves cleared in all four trials, the same button leads to the last boss instead of
  // the selection.
  score.clearWaveTrialBoss1 = score.clearWaveTrialBoss2 = score.clearWaveTrialBoss3 = score.clearWaveTrialBoss4 = 3;
  Click("otherBossScoreBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossScoreDungeon));
  Click("enterBtn");
  auto* fight = Fights();
  ASSERT_TRUE(fight);
  // Adds just what is missing: with 12,000 dealt, 288,000 more make 300,000, where the second
  // phase begins.
  fight->AddCheatScore(300'000 - fight->scoreDungeonData.score);
  ASSERT_TRUE(Happens([&] { return fight->scoreDungeonData.phase == 2; }));
  Picture("lastBoss");
  fight->SetStop();
  // Read after the stop, so that no later blow can part it from what is saved.
  auto dealt = fight->scoreDungeonData.score;
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossScoreDungeonResult));
  ASSERT_TRUE(CanPress("confirmBtn"));
  Click("confirmBtn");
  Click("saveBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossScoreDungeon));
  EXPECT_EQ(score.currentScore, dealt);
  EXPECT_EQ(Words("rankText"), "Your rank: 1");
  Click("recordBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossScoreRecord));
  EXPECT_TRUE(Find("runs/partySlot1"));
  Click("closeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossScoreDungeon));
  Click("resetBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossScoreResultReset));
  // The same name as before, but now the button of the window that asks.
  Click("resetBtn");
  ASSERT_TRUE(Happens([&] { return !IsOpen(EPOPUP_TYPE::PopupOtherBossScoreResultReset); }));
  EXPECT_EQ(score.currentScore, 0);

  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossScoreDungeon));
  // Without a score there is no place, so a dash stands where the number was.
  EXPECT_EQ(Words("rankText"), "Your rank: -");
  Click("enterBtn");
  fight = Fights();
  ASSERT_TRUE(fight);
  fight->SetStop();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossScoreDungeonResult));
  // The result goes without being saved, and leaving must still find the way to the lobby.
  Stack().CloseAllPopupBox();
  Pass();
  scene->Leave();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossScoreDungeon));
  Click("closeBtn");
  EXPECT_TRUE(Reaches("AFKTrainingScene"));
}

TEST_F(OtherBosses, TheLastBossStandsStillAsSoonAsHeIsGivenUp) {
  auto& score = *world.server.players.Find(ZKUserInfo::GetAccountID())->data->otherBossScoreData;
  score.clearWaveTrialBoss1 = score.clearWaveTrialBoss2 = score.clearWaveTrialBoss3 = score.clearWaveTrialBoss4 = 3;
  Click("otherBossScoreBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossScoreDungeon));
  Click("enterBtn");
  auto* fight = Fights();
  ASSERT_TRUE(fight);
  // Holds back the lobby, so that the stop below falls into the time between leaving and arriving.
  world.server.game.ignore = {"GetOtherBossScoreInfoReq"};   // its answer opens the lobby
  scene->Leave();
  fight->SetStop();                                          // as if time ended meanwhile
  Pass(1);
  // Who has left gets no result, even if time runs out on the way.
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupOtherBossScoreDungeonResult));
  EXPECT_TRUE(Reaches("AFKTrainingScene"));  // it never came
}

TEST_F(OtherBosses, AWeeksPlaceIsRewardedOnce) {
  auto now = Clock::Utc();
  auto& data = *world.server.players.Find(ZKUserInfo::GetAccountID())->data;
  // Set on the server as this week's score; seven days later it belongs to the week before.
  data.otherBossScoreData->currentScore = 1000;
  Clock::SetUtc(now + TimeSpan::Days(7));
  Click("otherBossScoreBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOtherBossScoreDungeonReward));
  EXPECT_EQ(Words("rankText"), "Rank 1 last week");
  // The new week starts from nothing, while the place of the old one is still shown.
  EXPECT_EQ(data.otherBossScoreData->currentScore, 0);
  Pass(2);
  Click("closeBtn");
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupOtherBossScoreDungeonReward); }));
  // Asks again for what brought the reward up, to see that it doesn't come twice.
  Managers::Server().Send(GetOtherBossScoreInfoReq());
  Pass(2);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupOtherBossScoreDungeonReward));
  // Back to the real week for the tests that follow.
  Clock::SetUtc(now);
}

}  // namespace
