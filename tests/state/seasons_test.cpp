// The server is asked for the next season until it has come, and in peace when it refuses.
#include "state/seasons.hpp"

#include "make.hpp"
#include "recorders.hpp"

using Defines::SeasonType;

TEST_F(PlayerTest, ALateSeasonIsAskedForUntilItComes) {
  RecordedServer server;
  Managers::Set<GameConnection>(&server);
  auto set = [](int count) {
    ZKUserInfo::my.seasonData = {Make<SeasonData>([=](auto& season) {
      season.seasonType = SeasonType::Week, season.seasonCount = count, season.endTime = DateTime();
    })};
  };
  auto pass = [](int seconds) { Loop::Frames(seconds * 2, 0.5); };
  set(1);
  auto week = ZKUserInfo::NextSeason(SeasonType::Week);
  ZKUserInfo::CheckSeasonEndTime();
  EXPECT_EQ(server.sent.size(), 1u);         // for both
  server.replies[EPGameServer::GetSeasonDataAck] = true;
  pass(10);
  EXPECT_GT(server.sent.size(), 4u);         // it is still the old one
  server.replies[EPGameServer::GetSeasonDataAck] = false;
  pass(2);
  server.sent.clear();
  pass(50);
  ZKUserInfo::CheckSeasonEndTime();
  EXPECT_TRUE(server.sent.empty());
  pass(20);
  EXPECT_EQ(server.sent.size(), 1u);
  ZKUserInfo::AskForSeasons();               // a player's press isn't held back
  EXPECT_EQ(server.sent.size(), 2u);
  EXPECT_FALSE(week.Done());
  set(2);
  pass(2);
  EXPECT_TRUE(week.Done());
}
