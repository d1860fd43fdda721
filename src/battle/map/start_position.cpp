#include "battle/map/start_position.hpp"

static const Registered<StartPositionTrigger> registered("StartPositionTrigger");
