#pragma once
// Zones that change something while the leader of the player's party is inside, every time it comes.
#include "battle/map/trigger.hpp"
#include "engine/audio/clip.hpp"

class ZoneTrigger : public BaseTrigger {
 public:
  void Done() override {}                    // never
};

class BgmTrigger final : public ZoneTrigger {  // with music of its own
 public:
  Setting<Ref<AudioClip>> bgmAudioClip{this, "bgmAudioClip"};
  Setting<Vec2> blockSize{this, "blockSize", {3, 3}};
  void Enter(UnitLogic& unit) override;
  void Exit(UnitLogic& unit) override;

 private:
  void OnDisable() override;
  Ref<AudioClip> prevClip;
  bool isEnter = false;
};

class CameraTrigger final : public ZoneTrigger {  // seen from another angle
 public:
  Setting<float> cameraDistance{this, "cameraDistance", 7.9f}, angle{this, "angle", 16}, moveTime{this, "moveTime", 2};
  Setting<Vec2> blockSize{this, "blockSize", {3, 3}};
  void Enter(UnitLogic& unit) override;
  void Exit(UnitLogic& unit) override;

 private:
  void Look(float toAngle, float toDistance) const;
  float preAngle = 0, preDistance = 0;
};

class LeaderControlTrigger final : public ZoneTrigger {  // where the leader uses skills by itself, or doesn't
 public:
  Setting<bool> enableControlActiveSkill1{this, "enableControlActiveSkill1"},
      isOnActiveSkill1{this, "isOnActiveSkill1"};
  Setting<bool> enableControlActiveSkill2{this, "enableControlActiveSkill2"},
      isOnActiveSkill2{this, "isOnActiveSkill2"};
  Setting<bool> enableControlUltimate{this, "enableControlUltimate"}, isAutoUseUltimate{this, "isAutoUseUltimate"};
  void Enter(UnitLogic& unit) override;
};

class FieldSavePointTrigger final : public BaseTrigger {  // where the party is safe
 public:
  enum class EEVENT { ENTER, EXIT };
  static inline Event<EEVENT> OnEvent;       // of all of them
  Setting<Vec2> saveSize{this, "saveSize", {3, 3}};
  bool isJoin = true;
  void Enter(UnitLogic& unit) override { Join(unit, true); }
  void Exit(UnitLogic& unit) override { Join(unit, false); }

 private:
  void Join(const UnitLogic& unit, bool inside);
};
