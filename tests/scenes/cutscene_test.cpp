// Cutscenes in the training field: what each kind of clip does, and a whole one from start to end.
#include <nlohmann/json.hpp>

#include "battle/presentation/camera.hpp"
#include "core/resource_manager.hpp"
#include "core/sound_manager.hpp"
#include "engine/draw/screen.hpp"
#include "engine/prefs.hpp"
#include "scenes/scenario/screen.hpp"
#include "training_field.hpp"

namespace {

// Plays cutscenes in a running battle and compares what is seen, heard and stopped with what is
// wanted. EnterBattle comes first in each test, because the state has to be BATTLE before a
// cutscene can take over. Single clips go straight to the TimelinePlayer and are checked through
// Sight, which turns units, effects, camera and overlays into one line of text that is empty when
// no cutscene shows. Whole ones go through the ScenarioDirector, which also changes the dungeon
// state, the clock and the battle display and has to give all three back.
struct Cutscenes : InTraining {
  ScenarioDirector& Director() { return *scene->node().Get<ScenarioDirector>(); }
  ScenarioUI& Ui() { return *Director().Screen(); }
  EDUNGEON_STATE State() { return scene->OnStateObservable().Get(); }
  // Clears popups with each poll and not once beforehand, since another may open at any moment
  // until the fight begins.
  void EnterBattle() {
    Enter();
    ASSERT_TRUE(Happens([&] {
      Managers::Popup().ClearPopupBox();   // the day's popups stop the fight
      return State() == EDUNGEON_STATE::BATTLE;
    }));
  }
  // Returns an empty Ref if the loading doesn't finish in time, so a caller that needs the
  // timeline has to check it. The lambda captures nothing and gets the local as a parameter: a
  // coroutine keeps its parameters in its frame, but not the captures of a temporary lambda.
  Ref<Timeline> Welcome() {
    Ref<Timeline> timeline;
    Start([](Ref<Timeline>& into) -> Task<> {
      into = co_await Managers::Resource().LoadAsync<Timeline>("scenario/training", "welcome.asset");
    }(timeline));
    Happens([&] { return bool(timeline); });
    return timeline;
  }

  // What there is to see that isn't there without a cutscene
  std::string Sight() {
    // The parts are always added in the same order: units, effects, camera, overlays. An expected
    // text has to keep that order, as in "from 1.5, bars -40".
    std::string seen;
    auto add = [&](std::string what) { seen += (seen.empty() ? "" : ", ") + what; };
    // Three significant digits hide the rounding of floats: 4.9996 is written as 5.
    auto place = [](Vec3 at) { return fmt::format("{:.3g} {:.3g} {:.3g}", at.x, at.y, at.z); };
    // Only the uids 0 to 9 are asked for, so a test unit with a higher one would go unnoticed.
    for (int uid = 0; uid < 10; ++uid)
      if (auto* unit = Director().GetScenarioUnit(uid)) {
        // Taken without a check, so a scenario unit has to have a Figure on or below its node.
        auto& figure = *unit->node().GetInChildren<Figure>();
        add(fmt::format("{} at {} {}{} in {}", uid, place(unit->node().WorldPosition()), figure.Playing(),
                        unit->IsFlip() ? " left" : "", figure.skin.value));
      }
    // Takes any ZRParticle in the scene, whoever made it. Effects of a fight would get into the
    // text too.
    for (auto* effect : Scene::FindAll<ZRParticle>()) add("effect at " + place(effect->node().WorldPosition()));
    auto& camera = *scene->CameraExntension;
    // The view counts as the cutscene's when the active rig follows the node with this name; the
    // battle's own view adds nothing.
    if (auto* rig = CameraRig::Active(); rig->follow->name == "FollowObject")
      add("view of " + place(rig->follow->WorldPosition()));
    // A ratio keeps the expected text free of the map's own distance: half of it is "from 0.5",
    // whatever it is. The tolerance lets a tween end slightly beside 1.
    if (float scale = camera.GetCurrentDistance() / camera.originalCameraDistance; std::abs(scale - 1) > 1e-3f)
      add(fmt::format("from {:.3g}", scale));
    // Compared exactly, unlike the distance, so the angle has to come back to the very same value.
    if (camera.GetCurrentAngle() != camera.originalAngle) add(fmt::format("angle {:.3g}", camera.GetCurrentAngle()));
    if (CameraRig::Active()->noiseFrequency > 0) add("shaken");
    auto& ui = Ui();
    if (ui.fadeImage->color->a > 0) add(fmt::format("dark {:.2g}", ui.fadeImage->color->a));
    if (float y = ui.latterBoxTop->rect().AnchoredPosition().y; y != 0) add(fmt::format("bars {:.3g}", y));
    if (ui.cutImage->node().Active()) add(fmt::format("picture at {:.3g}", ui.cutImage->rect().AnchoredPosition().x));
    if (ui.videoParent->Active()) add("film " + ui.videoUI->file.value);
    // IDs are written here and for the talk instead of the text shown, so the expected strings
    // don't depend on a language.
    if (ui.subtitleText->node().Active()) add(fmt::format("subtitle {}", ui.subtitleText->stringID.value));
    if (ui.talkObj->node().Active())
      add(fmt::format("{} says {}", ui.talkName->stringID.value, ui.talkDesc->stringID.value));
    return seen;
  }
};

}  // namespace

TEST_F(Cutscenes, EachKindOfClipDoesItsPart) {
  EnterBattle();
  const std::string person =
      R"({"kind": "UnitGenerate", "unitUID": 8, "asset": "player/unit/Aren:spine_Aren_SkeletonData.asset",
                                 "pos": [1, 0, 2], "animationName": "walk", "animationLoop": true, "flipX": true})";
  // The second string is a marker and no text that Sight could give. As the wanted end it stands
  // for the start text again, for things that outlast their clip.
  const std::string walker = "8 at 1 0 2 walk left in Default", stays = "as at the start";
  const std::string picture = R"({"kind": "CutImageDialog", "sprite": "ui/scene/eventbackground:event_background_1"})";
  // start, middle and end are the texts wanted at the three looks, and before is a clip that
  // prepares the stage. An empty middle means the same as start, but an empty end means that
  // nothing may be left. Thus a picture has end "", while a unit that was moved stays where it is.
  struct Case { std::string clip, start, end, before, middle; };
  for (
      auto& one : std::vector<Case>{
          {person, walker, stays},
          {R"({"kind": "UnitBehaviourLogic", "unitUID": 8, "type": "ANIMATION", "animationName": "run"})",
           "8 at 1 0 2 run in Default", stays, person},
          {R"({"kind": "UnitBehaviourLogic", "unitUID": 8, "type": "MOVE", "movePos": [5, 0, 0]})",
           "8 at 5 0 0 walk left in Default", stays, person},
          {R"({"kind": "UnitBehaviourLogic", "unitUID": 9, "type": "MOVE", "movePos": [5, 0, 0]})", walker, stays,
           person},
          {R"({"kind": "UnitChangeSkin", "unitUID": 8, "skinName": "wp_01"})", "8 at 1 0 2 walk left in wp_01", stays,
           person},
          {R"({"kind": "UnitDialog", "nameID": 200002, "descID": 910061})", "200002 says 910061", stays},
          {R"({"kind": "CameraControl", "type": "MOVE", "movePos": [3, 1, 0]})", "view of 3 1 0", stays},
          {R"({"kind": "CameraControl", "type": "SCALE", "scale": 0.5})", "from 0.5", stays},
          {R"({"kind": "CameraControl", "type": "ANGLE", "angle": 40})", "angle 40", stays},
          {R"({"kind": "CameraControl", "type": "SHAKE", "shakeTime": 1})", "shaken", stays},
          {R"({"kind": "CameraScaler", "type": "WIDE", "direct": true})", "from 1.5, bars -40", stays},
          {R"({"kind": "CameraFadeIn"})", "dark 0.9", "", "", "dark 0.5"},
          {R"({"kind": "CameraFadeOut"})", "dark 0.1", "dark 1", "", "dark 0.5"},
          {picture, "picture at 0", ""},
          {R"({"kind": "CutImageMovement", "startPos": [0, 0], "endPos": [100, 0]})", "picture at -10", "", picture,
           "picture at -50"},
          {R"({"kind": "CutVideo", "videoPath": "a\\b.mp4"})", "film a/b.mp4", ""},
          {R"({"kind": "SubTitle", "textID": 910063})", "subtitle 910063", ""},
          {R"({"kind": "Particle", "assetBundle": "particle/battle", "objectName": "cheer", "position": [0, 0, 1], "isControlDuration": true})",
           "effect at 0 0 1", ""},
          {R"({"kind": "Particle2", "unitId": 8, "offset": [0.2, 1, 0], "assetBundle": "particle/battle", "objectName": "cheer"})",
           walker + ", effect at 0.8 1 2", stays, person},
          {R"({"kind": "EmotionParticle", "unitId": 8, "emotion": "HAPPY", "posType": "UNIT_ID_27"})",
           walker + ", effect at 0.9 0.2 2", stays, person},
          {R"({"kind": "EmotionParticle", "unitId": 9, "emotion": "HAPPY"})", "", ""}}) {
    auto clips = Json::array();
    if (!one.before.empty()) clips.push_back(ReadJson(one.before));
    clips.push_back(ReadJson(one.clip));
    // Gives the clip and the one before it the same second, 0 to 1, so the JSON above leaves both
    // values out. The preparing clip was pushed first and so comes first in the track.
    for (auto& clip : clips) clip["start"] = 0, clip["length"] = 1;
    // Stretches the timeline to 3 seconds. The last look comes after the tested clip has ended at
    // 1, and without this one the whole timeline would be over by then.
    clips.push_back({{"kind", "UnitChangeSkin"}, {"start", 2}, {"length", 1}});  // so that it goes on
    auto& player = *scene->node().Get<TimelinePlayer>();
    // Set by hand, because playing directly on the player goes round the director, which would
    // otherwise do it.
    scene->SetDungeonState(EDUNGEON_STATE::EVENT);  // nobody fights
    // Tweens are finished before the camera is put back; one still running from the case before
    // could move it away again.
    scene->CameraExntension->ForcedTweenComplete();
    scene->CameraExntension->RevertOrigin();
    // The braces make an object whose "tracks" is an array with one track, which holds the clips.
    player.Play(Timeline::Read({{"tracks", {{{"clips", clips}}}}}, "test"));
    // Evaluate moves on by the seconds given, so the looks are at 0.1, 0.5 and 1.2. CameraFadeIn
    // shows it: 0.9 dark at the first, 0.5 at the second, and nothing at the third, when its
    // second is over. CutImageMovement from 0 to 100 gives -10 and -50, as the picture moves
    // against the position.
    for (auto [seconds, wanted] : {std::pair(0.1, one.start),
                                   {0.4, one.middle.empty() ? one.start : one.middle},
                                   {0.7, one.end == stays ? one.start : one.end}}) {
      player.Evaluate(seconds);
      EXPECT_EQ(Sight(), wanted) << one.clip << " after " << player.Time();
    }
    player.Stop();
    scene->CameraExntension->ClearCameraShake();  // which lasts its time
    Loop::Frame(0);
    // After Stop even the things that outlast their clip have to be gone, or they would turn up in
    // the next case.
    EXPECT_EQ(Sight(), "") << one.clip;
  }
}

TEST_F(Cutscenes, AWholeOnePlaysAndGivesTheFieldBack) {
  EnterBattle();
  auto welcome = Welcome();
  ASSERT_TRUE(welcome);
  Director().PlayScenario(welcome);
  EXPECT_EQ(State(), EDUNGEON_STATE::EVENT);
  EXPECT_TRUE(Director().IsPlaying());
  // The canvas of the battle display is switched off for the cutscene and has to be on again
  // afterwards.
  auto& display = *Scene::FindFirst<IGameUI>()->node().Get<Canvas>();
  EXPECT_FALSE(display.Enabled());
  std::vector<std::string> told;
  // Each poll sees the line that is still standing, so only a change is noted.
  auto tell = [&](std::string what) { if (told.empty() || told.back() != what) told.push_back(std::move(what)); };
  double begin = Clock::Game();
  EXPECT_TRUE(Happens([&] {
    auto& ui = Ui();
    if (ui.talkObj->node().Active()) tell(ui.talkDesc->text()->text.Get());
    if (ui.subtitleText->node().Active()) tell(ui.subtitleText->text()->text.Get());
    return !Director().IsPlaying();
  }));
  // Between 0.1 and 0.5 seconds may pass beyond the timeline's own length, measured in game time.
  EXPECT_NEAR(Clock::Game() - begin, welcome->duration + 0.3, 0.2);
  std::vector<std::string> lines;
  for (int id : {910061, 910062, 910063, 910064}) lines.push_back(Managers::String().GetString(id));
  EXPECT_EQ(told, lines);
  EXPECT_EQ(State(), EDUNGEON_STATE::BATTLE);
  EXPECT_TRUE(Rules().node().Active());
  EXPECT_TRUE(display.Enabled());
  EXPECT_EQ(Clock::Scale(), 1);
  Loop::Frame(0);
  EXPECT_EQ(Sight(), "");
}

// Nothing is to be seen of its start but the cover, and it goes on below it.
TEST_F(Cutscenes, TheOneThatASceneHoldsBeginsAtOnce) {
  EnterBattle();
  Director().PlayScenarioDirect();         // there is none yet
  EXPECT_EQ(State(), EDUNGEON_STATE::BATTLE);
  auto& player = *scene->node().Get<TimelinePlayer>();
  // PlayScenarioDirect takes the timeline from this slot of the player. While it was empty, the
  // call above left the battle as it was.
  player.timeline.value = Welcome();
  Director().PlayScenarioDirect();
  EXPECT_EQ(State(), EDUNGEON_STATE::EVENT);
  // A quarter of a second: enough for the timeline to have moved on while the cover has begun to
  // fade.
  Loop::Frames(5, 0.05);
  EXPECT_GT(player.Time(), 0.1);
  EXPECT_LT(Ui().loadingImage->color->a, 1);
  EXPECT_TRUE(Happens([&] { return !Director().IsPlaying(); }));
  EXPECT_EQ(State(), EDUNGEON_STATE::BATTLE);
}

TEST_F(Cutscenes, TheLastOneOfAMapComesBeforeTheResult) {
  EnterBattle();
  Scene::FindFirst<MapSettingData>()->endSequenece = Welcome();
  scene->SetDungeonState(EDUNGEON_STATE::RESULT);
  EXPECT_TRUE(Happens([&] { return State() == EDUNGEON_STATE::EVENT; }));
  Loop::Frames(20, 0.05);
  // The result is held back as long as the cutscene runs, so the scene can't be left yet.
  EXPECT_FALSE(Managers::Scene().MoveScene());
  engine::Screen::Left().Fire();             // while he is asked whether to skip it
  EXPECT_EQ(Clock::Scale(), 0);
  // Skips while the clock stands still, so the skip itself has to set it going again. Leaving the
  // screen once more must not stop it, as there is no cutscene left to pause.
  Director().SkipScenario();
  engine::Screen::Left().Fire();
  EXPECT_EQ(Clock::Scale(), 1);              // the result needs its time
  EXPECT_TRUE(Happens([] { return Managers::Scene().MoveScene(); }));
  EXPECT_TRUE(Director().GetScenarioUnit(1));  // the stage stays as it is
}

TEST_F(Cutscenes, ThePlayerHurriesPausesAndSkips) {
  EnterBattle();
  Director().PlayScenario(Welcome());
  auto& ui = Ui();
  ASSERT_TRUE(Happens([&] { return ui.talkObj->node().Active(); }));
  EXPECT_FALSE(ui.textEndPoint->Active());
  ui.talkObj->Click();                     // the whole line,
  EXPECT_TRUE(ui.textEndPoint->Active());
  Loop::Frames(5, 0.05);
  ui.talkObj->Click();                     // and on to the next
  // The second click hurries through the rest of the line at twenty times the speed, and the next
  // line brings the speed back to 1.
  EXPECT_EQ(Clock::Scale(), 20);
  EXPECT_TRUE(Happens([&] { return ui.talkDesc->stringID == 910062; }));
  EXPECT_EQ(Clock::Scale(), 1);

  Loop::Frames(25, 0.05);
  ui.scenarioConstantSpeedBtn->Click();
  EXPECT_EQ(Clock::Scale(), 0.5);
  BackKey::Press();
  EXPECT_EQ(Clock::Scale(), 0);
  EXPECT_TRUE(ui.pauseBackBtn->node().Active());
  BackKey::Press();
  // A pause remembers the speed it interrupted: the clock goes back to the 0.5 chosen above and
  // not to 1.
  EXPECT_EQ(Clock::Scale(), 0.5);
  ui.scriptLogBtn->Click();
  EXPECT_EQ(Clock::Scale(), 0);
  // The log holds the lines told so far, 910061 and 910062. It stops the clock as the pause does,
  // but without the pause's button.
  EXPECT_EQ(ui.scrollView->GetItemCount(), 2);
  EXPECT_FALSE(ui.pauseBackBtn->node().Active());

  // The log is closed before the skip button is used, as it had stopped the clock.
  ui.scrollView->exitBtn->Click();
  ui.scenarioSkipBtn->Click();
  auto opened = [] { return Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupScenarioSkip); };
  ASSERT_TRUE(Happens(opened));
  EXPECT_TRUE(Director().IsPlaying());
  auto* question = Scene::FindNode("PopupScenarioSkip");
  question->Find("todayToggle")->Get<Toggle>()->Click();
  // The pause that this could bring must not survive the answer; the checks of the clock and of
  // pauseBackBtn below watch for it.
  engine::Screen::Left().Fire();           // the player looks at something else before he answers
  question->Find("OkBtn")->Get<Button>()->Click();
  EXPECT_TRUE(Happens([&] { return !Director().IsPlaying(); }));
  EXPECT_EQ(State(), EDUNGEON_STATE::BATTLE);
  EXPECT_EQ(Clock::Scale(), 1);
  EXPECT_FALSE(ui.pauseBackBtn->node().Active());

  // First the skip comes once a line is shown, then right after the start, before any line was
  // seen. Both have to end the cutscene within a second and without the popup.
  for (bool begun : {true, false}) {       // no more questions today
    Director().PlayScenario(Welcome());
    if (begun) EXPECT_TRUE(Happens([&] { return ui.talkObj->node().Active(); }));
    ui.scenarioSkipBtn->Click();
    Loop::Frames(20, 0.05);
    EXPECT_FALSE(Director().IsPlaying() || ui.talkObj->node().Active()) << begun;
    EXPECT_FALSE(opened());
  }
}
