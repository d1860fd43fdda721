/*
 * Drives a token by states: through its routine, after enemies, to dangers and back home. Update
 * lets Think act once per thinkDelay; a new state reaches the watcher in Start, which may begin a
 * turn or a walk and holds thinking until that ends. Sight and danger colliders break in from
 * outside: they drop the running sequences and force a chasing state. Init has to come before
 * Start, which reads aiData.
 */
#include "battle/map/test_ai.hpp"

using State = Define::ESTATE_AI;

namespace {

constexpr int GroundLayer = 0, SightLayer = 2;  // where maps have what hides people, and where nothing does

UnitCommander* EnemyToken(const Collider& other, int team) {
  auto* token = other.node().Get<UnitCommander>();
  return token && token->teamIndex != team && other.node().layer == Define::LAYER_NUM_UNIT ? token : nullptr;
}

}  // namespace

void TestAI::Init(const AIData& data, int team) {
  aiData = data;
  teamIndex = team;
  commander = node().Get<UnitCommander>();
}
void TestAI::Start() {
  home = node().WorldPosition();
  MakeSight();
  state.Watch(this, [this](State next) {
    // Thinking is held before the sequence is made, and its closing call lets go. A state with
    // nothing to play lets go at once.
    updateThinkStop = true;
    auto* step = Step();
    if (next == State::STAY_LOOK_AROUND && step) LookAround(step->rotationList, step->rotateDuration, rotateSequence);
    else if (next == State::PATROL && step && !step->wayPoints.empty()) MoveToWayPoint();
    else updateThinkStop = false;
  });
  for (auto& danger : aiData.colliderList)
    if (danger)
      danger->entered.Subscribe(this, [this](Collider& other) {
        if (EnemyToken(other, teamIndex)) SetDetectPosition(other.node());
      });
}
void TestAI::Play() {
  if (DungeonState == EDUNGEON_STATE::MANAGE) return;
  bStop = false;
  for (auto* sequence : {&moveSequence, &rotateSequence, &dangerRotateSequence}) sequence->Resume();
}
void TestAI::Stop() {
  bStop = true;
  for (auto* sequence : {&moveSequence, &rotateSequence, &dangerRotateSequence}) sequence->Pause();
}
void TestAI::DropSequences() {
  for (auto* sequence : {&moveSequence, &rotateSequence, &dangerRotateSequence}) sequence->Kill();
  // A killed sequence isn't relied on to run its closing call, so the hold is released here, or
  // thinking could stay stopped.
  updateThinkStop = false;
}

// Thinking ------------------------------------------------------------------------------------------

void TestAI::Update() {
  if ((thinkTime -= Clock::Delta()) > 0) return;
  thinkTime = aiData.thinkDelay;
  if (!bStop && !updateThinkStop && commander) Think();
}
void TestAI::Think() {
  switch (state.Get()) {
    case State::STAY: case State::STAY_LOOK_AROUND:
      // With nextDelay 3 and thinkDelay 1 the third thought goes on. A thinkDelay of 0 would never
      // use up the delay.
      if ((aiData.nextDelay -= aiData.thinkDelay) <= 0) NextStep();
      return;
    case State::PATROL: return Patrol();
    case State::LOOK_ENEMY:
      if (!target) return GoHome();
      Chase(*target, aiData.targetChaseSpeed);
      // The state stays LOOK_ENEMY without a target, so the next thought turns to GoHome. A danger
      // that was reached ends the same way, after the look around.
      if (FromHome() > aiData.moveDistance) RemoveTarget();
      return;
    case State::DETECT_DANGER_POINT:
      if (!detectTarget) return GoHome();
      Chase(*detectTarget, aiData.dangerMoveSpeed);
      if (!commander->navMesh->Arrived()) return;
      RemoveDetectTarget();
      LookAround(aiData.dangerRotationList, aiData.dangerRotateDuration, dangerRotateSequence);
      return;
  }
}
void TestAI::Patrol() {
  auto* step = Step();
  // The delay runs only after the last point is reached, so a patrol needs a nextDelay above 0 to
  // walk all its points. Forcing PATROL again makes the watcher start the next walk.
  if (aiData.nextDelay > 0 && commander->navMesh->Arrived()) {
    if (step && aiData.waypointCount < std::int32_t(step->wayPoints.size())) state.Force(State::PATROL);
    else aiData.nextDelay -= aiData.thinkDelay;
  }
  if (aiData.nextDelay > 0) return;
  aiData.waypointCount = 0;
  NextStep();
}
void TestAI::Chase(const Node& after, float speed) {
  LookAt(after.WorldPosition());
  commander->speed = speed;
  commander->navMesh->SetDestination(after.WorldPosition());
}
// Repeated at each thought until home is within backHomeDistance. Then the step that was broken
// off goes on, with its delay and waypoint count as they were.
void TestAI::GoHome() {
  if (FromHome() > aiData.backHomeDistance) {
    LookAt(home);
    commander->speed = aiData.backHomeSpeed;
    commander->navMesh->SetDestination(home);
  } else if (auto* step = Step()) {
    state.Force(step->aiState);
  }
}
void TestAI::NextStep() {
  if (aiData.sequence.empty()) return;
  // Wraps around: of three steps, 2 is followed by 0. The check above keeps the modulo from
  // dividing by zero and Step from returning null.
  aiData.seqCount = (aiData.seqCount + 1) % std::int32_t(aiData.sequence.size());
  aiData.nextDelay = Step()->nextDelay;
  state.Force(Step()->aiState);
}
const AiSequence* TestAI::Step() const {
  return std::size_t(aiData.seqCount) < aiData.sequence.size() ? &aiData.sequence[std::size_t(aiData.seqCount)]
                                                               : nullptr;
}
float TestAI::FromHome() const { return (node().WorldPosition() - home).Length(); }

// Turning and walking -------------------------------------------------------------------------------

// To each side and back; it thinks on afterwards.
void TestAI::LookAround(const std::vector<std::int32_t>& angles, float seconds, Tween& running) {
  updateThinkStop = true;
  // Read once, so each angle counts from the same direction. The angles 45 and -45 at 1 second
  // take 4 seconds, as each turn also runs back.
  Vec3 ahead = mySight->rotation.Euler();
  Sequence turns(*this);
  for (auto angle : angles)
    turns.Append(Tween::Rotate(*mySight, ahead + Vec3{0, float(angle), 0}, seconds)
                     .SetEase(Ease::OutQuart)
                     .SetLoops(2, Repeat::Yoyo));
  turns.Call([this] { updateThinkStop = false; });
  running = turns.Play();
}
void TestAI::MoveToWayPoint() {
  auto& points = Step()->wayPoints;
  // After coming home the count may already be past the end: with 3 points, 3 becomes 2, the last.
  // The watcher has ruled out an empty list.
  aiData.waypointCount = std::clamp<std::int32_t>(aiData.waypointCount, 0, std::int32_t(points.size()) - 1);
  Vec3 goal = points[std::size_t(aiData.waypointCount)], way = goal - node().WorldPosition();
  Sequence walk(*this);
  walk.Append(
      Tween::Rotate(*mySight, Quat::Look(Vec3{way.x, 0, way.z}.Normalized()).Euler(), aiData.nextMoveRotationTime));
  // Thinking is held until the new destination is set, or Patrol could take the arrival at the
  // former point for this one.
  walk.Call([this, goal, speed = Step()->moveSpeed] {
    commander->speed = speed;
    commander->navMesh->SetDestination(goal);
    updateThinkStop = false;
    ++aiData.waypointCount;
  });
  moveSequence = walk.Play();
}

// What it notices -----------------------------------------------------------------------------------

void TestAI::SetTarget(const Node& found) {
  if (FromHome() > aiData.moveDistance || target.get() == &found) return;
  RemoveDetectTarget();
  home = node().WorldPosition();
  DropSequences();
  target = &found;
  LookAt(found.WorldPosition());
  state.Force(State::LOOK_ENEMY);
  OnRunTarget.Fire(true);
}
void TestAI::SetDetectPosition(const Node& found) {
  if (target) return;
  // Going from danger to danger moves home along. Without a detectTarget in this state it is
  // looking around or walking home: standing still it ignores the call, walking it goes but keeps
  // the old home.
  if (detectTarget || state.Get() != State::DETECT_DANGER_POINT) home = node().WorldPosition();
  else if (commander->navMesh->Arrived()) return;
  DropSequences();
  detectTarget = &found;
  LookAt(found.WorldPosition());
  state.Force(State::DETECT_DANGER_POINT);
  OnRunDangerPosition.Fire(true);
}
void TestAI::RemoveTarget() {
  OnRunTarget.Fire(false);
  target = {};
}
void TestAI::RemoveDetectTarget() {
  OnRunDangerPosition.Fire(false);
  detectTarget = {};
}

// An area in front of it, which turns with its look.
void TestAI::MakeSight() {
  if (aiData.mySight != ECOLLIDER_TYPE::BOX && aiData.mySight != ECOLLIDER_TYPE::OVAL)
    throw std::out_of_range("mySight");
  mySight = &node().AddChild("sight");
  mySight->SetAsFirstSibling();
  // On this layer the area doesn't stop the ray in See, which meets ground and units only.
  mySight->layer = SightLayer;
  mySight->scale = Vec3{1, 1, 1} * aiData.mySightSize;
  mySight->rotation = Quat::Euler({0, aiData.mySightStartAngle, 0});
  auto& area = mySight->Add<Collider>();
  area.oval = aiData.mySight == ECOLLIDER_TYPE::OVAL;
  area.center = {0, 0, 0.5f};
  area.entered.Subscribe(this, [this](Collider& other) { See(other); });
}
void TestAI::See(Collider& other) {
  if (!EnemyToken(other, teamIndex)) return;
  Vec3 from = node().WorldPosition(), way = other.node().WorldPosition() - from;
  auto hit =
      Raycast({from, way.Normalized()}, way.Length(), LayerMask(GroundLayer) | std::uint32_t(Define::LAYER_UNIT));
  if (hit && hit->collider && hit->collider->node().layer == Define::LAYER_NUM_UNIT) SetTarget(other.node());
  else OnQuestion.Fire(true);                // something is in the way
}
void TestAI::LookAt(Vec3 place) {
  Vec3 way = place - node().WorldPosition();
  if (mySight && (way.x != 0 || way.z != 0)) mySight->SetWorldRotation(Quat::Look(Vec3{way.x, 0, way.z}.Normalized()));
}
