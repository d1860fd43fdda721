#pragma once
// The missions of an explorable map, as the rules of the battle read them.
#include "battle/map/trigger.hpp"

class MonsterTrigger : public BaseTrigger {
 public:
  Setting<bool> useTimeOut{this, "useTimeOut"};
  Setting<float> timeOut{this, "timeOut", 1};  // seconds that are left to beat its monsters
  bool isJoin = false;                       // its monsters fight
};

class AgitCitizenNpcInteractionTrigger : public InteractionTrigger {
 public:
  Setting<std::int64_t> captureId{this, "captureId"};
  bool isCaptureing = false;
  virtual void Capture(std::function<void()> onEnd) = 0;
};

struct InstantMissionInfo {
  int MissionTitle = 0, MissionDesc = 0;     // string ids
  std::vector<Handle<BaseTrigger>> listEventMission;  // the goals
  Ref<Timeline> clearSequence;
  Handle<AgitCitizenNpcInteractionTrigger> storyCaptuerTrigger;
  bool IsDone() const;                       // every goal that is set
  int GetInstantMissionProgres() const;      // of all of them together
  int GetInstantMissionMaxProgress() const;
};

class MissionTrigger : public BaseTrigger {
 public:
  Setting<std::int32_t> eventID{this, "eventID"};        // its place in the chain, from 1
  Setting<Vec3> blockOffset{this, "blockOffset"};        // of the area that holds the party, and its size; x 0: none
  Setting<Vec2> blockSize{this, "blockSize"};
  Setting<bool> endTeleport{this, "endTeleport"};
  Setting<Vec3> endTeleportPos{this, "endTeleportPos"};
  Setting<bool> useSaveTrigger{this, "useSaveTrigger", true};
  Setting<bool> endAutoOff{this, "endAutoOff"};
  Setting<bool> chapterStartEvent{this, "chapterStartEvent"};
  Setting<bool> chapterClearEvent{this, "chapterClearEvent"};
  InstantMissionInfo missionInfo;
  std::int64_t saveUID = 0;                  // of its save point
  bool isEnter = false;                      // the party has come
  bool isPlayEndSequenece = true;            // the clear cutscene was played, or there is none

 protected:
  void Arm() override;                       // hidden until it is its turn
};
