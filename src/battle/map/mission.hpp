#pragma once
// The missions of an explorable map: areas that the party reaches one after the other, each with its goals.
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

struct InstantMissionInfo {                  // a part of its trigger, whose fields these are
  explicit InstantMissionInfo(Component* trigger)
      : MissionTitle(trigger, "MissionTitle"),
        MissionDesc(trigger, "MissionDesc"),
        listEventMission(trigger, "listEventMission", Optional),
        clearSequence(trigger, "clearSequence"),
        storyCaptuerTrigger(trigger, "storyCaptuerTrigger", Optional) {}

  Setting<std::int32_t> MissionTitle, MissionDesc;  // string ids
  Links<BaseTrigger> listEventMission;       // the goals
  Setting<Ref<Timeline>> clearSequence;      // plays when they are reached
  Link<AgitCitizenNpcInteractionTrigger> storyCaptuerTrigger;  // speaks then
  bool IsDone() const;                       // every goal that is set
  int GetInstantMissionProgres() const;      // of all of them together
  int GetInstantMissionMaxProgress() const;
};

class MissionTrigger : public BaseTrigger {
 public:
  Setting<std::int32_t> eventID{this, "eventID"};        // its place in the chain, from 1
  Setting<Vec3> blockOffset{this, "blockOffset"};        // of the area that holds the party, and its size; x 0: none
  Setting<Vec2> blockSize{this, "blockSize"};
  Setting<Ref<Timeline>> startSpeechSequqence{this, "startSpeechSequqence"};  // plays when the party comes
  Setting<bool> endTeleport{this, "endTeleport"};
  Setting<Vec3> endTeleportPos{this, "endTeleportPos"};
  Setting<bool> useSaveTrigger{this, "useSaveTrigger", true};
  Setting<bool> endAutoOff{this, "endAutoOff"};
  Setting<bool> chapterStartEvent{this, "chapterStartEvent"};
  Setting<bool> chapterClearEvent{this, "chapterClearEvent"};
  InstantMissionInfo missionInfo{this};
  std::int64_t saveUID = 0;                  // of its save point
  bool isEnter = false;                      // the party has come
  bool isPlayStartSequenece = true, isPlayEndSequenece = true;  // the cutscenes were played, or there are none

  Task<> Load() override;
  void Enter(UnitLogic& unit) override;
  void Done() override;

 protected:
  void Awake() override;
  void Arm() override;                       // hidden until it is its turn, and its goals until the party comes

 private:
  void BuildFence();
  void SetFence(bool stands);
  std::vector<Handle<Node>> navMeshCut;      // the walls around the area
};
