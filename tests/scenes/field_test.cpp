// A map that the player explores, with the frame that all battle scenes have.
#include <nlohmann/json.hpp>

#include "../world.hpp"
#include "battle/map/mission.hpp"
#include "battle/map/start_position.hpp"
#include "battle/mode_faces.hpp"
#include "battle/pool_manager.hpp"
#include "battle/rules.hpp"
#include "engine/draw/screen.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/widgets.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/battle/battle_scene.hpp"
#include "scenes/battle/spawning.hpp"
#include "state/party/parties.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_stack.hpp"

namespace {

// Plays a small map of its own on the frame shared by the battle scenes and checks walking,
// cutscenes, party changes, menus and the end. Meadow loads the stage, adds one goal and rules
// with a fixed time, and notes each outcome instead of leaving. FieldMap signs in as a guest,
// clears away the training field, puts up a canvas with a joystick and waits until Meadow is in
// BATTLE. The tests then press keys, set the goal or change the party, and let frames pass.
struct Goal final : MissionTrigger { void Enter(UnitLogic&) override { isEnter = true; } };
// A clip that does nothing and has nothing to read, so a cutscene made of it only takes time.
struct Fireworks final : ClipBehaviour { template <class V> void Fields(V&) {} };
// Registered under the name that the JSON gives as "kind", and at namespace scope, so it is known
// before any test reads a timeline.
const RegisteredClip<Fireworks> fireworks("Fireworks");

// The time left is a plain number that doesn't run down. A test sets it to 0 when it wants the
// party to be late.
struct Rules final : DungeonBattleInfo, IWaveTime {
  int left = 60;
  int GetRemainWaveTime() const override { return left; }
};

// Asks the base for an explored story map that ends with its missions and fails when the party is
// dead or late. The using lines open members of the base to the tests.
struct Meadow final : BattleSceneBase {
  Meadow()
      : BattleSceneBase({.content = ECONTENT_TYPE::STORY,
                         .scene = Define::Scene::GameScene,
                         .explored = true,
                         .chapter = true,
                         .savesMissions = true,
                         .leave = 21165,
                         .pauses = BattleMode::StopPopup | BattleMode::PartyLock,
                         .endsWithMissions = true,
                         .failsWhenDead = true,
                         .failsWhenLate = true,
                         .party = PartyRefresh::WhenChanged}) {}
  using BattleSceneBase::localPlayer, BattleSceneBase::mapSettingData, BattleSceneBase::forceChange,
      BattleSceneBase::partyInfo;
  // Each call of End adds a word with a space, so an end told twice would read "won won ".
  std::string ends;                        // "won" or "lost", each time it is told
  Handle<Goal> goal;

  // Read only when Loading runs, which is why a test can still change it right after adding the
  // scene.
  std::string stage = "trial";
  Task<> End(bool won) override { ends += won ? "won " : "lost "; co_return; }

  void Start() override { Run(Enter(Loading())); }
  // The steps build on each other: the map comes first, as the start position is looked up on it,
  // and the goal stands before LoadTriggers. The party joins the rules last, and CompleteLoading
  // follows once all has settled.
  Task<> Loading() {
    partyInfo = ZKUserInfo::GetPartyInfo(Defines::PartyType::AFKTraning);
    co_await LoadMap(stage);
    co_await LoadCamera();
    co_await LoadShared();
    auto& place = node().scene()->AddRoot("Goal");
    place.position = {15, 0, -4};
    place.Add<Collider>().size = {1, 2, 1};
    goal = &place.Add<Goal>();
    goal->eventID = 1;
    goal->useSaveTrigger = false;
    MakeRules<Rules>("DungeonBattleInfo").Init();
    co_await LoadUnitParts();
    co_await LoadTriggers();
    // Used without a check, so each stage played here has to have a start position.
    auto* start = Scene::FindFirst<StartPositionTrigger>();
    localPlayer =
        co_await GameScene::BuildPlayerSide(this, partyInfo, start->node().WorldPosition(), start->isLookAtLeft);
    JoinSides({localPlayer});
    co_await Settle();
    CompleteLoading();
  }
};

struct FieldMap : testing::Test {
  World world;
  Handle<Meadow> scene;
  Handle<Joystick> stick;

  // The new scene is made active before the old one is unloaded, so there is an active one at all
  // times. The pool is emptied after a frame has passed, when the old scene is gone.
  void Leave() {                           // the training field, for a map of its own
    auto& old = Scene::Active();
    Scene::SetActive(Scene::Create("Field"));
    Scene::Unload(old);
    Loop::Frame(0.05);
    Managers::Pool().Clear();
  }
  void SetUp() override {
    world.application->Boot();
    Start(EnterAsGuest());
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
    Managers::Popup().ClearPopupBox();
    Leave();
    auto& screen = Scene::Active().AddRoot("Screen");
    screen.Add<Canvas>();
    auto& area = screen.AddChild("Stick");
    area.Add<Image>().rect().SetSize({200, 200});
    stick = &area.Add<Joystick>();
    scene = &Scene::Active().AddRoot("Scene").Add<Meadow>();
    ASSERT_TRUE(Happens([&] { return scene->DungeonState().GetDungeonState() == EDUNGEON_STATE::BATTLE; }));
  }
  Vec3 Leader() { return scene->localPlayer->GetLeader()->Position(); }
  // Gives the way as a vector, so the sign tells the direction. Half a second is 0.5 / 0.05 = 10
  // frames, and the two frames beforehand are not counted.
  Vec3 WalkedIn(double seconds) {          // how far the leader comes
    Loop::Frames(2, 0.05);                 // what was pressed is felt
    auto from = Leader();
    Loop::Frames(int(seconds / 0.05), 0.05);
    return Leader() - from;
  }
  Node& Arrow() { return *scene->Agent->node().Child("Arrow"); }
};

}  // namespace

TEST_F(FieldMap, AStageStandsOnItsSharedMap) {
  // The stage is called "trial", but the active scene is the map it shares with others.
  EXPECT_EQ(Scene::Active().name, "meadow");
  EXPECT_EQ(scene->node().scene(), &Scene::Active());
  // Hidden ones are counted too, so the shared map's own start position and camera have to be gone
  // and not just switched off.
  EXPECT_EQ(Scene::FindAll<StartPositionTrigger>(Hidden::Include).size(), 1u);  // the stage's own
  EXPECT_EQ(Scene::FindAll<Camera>(Hidden::Include).size(), 1u);                // the battle's
  EXPECT_LT(Leader().Length(), 2);
}

TEST_F(FieldMap, KeysAndTheJoystickLeadTheParty) {
  Loop::Frames(4, 0.05);
  Input::PressKey(KeyCode::D);
  auto right = WalkedIn(1);
  EXPECT_GT(right.x, 1);
  EXPECT_NEAR(right.z, 0, 0.01);
  Input::PressKey(KeyCode::W);
  auto across = WalkedIn(1);
  // Both keys together lead along the diagonal but no faster than one alone: the way has the same
  // length as before and not 1.41 times as much.
  EXPECT_NEAR(across.x, across.z, 0.01);
  EXPECT_NEAR(across.Length(), right.Length(), 0.3);
  Input::ReleaseKey(KeyCode::D);
  Input::PressKey(KeyCode::S);             // against W
  EXPECT_NEAR(WalkedIn(1).Length(), 0, 0.01);
  Input::ReleaseKey(KeyCode::S);
  Input::ReleaseKey(KeyCode::W);

  // Pressed in the middle of the 1280 by 720 screen and dragged 340 to the left, which makes the
  // leader walk left.
  Input::PressPointer({640, 360});
  Input::MovePointer({300, 360});
  EXPECT_LT(WalkedIn(1).x, -1);
  Input::PressKey(KeyCode::D);             // goes first
  EXPECT_GT(WalkedIn(0.5).x, 0.5);
  Input::ReleaseKey(KeyCode::D);

  auto& agent = dynamic_cast<ControlAdventureAgent&>(*scene->Agent);
  agent.SetBattleZone(&scene->goal->node());  // a fight takes the stick out of the hand
  EXPECT_NEAR(WalkedIn(0.5).x, 0, 0.01);
  EXPECT_FALSE(stick->node().Active());
  // Two seconds for the camera to travel to the goal at x = 15, while the leader himself stays
  // where he is.
  Loop::Frames(40, 0.05);
  EXPECT_NEAR(agent.node().WorldPosition().x, 15, 0.2);  // and the camera to its place
  agent.SetBattleZone(nullptr);
  EXPECT_TRUE(stick->node().Active());
}

TEST_F(FieldMap, TheLeaderWalksRoundAWallToTheGoalByHimself) {
  scene->localPlayer->autoData.isAutoMoveAndUltimateSkill = true;
  ASSERT_TRUE(Happens([&] { return Arrow().Active(); }));
  // The goal lies at z = -4, so an arrow straight at it would have a negative z. A positive one
  // shows that it follows the path.
  EXPECT_GT((Arrow().WorldRotation() * Vec3{1, 0, 0}).z, 0.1);  // the way past the wall, not the goal behind it
  float farthest = -9;
  EXPECT_TRUE(Happens([&] {
    farthest = std::max(farthest, Leader().z);
    return scene->goal->isEnter;
  }));
  // Shows that he really went round on the far side of the wall and didn't pass through it.
  EXPECT_GT(farthest, 1.5);
}

TEST_F(FieldMap, TheLastCutsceneComesBeforeTheEnd) {
  auto& settings = *scene->mapSettingData;
  settings.endSequenece =
      Timeline::Read(ReadJson(R"({"tracks": [{"clips": [{"start": 0, "length": 1, "kind": "Fireworks"}]}]})"), "end");
  auto state = [&] { return scene->DungeonState().GetDungeonState(); };
  // Setting the flag counts as having reached the goal, without the walk.
  scene->goal->isEnter = true;
  ASSERT_TRUE(Happens([&] { return state() == EDUNGEON_STATE::EVENT; }));
  EXPECT_FALSE(scene->BattleInfo->node().Active());
  EXPECT_EQ(scene->ends, "");
  ASSERT_TRUE(Happens([&] { return !scene->ends.empty(); }));
  // Half a second more, in which a second report of the same end would show.
  Loop::Frames(10, 0.05);
  EXPECT_EQ(scene->ends, "won ");
}

TEST_F(FieldMap, AMissingMapLeadsBackToTheTrainingField) {
  // Drops the field that SetUp has built, so the fixture's scene handle must not be used after
  // this.
  Leave();
  auto& other = Scene::Active().AddRoot("Scene").Add<Meadow>();
  other.stage = "stage9-9";
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupConfirm); }));
}

TEST_F(FieldMap, AnOpponentsPartyComesAsHePublishedIt) {
  auto& enemies = GameScene::BuildMonsterSide(scene.get(), {20, 0, 0});
  auto opponent = New<UserFullData>();
  // The unknown member is left out without spoiling the rest, so one unit comes back for two
  // entries.
  for (int unitID : {scene->partyInfo->CharacterType1, 987654}) {  // nobody knows the second
    auto member = New<PartyUnitData>();
    member->UnitID = unitID;
    member->partyIndex = 3;
    member->revolution = 1;
    opponent->partyUnitInfo.push_back(member);
  }
  // The optional tells "not finished yet" from an empty list. It is shared with the coroutine,
  // which runs on in the scene and may outlive this function.
  auto units = std::make_shared<std::optional<UnitList>>();
  scene->Run([](SideRef side, Ref<UserFullData> player, auto found) -> Task<> {
    *found = co_await GameScene::ChangeEnemyParty(side, true, player);
  }(&enemies, opponent, units));
  ASSERT_TRUE(Happens([&] { return units->has_value(); }));
  ASSERT_EQ((*units)->size(), 1u);
  auto& unit = *(*units)->front();
  // The published place and revolution count from 1 and the unit's from 0, so 3 becomes 2 and 1
  // becomes 0.
  EXPECT_EQ(unit.formationPosition, 2);
  EXPECT_EQ(unit.unitBaseData.revolution, 0);
  EXPECT_FALSE(unit.node().Active());
}

TEST_F(FieldMap, NobodyWalksWhileThePlayerTypesOrUsesTheMenu) {
  auto& menu = Managers::Get<PopupStack>().systemMenuVisible;
  auto& field = scene->node().AddChild("field").Add<InputField>();
  Input::PressKey(KeyCode::D);
  menu.Force(true);
  EXPECT_EQ(WalkedIn(0.5).x, 0);
  menu.Force(false);
  field.Focus();
  EXPECT_EQ(WalkedIn(0.5).x, 0);
  // D has been held all the time, so the walk goes on without a new press as soon as nothing holds
  // it back.
  field.Unfocus();
  EXPECT_GT(WalkedIn(0.5).x, 0.5);
  Input::ReleaseKey(KeyCode::D);
}

TEST_F(FieldMap, NoticesDontHoldTheParty) {
  auto& side = *scene->localPlayer;
  // Each skill without a target brings one notice, and both are still open when the walk begins.
  for (int i = 0; i < 2; ++i) side.UseActiveSkill(*side.GetLeader());  // there is nobody to hit
  ASSERT_TRUE(Happens([] { return Managers::Get<PopupStack>().GetCountActivePopupbox() == 2; }));
  Input::PressKey(KeyCode::D);
  EXPECT_GT(WalkedIn(0.5).x, 0.5);
  Input::ReleaseKey(KeyCode::D);
}

TEST_F(FieldMap, APartyChangesInPlace) {
  auto& side = *scene->localPlayer;
  auto leader = side.GetLeader();
  // A copy, so that the party in use stays unchanged until RefreshParty can compare the two.
  auto party = New<Party>(*scene->partyInfo);
  party->PartyID = {};                     // the scene's own, as no saved one is
  std::swap(party->CharacterType2, party->CharacterType3);
  party->CharacterType4 = 0;
  auto units = side.listUnit;
  Input::PressKey(KeyCode::D);
  // Leads the party away from its start, or a change that put it back there would look like one in
  // place.
  WalkedIn(1);
  Input::ReleaseKey(KeyCode::D);
  auto at = Leader();
  scene->partyInfo = party;
  scene->RefreshParty();
  // The change may already be done when RefreshParty returns, so either state is right.
  EXPECT_TRUE(scene->IsChangingParty() || side.listUnit.size() == units.size() - 1);
  ASSERT_TRUE(Happens([&] { return !scene->IsChangingParty(); }));
  EXPECT_EQ(side.listUnit.size(), units.size() - 1);
  EXPECT_EQ(side.GetLeader(), leader);     // who stays is the same unit,
  EXPECT_LT((Leader() - at).Length(), 0.5);  // where it stood
  // The third place counts as 2. The unit there stood in the second before the swap.
  EXPECT_EQ(side.GetUnitFromID(party->CharacterType3)->formationPosition, 2);

  scene->Run(GameScene::ChangePartyInPlace(scene->localPlayer, nullptr, true));  // fails
  // A change that fails has to release the lock as well, or the party would stand still for good.
  EXPECT_FALSE(side.isLockFrame);          // and the party goes on as it was
  EXPECT_EQ(side.listUnit.size(), units.size() - 1);
}

TEST_F(FieldMap, APetFliesBesideTheLeader) {
  auto party = New<Party>(*scene->partyInfo);
  party->PartyID = {};                     // the scene's own, as no saved one is
  party->PetID = 1;
  scene->partyInfo = party;
  scene->forceChange = true;
  scene->RefreshParty();
  auto& side = *scene->localPlayer;
  // The pet is made over several frames, so both its being there and its petInit are waited for.
  ASSERT_TRUE(Happens([&] { return side.ingamePet && side.ingamePet->petInit(); }));
  auto* figure = side.ingamePet->node().GetInChildren<Figure>();
  EXPECT_EQ(figure->Playing(), "win");     // it greets first
  Input::PressKey(KeyCode::D);
  Loop::Frames(60, 0.05);
  Input::ReleaseKey(KeyCode::D);
  EXPECT_EQ(figure->Playing(), "idle");
  EXPECT_FALSE(figure->left);
  Loop::Frames(60, 0.05);
  auto beside = side.ingamePet->node().WorldPosition() - Leader();
  // After three seconds without walking it has caught up: one behind a leader who looks right, and
  // two above him.
  EXPECT_LT((beside - Vec3{-1, 2, 0}).Length(), 0.6);
  // A boost without an end in practice, so the animation can't fall back before it is looked at.
  side.ingamePet->SetBoost(DateTime::Max());
  Loop::Frames(2, 0.05);
  EXPECT_EQ(figure->Playing(), "boost");
}

TEST_F(FieldMap, TheBackKeyClosesWhatIsOpenAndLeavesTheWayOutToItsButton) {
  scene->SetMenuVisible(true);
  scene->ChatVisibleObservable().Set(true);
  EXPECT_TRUE(BackKey::Press());
  EXPECT_FALSE(scene->ChatVisibleObservable().Get());
  EXPECT_TRUE(scene->MenuVisibleObservable().Get());
  EXPECT_TRUE(BackKey::Press());
  EXPECT_FALSE(scene->MenuVisibleObservable().Get());
  // With chat and menu closed, one per press, the key is not taken any more; it doesn't lead out
  // of the map.
  EXPECT_FALSE(BackKey::Press());
}

TEST_F(FieldMap, ADefeatIsToldOnce) {
  scene->localPlayer->SetDie();
  ASSERT_TRUE(Happens([&] { return !scene->ends.empty(); }));
  Loop::Frames(10, 0.05);
  EXPECT_EQ(scene->ends, "lost ");
}

TEST_F(FieldMap, WhoComesTooLateHasLost) {
  // The time is up in the same moment as the goal is reached, and being late counts for more.
  dynamic_cast<Rules&>(*scene->BattleInfo).left = 0;
  scene->goal->isEnter = true;
  ASSERT_TRUE(Happens([&] { return !scene->ends.empty(); }));
  EXPECT_EQ(scene->ends, "lost ");
}

TEST(MapSettings, NarrowScreensAreSeenFromFartherAway) {
  Node map("map");
  auto& settings = map.Add<MapSettingData>();
  for (auto [screen, farther] :
       {std::pair{Vec2{1280, 720}, 1.f}, {{1700, 1000}, 1.f}, {{1024, 768}, 1.7f - 4.f / 3 + 1}, {{500, 1000}, 2.2f}}) {
    Screen::SetSize(screen);
    EXPECT_FLOAT_EQ(settings.GetCameraDistance(), 7.9f * farther);
    EXPECT_FLOAT_EQ(settings.GetBattleCameraDistance(), 10 * farther);
  }
  // The size outlasts the test, and others count on this one when they press in the middle of the
  // screen.
  Screen::SetSize({1280, 720});
}
