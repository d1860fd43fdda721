/*
 * Plays timelines as cutscenes over a scene and hands the scene back when they end. Init and Start
 * get the templates, the screen and the player, and PrepareStage makes the nodes once loading is
 * complete, so nothing may be played before that. PlayScenario puts the scene into EVENT, waits
 * for the cover and starts the timeline, which FrameMove then steps. The player's stopped event
 * leads to Ended, which clears the stage and sets the next state. Puppets and effects hang below
 * scenario_, and camera moves go through followObj_ or the camera's tweens, so that ClearStage can
 * undo them together.
 */
#include "scenes/scenario/director.hpp"

#include "battle/mode.hpp"
#include "battle/presentation/camera.hpp"
#include "battle/presentation/unit_render.hpp"
#include "battle/rules.hpp"
#include "battle/unit/unit.hpp"
#include "core/option.hpp"
#include "core/resource_manager.hpp"
#include "core/sound_manager.hpp"
#include "scenes/scenario/screen.hpp"

namespace {
constexpr int TeamSize = 4;                // numbers that a team of the arena has for its units
}

ScenarioDirector* ScenarioDirector::Current() {
  auto scene = CurrentScene<IGameData>();
  return scene ? dynamic_cast<ScenarioDirector*>(scene->GetDirector()) : nullptr;
}

// Loading -------------------------------------------------------------------------------------------

Task<> ScenarioDirector::Init() {
  scenarioBase_ = co_await Managers::Resource().LoadAsyncGameObject("player/unit/common", "bolt_scenario.prefab");
  particleBase_ = co_await Managers::Resource().LoadAsyncGameObject("common", "CommonParticle.prefab");
  if (!scenarioBase_ || !particleBase_) throw std::runtime_error("the puppet or the effect of cutscenes is missing");
  scenarioUI_ = Scene::FindFirst<ScenarioUI>(Hidden::Include);
  if (scenarioUI_) co_return;              // the scene has one of its own
  auto screen = co_await Managers::Resource().Instantiate("common", "ScenarioUI", nullptr);
  scenarioUI_ = screen ? screen->Get<ScenarioUI>() : nullptr;
}

void ScenarioDirector::Start() {
  gameData_ = node().Get<BaseScene>();
  player_ = &node().GetOrAdd<TimelinePlayer>();
  player_->stopped.Subscribe(this, [this] { Ended(); });
  gameData_->OnLoadingComplete.Subscribe(this, [this](bool) { PrepareStage(); });
}

void ScenarioDirector::PrepareStage() {
  scenario_ = &node().scene()->AddRoot("Scenario");
  followObj_ = &node().scene()->AddRoot("FollowObject");
  gameUI_ = Scene::FindFirst<IGameUI>();
  gameData_->DungeonState().OnStateObservable().Watch(this, [this](EDUNGEON_STATE state) {
    if (state == EDUNGEON_STATE::ENTRY || state == EDUNGEON_STATE::BATTLE) ViewCamera().RevertTarget();
  });
}

// Playing -------------------------------------------------------------------------------------------

void ScenarioDirector::PlayScenario(Ref<Timeline> timeline) {
  if (!timeline) return;
  TakeOver();
  ViewCamera().ClearFocusing();
  // While this is set, Ended ignores the stop of an older timeline, which would otherwise clear
  // the stage under the new cutscene.
  begins_ = true;
  // The exchange lets the start happen once, and not at all if SkipScenario or PlayScenarioDirect
  // has lowered the flag meanwhile. It falls before Play, or Ended would ignore the end of this
  // timeline too.
  auto begin = [this, timeline] { if (std::exchange(begins_, false)) player_->Play(timeline); };
  scenarioUI_ ? scenarioUI_->PlayScenario(begin) : begin();
}
void ScenarioDirector::PlayScenarioDirect() {
  if (!player_->timeline.value) return;
  TakeOver();
  // Drops a PlayScenario that still waits for its cover. The timeline started here does not wait,
  // but runs while the cover is still fading in.
  begins_ = false;
  if (scenarioUI_) scenarioUI_->PlayScenario([] {});
  player_->Play();
}
void ScenarioDirector::TakeOver() {
  auto& camera = ViewCamera();
  camera.ForcedTweenComplete();
  camera.RevertOrigin();
  camera.SetDeadZone(0);
  gameData_->DungeonState().SetDungeonState(EDUNGEON_STATE::EVENT);
  HideGame(true);
  isPlaying_ = true;
  if (gameData_->Agent) followObj_->SetWorldPosition(gameData_->Agent->node().WorldPosition());
}
void ScenarioDirector::SkipScenario() {
  // With nothing playing there is no stop that could lead to Ended, so it is called directly. The
  // flag is lowered first in both cases, because Ended returns early while it is up.
  if (std::exchange(begins_, false) && !player_->Playing()) return Ended();  // nothing is seen of it yet
  player_->Stop();
}
void ScenarioDirector::HideGame(bool hidden) { if (gameUI_) gameUI_->SetPlayingScenario(hidden); }

void ScenarioDirector::FrameMove(float delta) {
  if (gameData_->DungeonState().GetDungeonState() == EDUNGEON_STATE::EVENT) player_->Evaluate(delta);
}

void ScenarioDirector::Ended() {
  if (Managers::Scene().MoveScene() || begins_) return;
  if (scenarioUI_) scenarioUI_->EndControl();
  auto& scene = gameData_->DungeonState();
  if (scene.IsShowClearSequence()) return scene.Result();  // the stage stays as it is under the result
  ClearStage();
  scene.SetDungeonState(gameData_->Mode().afterScenes);
  isPlaying_ = false;
  Managers::Option().UnloadUnusedAssets();
}

void ScenarioDirector::ClearStage() {
  Tween::Kill(*followObj_);
  Tween::Kill(ViewCamera());
  ViewCamera().RevertTarget();
  listScenario_.clear();
  dicParticle_.clear();
  uid_ = 0;
  // Going up by index reaches all children as long as Destroy leaves them in the list until the
  // loop is over; taking them out at once would shift the rest down and pass over every second
  // one.
  for (std::size_t i = 0; i < scenario_->ChildCount(); ++i) scenario_->ChildAt(i).Destroy();
  SetTimeScale(1);
  if (scenarioUI_) scenarioUI_->StopScenario();
  HideGame(false);
  Managers::Sound().SetFocusAnotherBgm(false);
  Managers::Sound().StopEffect();
}

// People --------------------------------------------------------------------------------------------

UnitScenario* ScenarioDirector::GetScenarioUnit(int uid) const {
  auto found = std::ranges::find_if(listScenario_, [=](auto& unit) { return unit && unit->unitUID == uid; });
  return found == listScenario_.end() ? nullptr : found->get();
}

// A number that is already on the stage is moved, turned and animated again, but keeps its figure
// and skin. For a new one the skeleton comes before flip and animation, as UnitScenario ignores
// both without a figure.
void ScenarioDirector::AddScenarioUnit(int uid, Ref<FigureData> figure, const std::string& skin, Vec3 position,
                                       const std::string& animation, bool loop, bool left) {
  auto* unit = GetScenarioUnit(uid);
  if (!unit) {
    auto& made = scenarioBase_->Create(scenario_.get());
    made.name = std::to_string(uid);
    unit = made.Get<UnitScenario>();
    unit->unitUID = uid;
    unit->ChangeSkeleton(figure, skin);
    listScenario_.push_back(unit);
  }
  unit->node().SetWorldPosition(position);
  unit->SetFlip(left);
  unit->SetAnimation(animation, loop);
  unit->node().SetActive(true);
}

static Vec3 Direction(Vec3 from, Vec3 to) {
  auto way = to - from;
  float length = way.Length();
  return length > 1e-5f ? way / length : Vec3();
}

// Numbers are team * TeamSize + i, so the third unit of team 1 becomes 1 * 4 + 2 = 6. Units
// without a figure use up no i, which leaves no gap in the line. From start x 0 towards end x 10
// they stand at 0, 1, 2 and 3. A team may have TeamSize figures at most: a fifth in team 0 would
// get 4, the first number of team 1.
void ScenarioDirector::AddArenaTeam(int team, Vec3 start, Vec3 end) {
  auto* side = gameData_->BattleInfo->GetPlayer(team);
  if (!side) return;
  int i = 0;
  for (auto& unit : side->listUnit) {
    auto* figure = unit && unit->looks.unitRenderer ? unit->looks.unitRenderer->GetSpine() : nullptr;
    if (!figure) continue;
    AddScenarioUnit(team * TeamSize + i, figure->data, "wp_01", start + Direction(start, end) * float(i),
                    Define::SPINE_ANIMATION::RUN, true, team == 1);
    ++i;
  }
}
// Finds the team by integer division, 6 / 4 = 1, so other puppets of the same cutscene need
// numbers outside the teams' ranges. The list keeps the order of adding, and with it the places in
// line.
void ScenarioDirector::MoveArenaTeam(int team, Vec3 current, Vec3 end) {
  int i = 0;
  for (auto& unit : listScenario_)
    if (unit && unit->unitUID / TeamSize == team) unit->Move({}, current + Direction(current, end) * float(i++), 0);
}

// The camera ----------------------------------------------------------------------------------------

CameraExtension& ScenarioDirector::ViewCamera() const { return *gameData_->CameraExntension; }

void ScenarioDirector::MoveCamera(Vec3 position, float seconds) {
  Tween::Kill(*followObj_);
  if (seconds > 0) Tween::MoveWorld(*followObj_, position, seconds).SetEase(Ease::Linear);
  else followObj_->SetWorldPosition(position);
  auto view = gameData_.As<IViewCameraData>();
  if (auto* rig = view ? view->GetFollowCamera() : nullptr) {
    rig->follow.Set(followObj_.get());
    rig->lookAt.Set(followObj_.get());
  }
}

// The tween reads its start through get, so a change sets out from the present value. It belongs
// to the camera, which is how ClearStage ends it.
void ScenarioDirector::TweenCamera(const char* what, float (CameraExtension::*get)() const,
                                   void (CameraExtension::*set)(float), float to, float seconds) {
  auto& camera = ViewCamera();
  if (seconds > 0)
    Tween::Value<float>(
        camera, what, [&camera, get] { return (camera.*get)(); }, [&camera, set](float next) { (camera.*set)(next); },
        to, seconds);
  else (camera.*set)(to);
}
// The scale applies to the original distance and not to the present one, so repeating it does not
// add up: an original 10 with scale 1.5 gives 15 each time.
void ScenarioDirector::ScaleCamera(float scale, float seconds) {
  TweenCamera("distance", &CameraExtension::GetCurrentDistance, &CameraExtension::SetDistance,
              ViewCamera().originalCameraDistance * scale, seconds);
}
void ScenarioDirector::MoveAngleCamera(float angle, float seconds) {
  TweenCamera("angle", &CameraExtension::GetCurrentAngle, &CameraExtension::SetAngle, angle, seconds);
}
void ScenarioDirector::ShakeCamera(float seconds) { ViewCamera().ExecuteCameraShake(nullptr, seconds); }
void ScenarioDirector::ChangeView(ECAMREA_VIEW view, float seconds) {
  switch (view) {
    case ECAMREA_VIEW::NORMAL: return ScaleCamera(1, seconds);
    case ECAMREA_VIEW::WIDE: return ScaleCamera(1.5f, seconds);
    case ECAMREA_VIEW::SUPER_WIDE: return ScaleCamera(2, seconds);
  }
}

// Effects -------------------------------------------------------------------------------------------

std::int64_t ScenarioDirector::AddParticle(Effect effect) {
  auto& shell = particleBase_->Create(scenario_.get());
  shell.SetWorldPosition(effect.position);
  Handle<ZRParticle> particle = shell.Get<ZRParticle>();
  particle->speed = effect.timeScale;
  particle->lookAtCamera = true;
  dicParticle_[++uid_] = particle;
  particle->Run(Fill(particle, std::move(effect)));
  return uid_;
}

// The parameters are taken by value because the task can outlast the call that started it. If
// loading fails, the empty shell keeps its number until RemoveParticle or ClearStage.
Task<> ScenarioDirector::Fill(Handle<ZRParticle> particle, Effect effect) {
  auto& carrier = *particle->particleParent;
  auto made = co_await Managers::Resource().Instantiate(effect.bundle, effect.name, &carrier);
  if (!made) co_return;
  if (effect.flipType == Define::FlipParamType::ScaleFlip) made->scale = {effect.isLeft ? -1.f : 1.f, 1, 1};
  if (effect.flipType == Define::FlipParamType::RotationFlip)
    made->rotation = Quat::Euler({0, effect.isLeft ? 180.f : 0.f, 0});
  auto& head = made->GetOrAdd<Particles>();  // through it one sees whether the effect still lives
  head.silent = true;
  head.loop = false;
  particle->Init(true);
  if (effect.overlay) carrier.SetLayer(Define::LAYER_NUM_FX);
}

void ScenarioDirector::RemoveParticle(std::int64_t uid) {
  auto found = dicParticle_.find(uid);
  if (found == dicParticle_.end()) return;
  if (auto particle = found->second) particle->node().DestroyNow();
  dicParticle_.erase(found);
}

static const Registered<ScenarioDirector> registered("ScenarioDirector");
