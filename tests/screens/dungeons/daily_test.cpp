// The lobby of the daily dungeons: into a level, and several runs at once through one that is known.
#include "../guest.hpp"
#include "scenes/battle/arena_scene.hpp"
#include "state/dungeons/daily_dungeons.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"

// Goes through the daily dungeons' lobby by its buttons and checks where they lead and what they
// use up. The server is made rich before the guest enters, so that there are tickets to spend.
// Free entries and tickets are compared before and after, and a test that needs a certain state
// writes it into the server's record of the player before it opens the lobby.
struct DailyScreens : Guest {
  void SetUp() override {
    world.server.game.rich = true;
    Guest::SetUp();
  }
};

TEST_F(DailyScreens, LeadIntoTheFirstLevelOnly) {
  Open(EPOPUP_TYPE::PopupDailyDungeon);
  Click("enterBtn");
  EXPECT_TRUE(Find("detail/scrollView/lockObj"));
  Click("detail/enterBtn");
  EXPECT_TRUE(Happens([] {
    auto* scene = Scene::FindFirst<ArenaSceneBase>();
    return scene && scene->OnLoadingComplete.Last();
  }));
}

TEST_F(DailyScreens, SweepWithFreeEntriesBeforeTickets) {
  auto& kept = *world.server.game.players.Find(ZKUserInfo::GetAccountID());
  ResultData changes;
  // Counts level 1 as cleared on the server, as a level must be known before it can be skipped.
  kept.Count(changes, Defines::CollectionType::DailyDungeonClearLevel, 1, 1);
  auto tickets = [] { return ZKUserInfo::GetResourceValue(DailyDungeons::Ticket); };
  int free = DailyDungeons::FreeEntries();
  auto had = tickets();
  ASSERT_GT(free, 0);
  ASSERT_GT(had, 0);
  Open(EPOPUP_TYPE::PopupDailyDungeon);
  Click("enterBtn");
  Click("skipBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDailyDungeonSkipPlay));
  // One click more than there are free entries, four for three, so that the runs use up the free
  // ones and then exactly one ticket.
  for (int i = 0; i <= free; ++i) Click("plusBtn");
  Click("skipStartBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDailyDungeonSkipPlayReward));
  EXPECT_EQ(DailyDungeons::FreeEntries(), 0);
  EXPECT_EQ(tickets(), had - 1);
  Click("speedBtn");
  EXPECT_TRUE(Happens([&] { return Find("OkBtn"); }));
}

TEST_F(DailyScreens, TellOfANewWeeksFreeEntries) {
  auto now = Clock::Utc();
  int all = DailyDungeons::FreeEntries();
  // The field counts the entries used, so setting it to all of them leaves none. Both sides get
  // it, so that they agree.
  for (auto* progress : {&ZKUserInfo::my.gameProgressInfo,
                         &world.server.game.players.Find(ZKUserInfo::GetAccountID())->data->gameProgressInfo})
    (*progress)->weeklyDungeonFreeTicket = all;
  Open(EPOPUP_TYPE::PopupDailyDungeon);
  auto none = Words("freeTicket");
  // One second past the end of the week; the text for no entries had to be read before this.
  Clock::SetUtc(ZKUserInfo::GetSeasonData(Defines::SeasonType::Week)->endTime + TimeSpan::Seconds(1));
  EXPECT_TRUE(Happens([&] { return DailyDungeons::FreeEntries() == all; }));
  EXPECT_NE(Words("freeTicket"), none);
  Clock::SetUtc(now);
}
