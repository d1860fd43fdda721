// Regions and versions, as the sample world's server lists them.
#include "core/patch/server_list.hpp"

#include <gtest/gtest.h>

#include "../world.hpp"
#include "core/device_manager.hpp"

namespace {

constexpr int English = 10, Japanese = 22, Korean = 23;

struct ServerLists : testing::Test {
  World world;
  // Runs the task inside another one that raises a flag at its end, while Happens keeps looking at
  // that flag. The lambda takes everything as parameters because it is a temporary: captures would
  // be gone once the statement ends, but parameters live in the coroutine.
  static void Wait(Task<> task) {
    bool over = false;
    Start([](Task<> task, bool& over) -> Task<> {
      co_await std::move(task);
      over = true;
    }(std::move(task), over));
    ASSERT_TRUE(Happens([&] { return over; }));
  }
};

TEST_F(ServerLists, ALiveBuildPlaysWhereItsRegionIs) {
  ZKServerInfo servers({.isReal = true});
  Wait(servers.UpdateDownloadServerInfo());
  ASSERT_EQ(servers.GetNationServerList().size(), 2u);
  servers.selectNationID = English;
  EXPECT_EQ(servers.GetServerInfo()->nationName, 34645);
  EXPECT_EQ(servers.GetServerInfo()->serverport, 8000);
  // The list holds two regions and this is not one of them, so there is no server to give.
  servers.selectNationID = Japanese;
  EXPECT_FALSE(servers.GetServerInfo());

  // A version with a server of its own takes all regions there, and those abroad into the first one unless it
  // is labelled
  servers.version.server = 1;
  servers.version.serverip = "own";
  for (int label : {1, 0}) {
    servers.version.labeltype = label;
    // Chosen anew in each round, because GetServerInfo may change the choice itself: label 1
    // leaves it at 10, label 0 moves it to 23.
    servers.selectNationID = English;
    EXPECT_EQ(servers.GetServerInfo()->centerServerIP, "own");
    EXPECT_EQ(servers.selectNationID, label ? English : Korean);
  }
}

TEST_F(ServerLists, ATestBuildPlaysOnItsTestServer) {
  ZKServerInfo servers({.testServer = "here", .testPort = 7});
  // The test server is there before anything was downloaded.
  EXPECT_EQ(servers.GetNationServerList()[0].serverport, 7);
  EXPECT_EQ(servers.GetServerInfo()->nationName, 34645);
  Wait(servers.UpdateDownloadServerInfo());
  auto server = *servers.GetServerInfo();
  EXPECT_EQ(server.centerServerIP, "here");
  EXPECT_EQ(server.supportMail, "support@localhost");       // pages come from the list all the same
}

TEST_F(ServerLists, HostsAndVersionsAreListedAndWhatIsMissingIsTold) {
  ZKServerInfo servers;
  int failures = 0;
  auto heard = servers.OnDownloadScriptFile.Subscribe([&](Errors) { ++failures; });
  Wait(servers.UpdateDownloadDNSInfo());
  EXPECT_EQ(servers.AddressOf("localhost"), "127.0.0.1");
  // A host that isn't listed comes back as it was given.
  EXPECT_EQ(servers.AddressOf("elsewhere"), "elsewhere");
  Wait(servers.UpdateDownloadInfo());
  ASSERT_EQ(servers.Versions().size(), 1u);
  EXPECT_EQ(servers.Versions()[0].version, "1.0.0");
  EXPECT_EQ(failures, 0);
  std::string country;
  Wait([](std::string& country) -> Task<> { country = co_await Managers::Device().GetIPCountryCode(5); }(country));
  EXPECT_EQ(country, "FR");
  // No version of this number is listed. That is told once, and the list from the earlier download
  // stays in place.
  App().version = "9.9.9";
  Wait(servers.UpdateDownloadInfo());
  EXPECT_EQ(failures, 1);
  EXPECT_EQ(servers.Versions().size(), 1u);
  // The handler refers to failures, which is destroyed before servers, so it is taken off while
  // both exist.
  heard.End();
}

}  // namespace
