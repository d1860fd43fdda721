/*
 * Checks how the server's settings are loaded: a path without a file yields a new one with an ID
 * and no connections, and lookups go by kind of database and by the stage the server runs in.
 */
#include "server/config.hpp"

#include <gtest/gtest.h>

using Defines::DatabaseType;

TEST(ServerConfig, NamesTheDatabasesOfItsStage) {
  auto file = fs::temp_directory_path() / Random::NewGuid() / "LocalServerConfig.json";
  sample::ConfigManager config;
  config.LoadConfig(file);                 // a fresh one
  EXPECT_NE(config.Current().uid, Guid());
  EXPECT_EQ(config.GameDBString(), "");
  // Neither the group nor others may have any right to the file.
  EXPECT_EQ(fs::status(file).permissions() & fs::perms(077), fs::perms::none);

  config.WriteTextToFile(R"({"serverStateType": 2, "port": 8100, "databaseInfos": [
      {"databaseType": 1, "serverStateType": 3, "connectionString": "service"}, {"databaseType": 1, "serverStateType": 2, "connectionString": "review"},
      {"databaseType": 6, "serverStateType": 0, "connectionString": "tables", "portNum": 5}]})",
                         file);
  config.LoadConfig(file);
  EXPECT_EQ(config.CurrentServerPort(), 8100);
  // The entry for stage 3 comes first but is passed over.
  EXPECT_EQ(config.GameDBString(), "review");
  // Its stage 0 fits a server at stage 2.
  EXPECT_EQ(config.GetConnectionString(DatabaseType::ServerDataDB), "tables");
  EXPECT_EQ(config.GetConnectionPort(DatabaseType::ServerDataDB), 5);
  EXPECT_EQ(config.GetConnectionPort(DatabaseType::Redis), 0);
  fs::remove_all(file.parent_path());
}
