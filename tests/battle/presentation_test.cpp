/*
 * Checks what is seen of a fight: figures and their animations, thrown effects, blur, damage
 * numbers, the camera and the background. The fixtures put bare nodes under the arena's root, and
 * time passes either by direct FrameMove calls or by frames of the loop, so spans are counted in
 * steps. The camera tests share one rig and two units of the same side, the first of which leads
 * it. Several tests take the same object through repeated rounds, to show that one use leaves
 * nothing behind for the next.
 */
#include <nlohmann/json.hpp>

#include "../ui/bare.hpp"
#include "arena.hpp"
#include "battle/effects/hit_area.hpp"
#include "battle/hud/floating_texts.hpp"
#include "battle/pool_manager.hpp"
#include "battle/presentation/background.hpp"
#include "battle/presentation/camera.hpp"
#include "battle/presentation/effect_behaviours.hpp"
#include "battle/presentation/unit_render.hpp"
#include "battle/presentation/zoom_blur.hpp"
#include "engine/draw/painter.hpp"

struct Presentation : Arena {
  // Gives a unit a figure on a child node and a renderer on its own node. The renderer is stored
  // in looks, from where Show drives it without the loop.
  UnitLogic& Drawn(DungeonPlayerInfo& side) {
    auto& unit = Unit(side);
    unit.node().AddChild("figure").Add<Figure>();
    unit.looks.unitRenderer = &unit.node().Add<UnitRenderSpine>();
    return unit;
  }
  static void Show(UnitLogic& unit, int steps) {
    for (int i = 0; i < steps; ++i) unit.looks.unitRenderer->FrameMove(0.05f);
  }
};

TEST_F(Presentation, UnitRunsWhileItMovesAndStandsAgain) {
  auto& unit = Drawn(us);
  auto& figure = *unit.looks.unitRenderer->GetSpine();
  Show(unit, 1);
  for (int i = 0; i < 10; ++i) {
    // Each step goes 0.1 further towards negative x, which is why the unit must face left.
    unit.place.SetUnitPosition({-0.1f * float(i), 0, 0});
    Show(unit, 1);
  }
  EXPECT_EQ(figure.Playing(), "run");
  EXPECT_TRUE(unit.looks.IsLeft());
  // Five steps without a change of place, 0.25 s, are enough to bring it back to rest.
  Show(unit, 5);
  EXPECT_EQ(figure.Playing(), "idle");
}

// A graph waits for the end: it must come also when there is nothing to see.
TEST_F(Presentation, EveryAnimationEnds) {
  auto& unit = Drawn(us);
  int ends = 0;
  auto count = [&] { ++ends; };
  // The unknown name has nothing to play and the first run is displaced by the second, so these
  // two end at the next step. The last run ends only after it has played.
  for (auto* name : {"no such animation", "run", "run"}) unit.looks.SetAnimation(name, true, 1, count);
  // No callback may come from inside SetAnimation, so the count is still 0 here.
  EXPECT_EQ(ends, 0);
  Show(unit, 1);
  EXPECT_EQ(ends, 2);
  Show(unit, 100);
  EXPECT_EQ(ends, 3);
}

TEST_F(Presentation, WhatABossThrowsIsSeenEveryTime) {
  auto& effect = root.AddChild("stone");
  auto& flight = effect.Add<ParticleBossBoneAttatchMoveTransition>();
  auto& picture = effect.AddChild("picture");
  auto& area = root.AddChild("area").Add<ProjectileLogic>();
  for (int round = 0; round < 3; ++round) {
    // The picture shows while the current delay is below delayTime, here 0 of 1, and hides once it
    // reaches 1. Each new round must bring back what the last one hid.
    area.delayTime = 1;
    area.currentDelayTime = 0;
    flight.Init(area);
    Loop::Frame(0.02);
    EXPECT_TRUE(picture.Active()) << round;
    area.currentDelayTime = 1;
    Loop::Frame(0.02);
    EXPECT_FALSE(picture.Active());
  }
}

TEST_F(Presentation, ABlurLastsAsLongAsSomebodyHoldsIt) {
  auto& blur = root.AddChild("camera").Add<ZelvPostProcessingZoomBlurController>();
  Painter painter;
  // Draws one box and then the blur, and counts the batches beyond that of the box itself, so 0
  // means that the blur drew nothing.
  auto copies = [&] {
    painter.Begin({});
    painter.Box({600, 300, 10, 10}, {1, 1, 1, 1});
    blur.Draw(painter);
    return painter.Batches().size() - 1;
  };
  Loop::Frame(0.02);
  EXPECT_EQ(copies(), 0u);                   // at rest
  blur.SetData(10, 3, {});
  EXPECT_EQ(copies(), 2u);
  EXPECT_LT(painter.Vertices().back().x, painter.Vertices()[3].x);  // outwards: it stands left of the middle
  // 0.12 s without another SetData end the blur, so whoever wants it longer has to keep calling.
  Loop::Frames(6, 0.02);
  EXPECT_EQ(copies(), 0u);
}

struct Number final : IDamageParticle { void Init(EDAMAGE_TYPE, std::int64_t, bool, bool) override {} };

TEST_F(Presentation, PoolHandsOutTheOldestAndGoesWithItsOriginal) {
  PoolManager all;
  EXPECT_FALSE(all.PopDamageParticle());
  auto& original = root.AddChild("number").Add<Number>();
  all.CreateDamageParticle(original.node());
  auto* first = all.PopDamageParticle();
  ASSERT_TRUE(first);
  EXPECT_TRUE(first->node().Active());
  all.PushDamageParticle(*first);
  // The second push must change nothing. If it queued the number twice, it would come out twice in
  // a row below.
  all.PushDamageParticle(*first);
  EXPECT_FALSE(first->node().Active());
  // The returned number went to the back, so the 99 others come first and it is the hundredth.
  for (int i = 0; i < 99; ++i) EXPECT_NE(all.PopDamageParticle(), first);
  EXPECT_EQ(all.PopDamageParticle(), first);
  EXPECT_NE(all.PopDamageParticle(), first);  // beyond those made in advance
  // The copies do not outlive their original: after this the pool gives null instead of a number.
  original.node().DestroyNow();
  EXPECT_FALSE(all.PopDamageParticle());
}

TEST_F(Presentation, NumbersShowTheirSizeAndGoBack) {
  PoolManager all;
  Managers::Set<PoolManager>(&all);
  auto& original = root.AddChild("number").Add<DamageParticle>();
  original.damageText.Set(&original.node().AddChild("text").Add<Label>());
  original.missText.Set(&original.node().AddChild("miss").Add<Label>());
  all.CreateDamageParticle(original.node());
  auto& number = static_cast<DamageParticle&>(*all.PopDamageParticle());
  // The middle round is an evaded hit, so the third shows that the damage text comes back after it
  // was switched off.
  for (bool avoided : {false, true, false}) {  // the same one again and again
    number.node().SetActive(true);
    // The damage goes in as -250 but is shown without its sign.
    number.Init(EDAMAGE_TYPE::PHYSICAL, -250, false, avoided);
    EXPECT_EQ(number.damageText->text, "250");
    EXPECT_EQ(number.damageText->node().ActiveSelf(), !avoided);
    // Checked right after Init: the label in use must start opaque, whatever the round before did
    // to it.
    EXPECT_EQ((avoided ? number.missText : number.damageText)->color->a, 1);
    // 50 frames make 1 s, by which time the number has to have switched itself off.
    for (int i = 0; i < 50; ++i) Loop::Frame(0.02);
    EXPECT_FALSE(number.node().ActiveSelf());
    number.node().SetParent(&root);
  }
  // Cleared before the local pool goes out of scope, or later tests would find a dangling pointer.
  Managers::Set<PoolManager>(nullptr);
}

// The camera ----------------------------------------------------------------------------------------

struct Camerawork : Presentation {
  // The order of the members matters: the camera is added to the node of the rig, and the unit
  // made first becomes the leader.
  CameraRig& rig = root.AddChild("rig").Add<CameraRig>();
  CameraExtension& camera = rig.node().Add<CameraExtension>();
  UnitLogic &leader = Unit(us), &other = Unit(us);

  Camerawork() {
    scene.CameraExntension = &camera;
    scenes.current = &scene;
    // Init is handed to Run, so one frame passes before a test touches the camera.
    camera.Run(camera.Init());
    Loop::Frame(0.02);
  }
};

TEST_F(Camerawork, BelongsToWhoHoldsIt) {
  ASSERT_TRUE(leader.IsLeader());
  // A call without a unit moves the camera while the leader holds it. Further down the same call
  // is ignored, because another unit has control.
  camera.MoveAngle(nullptr, 0, 30);
  EXPECT_EQ(rig.angle, 30);
  EXPECT_TRUE(camera.IsPlay(&leader));
  EXPECT_FALSE(camera.IsPlay(&other));
  camera.SetControlUnit(&other);
  EXPECT_FALSE(camera.IsPlay(&leader));
  camera.MoveAngle(nullptr, 0, 40);
  EXPECT_EQ(rig.angle, 30);
  camera.MoveAngle(&other, 0, 40);
  EXPECT_EQ(rig.angle, 40);
  // When the holder dies, the next FrameMove gives control back to the leader.
  other.hp = 0;
  camera.FrameMove(0.02f);
  EXPECT_TRUE(camera.IsPlay(&leader));
}

TEST_F(Camerawork, ComesBackFromASkillThatIsBrokenOff) {
  float usual = rig.distance;
  // Two ways for a skill to stop early: the unit drops out of its skill state, or its node is
  // switched off.
  auto isStunned = [&] { other.state = EUNIT_STATE::IDLE; };
  auto leavesTheParty = [&] { other.node().SetActive(false); };
  // Wrapped in std::function because each lambda has a type of its own and the list needs a single
  // one.
  for (auto& end : {std::function<void()>(isStunned), std::function<void()>(leavesTheParty)}) {
    other.state = EUNIT_STATE::ULTIMATE_SKILL;
    camera.SetControlUnit(&other);
    camera.MoveDistance(&other, 0, usual / 2);
    camera.FrameMove(0.02f);
    EXPECT_FALSE(camera.IsPlay(&leader));
    end();
    camera.FrameMove(0.02f);
    EXPECT_TRUE(camera.IsPlay(&leader));
    // 110 frames, or 2.2 s, let the distance return from half to exactly its usual value.
    Loop::Frames(110, 0.02);
    EXPECT_EQ(rig.distance, usual);
  }
}

TEST_F(Camerawork, ASkillLeadsItAwayAndBack) {
  leader.place.SetUnitPosition({});
  other.place.SetUnitPosition({4, 0, 0});
  rig.follow.Set(&leader.node());
  // The entry leads to the move and the move to the reset, by their outputs. The node "ally" is on
  // no such path: the move names it as its target and gets the other unit through it.
  auto graph = StateGraph::Read(ReadJson(R"({"nodes": [{"type": "EntryNode", "output": "there"},
    {"name": "there", "type": "CameraMoveTargetNode", "target": "ally", "offSet": [0, 1, 0], "EndTime": 0.5, "output": "back"},
    {"name": "back", "type": "CameraResetPosNode", "EndTime": 0.5},
    {"name": "ally", "type": "GetPartyUnitLogicNode", "unitID": )" +
                                         std::to_string(other.UnitID()) + "}]}"),
                                "test")
                   ->Copy();
  graph->Init(leader, EUNIT_STATE::ACTIVE_SKILL);
  graph->ReStart();
  // A step of no length sets the graph going, so that the steps below are counted from the start
  // of the move.
  graph->FrameMove(0);
  auto after = [&](int steps) {
    for (int i = 0; i < steps; ++i) graph->FrameMove(0.125f);
    return camera.GetPosition();
  };
  // Every call moves the graph on, so these reads follow one another. The way from 0 to 4 takes
  // 0.5 s: two steps of 0.125 s give 2, and two more the full height of the offset. After the
  // turn, two steps lead back to 2 and the last three to 0.
  EXPECT_NEAR(after(2).x, 2, 0.01f);
  EXPECT_NEAR(after(2).y, 1 + leader.Position().y, 0.01f);
  EXPECT_NEAR(after(1).x, 4, 0.01f);         // it is there, and turns back
  EXPECT_NEAR(after(2).x, 2, 0.01f);
  EXPECT_NEAR(after(3).x, 0, 0.01f);
  EXPECT_TRUE(graph->IsEmptyUpdateNode());
}

TEST_F(Camerawork, NewestShakeEndsIt) {
  camera.ExecuteCameraShake(nullptr, 0.2f);
  EXPECT_FLOAT_EQ(rig.noiseAmplitude, 0.6f);
  // 0.1 s pass before the second shake, which then lasts until 0.4 s. At 0.3 s the first would
  // long be over, yet the camera still shakes; at 0.5 s it is still.
  for (int i = 0; i < 5; ++i) Loop::Frame(0.02);
  camera.ExecuteCameraShake(nullptr, 0.3f);
  for (int i = 0; i < 10; ++i) Loop::Frame(0.02);
  EXPECT_GT(rig.noiseFrequency, 0);
  for (int i = 0; i < 10; ++i) Loop::Frame(0.02);
  EXPECT_EQ(rig.noiseFrequency, 0);
}

TEST_F(Presentation, TheUpperControlsTakeThePlaceOfHiddenOnes) {
  auto& blocks = Bare<Component>("IngameControlUnitInfoUI").node();
  auto &lower = *blocks.Find("underControllerObj"), &upper = *blocks.Find("centerControllerObj");
  // Taken before anything is hidden, as both checks measure from this height. The upper block must
  // return to it exactly, without drifting.
  float above = upper.position.y;
  lower.SetActive(false);
  Loop::Frames(1);
  EXPECT_EQ(upper.position.y, above - lower.Get<RectTransform>()->Height());
  lower.SetActive(true);
  Loop::Frames(1);
  EXPECT_EQ(upper.position.y, above);
}

TEST_F(Presentation, ADarkenedBackgroundStandsStill) {
  auto& picture = root.AddChild("background");
  picture.Add<Image>();
  auto& sparks = picture.AddChild("sparks").Add<Particles>();
  auto& background = picture.Add<PlaySkillDarkBackground>();
  background.particleList.Add(&sparks);
  // Dark pauses the particles in the list and sets skillColor; the second round must undo both.
  for (bool dark : {true, false}) {
    background.StopBackground(dark);
    EXPECT_EQ(sparks.paused, dark);
    EXPECT_EQ(picture.Get<Image>()->color.value, (dark ? background.skillColor : background.nomalColor).value);
  }
}
