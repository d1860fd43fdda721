// Both ranker wars as a player walks through them: the choice, the lobby, a duel, its result, and home again.
#include "guest.hpp"
#include "scenes/duel/duel_rules.hpp"
#include "state/arena/bets.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/arena/series.hpp"
#include "state/options.hpp"
#include "state/party/parties.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace {

struct Wars : Guest {
  std::map<std::string, int> asked;           // how often, by request

  Wars() { world.server.game.rich = true; }
  void SetUp() override {
    Guest::SetUp();
    Pass(3);                                  // what greets a rich guest
    Stack().CloseAllPopupBox();
    Pass();
    // Counting begins only after the greeting is over, so a test compares with its own requests
    // alone. A request that never came reads as 0, since operator[] adds the missing key.
    world.server.game.asked.Subscribe([this](const std::string& request, const Record&) { ++asked[request]; });
  }
  // There is no wait after the click; the caller says with Sees which popup it expects, as that
  // depends on the season and on earlier visits.
  void Choose(const char* way) {
    Open(EPOPUP_TYPE::PopupSelectRankerwar);
    Click(way);
  }
  void EnterWorldWar(const char* tier) {      // which first tells whom it has barred
    Choose(tier);
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTotalRankerwarBan));
    Pass(10);
    Click("closeBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTotalRankerwar));
  }
  // The first opponent is beaten; then the way leads back to the lobby, ready for the next one, and home.
  void WinADuel(const char* scene, EPOPUP_TYPE result, EPOPUP_TYPE lobby, std::function<int()> rank) {
    // rank is a function and not a number because it is read before and after the duel, and the
    // two wars keep it in different records.
    int before = rank();
    Click("matchingUser1/battleBtn");
    ASSERT_TRUE(Reaches(scene));
    auto* duel = Seen<RankerWarLocalBattleinfo>();
    // duel is tested first, so a missing battle fails the test instead of being dereferenced in
    // the lambda. The result is forced only once the state is BATTLE.
    ASSERT_TRUE(duel && Happens([&] { return duel->battleStat.Get() == Define::EBATTLE_STATE::BATTLE; }));
    duel->CheatResult(true);
    ASSERT_TRUE(Sees(result));
    // A better rank has a smaller number, so winning must lower it.
    EXPECT_LT(rank(), before);
    Pass(3);
    Click("closeBtn");
    ASSERT_TRUE(Sees(lobby));
    Pass();
    EXPECT_TRUE(Find("matchingUser1/battleBtn"));
    Click("closeBtn");                        // to its first page,
    Click("closeBtn");                        // and home
    EXPECT_TRUE(Reaches("AFKTrainingScene"));
  }
};

}  // namespace

TEST_F(Wars, ADuelForTheGuildAndHomeAgain) {
  Choose("rankerwarBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRankerwar));
  Click("matchingBtn");
  // This closes only the page of opponents; matchingBtn then opens it again, and no second request
  // may go out.
  Click("closeBtn");
  Click("matchingBtn");                       // the same opponents wait
  EXPECT_EQ(asked["GetRankerWarMatchingDataReq"], 1);
  Click("resetBtn");
  Click("resetBtn");                          // new ones come only after a while
  EXPECT_EQ(asked["RefrashRankerWarMatchingDataReq"], 1);
  WinADuel("arena01", EPOPUP_TYPE::PopupRankerWarResult, EPOPUP_TYPE::PopupRankerwar,
           [] { return War().rankerWarPlayData->warRank; });
}

TEST_F(Wars, ADuelForTheWorldAndHomeAgain) {
  EnterWorldWar("tier2Btn");
  Click("closeBtn");
  Choose("tier2Btn");                         // that is told once a season
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTotalRankerwar));
  Click("matchingBtn");
  WinADuel("toprankerwar", EPOPUP_TYPE::PopupWorldRankerWarResult, EPOPUP_TYPE::PopupTotalRankerwar,
           [] { return War().totalRankerWarPlayData->warRank; });
}

TEST_F(Wars, AChangedDefenceStaysForAWhile) {
  Choose("rankerwarBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRankerwar));
  Click("matchingBtn");
  Click("defencePartySettingBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPartyInfo));
  EXPECT_EQ(ZKUserInfo::GetPartyInfo(PartyType::RankerWarDefence)->CharacterType1, War().rankerwarDefenceData->unitID1);
  EXPECT_EQ(asked["AllZubEquipSkillReq"], 1);
  Click("rankerwarDefenceSaveBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  // The stored time must lie within the last minute, which tells a fresh save from an older one.
  ASSERT_TRUE(Happens([] { return War().rankerwarDefenceData->setTime > Clock::Utc() - TimeSpan::Minutes(1); }));
  Pass();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRankerwar));
  EXPECT_FALSE(Find("defencePartySettingBtn"));
  EXPECT_TRUE(Find("remainCoolTimeText"));
}

TEST_F(Wars, ADaysRewardIsTakenOnce) {
  Choose("rankerwarBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRankerwar));
  Click("rewardBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRankerwarGetreward));
  Click("rewardGetBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  EXPECT_FALSE(War().HasDailyReward());
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRankerwarGetreward));
  EXPECT_FALSE(Part("rewardGetBtn").interactable);
  // The clock moves on a day while the popup is open, and the button must wake without reopening
  // it.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  EXPECT_TRUE(Happens([this] { return bool(Part("rewardGetBtn").interactable); }));
}

TEST_F(Wars, EachDayBringsFreeDuels) {
  auto& me = *world.server.players.Find(ZKUserInfo::GetAccountID());
  // A full day's allowance is added to the daily counter on both sides, which leaves no free duels
  // for today. The braces copy pointers, so the writes reach the records themselves.
  for (auto& progress : {me.data->gameProgressInfo, ZKUserInfo::my.gameProgressInfo})
    progress->dailyRankerWarFreeTicket += UserRankerWar::FreeTickets();
  Choose("rankerwarBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRankerwar));
  Click("matchingBtn");
  // The text is kept and later compared, so the test needn't know how many duels a day brings.
  auto none = Words("freeTicketCountText");
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  EXPECT_TRUE(Happens([&] { return Words("freeTicketCountText") != none; }));
  Click("closeBtn");
  EXPECT_TRUE(Find("matchingRedDotObj"));
}

TEST_F(Wars, ABetIsPlacedAndShown) {
  EnterWorldWar("tier1Btn");
  Click("cheerBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTotalRankerwarBettingInfo));
  Click("user2/betBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTotalRankerwarBetting));
  // No stake has been set yet, so the bet can't be placed; moving the slider to 50 makes it a bet
  // of 50 coins.
  EXPECT_FALSE(Part("betBtn").interactable);
  Part<Slider>("slider").value = 50;
  Click("betBtn");
  // empty() comes first, because bettingDatas[0] mustn't be read before the answer has filled the
  // list.
  ASSERT_TRUE(Happens([] { return !War().bettingDatas.empty() && War().bettingDatas[0]->myBettingCoin == 50; }));
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTotalRankerwarBettingInfo));
  EXPECT_TRUE(Find("user2/stakeText"));
  EXPECT_FALSE(Find("user1/betBtn"));

  // Opening a season changes only the server. The client hears of it through GetSeasonDataReq, so
  // the two lines belong together.
  world.server.game.seasons.Open(SeasonType::WorldRankerArena, int(WorldRankerArenaSeasonState::Play));
  Managers::Server().Send(GetSeasonDataReq());
  EXPECT_TRUE(Happens([this] { return Find("closedObj"); }));
}

TEST_F(Wars, NoBetIsChosenOnceTheyAreClosed) {
  EnterWorldWar("tier1Btn");
  Click("cheerBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTotalRankerwarBettingInfo));
  Click("user2/betBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTotalRankerwarBetting));
  // The popup is left open without a bet while the season moves on, and it must close by itself.
  world.server.game.seasons.Open(SeasonType::WorldRankerArena, int(WorldRankerArenaSeasonState::Play));
  Managers::Server().Send(GetSeasonDataReq());
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupTotalRankerwarBetting); }));
}

TEST_F(Wars, ASeasonThatEndsPaysWhoIsInItsLobby) {
  EnterWorldWar("tier2Btn");
  // The lobby stays open while the season ends, so the reward has to come up from the new season
  // data alone.
  world.server.game.seasons.Open(SeasonType::WorldRankerArena, int(WorldRankerArenaSeasonState::ViewResult));
  Managers::Server().Send(GetSeasonDataReq());
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupRankerWarSeasonReward));
}

TEST_F(Wars, TheWinnerIsAnnouncedAsHeChoseLast) {
  EnterWorldWar("tier1Btn");
  Click("closeBtn");
  // winner is the same object that War() now holds, so the fields set below land there. It has to
  // be ready before the lobby opens.
  auto winner = War().preSeasonNumberOne = New<WorldRankerArenaPlayAccountData>();
  winner->playData = New<AccountSimpleData>();
  winner->playData->accountID = ZKUserInfo::GetAccountID();
  Open(EPOPUP_TYPE::PopupTotalRankerwar);
  auto& toggle = Part<Toggle>("enterPushToggle");
  // Two taps bring the toggle back to where it began. What counts is that the stored option ends
  // up agreeing with it, whichever state that is.
  for (int taps = 0; taps < 2; ++taps) toggle.Click();        // faster than the server answers
  Pass(1);
  constexpr int Notice = 5, On = 0;
  EXPECT_EQ(ZKUserInfo::GetOptionData(GamePlayOption::Push, Notice) == On, toggle.isOn);
}

TEST_F(Wars, ASeasonOfTheWorldPaysItsRanksAndClosesTheLobby) {
  auto begin = [this](WorldRankerArenaSeasonState state) {
    world.server.game.seasons.Open(SeasonType::WorldRankerArena, int(state));
  };
  EnterWorldWar("tier2Btn");
  Click("closeBtn");
  // No season request follows here: walking in through Choose has to be enough to bring the
  // reward.
  begin(WorldRankerArenaSeasonState::ViewResult);
  Choose("tier2Btn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRankerWarSeasonReward));
  EXPECT_EQ(Words("rankText"), Format(Text(933043), War().totalRankerWarPlayData->pointRanking));
  Pass(3);
  Click("closeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTotalRankerwar));
  begin(WorldRankerArenaSeasonState::Wait);
  Managers::Server().Send(GetSeasonDataReq());
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupTotalRankerwar); }));
  Choose("tier2Btn");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupPush));  // it hasn't begun
}

TEST_F(Wars, AResultTellsEachShareInFull) {
  // The log is written by hand, without a duel. 20 * 0.01f is a float slightly below 0.2; times
  // 100 and cut to a whole number it would give 19, and the test insists on 20.
  EnsureChosen<LocalTempArena>().listBattleLog = {
      {ZKUserInfo::GetAccountID(), "", true, {{2, 1, 20 * 0.01f, 0, 0}}}};
  Open(EPOPUP_TYPE::PopupRankerWarResult);
  Pass(2);
  EXPECT_EQ(Words("attackPer"), Format(Text(933012), 20));
}

// No duel leads there yet: its screens show what a record says, and the server refuses to begin.
TEST_F(Wars, TheArenaShowsARecordAndIsClosed) {
  auto play = ZKUserInfo::my.arenaPlayRankData = New<ArenaPlayRankData>();
  play->arenaScore = 1430, play->arenaRank = 312;
  Open(EPOPUP_TYPE::PopupArena);
  EXPECT_TRUE(Find("tierTitle"));
  Click("battleReady");
  Click("startBtn");
  ASSERT_TRUE(Happens([&] { return asked["StartArenaPlayReq"] == 1; }));
  // The pause gives a wrongly opened popup time to appear; without it the check would pass at
  // once.
  Pass(1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupConnectDedicated));
}

TEST(WarBets, TheBetterRankWins) {
  using Bets::Side;
  struct Case { int left, right; Side winner; };
  // The lower rank wins, but 0 stands for no rank: 5 against 3 goes to the right, and 7 against 0
  // to the left although 0 is smaller. Equal ranks are a draw.
  for (auto& [left, right, winner] :
       {Case{5, 3, Side::Right}, {0, 7, Side::Right}, {7, 0, Side::Left}, {4, 4, Side::Draw}, {2, 9, Side::Left}})
    EXPECT_EQ(Bets::WinnerByRank(left, right), winner) << left << " " << right;
  EXPECT_EQ(Bets::Expected(100, Side::Right), 120);
  EXPECT_EQ(Bets::Expected(100, Side::Left), 100);
}
