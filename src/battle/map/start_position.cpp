/*
 * Registers the battle's start place and the training's middle by name.
 */
#include "battle/map/start_position.hpp"

static const Registered<StartPositionTrigger> start("StartPositionTrigger");
static const Registered<IdleBattleTrigger> idle("IdleBattleTrigger");
