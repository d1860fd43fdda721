// The raid of the prologue: into it, through its portal, and on with the story whatever comes of it.
#include "arena_fight.hpp"
#include "scenes/raid/raid_rules.hpp"
#include "state/story/story.hpp"

namespace {

struct Raid : InArena {
  void SignInAsNewcomer() {                  // who has played the prologue goes past the raid
    SignIn(Defines::PartyType::Story);
    ZKUserInfo::my.locaTutorialCompleteIndex = -1;
  }
  // Throws instead of returning null, so a test without a raid fails there and doesn't go on with
  // nothing.
  TutorialBossRaidRuleInfo& Rules() {
    auto* rules = Seen<TutorialBossRaidRuleInfo>();
    return rules ? *rules : throw std::runtime_error("there is no raid");
  }
};

TEST_F(Raid, ItIsWonByWhoStandsHisGroundAndTheStoryGoesOn) {
  SignInAsNewcomer();
  ASSERT_EQ(Asks(StartStoryReq(101000400)), Errors::S_OK);
  auto& rules = Rules();
  // The rules exist before their players do, so wait for the local player and for the end of
  // loading.
  ASSERT_TRUE(Happens([&] { return rules.GetLocalPlayer() && CurrentScene<IGameData>()->OnLoadingComplete.Last(); }));
  rules.testGodModeType = Define::GodModeType::Player;
  auto& party = *rules.GetLocalPlayer();
  Loop::Frames(20, 0.05);
  EXPECT_EQ(rules.GetPlayer(1)->GetlistUnitCount(), 0);      // nobody comes before the portal
  auto fighters = party.GetlistUnitCount();
  // Setting the party down at the portal spares the walk; beyond x = 50 it has come out on the
  // other side, where one opponent waits.
  party.SetPosition({14, 0, 0});
  ASSERT_TRUE(Happens([&] { return rules.GetPlayer(1)->GetlistUnitCount() == 1; }));
  EXPECT_GT(party.Position().x, 50);
  EXPECT_TRUE(Happens([&] { return party.GetUnitFromID(TutorialBossRaidRuleInfo::Mirelo); }));
  EXPECT_TRUE(Happens([&] { return party.GetUnitFromID(TutorialBossRaidRuleInfo::Dasko); }));
  // Mirelo and Dasko have joined, and nobody was lost or added twice.
  EXPECT_EQ(party.GetlistUnitCount(), fighters + 2);
  EXPECT_GT(rules.RemainTime(), 15);
  EXPECT_TRUE(Reaches("GameScene"));
}

TEST_F(Raid, WhatIsLostOnTheWayDoesNotHoldThePlayer) {
  SignInAsNewcomer();
  ASSERT_EQ(Asks(StartStoryReq(101000400)), Errors::S_OK);
  auto& rules = Rules();
  ASSERT_TRUE(Happens([&] { return rules.GetLocalPlayer() && CurrentScene<IGameData>()->OnLoadingComplete.Last(); }));
  rules.testGodModeType = Define::GodModeType::Player;
  // The raid ends, but the server never answers that the story step is done.
  world.server.game.ignore = {"CompleteStoryReq"};
  Loop::Frames(20, 0.05);
  rules.GetLocalPlayer()->SetPosition({14, 0, 0});
  ASSERT_TRUE(Happens([&] { return rules.IsBattleEnd(); }));
  Loop::Frames(20, 0.05);
  // Answer again before the cut: what is sent anew after it must get through.
  world.server.game.ignore.clear();
  world.server.game.CutAll();
  EXPECT_TRUE(Reaches("GameScene"));
}

TEST_F(Raid, NewPlayersComeThroughThePrologue) {
  world.server.game.prologue = true;
  world.application->Boot();
  Start(EnterAsGuest());
  ASSERT_TRUE(Reaches("GameScene"));
  // Each scene brings its own BattleInfo, so protection and automatic play are set again at every
  // poll, as soon as there is a local player.
  auto fights = [](auto until) {             // on their own, and without a scratch
    return Happens([=] {
      auto scene = CurrentScene<IGameData>();
      if (scene && scene->BattleInfo && scene->OnLoadingComplete.Last() && scene->BattleInfo->GetLocalPlayer()) {
        scene->BattleInfo->testGodModeType = Define::GodModeType::Player;
        scene->BattleInfo->GetLocalPlayer()->autoData.isAutoMoveAndUltimateSkill = true;
      }
      return until();
    });
  };
  // Wait for the raid first: the scene before it is a GameScene too, and the next check would pass
  // at once.
  ASSERT_TRUE(fights([] { return Scene::FindFirst<TutorialBossRaidRuleInfo>(); }));
  ASSERT_TRUE(fights([] { return Scene::Active().name == "GameScene"; }));  // through the portal
  EXPECT_TRUE(fights([] { return Scene::Active().name == "AFKTrainingScene"; }));
  EXPECT_TRUE(ZKUserInfo::IsPrologueCleared());
}

}  // namespace
