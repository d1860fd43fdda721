// An attack on an area of the data world, from the menu to the map that shows it.
#include "state/bosses/data_world.hpp"
#include "../guest.hpp"
#include "scenes/boss/boss_rules.hpp"
#include "state/seasons.hpp"

namespace {

// Walks through the windows of the data world, from its menu over the map to an area, and into a
// fight for it. SetUp opens the first season on the server before the guest signs in, so the
// client knows of it from the start. One test follows an attack to the day after, the other lets
// the day end while windows are open. In both, each window has to be seen before the next click,
// since clicks go to what is open.
struct DataWorldScreens : Guest {
  void SetUp() override {
    world.server.game.rich = true;
    world.server.game.seasons.Open(Defines::SeasonType::DataWorld, 1);
    Guest::SetUp();
  }
  bool Appears(std::string_view member) {
    return Happens([&] { return Find(member); });
  }
};

TEST_F(DataWorldScreens, AnAreaIsAttackedAndHeld) {
  // Bound to the client's object itself, so the checks below see what later answers have written
  // into it.
  auto& held = *ZKUserInfo::my.dataWorldInfo;
  Open(EPOPUP_TYPE::PopupDataWorld);
  Click("enterBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDataWorldMap));
  ASSERT_TRUE(Appears("mapContents/btn"));
  Pass(2);
  Click("mapContents/btn");  // of the first area
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDataWorldAreaInfo));
  Click("enterBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDataWorldSelectParty));
  Click("party2/partyBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDataWorldEntrance));
  Click("startBtn");
  BossBattleInfo* fight = nullptr;
  ASSERT_TRUE(Happens([&] {
    // Sought anew in each round until the scene is there; the pointer is good only as long as that
    // fight exists.
    return (fight = Scene::FindFirst<BossBattleInfo>()) && fight->battleStat.Get() == EBATTLE_STATE::BATTLE;
  }));
  // The score has to be in before the stop, which ends the fight and brings the result.
  fight->AddCheatScore(5'000'000);
  fight->SetStop();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDataWorldResult));
  ASSERT_TRUE(Happens([&] { return Find("preRankText"); }));
  EXPECT_EQ(Words("preRankText"), "1");
  Click("confirm");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDataWorldResultSelect));
  Click("recordBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDataWorldMap));
  EXPECT_TRUE(held.IsDataWorldUserConquestArea(1));
  // The second party was picked above, and it is spent for this day.
  EXPECT_EQ(held.GetDataWorldPartyState(Defines::PartyType::DataWorldDungeon2), Defines::DataWorldPartyState::Used);
  Pass(2);
  Click("myAreaInfoBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDataWorldMyAreaInfo));
  Stack().CloseAllPopupBox();
  Managers::Scene().ReturnAfkScene();
  ASSERT_TRUE(Reaches("AFKTrainingScene"));

  // The next day it has paid. The client learns of that day first.
  world.server.game.seasons.Open(Defines::SeasonType::DataWorld, 2);
  auto season = Managers::Server().Ask(GetSeasonDataReq());
  // Otherwise the menu would open with yesterday's season.
  ASSERT_TRUE(Happens([&] { return season.Over(); }));
  Open(EPOPUP_TYPE::PopupDataWorld);
  Click("enterBtn");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupDataWorldGetReward));
  // Used yesterday, the same party now holds the area.
  EXPECT_EQ(held.GetDataWorldPartyState(Defines::PartyType::DataWorldDungeon2), Defines::DataWorldPartyState::Conquest);
}

TEST_F(DataWorldScreens, ANewDayClosesTheMapAndWhatLiesOverIt) {
  auto today = Clock::Utc();
  // In the first round the client has to notice the new day by itself; in the second the check is
  // called at once.
  for (int days : {1, 2}) {
    Open(EPOPUP_TYPE::PopupDataWorld);
    Click("enterBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDataWorldMap));
    ASSERT_TRUE(Appears("mapContents/btn"));
    Pass(2);
    Click("mapContents/btn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDataWorldAreaInfo));
    Click("preRankerBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDataWorldPreRankerList));
    // Counted from the first day, not from the clock, so each round moves on by one day.
    Clock::SetUtc(today + TimeSpan::Days(days));
    if (days > 1) ZKUserInfo::CheckSeasonEndTime();          // the field may be faster
    EXPECT_TRUE(Happens(
        [] { return !IsOpen(EPOPUP_TYPE::PopupDataWorldMap) && !IsOpen(EPOPUP_TYPE::PopupDataWorldPreRankerList); }));
    // Lets what the new day brings up appear, so that it can be closed before the next round.
    Pass(3);
    Stack().CloseAllPopupBox();
    Pass();
  }
  Clock::SetUtc(today);
}

}  // namespace
