// A fight against the world boss, from its request to the damage that the server keeps.
#include "../world.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/boss/boss_rules.hpp"
#include "scenes/boss/boss_scene.hpp"
#include "state/local_temp_data.hpp"
#include "state/parties.hpp"
#include "state/world_boss.hpp"

namespace {

using Defines::PartyType, Defines::WorldBossDungeonType;

struct WorldBoss : testing::Test {
  World world;
  Handle<BossSceneBase> scene;

  void Enter(WorldBossDungeonType boss) {
    world.application->Boot();
    Start(EnterAsGuest());
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
    ASSERT_TRUE(Happens([] { return Managers::GameServer().IsConnectGameServer() && !Managers::Scene().MoveScene(); }));
    auto& chosen = Managers::LocalTempData();
    chosen.selectWorldBossType = boss;
    chosen.selectWorldBossParty = PartyType::WorldBossDungeon1;
    GameServerHubClient::StartWorldBossDungeonReq(Managers::Server().Connection(), boss, chosen.selectWorldBossParty, 1);
    scene = Seen<BossSceneBase>();
    ASSERT_TRUE(scene && Happens([&] { return scene->OnLoadingComplete.Last().has_value(); }));
  }
  BossBattleInfo& Rules() { return dynamic_cast<BossBattleInfo&>(*scene->BattleInfo); }
  DungeonPlayerInfo& Party() { return *Rules().GetLocalPlayer(); }
  bool Fights() { return Happens([&] { return Rules().battleStat.Get() == EBATTLE_STATE::BATTLE; }); }
};

}  // namespace

TEST_F(WorldBoss, TheDamageOfTwoMinutesIsTheScore) {
  Enter(WorldBossDungeonType::VivAzo);
  ASSERT_TRUE(Fights());
  Rules().testGodModeType = Define::GodModeType::Player;
  auto& fight = Rules().scoreDungeonData;

  auto smaller = New<::Party>(*ZKUserInfo::GetPartyInfo(PartyType::WorldBossDungeon1));
  smaller->CharacterType5 = 0;
  GameServerHubClient::SetPartyReq(Managers::Server().Connection(), smaller);
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetPartyInfo(PartyType::WorldBossDungeon1)->CharacterType5 == 0; }));
  scene->RefreshParty();
  EXPECT_TRUE(Happens([&] { return Party().listUnit.size() == 4; }));

  world.server.game.CutAll();
  ASSERT_TRUE(Happens([] { return !Managers::GameServer().IsConnectGameServer(); }));
  float stood = fight.currentTime;
  Loop::Frame(0.05);
  EXPECT_EQ(fight.currentTime, stood);

  EXPECT_TRUE(Happens([&] { return Rules().IsBattleEnd(); }));
  EXPECT_EQ(fight.currentTime, 120);
  EXPECT_GT(fight.score, 0);
  fmt::print("score {} phase {} enemies {}\n", fight.score, fight.phase, Rules().GetAnotherTeamPlayer()->listUnit.size());
}
