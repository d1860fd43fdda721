// The floors of the regions: from the choice of the week into the fight, and the day's rewards without one.
#include "../../tables/fill.hpp"
#include "../guest.hpp"
#include "model/lists.hpp"
#include "model/popups/dungeons.hpp"
#include "scenes/battle/arena_scene.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"

struct RegionScreens : Guest {
  Ref<RegionFloorInfoScript> floor;        // a hard one that is open this week

  void SetUp() override {
    world.server.game.rich = true;
    Guest::SetUp();
    ZKUserInfo::my.ricePotPlayData = New<RicePotPlayData>();
    ZKUserInfo::my.ricePotPlayData->completeFloorID = 1;     // what the hard ones ask for
    for (auto& row : Tables().RegionFloorInfo)
      if (row->difficult == Defines::DUNGEON_DIFFICULT::HARD && ZKUserInfo::CheckRegionOpen(row->season)) floor = row;
    ASSERT_TRUE(floor);
  }
  Ref<PBRegionFloorEntryUI> Entry() {
    auto entry = New<PBRegionFloorEntryUI>();
    entry->partyType = floor->partyType;
    entry->dungeonID = floor->dungeonID;
    return entry;
  }
};

TEST_F(RegionScreens, AreChosenBesideTheTower) {
  Open(EPOPUP_TYPE::PopupSelectRicepotDungeon);
  EXPECT_EQ(
      Words("scrollView/titleText"),
      Text(::Find(Tables().RegionFloorInfo.Rows(), &RegionFloorInfoScript::difficult, Defines::DUNGEON_DIFFICULT::HARD)
               ->regionTitle));
  Click("ordealTowerBtn");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupRicePot));
}

// Lessons about them keep the player there only as long as they play.
TEST_F(RegionScreens, CanBeLeftWhenNoLessonPlays) {
  Fill(Tables().TutorialInfo, "tutorialID\n 171\n 176");
  for (auto [screen, arg] : {std::pair(EPOPUP_TYPE::PopupRicePot, Ref<PopupArg>(New<PBRicePot>())),
                             std::pair(EPOPUP_TYPE::PopupRegionFloorEntryUI, Ref<PopupArg>(Entry()))}) {
    Open(screen, arg);
    Click("closeBtn");
    EXPECT_FALSE(IsOpen(screen));
  }
}

TEST_F(RegionScreens, LeadIntoTheFight) {
  Open(EPOPUP_TYPE::PopupRegionFloorEntryUI, Entry());
  ASSERT_TRUE(Happens([&] { return Part("startBtn").IsInteractable(); }));
  Click("startBtn");
  EXPECT_TRUE(Happens([] {
    auto* scene = Scene::FindFirst<ArenaSceneBase>();
    return scene && scene->OnLoadingComplete.Last();
  }));
}

TEST_F(RegionScreens, GiveTheDaysRewardsUpToTheSeasonsBestWave) {
  ZKUserInfo::RegionRecord(*floor)->curSeasonBestWave = 3;   // known on both sides
  for (auto& record : world.server.game.players.Find(ZKUserInfo::GetAccountID())->All<RegionTypeDungeonData>())
    if (record->unitRegionType == floor->region && record->difficulty == floor->difficult)
      record->curSeasonBestWave = 3;
  Open(EPOPUP_TYPE::PopupRegionFloorEntryUI, Entry());
  Click("immediatelyClearBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  EXPECT_EQ(ZKUserInfo::RegionRecord(*floor)->dayRewardWave, 3);
}

TEST_F(RegionScreens, CloseWithTheirWeek) {
  auto now = Clock::Utc();
  Open(EPOPUP_TYPE::PopupSelectRicepotDungeon);
  auto open = [list = popup] {
    std::vector<bool> ways;
    for (auto* way : list->GetAllInChildren<Button>(Hidden::Include))
      if (way->node().name == "selectBtn") ways.push_back(way->interactable);
    return ways;
  };
  auto before = open();
  Open(EPOPUP_TYPE::PopupRegionFloorEntryUI, Entry());
  ASSERT_TRUE(Happens([&] { return Part("startBtn").IsInteractable(); }));
  Clock::SetUtc(ZKUserInfo::GetSeasonData(Defines::SeasonType::Week)->endTime + TimeSpan::Seconds(1));
  ZKUserInfo::CheckSeasonEndTime();                          // as the field does by itself
  EXPECT_TRUE(Happens([&] { return open() != before; }));    // others are open now
  Click("startBtn");
  Pass(1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupRegionFloorEntryUI));
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupConfirm));           // nor does he ask for what must be refused
  Clock::SetUtc(now);
}
