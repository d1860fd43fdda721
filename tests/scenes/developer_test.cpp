// The tools for trying things by hand.
#include "scenes/developer/debug_test.hpp"

#include "../battle/arena.hpp"
#include "../world.hpp"
#include "core/patch/patcher.hpp"
#include "engine/ui/input.hpp"
#include "scenes/boss/boss_rules.hpp"

namespace {

using enum DebugTest::ETYPE;
using Define::ECONTENT_TYPE;

// Checks the developer's tools: where their buttons show, what they change, and how the console
// and the test scene use them. Shown makes a new button for each question, gives it its type, lets
// OnShowLogWindow decide and reads whether the button's node is still active. These tests set the
// content and scene by hand in an Arena, while the later ones run in a World with downloaded
// content.
struct Tools : Arena {
  bool Shown(DebugTest::ETYPE tool) {
    auto& button = root.AddChild("tool").Add<DebugTest>();
    button.debugType = tool;
    button.OnShowLogWindow();
    return button.node().ActiveSelf();
  }
};

TEST_F(Tools, AreSeenWhereTheyWork) {
  struct Case { ECONTENT_TYPE content; bool score, floor; };
  for (auto [content, score, floor] : {Case{ECONTENT_TYPE::ARENA, false, false},
                                       {ECONTENT_TYPE::WORLD_BOSS, true, false},
                                       {ECONTENT_TYPE::RICEPOT, false, true}}) {
    scene.mode.content = content;
    EXPECT_EQ(Shown(ADD_SCORE_1000000), score);
    EXPECT_EQ(Shown(RICEPOT_CLEAR), floor);
    EXPECT_TRUE(Shown(DIE_MONSTER));
  }
  // The content is still RICEPOT from the last round of the loop. The login tool depends on the
  // scene instead and is hidden only in Auth.
  EXPECT_TRUE(Shown(CUSTOM_LOGIN));
  scenes.type = Define::Scene::Auth;
  EXPECT_FALSE(Shown(CUSTOM_LOGIN));
  // With no current scene there is no monster to kill, so a tool of the battle has to hide and not
  // fail.
  scenes.current = nullptr;
  EXPECT_FALSE(Shown(DIE_MONSTER));
}

TEST_F(Tools, ScoreCountsAThousandfoldAgainstTheWorldBoss) {
  struct Rules : BossBattleInfo {};
  auto& fight = root.AddChild("fight").Add<Rules>();
  scene.BattleInfo = &fight;
  // The same 5 points give 5 against the guild boss and 5 * 1000 = 5000 against the world boss.
  for (auto [content, added] : {std::pair(ECONTENT_TYPE::GUILD_BOSS, 5), {ECONTENT_TYPE::WORLD_BOSS, 5000}}) {
    scene.mode.content = content;
    // The cheat adds to the score, so each round begins at 0.
    fight.scoreDungeonData.score = 0;
    DebugTest::AddCheatScore(5);
    EXPECT_EQ(fight.scoreDungeonData.score, added);
  }
}

TEST(DeveloperTools, ComeAndGoWithAKeyAndTellWhatTheyDid) {
  World world{Content::Downloaded};
  DebugConsole::Install();
  auto* tools = Seen<DebugConsole>();
  ASSERT_TRUE(tools);
  Input::TapKey(KeyCode::F1);
  // A tapped key is noticed in a later frame and not in the call itself.
  Loop::Frames(2, 0.02);
  ASSERT_TRUE(tools->panel->Active());
  auto buttons = tools->panel->GetAllInChildren<DebugTest>();
  auto speed = std::ranges::find(buttons, TIME_SCALE_3, &DebugTest::debugType);
  ASSERT_NE(speed, buttons.end());
  (*speed)->node().Get<Button>()->Click();
  EXPECT_EQ(Clock::Scale(), 3);
  EXPECT_TRUE(Scene::FindFirst<DebugToast>());
  Loop::Frames(30, 0.05);
  EXPECT_FALSE(Scene::FindFirst<DebugToast>());
  // The tool's speed would otherwise stay, as the clock belongs to no single test object.
  Clock::SetScale(1);
  Input::TapKey(KeyCode::F1);
  Loop::Frames(2, 0.02);
  EXPECT_FALSE(tools->panel->Active());
}

TEST(DeveloperTools, ATestSceneSignsInAsAnybody) {
  World world{Content::Downloaded};
  Start([]() -> Task<> { co_await Scene::Load("TestStartScene"); }());
  // Finds a visible node by name below any root. The callback answers true while nothing is found
  // and false from the match on, which ends the walk. Hidden nodes are skipped, so a null result
  // can also mean that the node isn't shown yet, which the wait below makes use of.
  auto named = [](const char* name) {
    Node* found = nullptr;
    for (auto& root : Scene::Active().Roots())
      root->Walk(Hidden::Skip, [&](Node& node) { return !(node.name == name ? found = &node : found); });
    return found;
  };
  // The service and the lists of content have answered.
  ASSERT_TRUE(Happens([&] { return named("btnTestLoginUser"); }));
  named("download")->Find("confirmBtn")->Get<Button>()->Click();
  // An empty list means that the optional content has been fetched, after which the sign-in is
  // tried.
  EXPECT_TRUE(Happens([] { return ZKPatcher::GetDownloadList(Defines::AssetbundleLabel::OPTIONAL).empty(); }));
  named("testUserID")->Get<InputField>()->text = "somebody";
  named("btnTestLoginUser")->Get<Button>()->Click();
  EXPECT_TRUE(Happens([] { return bool(ZKUserInfo::my.accountInfo); }));
}

}  // namespace
