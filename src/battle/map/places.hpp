#pragma once
// Places on a map that scenes and rules look for. Some know whether anybody has been there.
#include "battle/map/trigger.hpp"
#include "battle/unit/settings.hpp"

class TestRotation final : public Component {            // turns by itself, as the signs over portals do
  void Update() override {
    constexpr float DegreesPerSecond = 20;
    node().rotation = Quat::Euler({0, DegreesPerSecond * Clock::Delta(), 0}) * node().rotation;
  }
};

class EndPosition final : public Component {};
class QuestColiisionEvent final : public BaseTrigger { void Enter(UnitLogic&) override {} };

class FieldMonsterTrigger final : public BaseTrigger {   // notices the first unit
 public:
  Setting<float> size{this, "size", 2};
  bool isJoin = false;
  void Enter(UnitLogic&) override;
};

class MultiMonsterSpawnPoint final : public BaseTrigger {  // where rules let monsters appear, and which
 public:
  Setting<std::vector<PlayerData>> listMonster{this, "listMonster"};
  bool isJoin = false, isSpawn = false;
  void Enter(UnitLogic&) override { isJoin = true; }
};
