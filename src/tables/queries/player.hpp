#pragma once
// What the queries ask about the player.
#include "state/boosting.hpp"
#include "state/data_world.hpp"
#include "state/equipment.hpp"
#include "state/god_inventory.hpp"
#include "state/items.hpp"
#include "state/records.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/shop.hpp"
#include "state/time_events.hpp"
#include "state/units.hpp"
#include "state/user_info.hpp"
