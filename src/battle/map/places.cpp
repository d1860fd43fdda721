/*
 * Registers five map components by name, and has a field monster's area note its first visitor and
 * stop noticing others after that.
 */
#include "battle/map/places.hpp"

void FieldMonsterTrigger::Enter(UnitLogic&) {
  isJoin = true;
  Notice(false);
}

static const Registered<TestRotation> rotation("TestRotation");
static const Registered<EndPosition> endPosition("EndPosition");
static const Registered<QuestColiisionEvent> questCollision("QuestColiisionEvent");
static const Registered<FieldMonsterTrigger> fieldMonster("FieldMonsterTrigger");
static const Registered<MultiMonsterSpawnPoint> spawnPoint("MultiMonsterSpawnPoint");
