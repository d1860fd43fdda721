// Fights for a score from their lobbies to what the server keeps of them.
#include "../guest.hpp"
#include "core/missions.hpp"
#include "core/tutorial.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/parties.hpp"
#include "scenes/boss/boss_rules.hpp"
#include "screens/bosses/event_scores.hpp"
#include "state/bosses/event_score.hpp"
#include "state/items/items.hpp"
#include "state/party/parties.hpp"
#include "state/user_info.hpp"

namespace {

// Plays score fights through the screens with a server in the same process, then compares what the
// player holds with what the fight should have paid. LookAtBosses must come before ChooseBoss,
// which searches the open lobby. After the enter button is clicked, Fights waits for the battle,
// AddCheatScore sets the score and SetStop ends the fight, so that the results appear. The clock
// is global and decides which bosses are open, so the fixture sets it before the guest comes in
// and puts it back when destroyed.
struct Scores : Guest {
  void SetUp() override {
    Clock::SetUtc(DateTime::Of(2026, 1, 6, 12));  // a Tuesday: of the week's bosses the second can be fought
    world.server.game.rich = true;
    Guest::SetUp();
  }
  ~Scores() { Clock::SetUtc(now); }
  // Initialised when the fixture is constructed, before SetUp moves the clock, so the destructor
  // has the earlier time to put back.
  DateTime now = Clock::Utc();
  static std::int64_t Gold() { return ZKUserInfo::GetResourceValue(Extension::ToID(Defines::ItemCoinType::Gold)); }

  // The search is repeated at each check because the object isn't there before the battle scene
  // is. It stays null if none appears, so callers assert it before use.
  static BossBattleInfo* Fights() {  // as soon as blows count
    BossBattleInfo* rules = nullptr;
    Happens([&] {
      return (rules = Scene::FindFirst<BossBattleInfo>()) && rules->battleStat.Get() == EBATTLE_STATE::BATTLE;
    });
    return rules;
  }
  // Find goes first so that Part is only asked for a member that is there; a button can be shown
  // before it may be pressed.
  bool CanPress(std::string_view member) {
    return Happens([&] { return Find(member) && Part(member).interactable; });
  }
  void LookAtBosses() {
    Managers::Mission().MissionShortcut(Defines::ShortCut::BossScore, -1);
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossScoreDungeon));
  }
  void ChooseBoss() {
    Button* open = nullptr;
    // There is no break, so of several open bosses the last one in the list is taken. The Sunday
    // test relies on this to get to the third.
    for (auto* button : popup->GetAllInChildren<Button>())
      if (button->node().name == "selectBtn" && button->interactable) open = button;
    ASSERT_TRUE(open);
    open->Click();
    ASSERT_TRUE(CanPress("mainUI/enterBtn"));
  }
};

TEST_F(Scores, TheBossOfTheDayPaysForTheDayAndForTheWeek) {
  LookAtBosses();
  ChooseBoss();
  EXPECT_TRUE(Happens([&] { return !Words("rankScrollView/nameText").empty(); }));  // who leads this week
  Click("mainUI/enterBtn");
  auto* fight = Fights();
  ASSERT_TRUE(fight);
  auto gold = Gold();
  // Blows may have scored already, so only the difference is added: with 300 on the board it adds
  // 2200, and the total is 2500 either way.
  fight->AddCheatScore(2500 - fight->scoreDungeonData.score);
  fight->SetStop();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossScoreDungeonPlusResult));
  constexpr int Boost = 2;  // in the first days
  EXPECT_EQ(Gold(), gold + 2000 * Boost);
  // The results are locked at first; closeBtn is pressed only once lockObj is gone.
  ASSERT_TRUE(Happens([&] { return !Find("lockObj"); }));
  Click("closeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossScoreDungeon));
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupBossScoreDungeonPlusResult));
  Click("backBtn");
  ASSERT_TRUE(Reaches("AFKTrainingScene"));

  // Two days later it counts again without a fight.
  auto waits = [] {
    return std::ranges::count(ZKUserInfo::my.redDotContentsList, Defines::ContentsType::BossScoreDungeon2) > 0;
  };
  EXPECT_FALSE(waits());
  // From Tuesday to Thursday of the same week, so the week's score is still there to be counted
  // again.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(2));
  EXPECT_TRUE(Happens(waits));
  LookAtBosses();
  ChooseBoss();
  Click("mainUI/sweepBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossScoreResultRewards));
  // Measured from before the fight: 2000 * 2 for the fight and as much again for the sweep make
  // 8000.
  EXPECT_EQ(Gold(), gold + 4000 * Boost);
  EXPECT_TRUE(Happens([&] { return !waits(); }));
  Click("closeBtn");
  // The rewards lay over the lobby, so popup is pointed back at it by hand for the Find and Click
  // that follow.
  popup = &Stack().GetActivePopupBox(EPOPUP_TYPE::PopupBossScoreDungeon)->node();
  EXPECT_TRUE(Happens([&] { return Find("scrollView"); }));
  Click("backBtn");

  // The next week pays for the rank, once.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(7));
  // The first visit must bring up the rank's reward, the second must not. The second waits three
  // seconds, since a popup that is merely late would otherwise pass for none.
  for (bool first : {true, false}) {
    LookAtBosses();
    if (first) EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupBossScoreDungeonReward));
    else Pass(3);
    EXPECT_EQ(IsOpen(EPOPUP_TYPE::PopupBossScoreDungeonReward), first);
    Stack().CloseAllPopupBox();
    Pass();
  }
}

TEST_F(Scores, TheNextDayOpensOtherBosses) {
  LookAtBosses();
  // One flag for each selectBtn, in the order of the list, so comparing two results shows whether
  // a different set of bosses is open.
  auto open = [&] {
    std::vector<bool> bosses;
    for (auto* button : popup->GetAllInChildren<Button>())
      if (button->node().name == "selectBtn") bosses.push_back(button->interactable);
    return bosses;
  };
  // Taken before the clock moves on to Wednesday; afterwards there would be nothing to compare
  // with.
  auto today = open();
  Clock::SetUtc(DateTime::Of(2026, 1, 7, 12));
  EXPECT_TRUE(Happens([&] { return open() != today; }));
  EXPECT_TRUE(Happens([] { return IsOpen(EPOPUP_TYPE::PopupPush); }));
}

TEST_F(Scores, WhoComesFirstIsToldWhatCounts) {
  // Without cleared lessons in the list, those of this lobby can play again.
  ZKUserInfo::my.popupTutorialClearList = {};
  // Goes through a lesson of exactly the given number of steps and then expects it to be over. At
  // each step it tries to leave by backBtn and finds the lobby still open before it goes on.
  auto listen = [&](int steps) {
    for (int step = 0; step < steps; ++step) {
      Button* next = nullptr;
      ASSERT_TRUE(Happens([&] {
        // The button lies on the tutorial's canvas and not in the popup, so it is searched for
        // there and clicked directly. Hidden nodes are skipped, which means that it is found only
        // once it shows.
        Stack().TutorialCanvas().node().Walk(Hidden::Skip, [&](Node& node) {
          if (node.name == "nexStepBtn") next = node.Get<Button>();
          return !next;
        });
        return next;
      }));
      Pass(0.5);
      Picture(("score lesson " + std::to_string(steps) + std::to_string(step)).c_str());
      Click("backBtn");
      ASSERT_TRUE(IsOpen(EPOPUP_TYPE::PopupBossScoreDungeon));  // nobody leaves before the end
      next->Click();
      Pass();
    }
    ASSERT_TRUE(Happens([] { return !Managers::TutorialPlays(); }));
  };
  LookAtBosses();
  listen(2);
  ChooseBoss();
  listen(3);
  Click("backBtn");
  ChooseBoss();
  // Time for a lesson to start, if choosing the boss a second time were to bring it back.
  Pass(1);
  EXPECT_FALSE(Managers::TutorialPlays());
}

TEST_F(Scores, TheThirdBossMeetsTheReserveToo) {
  Clock::SetUtc(DateTime::Of(2026, 1, 11, 12));  // a Sunday
  // The clock has jumped to Sunday, so the season data is asked for anew and awaited before the
  // lobby opens.
  auto season = Managers::Server().Ask(GetSeasonDataReq());
  ASSERT_TRUE(Happens([&] { return season.Over(); }));
  LookAtBosses();
  auto reserve = New<PartyWaitUnitData>();
  reserve->PartyID = Defines::PartyType::BossScoreDungeon3Type1;
  // Takes the first unit that has no slot in the Story party; a negative slot means that it isn't
  // in it.
  for (auto& unit : ZKUserInfo::my.Units)
    if (!reserve->waitUnit1 &&
        ExtendedHelper::GetPartySlot(*ZKUserInfo::GetPartyInfo(Defines::PartyType::Story), unit->UnitID) < 0)
      reserve->waitUnit1 = unit->UnitID;
  // The reserve has to be kept by the server before the fight is entered, hence the wait for the
  // answer.
  auto saved = Managers::Server().Ask(SetPartyWaitUnitReq(reserve));
  ASSERT_TRUE(Happens([&] { return saved.Over(); }));
  ChooseBoss();
  Click("mainUI/enterBtn");
  auto* fight = Fights();
  ASSERT_TRUE(fight);
  EXPECT_TRUE(Happens([&] { return fight->GetLocalPlayer()->GetUnitFromID(reserve->waitUnit1); }));
}

TEST_F(Scores, TheNewcomersBossPaysMoreForFightsWithItsCompanion) {
  using Defines::EventScoreRewardType;
  auto lobby = New<PBEventScoreDungeon>();
  lobby->dungeonType = Defines::EventScoreDungeon::MaxLevelNewbie;
  Open(EPOPUP_TYPE::PopupEventScoreDungeon, lobby);
  Click("mainUI/immediatelyClearBtn");  // nothing was reached yet
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupImmediateClearScore));
  // The first round reaches 60,000 alone, the second 12,000 with unit 101 in the party. The lower
  // score must leave the Basic best at 60,000 while the Special best rises from 0 to 12,000.
  for (bool companion : {false, true}) {
    ASSERT_TRUE(CanPress("mainUI/entranceBtn"));
    Click("mainUI/entranceBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventScoreDungeonEntrance));
    if (companion) {
      // Works on a copy, so the player's own party isn't touched here and the change goes through
      // the server.
      auto party = New<::Party>(*ZKUserInfo::GetPartyInfo(Defines::PartyType::EventScoreDungeon1));
      party->CharacterType2 = 101;
      auto saved = Managers::Server().Ask(SetPartyReq(party));
      ASSERT_TRUE(Happens([&] { return saved.Over(); }));
    }
    Click("startBtn");
    auto* fight = Fights();
    ASSERT_TRUE(fight);
    if (!companion)
      EXPECT_TRUE(
          Happens([&] { return fight->listPlayer.back()->listUnit.size() > 1; }));  // others come to help him
    fight->AddCheatScore((companion ? 12'000 : 60'000) - fight->scoreDungeonData.score);
    fight->SetStop();
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventScoreDungeonResultRewards));
    EXPECT_EQ(std::ranges::count_if(popup->GetAllInChildren<EventScoreRewardScrollViewItem>(),
                                    [](auto* row) { return row->reached; }),
              3);  // also those of the first fight
    Click("closeBtn");
    popup = &Stack().GetActivePopupBox(EPOPUP_TYPE::PopupEventScoreDungeonResult)->node();
    EXPECT_EQ(Words("bestScore"), "60,000");
    auto& kept = *ZKUserInfo::my.eventScoreDungeonInfo;
    EXPECT_EQ(kept.GetBestScore(1, EventScoreRewardType::Basic), 60'000);
    EXPECT_EQ(kept.GetBestScore(1, EventScoreRewardType::Special), companion ? 12'000 : 0);
    ASSERT_TRUE(Happens([&] { return !Find("lockObj"); }));
    Click("closeBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventScoreDungeon));
  }

  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  Click("backBtn");
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  auto season = Managers::Server().Ask(GetSeasonDataReq()),
       today = Managers::Server().Ask(CheckAttendanceReq());  // as when a day begins
  ASSERT_TRUE(Happens([&] { return season.Over() && today.Over(); }));
  // Read only after both answers have come, so that nothing they bring is counted among the 7000.
  auto gold = Gold();
  Open(EPOPUP_TYPE::PopupEventScoreDungeon, lobby);
  Click("mainUI/immediatelyClearBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupImmediateClearScore));
  Click("OkBtn");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupEventScoreDungeonResultRewards));
  EXPECT_EQ(Gold(), gold + 7000);
}

}  // namespace

TEST_F(Scores, TheNewcomersSecondBossStaysOpenOnceHisPartOfTheStoryIsOver) {
  auto lobby = New<PBEventScoreDungeon>();
  lobby->dungeonType = Defines::EventScoreDungeon::MaxLevelNewbie;
  auto story = New<EventDungeonData>();
  story->eventSubID = 11;
  ZKUserInfo::my.eventDungeonDatas.push_back(story);
  // The player's list and the server's get the same object, so each change of clearDungeonID in
  // the loop reaches both sides at once.
  world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID)->data->eventDungeonDatas.push_back(story);
  Button* enter = nullptr;
  auto& scores = *ZKUserInfo::my.eventScoreDungeonInfo;
  // With the first boss done for today, the red dot can only depend on the second.
  scores.GetEventScoreDungeonData(1)->dayBestScore = 1;      // the first one has been fought today
  // With 0 the second boss is closed; with 31 he is open, and with 32 he must stay so.
  for (int cleared : {0, 31, 32}) {
    story->clearDungeonID = cleared;
    EXPECT_EQ(scores.CheckScoreDungeonRedDot(lobby->dungeonType), cleared > 0) << cleared;
    Open(EPOPUP_TYPE::PopupEventScoreDungeon, lobby);
    // Without a break the last entranceBtn is kept, which belongs to the second boss.
    for (auto* button : popup->GetAllInChildren<Button>()) if (button->node().name == "entranceBtn") enter = button;
    EXPECT_EQ(enter->interactable, cleared > 0) << cleared;
    // After the last round the lobby stays open, because enter points into it and is clicked
    // below.
    if (cleared < 32) Click("backBtn");
  }
  enter->Click();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventScoreDungeonEntrance));
  Click("startBtn");
  EXPECT_TRUE(Fights());
}
