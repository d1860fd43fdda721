/*
 * Keeps a trigger's collider off until loading completes and again after Done, and lets
 * interaction triggers add themselves to the interactions of touching player units.
 */
#include "battle/map/trigger.hpp"

#include "battle/side.hpp"
#include "engine/world/collider.hpp"

void BaseTrigger::Notice(bool units) { if (auto* area = node().Get<Collider>()) area->SetEnabled(units); }
// Once armed, a late Awake must leave the collider alone, or it would undo what Arm did.
void BaseTrigger::Awake() { if (!armed_) Notice(false); }  // one that was hidden wakes later
void BaseTrigger::Init() {
  gameData->OnLoadingComplete.Subscribe(this, [this](bool) { Arm(); });
}
void BaseTrigger::Arm() {
  armed_ = true;
  if (!isDone) Notice(true);
}
void BaseTrigger::Done() {
  isDone = true;
  Notice(false);
}

void InteractionTrigger::Enter(UnitLogic& unit) {
  if (!isDone && unit.owner && !unit.owner->IsMonster) unit.interactions.Add(*this);
}
void InteractionTrigger::Exit(UnitLogic& unit) {
  if (!isDone && unit.owner && !unit.owner->IsMonster) unit.interactions.Remove(*this);
}

bool IsLocalLeader(const UnitLogic& unit) { return unit.owner && !unit.owner->IsMonster && unit.IsLeader(); }
