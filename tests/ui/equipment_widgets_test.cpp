#include "../state/player.hpp"
#include "../tables/fill.hpp"
#include "bare.hpp"

using Defines::ItemEquipType;
