// The bosses of the week, as the server keeps and pays them.
#include "visitor.hpp"

namespace {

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
    auto boss = me.Ask("GetTotalBossScoreDungeonData")["bossScoreDungeonDatas"][Moth - 1];
    EXPECT_EQ(boss["preWeekRewardData"].size(), rewards);
  }
  Clock::SetUtc(now);
}

}  // namespace
