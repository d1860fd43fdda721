// Guilds by the sample server's rules.
#include "visitor.hpp"

using namespace Defines;

namespace {

// These tests play the life of a guild with two signed-in visitors, one who founds it and one who
// joins it. The requests go through the visitors, while the two player pointers give access to the
// records behind them, which the tests change to skip long play. Both players belong to the same
// guild, so what one does shows in the answers to the other.
struct GuildRules : testing::Test {
  sample::SampleServer server;
  Visitor me{server}, una{server};
  sample::Player *mine = nullptr, *unas = nullptr;

  // The server is made rich before anybody signs in, and the guild must exist before Una can join
  // it by its number.
  void SetUp() override {
    server.game.rich = true;
    mine = server.players.Find(me.SignIn("me")->AccountID);
    unas = server.players.Find(una.SignIn("Una")->AccountID);
    auto guild = me.Ask("CreateGuild", {{"guildName", "Lanterns"}})["guild"]["guildUID"];
    una.Ask("JoinGuild", {{"guildUID", guild}});
  }
};

}  // namespace

TEST_F(GuildRules, WhatAMemberDoesBeforeHeLooksAtHisGuildCountsForTheDay) {
  // This look is on the first day; the counts checked later belong to the next one.
  me.Ask("GetMyGuildInfo");
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  unas->One<RicePotPlayData>()->playFloorID = 1;
  unas->One<RicePotPlayData>()->killCount = 1'000;
  // Una sends her result without having asked for her guild on the new day.
  una.Ask("ResultRicePot");
  auto guild = me.Ask("GetMyGuildInfo")["guildInfo"];
  // The day's part is the running count less its value at the start of the day, so one more than
  // that start means one deed today.
  EXPECT_EQ(guild["typeCnt3"].get<int>() - guild["typeStartCnt3"].get<int>(), 1);
  EXPECT_EQ(guild["typeCnt1"].get<int>() - guild["typeStartCnt1"].get<int>(), 1);  // who has come
}

TEST_F(GuildRules, WhoWasSentAwayLosesWhatTheGuildGaveHim) {
  mine->guild->guildInfo->guildExp = 1'000'000;
  auto strength = [this] {
    // The guild's record was changed directly, so a request of Una's is needed before her stats
    // are read.
    una.Ask("PostList");                                     // whatever he asks for
    std::int64_t sum = 0;
    for (auto& stat : unas->data->accountStatData)
      if (stat->accountStatType == AccountStatType::GuildLevel) sum += stat->totalVal;
    return sum;
  };
  EXPECT_GT(strength(), 0);
  me.Ask("ExpulsionGuildMember", {{"accountID", unas->Id()}});
  EXPECT_EQ(strength(), 0);
}

TEST_F(GuildRules, WhoHasAppliedIsLetInUntilHeComesBack) {
  Visitor ben{server};
  ben.SignIn("Ben");
  auto found = ben.Ask("GetRecommendedGuild");
  // If no recommended guild took applications, the check at the end would fail, as nobody would
  // have let Ben in.
  for (auto& guild : found["guilds"])
    if (guild["joinType"] == int(GuildJoinType::Admission)) ben.Ask("ApplyGuild", {{"guildUID", guild["guildUID"]}});
  // The application alone is not checked for membership; it is the second sign-in that finds him
  // in a guild.
  EXPECT_TRUE(server.players.Find(ben.SignIn("Ben")->AccountID)->guild);
}

TEST_F(GuildRules, TakesOnlyWhoIsStrongEnough) {
  Visitor ben{server};
  auto power = server.players.Find(ben.SignIn("Ben")->AccountID)->data->gameProgressInfo->TotalBattlePoint;
  auto& guild = *mine->guild->guildInfo;
  // The limit itself is enough: with a power of 5000, a lock of 5001 refuses him and one of 5000
  // lets him in.
  guild.joinLock = power + 1;
  ben.Ask("JoinGuild", {{"guildUID", guild.guildUID}}, Errors::E_JoinGuild_SelectGuildMemberInfo);
  guild.joinLock = power;
  ben.Ask("JoinGuild", {{"guildUID", guild.guildUID}});
}
