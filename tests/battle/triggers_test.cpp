// Units walk over a map, and its triggers notice them.
#include "arena.hpp"
#include "battle/map/fence.hpp"
#include "battle/map/followers.hpp"
#include "battle/map/mission.hpp"
#include "battle/map/places.hpp"
#include "battle/map/zones.hpp"
#include "battle/presentation/camera.hpp"
#include "core/sound_manager.hpp"
#include "engine/world/collider.hpp"
#include "scenes/story/portals.hpp"

namespace {

// A map with a party of two and one monster, parked far from the triggers. The leader is made
// before the follower and so comes first in us.listUnit; the tests rely on it being the one whom
// the zones follow.
struct Triggers : Arena {
  SoundManager sound;
  UnitLogic &leader = Body(us), &follower = Body(us), &monster = Body(them);

  // The manager is registered before Init. The scene is made current here, since the stage leaves
  // CurrentScene null.
  Triggers() {
    Managers::Set<SoundManager>(&sound);
    sound.Init();
    scenes.current = &scene;
  }
  ~Triggers() {
    // The sound node is found by name and taken down while the manager is still registered.
    // FindNode must find it, as the result is used unchecked.
    Scene::FindNode("@Sound")->DestroyNow();
    Managers::Set<SoundManager>(nullptr);
  }
  // The sphere is switched on by hand because a unit fresh from Unit has not been through a change
  // of state; without it the triggers would have nothing to notice.
  UnitLogic& Body(DungeonPlayerInfo& side) {
    auto& unit = Unit(side, Far);
    unit.place.sphere->SetEnabled(true);
    return unit;
  }
  template <class T>
  T& Put(float x) {
    // The box is centred on x and 2 wide, so a unit at 0 is inside a trigger put at 0, while one
    // at -9 or Far is outside. Init comes last, when place, collider and gameData are set.
    auto& place = root.AddChild("trigger");
    place.SetWorldPosition({x, 0, 0});
    place.Add<Collider>().size = Vec3{2, 4, 2};
    auto& trigger = place.Add<T>();
    trigger.gameData = &scene;
    trigger.Init();
    return trigger;
  }
  void Load() { scene.OnLoadingComplete.Fire(true); }
  // A jump rather than a walk: places in between are not touched. The frame lasts two fixed steps,
  // so that at least one of them runs and contacts are found.
  static void Walk(UnitLogic& unit, float x) {
    unit.place.SetUnitPosition({x, 0, 0});
    Loop::Frame(Clock::FixedDelta() * 2);
  }
  static constexpr Vec3 Far{-50, 0, 0};
};

TEST_F(Triggers, NoticeUnitsOnceAllIsLoadedAndUntilTheyAreDone) {
  auto &anybody = Put<MultiMonsterSpawnPoint>(0), &passed = Put<MultiMonsterSpawnPoint>(0);
  auto& once = Put<FieldMonsterTrigger>(0);
  passed.Done();
  Walk(monster, 0);
  EXPECT_FALSE(anybody.isJoin);
  Load();
  // The monster already stands at 0 from the walk before loading; it is noticed now although it
  // never left.
  Walk(monster, 0);
  EXPECT_TRUE(anybody.isJoin);
  EXPECT_TRUE(once.isJoin);
  EXPECT_FALSE(passed.isJoin);
  // Cleared by hand, so that a second notice would show. One trigger is told that it is done, the
  // other has fallen silent by itself after its first unit.
  anybody.isJoin = once.isJoin = false;
  anybody.Done();
  Walk(leader, 0);
  EXPECT_FALSE(anybody.isJoin);
  EXPECT_FALSE(once.isJoin);
}

TEST_F(Triggers, ZonesFollowTheLeaderInAndOut) {
  auto& save = Put<FieldSavePointTrigger>(0);
  auto& skills = Put<LeaderControlTrigger>(0);
  for (auto* setting : {&skills.enableControlActiveSkill2, &skills.enableControlUltimate, &skills.isAutoUseUltimate})
    *setting = true;
  std::vector<FieldSavePointTrigger::EEVENT> events;
  // OnEvent belongs to the class and the handler holds the vector by reference, so the
  // subscription has to end before the vector goes.
  auto heard = FieldSavePointTrigger::OnEvent.Subscribe([&](auto event) { events.push_back(event); });
  Load();
  Walk(follower, 0);
  Walk(monster, 0);
  // A follower or a monster can set isJoin, but the events wait for the leader.
  EXPECT_TRUE(events.empty());
  EXPECT_TRUE(save.isJoin);
  Walk(leader, 0);
  EXPECT_TRUE(leader.skills.active[0].isAutoUse);
  // Control over the second skill is taken without asking for its automatic use, which turns it
  // off. The first skill is named by no setting and stays automatic.
  EXPECT_FALSE(leader.skills.active[1].isAutoUse);
  EXPECT_TRUE(us.autoData.isAutoMoveAndUltimateSkill);
  // The other two still stand at 0; the leader's leaving alone ends the visit.
  Walk(leader, -9);
  EXPECT_FALSE(save.isJoin);
  heard.End();
  using enum FieldSavePointTrigger::EEVENT;
  EXPECT_EQ(events, (std::vector{ENTER, EXIT}));
}

TEST_F(Triggers, AZoneHasItsMusicAndItsView) {
  auto& rig = root.AddChild("rig").Add<CameraRig>();
  auto& camera = rig.node().Add<CameraExtension>();
  scene.CameraExntension = &camera;
  // Init is a task, and the frame after it lets it go on before the first values are set.
  camera.Run(camera.Init());
  Loop::Frame(0);
  // These are the values to which the camera must return after each visit.
  camera.ChangeData({.angle = 20, .distance = 8});
  auto map = New<AudioClip>(), cave = New<AudioClip>();
  sound.Play(map, Define::Sound::Bgm);
  auto& music = Put<BgmTrigger>(0);
  music.bgmAudioClip = cave;
  auto& view = Put<CameraTrigger>(0);
  view.angle = 40;
  view.cameraDistance = 12;
  Load();
  // Fifty frames of 0.1 make five seconds, enough for music and camera to settle.
  auto pass = [] { for (int i = 0; i < 50; ++i) Loop::Frame(0.1); };
  // The second visit shows that the first gave back the map's clip, the angle 20 and the distance
  // 8 unspoiled, and that the zone works again.
  for (int visit = 0; visit < 2; ++visit) {
    Walk(leader, 0);
    pass();
    EXPECT_EQ(sound.GetClip(), cave);
    EXPECT_FLOAT_EQ(rig.angle, 40);
    EXPECT_FLOAT_EQ(camera.targetCameraDistance, 12);
    Walk(leader, -9);
    pass();
    EXPECT_EQ(sound.GetClip(), map);
    EXPECT_FLOAT_EQ(rig.angle, 20);
    EXPECT_FLOAT_EQ(rig.distance, 8);
  }
  Walk(leader, 0);
  pass();
  music.node().SetActive(false);             // the map's part is hidden around the leader
  pass();
  // The leader has not moved: hiding the zone ends the visit just as walking out does.
  EXPECT_EQ(sound.GetClip(), map);
}

// Only marks that it was entered, without what MissionTrigger does on entry.
struct Area final : MissionTrigger { void Enter(UnitLogic&) override { isEnter = true; } };

TEST_F(Triggers, AMissionIsHiddenUntilItsTurn) {
  auto& mission = Put<Area>(0);
  Load();
  EXPECT_FALSE(mission.node().Active());
  Walk(leader, 0);
  mission.node().SetActive(true);
  // The leader stood there while the mission was hidden; once it is active, the next step notices
  // him.
  Walk(leader, 0);
  EXPECT_TRUE(mission.isEnter);
}

// Goals show themselves when the party comes; one may wait for another. The fence holds the party until all are
// reached.
TEST_F(Triggers, AMissionIsDoneGoalByGoal) {
  auto &mission = Put<MissionTrigger>(0);
  // At 20 and 30 the goals are out of reach of the walks to 0, so they show themselves because the
  // mission is entered and not because they are touched.
  auto &first = Put<FieldMonsterTrigger>(20), &second = Put<FieldMonsterTrigger>(30);
  auto& later = second.node().Add<ActivateAfterCollisionDone>();
  later.connecitonEvent.Set(&first);
  for (auto* goal : {&first, &second}) mission.missionInfo.listEventMission.Add(goal);
  mission.blockSize = Vec2{18, 9};
  // Load runs after the goals and the block size are set.
  mission.Run(mission.Load());
  later.Init();
  Load();
  mission.node().SetActive(true);            // its turn
  auto fences = [&] { return mission.node().GetAllInChildren<Fence>().size(); };
  Walk(monster, 0);
  EXPECT_FALSE(first.node().Active());
  Walk(leader, 0);
  EXPECT_TRUE(first.node().Active());
  EXPECT_FALSE(second.node().Active());
  EXPECT_EQ(fences(), 4u);
  first.Done();
  // The waiting goal appears in the frame after the first one is done.
  Loop::Frame(0);
  EXPECT_TRUE(second.node().Active());
  EXPECT_FALSE(mission.missionInfo.IsDone());
  // One goal of two is reached. After the second, missionInfo is done, but the fence stays the
  // mission's affair until its own Done.
  EXPECT_EQ(mission.missionInfo.GetInstantMissionProgres(), 1);
  second.Done();
  EXPECT_TRUE(mission.missionInfo.IsDone());
  mission.Done();
  EXPECT_EQ(fences(), 0u);
}

TEST_F(Triggers, APortalIsOfferedToThePartyAndTakesItAllAlong) {
  auto& portal = Put<PortalTrigger>(0);
  portal.exitPosition = Vec3{40, 0, 0};
  // Both members of the party get a graph before the portal is used.
  for (auto* unit : {&leader, &follower}) unit->nodeGraph = New<StateManagerGraph>();
  Load();
  Walk(monster, 0);
  Walk(leader, 0);
  EXPECT_EQ(monster.interactions.Count(), 0);
  ASSERT_EQ(leader.interactions.Count(), 1);
  Walk(leader, -9);
  EXPECT_EQ(leader.interactions.Count(), 0);
  Walk(leader, 0);
  // The leader alone uses the portal, and the follower is fetched from -50. The margin of 5 leaves
  // room to stand side by side.
  portal.Interaction(leader);
  for (auto* unit : {&leader, &follower}) EXPECT_NEAR(unit->Position().x, 40, 5);
  EXPECT_TRUE(portal.IsDone());
}

TEST_F(Triggers, AfterAFightWhoStandsThereCanStillBeSpokenTo) {
  auto& portal = Put<PortalTrigger>(0);
  for (auto* unit : {&leader, &follower, &monster}) unit->nodeGraph = New<StateManagerGraph>();
  Load();
  Walk(leader, 0);
  ASSERT_EQ(leader.interactions.Count(), 1);
  // The leader does not step in anew, so the offer must survive the end of the battle or be made
  // again by it.
  rules.SetBattle(false, true);
  EXPECT_TRUE(leader.interactions.Has(portal));
}

}  // namespace
