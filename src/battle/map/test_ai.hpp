/*
 * Describes a token's routine and the component that plays it. The steps form a ring; AIData holds
 * both their settings and the place reached, so each TestAI works on its own copy, taken by Init.
 * Stop pauses and Play resumes without losing that place.
 */
#pragma once
// Walks a monster's token through its routine, after enemies, and back home.
#include "battle/map/commander.hpp"

// STAY_LOOK_AROUND uses the rotation fields, PATROL the way points and moveSpeed; nextDelay is how
// long a step waits before the next.
struct AiSequence {
  Define::ESTATE_AI aiState{};
  float nextDelay = 0;
  std::vector<Vec3> wayPoints;
  float moveSpeed = 0;
  std::vector<std::int32_t> rotationList;    // degrees
  float rotateDuration = 0;
  template <class V> void Fields(V& v) {
    v("aiState", aiState);
    v("nextDelay", nextDelay);
    v("wayPoints", wayPoints);
    v("moveSpeed", moveSpeed);
    v("rotationList", rotationList);
    v("rotateDuration", rotateDuration);
  }
};
struct AIData {
  std::vector<AiSequence> sequence;
  std::int32_t seqCount = 0, waypointCount = 0;
  // The first is counted down in lumps of the second: 25 with a thinkDelay of 10 lasts three
  // thoughts.
  float nextDelay = 0, thinkDelay = 10;
  ECOLLIDER_TYPE mySight{};
  float mySightSize = 1, mySightStartAngle = 0;
  std::vector<Handle<Collider>> colliderList;  // dangers
  float nextMoveRotationTime = 0.5f, dangerMoveSpeed = 0;
  std::vector<std::int32_t> dangerRotationList;
  float dangerRotateDuration = 0, targetChaseSpeed = 5, moveDistance = 30, backHomeDistance = 3, backHomeSpeed = 10;
  // The running counters and colliderList are left out, so the danger colliders have to be set
  // another way before Start.
  template <class V> void Fields(V& v) {
    v("sequence", sequence); v("thinkDelay", thinkDelay); v("mySight", mySight); v("mySightSize", mySightSize);
    v("mySightStartAngle", mySightStartAngle);
    v("nextMoveRotationTime", nextMoveRotationTime);
    v("dangerMoveSpeed", dangerMoveSpeed);
    v("dangerRotationList", dangerRotationList);
    v("dangerRotateDuration", dangerRotateDuration);
    v("targetChaseSpeed", targetChaseSpeed);
    v("moveDistance", moveDistance); v("backHomeDistance", backHomeDistance); v("backHomeSpeed", backHomeSpeed);
  }
};

class TestAI final : public Component {
 public:
  Value<Define::ESTATE_AI> state;
  EDUNGEON_STATE DungeonState{};
  // The first two fire true when a pursuit begins and false when it is given up; a false may come
  // without a true before it. OnQuestion fires when an enemy enters the sight area but isn't seen.
  Event<bool> OnRunTarget, OnRunDangerPosition, OnQuestion;
  void Init(const AIData& data, int teamIndex);
  void Play();
  void Stop();
  void SetTarget(const Node& target);
  void SetDetectPosition(const Node& target);

 private:
  void Start() override;
  void Update() override;
  void OnEnable() override { Play(); }
  void OnDisable() override { Stop(); }
  void Think();                              // every thinkDelay seconds
  void Patrol();
  void Chase(const Node& after, float speed);
  void GoHome();
  void NextStep();
  void LookAround(const std::vector<std::int32_t>& angles, float seconds, Tween& running);
  void MoveToWayPoint();
  void RemoveTarget();
  void RemoveDetectTarget();
  void DropSequences();
  void MakeSight();
  void See(Collider& other);
  void LookAt(Vec3 place);
  const AiSequence* Step() const;            // of the routine; none when it is empty
  float FromHome() const;

  AIData aiData;
  int teamIndex = 0;
  Handle<UnitCommander> commander;
  // Never both set: a new target drops the detectTarget and keeps another from being taken.
  Handle<const Node> target, detectTarget;
  Vec3 home;                                 // where it left its routine
  Handle<Node> mySight;
  Tween moveSequence, rotateSequence, dangerRotateSequence;
  // Thinking needs both false: a running sequence holds the first, Stop the second.
  bool updateThinkStop = false, bStop = false;
  float thinkTime = 0;                       // to the next thought
};
