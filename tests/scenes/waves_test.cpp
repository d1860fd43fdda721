// Region floors and the seasonal training: waves that come, boxes between them, and what the server pays for them.
#include "../world.hpp"
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "core/game_connection.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/battle/arena_scene.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/items/items.hpp"
#include "state/local_temp_data.hpp"
#include "state/party/party_rules.hpp"
#include "ui/popup/popup_stack.hpp"

namespace {

using Define::EPOPUP_TYPE, Defines::PartyType;

struct Waves : testing::Test {
  World world;
  Handle<ArenaSceneBase> scene;

  void SignIn(PartyType party) {
    world.server.game.rich = true;
    world.application->Boot();
    Start(EnterAsGuest());
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
    ASSERT_TRUE(Happens([] { return Managers::Server().IsConnected() && !Managers::Scene().MoveScene(); }));
    auto ready = ZKUserInfo::EnsureParty(party);
    ASSERT_TRUE(Happens([&] { return ready.Done(); }));
  }
  template <class Packet>
  void Enter(const Request<Packet>& request) {
    Managers::Server().Send(request);
    scene = Seen<ArenaSceneBase>();
    ASSERT_TRUE(scene && Happens([&] { return scene->OnLoadingComplete.Last().has_value(); }));
  }
  IWaveDungeonInfo& Run() { return dynamic_cast<IWaveDungeonInfo&>(*scene->BattleInfo); }
  bool Beats(std::function<bool()> until) {    // everybody who comes
    scene->BattleInfo->testGodModeType = Define::GodModeType::Player;
    return Happens([&] { return scene->BattleInfo->CheatMonsterDie(), until(); });
  }
};

TEST_F(Waves, ARegionsFloorOffersBoxesAndPaysForWhatWasCleared) {
  SignIn(PartyType::Story);
  auto floor = Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::dungeonID, ZKUserInfo::CheckRegionOpen(1) ? 101 : 103);
  Enter(StartRegionTypeDungeonReq(floor->dungeonID));
  auto& boxes = dynamic_cast<IRegionFloorBuffSystem&>(*scene->BattleInfo);
  ASSERT_TRUE(Beats([&] { return scene->BattleInfo->battleStat.Get() == EBATTLE_STATE::STOP; }));
  EXPECT_FALSE(boxes.GetRandomBox().empty());
  boxes.SelectBuff(0);
  ASSERT_TRUE(Beats([&] { return boxes.GetRandomBoxHistory().size() == 1; }));
  ASSERT_TRUE(Beats([&] { return ZKUserInfo::RegionRecord(*floor)->bestWave > 0; }));
  int paid = ZKUserInfo::RegionRecord(*floor)->bestWave;
  EXPECT_LE(paid, Run().GetMaxWave());
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupRegionDailyDungeonResult); }));
}

TEST_F(Waves, TheSeasonalTrainingGoesOnUntilItsLastWave) {
  SignIn(PartyType::SeasonEventAFKTraning);
  Enter(EventWaveDungeonStartReq(1));
  int most = Run().GetMaxWave();
  ASSERT_GT(most, 1);
  ASSERT_TRUE(Beats([&] { return Run().GetCurrentWave() > most; }));
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupWaveDungeonResult); }));
}

}  // namespace
