// Region floors and the seasonal training: waves that come, boxes between them, and what the server pays for them.
#include "arena_fight.hpp"
#include "battle/mode_faces.hpp"
#include "state/dungeons/region_dungeons.hpp"

namespace {

using Define::EPOPUP_TYPE, Defines::PartyType;

struct Waves : InArena {
  IWaveDungeonInfo& Run() { return dynamic_cast<IWaveDungeonInfo&>(Rules()); }
};

TEST_F(Waves, ARegionsFloorOffersBoxesAndPaysForWhatWasCleared) {
  SignIn(PartyType::Story);
  auto floor = Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::dungeonID, ZKUserInfo::CheckRegionOpen(1) ? 101 : 103);
  ZKUserInfo::GetRegionTypeDungeonData(floor->region, floor->difficult)->savePoint = 3;  // counts for hard floors alone
  Enter(StartRegionTypeDungeonReq(floor->dungeonID));
  EXPECT_EQ(Run().GetCurrentWave(), 1);
  auto& boxes = dynamic_cast<IRegionFloorBuffSystem&>(Rules());
  ASSERT_TRUE(Beats([&] { return Rules().battleStat.Get() == EBATTLE_STATE::STOP; }));
  EXPECT_FALSE(boxes.GetRandomBox().empty());
  boxes.SelectBuff(0);
  ASSERT_TRUE(Beats([&] { return boxes.GetRandomBoxHistory().size() == 1; }));
  ASSERT_TRUE(Beats([&] { return ZKUserInfo::RegionRecord(*floor)->bestWave > 0; }));
  int paid = ZKUserInfo::RegionRecord(*floor)->bestWave;
  EXPECT_LE(paid, Run().GetMaxWave());
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupRegionDailyDungeonResult));
}

TEST_F(Waves, TheSeasonalTrainingGoesOnUntilItsLastWave) {
  SignIn(PartyType::SeasonEventAFKTraning);
  Enter(EventWaveDungeonStartReq(1));
  int most = Run().GetMaxWave();
  ASSERT_GT(most, 1);
  ASSERT_TRUE(Beats([&] { return Run().GetCurrentWave() > most; }));
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupWaveDungeonResult));
  EXPECT_TRUE(Happens([] {                   // a tap beside it leads home, too
    Managers::Get<PopupStack>().CloseFrontPopupBox();
    return Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene;
  }));
}

}  // namespace
