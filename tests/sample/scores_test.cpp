// The bosses of the week and of the world, as the server keeps and pays them.
#include "visitor.hpp"

namespace {

// The tests of this group move the clock over weeks and seasons and check who is paid, how often,
// and whether in an answer or by mail. A visitor fights or a score is written into his record,
// then time passes, and a later request lets the server settle what is due. The clock is shared,
// so each test keeps the time at its start and sets it back at the end.
TEST(BossScoreRules, TheThirdBossPaysForTheGuildsPlaceToo) {
  auto now = Clock::Utc();
  Clock::SetUtc(DateTime::Of(2026, 1, 11, 12));  // a Sunday
  sample::SampleServer server;
  server.game.rich = true;
  Visitor me(server);
  me.SignIn("me");
  me.Ask("CreateGuild", {{"guildName", "Lanterns"}});
  constexpr int Moth = int(Defines::BossScoreDungeonType::VodizezuRezidudu);
  me.Ask("StartBossScoreDungeon", {{"raidBossType", Moth}});
  me.Ask("EndBossScoreDungeon", {{"raidBossType", Moth}, {"phase", 0}, {"endScore", 10'000'000}});
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(7));
  for (std::size_t rewards : {3, 0}) {  // his own and two of the guild, once
    // The list begins at 0 and the boss types at 1, hence the index one lower.
    auto boss = me.Ask("GetTotalBossScoreDungeonData")["bossScoreDungeonDatas"][Moth - 1];
    EXPECT_EQ(boss["preWeekRewardData"].size(), rewards);
  }
  Clock::SetUtc(now);
}

TEST(BossScoreRules, AWeeksPlaceComesByMailForWhoMissedTheNext) {
  auto now = Clock::Utc();
  Clock::SetUtc(DateTime::Of(2026, 1, 11, 12));  // a Sunday
  sample::SampleServer server;
  server.game.rich = true;
  Visitor me(server);
  auto& posts = server.players.Find(me.SignIn("me")->AccountID)->data->posts;
  constexpr int Moth = int(Defines::BossScoreDungeonType::VodizezuRezidudu);
  me.Ask("StartBossScoreDungeon", {{"raidBossType", Moth}});
  me.Ask("EndBossScoreDungeon", {{"raidBossType", Moth}, {"phase", 0}, {"endScore", 10'000'000}});
  // Counted after the fight, so that only letters that come later make a difference.
  auto letters = posts.size();
  for (std::size_t week : {2, 3}) {
    // Gives 25 January and then 1 February. The week in which the reward could have been fetched
    // has passed both times, so it is in the letter and not in the answer, and the second visit
    // brings no second letter.
    Clock::SetUtc(DateTime::Of(2026, 1, 11, 12) + TimeSpan::Days(7. * double(week)));
    auto boss = me.Ask("GetTotalBossScoreDungeonData")["bossScoreDungeonDatas"][Moth - 1];
    EXPECT_EQ(boss["preWeekRewardData"].size(), 0u);
    EXPECT_EQ(posts.size(), letters + 1);
  }
  Clock::SetUtc(now);
}

TEST(BossScoreRules, WhoJoinsAGuildAfterHisWeekIsPaidForHimselfAlone) {
  auto now = Clock::Utc();
  static constexpr int Moth = int(Defines::BossScoreDungeonType::VodizezuRezidudu);
  // Plays the same weeks on a server of its own, with joining a guild as the only difference, and
  // returns the kinds of things in the last letter.
  auto kindsInLetter = [](bool joins) {
    Clock::SetUtc(DateTime::Of(2026, 1, 11, 12));  // a Sunday
    sample::SampleServer server{{.rich = true}};
    Visitor me(server);
    auto& posts = server.players.Find(me.SignIn("me")->AccountID)->data->posts;
    me.Ask("StartBossScoreDungeon", {{"raidBossType", Moth}});
    me.Ask("EndBossScoreDungeon", {{"raidBossType", Moth}, {"phase", 0}, {"endScore", 10'000'000}});
    // The Monday after the fight, when a new week has begun; the score was made without a guild.
    Clock::SetUtc(DateTime::Of(2026, 1, 12, 12));
    auto open = me.Ask("GetRecommendedGuild")["guilds"][0]["guildUID"];
    if (joins) me.Ask("JoinGuild", {{"guildUID", open}});
    Clock::SetUtc(DateTime::Of(2026, 1, 19, 12));
    me.Ask("PostList");
    // The three kinds are copied out, since the server and its letters end with this call.
    return std::array{posts.back()->itemType1, posts.back()->itemType2, posts.back()->itemType3};
  };
  EXPECT_EQ(kindsInLetter(true), kindsInLetter(false));
  Clock::SetUtc(now);
}

TEST(WorldBossRules, TheMainBossKeepsItsWoundsForSomeSeasons) {
  using State = Defines::WorldBossDungeonSeasonState;
  auto now = Clock::Utc();
  sample::SampleServer server;
  Visitor me(server);
  me.SignIn("me");
  Json fight{{"bossType", int(Defines::WorldBossDungeonType::Tolvak)},
             {"partyType", int(Defines::PartyType::WorldBossDungeon1)}};
  // Fights once for the given score. The end packet is a copy, so the one for the start stays as
  // it was.
  auto deal = [&](std::int64_t score) {
    me.Ask("StartWorldBossDungeon", fight);
    auto end = fight;
    end["saveData"] = true;
    end["endScore"] = score;
    me.Ask("EndWorldBossDungeon", end);
  };
  server.game.seasons.Open(Defines::SeasonType::WorldBossDungeon, int(State::PlayMainBoss));
  auto life = Tables().WorldBossInfo.Find(&WorldBossInfoScript::BossType, Defines::WorldBossDungeonType::Tolvak)->maxHP;
  deal(life * 6 / 10);
  Clock::SetUtc(now + TimeSpan::Days(8));
  // The rest is reckoned by subtraction, so that rounding loses nothing: of a life of 1005 the
  // first fight takes 603 and this one 402.
  deal(life - life * 6 / 10);
  fight["partyType"] = int(Defines::PartyType::WorldBossDungeon2);
  me.Ask("StartWorldBossDungeon", fight);    // he is down, but places are still fought for
  server.game.seasons.Open(Defines::SeasonType::WorldBossDungeon, int(State::ResultAndTrade));
  auto rewards = me.Ask("GetWorldBossDugeonRewardData")["worldBossRewards"];
  ASSERT_EQ(rewards.size(), 2u);             // for the defeat and for the rank
  EXPECT_EQ(rewards[0]["rewardType"], int(Defines::WorldBossRewardType::MainBossKillReward));
  EXPECT_EQ(rewards[0]["rewards"].size(), 4u);  // with what his own damage brings only then
  Clock::SetUtc(now + TimeSpan::Days(16));   // his last season: he is down already
  server.game.seasons.Open(Defines::SeasonType::WorldBossDungeon, int(State::PlayMainBoss));
  deal(100);
  server.game.seasons.Open(Defines::SeasonType::WorldBossDungeon, int(State::ResultAndTrade));
  // The boss was down before this season began, so there is only one reward now and none for a
  // defeat.
  EXPECT_EQ(me.Ask("GetWorldBossDugeonRewardData")["worldBossRewards"].size(), 1u);
  Clock::SetUtc(now);
}

TEST(LastBossRules, ARankComesByMailForWhoMissedAWeek) {
  auto now = Clock::Utc();
  sample::SampleServer server;
  Visitor me(server), una(server);
  auto& player = *server.players.Find(me.SignIn("me")->AccountID);
  // The letter is written by the server, so it needs the language of the player who gets it.
  player.beside.Number("language") = int(Defines::SystemLanguage::French);
  auto& mine = *player.data;
  auto& unas = *server.players.Find(una.SignIn("Una")->AccountID)->data;
  // The scores are set directly, 2000 against 1000, which puts Una second.
  mine.otherBossScoreData->currentScore = 2000;
  unas.otherBossScoreData->currentScore = 1000;
  auto letters = mine.posts.size();
  auto last = [&](Visitor& who) { return who.Ask("GetOtherBossScoreInfo")["lastSeasonData"]["rank"].get<int>(); };
  Clock::SetUtc(now + TimeSpan::Days(7));
  EXPECT_EQ(last(una), 2);
  // The rank of the last season is told once; after that the answer holds 0.
  EXPECT_EQ(last(una), 0);
  EXPECT_EQ(mine.posts.size(), letters);
  Clock::SetUtc(now + TimeSpan::Days(14));
  EXPECT_EQ(last(una), 0);
  // It is Una's request that brings the letter to the other player, who hasn't asked for anything
  // in two weeks.
  EXPECT_EQ(mine.posts.size(), letters + 1);
  EXPECT_EQ(mine.posts.back()->titleData, "Le dernier boss");
  // The rank has already gone out by mail, so it is neither told again nor sent a second time.
  EXPECT_EQ(last(me), 0);
  EXPECT_EQ(mine.posts.size(), letters + 1);
  Clock::SetUtc(now);
}

TEST(WorldBossRules, WhatHeDidntFetchComesByMailWhenHeComesBack) {
  auto now = Clock::Utc();
  sample::SampleServer server;
  Visitor me(server);
  me.SignIn("me");
  server.game.seasons.Open(Defines::SeasonType::WorldBossDungeon,
                           int(Defines::WorldBossDungeonSeasonState::PlayMainBoss));
  Json fight{{"bossType", int(Defines::WorldBossDungeonType::Tolvak)},
             {"partyType", int(Defines::PartyType::WorldBossDungeon1)}};
  me.Ask("StartWorldBossDungeon", fight);
  fight["saveData"] = true;
  fight["endScore"] = 100;
  me.Ask("EndWorldBossDungeon", fight);
  Clock::SetUtc(now + TimeSpan::Days(21));   // others have been hunted since
  auto answer = me.Ask("PostList");
  int letters = 0;
  // Other letters may be among the changes, so only those with this title are counted; each match
  // adds 1.
  for (auto& post : answer["addDatas"]["changePost"]) letters += post["titleData"] == "The hunt is over";
  EXPECT_EQ(letters, 1);                     // for his rank
  Clock::SetUtc(now);
}

}  // namespace
